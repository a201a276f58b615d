using Corvane.Dravolin.ContentBuilder.Figures;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting;

/// <summary>A picture with the few drawing methods that kits, skins and emblems need.</summary>
public sealed class Canvas : IDisposable
{
    private readonly SKBitmap bitmap;

    public SKCanvas Skia { get; }

    /// <param name="units">Width of the picture in drawing units.</param>
    public Canvas(int width, int height, float units)
    {
        bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        Skia = new SKCanvas(bitmap);
        Skia.Clear(SKColors.Transparent);
        Skia.Scale(width / units);
    }

    public static SKPaint Brush(SKColor colour, float blur = 0) => new()
    {
        Color = colour, IsAntialias = true, MaskFilter = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null,
    };

    public static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share));

    public void Fill(Area a, SKColor colour) => Bar(a.X - 3, a.Y - 3, a.Width + 6, a.Height + 6, colour);

    public void Bar(float x, float y, float width, float height, SKColor colour)
    {
        using SKPaint paint = Brush(colour);
        Skia.DrawRect(x, y, width, height, paint);
    }

    /// <summary>Limits drawing to an area and its small margin.</summary>
    public void Within(Area a, Action paint)
    {
        Skia.Save();
        Skia.ClipRect(new SKRect(a.X - 3, a.Y - 3, a.Right + 3, a.Bottom + 3));
        paint();
        Skia.Restore();
    }

    public void Shape(SKColor colour, Action<SKPathBuilder> draw, float blur = 0)
    {
        using var builder = new SKPathBuilder();
        draw(builder);
        using SKPath path = builder.Detach();
        using SKPaint paint = Brush(colour, blur);
        Skia.DrawPath(path, paint);
    }

    public void Line(SKColor colour, float width, Action<SKPathBuilder> draw)
    {
        using var builder = new SKPathBuilder();
        draw(builder);
        using SKPath path = builder.Detach();
        using SKPaint paint = Brush(colour);
        (paint.Style, paint.StrokeWidth, paint.StrokeCap, paint.StrokeJoin) = (SKPaintStyle.Stroke, width, SKStrokeCap.Round, SKStrokeJoin.Round);
        Skia.DrawPath(path, paint);
    }

    public Pixels Pixels
    {
        get
        {
            Skia.Flush();
            using var plain = new SKBitmap(bitmap.Info.WithAlphaType(SKAlphaType.Unpremul));
            using SKPixmap from = bitmap.PeekPixels(), to = plain.PeekPixels();
            from.ReadPixels(to);
            return new Pixels(bitmap.Width, bitmap.Height, plain.GetPixelSpan().ToArray());
        }
    }

    public void DrawOn(SKCanvas sheet, float x, float y)
    {
        Skia.Flush();
        sheet.DrawBitmap(bitmap, new SKPoint(x, y), SKSamplingOptions.Default);
    }

    public void Save(string path)
    {
        Skia.Flush();
        Save(path, bitmap);
    }

    public static unsafe void Save(string path, Pixels picture)
    {
        fixed (byte* rgba = picture.Rgba)
        {
            var info = new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            using var pixels = new SKPixmap(info, (nint)rgba);
            Save(path, pixels);
        }
    }

    public static void Save(string path, SKBitmap picture)
    {
        using SKPixmap pixels = picture.PeekPixels();
        Save(path, pixels);
    }

    private static void Save(string path, SKPixmap pixels)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new SKFileWStream(path);
        if (!file.IsValid || !pixels.Encode(file, new SKPngEncoderOptions(SKPngEncoderFilterFlags.Up, 4)))
            throw new IOException($"cannot write {path}");
    }

    public void Dispose()
    {
        Skia.Dispose();
        bitmap.Dispose();
    }
}
