using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Smooths jagged edges in a finished picture.</summary>
/// <remarks>PERF: most calculations handle several pixels at once, only the blending is done one by one.</remarks>
/// <param name="isCutOut">The picture has a transparent background, so the outline is an edge too. Its first channel is red instead of blue.</param>
internal sealed class StepSmoother(bool isCutOut = false)
{
    /// <summary>Width of the picture's border that stays unchanged.</summary>
    public const int Reach = 4;
    /// <summary>How far it reads beyond the last pixel, whatever is there.</summary>
    public const int Beyond = 4;

    /// <summary>
    /// Neighbours whose brightness differs by a quarter form an edge. The limits (of 255) keep grass from having edges, and strong edges from being
    /// missed.
    /// </summary>
    private readonly byte least = (byte)(isCutOut ? 8 : 15), most = (byte)(isCutOut ? 8 : 255);

    /// <summary>Weights of a pixel's colours and alpha for the eye. Their sum is 256.</summary>
    private readonly uint first = isCutOut ? 39u : 28, second = isCutOut ? 75u : 151, third = isCutOut ? 14u : 77, alpha = isCutOut ? 128u : 0;

    private byte[] light = [];

    /// <param name="from">Four bytes per pixel, alpha last.</param>
    /// <param name="isTurned">The result is upside down.</param>
    public void Smooth(ReadOnlySpan<uint> from, Span<uint> to, int width, int height, bool isTurned = false)
    {
        FindLight(from[..(width * height)]);
        for (int y = 0; y < height; y++) from.Slice(y * width, width).CopyTo(to[(Row(y) * width)..]);
        for (int y = Reach; y < height - Reach; y++)
            for (int x = Reach; x < width - Reach; x += Vector128<byte>.Count)
            {
                uint edges = EdgesFrom(y * width + x, width);
                if (x + Vector128<byte>.Count > width - Reach) edges &= (1u << (width - Reach - x)) - 1;
                for (int first = x; edges != 0; first += Eight, edges >>= Eight)
                    if ((edges & 0xFF) != 0) Blend(from, y * width + first, edges & 0xFF, to[(Row(y) * width + first)..], width);
            }

        int Row(int y) => isTurned ? height - 1 - y : y;
    }

    private const int Eight = 8;

    private void FindLight(ReadOnlySpan<uint> pixels)
    {
        int several = Vector128<byte>.Count;
        if (light.Length < pixels.Length + several) light = new byte[pixels.Length + several];
        int i = 0;
        for (; i + several <= pixels.Length; i += several)
        {
            ReadOnlySpan<uint> next = pixels.Slice(i, several);
            Vector128.Narrow(Vector128.Narrow(Four(next), Four(next[4..])), Vector128.Narrow(Four(next[8..]), Four(next[12..]))).CopyTo(light, i);
        }
        for (; i < pixels.Length; i++) light[i] = (byte)Four([pixels[i], 0, 0, 0])[0];

        Vector128<uint> Four(ReadOnlySpan<uint> pixels)
        {
            Vector128<uint> p = Vector128.Create(pixels), one = Vector128.Create(0xFFu);
            return ((p & one) * first + (p >>> 8 & one) * second + (p >>> 16 & one) * third + (p >>> 24) * alpha) >>> 8;
        }
    }

    /// <summary>A bit for each of the next pixels whose diagonal neighbours differ.</summary>
    private uint EdgesFrom(int i, int width)
    {
        Vector128<byte> a = At(i - width - 1), b = At(i - width + 1), c = At(i + width - 1), d = At(i + width + 1);
        Vector128<byte> low = Vector128.Min(Vector128.Min(a, b), Vector128.Min(c, d)), high = Vector128.Max(Vector128.Max(a, b), Vector128.Max(c, d));
        Vector128<byte> step = Vector128.Max(Vector128.Min(high >>> 2, Vector128.Create(most)), Vector128.Create(least));
        return Vector128.GreaterThan(high - low, step).ExtractMostSignificantBits();

        Vector128<byte> At(int place) => Vector128.Create(light, place);
    }

    /// <summary>Neighbours along an edge are similar, so pixels are only blended in that direction.</summary>
    /// <param name="i">The first of eight pixels.</param>
    /// <param name="which">A bit for each of them.</param>
    private void Blend(ReadOnlySpan<uint> from, int i, uint which, Span<uint> to, int width)
    {
        const float Farthest = 6;
        Vector256<int> a = At(i - width - 1), b = At(i - width + 1), c = At(i + width - 1), d = At(i + width + 1);
        Vector256<int> low = Vector256.Min(Vector256.Min(a, b), Vector256.Min(c, d)), high = Vector256.Max(Vector256.Max(a, b), Vector256.Max(c, d));
        Vector256<float> x = Vector256.ConvertToSingle(c + d - a - b), y = Vector256.ConvertToSingle(a + c - b - d);
        Vector256<float> flat = Vector256<float>.One / (Vector256.MinNative(Vector256.Abs(x), Vector256.Abs(y))
            + Vector256.ConvertToSingle(a + b + c + d) * (1 / 32f) + Vector256.Create(2f));
        Vector256<float> most = Vector256.Create(Farthest);
        x = Vector256.MaxNative(Vector256.MinNative(x * flat, most), -most);
        y = Vector256.MaxNative(Vector256.MinNative(y * flat, most), -most);
        Vector256<int> ahead = Ways(x, y, FourPixels.Parts / 6f, width), back = Ways(x, y, FourPixels.Parts / -6f, width);
        // PERF: close to the pixel, positions between pixels are interpolated. At the far ends, the nearest pixel is enough.
        Vector256<int> ends = Vector256.ConvertToInt32Native(y / 2) * width + Vector256.ConvertToInt32Native(x / 2);
        for (; which != 0; which &= which - 1)
        {
            int k = BitOperations.TrailingZeroCount(which);
            ref uint pixel = ref Unsafe.Add(ref MemoryMarshal.GetReference(from), i + k);
            Vector256<ushort> near = (Look(ref pixel, One(ref ahead, k), width) >>> 1) + (Look(ref pixel, One(ref back, k), width) >>> 1);
            Vector128<ushort> closest = FourPixels.Join(near);
            Vector128<ushort> mixed = (closest + closest + Pixel(ref pixel, One(ref ends, k)) + Pixel(ref pixel, -One(ref ends, k))) >>> 2;
            int darkest = One(ref low, k);
            bool isBeyond = (uint)(LightOf(mixed) - darkest) > (uint)(One(ref high, k) - darkest);
            to[k] = Vector128.Narrow(isBeyond ? closest : mixed, default).AsUInt32().ToScalar();
        }

        Vector256<int> At(int place) =>
            Vector256.WidenLower(Vector256.WidenLower(Vector256.CreateScalarUnsafe(Unsafe.ReadUnaligned<ulong>(ref light[place])).AsByte()))
                .AsInt32();
        static Vector256<ushort> Look(ref uint from, int way, int width) => FourPixels.Look(ref Unsafe.Add(ref from, way >> 8), way & 0xFF, width);
        static Vector128<ushort> Pixel(ref uint from, int away) =>
            Vector128.WidenLower(Vector128.CreateScalar(Unsafe.Add(ref from, away)).AsByte());
        static int One(ref Vector256<int> eight, int k) => Unsafe.Add(ref Unsafe.As<Vector256<int>, int>(ref eight), k);
    }

    /// <summary>
    /// For each of eight pixels, a position nearby: the offset in memory, and in the lowest byte the remaining fraction of a pixel to the right and
    /// down.
    /// </summary>
    private static Vector256<int> Ways(Vector256<float> x, Vector256<float> y, float length, int width)
    {
        Vector256<int> right = Vector256.ConvertToInt32Native(x * length),
            down = Vector256.ConvertToInt32Native(y * length), rest = Vector256.Create(FourPixels.Parts - 1);
        return ((down >> 4) * width + (right >> 4) << 8) | (down & rest) << 4 | right & rest;
    }

    private int LightOf(Vector128<ushort> colours)
    {
        const ulong Sum = 0x0001_0001_0001_0001; // multiplying by this gives the sum in the highest part
        ulong weights = first | (ulong)second << 16 | (ulong)third << 32 | (ulong)alpha << 48;
        return (int)((colours * Vector128.CreateScalarUnsafe(weights).AsUInt16()).AsUInt64().ToScalar() * Sum >> 56);
    }
}
