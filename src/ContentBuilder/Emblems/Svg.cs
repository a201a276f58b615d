using Corvane.Dravolin.ContentBuilder.Painting;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Emblems;

/// <summary>Draws shapes from SVG path data.</summary>
public static class Svg
{
    public static void Path(this Canvas canvas, string data, SKColor fill, SKColor stroke = default, float width = 0,
        bool evenOdd = false)
    {
        using SKPath path = Parse(data);
        path.FillType = evenOdd ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
        if (width > 0) // the line lies under the fill
        {
            using SKPaint line = Canvas.Brush(stroke);
            (line.Style, line.StrokeWidth, line.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeJoin.Round);
            canvas.Skia.DrawPath(path, line);
        }
        if (fill.Alpha == 0) return;
        using SKPaint paint = Canvas.Brush(fill);
        canvas.Skia.DrawPath(path, paint);
    }

    public static SKPath Parse(string data) =>
        SKPath.ParseSvgPathData(data) ?? throw new InvalidDataException($"'{data}' is no path");

    /// <summary>Paints a 100 × 100 drawing around a point, scaled.</summary>
    public static void At(this Canvas canvas, float x, float y, float scale, Action paint, float middleY = 50)
    {
        canvas.Skia.Save();
        canvas.Skia.Translate(x, y);
        canvas.Skia.Scale(scale);
        canvas.Skia.Translate(-50, -middleY);
        paint();
        canvas.Skia.Restore();
    }

    public static void Clipped(this Canvas canvas, SKPath shape, Action paint)
    {
        canvas.Skia.Save();
        canvas.Skia.ClipPath(shape, SKClipOperation.Intersect, antialias: true);
        paint();
        canvas.Skia.Restore();
    }

    // ---------------------------------------------------------------- contrast as eyes see it

    private static float Luminance(SKColor c)
    {
        return 0.2126f * Linear(c.Red) + 0.7152f * Linear(c.Green) + 0.0722f * Linear(c.Blue);
        static float Linear(byte b) => b / 255f is var v && v <= 0.04045f ? v / 12.92f
            : MathF.Pow((v + 0.055f) / 1.055f, 2.4f);
    }

    public static float Contrast(SKColor a, SKColor b)
    {
        float x = Luminance(a), y = Luminance(b);
        return (MathF.Max(x, y) + 0.05f) / (MathF.Min(x, y) + 0.05f);
    }

    public static bool IsDark(SKColor c) => Luminance(c) < 0.2f;
}
