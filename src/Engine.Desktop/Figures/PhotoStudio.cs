using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>Takes the <see cref="FigurePhoto"/> pictures for the menus, in the background and once each.</summary>
internal static class PhotoStudio
{
    private const int Kept = 24;

    private static readonly Dictionary<FigurePhoto, Task<Pixels>> Taken = [];
    private static readonly Queue<FigurePhoto> Order = [];
    private static Dictionary<string, Clip>? clips;

    /// <summary>One at a time, because each uses all processors and a lot of memory for a moment.</summary>
    private static readonly TaskFactory OneByOne = new(new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler);
    /// <summary>The next player usually wears the same clothes.</summary>
    private static (Texture Texture, Pixels Pixels)? lastCloth;

    /// <summary>Starts taking the picture if necessary. Until it is ready, the screen shows nothing in its place.</summary>
    public static bool IsReady(FigurePhoto photo, ContentFolder content) => Begin(photo, content).IsCompleted;

    public static unsafe SKBitmap Take(FigurePhoto photo, ContentFolder content)
    {
        Pixels taken = Begin(photo, content).GetAwaiter().GetResult();
        var bitmap = new SKBitmap(TextureStore.Plain(taken.Width, taken.Height));
        taken.Rgba.CopyTo(new Span<byte>((void*)bitmap.GetPixels(), bitmap.ByteCount));
        return bitmap;
    }

    private static Task<Pixels> Begin(FigurePhoto photo, ContentFolder content)
    {
        lock (Taken) // several threads may put photos into the interface
        {
            if (Taken.TryGetValue(photo, out Task<Pixels>? begun)) return begun;
            if (Order.Count == Kept) Taken.Remove(Order.Dequeue());
            Order.Enqueue(photo);
            return Taken[photo] = OneByOne.StartNew(() => Shoot(photo, content));
        }
    }

    private static Pixels Shoot(FigurePhoto photo, ContentFolder content)
    {
        clips ??= ClipText.ReadFolder(content);
        if (lastCloth?.Texture != photo.Cloth) lastCloth = (photo.Cloth, Read(photo.Cloth));
        var wardrobe = new Wardrobe(lastCloth.Value.Pixels, Read(photo.Skin), photo.Boots,
            photo.Print == null ? null : Copy(PrintPainter.Paint(photo.Print)));
        Pixels taken = new PhotoModel(content).Take(photo, clips[photo.Clip], wardrobe, samples: 2);
        // Frees up to 30 MB that the runtime would otherwise keep. This runs in the background.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        return taken;

        Pixels Read(Texture texture) => Copy(TextureStore.Read(content, texture.Path));
    }

    private static Pixels Copy(SKBitmap bitmap)
    {
        using (bitmap) return new Pixels(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray());
    }
}
