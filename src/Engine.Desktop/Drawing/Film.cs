using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Develops the finished scene as film would: what is bright glows, shades are deeper, and the corners
/// are a little darker, so that the eye stays with the play. Only for cards: a processor would take longer for it than for the scene.
/// </summary>
internal sealed class Film
{
    private readonly PixelPass pass = new("film", """
        #version 330
        in vec2 uv;
        uniform sampler2D scene;
        out vec4 result;
        void main() {
            vec3 seen = texture(scene, uv).rgb, glow = vec3(0.0);
            vec2 pixel = 1.0 / vec2(textureSize(scene, 0));
            for (float half_ = 2.0; half_ < 5.5; half_ += 1.0) {
                vec2 aside = pixel * exp2(half_) * 0.75;
                for (int corner = 0; corner < 4; corner++)
                    glow += textureLod(scene, uv + aside * (vec2(corner & 1, corner >> 1) * 2.0 - 1.0), half_).rgb;
            }
            glow = max(glow / 16.0 - 0.5, 0.0);
            seen += glow * glow * 0.5 * (1.0 - seen);
            seen = mix(seen, seen * seen * (3.0 - 2.0 * seen), 0.14);
            seen = mix(vec3(dot(seen, vec3(0.3, 0.59, 0.11))), seen, 0.97) * 1.01;
            vec2 out_ = (uv - 0.5) * vec2(1.0, 0.8);
            result = vec4(seen * (1.0 - 0.75 * pow(dot(out_, out_), 1.4)), 1.0);
        }
        """);
    private RenderTexture2D scene;
    private bool? works;

    /// <summary>The window holds the scene and nothing else.</summary>
    public void Develop()
    {
        if (works == false) return;
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        bool isNew = FlatPicture.Fit(ref scene, width, height);
        EdgeSmoother.Copy(0, scene.Id, width, height);
        Rlgl.DisableFramebuffer();
        if (isNew) works = HasCome();
        if (works == false) return;
        Raylib.GenTextureMipmaps(ref scene.Texture);
        if (isNew) Raylib.SetTextureFilter(scene.Texture, TextureFilter.Trilinear);
        if (isNew) Raylib.SetTextureWrap(scene.Texture, TextureWrap.Clamp);
        pass.Begin();
        pass.Paint(scene.Texture.Id);
    }

    /// <summary>Some drivers do not hand over a window whose edges are smoothed. A scene is never black all over.</summary>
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
