using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;
using Raylib_cs;
using static Corvane.Engine.Desktop.Figures.FigureLight;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// Joins everything that a player wears into one picture: kit and print on the left half, skin, hair and boots on the right. Alpha is the strength of
/// the rim light. PERF: without a graphics card, each pixel then needs one texture access instead of three.
/// </summary>
internal static class Tailor
{
    /// <summary>PERF: across this many pixels, light changes linearly.</summary>
    private const int Soft = 8;
    /// <summary>Width of a kit in pixels.</summary>
    private const int Size = 1024;

    public readonly record struct Clothes(Texture? Cloth, Texture? Skin, Texture? Print)
    {
        public static Clothes Of(FigureRenderer figure) => new(figure.Cloth.Texture, figure.Skin.Texture, figure.Print);
    }

    /// <param name="Wide">A power of two, like the height.</param>
    private readonly record struct Picture(uint[] Points, int Wide, int High)
    {
        /// <param name="x">From 0 to 1, like <paramref name="y"/>.</param>
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public Vector128<ushort> At(float x, float y) => FourPixels.Between(ref Points[0], x * Wide, y * High, Wide, Wide * High - 1);
    }

    /// <param name="halved">How often the kit's own size is halved.</param>
    /// <param name="isDistant">For distant or close pictures; see <see cref="FigureLight.Fuller"/>.</param>
    /// <param name="folds">Depth of the folds: 1 for a player half as high as the window, less for smaller ones.</param>
    /// <returns>The function that does the work, on any thread.</returns>
    public static Func<BodyPainter.Cloth> Measure(TextureStore textures, Clothes worn, int halved, bool isDistant, float folds)
    {
        // A print has twice the resolution of the cloth.
        (Picture cloth, Picture skin, Picture print) = (Read(textures, worn.Cloth, halved), Read(textures, worn.Skin, halved - 1), Read(textures, worn.Print, halved + 1));
        return () => Sew(cloth, skin, print, Size >> halved, isDistant ? 1 : 0, folds);
    }

    private static Picture Read(TextureStore textures, Texture? texture, int halved)
    {
        if (texture == null) return new Picture(new uint[4], 1, 1);
        Texture2D from = textures.Get(texture);
        int level = Math.Clamp(halved, 0, from.Mipmaps - 1), wide = from.Width >> level, high = from.Height >> level;
        uint[] points = new uint[wide * high + wide + 2]; // extra pixels for interpolation at the end
        ProcessorGl.ReadLevel(points, from.Id, level);
        points.AsSpan(wide * high).Fill(points[wide * high - 1]);
        return new Picture(points, wide, high);
    }

    private static BodyPainter.Cloth Sew(Picture cloth, Picture skin, Picture print, int size, float small, float folds)
    {
        var sewn = new BodyPainter.Cloth(2 * size);
        Parallel.For(0, size, y => SewRow(sewn.Points.AsSpan(2 * y * size, 2 * size), (y + 0.5f) / size, cloth, skin, small, folds));
        // Where folds are too small to see, names and the shorts' number are unreadable too, and would look like dirt.
        Print(FigurePrint.Back, folds > 0 ? 0 : FigurePrint.NameHigh);
        Print(FigurePrint.Front);
        if (folds > 0) Print(FigurePrint.Shorts);
        DimRims(sewn);
        return sewn;

        void Print(FigurePrint.Patch patch, float below = 0)
        {
            Vector2 from = patch.Cloth * size, to = from + patch.ClothSize * size;
            for (int y = (int)(from.Y + below * size); y < to.Y; y++)
                for (int x = (int)from.X; x < to.X; x++)
                {
                    Vector2 at = (new Vector2(x, y) + new Vector2(0.5f)) / size;
                    Vector2 source = patch.Print + Vector2.Clamp((at - patch.Cloth) / patch.ClothSize, Vector2.Zero, Vector2.One) * patch.PrintSize;
                    Vector128<ushort> ink = print.At(source.X, source.Y);
                    ushort share = ink[3], rest = (ushort)(255 - share);
                    if (share < 2) continue;
                    Vector128<ushort> mixed = (ink * share + cloth.At(at.X, at.Y) * rest) / 255;
                    sewn.Points[2 * y * size + x] = Dye(mixed, small, Folds.Light(at.X, at.Y, folds));
                }
        }
    }

    /// <summary>Bright shirts need no rim light, and on dark shorts and cuffs it would look like another colour.</summary>
    private static void DimRims(BodyPainter.Cloth sewn)
    {
        int size = sewn.High, shirts = size * 2 / 5;
        uint all = 0;
        for (int y = 0; y < shirts; y++)
            foreach (uint point in sewn.Points.AsSpan(2 * y * size, size)) all += point >> 24;
        uint most = all / (uint)(shirts * size);
        for (int y = 0; y < size; y++)
            foreach (ref uint point in sewn.Points.AsSpan(2 * y * size, size))
                point = point & 0xFF_FFFF | Math.Min(point >> 24, most) << 24;
    }

    /// <param name="y">From 0 to 1.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void SewRow(Span<uint> row, float y, in Picture cloth, in Picture skin, float small, float folds)
    {
        int size = row.Length / 2;
        float step = 1f / size, light = 1, next = Folds.Light(0, y, folds), change = 0;
        for (int x = 0; x < size; x++, light += change)
        {
            float across = (x + 0.5f) * step;
            if (x % Soft == 0)
            {
                (light, next) = (next, Folds.Light(across + Soft * step, y, folds));
                change = (next - light) / Soft;
            }
            row[x] = Dye(cloth.At(across, y), small, light);
            row[size + x] = Dye(skin.At(across, y), 0, 1);
        }
    }

    /// <summary>Dark cloth as in <see cref="FigureShader"/>. The alpha is the rim light.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Dye(Vector128<ushort> bytes, float small, float fold)
    {
        Vector128<float> colour = Vector128.ConvertToSingle(Vector128.WidenLower(bytes).AsInt32()) * (1 / 255f);
        (float r, float g, float b) = (colour[0], colour[1], colour[2]);
        float deep = (1 - r) * (1 - g) * (1 - b) * (1 - g), leafy = MathF.Max(g - MathF.Max(r, b), 0) * (1 - g);
        Vector128<float> lifted = colour + Vector128.Create(Lift.R, Lift.G, Lift.B, 0) * deep;
        if (small > 0)
        {
            float grey = Grey.R * r + Grey.G * g + Grey.B * b;
            Vector128<float> fuller = deep
                * (Fuller * (colour - Vector128.Create(grey)) - Vector128.Create(Darker) - DarkerGreen * deep * leafy * colour);
            lifted += fuller * small;
        }
        Vector128<float> seen = (lifted * fold).WithElement(3, MathF.Min(deep + RimOfGreen * leafy, 1) * small) * 255 + Vector128.Create(0.5f);
        Vector128<int> whole = Vector128.ConvertToInt32(Vector128.Clamp(seen, Vector128<float>.Zero, Vector128.Create(255f)));
        return Vector128.Narrow(Vector128.Narrow(whole.AsUInt32(), default), default).AsUInt32().ToScalar();
    }

    /// <summary>Long diagonal folds, visible from close by. Their upper sides are lighter.</summary>
    private static class Folds
    {
        /// <summary>They are soft, so this width is enough.</summary>
        private const int Wide = 256;
        private const float Lightest = 1.15f, Darkest = 0.76f;

        private static readonly Picture Painted = Paint();

        /// <summary>Brightness of the cloth; 1 where it is flat.</summary>
        public static float Light(float x, float y, float depth) =>
            depth == 0 ? 1 : 1 + (Darkest + (Lightest - Darkest) / 255 * Painted.At(x, y)[0] - 1) * depth;

        private static Picture Paint()
        {
            const float near = 0.004f;
            uint[] points = new uint[Wide * Wide + Wide + 2];
            for (int i = 0; i < Wide * Wide; i++)
            {
                float x = (i % Wide + 0.5f) / Wide, y = (i / Wide + 0.5f) / Wide;
                bool isSock = x > 0.63f && y > 0.43f; // socks are tight, and a shirt is loosest around the waist
                float light = 1 + (isSock ? 0.5f : 1.2f + 2.4f * MathF.Min(y, 0.5f)) * (High(x, y + near) - High(x, y - near));
                points[i] = (uint)(Math.Clamp((light - Darkest) / (Lightest - Darkest), 0, 1) * 255);
            }
            return new Picture(points, Wide, Wide);
        }

        private static float High(float x, float y)
        {
            float one = ShaderNoise.HillsAt(x * 6, y * 20 + x * 12), other = ShaderNoise.HillsAt(x * 6 + 40, y * 20 - x * 12);
            return MathF.Max(one * one, other * other);
        }
    }
}
