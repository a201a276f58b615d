using Corvane.Dravolin.ContentBuilder.Emblems;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>
/// One side of a shirt, to paint a pattern on. x goes from the centre (0) to the sides (-100 and 100; from the front, up to 60 is visible). y goes
/// from the shoulders (0) over the chest (80) down to the hem (210).
/// </summary>
public sealed class Cloth(Canvas canvas, KitRecipe kit, bool isBack = false)
{
    public const float Wide = 100, High = 220;

    public SKColor First => kit.First;
    public SKColor Second => kit.Second;
    public SKColor Third => kit.Third.Alpha > 0 ? kit.Third : kit.Second;
    public bool IsBack => isBack;

    /// <summary>Random numbers that are the same in every build.</summary>
    public Random Dice { get; } = new(7);

    public float Chance(float from, float to) => from + (to - from) * Dice.NextSingle();

    public void Bar(SKColor colour, float x, float y, float width, float height) => canvas.Bar(x, y, width, height, colour);

    public void Disc(SKColor colour, float x, float y, float radius, float blur = 0)
    {
        using SKPaint paint = Canvas.Brush(colour, blur);
        canvas.Skia.DrawCircle(x, y, radius, paint);
    }

    public void Ring(SKColor colour, float x, float y, float radius, float width)
    {
        using SKPaint paint = Canvas.Brush(colour);
        (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, width);
        canvas.Skia.DrawCircle(x, y, radius, paint);
    }

    /// <param name="points">x, y, x, y and so on.</param>
    public void Shape(SKColor colour, params ReadOnlySpan<float> points)
    {
        float[] corners = points.ToArray();
        canvas.Shape(colour, p => Walk(p, corners, close: true));
    }

    public void Line(SKColor colour, float width, params ReadOnlySpan<float> points)
    {
        float[] corners = points.ToArray();
        canvas.Line(colour, width, p => Walk(p, corners, close: false));
    }

    private static void Walk(SKPathBuilder path, float[] corners, bool close)
    {
        path.MoveTo(corners[0], corners[1]);
        for (int i = 2; i < corners.Length; i += 2) path.LineTo(corners[i], corners[i + 1]);
        if (close) path.Close();
    }

    /// <param name="path">SVG path data.</param>
    public void Draw(SKColor colour, string path, float blur = 0)
    {
        using SKPath shape = Svg.Parse(path);
        using SKPaint paint = Canvas.Brush(colour, blur);
        canvas.Skia.DrawPath(shape, paint);
    }

    public void Trace(SKColor colour, float width, string path) => canvas.Path(path, default, colour, width);

    /// <summary>A gradient from the shoulders to the hem.</summary>
    public void Fade(params SKColor[] colours)
    {
        using var paint = new SKPaint { Shader = SKShader.CreateLinearGradient(new(0, 25), new(0, 205), colours, SKShaderTileMode.Clamp) };
        canvas.Skia.DrawRect(-Wide - 3, -3, 2 * Wide + 6, High + 6, paint);
    }

    /// <summary>Paints around a point, rotated and scaled.</summary>
    public void At(float x, float y, float degrees, float scale, Action paint)
    {
        canvas.Skia.Save();
        canvas.Skia.Translate(x, y);
        canvas.Skia.RotateDegrees(degrees);
        canvas.Skia.Scale(scale);
        paint();
        canvas.Skia.Restore();
    }

    /// <summary>Paints the same on both halves, mirrored.</summary>
    public void Twice(Action half)
    {
        half();
        canvas.Skia.Save();
        canvas.Skia.Scale(-1, 1);
        half();
        canvas.Skia.Restore();
    }
}
