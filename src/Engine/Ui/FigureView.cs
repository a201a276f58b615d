using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>
/// An animated 3D body as part of the interface, seen from the front. Other widgets can be in front of it and behind it. Keep
/// <see cref="Renderer.Visible"/> off, so that the scene doesn't show it too.
/// </summary>
public class FigureView(FigureRenderer? figure = null) : Widget
{
    public FigureRenderer? Figure { get; } = figure;
    /// <summary>Heights above the soles at the lower and upper edge. A player is about 3.7 tall.</summary>
    public float Low { get; set; } = -0.25f;
    public float High { get; set; } = 4.2f;
    public Colour Tint { get; set; } = Colour.White;

    protected override void Draw(Brush brush)
    {
        if (Figure is { Pose: not null, Destroyed: false } figure) brush.Figure(figure, Frame, Low, High, Tint);
    }
}
