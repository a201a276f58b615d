/*
 * Draws Face in the widget's frame with Tint, and takes the pointer only while Solid is set, which
 * is off by default.
 */
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>A coloured shape that can have children.</summary>
public class Plate(Face face) : Widget
{
    public Face Face { get; set; } = face;
    public Colour Tint { get; set; } = Colour.White;
    public bool Solid { get; set; }

    protected internal override bool TakesPointer => Solid;
    protected override void Draw(Brush brush) => brush.Plate(Frame, Face, Tint);
}
