/*
 * Shows one competition as a card that grows when it is chosen. SetInfo brings in the news and
 * sets texts, lock, progress and badge, while Step moves the size towards the chosen state frame
 * by frame. Both end in the setter of Grown, which derives the measures and decides which of two
 * columns is seen: the full one of a chosen card or the brief one. UnlockAnimation plays the
 * change from locked to open by calling SetInfo twice.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Events;

/// <summary>The tile of a competition. The selected one is larger, shows more, and has the play button.</summary>
public sealed class CareerMode : Button
{
    /// <summary>Widths of a card that isn't chosen and of the chosen one.</summary>
    private const float Narrow = 330, Broad = 414;
    /// <summary>
    /// The tile gets Shorter times the missing share added to Top and Bottom, so it grows from its
    /// middle.
    /// </summary>
    private const float Shorter = 66; // a card that isn't chosen loses this height above and below
    private const float Radius = 30;
    private const float PictureAbove = 70; // how far the picture reaches above the card
    private const float GrowTime = 0.25f, UnlockTime = 0.35f, ShineEvery = 12; // seconds
    /// <summary>Number of letters that fit on two lines.</summary>
    private const int ShortLine = 26;
    private static readonly TextStyle Letters = Theme.Body(27, 700), SmallLetters = Theme.Body(24, 700);

    private static readonly Face Rim = new(Colour.Clear) { Radius = Radius, Lean = Theme.Lean, RimWidth = 7, Rim = Colour.White };
    private static readonly Face LineGround = Theme.Plate(Theme.Ink.Fade(0.34f), 14), DoneGround = Theme.Plate(Theme.Done, 14);
    private static readonly Face RoadTrough = Theme.Plate(Theme.Ink.Fade(0.6f), 8), RoadFill = Theme.Plate(Theme.Sun, 5);

    /// <summary>
    /// Replaces the coloured ground of the competition while the tile is locked.
    /// </summary>
    private static readonly Face Dimmed =
        Theme.Plate(Gradient.Down((0, Colour.Hex("#33459A")), (1, Colour.Hex("#16245F"))), Radius).Raised(20, 40, 0.4f);

    private readonly EventLook look;
    private readonly Face ground, foot;
    private readonly Image picture, lineSign;
    private readonly Text line = new("", Theme.Body(29, 700)) { MaxWidth = 290 }, shortLine = new("", Letters) { Grow = 1, Wraps = true };
    private readonly Text sentence = new("", Theme.Body(28, 600)) { Left = 58, Right = 6, Wraps = true };
    private readonly Plate linePlate = new(LineGround);
    private readonly Bar road = new(RoadTrough, RoadFill) { Height = 22, Grow = 1 };
    private readonly Text roadLeft = new("", Theme.Figures(26));
    private readonly Row words, roadRow, lineRow;
    private readonly PlateButton roadButton;
    /// <summary>
    /// The long and the short content lie in the same card. Grown shows exactly one of them at a
    /// time.
    /// </summary>
    private readonly Column told, brief;
    private readonly Plate padlock = new(Theme.Disc(Theme.Ink) with { RimWidth = 4, Rim = Theme.Haze })
    {
        Width = 112, Height = 112, Top = 210, Visible = false, Children = { Widgets.Icon(Icons.Lock, 56) },
    };
    private readonly Group mark = new() { Right = -46, Top = -14 };
    /// <summary>
    /// Progress from 0, narrow, to 1, broad. Write it through Grown, or the layout won't follow.
    /// </summary>
    private float grown;

    public CareerMode(GameModeType mode)
    {
        (Mode, Name, look, StandsBeforeFocus) = (mode, ScreenEntry.NameOf(mode), ModeInfo.Of(mode).Look!, true);
        // The foot takes its colour from the second stop of the ground, so each look needs a
        // gradient with at least two stops.
        Colour dark = look.Ground.Stops[1].Colour;
        ground = Theme.Plate(look.Ground, Radius).Raised(20, 40, 0.4f);
        // Clear down to 36 percent of the height and solid from 60 percent, so that the words have
        // a calm ground while the upper part of the picture stays visible.
        foot = Theme.Plate(Gradient.Down((0, dark.Fade(0)), (0.36f, dark.Fade(0)), (0.6f, dark), (1, dark)), Radius);
        picture = new Image(look.Picture) { Top = -PictureAbove };
        (picture.Width, picture.Height) = look.IsFigure ? (600, 745) : (400, 480);

        lineSign = Widgets.Icon(look.Sign, 32);
        words = new Row(14) { Left = 24, Right = 20, Top = 0, Children = { lineSign, shortLine } };
        roadRow = new Row(14) { Left = 30, Right = 22, Bottom = 16, Height = 30, Children = { road, roadLeft } };
        linePlate.Children.Add(words, roadRow);
        roadButton = new PlateButton("road-to-" + Name, Loc.Get("gamemode_basics"), Theme.WhiteButton, 44, Icons.Play)
        {
            Height = 84, Clicked = GoThere,
        };
        lineRow = new Row(14) { Left = 46, Height = 40, Children = { Widgets.Icon(look.Sign, 30), line } };
        (told, brief) = (WhenChosen(), AmongOthers());
        Children.Add(picture, new Foot(this), told, brief, padlock, mark);
        // Gives the tile its first measures. The setter touches told and brief, so both must exist
        // by now.
        Grown = 0;
    }

    private Column WhenChosen() => new(12)
    {
        Left = -42, Right = 72, Bottom = 30, Align = Align.Stretch, Visible = false,
        Children =
        {
            new LocalizedUIText(ModeInfo.Of(Mode).Title, Theme.Display(66)) { Left = 72 },
            sentence,
            lineRow,
            new PlayButton(Loc.Get("pratcise_play")) { Height = 108, Clicked = Click },
        },
    };

    private Column AmongOthers() => new(16)
    {
        Left = -34, Right = 64, Bottom = 18, Align = Align.Stretch,
        Children = { new LocalizedUIText(ModeInfo.Of(Mode).Title, Theme.Display(50)) { Left = 42, Right = -6 }, linePlate, roadButton },
    };

    public GameModeType Mode { get; }
    /// <summary>While it is locked: leads to what unlocks it.</summary>
    public Action? RoadTaken { get; init; }
    public EventNews News { get; private set; }
    /// <summary>Delay in seconds, so that tiles that can be started shine one after another.</summary>
    public float ShinesAfter { get; set; }

    public void SetInfo(EventNews news)
    {
        // Stored first, because the setter of Grown at the end of this method and the drawing read
        // the lock from it.
        News = news;
        sentence.Value = Loc.Get(look.Sentence);
        // A new competition without a line of its own says that it is new. If the text is still
        // empty, the line is hidden in both columns.
        line.Value = shortLine.Value = news is { IsNew: true, Line: "" } ? Loc.Get("label_new") : news.Line;
        linePlate.Visible = lineRow.Visible = line.Value.Length > 0;
        linePlate.Face = news.IsComplete ? DoneGround : LineGround;
        lineSign.Texture = news.IsComplete ? Icons.Check : look.Sign;
        lineSign.Visible = !news.IsLocked;
        (words.Height, shortLine.Style) = news.Line.Length > ShortLine ? (124, SmallLetters) : (84, Letters);
        // A locked tile needs 38 more for the road below the words: 84 becomes 122, and 124 for a
        // long line becomes 162.
        linePlate.Height = words.Height + (news.IsLocked ? 38 : 0);
        // The road to unlocking belongs to locked tiles only. Its bar shows won by total, so 3 of
        // 4 fill it to 0.75, and a total of 0 counts as 1 to avoid dividing by zero.
        roadRow.Visible = roadButton.Visible = news.IsLocked;
        (road.Value, roadLeft.Value) = ((float)news.Road.Won / Math.Max(1, news.Road.Total), $"{news.Road.Won} / {news.Road.Total}");
        padlock.Visible = news.IsLocked;
        picture.Tint = news.IsLocked ? new Colour(0.45f, 0.47f, 0.55f) : Colour.White;
        Enabled = !news.IsLocked;
        // SetInfo is called again and again, so the old badge must go before another is added.
        mark.Children.Clear();
        // A new tile gets no badge, because Foot already makes it shine.
        if (news is { IsNew: false } and ({ Waits: true } or { HasMore: true })) mark.Children.Add(Signs.Badge("!"));
        // The size stays the same, but a changed lock can change which column is visible.
        Grown = grown;
    }

    /// <summary>It was unlocked since the player last saw it: removes the lock while he watches.</summary>
    public void UnlockAnimation(float after)
    {
        // Needs an earlier SetInfo with the open state. That state is kept here while the tile
        // shows EventNews.AfterBasics until the delay is over.
        EventNews open = News;
        SetInfo(EventNews.AfterBasics);
        this.After(after, () =>
        {
            SetInfo(open);
            // SetInfo has just hidden the padlock, but it must be seen while it swells and fades.
            padlock.Visible = true;
            padlock.Animate(Change.Scale, 1, 2.2f, UnlockTime);
            // Restores alpha and scale after hiding, so that the padlock looks normal if the tile
            // is locked again.
            padlock.Animate(Change.Alpha, 1, 0, UnlockTime, then: () => (padlock.Visible, padlock.Alpha, padlock.Scale) = (false, 1, Vector2.One));
            this.Animate(Change.Scale, 1.08f, 1, UnlockTime, Ease.Pop);
            Burst.At(this, Theme.Sun, 30, 260);
            AudioManager.Instance?.PlaySoundOfType(SoundType.CareerOpenNode, 0);
        });
    }

    /// <summary>Whether it is selected. Growing takes a moment.</summary>
    public bool IsChosen { get => IsMain; set => IsMain = value; }

    /// <summary>Call this once a frame. Returns true while it is still changing.</summary>
    public bool Step(float dt)
    {
        // Moves at a steady rate, a full change in 0.25 seconds, or about 15 frames at 60 per
        // second. Stopping exactly at the target lets the comparison below end the movement.
        float to = IsChosen ? 1 : 0;
        if (grown == to) return false;
        Grown = to > grown ? MathF.Min(to, grown + dt / GrowTime) : MathF.Max(to, grown - dt / GrowTime);
        return true;
    }

    private float Grown
    {
        // At 0 the tile has Width 330, Top 136 and Bottom 86. At 1 it has 414, 70 and 20.
        set
        {
            grown = value;
            float share = Mathx.Smooth(value);
            Width = Narrow + (Broad - Narrow) * share;
            Top = PictureAbove + Shorter * (1 - share);
            Bottom = 20 + Shorter * (1 - share);
            // A locked tile keeps the brief column even when chosen, since that one holds the road
            // and its button.
            bool tells = value > 0.5f && !News.IsLocked;
            (told.Visible, brief.Visible) = (tells, !tells);
            // The columns fade one after the other: the brief one from 1/6 to 1/2, the full one
            // from 1/2 to 5/6. For a locked tile the lower limit is 1, so its brief column stays
            // opaque.
            told.Alpha = Math.Clamp(value * 3 - 1.5f, 0, 1);
            brief.Alpha = tells ? 0 : Math.Clamp(1.5f - value * 3, News.IsLocked ? 1 : 0, 1);
        }
    }

    protected override bool TakesFocus => true;

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, News.IsLocked ? Dimmed : ground, Colour.White);
        if (grown > 0) brush.Plate(Frame, Rim, Colour.White.Fade(grown));
    }

    /// <summary>
    /// The play button inside the card does the same as the tile itself.
    /// </summary>
    private void Click() => Clicked?.Invoke();
    private void GoThere() => RoadTaken?.Invoke();

    /// <summary>
    /// A child of its own, so that it takes its place between the picture and the words. It paints
    /// within the frame of the tile, not its own, and leaves out locked tiles, which then neither
    /// darken below nor shine.
    /// </summary>
    private sealed class Foot(CareerMode tile) : Widget
    {
        protected override void Draw(Brush brush)
        {
            if (tile.News.IsLocked) return;
            brush.Plate(tile.Frame.Grow(-7), tile.foot, Colour.White);
            if (tile.News.IsNew) Shine.Draw(brush, tile, ShineEvery, tile.ShinesAfter);
        }
    }

    /// <summary>With keys, the tile itself is pressed.</summary>
    private sealed class PlayButton(string text) : PlateButton("play", text, Theme.SunButton, 62, Icons.Play)
    {
        protected override bool TakesFocus => false;
    }
}
