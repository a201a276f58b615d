using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Figures;

/// <summary><see cref="JoinedClothes"/> of small bodies, in the processor's own memory and in each size in which they are seen.</summary>
internal sealed class SmallClothes(JoinedClothes clothes)
{
    private readonly SceneCache<JoinedClothes.Clothes, BodyPainter.Cloth[]> sizes = new(_ => { });

    /// <summary>Not while the window is being painted.</summary>
    /// <param name="halved">So often.</param>
    public BodyPainter.Cloth Of(FigureRenderer figure, int halved)
    {
        JoinedClothes.Clothes worn = JoinedClothes.WornBy(figure);
        return (sizes.TryGet(worn, out BodyPainter.Cloth[]? known) ? known : sizes.Add(worn, Fetch(worn)))[halved];
    }

    private BodyPainter.Cloth[] Fetch(JoinedClothes.Clothes worn)
    {
        RenderTexture2D picture = clothes.Paint(worn);
        int wide = picture.Texture.Width;
        var all = new BodyPainter.Cloth[FigureShader.Coarsest];
        all[0] = new BodyPainter.Cloth(new uint[wide * wide / 2], wide);
        Raylib.BeginTextureMode(picture);
        ProcessorGl.Read(all[0].Points, 0, 0, wide, wide / 2, ProcessorGl.Rgba);
        Raylib.EndTextureMode();
        Raylib.UnloadRenderTexture(picture);
        for (int i = 1; i < all.Length; i++) all[i] = Halve(all[i - 1]);
        return all;
    }

    private static BodyPainter.Cloth Halve(BodyPainter.Cloth finer)
    {
        int wide = finer.Wide / 2;
        var half = new BodyPainter.Cloth(new uint[wide * wide / 2], wide);
        for (int i = 0; i < half.Points.Length; i++)
        {
            int from = i / wide * 4 * wide + i % wide * 2, above = from + 2 * wide;
            (uint a, uint b, uint c, uint d) = (finer.Points[from], finer.Points[from + 1], finer.Points[above], finer.Points[above + 1]);
            // Red and blue at once, then green and alpha.
            const uint Two = 0x00FF_00FF, Half = 0x0002_0002;
            uint one = (a & Two) + (b & Two) + (c & Two) + (d & Two) + Half >> 2 & Two;
            uint other = (a >> 8 & Two) + (b >> 8 & Two) + (c >> 8 & Two) + (d >> 8 & Two) + Half >> 2 & Two;
            half.Points[i] = one | other << 8;
        }
        return half;
    }

    public void NextScene() => sizes.NextScene();
}
