using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>A bar that fills from the left, or from the right.</summary>
public sealed class Bar(Face trough, Face fill) : Widget
{
    /// <summary>From 0 for empty to 1 for full.</summary>
    public float Value { get; set; }
    /// <summary>Distance between border and filling.</summary>
    public float Inset { get; set; } = 4;

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, trough, Colour.White);
        Rect inner = Frame.Grow(-Inset);
        float width = inner.Width * Math.Clamp(Value, 0, 1);
        if (width > 0.5f) brush.Plate(inner with { Width = MathF.Max(width, MathF.Min(inner.Width, 2 * fill.Radius)) }, fill, Colour.White);
    }
}
