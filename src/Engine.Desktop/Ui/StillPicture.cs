using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>
/// PERF: an interface hardly moves, yet a processor would paint each of its pixels sixty times a second. So the last frame is kept,
/// only where something has changed is it painted anew, and the window gets a copy, or what of it covers the scene.
/// </summary>
internal sealed class StillPicture
{
    /// <summary>What one more area costs, in pixels that could be painted instead.</summary>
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

    /// <summary>What must be painted in this frame.</summary>
    public IReadOnlyList<Area> Areas => areas;
    /// <summary>Outside them there is nothing.</summary>
    public IReadOnlyList<Area> Covered => covered;
    public uint Texture => picture.Texture.Id;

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

    /// <summary>Something there has changed.</summary>
    public void Change(Area where) => Add(where, areas);

    /// <summary>Something lies there.</summary>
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

    /// <summary>Shows it in the window.</summary>
    public void Copy()
    {
        EdgeSmoother.Copy(picture.Id, 0, window.Right, window.Bottom, turned: true);
        Rlgl.DisableFramebuffer();
    }
}
