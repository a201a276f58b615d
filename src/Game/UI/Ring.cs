using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Shows a share as part of a circle, clockwise from the top: time left, or a rating out of a hundred.</summary>
public sealed class Ring : Widget
{
    private const int MostPoints = 65;

    public Ring(float size, Colour colour, Colour? ground = null) =>
        (Width, Height, Colour, Ground) = (size, size, colour, ground ?? Theme.Ink.Fade(0.4f));

    public Colour Colour { get; set; }
    public Colour Ground { get; set; }

    /// <summary>0 for nothing, 1 for the full circle.</summary>
    public float Value { get; set; }
    public float Thickness { get; init; } = 12;

    protected override void Draw(Brush brush)
    {
        Arc(brush, 1, Ground);
        if (Value > 0) Arc(brush, MathF.Min(1, Value), Colour);
    }

    private void Arc(Brush brush, float share, Colour tint)
    {
        Span<Vector2> points = stackalloc Vector2[Math.Max(2, (int)(share * (MostPoints - 1)) + 1)];
        float radius = (Frame.Width - Thickness) / 2;
        for (int i = 0; i < points.Length; i++)
        {
            float angle = share * MathF.Tau * i / (points.Length - 1);
            points[i] = Frame.Center + radius * new Vector2(MathF.Sin(angle), -MathF.Cos(angle));
        }
        brush.Ribbon(points, Thickness, Thickness, tint, tint);
    }
}
