using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>
/// A rigid 3D object as part of the interface, seen from the front with its own rotation. Keep <see cref="Renderer.Visible"/> off, so that the scene
/// doesn't show it too.
/// </summary>
public class ModelView(MeshRenderer model) : Widget
{
    public MeshRenderer Model { get; } = model;
    /// <summary>Heights at the lower and upper edge of the widget.</summary>
    public float Low { get; set; }
    public float High { get; set; } = 2;
    public Colour Tint { get; set; } = Colour.White;

    protected override void Draw(Brush brush)
    {
        bool isInSight = Canvas?.Root is { } root && Seen is var seen && seen.Right > 0 && seen.X < root.Size.X;
        if (isInSight && !Model.Destroyed) brush.Model(Model, Frame, Low, High, Tint);
    }
}
