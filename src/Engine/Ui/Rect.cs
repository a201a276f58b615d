using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>An area on a canvas, in units of a 1920 × 1080 picture; x to the right, y downwards.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Bottom => Y + Height;
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public Vector2 Size => new(Width, Height);

    /// <summary>The smallest rectangle that contains all these points.</summary>
    public static Rect Around(params ReadOnlySpan<Vector2> points)
    {
        Vector2 low = points[0], high = points[0];
        foreach (Vector2 point in points) (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        return new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    public bool Contains(Vector2 p) => p.X >= X && p.X < Right && p.Y >= Y && p.Y < Bottom;
    public Rect Grow(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);
    public Rect Move(float x, float y) => new(X + x, Y + y, Width, Height);

    public Rect Clip(Rect other)
    {
        float x = MathF.Max(X, other.X), y = MathF.Max(Y, other.Y);
        return new Rect(x, y, MathF.Max(0, MathF.Min(Right, other.Right) - x), MathF.Max(0, MathF.Min(Bottom, other.Bottom) - y));
    }

    /// <summary>The share of it that is covered by another rectangle.</summary>
    public float HiddenBy(Rect above)
    {
        Rect hidden = Clip(above);
        return hidden is { Width: > 0, Height: > 0 } ? hidden.Width * hidden.Height / (Width * Height) : 0;
    }
}
