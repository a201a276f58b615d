using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>
/// "Success!" or "Not this time", between the counters and the buttons, where it hides neither the goal nor the celebrating player. A success fades
/// by itself; a failure stays readable until the next attempt.
/// </summary>
public sealed class PratciseBlock(bool success) : GameWindow
{
    private const float Duration = 4;
    // Room kept free on the left for the counters, even in the longest language, and on the right for the buttons.
    private const float Counters = 600;
    private const float Buttons = 270;

    private readonly Text words = new("", Theme.Display(68));
    private Plate plate = null!;
    private float left;

    protected override Canvas Build()
    {
        Gradient fill = success ? Gradient.Down((0, Theme.Success), (1, Theme.Done)) : Gradient.Down((0, Theme.Coral), (1, Theme.Failure));
        plate = new Plate(Theme.Plate(fill, 16).Raised(16, 40, 0.4f))
        {
            Top = 26, Height = 92, Comes = From.Above, Shrinks = true,
            Children = { new Row(26) { Left = 60, Right = 60, Children = { Widgets.Icon(success ? Icons.Check : Icons.Repeat, 62), words } } },
        };
        return new Canvas(WindowLayers.Prompt)
        {
            Children = { new Group { Left = Counters, Right = Buttons, Top = 0, Height = 140, Children = { plate } } },
        };
    }

    public void Show(string text)
    {
        words.Value = text;
        left = Duration;
        MainCanvas.Alpha = 1;
        Show();
    }

    /// <summary>Hides at once, because the next attempt has started.</summary>
    public override void Hide() => MainCanvas.Close(atOnce: true);

    protected override void Update()
    {
        if (IsHidden) return;
        StandFree();
        if (left <= 0 || !success) return;
        left -= Time.DeltaTime;
        MainCanvas.Alpha = Math.Clamp(left, 0, 1);
        if (left <= 0) Hide();
    }

    /// <summary>Moves aside if that hides less, as far as the counters and buttons allow.</summary>
    private void StandFree()
    {
        Rect middle = plate.Frame;
        float aside = (World.Ui.Size.X - Counters - Buttons - middle.Width) / 2;
        Rect freest = Behind.Freest(World, [middle, middle with { X = middle.X - aside }, middle with { X = middle.X + aside }]);
        plate.Offset = new Vector2(freest.X - middle.X, 0);
    }
}
