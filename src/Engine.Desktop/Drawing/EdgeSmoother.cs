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
            vec2 one = vec2(pixel.x, -pixel.y) * 0.75, two = pixel * 0.75;
            vec3 a, b, c, d;
            float low = 0.0, high = 0.0, onEdge = 0.0;
            // PERF: first the corners of the pixel, then along the edge. A processor skips code only by leaving a loop.
            for (int look = 0; look < 2; look++) {
                a = texture(picture, uv - two).rgb;
                b = texture(picture, uv + one).rgb;
                c = texture(picture, uv - one).rgb;
                d = texture(picture, uv + two).rgb;
                if (look == 1) { onEdge = 1.0; break; }
                vec4 light = vec4(dot(a, eye), dot(b, eye), dot(c, eye), dot(d, eye));
                low = min(min(light.x, light.y), min(light.z, light.w));
                high = max(max(light.x, light.y), max(light.z, light.w));
                if (high - low < 0.06) break;
                // Along an edge the neighbours on its line are alike: blend with them, and only there.
                vec2 way = vec2(light.z + light.w - light.x - light.y, light.x + light.z - light.y - light.w);
                way = clamp(way / (min(abs(way.x), abs(way.y)) + dot(light, vec4(0.03125)) + 0.008), -6.0, 6.0) * pixel;
                one = way * 0.1667;
                two = way * 0.5;
            }
            if (onEdge == 0.0) discard;
            vec3 near = 0.5 * (b + c), far = 0.5 * near + 0.25 * (a + d);
            float light = dot(far, eye);
            result = vec4(light < low || light > high ? near : far, 1.0);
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
        foreach (Vector4 where in areas)
        {
            int left = Math.Max((int)(where.X * width) - Margin, 0), right = Math.Min((int)(where.Z * width) + Margin, width);
            int bottom = Math.Max((int)(where.Y * height) - Margin, 0), top = Math.Min((int)(where.W * height) + Margin, height);
            BlitFramebuffer(left, bottom, right, top, left, bottom, right, top, Colours);
        }
        Rlgl.DisableFramebuffer();
    }

    /// <summary>The binding has it without its measures.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);
}
