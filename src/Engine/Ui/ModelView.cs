using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>
/// A stiff thing as part of the interface, seen from the front and turned as its object is. Its <see cref="Renderer.Visible"/> stays
/// off, so that the scene does not show it too.
/// </summary>
public class ModelView(MeshRenderer model) : Widget
{
    public MeshRenderer Model { get; } = model;
    /// <summary>Heights that lie at the lower and upper edge.</summary>
    public float Low { get; set; }
    public float High { get; set; } = 2;
    public Colour Tint { get; set; } = Colour.White;

    protected override void Draw(Brush brush)
    {
        bool isInSight = Canvas?.Root is { } root && Seen is var seen && seen.Right > 0 && seen.X < root.Size.X;
        if (isInSight && !Model.Destroyed) brush.Model(Model, Frame, Low, High, Tint);
    }
}
