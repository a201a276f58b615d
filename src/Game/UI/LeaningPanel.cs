/*
 * Paints a slanted panel in three layers, a white edge, the shaded plate tinted with Ground, and
 * the beams.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The left part of the screen, up to a slanted white line. On the right, whatever is behind stays visible.</summary>
internal sealed class LeaningPanel : Group
{
    private const float LineWidth = 14;

    private static readonly Face Edge = new(Colour.White) { Lean = Theme.Lean };
    private static readonly Face Leaned =
        new(Gradient.Down((0, Colour.White), (0.35f, Colour.White), (1, Colour.Hex("#7A7A8C")))) { Lean = Theme.Lean };

    private readonly Beams beams = new();

    public LeaningPanel() => Solid = true;

    public Colour Ground { get; set; }

    protected override void Draw(Brush brush)
    {
        // Widens the shape by its whole slant, which the calls below take off again on the left,
        // so at the reference height it ends at Frame.Right.
        float over = Frame.Height * Theme.Lean, width = Frame.Width + over + (Frame.Height - UiRoot.ReferenceHeight) * Theme.Lean / 2;
        // Goes first: it is 28 wide, and the panel then covers its left 14.
        brush.Plate(new Rect(Frame.X - over + width - LineWidth, Frame.Y, 2 * LineWidth, Frame.Height), Edge, Colour.White);
        brush.Plate(new Rect(Frame.X - over, Frame.Y, width, Frame.Height), Leaned, Ground);
        beams.Draw(brush, new Rect(Frame.X - over, Frame.Y, width, Frame.Height));
    }
}
