using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Smooth edges for machines without a graphics card, where several samples a pixel would cost three times the frame: the
/// scene is painted beside the window first, and where it is worth it, the steps are blended away. What is calculated or
/// textured needs none of it, so a frame pays for bodies and goals only.
/// </summary>
internal sealed unsafe partial class EdgeSmoother : IDisposable
{
    /// <summary>Wider windows get their scene painted this wide and enlarged: nobody without a graphics card would wait for more.</summary>
    private const int Widest = 1440;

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

    private readonly Shader copy = Raylib.LoadShaderFromMemory(Corners, """
        #version 330
        in vec2 uv;
        uniform sampler2D picture;
        out vec4 result;
        void main() { result = texture(picture, uv); }
        """);
    private readonly Shader shader = Raylib.LoadShaderFromMemory(Corners, """
        #version 330
        in vec2 uv;
        uniform sampler2D picture;
        uniform vec2 pixel;
        out vec4 result;
        const vec3 eye = vec3(0.3, 0.59, 0.11);
        void main() {
            // Along an edge the neighbours on its line are alike: blend with them, and only there.
            vec3 here = texture(picture, uv).rgb;
            float a = dot(texture(picture, uv + vec2(-pixel.x, -pixel.y) * 0.75).rgb, eye), b = dot(texture(picture, uv + vec2(pixel.x, -pixel.y) * 0.75).rgb, eye);
            float c = dot(texture(picture, uv + vec2(-pixel.x, pixel.y) * 0.75).rgb, eye), d = dot(texture(picture, uv + pixel * 0.75).rgb, eye);
            float middle = dot(here, eye), low = min(middle, min(min(a, b), min(c, d))), high = max(middle, max(max(a, b), max(c, d)));
            vec2 way = vec2(c + d - a - b, a + c - b - d);
            way = clamp(way / (min(abs(way.x), abs(way.y)) + (a + b + c + d) * 0.03125 + 0.008), -6.0, 6.0) * pixel;
            vec3 near = 0.5 * (texture(picture, uv - way * 0.1667).rgb + texture(picture, uv + way * 0.1667).rgb);
            vec3 far = 0.5 * near + 0.25 * (texture(picture, uv - way * 0.5).rgb + texture(picture, uv + way * 0.5).rgb);
            float light = dot(far, eye);
            vec3 smooth_ = light < low || light > high ? near : far;
            result = vec4(high - low < 0.06 ? here : smooth_, 1.0);
        }
        """);
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private readonly int pixel, area, wholeArea;
    private readonly List<Vector4> areas = new(64);
    private RenderTexture2D picture;

    private bool enlarged;

    public EdgeSmoother() => (pixel, area, wholeArea) =
        (Raylib.GetShaderLocation(shader, "pixel"), Raylib.GetShaderLocation(shader, "area"), Raylib.GetShaderLocation(copy, "area"));

    public void Begin(int width, int height)
    {
        areas.Clear();
        enlarged = width > Widest;
        if (enlarged) (width, height) = (Widest, height * Widest / width);
        if (picture.Texture.Width != width || picture.Texture.Height != height)
        {
            if (picture.Id != 0) Raylib.UnloadRenderTexture(picture);
            picture = Raylib.LoadRenderTexture(width, height);
            Raylib.SetTextureFilter(picture.Texture, TextureFilter.Bilinear);
        }
        Raylib.BeginTextureMode(picture);
    }

    /// <summary>From the lower left to the upper right; the window reaches from -1 to 1.</summary>
    public void Add(Vector2 from, Vector2 to)
    {
        Vector4 where = Vector4.Clamp(new Vector4(from, to.X, to.Y) / 2 + new Vector4(0.5f), Vector4.Zero, Vector4.One);
        if (where.Z > where.X && where.W > where.Y) areas.Add(where);
    }

    public void End()
    {
        const uint Source = 0x8CA8, Target = 0x8CA9;
        const int Colours = 0x4000;
        int width = picture.Texture.Width, height = picture.Texture.Height;
        Raylib.EndTextureMode();
        if (!enlarged)
        {
            Rlgl.BindFramebuffer(Source, picture.Id);
            Rlgl.BindFramebuffer(Target, 0);
            BlitFramebuffer(0, 0, width, height, 0, 0, width, height, Colours);
            Rlgl.DisableFramebuffer();
        }

        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        if (enlarged) Enlarge();
        Rlgl.EnableShader(shader.Id);
        var step = new Vector2(1f / width, 1f / height);
        Rlgl.SetUniform(pixel, &step, (int)ShaderUniformDataType.Vec2, 1);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(picture.Texture.Id);
        Rlgl.EnableVertexArray(nothing);
        for (int i = 0; i < areas.Count; i++)
        {
            Vector4 where = areas[i];
            Rlgl.SetUniform(area, &where, (int)ShaderUniformDataType.Vec4, 1);
            Rlgl.DrawVertexArray(0, 6);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.EnableColorBlend();
    }

    private void Enlarge()
    {
        var whole = new Vector4(0, 0, 1, 1);
        Rlgl.EnableShader(copy.Id);
        Rlgl.SetUniform(wholeArea, &whole, (int)ShaderUniformDataType.Vec4, 1);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(picture.Texture.Id);
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DrawVertexArray(0, 6);
    }

    /// <summary>The binding has it without its measures.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);

    public void Dispose()
    {
        if (picture.Id != 0) Raylib.UnloadRenderTexture(picture);
    }
}
