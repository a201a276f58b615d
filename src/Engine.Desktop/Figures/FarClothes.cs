using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>
/// What men wear in the distance, each in one picture: kit and print on its left half, skin, hair and boots on its right one.
/// PERF: where a processor paints, a pixel of theirs then takes one look instead of three.
/// </summary>
internal sealed class FarClothes(TextureStore textures)
{
    /// <summary>Points to the width of a half: a quarter of a kit's own.</summary>
    public const int Size = 1 << 10 - Halved;
    /// <summary>So often.</summary>
    public const int Halved = 2;

    private readonly record struct Clothes(Texture? Cloth, Texture? Skin, Texture? Print);

    private readonly SceneCache<Clothes, RenderTexture2D> pictures = new(Raylib.UnloadRenderTexture);
    private readonly PixelPass pass = new("far clothes", $$"""
        #version 330
        in vec2 uv;
        uniform sampler2D cloth, skin, print;
        out vec4 result;
        void main() {
            vec2 at = vec2(fract(uv.x * 2.0), uv.y);
            {{FigureShader.PlaceInPrint("at")}}
            vec4 ink = textureLod(print, source.xy + clamp(printed, 0.0, 1.0) * source.zw, {{Halved + 1}}.0);
            result = uv.x > 0.5 ? texture(skin, at) : mix(texture(cloth, at), ink, ink.a);
        }
        """);

    /// <summary>Not while the window is being painted.</summary>
    public uint Of(FigureRenderer figure)
    {
        var worn = new Clothes(figure.Cloth.Texture, figure.Skin.Texture, figure.Print);
        return (pictures.TryGet(worn, out RenderTexture2D known) ? known : pictures.Add(worn, Paint(worn))).Texture.Id;
    }

    private RenderTexture2D Paint(Clothes worn)
    {
        uint cloth = textures.Id(worn.Cloth), skin = textures.Id(worn.Skin), print = worn.Print == null ? textures.Clear : textures.Id(worn.Print);
        RenderTexture2D picture = FlatPicture.Load(2 * Size, Size);
        Raylib.BeginTextureMode(picture);
        pass.Begin();
        GpuShader.Set(pass.Shader.Find("cloth"), 0);
        GpuShader.Set(pass.Shader.Find("skin"), 1);
        GpuShader.Set(pass.Shader.Find("print"), 2);
        pass.Paint(cloth, skin, print);
        Raylib.EndTextureMode();
        Raylib.GenTextureMipmaps(ref picture.Texture);
        return picture;
    }

    public void NextScene() => pictures.NextScene();
}
