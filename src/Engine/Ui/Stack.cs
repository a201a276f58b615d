/*
 * Lays out visible children along one main axis, which Row and Column choose through IsRow.
 * MeasureContent adds up the children's sizes, margins and gaps to get the wanted size.
 * ArrangeContent then works in two passes over the real frame: the first finds the spare space,
 * the second hands it out and places each child. Both passes must skip the same children and
 * measure with the same width, or the sums no longer match.
 */
using System.Numerics;

namespace Corvane.Engine.Ui;

public enum Align { Start, Center, End, Stretch }

/// <summary>Places children side by side or below one another. Their own sides are margins.</summary>
public abstract class Stack(float gap) : Widget
{
    /// <summary>Space on the inside: left and right, top and bottom.</summary>
    public Vector2 Padding { get; set; }
    /// <summary>Alignment across the stack, for children that don't set it themselves.</summary>
    public Align Align { get; set; } = Align.Center;
    /// <summary>Alignment along the stack, if there is extra space that no child uses.</summary>
    public Align Justify { get; set; } = Align.Start;

    protected abstract bool IsRow { get; }

    private float Main(Vector2 v) => IsRow ? v.X : v.Y;
    private float Cross(Vector2 v) => IsRow ? v.Y : v.X;
    /// <summary>
    /// Reverses Main and Cross, so the measuring code needs no case for each direction.
    /// </summary>
    private Vector2 Both(float main, float cross) => IsRow ? new(main, cross) : new(cross, main);

    protected internal override Vector2 MeasureContent(float maxWidth)
    {
        float main = 0, cross = 0;
        int count = 0;
        foreach (Widget child in Children.All)
        {
            if (!child.Visible) continue;
            Vector2 size = child.Measure(maxWidth - 2 * Padding.X) + child.Margin;
            main += Main(size);
            cross = MathF.Max(cross, Cross(size));
            count++;
        }
        return Both(main + gap * Math.Max(0, count - 1), cross) + 2 * Padding;
    }

    protected override void ArrangeContent()
    {
        var inner = new Rect(Frame.X + Padding.X, Frame.Y + Padding.Y, Frame.Width - 2 * Padding.X, Frame.Height - 2 * Padding.Y);
        float used = 0, grows = 0;
        int count = 0;
        foreach (Widget child in Children.All)
        {
            if (!child.Visible) continue;
            // A growing child adds only its margin here, since its length comes out of the spare
            // space later.
            used += Main(child.Margin) + (child.Grow > 0 ? 0 : Main(child.Measure(inner.Width)));
            grows += child.Grow;
            count++;
        }
        float spare = Main(inner.Size) - used - gap * Math.Max(0, count - 1);
        // Growing children use up the spare space, so Justify has no effect beside them.
        float at = grows > 0 ? 0 : Justify switch { Align.Center => spare / 2, Align.End => spare, _ => 0 };
        // With 300 of room, three children of 60 and a gap of 10, 100 is spare; each of the two
        // gaps gets 50 more and becomes 60.
        float between = gap + (Justify == Align.Stretch && grows <= 0 && count > 1 ? MathF.Max(0, spare) / (count - 1) : 0);
        float across = Align switch { Align.Start => 0, Align.Center => 0.5f, Align.End => 1, _ => Auto };
        foreach (Widget child in Children.All)
        {
            if (!child.Visible) continue;
            // If 210 is spare, children with Grow 1 and 2 get 70 and 140, plus their margins.
            float length = Main(child.Margin) + (child.Grow > 0 ? MathF.Max(0, spare) * child.Grow / grows : Main(child.Measure(inner.Width)));
            if (IsRow) child.Arrange(new Rect(inner.X + at, inner.Y, length, inner.Height), child.Grow > 0 ? Auto : 0, across);
            else child.Arrange(new Rect(inner.X, inner.Y + at, inner.Width, length), across, child.Grow > 0 ? Auto : 0);
            at += length + between;
        }
    }
}

public class Row(float gap = 0) : Stack(gap)
{
    protected override bool IsRow => true;
}

public class Column(float gap = 0) : Stack(gap)
{
    protected override bool IsRow => false;
}
