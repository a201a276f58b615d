using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Processes the finished scene like film: bright areas glow, shadows get deeper and the corners slightly darker, which keeps the eye on the play.
/// Only with a graphics card: in software, this would take longer than the scene.
/// </summary>
internal sealed class Film
{
    /// <summary>PERF: glow is soft, so this many pixels in each direction share one calculation.</summary>
    private const int GlowSize = 4;

    private readonly PixelPass glowing = new("glow", """
        #version 330
        in vec2 uv;
        uniform sampler2D scene;
        out vec4 result;
        void main() {
            vec3 glow = vec3(0.0);
            vec2 pixel = 1.0 / vec2(textureSize(scene, 0));
            for (float half_ = 2.0; half_ < 5.5; half_ += 1.0) {
                vec2 aside = pixel * exp2(half_) * 0.75;
                for (int corner = 0; corner < 4; corner++)
                    glow += textureLod(scene, uv + aside * (vec2(corner & 1, corner >> 1) * 2.0 - 1.0), half_).rgb;
            }
            result = vec4(max(glow / 8.0 - 1.0, 0.0), 1.0);
        }
        """);
    private readonly PixelPass developing = new("film", """
        #version 330
        in vec2 uv;
        uniform sampler2D scene, glowing;
        out vec4 result;
        void main() {
            vec3 seen = textureLod(scene, uv, 0.0).rgb, glow = textureLod(glowing, uv, 0.0).rgb;
            seen += glow * glow * 0.125 * (1.0 - seen);
            seen = mix(seen, seen * seen * (3.0 - 2.0 * seen), 0.14);
            seen = mix(vec3(dot(seen, vec3(0.3, 0.59, 0.11))), seen, 0.97) * 1.01;
            vec2 out_ = (uv - 0.5) * vec2(1.0, 0.8);
            result = vec4(seen * (1.0 - 0.75 * pow(dot(out_, out_), 1.4)), 1.0);
        }
        """);
    private readonly int glowSlot;
    private RenderTexture2D scene, glow;
    private bool? works;

    public Film() => glowSlot = developing.Shader.Find("glowing");

    /// <summary>The window must contain only the scene.</summary>
    public void Develop()
    {
        if (works == false) return;
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        bool isNew = FlatPicture.Fit(ref scene, width, height);
        WindowPixels.Copy(0, scene.Id, width, height);
        Rlgl.DisableFramebuffer();
        if (isNew) works = HasCome();
        if (works == false) return;
        Raylib.GenTextureMipmaps(ref scene.Texture);
        if (isNew)
        {
            FlatPicture.Fit(ref glow, Math.Max(1, width / GlowSize), Math.Max(1, height / GlowSize));
            Raylib.SetTextureFilter(scene.Texture, TextureFilter.Trilinear);
            Raylib.SetTextureWrap(scene.Texture, TextureWrap.Clamp);
            Raylib.SetTextureWrap(glow.Texture, TextureWrap.Clamp);
        }
        Raylib.BeginTextureMode(glow);
        glowing.Begin();
        glowing.Paint(scene.Texture.Id);
        Raylib.EndTextureMode();
        developing.Begin();
        GpuShader.Set(glowSlot, 1);
        developing.Paint(scene.Texture.Id, glow.Texture.Id);
    }

    /// <summary>
    /// Some drivers can't copy a window with smoothed edges. If everything is black, the copy has failed, because a scene never is.
    /// </summary>
    private bool HasCome()
    {
        Image copy = Raylib.LoadImageFromTexture(scene.Texture);
        bool any = false;
        for (int i = 1; i < 8 && !any; i++)
        {
            Color some = Raylib.GetImageColor(copy, copy.Width * i / 8, copy.Height * i / 8);
            any = some.R + some.G + some.B > 0;
        }
        Raylib.UnloadImage(copy);
        return any;
    }
}
