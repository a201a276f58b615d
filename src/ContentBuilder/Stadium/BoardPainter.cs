using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>Paints the boards along the pitch: two rows of invented sponsors, between which the boards change.</summary>
public static class BoardPainter
{
    private const int Width = 2048, RowHeight = 128, Each = 512;

    /// <summary>Each row shines in one quiet tone, which no club wears: lighter than dark shirts, darker than light ones.</summary>
    private static readonly (string Name, string Ground, string Ink)[] Sponsors =
    [
        ("DRAVOLIN", "#42507A", "#FFE27A"), ("QUILLUMO", "#42507A", "#E8EEFF"),
        ("BRUNDAVO", "#42507A", "#C4D8FF"), ("PELMIRRA", "#42507A", "#E8EEFF"),
        ("TOKKANDO", "#5A4F6B", "#D9C8F5"), ("ZOVENTRA", "#5A4F6B", "#F1ECF8"),
        ("YOLPERA", "#5A4F6B", "#FFE27A"), ("FRUMBIX", "#5A4F6B", "#F1ECF8"),
    ];

    public static void Build(string folder)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, RowHeight * 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
        using var font = new SKFont(face, 62) { SkewX = -0.14f, ScaleX = 0.94f, Edging = SKFontEdging.Antialias };
        using (var canvas = new SKCanvas(bitmap))
            for (int i = 0; i < Sponsors.Length; i++)
            {
                (string name, string ground, string ink) = Sponsors[i];
                float x = i % 4 * Each, y = i / 4 * RowHeight;
                SKColor tone = SKColor.Parse(ground);
                using var fill = new SKPaint
                {
                    Shader = SKShader.CreateLinearGradient(new(0, y), new(0, y + RowHeight),
                        [Canvas.Mix(tone, SKColors.White, 0.14f), tone, Canvas.Mix(tone, SKColors.Black, 0.25f)], null, SKShaderTileMode.Clamp),
                };
                canvas.DrawRect(x, y, Each, RowHeight, fill);
                using var letters = new SKPaint
                {
                    Color = SKColor.Parse(ink), IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 3.5f,
                };
                float wide = font.MeasureText(name);
                canvas.DrawText(name, x + (Each - wide) / 2, y + 86, SKTextAlign.Left, font, letters);
            }
        Canvas.Save(Path.Combine(folder, "boards.png"), bitmap);
    }
}
