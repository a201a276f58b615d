using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Shadows of bodies. Seen along the light, a body's limbs are strips with round ends, and so are their shadows.</summary>
internal sealed unsafe partial class GroundPainter
{
    /// <summary>From one joint to the next.</summary>
    /// <param name="Share">What a way has of its length, as a product.</param>
    /// <param name="Reach">Farther away it darkens nothing.</param>
    /// <param name="Thick">Square of its radius.</param>
    /// <param name="Sharp">How quickly it fades out at its rim.</param>
    /// <param name="Dark">0..1.</param>
    private readonly record struct Limb(Vector2 From, Vector2 Way, Vector2 Share, float Reach, float Thick, float Sharp, float Dark);

    /// <param name="Across">Converts a position on the map to its distance from the feet, as seen along the light. The last row is the position of
    /// the feet on the map.</param>
    /// <param name="Under">How dark the ground is between the feet.</param>
    private readonly record struct Shadow(Matrix3x2 Across, Vector2 Low, Vector2 High,
        int FirstLimb, int Limbs, float Under, float Steep, int FromRow, int ToRow);

    /// <summary>How much a shadow fades per unit of height of the limb that casts it.</summary>
    private const float ShadowFades = 0.06f;

    private readonly List<Limb> limbs = [];
    private readonly List<Shadow> shadows = [];

    /// <summary>Light that a body blocks.</summary>
    /// <param name="Towards">From the body to the lamp.</param>
    /// <param name="Dark">Darkness of the shadow, from 0 to 1.</param>
    /// <param name="Blur">How much softer its edge is than under a clear sky.</param>
    /// <param name="Fades">How much paler it gets for each unit that a limb is above the ground.</param>
    public readonly record struct Lamp(Vector3 Towards, float Dark, float Blur, float Fades = ShadowFades);

    /// <summary>Where a foot touches the ground, relative to the feet in the world.</summary>
    /// <param name="Dark">From 0 to 1.</param>
    public readonly record struct Sole(Vector3 Heel, Vector3 Toes, float Dark);

    /// <param name="ends">Pairs of joints, relative to the feet in the world.</param>
    /// <param name="radii">One for each pair.</param>
    /// <param name="feet">On the map.</param>
    /// <param name="patch">Size of a grain texture in the world.</param>
    /// <param name="under">How dark the ground is between the feet.</param>
    /// <param name="soles">Where a foot blocks the sky light, in any light.</param>
    public void AddShadow(ReadOnlySpan<Vector3> ends, ReadOnlySpan<float> radii, Vector2 feet, float patch, in Lamp lamp, float under,
        ReadOnlySpan<Sole> soles = default)
    {
        const float Soft = 0.07f, Softer = 0.06f, Wide = 0.22f, Round = 0.24f;
        Vector3 aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, lamp.Towards)), along = Vector3.Cross(lamp.Towards, aside);
        int first = limbs.Count;
        Vector2 low = new(-1.2f), high = new(1.2f);
        for (int i = 0; i < radii.Length; i++)
        {
            (Vector3 a, Vector3 b) = (ends[2 * i], ends[2 * i + 1]);
            float above = MathF.Max(0, (a.Y + b.Y) / 2), clear = Soft + Softer * above, shows = lamp.Dark * (1 - lamp.Fades * above);
            if (shows <= 0) continue;
            Add(a, b, radii[i], MathF.Min(clear * lamp.Blur, MathF.Max(radii[i], clear)), shows);
        }
        foreach (Sole sole in soles)
            if (sole.Dark > 0) Add(sole.Heel, sole.Toes, Wide, Round, sole.Dark);
        var across = new Matrix3x2(aside.X * patch, along.X * patch, aside.Z * patch, along.Z * patch, 0, 0);
        across.Translation = -Vector2.Transform(feet, across);
        if (!Matrix3x2.Invert(across, out Matrix3x2 back)) return;
        (int fromRow, int toRow) = RowsOf(
            Vector2.Transform(low, back), Vector2.Transform(new(high.X, low.Y), back),
            Vector2.Transform(new(low.X, high.Y), back), Vector2.Transform(high, back));
        if (fromRow <= toRow) shadows.Add(new Shadow(across, low, high, first, limbs.Count - first, under, lamp.Towards.Y, fromRow, toRow));

        void Add(Vector3 a, Vector3 b, float radius, float soft, float shows)
        {
            Vector2 from = new(Vector3.Dot(a, aside), Vector3.Dot(a, along)), to = new(Vector3.Dot(b, aside), Vector3.Dot(b, along));
            float reach = MathF.Sqrt(radius * (radius + soft));
            Vector2 way = to - from;
            limbs.Add(new Limb(from, way, way / MathF.Max(way.LengthSquared(), 1e-4f), reach, radius * radius, 1 / (2 * radius * soft), shows));
            (low, high) = (Vector2.Min(low, Vector2.Min(from, to) - new Vector2(reach)),
                Vector2.Max(high, Vector2.Max(from, to) + new Vector2(reach)));
        }
    }

    private void PaintShadows(uint* row, int y, int first, int end, in Walk walk)
    {
        foreach (ref readonly Shadow one in CollectionsMarshal.AsSpan(shadows))
            if (y >= one.FromRow && y <= one.ToRow) PaintShadow(row, first, end, walk, one);
    }

    /// <remarks>PERF: eight pairs of pixels at a time, because neighbours look alike in such soft shadows. Pixels beyond the last one are painted
    /// over later.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintShadow(uint* row, int first, int end, in Walk walk, in Shadow shadow)
    {
        Vector2 from = Vector2.Transform(walk.From, shadow.Across), step = Vector2.TransformNormal(walk.Step, shadow.Across);
        (float left, float right) = (first, end);
        Cut(ref left, ref right, from.X, step.X, shadow.Low.X, shadow.High.X);
        Cut(ref left, ref right, from.Y, step.Y, shadow.Low.Y, shadow.High.Y);
        int last = (int)MathF.Ceiling(right);
        if (left >= right) return;
        Span<Limb> crossed = stackalloc Limb[shadow.Limbs];
        int count = 0;
        Vector2 aside = new Vector2(-step.Y, step.X) / step.Length();
        foreach (ref readonly Limb limb in CollectionsMarshal.AsSpan(limbs).Slice(shadow.FirstLimb, shadow.Limbs))
        {
            float a = Vector2.Dot(limb.From - from, aside), b = a + Vector2.Dot(limb.Way, aside);
            if (MathF.Min(a, b) < limb.Reach && MathF.Max(a, b) > -limb.Reach) crossed[count++] = limb;
        }
        crossed = crossed[..count];
        Vector256<byte> forAll = ForAllColours;
        Vector256<ushort> tone = Vector256.Create(0x0000_0000_1200_0D00ul).AsUInt16(); // the remaining light comes from the sky, so it is bluish
        Vector256<float> one = Vector256<float>.One, half = Vector256.Create(0.5f), number = Vector256.Create(0f, 2, 4, 6, 8, 10, 12, 14);
        for (int i = Math.Max((int)left & ~1, first); i < last; i += 2 * 8)
        {
            Vector2 middle = from + step * (i + 0.5f);
            Vector256<float> x = Vector256.Create(middle.X) + number * step.X, y = Vector256.Create(middle.Y) + number * step.Y;
            Vector256<float> dark = default;
            foreach (ref readonly Limb limb in crossed)
            {
                Vector256<float> px = x - Vector256.Create(limb.From.X), py = y - Vector256.Create(limb.From.Y);
                Vector256<float> share = Vector256.MultiplyAddEstimate(px, Vector256.Create(limb.Share.X), py * limb.Share.Y);
                share = Vector256.Min(Vector256.Max(share, default), one);
                px -= share * limb.Way.X;
                py -= share * limb.Way.Y;
                Vector256<float> inside = (Vector256.Create(limb.Thick) - Vector256.MultiplyAddEstimate(px, px, py * py)) * limb.Sharp + half;
                dark = Vector256.Max(dark, Vector256.Min(inside, one) * limb.Dark);
            }
            Vector256<float> along = y * (1 / shadow.Steep), under = Vector256.Max(one - (x * x + along * along) * 0.75f, default);
            Vector256<float> covers = one - (one - dark) * (one - under * under * shadow.Under);
            Vector256<int> shares = Vector256.ConvertToInt32(covers * 255);
            Darken(row + i, Avx2.Shuffle(Avx2.PermuteVar8x32(shares, Vector256.Create(0, 0, 1, 1, 2, 2, 3, 3)).AsByte(), forAll), tone);
            Darken(row + i + 8, Avx2.Shuffle(Avx2.PermuteVar8x32(shares, Vector256.Create(4, 4, 5, 5, 6, 6, 7, 7)).AsByte(), forAll), tone);
        }

        static void Darken(uint* pixels, Vector256<byte> shares, Vector256<ushort> tone)
        {
            Vector256<byte> ground = Vector256.Load(pixels).AsByte();
            Vector256<ushort> low = Mix(Avx2.UnpackLow(default, ground).AsUInt16(), Avx2.UnpackLow(default, shares).AsUInt16(), tone);
            Vector256<ushort> high = Mix(Avx2.UnpackHigh(default, ground).AsUInt16(), Avx2.UnpackHigh(default, shares).AsUInt16(), tone);
            Avx2.PackUnsignedSaturate(low.AsInt16(), high.AsInt16()).AsUInt32().Store(pixels);
        }

        static Vector256<ushort> Mix(Vector256<ushort> ground, Vector256<ushort> share, Vector256<ushort> tone) =>
            (ground - Avx2.MultiplyHigh(ground, share) + Avx2.MultiplyHigh(tone, share)) >>> 8;
    }
}
