using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>
/// Paints the banners that supporters hang over the rails: six below one another. Red is the share of the club's colour, green the share of white.
/// </summary>
public static class BannerPainter
{
    private const int Width = 512, Each = 100;

    private static readonly SKColor Club = new(240, 0, 0), White = new(0, 240, 0);

    public static void Build(string folder)
    {
        Action<SKCanvas>[] cloths =
        [
            c => Words(c, "OLÉ · OLÉ · OLÉ", Club, White),
            c => Words(c, "★ 12 ★", White, Club),
            Bars,
            c => Words(c, "FORZA!", Club, White),
            Checks,
            c => Words(c, "★ ★ ★", Club, White),
        ];
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Each * cloths.Length, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
            foreach (Action<SKCanvas> paint in cloths)
            {
                canvas.Save();
                canvas.ClipRect(new SKRect(0, 0, Width, Each));
                paint(canvas);
                canvas.Restore();
                canvas.Translate(0, Each);
            }
        Canvas.Save(Path.Combine(folder, "banners.png"), bitmap);
    }

    private static void Words(SKCanvas c, string words, SKColor ground, SKColor ink)
    {
        Bar(c, 0, 0, Width, Each, ground);
        Bar(c, 0, 8, Width, 6, ink);
        Bar(c, 0, Each - 14, Width, 6, ink);
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
        using var font = new SKFont(face, 62) { Edging = SKFontEdging.Antialias };
        using var paint = new SKPaint { Color = ink, IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 3 };
        c.DrawText(words, Width / 2, 72, SKTextAlign.Center, font, paint);
    }

    private static void Bars(SKCanvas c)
    {
        for (int i = 0; i < 8; i++) Bar(c, i * 64, 0, 64, Each, i % 2 == 0 ? Club : White);
    }

    private static void Checks(SKCanvas c)
    {
        const int Field = 50;
        for (int y = 0; y < Each; y += Field)
            for (int x = 0; x < Width; x += Field) Bar(c, x, y, Field, Field, (x + y) / Field % 2 == 0 ? Club : White);
    }

    private static void Bar(SKCanvas c, float x, float y, float width, float height, SKColor colour)
    {
        using SKPaint paint = Canvas.Brush(colour);
        c.DrawRect(x, y, width, height, paint);
    }
}
