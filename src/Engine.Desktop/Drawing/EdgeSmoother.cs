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

    private const string Corners = """
        #version 330
        uniform vec4 area;
        out vec2 uv;
        void main() {
            int corner = gl_VertexID < 3 ? gl_VertexID : gl_VertexID - 2; // two triangles: 0 1 2, 1 2 3
            uv = vec2((corner & 1) == 0 ? area.x : area.z, corner < 2 ? area.y : area.w);
            gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    private readonly GpuShader shader = new("edges", Corners, """
        #version 330
        in vec2 uv;
        uniform sampler2D picture;
        uniform vec2 pixel;
        out vec4 result;
        const vec3 eye = vec3(0.3, 0.59, 0.11);
        void main() {
            // Along an edge the neighbours on its line are alike: blend with them, and only there.
            vec3 here = texture(picture, uv).rgb;
            float a = dot(texture(picture, uv + vec2(-pixel.x, -pixel.y) * 0.75).rgb, eye);
            float b = dot(texture(picture, uv + vec2(pixel.x, -pixel.y) * 0.75).rgb, eye);
            float c = dot(texture(picture, uv + vec2(-pixel.x, pixel.y) * 0.75).rgb, eye);
            float d = dot(texture(picture, uv + pixel * 0.75).rgb, eye);
            float middle = dot(here, eye), low = min(middle, min(min(a, b), min(c, d))), high = max(middle, max(max(a, b), max(c, d)));
            if (high - low < 0.06) discard;
            vec2 way = vec2(c + d - a - b, a + c - b - d);
            way = clamp(way / (min(abs(way.x), abs(way.y)) + (a + b + c + d) * 0.03125 + 0.008), -6.0, 6.0) * pixel;
            vec3 near = 0.5 * (texture(picture, uv - way * 0.1667).rgb + texture(picture, uv + way * 0.1667).rgb);
            vec3 far = 0.5 * near + 0.25 * (texture(picture, uv - way * 0.5).rgb + texture(picture, uv + way * 0.5).rgb);
            float light = dot(far, eye);
            vec3 smooth_ = light < low || light > high ? near : far;
            result = vec4(smooth_, 1.0);
        }
        """);
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private readonly int pixel, area;
    private readonly List<Vector4> areas = new(64);
    /// <summary>As large as the window; holds what lies in the areas, for a picture can't be read while it is painted.</summary>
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
        foreach (Vector4 where in areas)
        {
            GpuShader.Set(area, where);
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
        const uint Source = 0x8CA8, Target = 0x8CA9;
        const int Colours = 0x4000, Margin = 4; // the shader looks a little beyond its area
        if (before.Texture.Width != width || before.Texture.Height != height)
        {
            if (before.Id != 0) Raylib.UnloadRenderTexture(before);
            before = FlatPicture.Load(width, height);
        }
        Rlgl.BindFramebuffer(Source, 0);
        Rlgl.BindFramebuffer(Target, before.Id);
        // PERF: one copy of all that lies between them; each single one would wake and await every thread of the rasteriser.
        Vector4 all = areas[0];
        foreach (Vector4 where in areas)
        {
            Vector4 low = Vector4.Min(all, where), high = Vector4.Max(all, where);
            all = new Vector4(low.X, low.Y, high.Z, high.W);
        }
        int left = Math.Max((int)(all.X * width) - Margin, 0), right = Math.Min((int)(all.Z * width) + Margin, width);
        int bottom = Math.Max((int)(all.Y * height) - Margin, 0), top = Math.Min((int)(all.W * height) + Margin, height);
        BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, Colours);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>The binding has it without its measures.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);
}
