using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>Paints the boards along the pitch: two rows of invented sponsors, between which the boards change.</summary>
public static class BoardPainter
{
    private const int Width = 2048, RowHeight = 128, Each = 512;

    private static readonly (string Name, string Ground, string Ink)[] Sponsors =
    [
        ("DRAVOLIN", "#1B4DFF", "#FFD60A"), ("QUILLUMO", "#FFD60A", "#00071F"),
        ("BRUNDAVO", "#FF4D5E", "#FFFFFF"), ("PELMIRRA", "#FFFFFF", "#0B2BB5"),
        ("TOKKANDO", "#00071F", "#83FFF4"), ("ZOVENTRA", "#0F9A5F", "#FFFFFF"),
        ("YOLPERA", "#2FA8FF", "#00071F"), ("FRUMBIX", "#7A3CFF", "#FFFFFF"),
    ];

    public static void Build(string folder)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, RowHeight * 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
        using var font = new SKFont(face, 74) { SkewX = -0.14f, ScaleX = 0.94f, Edging = SKFontEdging.Antialias };
        using (var canvas = new SKCanvas(bitmap))
            for (int i = 0; i < Sponsors.Length; i++)
            {
                (string name, string ground, string ink) = Sponsors[i];
                float x = i % 4 * Each, y = i / 4 * RowHeight;
                using var fill = new SKPaint { Color = SKColor.Parse(ground) };
                canvas.DrawRect(x, y, Each, RowHeight, fill);
                using var letters = new SKPaint
                {
                    Color = SKColor.Parse(ink), IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 3.5f,
                };
                float wide = font.MeasureText(name);
                canvas.DrawText(name, x + (Each - wide) / 2, y + 91, SKTextAlign.Left, font, letters);
            }
        Canvas.Save(Path.Combine(folder, "boards.png"), bitmap);
    }
}
