/*
 * Holds one large bitmap, divided into equal cells that are counted row by row. Paste copies a
 * picture into a cell and writes its caption over it, callers may also draw on Canvas themselves
 * from CornerOf, and Save writes the whole as PNG before Dispose frees it.
 */
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Pictures of the same size in rows, each with a caption.</summary>
internal sealed class Sheet : IDisposable
{
    private readonly int columns, width, height;
    private readonly SKBitmap all;
    private readonly SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(700).Data));
    private readonly SKPaint ink = new() { Color = SKColors.White, IsAntialias = true };

    /// <param name="width">Width of a single picture.</param>
    public Sheet(int columns, int rows, int width, int height)
    {
        (this.columns, this.width, this.height) = (columns, width, height);
        all = new SKBitmap(columns * width, rows * height);
        Canvas = new SKCanvas(all);
        Font = new SKFont(face, 15);
    }

    public SKCanvas Canvas { get; }
    public SKFont Font { get; }

    /// <param name="place">Index, row by row.</param>
    public SKPoint CornerOf(int place) => new(place % columns * width, place / columns * height);

    public void Paste(SKBitmap picture, int place, string words)
    {
        // With 6 columns of 250 by 270, place 8 is the third cell of the second row, at (500,
        // 270).
        SKPoint at = CornerOf(place);
        Canvas.DrawBitmap(picture, at, new SKSamplingOptions(SKFilterMode.Nearest));
        Canvas.DrawText(words, at.X + 8, at.Y + 20, SKTextAlign.Left, Font, ink);
    }

    public void Save(string path)
    {
        using FileStream file = File.Create(path);
        all.Encode(file, SKEncodedImageFormat.Png, 90);
    }

    public void Dispose()
    {
        // The canvas goes first and the bitmap it draws on last.
        foreach (IDisposable part in (IDisposable[])[Canvas, Font, face, ink, all]) part.Dispose();
    }
}
