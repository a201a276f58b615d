using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Bilinear filtering: the colour between four pixels.</summary>
internal static class FourPixels
{
    /// <summary>Subdivisions of a pixel in each direction.</summary>
    public const int Parts = 1 << Bits;
    private const int Bits = 4;

    /// <summary>Interpolates at a position. Pixel centres are at halves.</summary>
    /// <param name="last">Index of the last pixel, one less than a power of two. A few more follow in memory.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector128<ushort> Between(ref uint points, float across, float up, int wide, int last)
    {
        const int Rest = Parts - 1;
        int x = float.ConvertToIntegerNative<int>(across * Parts) - Parts / 2, y = float.ConvertToIntegerNative<int>(up * Parts) - Parts / 2;
        return Join(Look(ref Unsafe.Add(ref points, (y >> Bits) * wide + (x >> Bits) & last), (y & Rest) * Parts + (x & Rest), wide));
    }

    /// <summary>Weights the four pixels, each scaled by 256. <see cref="Join"/> adds them.</summary>
    /// <param name="first">The upper left one, at any memory address.</param>
    /// <param name="place">Position between them: the horizontal part, plus <see cref="Parts"/> times the vertical one.</param>
    /// <param name="width">Distance between two rows.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector256<ushort> Look(ref uint first, int place, int width)
    {
        Vector128<ulong> pixels = Vector128.Create(
            Unsafe.ReadUnaligned<ulong>(ref Unsafe.As<uint, byte>(ref first)),
            Unsafe.ReadUnaligned<ulong>(ref Unsafe.As<uint, byte>(ref Unsafe.Add(ref first, width))));
        return Vector256.WidenLower(pixels.AsByte().ToVector256Unsafe()) * Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(Shares), place);
    }

    /// <summary>The resulting pixel, in the lower half.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector128<ushort> Join(Vector256<ushort> colours)
    {
        Vector128<ushort> rows = colours.GetLower() + colours.GetUpper();
        return (rows + Vector128.Shuffle(rows.AsUInt64(), Vector128.Create(1ul, 0)).AsUInt16()) >>> 8;
    }

    /// <summary>The weights of the four pixels for all positions between them.</summary>
    private static readonly Vector256<ushort>[] Shares = [.. Enumerable.Range(0, Parts * Parts).Select(place =>
    {
        const ulong All = 0x0001_0001_0001_0001; // for all four channels
        ulong right = (ulong)(place % Parts), left = Parts - right, down = (ulong)(place / Parts), up = Parts - down;
        return Vector256.Create(left * up * All, right * up * All, left * down * All, right * down * All).AsUInt16();
    })];
}
