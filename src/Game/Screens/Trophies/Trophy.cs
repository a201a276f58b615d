using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Trophies;

/// <summary>A place on the shelf with a trophy that was won, one that is waiting to be revealed, or just a shadow.</summary>
internal sealed class Trophy : Widget
{
    public const float Breadth = 366;
    /// <summary>Height of the shelf above the lower edge. Name and text are below it.</summary>
    public const float ShelfAt = 262;
    private const float Foreground = ShelfAt + CupHeight + 10;
    private const float CupHeight = 500, NameAt = 132, NameHeight = 92, BelowName = 36;

    private static readonly Drawing Beam = new("trophy-beam", 360, 900,
    [
        new Stroke("M130 0H230L350 900H10Z")
        {
            Field = new ColourField(new(0, 0), new(0, 900), false, (0, Colour.Hex("#83B4FF").Fade(0.5f)), (1, Colour.Hex("#83B4FF").Fade(0))),
        },
    ]);
    private static readonly Drawing Halo = new("trophy-halo", 520, 520, [.. Enumerable.Range(0, 16).Select(i =>
    {
        (Vector2 a, Vector2 b) = (At(i - 0.25f), At(i + 0.25f));
        return new Stroke(FormattableString.Invariant($"M260 260L{a.X:0.#} {a.Y:0.#}L{b.X:0.#} {b.Y:0.#}Z"))
        {
            Field = new ColourField(new(260, 260), new(520, 520), true, (0, Theme.Sun.Fade(0.95f)),
                (0.35f, Theme.Sun.Fade(0.9f)), (1, Theme.Sun.Fade(0))),
        };
        static Vector2 At(float turn) => new(260 + 258 * MathF.Sin(turn * MathF.Tau / 16), 260 - 258 * MathF.Cos(turn * MathF.Tau / 16));
    })]);
    /// <summary>A blue tint for trophies that aren't won yet.</summary>
    private static readonly Colour Shadow = new(0.30f, 0.42f, 0.90f, 0.72f);

    private readonly TrophyDefinition trophy;
    private readonly Action<TrophyDefinition> goThere;
    private readonly Image beam;
    private readonly TrophyView? view;
    private readonly Text name;
    private readonly Image? halo;
    private readonly Group below = new() { Bottom = BelowName, Height = 90, Left = 0, Right = 0 };

    /// <param name="view">Null if it isn't won.</param>
    /// <param name="isNew">The player hasn't looked at it yet.</param>
    /// <param name="goThere">Goes to where it can be won.</param>
    public Trophy(TrophyDefinition trophy, TrophyView? view, bool isNew, Action<Trophy> claimed, Action<TrophyDefinition> goThere)
    {
        (this.trophy, this.view, Width, Name, Claimed, this.goThere, IsUpright) =
            (trophy, view, Breadth, "trophy" + trophy.ID, claimed, goThere, true);
        name = new Text(Loc.Get(trophy.Title), Theme.Display(40), Colour.White)
        {
            Left = 14, Right = 14, Bottom = NameAt, Height = NameHeight, Align = Align.Center,
        };
        beam = new Image(Beam) { Width = 380, Top = 0, Bottom = ShelfAt - 20, Visible = view != null && !isNew };
        Widget thing = view ?? (Widget)new Image(new Texture(trophy.Mesh)) { Tint = Shadow };
        (thing.Width, thing.Height, thing.Bottom) = (view == null ? 400 : 480, view == null ? CupHeight : CupHeight * 1.09f, ShelfAt - 14);
        Children.Add(beam, thing, name, below);
        if (view == null)
        {
            name.Alpha = 0.5f;
            below.Children.Add(WhatFor(Colour.Hex("#9DB0EE")));
        }
        else if (!isNew) below.Children.Add(Won());
        else
        {
            IsNew = true;
            view.IsLit = false;
            halo = new Image(Halo) { Width = 640, Height = 640, Bottom = ShelfAt - 50 };
            halo.Animate(Change.Rotation, 0, 3600, 600, Ease.Linear);
            Children.Insert(0, halo);
            below.Children.Add(new PlateButton("claim" + trophy.ID, Loc.Get("trophyroom_unveil"), Theme.SunButton, 42, Icons.Gift)
            {
                Width = 270, Height = 78, Clicked = Claim,
            });
        }
    }

    private Text WhatFor(Colour ink) => new(HowToWin, Theme.Body(25), ink) { Left = 24, Right = 24, Top = 0, Wraps = true, Align = Align.Center };

    /// <summary>What it was won for, and when.</summary>
    private Column Won() => new(8)
    {
        Left = 0, Right = 0, Top = -8, // room for two lines and a date
        Children =
        {
            WhatFor(Theme.Mist),
            new Row(12)
            {
                Children =
                {
                    new Plate(Theme.Disc(Theme.Done)) { Width = 32, Height = 32, Children = { Widgets.Icon(Icons.Check, 20) } },
                    new Text($"{CareerProgress.WonOn(trophy):d.M.yyyy}", Theme.Body(25, 700)),
                },
            },
        },
    };

    private string HowToWin => trophy.ID == Core.LastBasicsTrophyId ? Loc.Get("trophy_basics_how") // "win the basics' cup" would explain nothing
        : Database.Achievements?.GetAchievementDefinition(trophy.AchievementId)?.WordsOf(0) ?? Loc.Get(trophy.Type switch
    {
        GameType.DailyChallenge => "trophy_division_how",
        GameType.Tournament => "achiev_49_one",
        GameType.Season => "achiev_53_one",
        _ => "trophy_league_how",
    });

    public TrophyDefinition Definition => trophy;
    public bool IsNew { get; private set; }
    private Action<Trophy> Claimed { get; }
    /// <summary>The keys press a trophy that was already revealed.</summary>
    public required Action<Trophy> Admired { get; init; }
    /// <summary>What reveals it.</summary>
    public Widget? Cover => below.Children is [PlateButton button] ? button : null;

    /// <summary>The arrow keys move from one trophy to the next.</summary>
    protected override bool TakesFocus => !IsNew;

    protected override bool TakesPointer => view == null;

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (inside) OnSubmit();
    }

    protected override void OnSubmit()
    {
        PlayClick();
        if (view == null) goThere(trophy);
        else if (!IsNew) Admired(this);
    }

    /// <summary>The cup and its name, not the whole height of the room.</summary>
    protected override Rect Outline => new(Seen.X + 14, Seen.Bottom - Foreground, Seen.Width - 28, Foreground - 24);

    /// <summary>It turns in the light.</summary>
    public bool Shines => view is { IsLit: true };

    public void Sparkle() => Burst.At(view!, Theme.Sun, 30, 260);

    private void Claim()
    {
        if (!IsNew) return;
        IsNew = false;
        if (Canvas?.Root is { Focus: { } pressed } root && pressed.Parent == below) root.Focus = this; // keeps the focus on this trophy
        below.Children.Clear();
        below.Children.Add(Won());
        halo!.Animate(Change.Alpha, 1, 0, Theme.Standard);
        beam.Visible = true;
        beam.Animate(Change.Alpha, 0, 1, Theme.Standard);
        view!.LightUp();
        AudioManager.Instance?.PlaySoundOfType(SoundType.TrophyComplete, 0);
        Sparkle();
        name.Animate(Change.Scale, 1.4f, 1, 0.35f, Ease.Pop);
        Claimed(this);
    }
}
