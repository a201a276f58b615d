using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>The interface's quads of one frame: one buffer, one draw call for each change of texture or clip.</summary>
internal sealed class QuadBatch
{
    [StructLayout(LayoutKind.Sequential)]
    public record struct Corner
    {
        public Vector2 Place, Texture;
        public uint Colour;
    }

    private readonly record struct Run(int Page, int First, Clip Clip, bool Solid);
    /// <summary>Everything that makes a quad look as it does.</summary>
    private readonly record struct Look(int Page, Clip Clip, Corner A, Corner B, Corner C, Corner D);
    public readonly record struct Clip(int X, int Y, int Width, int Height);

    private readonly QuadBuffer<Corner> quads = new(new(0, 2), new(1, 2), new(3, 4, FieldKind.Shares));
    private readonly List<Run> runs = [];
    private readonly StillPicture? still = Display.HasGraphicsCard ? null : new StillPicture();
    private readonly StillLayers layers = new();
    private List<Look> looks = [], before = [];
    /// <summary>The last frame cannot be reused; it was skipped.</summary>
    private bool isNew = true, owesAll;
    private bool wasAlone;
    /// <summary>Number of the interface's own quads. One more follows them, which shows the still layers.</summary>
    private int own;
    /// <summary>What lies behind the front window.</summary>
    private readonly List<Run> groundRuns = [];
    private int groundQuads;
    private readonly InterfaceShader pictures = new("interface", "uniform sampler2D page;", "texture(page, uv) * colour");
    /// <summary>PERF: a processor takes as long to look at a single white point as at a picture.</summary>
    private readonly InterfaceShader plain = new("plain interface", "", "colour");

    /// <summary>In place of a page: only colours.</summary>
    public const int Plain = int.MaxValue;

    public void Begin()
    {
        quads.Clear();
        runs.Clear();
    }

    public void KeepGround()
    {
        groundRuns.Clear();
        groundRuns.AddRange(runs);
        groundQuads = quads.Count;
    }

    public void RepeatGround()
    {
        runs.AddRange(groundRuns);
        quads.Repeat(groundQuads);
    }

    /// <summary>Room for the four corners of one more quad, running round it.</summary>
    public Span<Corner> Add(int page, Clip clip, bool solid = false)
    {
        var run = new Run(page, quads.Count, clip, solid);
        if (runs.Count == 0 || runs[^1] with { First = run.First } != run) runs.Add(run);
        return quads.Add();
    }

    public int Count => quads.Count;

    /// <summary>All quads from this one on lose their colour towards the upper and lower edge, over so many pixels.</summary>
    public void Fade(int first, Clip within, Vector2 over)
    {
        float top = within.Y, bottom = top + within.Height;
        for (int i = first; i < quads.Count; i++)
            foreach (ref Corner corner in quads.Change(i))
            {
                float share = MathF.Min(ShareOf(corner.Place.Y - top, over.X), ShareOf(bottom - corner.Place.Y, over.Y));
                if (share < 1) corner.Colour = Times(corner.Colour, share);
            }
        for (int i = runs.Count - 1; i >= 0 && runs[i].First >= first; i--) runs[i] = runs[i] with { Solid = false };

        static float ShareOf(float inside, float over) => over <= 0 ? 1 : Math.Clamp(inside / over, 0, 1);
        static uint Times(uint colour, float share)
        {
            uint part = (uint)(share * 256), odd = (colour & 0x00FF00FF) * part >> 8 & 0x00FF00FF;
            return odd | (colour >> 8 & 0x00FF00FF) * part & 0xFF00FF00;
        }
    }

    /// <summary>PERF: without a scene behind it, nothing else need be painted: the kept picture covers all.</summary>
    public bool FillsWindow => still != null && quads.Count > 0;

    /// <summary>Pages have been painted over: nothing of the last frame can be trusted.</summary>
    public void Forget() => isNew = true;

    /// <param name="isAlone">No scene lies behind the interface.</param>
    public void Draw(Atlas atlas, FigureMirror mirror, Vector2 size, bool isAlone)
    {
        own = quads.Count;
        if (own == 0) return;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.ActiveTextureSlot(0);
        if (still != null) DrawChanges(still, atlas, mirror, size, isAlone);
        else
        {
            quads.Send();
            DrawAll(atlas, mirror, size);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Straight into the window.</summary>
    private void DrawAll(Atlas atlas, FigureMirror mirror, Vector2 size)
    {
        PaintInto(new Vector3(size, 1));
        Rlgl.EnableScissorTest();
        Draw(atlas, mirror, new StillPicture.Area(0, 0, (int)size.X, (int)size.Y), (int)size.Y);
        Rlgl.DisableScissorTest();
    }

    /// <param name="window">Its size, and 1, or -1 for a picture that stands on its head.</param>
    private void PaintInto(Vector3 window)
    {
        plain.Use(window);
        pictures.Use(window);
    }

    /// <param name="height">Of a window, whose rows are counted from below; 0 for a picture on its head.</param>
    private void Draw(Atlas atlas, FigureMirror mirror, StillPicture.Area area, int height, int from = 0, int to = int.MaxValue)
    {
        for (int i = 0; i < runs.Count; i++)
        {
            Run run = runs[i];
            int first = Math.Max(run.First, from), end = Math.Min(to, i + 1 < runs.Count ? runs[i + 1].First : own);
            uint texture = run.Page == Plain ? 0 : run.Page < 0 ? mirror.TextureOf(run.Page) : atlas.Show(run.Page);
            StillPicture.Area seen = AreaOf(run.Clip).Within(area);
            if (seen.Size == 0 || first >= end) continue;
            Rlgl.Scissor(seen.X, height == 0 ? seen.Y : height - seen.Bottom, seen.Right - seen.X, seen.Bottom - seen.Y);
            if (run.Page == Plain) plain.Use(); else Rlgl.EnableTexture(texture);
            if (run.Solid) Rlgl.DisableColorBlend();
            quads.Draw(first, end - first);
            if (run.Solid) Rlgl.EnableColorBlend();
            if (run.Page == Plain) pictures.Use();
        }
    }

    private void DrawChanges(StillPicture picture, Atlas atlas, FigureMirror mirror, Vector2 size, bool isAlone)
    {
        picture.Begin(size);
        Remember();
        isNew |= wasAlone != isAlone;
        wasAlone = isAlone;
        if (!isNew) FindChanges(picture, mirror);
        if (!isAlone && picture.IsTooBusy())
        {
            quads.Send();
            DrawAll(atlas, mirror, size);
            (isNew, owesAll) = (false, true);
            return;
        }
        if (isNew || owesAll) picture.ChangeAll();
        if (isAlone) AddPart(new StillPicture.Area(0, 0, (int)size.X, (int)size.Y), size); // for the still layers
        else
            foreach (Look look in looks) picture.Cover(AreaOf(look));
        quads.Send();
        if (isNew || !isAlone) layers.Forget();
        else if (layers.Follow(Unchanged(mirror), size)) PaintLayers(atlas, mirror, size);
        isNew = false;
        owesAll = picture.MayWait();
        if (picture.Areas.Count > 0) Paint(picture, atlas, mirror, size, isAlone);
        else
            foreach (Run run in runs)
                if (run.Page is >= 0 and not Plain) atlas.Show(run.Page); // still in sight
        if (isAlone)
        {
            picture.Copy();
            return;
        }
        picture.Lay();
    }

    private void Paint(StillPicture picture, Atlas atlas, FigureMirror mirror, Vector2 size, bool isAlone)
    {
        if (!isAlone) Rlgl.ClearColor(0, 0, 0, 0);
        PaintInto(new Vector3(size, -1));
        picture.Open();
        bool isBegun = layers.Count > 0 && picture.IsAllNew;
        if (isBegun) picture.Begin(layers);
        Rlgl.EnableScissorTest();
        foreach (StillPicture.Area area in picture.Areas)
        {
            Rlgl.Scissor(area.X, area.Y, area.Right - area.X, area.Bottom - area.Y);
            if (layers.Count == 0) ProcessorGl.ClearColours();
            else if (!isBegun) PaintStill();
            Draw(atlas, mirror, area, 0, from: layers.Count);
        }
        Rlgl.DisableScissorTest(); // it would hold for copies too
        picture.Close();
    }

    /// <summary>
    /// PERF: as one more quad: for a copy all that was painted before would have to be waited for. That is worth it for the whole window only.
    /// </summary>
    private void PaintStill()
    {
        Rlgl.DisableColorBlend();
        Rlgl.EnableTexture(layers.Texture);
        quads.Draw(own, 1);
        Rlgl.EnableColorBlend();
    }

    private void PaintLayers(Atlas atlas, FigureMirror mirror, Vector2 size)
    {
        PaintInto(new Vector3(size, -1));
        layers.Open();
        ProcessorGl.ClearColours();
        Rlgl.EnableScissorTest();
        Draw(atlas, mirror, new StillPicture.Area(0, 0, (int)size.X, (int)size.Y), 0, to: layers.Count);
        Rlgl.DisableScissorTest();
    }

    /// <summary>Number of quads, from the lowest, that are as in the last frame.</summary>
    private int Unchanged(FigureMirror mirror)
    {
        int same = 0, shorter = Math.Min(looks.Count, before.Count);
        while (same < shorter && looks[same] == before[same] && !(looks[same].Page < 0 && mirror.IsFresh(looks[same].Page))) same++;
        return same;
    }

    /// <summary>A part of a picture that is as large as the window.</summary>
    private void AddPart(StillPicture.Area area, Vector2 size)
    {
        Span<Corner> q = quads.Add();
        q[0] = At(area.X, area.Y);
        q[1] = At(area.Right, area.Y);
        q[2] = At(area.Right, area.Bottom);
        q[3] = At(area.X, area.Bottom);

        Corner At(float x, float y) => new() { Place = new Vector2(x, y), Texture = new Vector2(x, y) / size, Colour = uint.MaxValue };
    }

    private void Remember()
    {
        (before, looks) = (looks, before);
        looks.Clear();
        for (int i = 0; i < runs.Count; i++)
        {
            int end = i + 1 < runs.Count ? runs[i + 1].First : own;
            for (int k = runs[i].First; k < end; k++)
            {
                ReadOnlySpan<Corner> q = quads[k];
                looks.Add(new Look(runs[i].Page, runs[i].Clip, q[0], q[1], q[2], q[3]));
            }
        }
    }

    private void FindChanges(StillPicture picture, FigureMirror mirror)
    {
        int first = 0, last = 0, shorter = Math.Min(looks.Count, before.Count);
        if (looks.Count != before.Count)
        {
            // Something has come or gone in the midst of the others.
            while (first < shorter && looks[first] == before[first]) first++;
            while (last < shorter - first && looks[^(last + 1)] == before[^(last + 1)]) last++;
            for (int i = first; i < looks.Count - last; i++) picture.Change(AreaOf(looks[i]));
            for (int i = first; i < before.Count - last; i++) picture.Change(AreaOf(before[i]));
        }
        else
            for (int i = 0; i < shorter; i++)
            {
                if (looks[i] == before[i]) continue;
                if (IsAlike(looks[i], before[i]))
                {
                    looks[i] = before[i]; // until it has come far enough to be seen
                    continue;
                }
                picture.Change(AreaOf(looks[i]));
                picture.Change(AreaOf(before[i]));
            }
        foreach (Look look in looks)
            if (look.Page < 0 && mirror.IsFresh(look.Page)) picture.Change(AreaOf(look));
    }

    /// <summary>A slow swing takes many frames for a pixel.</summary>
    private static bool IsAlike(in Look a, in Look b)
    {
        return a.Page == b.Page && a.Clip == b.Clip && Near(a.A, b.A) && Near(a.B, b.B) && Near(a.C, b.C) && Near(a.D, b.D);

        static bool Near(in Corner a, in Corner b)
        {
            const float unseen = 0.4f;
            return a.Texture == b.Texture && a.Colour == b.Colour && Vector2.DistanceSquared(a.Place, b.Place) < unseen * unseen;
        }
    }

    private static StillPicture.Area AreaOf(Clip clip) => new(clip.X, clip.Y, clip.X + clip.Width, clip.Y + clip.Height);

    private static StillPicture.Area AreaOf(in Look look)
    {
        Vector2 low = Vector2.Min(Vector2.Min(look.A.Place, look.B.Place), Vector2.Min(look.C.Place, look.D.Place));
        Vector2 high = Vector2.Max(Vector2.Max(look.A.Place, look.B.Place), Vector2.Max(look.C.Place, look.D.Place));
        return new StillPicture.Area((int)MathF.Floor(low.X), (int)MathF.Floor(low.Y), (int)MathF.Ceiling(high.X), (int)MathF.Ceiling(high.Y))
            .Within(AreaOf(look.Clip));
    }
}
