using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>The bar along the top of a level: counters, stars so far, hint and pause.</summary>
public sealed class HorneUIPratcise : GameWindow
{
    private const float Height = 76;

    private static readonly ButtonLook Hint = new(Theme.Plate(Theme.Sun, 18), Theme.Ink);

    private readonly Counter objectives = new(Icons.Target, "pratcise_count_done"), goals = new(Icons.Ball, "challenge_result_goals"),
        attempts = new(Icons.Repeat, "pratcise_count_try"), score = new(Icons.Medal, "challenge_type_score"), time = new(Icons.Clock);
    private readonly PlateButton hint = new("hint", Hint)
    {
        Width = 88, Height = 88, Clicked = () => PratciseGame.Instance?.HintClicked(),
        Children = { Widgets.Icon(Icons.Bulb, 46, Theme.Ink) },
    };
    private readonly DeviceKey hintKey = new(40) { Cap = { Bottom = -22 } };
    private bool ranked;

    public PratciseChallengeStars ChallengeStars { get; } = new();

    public HorneUIPratcise() => hint.Children.Add(hintKey.Cap);

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            new Row(10) { Left = 52, Top = 40, Comes = From.Above, Children = { objectives, goals, attempts, time, score } },
            ChallengeStars,
            new Row(14)
            {
                Right = Theme.MarginX, Top = Theme.MarginTop, Comes = From.Above,
                Children =
                {
                    hint,
                    new PlateButton("pause", Icons.Pause) { Clicked = () => PratciseGame.Instance?.PauseClicked() },
                },
            },
        },
    };

    /// <summary>The hint button only shows during play: between attempts the instructions are visible anyway.</summary>
    protected override void FollowPicture()
    {
        hint.Visible = PratciseGame.Instance is { WaitForTap: false, Result: LevelResult.None };
        hintKey.Follow(World.Input);
    }

    public void SetCanvases(bool showsObjectives, bool showsGoals, bool showsAttempts, bool showsTime, bool showsScore, bool showsStars)
    {
        (objectives.Visible, goals.Visible, attempts.Visible) = (showsObjectives, showsGoals, showsAttempts);
        (time.Visible, score.Visible, ranked) = (showsTime, showsScore, showsStars);
        MakeRoom(false);
    }

    /// <summary>Hides the stars for a moment while a message takes their place.</summary>
    public void MakeRoom(bool forWord) => ChallengeStars.Visible = ranked && !forWord;

    public void SetObjectivesText(string text) => objectives.Set(text);
    public void SetGoalsText(string text) => goals.Set(text);
    public void SetAttemptsText(string text) => attempts.Set(text);
    public void SetScoreText(string text) => score.Set(text);
    public void SetTimerText(string text) => time.Set(text);
    public void SetTimerBg(bool active) => time.Hurry(active);

    /// <summary>A number with a label above it. The clock needs no label.</summary>
    private sealed class Counter : Plate
    {
        private static readonly Face Dark = GameScore.HudPlate(Theme.Ink), Light = GameScore.HudPlate(Theme.White),
            Red = GameScore.HudPlate(Theme.Coral);

        private readonly Text value;

        public Counter(Texture icon, string what = "") : base(what.Length == 0 ? Light : Dark)
        {
            Height = HorneUIPratcise.Height;
            bool isClock = what.Length == 0;
            value = new Text("", Theme.Figures(38), isClock ? Theme.Ink : Theme.White) { Pivot = Vector2.Zero }; // grows away from icon and label
            Image sign = Widgets.Icon(icon, 38, isClock ? Theme.Ink : Theme.Aqua);
            Widget figure = isClock ? value
                : new Column(0) { Align = Align.Start, Children = { new Text(Loc.Get(what), Theme.Label(22), Theme.Haze), value } };
            Children.Add(new Row(16) { Left = 24, Right = 28, Children = { sign, figure } });
        }

        public void Set(string text)
        {
            if (value.Value == text) return;
            value.Value = text;
            value.Animate(Change.Scale, 1.25f, 1, Theme.Standard, Ease.Out);
        }

        public void Hurry(bool on) => Face = on ? Red : Light;
    }
}

/// <summary>
/// Three stars on a bar: how many can still be won, and an icon that shows what they are for. In a race, each star also shows at what time on the
/// clock it is lost. It leaves the middle of the screen free, where courses end.
/// </summary>
public sealed class PratciseChallengeStars : Widget
{
    private const int Count = 3;
    private const float Size = 60, Length = 270, RightOfIt = 330, ClockWidth = 82;
    // At the start the icon appears large below the stars, where it hides neither the goal nor the task, and then flies to its place.
    private const float FirstSeenAt = 210; // from the top
    private const float Large = 2.6f, Larger = 3.4f; // it pulses between these scales
    private const float PulseTime = 0.36f, AllPulsesTime = 0.9f, FlightTime = 0.35f; // seconds of one pulse, of all pulses, of the flight

    private static readonly Face ClockGround = Theme.Plate(Theme.Ink, 8);

    private readonly Image[] icons = [.. Enumerable.Range(0, Count).Select(_ => new Image(Signs.StarToEarn) { Width = Size, Height = Size })];
    private readonly Text[] clocks = [.. Enumerable.Range(0, Count).Select(_ => new Text("", Theme.Figures(24)))];
    private readonly Bar bar = new(Theme.Plate(Theme.Ink, 8), Theme.Filling(5)) { Left = 0, Right = 0, Top = 24, Height = 28 };
    private readonly Image type = Widgets.Icon(Icons.Clock, 36, Theme.Aqua);
    private readonly Plate typePlate = new(Theme.Disc(Theme.Ink)) { Left = -Size / 2, Top = 6, Width = Size, Height = Size };
    private int shown;

    public PratciseChallengeStars()
    {
        (Right, Top, Width, Height, Visible, Comes) = (RightOfIt, 40, Length, 76, false, From.Above);
        Children.Add(bar);
        for (int i = 0; i < Count; i++)
        {
            (icons[i].Left, icons[i].Top) = (Length * (i + 1) / Count - Size / 2, 6);
            Children.Add(icons[i]);
            Children.Add(new Plate(ClockGround)
            {
                Left = Length * (i + 1) / Count - ClockWidth / 2, Top = 70, Width = ClockWidth, Height = 34, Children = { clocks[i] },
            });
        }
        typePlate.Children.Add(type);
        Children.Add(typePlate);
    }

    /// <summary>Shows large for a moment what the stars are for (time, points or attempts), then moves it to its place.</summary>
    public void IconAnimation(BaseChallengeDefinition level)
    {
        type.Texture = level.HasType(LevelChallengeTypeFlag.Goals) ? Icons.Ball : level.Type switch
        {
            LevelChallengeType.Time => Icons.Clock, LevelChallengeType.Score => Icons.Medal, _ => Icons.Repeat,
        };
        for (int i = 0; i < Count; i++)
        {
            clocks[i].Value = level.ClockAt(i);
            clocks[i].Parent!.Visible = clocks[i].Value.Length > 0;
        }
        if (Canvas?.Root is not { } root) return;
        root.Layout();
        Vector2 way = new Vector2(Frame.Center.X, FirstSeenAt) - typePlate.Frame.Center;
        typePlate.Offset = way;
        typePlate.Swing(Change.Scale, Large, Larger, PulseTime).After(AllPulsesTime, () => typePlate
            .Animate(Change.Scale, Large, 1, FlightTime, Ease.Sine)
            .Animate(Change.X, way.X, 0, FlightTime, Ease.Sine)
            .Animate(Change.Y, way.Y, 0, FlightTime, Ease.Sine));
    }

    public void UpdateIcons(int stars)
    {
        if (stars == shown) return;
        for (int i = 0; i < Count; i++)
        {
            icons[i].Texture = i < stars ? Signs.Star : Signs.StarToEarn;
            if (i < stars && i >= shown) icons[i].Animate(Change.Scale, 1.6f, 1, Theme.Standard, Ease.Pop);
        }
        (shown, bar.Value) = (stars, stars / (float)Count);
    }
}
