using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// Paints the ground without a graphics card. If the camera is upright, all ground in a row of the window has the same depth. So each row is a
/// straight line with even steps across two textures: the repeating grain, and a map with the ground's darkest and lightest colours.
/// </summary>
/// <remarks>PERF: a shader would divide for each pixel, and takes three times as long for coarser grass.</remarks>
internal sealed unsafe partial class GroundPainter
{
    /// <summary>Positions on the ground are in units of the grain texture: these bits are whole units, the others fractions.</summary>
    private const int WholeBits = 4, PartBits = 32 - WholeBits;
    /// <summary>Pixels per grain texture, in the map and in the texture itself, as powers of two.</summary>
    private const int MapBits = 6, GrainBits = 10;

    /// <summary>Maximum length and width of the ground, in grain textures.</summary>
    public const int Farthest = 1 << WholeBits;
    /// <summary>Pixels along each side.</summary>
    public const int MapSize = Farthest << MapBits, GrainSize = 1 << GrainBits;
    private const int MapCut = PartBits - MapBits, Levels = 8;
    private const int Together = 16;

    /// <summary>
    /// Versions of the grain, halved several times along x and z independently. At a low angle, ground only gets coarser along the view direction.
    /// </summary>
    private readonly byte[,][] grains = new byte[Levels, Levels][];
    /// <summary>
    /// Blue, green and red of the darkest grain, followed by the difference to the lightest. The highest bits say whether all neighbours are alike,
    /// or one is very different.
    /// </summary>
    private readonly ulong[] map = new ulong[MapSize * MapSize];
    private const ulong Even = 1ul << 63, Harsh = 1ul << 62;

    public static bool IsPossible => Avx2.IsSupported;

    /// <summary>The part of the map that contains ground, in grain textures.</summary>
    public (Vector2 From, Vector2 To) Extent { get; set; }
    /// <summary>Reflected light as blue, green and red up to 255, from a low angle to straight above, where there is none.</summary>
    public Vector3[] Gleams { get; } = new Vector3[6];
    /// <summary>Additional reflected light when the camera faces a lamp.</summary>
    public Vector3[] Glares { get; } = new Vector3[6];
    /// <summary>Strength of that light by the camera's direction, from 0 to 1: a full circle, starting at +x towards +z.</summary>
    public float[] Glaring { get; } = new float[96];
    /// <summary>
    /// The same for this frame, for eight pixels each, up to 65535. It is equal in all rows, because their directions hardly differ.
    /// </summary>
    private Vector256<ushort>[] glaring = [];

    /// <param name="grain">Brightness of each pixel.</param>
    public void Learn(ReadOnlySpan<byte> grain) => Halve(grain, grains);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // matches wait for this
    private static void Halve(ReadOnlySpan<byte> grain, byte[,][] grains)
    {
        for (int x = 0; x < Levels; x++)
            for (int z = 0; z < Levels; z++)
            {
                int wide = GrainSize >> x, high = GrainSize >> z;
                byte[] own = grains[x, z] = new byte[wide * high + Together]; // this many bytes are read at once
                if (x + z == 0)
                {
                    grain.CopyTo(own);
                    continue;
                }
                // The two matching pixels of the finer version, side by side or one above the other.
                byte[] finer = z > 0 ? grains[x, z - 1] : grains[x - 1, z];
                (int next, int step, int row) = z > 0 ? (wide, 1, 2 * wide) : (1, 2, 2 * wide);
                for (int y = 0; y < high; y++)
                    for (int i = 0, at = y * row; i < wide; i++, at += step) own[y * wide + i] = (byte)((finer[at] + finer[at + next] + 1) / 2);
            }
    }

    /// <summary>Sets the whole map, in the window's colour format.</summary>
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
            // Ignores the highest bits, which may already have been changed.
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

    /// <summary>Position and direction of an upright camera, in grain textures from the map's corner.</summary>
    /// <param name="Up">From the centre of the window to its upper edge, if <paramref name="Forward"/> has length 1.</param>
    /// <param name="Right">The same for its right edge.</param>
    public readonly record struct View(Vector3 Eye, Vector3 Forward, Vector3 Up, Vector3 Right);

    /// <summary>The ground below a row's first pixel, the step to the next pixel, and the sine of the downward angle.</summary>
    private readonly record struct Walk(Vector2 From, Vector2 Step, float Steep);

    private View view;
    /// <summary>Size of the window.</summary>
    private int width, height;

    /// <summary>Starts a frame with only the lines on the ground.</summary>
    /// <returns>The top row with ground in it. All rows below count as ground. If there is none, the number of rows.</returns>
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

    /// <param name="pixels">These rows and columns, and sixteen more pixels.</param>
    /// <param name="beyond">The colour beyond the ground.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // needed from the first frame on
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

    /// <summary>The pixels of a row that show ground.</summary>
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
        const int Soon = 6; // PERF: the map is large, so it is requested from memory in advance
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
                    // Each blade takes the colour of a random place nearby, so that colours blend like grass.
                    Vector256<uint> chance = at * 0x9E3779B1u;
                    chance = (chance ^ chance >>> 15) * 0x85EBCA6Bu;
                    Vector256<uint> asideX = chance >>> (32 - MapCut), asideZ = (chance << 11) >>> (32 - MapCut);
                    (dark, more) = Fetch(ground, hereX + asideX, hereZ + asideZ);
                    if (((here | there) & Harsh) != 0)
                    {
                        // Single blades would stand out, such as green ones in snow, so half of each colour comes from the opposite place.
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

        // PERF: loads both halves of a place at once, and sorts them afterwards.
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        static (Vector256<byte> Dark, Vector256<byte> More) Fetch(ulong* ground, Vector256<uint> x, Vector256<uint> z)
        {
            Vector256<uint> at = ((z & Vector256.Create(~0u << MapCut)) >>> (MapCut - WholeBits - MapBits)) + (x >>> MapCut);
            Vector256<int> pairs = Avx2.Permute4x64(at.AsUInt64(), 0b11_01_10_00).AsInt32();
            Vector256<float> some = Avx2.GatherVector256(ground, pairs.GetLower(), sizeof(ulong)).AsSingle(),
                others = Avx2.GatherVector256(ground, pairs.GetUpper(), sizeof(ulong)).AsSingle();
            return (Avx.Shuffle(some, others, 0b10_00_10_00).AsByte(), Avx.Shuffle(some, others, 0b11_01_11_01).AsByte());
        }

        // All values are scaled by 256.
        static Vector256<ushort> Mix(Vector256<byte> dark, Vector256<byte> more, Vector256<byte> blades, Vector256<ushort> gleam) =>
            Avx2.AddSaturate(Avx2.AddSaturate(dark.AsUInt16(), gleam >>> 1),
                Avx2.MultiplyHigh(Avx2.AddSaturate(more.AsUInt16(), gleam), blades.AsUInt16())) >>> 8;
    }

    /// <summary>For eight pixels: their positions, and the step to the next eight.</summary>
    private static (Vector256<uint> First, Vector256<uint> Next) Places(float from, float step)
    {
        const float Whole = 1u << PartBits;
        uint by = (uint)(int)(step * Whole);
        return (Vector256.Create((uint)(long)(from * Whole)) + Vector256.Create(0u, 1, 2, 3, 4, 5, 6, 7) * by, Vector256.Create(by * 8));
    }

    // ---------------------------------------------------------------- from nearby blades stand

    /// <summary>Height of the lightest grain, in grain textures.</summary>
    public float Tall { get; set; }

    private const int MostSlices = 7;
    /// <summary>The grain of a row with upright blades, eight pixels each.</summary>
    private Vector256<byte>[] standing = [];

    /// <summary>Grass is divided into horizontal slices: one for every two pixels of its height.</summary>
    private int SlicesOf(in Walk walk, Vector2 toNextRow, Vector3 eye)
    {
        const float Thick = 2;
        Vector2 towardsEye = new Vector2(eye.X, eye.Z) - walk.From;
        float along = MathF.Abs(Vector2.Dot(towardsEye, new(-walk.Step.Y, walk.Step.X))) / walk.Step.Length();
        float row = MathF.Abs(Vector2.Dot(toNextRow, new(-walk.Step.Y, walk.Step.X))) / walk.Step.Length();
        return Math.Clamp((int)(along * Tall / eye.Y / row / Thick), 1, MostSlices);
    }

    /// <summary>
    /// From top to bottom, the line of sight meets each slice of grass closer to the camera, and ends at the first blade that is high enough.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Stand(int count, in Walk walk, Vector3 eye, int slices, int halvedX, int halvedZ)
    {
        int cutX = PartBits - GrainBits + halvedX, cutZ = PartBits - GrainBits + halvedZ, cutRow = cutZ - (GrainBits - halvedX);
        Vector256<uint> partX = Vector256.Create((1u << PartBits) - (1u << cutX)), partZ = Vector256.Create((1u << PartBits) - (1u << cutZ));
        Vector256<byte> forAll = ForAllColours;
        bool isAlong = MathF.Abs(walk.Step.Y) * (GrainSize >> halvedZ) < 0.02f;
        int eights = (count + 7) / 8;
        Vector256<byte> between = Vector256.Create((byte)(48 - 48 / slices)); // if only the tips are visible, they would look too light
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

    /// <summary>Copies the first byte of each pixel to all of its channels.</summary>
    private static Vector256<byte> ForAllColours => Vector256.Create(Vector128.Create((byte)0, 0, 0, 0, 4, 4, 4, 4, 8, 8, 8, 8, 12, 12, 12, 12));

    /// <summary>The grain of eight pixels, copied to all channels.</summary>
    /// <param name="isAlong">The line hardly ever leaves its row of the grain.</param>
    /// <remarks>PERF: then the pixels are next to each other in memory, and are read at once.</remarks>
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

    /// <summary>How often a texture must be halved if adjacent screen pixels are this many of its pixels apart.</summary>
    private static int Level(float points) => Math.Clamp((int)MathF.Round(MathF.Log2(points)), 0, Levels - 1);

    /// <summary>Calculates the reflected lamp light for each column of the window.</summary>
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
