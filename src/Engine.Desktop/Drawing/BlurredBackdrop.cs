using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// The background of a close-up: painted apart, and laid out of focus behind the people. Only for graphics cards; <see cref="Backdrop"/>
/// does it without one.
/// </summary>
internal sealed class BlurredBackdrop
{
    /// <summary>Of the discs that a lens makes of lights, in heights of the window: their radius when it is most out of focus.</summary>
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
                float way = 2.4 * float(i), far = reach * sqrt((float(i) + 0.5) / 16.0); // evenly over the disc
                result += textureLod(scene, uv + far * vec2(cos(way) * size.y / size.x, sin(way)), coarse) / 16.0;
            }
        }
        """);
    private readonly int reach;
    private RenderTexture2D picture;

    public BlurredBackdrop() => reach = blurring.Shader.Find("reach");

    /// <summary>What is drawn until it closes is part of it.</summary>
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

    /// <param name="blur">How far it is out of focus, 0 to 1.</param>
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
