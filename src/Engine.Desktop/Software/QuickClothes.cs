using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Software;

/// <summary>The clothes joined by the <see cref="Tailor"/>, as a texture for bodies that move too fast for details.</summary>
internal sealed class QuickClothes(TextureStore textures)
{
    /// <summary>How often they are halved.</summary>
    public const int Halved = 1;

    private readonly SceneCache<Tailor.Clothes, Task<BodyPainter.Cloth>> begun = new(_ => { });
    private readonly SceneCache<Tailor.Clothes, Texture2D> pictures = new(Raylib.UnloadTexture);

    /// <summary>0 until they are ready. The first call starts creating them.</summary>
    public uint Of(FigureRenderer figure)
    {
        Tailor.Clothes worn = Tailor.Clothes.Of(figure);
        if (pictures.TryGet(worn, out Texture2D known)) return known.Id;
        if (!begun.TryGet(worn, out Task<BodyPainter.Cloth>? sewn))
            begun.Add(worn, sewn = Task.Run(Tailor.Measure(textures, worn, Halved, isDistant: false, folds: 1)));
        if (!sewn.IsCompletedSuccessfully) return 0;
        begun.Take(worn, out _);
        return pictures.Add(worn, Upload(sewn.Result)).Id;
    }

    private static unsafe Texture2D Upload(BodyPainter.Cloth cloth)
    {
        fixed (uint* points = cloth.Points)
        {
            Texture2D picture = Raylib.LoadTextureFromImage(new Image
            {
                Data = points, Width = cloth.Wide, Height = cloth.High, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
            });
            Raylib.GenTextureMipmaps(ref picture);
            Raylib.SetTextureFilter(picture, TextureFilter.Bilinear);
            return picture;
        }
    }

    public void NextScene()
    {
        pictures.NextScene();
        begun.NextScene();
    }
}
