using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A V of light inside a slanted plate, as on the title.</summary>
/// <param name="plateLean">0 if the plate is upright.</param>
internal sealed class Beams(float plateLean = Theme.Lean)
{
    private const float Gap = 0.27f, Thickness = 0.13f; // shares of the width

    private static readonly Gradient Light = Gradient.Down((0, Colour.White.Fade(0.16f)), (1, Colour.White.Fade(0.06f)));

    // The beams, and the area that they were calculated for.
    private Rect lit, leftBeam, rightBeam;
    private Face left = null!, right = null!;

    public void Draw(Brush brush, Rect frame)
    {
        if (frame != lit) Illuminate(frame);
        brush.Plate(leftBeam, left, Colour.White);
        brush.Plate(rightBeam, right, Colour.White);
    }

    private void Illuminate(Rect frame)
    {
        lit = frame;
        float lean = frame.Height * plateLean, opens = frame.Width * Gap, thick = frame.Width * Thickness;
        (leftBeam, left) = Beam(-opens, -thick / 2);
        (rightBeam, right) = Beam(opens, thick / 2);

        (Rect, Face) Beam(float above, float below)
        {
            float top = frame.Center.X + lean / 2 + above, bottom = frame.Center.X - lean / 2 + below;
            return (new Rect((top + bottom - thick) / 2, frame.Y, thick, frame.Height), new Face(Light) { Lean = (top - bottom) / frame.Height });
        }
    }
}
