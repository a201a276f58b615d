using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>A short message about the outcome of a shot or the next restart, placed where it hides neither players nor goal.</summary>
public sealed class KickVerdict : GameWindow
{
    private const float ShowTime = 1.3f;
    private const float UpperTop = 176, LowerTop = 876; // the two places for the message
    private const float LargeHeight = 132, SmallHeight = 84;
    private const float BesideClock = GameScore.Top; // between clock and pause, only the crowd is behind it
    private const float Room = 28;

    // What a place hides is measured in players.
    private const float LetteringWeight = 0.5f; // lettering on the boards, which makes the message hard to read
    private const float GoalWeight = 3; // a goal, where the player sees what happened
    /// <summary>Seconds ahead for which it checks where players will be.</summary>
    private static readonly float[] Looks = [0, 0.5f, 1];

    private static readonly TextStyle Large = Theme.Display(92), Small = Theme.Display(58);

    private readonly Text word = new("", Large);
    private Plate band = null!;
    private Sequence? leaving;
    private bool mayHideHints;

    /// <summary>Must stay free, because the match waits there for the user.</summary>
    public TapPrompt? Prompt { get; set; }

    protected override Canvas Build() => new(WindowLayers.Prompt)
    {
        Children =
        {
            (band = new Plate(Theme.Plate(Theme.Ink))
            {
                Top = UpperTop, Height = LargeHeight, Children = { new Row { Padding = new Vector2(62, 0), Children = { word } } },
            }),
        },
    };

    /// <param name="isSmall">For neutral messages.</param>
    /// <param name="seconds">How long it stays.</param>
    /// <param name="besideClock">It may stand between clock and pause, where it hides the hints for the keys.</param>
    public void Say(string key, Colour colour, bool isSmall = false, float seconds = ShowTime, bool besideClock = true)
    {
        (word.Value, word.Style, band.Height) = (Loc.Get(key), isSmall ? Small : Large, isSmall ? SmallHeight : LargeHeight);
        word.Colour = colour.InkOn();
        band.Face = Theme.Plate(colour, 26).Raised(20, 40);
        Show();
        World.Ui.Layout(); // needed to know its width
        mayHideHints = besideClock;
        (band.Top, band.Offset) = FreePlace();
        band.Animate(Change.Scale, 1.3f, 1, Theme.Standard, Ease.Pop);
        leaving?.Stop();
        leaving = Run(Leave(seconds));
    }

    /// <summary>Names what happens in a break. The clock is away, so it stands in the middle, clear of the boards with both teams.</summary>
    public void Announce(string key, Colour colour)
    {
        Say(key, colour, isSmall: true);
        (band.Top, band.Offset) = (BesideClock, default);
    }

    /// <summary>Long messages make way for the user's own player.</summary>
    protected override void LateUpdate()
    {
        if (!IsHidden && Behind.UsersMan(World, band.Frame) > Behind.Hardly) (band.Top, band.Offset) = FreePlace();
    }

    /// <summary>Moves the message into a corner, because the new picture has a player in its centre.</summary>
    public void Lower() => (band.Top, band.Offset) = (LowerTop, new Vector2(-ToTheSide, 0));

    private float ToTheSide => (World.Ui.Size.X - band.Frame.Width) / 2 - Theme.MarginX;

    private IEnumerator<Wait> Leave(float seconds)
    {
        yield return Wait.Seconds(seconds);
        Hide();
    }

    private (float Top, Vector2 Offset) FreePlace()
    {
        (float Top, Vector2 Offset) best = default;
        float picture = World.Ui.Size.X, least = float.MaxValue, aside = ToTheSide;
        if (mayHideHints && AchievementPopup.Instance.IsHidden && picture - HudReach.FromLeft - HudReach.FromRight > band.Frame.Width + 2 * Room)
            Try(BesideClock, (HudReach.FromLeft - HudReach.FromRight) / 2);
        foreach (float top in (ReadOnlySpan<float>)[UpperTop, LowerTop])
            foreach (float x in (ReadOnlySpan<float>)[0, -aside, aside]) Try(top, x);
        return best;

        void Try(float top, float x)
        {
            var place = new Rect((picture - band.Frame.Width) / 2 + x, top, band.Frame.Width, band.Frame.Height);
            if (Prompt?.Covers(place) == true) return;
            float hides = GoalWeight * Behind.Goals(World, place) + (Behind.HasWords(World, place) ? LetteringWeight : 0);
            foreach (float soon in Looks) hides += Behind.Men(World, place, soon: soon) / Looks.Length;
            if (hides < least - Behind.Hardly) (best, least) = ((top, new Vector2(x, 0)), hides);
        }
    }
}
