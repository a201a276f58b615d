using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>
/// What each man wears, in one picture: kit and print on its left half, skin, hair and boots on its right one. Alpha is the rim of light that
/// it needs.
/// PERF: where a processor paints, a pixel of his then takes one look instead of three.
/// </summary>
/// <param name="halved">So often, from a kit's own size.</param>
/// <param name="isSmall">Whoever wears them: nobody sees folds.</param>
/// <param name="isDistant">The picture in which they are worn: see <see cref="FigureShader.Lift"/>.</param>
internal sealed class JoinedClothes(TextureStore textures, int halved, bool isSmall, bool isDistant)
{
    /// <summary>Points to the width of a half.</summary>
    private readonly int size = 1 << 10 - halved;

    public readonly record struct Clothes(Texture? Cloth, Texture? Skin, Texture? Print);

    private readonly SceneCache<Clothes, RenderTexture2D> pictures =
        new(Raylib.UnloadRenderTexture, p => TextureStore.SizeOf(p.Texture));
    private readonly PixelPass pass = new("joined clothes", $$"""
        #version 330
        in vec2 uv;
        uniform sampler2D cloth, skin, print;
        out vec4 result;
        {{Folds}}
        void main() {
            vec2 at = vec2(fract(uv.x * 2.0), uv.y);
            {{FigureShader.PlaceInPrint("at")}}
            vec4 ink = textureLod(print, source.xy + clamp(printed, 0.0, 1.0) * source.zw, {{halved + 1}}.0);
            vec3 colour = uv.x > 0.5 ? texture(skin, at).rgb : mix(texture(cloth, at), ink, ink.a).rgb;
            {{FigureShader.Lift(isDistant ? "(uv.x > 0.5 ? 0.0 : 1.0)" : "0.0")}}
            {{(isSmall ? "" : "if (uv.x < 0.5) colour *= folded(at);")}}
            result = vec4(colour, rim);
        }
        """);

    /// <summary>From so near one sees cloth lie in folds: their upper sides are lighter. Long ones, slanting to either side.</summary>
    private const string Folds = ShaderNoise.Hills + """

        float high(vec2 at) {
            float one = hills(vec2(at.x * 6.0, at.y * 20.0 + at.x * 12.0)), other = hills(vec2(at.x * 6.0 + 40.0, at.y * 20.0 - at.x * 12.0));
            return max(one * one, other * other);
        }
        float folded(vec2 at) {
            const float near = 0.004;
            bool isSock = at.x > 0.63 && at.y > 0.43; // it sits tightly, and a shirt hangs loosest round the waist
            float slope = high(at + vec2(0.0, near)) - high(at - vec2(0.0, near));
            return 1.0 + clamp((isSock ? 0.5 : 1.2 + 2.4 * min(at.y, 0.5)) * slope, -0.24, 0.15);
        }
        """;

    /// <summary>Not while the window is being painted.</summary>
    public uint Of(FigureRenderer figure) =>
        Known(figure) is var known and not 0 ? known : pictures.Add(WornBy(figure), Paint(WornBy(figure))).Texture.Id;

    /// <summary>0 when it is not painted yet.</summary>
    public uint Known(FigureRenderer figure) => pictures.TryGet(WornBy(figure), out RenderTexture2D known) ? known.Texture.Id : 0;

    public static Clothes WornBy(FigureRenderer figure) => new(figure.Cloth.Texture, figure.Skin.Texture, figure.Print);

    /// <summary>Not kept here, nor while the window is being painted: whoever asks unloads it.</summary>
    public RenderTexture2D Paint(Clothes worn)
    {
        uint cloth = textures.Id(worn.Cloth), skin = textures.Id(worn.Skin), print = worn.Print == null ? textures.Clear : textures.Id(worn.Print);
        RenderTexture2D picture = FlatPicture.Load(2 * size, size);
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

    /// <param name="most">Bytes.</param>
    public void NextFrame(long most) => pictures.NextFrame(most);
    public void NextScene() => pictures.NextScene();
}
