using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>Notified when the window has closed.</summary>
public interface IRateWindowClient
{
    void DialogRatePopupHideCallback();
}

/// <summary>Lets the player rate the game. Currently unused, because the answer isn't stored or sent anywhere.</summary>
public sealed class RateWindow : GameWindow
{
    private const int Best = 5;
    private const float ThanksFor = 2;

    private static readonly Face Ground = Theme.Panel(Theme.Royal, 32).Raised(30, 60, 0.45f);
    private static readonly Colour Grey = Colour.Hex("#323232");

    private readonly Image[] stars = [.. Enumerable.Range(0, Best).Select(static _ => Widgets.Icon(Icons.Star, 96))];
    private readonly Column question = new(36);
    private readonly Text thanks = new(Loc.Get("rate_thanks"), Theme.Display(72));
    private IRateWindowClient? client;

    public bool IsUp { get; private set; }

    protected override Canvas Build()
    {
        var row = new Row(20);
        for (int i = 0; i < Best; i++)
        {
            int rating = i + 1;
            row.Children.Add(new Button
            {
                Name = $"star{rating}", IsMain = rating == Best, Width = 110, Height = 110, Clicked = () => RateStar(rating), Children = { stars[i] },
            });
        }
        question.Children.Add(new Text(Loc.Get("rate_title"), Theme.Display(54)));
        question.Children.Add(row);
        var close = new PlateButton("close", Icons.Cross) { Right = -30, Top = -30, Clicked = Cancel };
        return new Canvas(WindowLayers.Popup)
        {
            TakesKeys = true, Solid = true, Back = Cancel,
            Children =
            {
                Dialog.Shade(Cancel),
                new Plate(Ground) { Width = 860, Height = 340, Solid = true, Comes = From.Small, Children = { question, thanks, close } },
            },
        };
    }

    public void Setup(IRateWindowClient? asks)
    {
        (client, IsUp) = (asks, true);
        (question.Visible, thanks.Visible) = (true, false);
        foreach (Image star in stars) star.Tint = Grey;
        Show();
    }

    public void RateStar(int rating)
    {
        if (!IsUp) return;
        foreach (Image star in stars.AsSpan(0, rating)) star.Tint = Core.CareerColor;
        Run(Thank());
    }

    /// <summary>Closes without an answer, so that the player may be asked again.</summary>
    public void Cancel()
    {
        if (!IsUp) return;
        foreach (string key in (ReadOnlySpan<string>)[Core.ShowRateDialogKey, Core.RateDialogSubmittedKey, Core.SessionsStartedSinceRate])
            GameData.SetInt(key, 0);
        Run(Leave());
    }

    private IEnumerator<Wait> Thank()
    {
        (question.Visible, thanks.Visible) = (false, true);
        yield return Wait.Seconds(ThanksFor);
        if (IsUp) yield return Wait.For(Leave());
    }

    private IEnumerator<Wait> Leave()
    {
        IsUp = false;
        Hide();
        yield return Wait.Until(() => !MainCanvas.Visible);
        IRateWindowClient? asked = client;
        client = null;
        asked?.DialogRatePopupHideCallback();
    }
}
