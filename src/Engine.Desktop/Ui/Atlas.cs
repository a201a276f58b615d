using System.Runtime.InteropServices;
using Raylib_cs;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>A part of a page, in pixels. <paramref name="Left"/> and <paramref name="Top"/> are its offset from its own origin.</summary>
internal readonly record struct Sprite(int Page, int X, int Y, int Width, int Height, float Left, float Top);

/// <summary>Large textures shared by letters, shapes and small pictures, so that one draw call can show many.</summary>
internal sealed unsafe class Atlas
{
    /// <summary>8 MB per page.</summary>
    private const int PageWidth = 2048, PageHeight = 1024;
    /// <summary>Pictures with more pixels get their own page.</summary>
    private const int MostShared = 1 << 19;

    /// <summary>From this many pixels on, several threads paint a picture, each some rows.</summary>
    private const int LargeEnough = 1 << 18;
    private const int Painters = 4;

    /// <summary>Bytes. Above this, pages that aren't visible are removed.</summary>
    private const long Most = 40 << 20;
    /// <summary>A page may be invisible for a moment between two windows.</summary>
    private const int FramesInSight = 4;
    /// <summary>More than any screen shows at once.</summary>
    private const int MostSharedPages = 4;
    /// <summary>If a screen does need more, this keeps its pages from being painted again and again.</summary>
    private const int FramesSettled = 60;

    private sealed class Page
    {
        public Texture2D Texture;
        public readonly List<Shelf> Shelves = [];
        public int FirstFrame, LastFrame;
        public bool Whole, Solid;
        public long Bytes => SizeOf(Texture);
    }

    private static long SizeOf(Texture2D texture) => texture.Width * texture.Height * 4L;

    /// <summary>A row for pictures of similar height, filled up to <see cref="Used"/>.</summary>
    private sealed class Shelf(int top, int height)
    {
        public readonly int Top = top, Height = height;
        public int Used;
    }

    /// <summary>Null where a page was removed, until a new one takes its place.</summary>
    private readonly List<Page?> places = [];
    private int frame;

    public long Bytes => Used + spare.Sum(s => SizeOf(s.Texture));
    private long Used => places.Sum(p => p?.Bytes ?? 0);
    public bool IsFull => Used > Most;
    public bool Has(int page) => places[page] != null;

    private Page this[int page] => places[page]!;

    /// <summary>Returns the texture for drawing with this page.</summary>
    public uint Show(int page)
    {
        this[page].LastFrame = frame;
        return this[page].Texture.Id;
    }

    /// <summary>A single opaque picture, which needn't be blended.</summary>
    public bool IsSolid(int page) => this[page].Solid;
    public float WidthOf(int page) => this[page].Texture.Width;
    public float HeightOf(int page) => this[page].Texture.Height;

    /// <summary>If there are too many pages, removes those that were invisible for longest. Their sprites are lost.</summary>
    public bool MakeRoom()
    {
        frame++;
        FreeSpare();
        bool any = false;
        while (IsFull)
        {
            (int oldest, int since) = (-1, frame - FramesInSight);
            for (int i = 0; i < places.Count; i++)
                if (places[i] is { } page && page.LastFrame < since) (oldest, since) = (i, page.LastFrame);
            if (oldest < 0) break;
            Unload(oldest);
            any = true;
        }
        return any | ThinOut();
    }

    /// <summary>
    /// After a long time in the menu, each page may contain a few letters that are still visible, so none could be removed. This removes the oldest
    /// one, and visible parts are painted again.
    /// </summary>
    private bool ThinOut()
    {
        if (places.Count(p => p is { Whole: false }) <= MostSharedPages) return false;
        (int eldest, int since) = (-1, frame - FramesSettled);
        for (int i = 0; i < places.Count; i++)
            if (places[i] is { Whole: false } page && page.FirstFrame < since) (eldest, since) = (i, page.FirstFrame);
        if (eldest >= 0) Unload(eldest);
        return eldest >= 0;
    }

    private void Unload(int page)
    {
        spare.Add((this[page].Texture, frame));
        places[page] = null;
    }

    /// <summary>
    /// PERF: textures of removed pages, kept for a while. The next screen needs the same sizes, and for a software driver getting new memory takes
    /// longer than painting.
    /// </summary>
    private readonly List<(Texture2D Texture, int Since)> spare = [];
    private const int FramesSpare = 600;

    /// <summary>
    /// PERF: gets the memory that the next screen needs for its background and its letters, one texture in a frame in which nothing else is new.
    /// </summary>
    public void Provide(int width, int height)
    {
        if (KeepSpare(PageWidth, PageHeight)) KeepSpare(width, height);
    }

    /// <returns>False if it had to be made.</returns>
    private bool KeepSpare(int width, int height)
    {
        Texture2D? known = TakeSpare(width, height);
        spare.Add((known ?? Load(null, width, height), frame));
        return known != null;
    }

    private Texture2D? TakeSpare(int width, int height)
    {
        int fit = spare.FindIndex(s => s.Texture.Width == width && s.Texture.Height == height);
        if (fit < 0) return null;
        Texture2D texture = spare[fit].Texture;
        spare.RemoveAt(fit);
        return texture;
    }

    private void FreeSpare()
    {
        while (spare.Count > 0 && spare[0].Since < frame - FramesSpare)
        {
            Raylib.UnloadTexture(spare[0].Texture);
            spare.RemoveAt(0);
        }
    }

    private int Add(Page page)
    {
        page.FirstFrame = page.LastFrame = frame;
        int free = places.IndexOf(null);
        if (free < 0) places.Add(page); else places[free] = page;
        return free < 0 ? places.Count - 1 : free;
    }

    /// <summary>Paints a picture and stores it.</summary>
    public Sprite Paint(int width, int height, float left, float top, Action<SKCanvas> paint)
    {
        using SKBitmap picture = Paint(width, height, paint);
        return Keep(picture, left, top);
    }

    /// <summary>Works on any thread. The canvas's origin is the picture's upper left.</summary>
    public static SKBitmap Paint(int width, int height, Action<SKCanvas> paint)
    {
        var info = new SKImageInfo(Math.Max(1, width), Math.Max(1, height), SKColorType.Rgba8888, SKAlphaType.Premul);
        var picture = new SKBitmap(info);
        // PERF: a background is as large as the window. With a single thread, it would delay the screen that opens.
        if (info.Width * info.Height < LargeEnough) PaintRows(0, info.Height);
        else Parallel.For(0, Painters, i => PaintRows(info.Height * i / Painters, info.Height * (i + 1) / Painters));
        return picture;

        void PaintRows(int from, int to)
        {
            using var surface = SKSurface.Create(info.WithSize(info.Width, to - from), picture.GetPixels() + from * info.RowBytes, info.RowBytes);
            surface.Canvas.Clear(SKColors.Transparent);
            surface.Canvas.Translate(0, -from);
            paint(surface.Canvas);
        }
    }

    public Sprite Keep(SKBitmap picture, float left, float top)
    {
        using SKPixmap pixels = picture.PeekPixels();
        (int w, int h) = (pixels.Width, pixels.Height);
        if (w * h > MostShared || w >= PageWidth || h >= PageHeight) return KeepAlone(pixels, left, top);
        (int index, int x, int y) = FindRoom(w + 1, h + 1);
        Raylib.UpdateTextureRec(this[index].Texture, new Rectangle(x, y, w, h), (void*)pixels.GetPixels());
        return new Sprite(index, x, y, w, h, left, top);
    }

    private Sprite KeepAlone(SKPixmap pixels, float left, float top)
    {
        Texture2D texture = Create((void*)pixels.GetPixels(), pixels.Width, pixels.Height);
        // PERF: pictures as large as the window are shown pixel by pixel. Filtering and blending would take a quarter of the frame.
        Raylib.SetTextureFilter(texture, TextureFilter.Point);
        int page = Add(new Page { Whole = true, Solid = HasNoHole(pixels), Texture = texture });
        return new Sprite(page, 0, 0, pixels.Width, pixels.Height, left, top);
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
        // Small letters next to tall pictures would waste most of a page. So this first looks for a row that fits well, then for any.
        if (OnShelf(w, h, h * 5 / 4 + 3) is { } well) return well;
        if (OnNewShelf(w, h) is { } fresh) return fresh;
        if (OnShelf(w, h, PageHeight) is { } badly) return badly;
        Add(new Page { Texture = Create(Empty, PageWidth, PageHeight) });
        return OnNewShelf(w, h)!.Value;
    }

    private (int Page, int X, int Y)? OnShelf(int w, int h, int highest)
    {
        (int at, Shelf? best) = (0, null);
        for (int i = 0; i < places.Count; i++)
            foreach (Shelf shelf in places[i]?.Shelves ?? [])
            {
                if (shelf.Height < h || shelf.Height > highest || shelf.Used + w > PageWidth) continue;
                if (best == null || shelf.Height < best.Height) (at, best) = (i, shelf);
            }
        if (best == null) return null;
        best.Used += w;
        return (at, best.Used - w, best.Top);
    }

    private (int Page, int X, int Y)? OnNewShelf(int w, int h)
    {
        for (int i = 0; i < places.Count; i++)
        {
            if (places[i] is not { Whole: false } page) continue;
            int top = page.Shelves.Count == 0 ? 0 : page.Shelves[^1].Top + page.Shelves[^1].Height;
            if (top + h > PageHeight) continue;
            page.Shelves.Add(new Shelf(top, h) { Used = w });
            return (i, 0, top);
        }
        return null;
    }

    /// <summary>A page without pictures.</summary>
    private static readonly void* Empty = NativeMemory.AllocZeroed(PageWidth * PageHeight, 4);

    private Texture2D Create(void* pixels, int width, int height)
    {
        if (TakeSpare(width, height) is not { } old) return Load(pixels, width, height);
        Raylib.UpdateTexture(old, pixels);
        Raylib.SetTextureFilter(old, TextureFilter.Bilinear);
        return old;
    }

    private static Texture2D Load(void* pixels, int width, int height)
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
        for (int i = 0; i < places.Count; i++)
            if (places[i] != null) Unload(i);
        places.Clear();
    }
}
