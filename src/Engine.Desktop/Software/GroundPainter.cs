using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// Paints the ground without a graphics card. An upright camera sees all ground in a row of the window at the same depth, so that each row
/// is a straight and even walk over two pictures: the grain, which repeats, and a map of how the ground looks where it is darkest and
/// lightest.
/// </summary>
/// <remarks>PERF: a shader would divide for each pixel, and takes three times as long for coarser grass.</remarks>
internal sealed unsafe partial class GroundPainter
{
    /// <summary>Places on the ground count pictures of grain: these bits whole ones, the others their parts.</summary>
    private const int WholeBits = 4, PartBits = 32 - WholeBits;
    /// <summary>Points to a picture of grain, in the map and in the picture itself, as powers of two.</summary>
    private const int MapBits = 6, GrainBits = 10;

    /// <summary>The ground is at most so many pictures of grain long and wide.</summary>
    public const int Farthest = 1 << WholeBits;
    /// <summary>Points along a side.</summary>
    public const int MapSize = Farthest << MapBits, GrainSize = 1 << GrainBits;
    private const int MapCut = PartBits - MapBits, Levels = 8;
    private const int Together = 16;

    /// <summary>Halved so many times along x, and so many along z: seen flat, ground is only coarse along the view.</summary>
    private readonly byte[,][] grains = new byte[Levels, Levels][];
    /// <summary>
    /// Blue, green and red of the darkest grain, and behind them how much lighter
    /// the lightest is. The highest bits: all around is alike; something around is very different.
    /// </summary>
    private readonly ulong[] map = new ulong[MapSize * MapSize];
    private const ulong Even = 1ul << 63, Harsh = 1ul << 62;

    public static bool IsPossible => Avx2.IsSupported;

    /// <summary>The part of the map that holds ground, in pictures of grain.</summary>
    public (Vector2 From, Vector2 To) Extent { get; set; }
    /// <summary>What the ground mirrors, as blue, green and red up to 255: from seen flat to seen from above, where it is nothing.</summary>
    public Vector3[] Gleams { get; } = new Vector3[6];
    /// <summary>What is added to that when one looks towards a light.</summary>
    public Vector3[] Glares { get; } = new Vector3[6];
    /// <summary>How much of the glare one sees, 0 to 1, by the way one looks: once round, from +x towards +z.</summary>
    public float[] Glaring { get; } = new float[96];
    /// <summary>Of this frame, for eight pixels of a row each, up to 65535: the same in all rows, whose ways hardly differ.</summary>
    private Vector256<ushort>[] glaring = [];

    /// <param name="grain">A byte a point: how light it is.</param>
    public void Learn(ReadOnlySpan<byte> grain) => Halve(grain, grains);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // a match waits for it
    private static void Halve(ReadOnlySpan<byte> grain, byte[,][] grains)
    {
        for (int x = 0; x < Levels; x++)
            for (int z = 0; z < Levels; z++)
            {
                int wide = GrainSize >> x, high = GrainSize >> z;
                byte[] own = grains[x, z] = new byte[wide * high + Together]; // so many bytes are read at once
                if (x + z == 0)
                {
                    grain.CopyTo(own);
                    continue;
                }
                // Its two neighbours in the finer one, side by side or one below the other.
                byte[] finer = z > 0 ? grains[x, z - 1] : grains[x - 1, z];
                (int next, int step, int row) = z > 0 ? (wide, 1, 2 * wide) : (1, 2, 2 * wide);
                for (int y = 0; y < high; y++)
                    for (int i = 0, at = y * row; i < wide; i++, at += step) own[y * wide + i] = (byte)((finer[at] + finer[at + next] + 1) / 2);
            }
    }

    /// <summary>The whole map, as the window keeps its colours.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Learn(ReadOnlySpan<uint> darkest, ReadOnlySpan<uint> lightest)
    {
        const int Around = 1;
        const ulong Colours = 0x00FF_FFFF_00FF_FFFF;
        Vector128<byte> unseen = Vector128.Create((byte)5), harsh = Vector128.Create((byte)32);
        for (int i = 0; i < map.Length; i++)
        {
            uint more = Sse2.SubtractSaturate(Vector128.CreateScalar(lightest[i]).AsByte(), Vector128.CreateScalar(darkest[i]).AsByte())
                .AsUInt32().ToScalar();
            map[i] = (darkest[i] | (ulong)more << 32) & Colours | Even;
        }
        for (int i = 0; i < map.Length - MapSize; i++)
        {
            Vector128<byte> own = Vector128.Create(map[i], map[i]).AsByte(), next = Vector128.Create(map[i + 1], map[i + MapSize]).AsByte();
            // The highest bits, which others may have changed already, are no colour.
            Vector128<byte> differs = (Vector128.Max(own, next) - Vector128.Min(own, next)) & Vector128.Create(Colours).AsByte();
            if (Sse2.SubtractSaturate(differs, unseen) == default) continue;
            ulong how = Sse2.SubtractSaturate(differs, harsh) == default ? 0 : Harsh;
            for (int z = -Around; z <= Around; z++)
                for (int x = -Around; x <= Around; x++)
                {
                    ref ulong near = ref map[Math.Clamp(i + z * MapSize + x, 0, map.Length - 1)];
                    near = near & ~Even | how;
                }
        }
    }

    /// <summary>A boot has broken through to the ground.</summary>
    /// <param name="place">In pictures of grain from the map's corner.</param>
    /// <param name="ground">Blue, green and red.</param>
    public void Press(Vector2 place, uint ground)
    {
        const ulong Quarters = 0x3F_3F3F;
        int at = (int)(place.Y * (1 << MapBits)) * MapSize + (int)(place.X * (1 << MapBits));
        if (at <= MapSize || at >= map.Length - MapSize) return;
        ulong half = 2 * (ground >> 2 & Quarters);
        map[at] = (map[at] >> 2 & Quarters) + half | half << 32; // with some of the light that falls there, and blades
        foreach (int near in (ReadOnlySpan<int>)[-MapSize - 1, -MapSize, -MapSize + 1, -1, 1, MapSize - 1, MapSize, MapSize + 1])
            map[at + near] = map[at + near] & ~Even | Harsh;
    }

    /// <summary>Where an upright camera looks, in pictures of grain from the map's corner.</summary>
    /// <param name="Up">As far as the upper edge of the window is from its middle, when <paramref name="Forward"/> is 1 long.</param>
    /// <param name="Right">The same for its right edge.</param>
    public readonly record struct View(Vector3 Eye, Vector3 Forward, Vector3 Up, Vector3 Right);

    /// <summary>A place under the first pixel of a row, the way to the next pixel, and the sine of the angle in which one looks down.</summary>
    private readonly record struct Walk(Vector2 From, Vector2 Step, float Steep);

    private View view;
    /// <summary>Of the window.</summary>
    private int width, height;

    /// <summary>Begins a frame. Only its lines lie on the ground yet.</summary>
    /// <returns>The uppermost row of the window with ground in it; all below count as ground. As many as there are when there is none.</returns>
    public int Begin(in View from, int across, int down)
    {
        (view, width, height) = (from, across, down);
        seen.Clear();
        pavings.Clear();
        limbs.Clear();
        shadows.Clear();
        LookAround();
        FindLines();
        int y = 0;
        while (y < height && Inside(Row(y)) is (int first, int end) && first >= end) y++;
        return y;
    }

    /// <param name="pixels">Of these rows and columns, and sixteen more.</param>
    /// <param name="beyond">The colour of what lies beyond the ground.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // at once: it begins with the first frame
    public void Paint(Span<uint> pixels, (int From, int To) rows, (int From, int To) columns, uint beyond)
    {
        fixed (uint* start = pixels)
            for (int y = rows.From; y < rows.To; y++)
            {
                Walk walk = Row(y);
                (int first, int end) = Inside(walk);
                (first, end) = (Math.Clamp(first, columns.From, columns.To), Math.Clamp(end, columns.From, columns.To));
                uint* row = start + (y - rows.From) * (columns.To - columns.From) - columns.From;
                if (first < end)
                {
                    Vector2 toNextRow = Row(y + 1).From - walk.From;
                    PaintRow(row + first, first, end - first, walk with { From = walk.From + walk.Step * first }, toNextRow, view.Eye);
                    PaintLines(row, y, first, end, walk, toNextRow);
                    PaintPavings(row, y, first, end, walk, toNextRow);
                    PaintShadows(row, y, first, end, walk);
                }
                new Span<uint>(row + columns.From, first - columns.From).Fill(beyond);
                new Span<uint>(row + end, columns.To - end).Fill(beyond);
            }
    }

    private Walk Row(int y)
    {
        const float Horizon = 0.001f;
        Vector3 way = view.Forward + view.Up * (1 - (2 * y + 1f) / height);
        if (way.Y > -Horizon || view.Eye.Y <= 0) return default;
        float far = -view.Eye.Y / way.Y;
        Vector3 step = view.Right * (2 * far / width), from = view.Eye + way * far - step * ((width - 1) / 2f);
        return new Walk(new Vector2(from.X, from.Z), new Vector2(step.X, step.Z), -way.Y / way.Length());
    }

    /// <summary>The pixels of a row under which there is ground.</summary>
    private (int First, int End) Inside(in Walk walk)
    {
        if (walk.Steep == 0) return default;
        (float first, float end) = (0, width);
        Cut(ref first, ref end, walk.From.X, walk.Step.X, Extent.From.X, Extent.To.X);
        Cut(ref first, ref end, walk.From.Y, walk.Step.Y, Extent.From.Y, Extent.To.Y);
        return first < end ? ((int)MathF.Ceiling(first), (int)MathF.Ceiling(end)) : default;
    }

    /// <remarks>PERF: eight pixels at a time.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintRow(uint* pixels, int firstColumn, int count, in Walk walk, Vector2 toNextRow, Vector3 eye)
    {
        Vector2 covered = Vector2.Max(Vector2.Abs(walk.Step), Vector2.Abs(toNextRow)) * GrainSize;
        int halvedX = Level(covered.X), halvedZ = Level(covered.Y);
        int cutX = PartBits - GrainBits + halvedX, cutZ = PartBits - GrainBits + halvedZ, cutRow = cutZ - (GrainBits - halvedX);
        Vector256<uint> partX = Vector256.Create((1u << PartBits) - (1u << cutX)), partZ = Vector256.Create((1u << PartBits) - (1u << cutZ));

        (Vector256<uint> x, Vector256<uint> nextX) = Places(walk.From.X, walk.Step.X);
        (Vector256<uint> z, Vector256<uint> nextZ) = Places(walk.From.Y, walk.Step.Y);
        Vector256<byte> forAll = ForAllColours;
        int slices = SlicesOf(walk, toNextRow, eye);
        if (slices > 1) Stand(count, walk, eye, slices, halvedX, Math.Min(halvedZ, halvedX + 1));
        Vector256<ushort> flat = GleamAt(Gleams, walk.Steep), glare = GleamAt(Glares, walk.Steep);
        bool isAlong = MathF.Abs(walk.Step.Y) * (GrainSize >> halvedZ) < 0.02f;
        const int Soon = 6; // PERF: the map is large, and what is asked for only when it is needed keeps one waiting
        fixed (byte* grain = grains[halvedX, halvedZ])
        fixed (ulong* ground = map)
        fixed (Vector256<ushort>* towardsLight = &glaring[firstColumn / 8])
        {
            ulong there = ground[PlaceOf(x.ToScalar(), z.ToScalar())];
            for (int i = 0; i < count; i += 8)
            {
                Vector256<uint> at = ((z & partZ) >>> cutRow) + ((x & partX) >>> cutX);
                Vector256<byte> blades = slices > 1 ? standing[i / 8] : BladesAt(grain, at, isAlong, forAll);
                Vector256<ushort> gleam = flat + Avx2.MultiplyHigh(glare, towardsLight[i / 8]);
                (Vector256<uint> hereX, Vector256<uint> hereZ, ulong here) = (x, z, there);
                (x, z) = (x + nextX, z + nextZ);
                there = ground[PlaceOf(x.ToScalar(), z.ToScalar())];
                Sse.Prefetch0(ground + PlaceOf(x.ToScalar() + Soon * nextX.ToScalar(), z.ToScalar() + Soon * nextZ.ToScalar()));
                Vector256<byte> dark, more;
                if ((here & there & Even) != 0) (dark, more) = (Vector256.Create((uint)here).AsByte(), Vector256.Create((uint)(here >> 32)).AsByte());
                else
                {
                    // Each blade has the colour of some place close by: so colours run into each other like grass.
                    Vector256<uint> chance = at * 0x9E3779B1u;
                    chance = (chance ^ chance >>> 15) * 0x85EBCA6Bu;
                    Vector256<uint> asideX = chance >>> (32 - MapCut), asideZ = (chance << 11) >>> (32 - MapCut);
                    (dark, more) = Fetch(ground, hereX + asideX, hereZ + asideZ);
                    if (((here | there) & Harsh) != 0)
                    {
                        // Single blades would stand out, such as green ones in snow: half of each colour comes from the place opposite.
                        Vector256<uint> all = Vector256.Create((1u << MapCut) - 1);
                        (Vector256<byte> otherDark, Vector256<byte> otherMore) = Fetch(ground, hereX + (all - asideX), hereZ + (all - asideZ));
                        (dark, more) = (Avx2.Average(dark, otherDark), Avx2.Average(more, otherMore));
                    }
                }
                Vector256<ushort> low = Mix(Avx2.UnpackLow(default, dark), Avx2.UnpackLow(default, more), Avx2.UnpackLow(default, blades), gleam);
                Vector256<ushort> high = Mix(Avx2.UnpackHigh(default, dark), Avx2.UnpackHigh(default, more), Avx2.UnpackHigh(default, blades), gleam);
                Avx2.PackUnsignedSaturate(low.AsInt16(), high.AsInt16()).AsUInt32().Store(pixels + i);
            }
        }

        static uint PlaceOf(uint x, uint z) => (z >> MapCut << (WholeBits + MapBits)) + (x >> MapCut);

        // PERF: both halves of a place are fetched at once, and sorted afterwards.
        static (Vector256<byte> Dark, Vector256<byte> More) Fetch(ulong* ground, Vector256<uint> x, Vector256<uint> z)
        {
            Vector256<uint> at = ((z & Vector256.Create(~0u << MapCut)) >>> (MapCut - WholeBits - MapBits)) + (x >>> MapCut);
            Vector256<int> pairs = Avx2.Permute4x64(at.AsUInt64(), 0b11_01_10_00).AsInt32();
            Vector256<float> some = Avx2.GatherVector256(ground, pairs.GetLower(), sizeof(ulong)).AsSingle(),
                others = Avx2.GatherVector256(ground, pairs.GetUpper(), sizeof(ulong)).AsSingle();
            return (Avx.Shuffle(some, others, 0b10_00_10_00).AsByte(), Avx.Shuffle(some, others, 0b11_01_11_01).AsByte());
        }

        // All are 256 times as large as a byte.
        static Vector256<ushort> Mix(Vector256<byte> dark, Vector256<byte> more, Vector256<byte> blades, Vector256<ushort> gleam) =>
            Avx2.AddSaturate(Avx2.AddSaturate(dark.AsUInt16(), gleam >>> 1),
                Avx2.MultiplyHigh(Avx2.AddSaturate(more.AsUInt16(), gleam), blades.AsUInt16())) >>> 8;
    }

    /// <summary>Of eight pixels, and the way to the next eight.</summary>
    private static (Vector256<uint> First, Vector256<uint> Next) Places(float from, float step)
    {
        const float Whole = 1u << PartBits;
        uint by = (uint)(int)(step * Whole);
        return (Vector256.Create((uint)(long)(from * Whole)) + Vector256.Create(0u, 1, 2, 3, 4, 5, 6, 7) * by, Vector256.Create(by * 8));
    }

    // ---------------------------------------------------------------- from nearby blades stand

    /// <summary>How high the lightest grain stands, in pictures of it.</summary>
    public float Tall { get; set; }

    private const int MostSlices = 7;
    /// <summary>The grain of a row, eight pixels each, with its blades upright.</summary>
    private Vector256<byte>[] standing = [];

    /// <summary>Grass is cut into slices that lie above each other: as many as its height has pairs of pixels.</summary>
    private int SlicesOf(in Walk walk, Vector2 toNextRow, Vector3 eye)
    {
        const float Thick = 2;
        Vector2 towardsEye = new Vector2(eye.X, eye.Z) - walk.From;
        float along = MathF.Abs(Vector2.Dot(towardsEye, new(-walk.Step.Y, walk.Step.X))) / walk.Step.Length();
        float row = MathF.Abs(Vector2.Dot(toNextRow, new(-walk.Step.Y, walk.Step.X))) / walk.Step.Length();
        return Math.Clamp((int)(along * Tall / eye.Y / row / Thick), 1, MostSlices);
    }

    /// <summary>On its way down a look meets each slice of the grass a little nearer, and ends at the first blade that reaches up to it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Stand(int count, in Walk walk, Vector3 eye, int slices, int halvedX, int halvedZ)
    {
        int cutX = PartBits - GrainBits + halvedX, cutZ = PartBits - GrainBits + halvedZ, cutRow = cutZ - (GrainBits - halvedX);
        Vector256<uint> partX = Vector256.Create((1u << PartBits) - (1u << cutX)), partZ = Vector256.Create((1u << PartBits) - (1u << cutZ));
        Vector256<byte> forAll = ForAllColours;
        bool isAlong = MathF.Abs(walk.Step.Y) * (GrainSize >> halvedZ) < 0.02f;
        int eights = (count + 7) / 8;
        Vector256<byte> between = Vector256.Create((byte)(48 - 48 / slices)); // whoever sees only tips would see them too light
        if (standing.Length < eights) standing = new Vector256<byte>[eights];
        fixed (byte* grain = grains[halvedX, halvedZ])
        fixed (Vector256<byte>* row = standing)
            for (int slice = 1; slice <= slices; slice++)
            {
                float high = slice / (float)slices, nearer = high * Tall / eye.Y;
                Vector2 from = Vector2.Lerp(walk.From, new(eye.X, eye.Z), nearer), step = walk.Step * (1 - nearer);
                (Vector256<uint> x, Vector256<uint> nextX) = Places(from.X, step.X);
                (Vector256<uint> z, Vector256<uint> nextZ) = Places(from.Y, step.Y);
                Vector256<byte> top = Vector256.Create((byte)(255 * high));
                for (int i = 0; i < eights; i++, x += nextX, z += nextZ)
                {
                    Vector256<uint> at = ((z & partZ) >>> cutRow) + ((x & partX) >>> cutX);
                    Vector256<byte> cut = Vector256.Min(BladesAt(grain, at, isAlong, forAll), top);
                    cut = slice == 1 ? cut : Vector256.Max(row[i], cut);
                    row[i] = slice < slices ? cut : Avx2.SubtractSaturate(cut, between);
                }
            }
    }

    /// <summary>Shuffles the first byte of each pixel to all of its colours.</summary>
    private static Vector256<byte> ForAllColours => Vector256.Create(Vector128.Create((byte)0, 0, 0, 0, 4, 4, 4, 4, 8, 8, 8, 8, 12, 12, 12, 12));

    /// <summary>The grain of eight pixels, the same for all colours of each.</summary>
    /// <param name="isAlong">The walk hardly ever leaves its row of the grain.</param>
    /// <remarks>PERF: then the points lie side by side, and are read at once and not one by one.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<byte> BladesAt(byte* grain, Vector256<uint> at, bool isAlong, Vector256<byte> forAll)
    {
        if (isAlong)
        {
            uint first = Math.Min(at.ToScalar(), at.GetElement(7));
            Vector256<uint> behind = at - Vector256.Create(first);
            if (Avx.TestZ(behind, Vector256.Create(~(Together - 1u))))
                return Avx2.Shuffle(Vector256.Create(Vector128.Load(grain + first)), Avx2.Shuffle(behind.AsByte(), forAll));
        }
        return Avx2.Shuffle(Avx2.GatherVector256((uint*)grain, at.AsInt32(), 1).AsByte(), forAll);
    }

    /// <summary>How often a picture is halved whose neighbouring pixels are so many points apart.</summary>
    private static int Level(float points) => Math.Clamp((int)MathF.Round(MathF.Log2(points)), 0, Levels - 1);

    /// <summary>How much of the glare one sees in each column of the window.</summary>
    private void LookAround()
    {
        if (glaring.Length <= width / 8) glaring = new Vector256<ushort>[width / 8 + 1];
        for (int i = 0; i < glaring.Length; i++)
        {
            Vector3 way = view.Forward + view.Right * (2 * (8 * i + 4f) / width - 1);
            float place = (MathF.Atan2(way.Z, way.X) / MathF.Tau + 1) * Glaring.Length;
            float share = float.Lerp(Glaring[(int)place % Glaring.Length], Glaring[((int)place + 1) % Glaring.Length], place % 1);
            glaring[i] = Vector256.Create((ushort)(share * ushort.MaxValue));
        }
    }

    private static Vector256<ushort> GleamAt(Vector3[] gleams, float steep)
    {
        float place = MathF.Min(steep, 0.999f) * (gleams.Length - 1);
        Vector3 gleam = Vector3.Lerp(gleams[(int)place], gleams[(int)place + 1], place % 1) * 256;
        return Vector256.Create((ulong)gleam.X | (ulong)gleam.Y << 16 | (ulong)gleam.Z << 32).AsUInt16();
    }
}
