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
            vec2 place = vec2((corner & 1) == 0 ? area.x : area.z, corner < 2 ? area.y : area.w);
            uv = vec2(place.x, 1.0 - place.y);
            gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    private readonly GpuShader shader = new("edges", Corners, """
        #version 330
        in vec2 uv;
        uniform sampler2D picture;
        uniform vec2 pixel;
        out vec4 result;
        const vec3 eye = vec3(0.3, 0.59, 0.11);
        float lightAt(ivec2 at) { return dot(texelFetch(picture, at, 0).rgb, eye); }
        void main() {
            // PERF: the neighbours as they are; only on an edge is it worth to mix what lies between pixels.
            ivec2 at = ivec2(uv / pixel);
            vec4 light = vec4(lightAt(at + ivec2(-1, -1)), lightAt(at + ivec2(1, -1)), lightAt(at + ivec2(-1, 1)), lightAt(at + ivec2(1, 1)));
            float low = min(min(light.x, light.y), min(light.z, light.w)), high = max(max(light.x, light.y), max(light.z, light.w));
            if (high - low < 0.06) discard;
            // Along an edge the neighbours on its line are alike: blend with them, and only there.
            vec2 way = vec2(light.z + light.w - light.x - light.y, light.x + light.z - light.y - light.w);
            way = clamp(way / (min(abs(way.x), abs(way.y)) + dot(light, vec4(0.03125)) + 0.008), -6.0, 6.0) * pixel;
            vec3 near = 0.5 * (texture(picture, uv + way * 0.1667).rgb + texture(picture, uv - way * 0.1667).rgb);
            vec3 far = 0.5 * near + 0.25 * (texture(picture, uv + way * 0.5).rgb + texture(picture, uv - way * 0.5).rgb);
            float mixed = dot(far, eye);
            result = vec4(mixed < low || mixed > high ? near : far, 1.0);
        }
        """);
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

    private const uint Source = 0x8CA8, Target = 0x8CA9; // as OpenGL numbers them
    private const int Colours = 0x4000;

    /// <summary>The binding has it without its measures.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);
}
