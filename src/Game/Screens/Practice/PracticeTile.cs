using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Practice;

/// <summary>A tile on the practice screen, with a yellow edge while the panel shows it.</summary>
internal abstract class PracticeTile : Button
{
    private static readonly Face Rim = new(Colour.Clear) { Radius = 24, RimWidth = 7, Rim = Theme.Sun };

    protected PracticeTile(float width) => (Width, Height, IsUpright) = (width, 176, true);

    public required Func<bool> IsChosen { get; init; }
    protected Face Ground { get; init; } = null!;

    protected override void Draw(Brush brush)
    {
        if (IsChosen()) brush.Plate(Frame.Grow(10), Rim, Colour.White);
        brush.Plate(Frame, Ground, Colour.White);
    }
}
