using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Smooth edges for machines without a graphics card, where several samples a pixel would cost three times the frame: where
/// it is worth it, the steps are blended away afterwards. What is calculated or textured needs none of it, so a frame pays
/// for bodies and goals only.
/// </summary>
internal sealed partial class EdgeSmoother
{
    /// <summary>What a further area costs, in shares of the window that could be smoothed instead.</summary>
    private const float Apart = 0.002f;

    private readonly GpuShader shader = new("edges", EdgeBlender.Corners(turned: true), EdgeBlender.Code(EdgeBlender.Colours, "discard"));
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private readonly int pixel, area;
    private readonly List<Vector4> areas = new(64);
    /// <summary>What lies in the areas, standing on its head: a picture can't be read while it is painted.</summary>
    private RenderTexture2D before;

    public EdgeSmoother() => (pixel, area) = (shader.Find("pixel"), shader.Find("area"));

    /// <summary>From the lower left to the upper right; the window reaches from -1 to 1.</summary>
    public void Add(Vector2 from, Vector2 to)
    {
        Vector4 where = Vector4.Clamp(new Vector4(from, to.X, to.Y) / 2 + new Vector4(0.5f), Vector4.Zero, Vector4.One);
        if (where.Z <= where.X || where.W <= where.Y) return;
        // A heap of boxes is one area: nothing is smoothed twice.
        for (int i = 0; i < areas.Count; i++)
        {
            Vector4 low = Vector4.Min(where, areas[i]), high = Vector4.Max(where, areas[i]);
            var both = new Vector4(low.X, low.Y, high.Z, high.W);
            if (Size(both) > Size(where) + Size(areas[i]) + Apart) continue;
            where = both;
            areas.RemoveAt(i);
            i = -1;
        }
        areas.Add(where);
    }

    private static float Size(Vector4 area) => (area.Z - area.X) * (area.W - area.Y);

    /// <summary>All areas added since the last time.</summary>
    public void Smooth(int width, int height)
    {
        if (areas.Count == 0) return;
        Remember(width, height);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        shader.Use();
        GpuShader.Set(pixel, new Vector2(1f / width, 1f / height));
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(before.Texture.Id);
        Rlgl.EnableVertexArray(nothing);
        Vector4 rim = new(1f / width, 1f / height, 1f / width, 1f / height); // beyond it there are no neighbours
        foreach (Vector4 where in areas)
        {
            GpuShader.Set(area, Vector4.Clamp(where, rim, Vector4.One - rim));
            Rlgl.DrawVertexArray(0, 6);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.EnableColorBlend();
        areas.Clear();
    }

    private void Remember(int width, int height)
    {
        const int Margin = 4; // the shader looks a little beyond its area
        if (before.Texture.Width != width || before.Texture.Height != height)
        {
            if (before.Id != 0) Raylib.UnloadRenderTexture(before);
            before = FlatPicture.Load(width, height);
            ProcessorGl.StoreLikeWindow(before.Texture.Id, width, height);
            Raylib.SetTextureWrap(before.Texture, TextureWrap.Clamp);
        }
        Rlgl.BindFramebuffer(Source, 0);
        Rlgl.BindFramebuffer(Target, before.Id);
        foreach (Vector4 where in areas)
        {
            int left = Math.Max((int)(where.X * width) - Margin, 0), right = Math.Min((int)(where.Z * width) + Margin, width);
            int bottom = Math.Max((int)(where.Y * height) - Margin, 0), top = Math.Min((int)(where.W * height) + Margin, height);
            BlitFramebuffer(left, bottom, right, top, left, height - bottom, right, height - top, Colours);
        }
        Rlgl.DisableFramebuffer();
    }

    /// <summary>A whole picture into another one of its size, which stays open; 0 is the window.</summary>
    /// <param name="turned">On its head.</param>
    public static void Copy(uint from, uint to, int width, int height, bool turned = false)
    {
        Rlgl.BindFramebuffer(Source, from);
        Rlgl.BindFramebuffer(Target, to);
        BlitFramebuffer(0, 0, width, height, 0, turned ? height : 0, width, turned ? 0 : height, Colours);
    }

    /// <summary>A part of a picture to the same place in another one, which stays open.</summary>
    public static void CopyPart(uint from, uint to, int x, int y, int right, int bottom)
    {
        Rlgl.BindFramebuffer(Source, from);
        Rlgl.BindFramebuffer(Target, to);
        BlitFramebuffer(x, y, right, bottom, x, y, right, bottom, Colours);
    }

    private const uint Source = 0x8CA8, Target = 0x8CA9; // as OpenGL numbers them
    private const int Colours = 0x4000;

    /// <summary>The binding has it without its measures.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);
}
