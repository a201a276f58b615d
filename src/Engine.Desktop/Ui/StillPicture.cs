using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>
/// PERF: for machines without a graphics card. An interface hardly moves, so the last frame is kept, only what has changed is painted anew,
/// and the window gets a copy, or those parts of it that cover the scene.
/// </summary>
internal sealed class StillPicture
{
    /// <summary>The overhead of one more area, in pixels that could be painted in the same time.</summary>
    private const int Apart = 3000;
    private const int MostAreas = 12;

    /// <summary>Pixels, from the upper left.</summary>
    public readonly record struct Area(int X, int Y, int Right, int Bottom)
    {
        public int Size => Math.Max(0, Right - X) * Math.Max(0, Bottom - Y);
        public Area With(Area o) => new(Math.Min(X, o.X), Math.Min(Y, o.Y), Math.Max(Right, o.Right), Math.Max(Bottom, o.Bottom));
        public Area Within(Area o) => new(Math.Max(X, o.X), Math.Max(Y, o.Y), Math.Min(Right, o.Right), Math.Min(Bottom, o.Bottom));
    }

    /// <summary>Frames; a screen that slides in takes fewer.</summary>
    private const int Long = 45;

    private readonly List<Area> areas = [], covered = [];
    private Area window;
    private int busy, calm;
    /// <summary>As a window lies in memory: standing on its head.</summary>
    private RenderTexture2D picture;
    private readonly WindowPixels pixels = new();
    private uint[] scene = [], cover = [];

    /// <summary>What must be painted in this frame.</summary>
    public IReadOnlyList<Area> Areas => areas;

    public void Begin(Vector2 size)
    {
        areas.Clear();
        covered.Clear();
        window = new Area(0, 0, (int)size.X, (int)size.Y);
        if (!FlatPicture.Fit(ref picture, window.Right, window.Bottom)) return;
        ProcessorGl.StoreLikeWindow(picture.Texture.Id, window.Right, window.Bottom);
        Raylib.SetTextureFilter(picture.Texture, TextureFilter.Point); // it is seen pixel for pixel
        areas.Add(window);
    }

    /// <summary>
    /// PERF: when for long everything has moved, as rays and confetti do, every other frame shows the one before. To be asked once
    /// a frame, when all changes are known; what must be painted is forgotten then.
    /// </summary>
    public bool MayWait()
    {
        busy = Changed > window.Size / 2 ? busy + 1 : 0;
        if (busy < Long || busy % 2 == 0) return false;
        areas.Clear();
        return true;
    }

    /// <summary>
    /// PERF: over a scene, banners and wipes would be painted twice, once for nothing: until it rests for some frames, the interface goes
    /// straight into the window. To be asked once a frame.
    /// </summary>
    public bool IsTooBusy()
    {
        const int Rest = 4;
        calm = Changed > window.Size / 5 ? 0 : calm + 1;
        return calm < Rest;
    }

    private int Changed
    {
        get
        {
            int changed = 0;
            foreach (Area area in areas) changed += area.Size;
            return changed;
        }
    }

    public void ChangeAll()
    {
        areas.Clear();
        areas.Add(window);
    }

    /// <summary>Marks an area that has changed.</summary>
    public void Change(Area where) => Add(where, areas);

    /// <summary>Marks an area that something covers.</summary>
    public void Cover(Area where) => Add(where, covered);

    /// <summary>Areas that lie close become one.</summary>
    private void Add(Area where, List<Area> areas)
    {
        where = where.Within(window);
        if (where.Size == 0) return;
        for (int i = 0; i < areas.Count; i++)
        {
            Area both = where.With(areas[i]);
            if (areas.Count < MostAreas && both.Size > where.Size + areas[i].Size + Apart) continue;
            where = both;
            areas.RemoveAt(i);
            i = -1;
        }
        areas.Add(where);
    }

    /// <summary>All of it must be painted.</summary>
    public bool IsAllNew => areas is [var area] && area == window;

    public void Open() => Rlgl.EnableFramebuffer(picture.Id);

    public void Begin(StillLayers layers) => layers.CopyTo(picture.Id);

    public void Close() => Rlgl.DisableFramebuffer();

    /// <summary>Over the scene, where anything lies.</summary>
    public void Lay()
    {
        pixels.Fit(window.Right, window.Bottom);
        foreach (Area area in covered)
        {
            (int width, int height) = (area.Right - area.X, area.Bottom - area.Y);
            if (scene.Length < area.Size) (scene, cover) = (new uint[area.Size], new uint[area.Size]);
            WindowPixels.Take(cover, area.X, area.Y, width, height, picture.Id);
            WindowPixels.Take(scene, area.X, window.Bottom - area.Bottom, width, height);
            for (int row = 0; row < height; row++)
                Lay(cover.AsSpan(row * width, width), over: scene.AsSpan((height - 1 - row) * width, width));
            pixels.Put(cover, area.X, window.Bottom - area.Bottom, width, height);
        }
        WindowPixels.End();
    }

    /// <param name="row">Its colours already carry their alpha. It becomes what one sees.</param>
    private static void Lay(Span<uint> row, ReadOnlySpan<uint> over)
    {
        int several = Vector128<uint>.Count, i = 0;
        for (; i + several <= row.Length; i += several) Mix(Vector128.Create(row[i..]), Vector128.Create(over[i..])).CopyTo(row[i..]);
        for (; i < row.Length; i++) row[i] = Mix(Vector128.CreateScalar(row[i]), Vector128.CreateScalar(over[i])).ToScalar();

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector128<uint> Mix(Vector128<uint> colours, Vector128<uint> behind)
        {
            if (colours == default) return behind;
            Vector128<byte> clear = Vector128.Shuffle(~colours.AsByte(),
                Vector128.Create((byte)3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15));
            (Vector128<ushort> low, Vector128<ushort> high) = Vector128.Widen(clear);
            (Vector128<ushort> first, Vector128<ushort> last) = Vector128.Widen(behind.AsByte());
            return colours + Vector128.Narrow(Share(first * low), Share(last * high)).AsUInt32();
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static Vector128<ushort> Share(Vector128<ushort> of255) => (of255 + Vector128.Create((ushort)128) + (of255 >>> 8)) >>> 8;
    }

    /// <summary>Shows it in the window.</summary>
    public void Copy()
    {
        WindowPixels.Copy(picture.Id, 0, window.Right, window.Bottom, turned: true);
        Rlgl.DisableFramebuffer();
    }
}
