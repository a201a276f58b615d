using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Beams of light that slowly turn behind something that was won.</summary>
/// <remarks>PERF: not a rotating picture, because more than half of it would be transparent, which still costs time to draw.</remarks>
public sealed class Rays(float strength = 0.14f) : Widget
{
    private const int Beams = 24;
    private const float Reach = 1700, RadiansASecond = 0.105f;
    /// <summary>Width of a beam, as a share of the angle between two beams.</summary>
    private const float Broad = 0.46f;
    private const float Soft = 3.5f; // half the width of a beam's soft edges
    private const float Tip = 100; // distance from the centre at which there is room for them

    protected override void Draw(Brush brush)
    {
        float turned = (float)(Now * RadiansASecond % MathF.Tau);
        brush.PushClip(Frame);
        for (int i = 0; i < Beams; i++) DrawBeam(brush, turned + i * MathF.Tau / Beams, Colour.White.Fade(i % 2 == 0 ? strength : strength / 2));
        brush.PopClip();
    }

    private void DrawBeam(Brush brush, float angle, Colour light)
    {
        (Vector2 left, Vector2 intoLeft) = Edge(angle, Soft);
        (Vector2 right, Vector2 intoRight) = Edge(angle + Broad * MathF.Tau / Beams, -Soft);
        Vector2 middle = Frame.Center, nearLeft = middle + left * Tip, nearRight = middle + right * Tip;
        Vector2 farLeft = middle + left * Reach, farRight = middle + right * Reach;
        brush.Patch(middle, nearLeft, nearRight, middle, light.Fade(Broad), light); // in the centre, all beams merge
        brush.Patch(nearLeft - intoLeft, nearLeft + intoLeft, farLeft + intoLeft, farLeft - intoLeft, Colour.White.Fade(0), light);
        brush.Patch(nearLeft + intoLeft, nearRight + intoRight, farRight + intoRight, farLeft + intoLeft, light, light);
        brush.Patch(nearRight - intoRight, nearRight + intoRight, farRight + intoRight, farRight - intoRight, Colour.White.Fade(0), light);

        static (Vector2 Along, Vector2 Into) Edge(float angle, float into)
        {
            (float sin, float cos) = MathF.SinCos(angle);
            return (new Vector2(cos, sin), new Vector2(-sin, cos) * into);
        }
    }
}
