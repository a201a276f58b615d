using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>A part of a page, in pixels. <paramref name="Left"/> and <paramref name="Top"/> say where it lies from its own origin.</summary>
internal readonly record struct Sprite(int Page, int X, int Y, int Width, int Height, float Left, float Top);

/// <summary>Large textures on which letters, shapes and small pictures share the room, so that one draw call shows many.</summary>
internal sealed unsafe class Atlas : IDisposable
{
    public const int PageSize = 2048;

    private sealed class Page
    {
        public Texture2D Texture;
        public int ShelfX, ShelfY, ShelfHeight;
        public bool Whole, Solid;
    }

    private readonly List<Page> pages = [];

    public int Pages => pages.Count;
    public uint TextureOf(int page) => pages[page].Texture.Id;
    /// <summary>One picture without any hole: it needs no mixing with what lies behind.</summary>
    public bool IsSolid(int page) => pages[page].Solid;
    public float WidthOf(int page) => pages[page].Texture.Width;
    public float HeightOf(int page) => pages[page].Texture.Height;

    /// <summary>Paints a picture and keeps it. The canvas handed over has its origin at the picture's upper left.</summary>
    public Sprite Paint(int width, int height, float left, float top, Action<SKCanvas> paint)
    {
        var info = new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear(SKColors.Transparent);
        paint(surface.Canvas);
        using SKPixmap pixels = surface.PeekPixels();
        return Keep(pixels, left, top);
    }

    private Sprite Keep(SKPixmap pixels, float left, float top)
    {
        (int w, int h) = (pixels.Width, pixels.Height);
        if (w * h > PageSize * PageSize / 8 || w > PageSize || h > PageSize) return KeepAlone(pixels, left, top);
        (int index, int x, int y) = FindRoom(w + 1, h + 1);
        byte[] tight = new byte[w * h * 4];
        for (int row = 0; row < h; row++)
            Marshal.Copy(pixels.GetPixels() + row * pixels.RowBytes, tight, row * w * 4, w * 4);
        fixed (byte* data = tight) Raylib.UpdateTextureRec(pages[index].Texture, new Rectangle(x, y, w, h), data);
        return new Sprite(index, x, y, w, h, left, top);
    }

    private Sprite KeepAlone(SKPixmap pixels, float left, float top)
    {
        Texture2D texture = Create((void*)pixels.GetPixels(), pixels.Width, pixels.Height);
        // PERF: pictures as large as the window are seen pixel for pixel; smoothing and mixing them would take a quarter of the frame.
        Raylib.SetTextureFilter(texture, TextureFilter.Point);
        pages.Add(new Page { Whole = true, Solid = HasNoHole(pixels), Texture = texture });
        return new Sprite(pages.Count - 1, 0, 0, pixels.Width, pixels.Height, left, top);
    }

    private static bool HasNoHole(SKPixmap pixels)
    {
        ReadOnlySpan<byte> all = pixels.GetPixelSpan();
        for (int y = 0; y < pixels.Height; y++)
            for (int i = y * pixels.RowBytes + 3, end = i + pixels.Width * 4; i < end; i += 4)
                if (all[i] != 255) return false;
        return true;
    }

    private (int Page, int X, int Y) FindRoom(int w, int h)
    {
        for (int i = 0; i < pages.Count; i++)
        {
            Page page = pages[i];
            if (page.Whole) continue;
            if (page.ShelfX + w > PageSize) (page.ShelfX, page.ShelfY, page.ShelfHeight) = (0, page.ShelfY + page.ShelfHeight, 0);
            if (page.ShelfY + Math.Max(h, page.ShelfHeight) > PageSize) continue;
            page.ShelfHeight = Math.Max(page.ShelfHeight, h);
            page.ShelfX += w;
            return (i, page.ShelfX - w, page.ShelfY);
        }
        var empty = new byte[PageSize * PageSize * 4];
        fixed (byte* data = empty) pages.Add(new Page { Texture = Create(data, PageSize, PageSize) });
        return FindRoom(w, h);
    }

    private static Texture2D Create(void* pixels, int width, int height)
    {
        Texture2D texture = Raylib.LoadTextureFromImage(new Image
        {
            Data = pixels, Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
        });
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(texture, TextureWrap.Clamp);
        return texture;
    }

    public void Clear()
    {
        foreach (Page page in pages) Raylib.UnloadTexture(page.Texture);
        pages.Clear();
    }

    public void Dispose() => Clear();
}
