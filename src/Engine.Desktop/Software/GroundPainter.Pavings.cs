/*
 * Paints tiled mats and their frames over the ground, one window row at a time. AddPlates and
 * AddFrame both add to one list, so its order decides what covers what, and each entry keeps the
 * rows it may touch. PaintPavings skips entries outside the row, then gives a frame's four sides
 * to PaintLine and tiles to PaintPlates. Those rows depend on the view at the time of adding, and
 * LearnPlate must have filled the textures before tiles are painted.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Mats made of tiles. Like grass, they are read along straight lines with even steps.</summary>
internal sealed unsafe partial class GroundPainter
{
    /// <summary>Positions on a mat are in tiles. These bits are the fractions.</summary>
    private const int PlateBits = 24;

    /// <param name="Across">Converts a position on the map to tiles from the mat's corner.</param>
    /// <param name="One">Blue, green, red and opacity, up to 255.</param>
    /// <param name="Lines">Drawn instead, if it is a frame.</param>
    private readonly record struct Mat(Matrix3x2 Across, Vector2 Plates, Vector4 One, Vector4 Other, Line[]? Lines, int FromRow, int ToRow);

    /// <summary>
    /// Indexed by halvings across, then along, because a tile seen at a low angle shrinks more in
    /// one direction.
    /// </summary>
    private readonly byte[,][] plates = new byte[Levels, Levels][];
    /// <summary>Upper mats come later.</summary>
    private readonly List<Mat> pavings = [];

    /// <summary>Sets the texture of a tile.</summary>
    public void LearnPlate(ReadOnlySpan<byte> grain) => Halve(grain, plates);

    /// <param name="place">From the mat to the map. The mat's corners are at -1 and 1.</param>
    public void AddPlates(in Matrix3x2 place, Vector2 count, Vector4 one, Vector4 other)
    {
        (int first, int last) = RowsOf(Vector2.Transform(new(-1, -1), place),
            Vector2.Transform(new(1, -1), place), Vector2.Transform(new(-1, 1), place), Vector2.Transform(Vector2.One, place));
        // A mat squashed to a line has no inverse and is left out.
        if (first > last || !Matrix3x2.Invert(place, out Matrix3x2 back)) return;
        // The inverse gives -1 to 1, the shift 0 to 2, and half the count stretches that to tiles:
        // of 6 tiles, the middle goes from 0 to 1 to 3.
        pavings.Add(new Mat(back * Matrix3x2.CreateTranslation(1, 1) * Matrix3x2.CreateScale(count / 2), count, one, other, null, first, last));
    }

    /// <summary>A frame, measured inwards from the edge.</summary>
    public void AddFrame(in Matrix3x2 place, float wide, Vector4 colour)
    {
        Vector2 middle = place.Translation, x = Vector2.TransformNormal(Vector2.UnitX, place), z = Vector2.TransformNormal(Vector2.UnitY, place);
        Vector2 alongX = Vector2.Normalize(x), alongZ = Vector2.Normalize(z);
        // The last two sides start one width later and end one earlier, so that no corner is
        // blended twice. With a half side of 5 and a width of 1, they are 8 long instead of 10.
        Line[] sides = [Side(-x - z, alongX, alongZ, x.Length(), 0), Side(z - x, alongX, -alongZ, x.Length(), 0),
            Side(-x - z, alongZ, alongX, z.Length(), wide), Side(x - z, alongZ, -alongX, z.Length(), wide)];
        (int first, int last) = RowsOf(middle - x - z, middle + x - z, middle - x + z, middle + x + z);
        if (first <= last) pavings.Add(new Mat(default, default, default, default, sides, first, last));

        Line Side(Vector2 corner, Vector2 along, Vector2 inwards, float half, float later) =>
            new(middle + corner + inwards * (wide / 2) + along * later, along, 2 * (half - later), wide / 2, colour);
    }

    private void PaintPavings(uint* row, int y, int first, int end, in Walk walk, Vector2 toNextRow)
    {
        foreach (ref readonly Mat one in CollectionsMarshal.AsSpan(pavings))
        {
            if (y < one.FromRow || y > one.ToRow) continue;
            if (one.Lines == null) PaintPlates(row, first, end, walk, toNextRow, one);
            else foreach (Line side in one.Lines) PaintLine(row, first, end, walk, toNextRow, side);
        }
    }

    /// <remarks>PERF: eight pixels at a time.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintPlates(uint* row, int first, int end, in Walk walk, Vector2 toNextRow, in Mat mat)
    {
        const float Whole = 1 << PlateBits;
        Vector2 from = Vector2.Transform(walk.From, mat.Across), step = Vector2.TransformNormal(walk.Step, mat.Across);
        // the frame has soft edges
        Vector2 pixel = Vector2.Max(Vector2.Abs(step), Vector2.Abs(Vector2.TransformNormal(toNextRow, mat.Across))), under = pixel / 2;
        (float left, float right) = (first, end);
        // Tiles reach half a pixel beyond the mat, so that no ground shows through the frame's
        // soft edge.
        Cut(ref left, ref right, from.X, step.X, -under.X, mat.Plates.X + under.X);
        Cut(ref left, ref right, from.Y, step.Y, -under.Y, mat.Plates.Y + under.Y);
        if (left >= right) return;
        int start = (int)MathF.Ceiling(left), last = Math.Min(end, (int)MathF.Ceiling(right));

        const float Smooth = 1.4f;
        Vector2 covered = pixel * (GrainSize * Smooth);
        int halvedX = Level(covered.X), halvedZ = Level(covered.Y);
        // Shifting by cutX leaves the column. Shifting by cutRow leaves the row already multiplied
        // by the texels per row, which saves a multiplication. Each halving across makes cutX one
        // larger and rows half as long.
        int cutX = PlateBits - GrainBits + halvedX, cutZ = PlateBits - GrainBits + halvedZ, cutRow = cutZ - (GrainBits - halvedX);
        // Drops the tile number, so that the texture repeats, and the bits below one texel, which
        // would otherwise spill from the row into the column.
        Vector256<uint> partX = Vector256.Create((1u << PlateBits) - (1u << cutX)), partZ = Vector256.Create((1u << PlateBits) - (1u << cutZ));
        Vector256<uint> number = Vector256.Create(0u, 1, 2, 3, 4, 5, 6, 7);
        (uint stepX, uint stepZ) = ((uint)(int)(step.X * Whole), (uint)(int)(step.Y * Whole));
        from += step * start;
        // Going through long lets negative positions wrap: -0.25 becomes an odd tile with fraction
        // 0.75, so steps across zero stay even.
        Vector256<uint> x = Vector256.Create((uint)(long)(from.X * Whole)) + number * stepX,
            z = Vector256.Create((uint)(long)(from.Y * Whole)) + number * stepZ;
        Vector256<byte> forAll = ForAllColours;
        Vector256<uint> one = Vector256.Create(Covering(mat.One)), other = Vector256.Create(Covering(mat.Other));
        // What remains of the ground, as a share of 65536: opacity 255 gives 0, opacity 0 gives
        // 65535.
        Vector256<ushort> rest = Vector256.Create((ushort)((255 - mat.One.W) * 257));
        fixed (byte* plate = plates[halvedX, halvedZ])
            for (int i = start; i < last; i += 8)
            {
                Vector256<uint> at = ((z & partZ) >>> cutRow) + ((x & partX) >>> cutX);
                // Each read takes four bytes at a byte offset, of which only the first is the
                // texel; the last texel therefore needs three more behind it.
                Vector256<byte> tones = Avx2.Shuffle((Avx2.GatherVector256((uint*)plate, at.AsInt32(), 1) & Vector256.Create(255u)).AsByte(), forAll);
                Vector256<uint> isOther = Vector256<uint>.Zero - (x >>> PlateBits & Vector256<uint>.One);
                Vector256<byte> colour = Vector256.ConditionalSelect(isOther, other, one).AsByte();
                Vector256<uint> ground = Vector256.Load(row + i);
                // Unpacking and packing both work within halves of 128 bits, so the pixels return
                // to their order.
                Vector256<ushort> low = Mix(Avx2.UnpackLow(default, ground.AsByte()),
                    Avx2.UnpackLow(default, colour), Avx2.UnpackLow(default, tones), rest);
                Vector256<ushort> high = Mix(Avx2.UnpackHigh(default, ground.AsByte()),
                    Avx2.UnpackHigh(default, colour), Avx2.UnpackHigh(default, tones), rest);
                Vector256<uint> result = Avx2.PackUnsignedSaturate(low.AsInt16(), high.AsInt16()).AsUInt32();
                Vector256<uint> inside = Vector256.LessThan(number.AsInt32(), Vector256.Create(last - i)).AsUInt32();
                // Up to seven pixels beyond the last are written back as they were read, so the
                // row's memory must extend that far.
                Vector256.ConditionalSelect(inside, result, ground).Store(row + i);
                (x, z) = (x + Vector256.Create(stepX * 8), z + Vector256.Create(stepZ * 8));
            }

        static uint Covering(Vector4 colour)
        {
            // Multiplied by opacity beforehand, so that colour and remaining ground together can't
            // overflow 16 bits in Mix.
            Vector4 c = colour * (colour.W / 255);
            return (uint)(c.X + 0.5f) | (uint)(c.Y + 0.5f) << 8 | (uint)(c.Z + 0.5f) << 16;
        }

        // All values are scaled by 256.
        static Vector256<ushort> Mix(Vector256<byte> ground, Vector256<byte> colour, Vector256<byte> tone, Vector256<ushort> rest) =>
            (Avx2.MultiplyHigh(ground.AsUInt16(), rest) + Avx2.MultiplyHigh(colour.AsUInt16(), tone.AsUInt16())) >>> 8;
    }
}
