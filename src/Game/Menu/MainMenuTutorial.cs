using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// A message from the coach when a screen is opened for the first time. It blocks nothing, and disappears with the next press or after some time.
/// </summary>
public sealed class MainMenuTutorial : GameWindow
{
    // Seconds on the screen.
    private const float Least = 0.5f;
    private const float Most = 6;
    private const float Breadth = 620, BreadthInBar = 800, BarHeight = 88;
    // Space above and below the text.
    private const float Around = 24;
    private const float InStrip = 10; // in a narrow strip

    private readonly Text words = new("", Theme.Body(28, 700), Theme.Ink)
    {
        Left = 40, Right = 40, Wraps = true, Align = Align.Center,
    };
    private readonly Plate plate = new(Theme.Panel(Theme.White).Raised(14, 40, 0.5f)) { Name = AchievementPopup.FirstWord, Comes = From.Above };
    /// <summary>The free strip that it is centred in.</summary>
    private readonly Group place = new();
    private float shown;

    public MainMenuTutorial()
    {
        plate.Children.Add(words);
        place.Children.Add(plate);
    }

    protected override Canvas Build() => new(WindowLayers.Word)
    {
        Children = { place },
    };

    /// <param name="seenKey">The preference that remembers that it was shown.</param>
    /// <param name="inBar">Show it between the screen's title and the coins instead of below the bar.</param>
    /// <param name="lineAt">Centre of a free strip, where the text is a single long line.</param>
    public void SetBubble(string locKey, string seenKey, bool inBar = false, float? lineAt = null)
    {
        if (GameData.GetInt(seenKey, out int seen) && seen != 0) return;
        GameData.SetInt(seenKey, 1);
        (place.Top, place.Height, place.Right) = lineAt is { } middle ? (middle - BarHeight / 2, BarHeight, Widget.Auto)
            : inBar ? (Theme.MarginTop, BarHeight, 360) : (132, Widget.Auto, Widget.Auto);
        (words.Value, shown) = (Loc.Get(locKey), 0);
        words.Top = words.Bottom = lineAt != null ? InStrip : Around;
        plate.MaxWidth = lineAt != null ? Theme.WidestContent : inBar ? BreadthInBar : Breadth;
        Show();
    }

    protected override void Update()
    {
        if (IsHidden) return;
        shown += Time.UnscaledDeltaTime;
        if (shown > Most || shown > Least && Input.AnyPressed) Hide();
    }
}
