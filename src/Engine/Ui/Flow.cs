using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>Places children side by side like words, and starts a new line when there is no more space.</summary>
public sealed class Flow(float gap, float between) : Widget
{
    /// <summary>Alignment of each line.</summary>
    public Align Align { get; init; } = Align.Start;

    protected internal override Vector2 MeasureContent(float maxWidth)
    {
        float widest = 0, height = -between;
        for (int from = 0; Line(from, maxWidth, out int end) is { X: > 0 } line; from = end)
            (widest, height) = (MathF.Max(widest, line.X), height + between + line.Y);
        return new Vector2(widest, MathF.Max(0, height));
    }

    protected override void ArrangeContent()
    {
        float y = Frame.Y, share = Align switch { Align.Center => 0.5f, Align.End => 1, _ => 0 };
        for (int from = 0; Line(from, Frame.Width, out int end) is { X: > 0 } line; from = end)
        {
            float x = Frame.X + share * (Frame.Width - line.X);
            foreach (Widget child in Children.All[from..end])
            {
                if (!child.Visible) continue;
                Vector2 size = child.Measure(Frame.Width) + child.Margin;
                child.Arrange(new Rect(x, y, size.X, size.Y), 0, 0);
                x += size.X + gap;
            }
            y += line.Y + between;
        }
    }

    /// <summary>Size of the line that begins with this child, and the first child of the next one. The size is 0 after the last line.</summary>
    private Vector2 Line(int from, float width, out int end)
    {
        const float rounding = 0.5f; // a line that just fits when measured must still fit when arranged
        Vector2 line = default;
        for (end = from; end < Children.Count; end++)
        {
            if (!Children[end].Visible) continue;
            Vector2 size = Children[end].Measure(width) + Children[end].Margin;
            float wide = line.X > 0 ? line.X + gap + size.X : size.X;
            if (line.X > 0 && wide > width + rounding) break;
            line = new Vector2(wide, MathF.Max(line.Y, size.Y));
        }
        return line;
    }
}
