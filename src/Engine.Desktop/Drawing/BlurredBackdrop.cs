using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// The background of a close-up, drawn separately and blurred behind the players. Only with a graphics card; otherwise <see cref="Backdrop"/> does
/// it.
/// </summary>
internal sealed class BlurredBackdrop
{
    /// <summary>Largest radius of the discs that lights become when they are out of focus, relative to the window's height.</summary>
    private const float Widest = 0.009f;

    private readonly PixelPass blurring = new("blur", """
        #version 330
        in vec2 uv;
        uniform sampler2D scene;
        uniform float reach;
        out vec4 result;
        void main() {
            vec2 size = vec2(textureSize(scene, 0));
            float coarse = log2(max(reach * size.y * 0.5, 1.0));
            result = vec4(0.0);
            for (int i = 0; i < 16; i++) {
                float way = 2.4 * float(i), far = reach * sqrt((float(i) + 0.5) / 16.0); // evenly distributed on the disc
                result += textureLod(scene, uv + far * vec2(cos(way) * size.y / size.x, sin(way)), coarse) / 16.0;
            }
        }
        """);
    private readonly int reach;
    private RenderTexture2D picture;

    public BlurredBackdrop() => reach = blurring.Shader.Find("reach");

    /// <summary>Everything drawn until it is closed becomes part of it.</summary>
    public void Open()
    {
        (int width, int height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (picture.Texture.Width != width || picture.Texture.Height != height)
        {
            if (picture.Id != 0) Raylib.UnloadRenderTexture(picture);
            picture = Raylib.LoadRenderTexture(width, height);
            Raylib.GenTextureMipmaps(ref picture.Texture);
            Raylib.SetTextureFilter(picture.Texture, TextureFilter.Trilinear);
            Raylib.SetTextureWrap(picture.Texture, TextureWrap.Clamp);
        }
        Raylib.BeginTextureMode(picture);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(SceneRenderer.FrontFace);
    }

    public void Close()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetCullFace(SceneRenderer.BackFace);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthTest();
        Raylib.EndTextureMode();
        Raylib.GenTextureMipmaps(ref picture.Texture);
    }

    /// <param name="blur">From 0 to 1.</param>
    public void Lay(float blur)
    {
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        blurring.Begin();
        GpuShader.Set(reach, blur * Widest);
        Rlgl.EnableColorBlend();
        blurring.Paint(picture.Texture.Id);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableColorBlend();
    }
}
