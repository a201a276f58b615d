using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A reflection that crosses a slanted plate, to show that it can be pressed.</summary>
internal static class Shine
{
    private const float Duration = 0.7f; // seconds
    private const float Width = 90;

    private static readonly Face Light = Theme.Plate(
        Gradient.Across((0, Colour.White.Fade(0)), (0.5f, Colour.White.Fade(0.6f)), (1, Colour.White.Fade(0))), 2);

    /// <param name="every">Seconds between two reflections.</param>
    /// <param name="turn">Delay in seconds, for plates that shine one after another.</param>
    public static void Draw(Brush brush, Widget over, float every, float turn = 0)
    {
        if (over.Canvas?.Root is not { } root) return;
        Rect plate = over.Frame;
        float way = (float)((root.World.Time.UnscaledNow - turn) % every) / Duration;
        if (way is < 0 or >= 1) return;
        var at = new Rect(plate.X + way * (plate.Width - Width), plate.Y, Width, plate.Height);
        brush.Plate(at, Light, Colour.White.Fade(MathF.Sin(way * MathF.PI)));
    }
}
