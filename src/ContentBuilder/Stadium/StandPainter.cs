using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>
/// Paints the fronts of the stands in four bands that repeat sideways. The picture contains shares instead of colours: red for the walls, green for
/// the stadium's trim, blue for white light. So every stadium has its own colours.
/// </summary>
public static class StandPainter
{
    private const int Width = 1024, Band = 128;

    public static void Build(string folder)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Band * 4, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(new SKColor(110, 0, 0));
            In(canvas, 0, Barrier);
            In(canvas, 1, Ribbon);
            In(canvas, 2, Boxes);
            In(canvas, 3, Roof);
        }
        Canvas.Save(Path.Combine(folder, "stand.png"), bitmap);
    }

    private static void In(SKCanvas canvas, int band, Action<SKCanvas> paint)
    {
        canvas.Save();
        canvas.Translate(0, band * Band);
        canvas.ClipRect(new SKRect(0, 0, Width, Band));
        paint(canvas);
        canvas.Restore();
    }

    /// <summary>Panels below a bright rail, in front of the first row. Its edges are inside the picture, where they are smooth.</summary>
    private static void Barrier(SKCanvas c)
    {
        for (int i = 0; i < 8; i++)
        {
            Fill(c, i * 128, 0, 128, Band, (byte)(i % 2 == 0 ? 150 : 138), 0, 0);
            Fill(c, i * 128, 0, 3, Band, 80, 0, 0);
        }
        Fill(c, 0, 0, Width, 12, 60, 0, 0);
        Fill(c, 0, 12, Width, 20, 0, 255, 0);
        Fill(c, 0, 12, Width, 5, 0, 255, 70);
        Fill(c, 0, 32, Width, 10, 70, 0, 0);
    }

    /// <summary>A band of lights with the game's name, between dark edges.</summary>
    private static void Ribbon(SKCanvas c)
    {
        Fill(c, 0, 0, Width, Band, 70, 0, 0);
        Fill(c, 0, 14, Width, 100, 0, 190, 0);
        Fill(c, 0, 14, Width, 6, 0, 255, 90);
        Fill(c, 0, 108, Width, 6, 0, 255, 90);
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
        using var font = new SKFont(face, 70) { SkewX = -0.14f, Edging = SKFontEdging.Antialias };
        using var white = new SKPaint { Color = new SKColor(0, 255, 255), IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 3 };
        c.DrawText("DRAVOLIN", 60, 89, SKTextAlign.Left, font, white);
        // The wedges of the game's logo continue between the names.
        using var wedge = new SKPaint { Color = new SKColor(0, 255, 120), IsAntialias = true };
        for (int i = 0; i < 7; i++)
        {
            float x = 530 + i * 66;
            using var shape = new SKPathBuilder();
            shape.AddPoly([new(x, 38), new(x + 20, 38), new(x + 44, 64), new(x + 20, 90), new(x, 90), new(x + 24, 64)], true);
            using SKPath path = shape.Detach();
            c.DrawPath(path, wedge);
        }
    }

    /// <summary>The back wall: lit boxes behind glass, some with people in them.</summary>
    private static void Boxes(SKCanvas c)
    {
        var chance = new Random(4);
        Fill(c, 0, 0, Width, Band, 100, 0, 0);
        Fill(c, 0, 0, Width, 16, 60, 0, 0);
        Fill(c, 0, 112, Width, 5, 0, 200, 0);
        for (int i = 0; i < 16; i++)
        {
            float x = i * 64 + 5;
            byte light = (byte)(chance.Next(5) == 0 ? 50 : 150 + chance.Next(70));
            Fill(c, x, 34, 54, 62, 60, 0, light);
            Fill(c, x, 34, 54, 14, 40, 20, (byte)(light * 0.7f));
            for (int who = chance.Next(4); who > 0; who--)
            {
                float at = x + 8 + chance.Next(38);
                using var dark = new SKPaint { Color = new SKColor(60, 0, 20), IsAntialias = true };
                c.DrawCircle(at, 68, 5, dark);
                c.DrawRoundRect(at - 7, 73, 14, 30, 5, 5, dark);
            }
            Fill(c, x, 92, 54, 4, 30, 0, 0);
        }
    }

    /// <summary>The roof from below: girders, and rows of small lamps towards the pitch.</summary>
    private static void Roof(SKCanvas c)
    {
        Fill(c, 0, 0, Width, Band, 120, 0, 0);
        using var girder = new SKPaint { Color = new SKColor(165, 0, 8), IsAntialias = true, StrokeWidth = 5, Style = SKPaintStyle.Stroke };
        for (int i = 0; i < 8; i++)
        {
            Fill(c, i * 128, 0, 9, Band, 180, 0, 10);
            c.DrawLine(i * 128 + 4, 10, i * 128 + 68, 118, girder);
            c.DrawLine(i * 128 + 68, 118, i * 128 + 132, 10, girder);
        }
        Fill(c, 0, 58, Width, 5, 150, 0, 6);
        using var lamp = new SKPaint { Color = new SKColor(60, 0, 255), IsAntialias = true };
        for (int i = 0; i < 32; i++) c.DrawOval(i * 32 + 16, 20, 9, 5, lamp);
    }

    private static void Fill(SKCanvas c, float x, float y, float width, float height, byte wall, byte trim, byte light)
    {
        using var paint = new SKPaint { Color = new SKColor(wall, trim, light) };
        c.DrawRect(x, y, width, height, paint);
    }
}
