using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>Paints the advertising boards with two rows of invented sponsors, between which the boards alternate.</summary>
public static class BoardPainter
{
    private const int Width = 2048, RowHeight = 128, Each = 512;
    private const float SignSize = 54, Gap = 14;

    /// <summary>Each row has one quiet background colour that no club wears: lighter than dark shirts, darker than light ones.</summary>
    /// <param name="Sign">SVG path data, 24 × 24.</param>
    private readonly record struct Sponsor(string Name, string Ground, string Ink, string Sign);

    private static readonly Sponsor[] Sponsors =
    [
        new("DRAVOLIN", "#3F5087", "#FFE27A", "M1 3H8L12 14L16 3H23L15 21H9Z"),
        new("QUILLUMO", "#3F5087", "#F2F5FF", "M12 1C16 8 20 11 20 15.5A8 8 0 0 1 4 15.5C4 11 8 8 12 1Z"),
        new("BRUNDAVO", "#3F5087", "#A9D2FF", "M1 4H7L13 12L7 20H1L7 12ZM11 4H17L23 12L17 20H11L17 12Z"),
        new("PELMIRRA", "#3F5087", "#F2F5FF", "M0 20L9 4L13.5 12L16.5 8L24 20Z"),
        new("TOKKANDO", "#4C5468", "#8FE3D0", "M17 2A10.5 10.5 0 1 0 17 22A13 13 0 0 1 17 2Z"),
        new("ZOVENTRA", "#4C5468", "#F5F7FB", "M14 1L4 14H11L9 23L20 9H13Z"),
        new("YOLPERA", "#4C5468", "#FFE27A", "M12 1L15.4 8.6L23 12L15.4 15.4L12 23L8.6 15.4L1 12L8.6 8.6Z"),
        new("FRUMBIX", "#4C5468", "#F5F7FB", "M12 1L22 6.5V17.5L12 23L2 17.5V6.5Z"),
    ];

    public static void Build(string folder)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, RowHeight * 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
        using var font = new SKFont(face, 62) { SkewX = -0.14f, ScaleX = 0.94f, Edging = SKFontEdging.Antialias };
        using (var canvas = new SKCanvas(bitmap))
            for (int i = 0; i < Sponsors.Length; i++)
            {
                (string name, string ground, string ink, string sign) = Sponsors[i];
                float x = i % 4 * Each, y = i / 4 * RowHeight;
                SKColor tone = SKColor.Parse(ground);
                using var fill = new SKPaint
                {
                    Shader = SKShader.CreateLinearGradient(new(0, y), new(0, y + RowHeight),
                        [Canvas.Mix(tone, SKColors.White, 0.14f), tone, Canvas.Mix(tone, SKColors.Black, 0.25f)], null, SKShaderTileMode.Clamp),
                };
                canvas.DrawRect(x, y, Each, RowHeight, fill);
                Slant(canvas, x, y, 0, 70);
                Slant(canvas, x, y, 96, 22);
                using var letters = new SKPaint
                {
                    Color = SKColor.Parse(ink), IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 3.5f,
                };
                float wide = font.MeasureText(name) + SignSize + Gap, left = x + (Each - wide) / 2;
                canvas.DrawText(name, left + SignSize + Gap, y + 86, SKTextAlign.Left, font, letters);
                using SKPath path = SKPath.ParseSvgPathData(sign);
                path.Transform(SKMatrix.CreateScaleTranslation(SignSize / 24, SignSize / 24, left, y + (RowHeight - SignSize) / 2));
                letters.Style = SKPaintStyle.Fill;
                canvas.DrawPath(path, letters);
            }
        Canvas.Save(Path.Combine(folder, "boards.png"), bitmap);
    }

    /// <summary>A faint gleam across the board, between two names.</summary>
    private static void Slant(SKCanvas canvas, float x, float y, float from, float wide)
    {
        using var gleam = new SKPaint { Color = SKColors.White.WithAlpha(22), IsAntialias = true };
        canvas.Save();
        canvas.Translate(x + from, y);
        canvas.Skew(-0.3f, 0);
        canvas.DrawRect(40, 0, wide, RowHeight, gleam);
        canvas.Restore();
    }
}
