using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>
/// A living body as part of the interface, seen from the front: it moves as its object's animator says and may lie in front
/// of and behind other widgets. Its <see cref="Renderer.Visible"/> stays off, so that the scene does not show it too.
/// </summary>
public class FigureView(FigureRenderer? figure = null) : Widget
{
    public FigureRenderer? Figure { get; } = figure;
    /// <summary>Heights above the soles that lie at the lower and upper edge; a man measures some 3.7.</summary>
    public float Low { get; set; } = -0.25f;
    public float High { get; set; } = 4.2f;
    public Colour Tint { get; set; } = Colour.White;

    protected override void Draw(Brush brush)
    {
        if (Figure is { Pose: not null, Destroyed: false } figure) brush.Figure(figure, Frame, Low, High, Tint);
    }
}
