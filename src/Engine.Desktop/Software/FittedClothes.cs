using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>The clothes joined by the <see cref="Tailor"/>, in all sizes in which they are drawn.</summary>
/// <param name="isDistant">For distant or close pictures; see <see cref="FigureLight.Fuller"/>.</param>
internal sealed class FittedClothes(TextureStore textures, bool isDistant)
{
    /// <summary>How often normal clothes are halved. Large bodies get finer ones.</summary>
    private const int Common = 2;
    /// <summary>Maximum number of players with fine clothes, per size. Each needs some ten megabytes.</summary>
    private const int MostFine = 2;

    private readonly SceneCache<Tailor.Clothes, BodyPainter.Cloth[]> common = new(_ => { });
    private readonly SceneCache<Tailor.Clothes, Task<BodyPainter.Cloth[]>>[] fine = [.. Enumerable.Range(0, Common)
        .Select(_ => new SceneCache<Tailor.Clothes, Task<BodyPainter.Cloth[]>>(_ => { }, _ => 1))];

    /// <param name="coarseness">See <see cref="FigureShader.CoarsenessAt"/>.</param>
    /// <returns>This size, followed by smaller ones, each half as large as the last.</returns>
    public ReadOnlySpan<BodyPainter.Cloth> Of(FigureRenderer figure, int coarseness)
    {
        Tailor.Clothes worn = Tailor.Clothes.Of(figure);
        if (coarseness < Common)
        {
            Task<BodyPainter.Cloth[]> sewn = fine[coarseness].TryGet(worn, out Task<BodyPainter.Cloth[]>? known) ? known : Begin(worn, coarseness);
            // Until they are ready, he wears clothes of half the size. If there are none either, the camera has just cut to him, and waiting a moment
            // is fine.
            if (coarseness == 0 && !sewn.IsCompleted && fine[1].TryGet(worn, out known) && known.IsCompleted) sewn = known;
            if (coarseness == 0 || sewn.IsCompleted) return sewn.GetAwaiter().GetResult();
        }
        if (!common.TryGet(worn, out BodyPainter.Cloth[]? all))
            common.Add(worn, all = InAllSizes(Tailor.Measure(textures, worn, Common, isDistant, folds: 0)(), Common));
        return all.AsSpan(Math.Max(coarseness - Common, 0));
    }

    private Task<BodyPainter.Cloth[]> Begin(Tailor.Clothes worn, int coarseness)
    {
        Func<BodyPainter.Cloth> work = Tailor.Measure(textures, worn, coarseness, isDistant, folds: coarseness == 0 ? 0.6f : 1);
        return fine[coarseness].Add(worn, Task.Run(() => InAllSizes(work(), coarseness)));
    }

    private static BodyPainter.Cloth[] InAllSizes(BodyPainter.Cloth cloth, int halved)
    {
        var all = new BodyPainter.Cloth[FigureShader.Coarsest + 1 - halved];
        all[0] = cloth;
        for (int i = 1; i < all.Length; i++) all[i] = Halve(all[i - 1]);
        return all;
    }

    private static BodyPainter.Cloth Halve(BodyPainter.Cloth finer)
    {
        var half = new BodyPainter.Cloth(finer.Wide / 2);
        for (int y = 0; y < half.High; y++)
            for (int x = 0; x < half.Wide; x++)
            {
                int from = 2 * y * finer.Wide + 2 * x, above = from + finer.Wide;
                (uint a, uint b, uint c, uint d) = (finer.Points[from], finer.Points[from + 1], finer.Points[above], finer.Points[above + 1]);
                // Red and blue together, then green and alpha.
                const uint Two = 0x00FF_00FF, Half = 0x0002_0002;
                uint one = (a & Two) + (b & Two) + (c & Two) + (d & Two) + Half >> 2 & Two;
                uint other = (a >> 8 & Two) + (b >> 8 & Two) + (c >> 8 & Two) + (d >> 8 & Two) + Half >> 2 & Two;
                half.Points[y * half.Wide + x] = one | other << 8;
            }
        return half;
    }

    public void NextFrame()
    {
        foreach (SceneCache<Tailor.Clothes, Task<BodyPainter.Cloth[]>> size in fine) size.NextFrame(MostFine);
    }

    public void NextScene()
    {
        common.NextScene();
        foreach (SceneCache<Tailor.Clothes, Task<BodyPainter.Cloth[]>> size in fine) size.Clear();
    }
}
