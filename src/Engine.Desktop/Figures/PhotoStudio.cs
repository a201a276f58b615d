using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>Takes the pictures that screens ask for as <see cref="FigurePhoto"/>.</summary>
internal static class PhotoStudio
{
    private static Dictionary<string, Clip>? clips;

    public static unsafe SKBitmap Take(FigurePhoto photo, ContentFolder content)
    {
        clips ??= ClipText.ReadFolder(content);
        var model = new PhotoModel(content);
        var wardrobe = new Wardrobe(Read(photo.Cloth), Read(photo.Skin), photo.Boots, photo.Print == null ? null : Pixels(PrintPainter.Paint(photo.Print)));
        Pixels taken = model.Take(photo, clips[photo.Clip], wardrobe);
        var bitmap = new SKBitmap(new SKImageInfo(taken.Width, taken.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        taken.Rgba.CopyTo(new Span<byte>((void*)bitmap.GetPixels(), bitmap.ByteCount));
        return bitmap;

        Pixels Read(Texture texture) => Pixels(TextureStore.Read(content, texture.Path));
    }

    private static Pixels Pixels(SKBitmap bitmap)
    {
        using (bitmap) return new Pixels(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray());
    }
}
