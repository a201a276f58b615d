using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>Places children side by side like words, and starts a new line when there is no more space.</summary>
public sealed class Flow(float gap, float between) : Widget
{
    protected internal override Vector2 MeasureContent(float maxWidth) => Lay(maxWidth, default, arranges: false);

    protected override void ArrangeContent() => Lay(Frame.Width, new Vector2(Frame.X, Frame.Y), arranges: true);

    private Vector2 Lay(float width, Vector2 corner, bool arranges)
    {
        float x = 0, y = 0, height = 0, widest = 0;
        foreach (Widget child in Children.All)
        {
            if (!child.Visible) continue;
            Vector2 size = child.Measure(width) + child.Margin;
            if (x > 0 && x + size.X > width) (x, y, height) = (0, y + height + between, 0);
            if (arranges) child.Arrange(new Rect(corner.X + x, corner.Y + y, size.X, size.Y), 0, 0);
            (height, widest) = (MathF.Max(height, size.Y), MathF.Max(widest, x + size.X));
            x += size.X + gap;
        }
        return new Vector2(widest, y + height);
    }
}
