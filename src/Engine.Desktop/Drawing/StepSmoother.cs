using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Blends away the steps along the edges of a finished picture.</summary>
internal sealed class StepSmoother
{
    /// <summary>So far from its rim a picture stays as it is.</summary>
    public const int Reach = 4;
    /// <summary>So many numbers behind the last pixel are read too, whatever they are.</summary>
    public const int Beyond = 4;

    /// <summary>Of 255: a smaller difference between neighbours is no edge. Among bright ones it has to be a quarter of their light: grass has none.</summary>
    private const byte Step = 15;

    private byte[] light = [];

    /// <param name="from">Four bytes a pixel: blue, green, red, alpha.</param>
    /// <param name="to">Gets the picture standing on its head.</param>
    public void Smooth(ReadOnlySpan<uint> from, Span<uint> to, int width, int height)
    {
        FindLight(from[..(width * height)]);
        for (int y = 0; y < height; y++) from.Slice(y * width, width).CopyTo(to[((height - 1 - y) * width)..]);
        for (int y = Reach; y < height - Reach; y++)
            for (int x = Reach; x < width - Reach; x += Vector128<byte>.Count)
                for (uint edges = EdgesFrom(y * width + x, width); edges != 0; edges &= edges - 1)
                {
                    int at = x + BitOperations.TrailingZeroCount(edges);
                    if (at < width - Reach) to[(height - 1 - y) * width + at] = Blend(from, y * width + at, width);
                }
    }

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
        for (; i < pixels.Length; i++) light[i] = (byte)LightOf(pixels[i]);

        static Vector128<uint> Four(ReadOnlySpan<uint> pixels)
        {
            Vector128<uint> p = Vector128.Create(pixels), one = Vector128.Create(0xFFu);
            return ((p & one) * Blue + (p >>> 8 & one) * Green + (p >>> 16 & one) * Red) >>> 8;
        }
    }

    private static uint LightOf(uint pixel) => ((pixel & 0xFF) * Blue + (pixel >> 8 & 0xFF) * Green + (pixel >> 16 & 0xFF) * Red) >> 8;

    /// <summary>As the eye weighs them; 256 together.</summary>
    private const uint Blue = 28, Green = 151, Red = 77;

    /// <summary>A bit for each of the next pixels whose neighbours across its corners differ.</summary>
    private uint EdgesFrom(int i, int width)
    {
        Vector128<byte> a = At(i - width - 1), b = At(i - width + 1), c = At(i + width - 1), d = At(i + width + 1);
        Vector128<byte> low = Vector128.Min(Vector128.Min(a, b), Vector128.Min(c, d)), high = Vector128.Max(Vector128.Max(a, b), Vector128.Max(c, d));
        return Vector128.GreaterThan(high - low, Vector128.Max(high >>> 2, Vector128.Create(Step))).ExtractMostSignificantBits();

        Vector128<byte> At(int place) => Vector128.Create(light, place);
    }

    /// <summary>Along an edge the neighbours on its line are alike: mixes with them, and only there.</summary>
    private uint Blend(ReadOnlySpan<uint> from, int i, int width)
    {
        const float Farthest = 6;
        int a = light[i - width - 1], b = light[i - width + 1], c = light[i + width - 1], d = light[i + width + 1];
        float x = c + d - a - b, y = a + c - b - d, flat = 1 / (MathF.Min(MathF.Abs(x), MathF.Abs(y)) + (a + b + c + d) / 32f + 2);
        (x, y) = (Math.Clamp(x * flat, -Farthest, Farthest), Math.Clamp(y * flat, -Farthest, Farthest));
        Vector256<ushort> near = Both(from, i, width, x * (Parts / 6f), y * (Parts / 6f));
        uint mixed = Join((near >>> 1) + (Both(from, i, width, x * (Parts / 2f), y * (Parts / 2f)) >>> 1));
        uint bright = LightOf(mixed);
        bool isBeyond = bright < Math.Min(Math.Min(a, b), Math.Min(c, d)) | bright > Math.Max(Math.Max(a, b), Math.Max(c, d));
        return isBeyond ? Join(near) : mixed;
    }

    /// <summary>Of a pixel, in both directions: between them nothing is told apart.</summary>
    private const int Parts = 16;

    /// <summary>The mean of what lies a little to one side of a pixel and to the other, in parts of one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<ushort> Both(ReadOnlySpan<uint> from, int i, int width, float x, float y)
    {
        int right = float.ConvertToIntegerNative<int>(x), down = float.ConvertToIntegerNative<int>(y);
        return (Between(from, i, width, right, down) >>> 1) + (Between(from, i, width, -right, -down) >>> 1);
    }

    /// <summary>Four pixels, each 256 times as bright as its share in the mix: <see cref="Join"/> adds them up.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<ushort> Between(ReadOnlySpan<uint> from, int i, int width, int right, int down)
    {
        ref byte first = ref Unsafe.As<uint, byte>(ref Unsafe.Add(ref MemoryMarshal.GetReference(from), i + (down >> 4) * width + (right >> 4)));
        Vector128<byte> pixels = Vector128.Create(Unsafe.ReadUnaligned<ulong>(ref first), Unsafe.ReadUnaligned<ulong>(ref Unsafe.Add(ref first, width * 4))).AsByte();
        return Vector256.WidenLower(pixels.ToVector256Unsafe()) * Shares[(down & 15) * Parts + (right & 15)];
    }

    /// <summary>How much each of four neighbours counts, for all places between them.</summary>
    private static readonly Vector256<ushort>[] Shares = [.. Enumerable.Range(0, Parts * Parts).Select(place =>
    {
        const ulong All = 0x0001_0001_0001_0001; // four colours
        ulong right = (ulong)(place % Parts), left = Parts - right, down = (ulong)(place / Parts), up = Parts - down;
        return Vector256.Create(left * up * All, right * up * All, left * down * All, right * down * All).AsUInt16();
    })];

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Join(Vector256<ushort> colours)
    {
        Vector128<ulong> rows = (colours.GetLower() + colours.GetUpper()).AsUInt64();
        ulong sum = rows[0] + rows[1] >> 8 & 0x00FF_00FF_00FF_00FF;
        sum = (sum | sum >> 8) & 0x0000_FFFF_0000_FFFF;
        return (uint)(sum | sum >> 16);
    }
}
