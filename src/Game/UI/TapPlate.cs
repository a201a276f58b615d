using System.Numerics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>"Tap to play": the one prompt of a screen. It breathes.</summary>
public sealed class TapPlate : Widget
{
    private static readonly Face Ground = Theme.Plate(Theme.Sun, 16).Raised(16, 36, 0.4f);

    public TapPlate(string text)
    {
        Height = 92;
        Children.Add(new Row(22)
        {
            Padding = new Vector2(48, 0),
            Children = { Widgets.Icon(Icons.Tap, 50, Theme.Ink), Widgets.Display(text, 52, Theme.Ink) },
        });
    }

    public void Breathe() => this.Swing(Change.Scale, 1, 1.04f, 1.2f);

    protected override void Draw(Brush brush) => brush.Plate(Frame, Ground, Theme.White);
}
