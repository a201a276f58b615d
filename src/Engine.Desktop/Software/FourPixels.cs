using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Bilinear filtering: the colour between four pixels of a picture.</summary>
internal static class FourPixels
{
    /// <summary>Of a pixel, in both directions: between them nothing is told apart.</summary>
    public const int Parts = 1 << Bits;
    private const int Bits = 4;

    /// <summary>What lies at a place, when the middles of the points lie at halves.</summary>
    /// <param name="last">Of them, one less than a power of two; behind it there are some more.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector128<ushort> Between(ref uint points, float across, float up, int wide, int last)
    {
        const int Rest = Parts - 1;
        int x = (int)(across * Parts) - Parts / 2, y = (int)(up * Parts) - Parts / 2;
        return Join(Look(ref Unsafe.Add(ref points, (y >> Bits) * wide + (x >> Bits) & last), (y & Rest) * Parts + (x & Rest), wide));
    }

    /// <summary>Each 256 times as bright as its share in the mix: <see cref="Join"/> adds them up.</summary>
    /// <param name="first">The upper left one; they are read wherever they lie.</param>
    /// <param name="place">Between them: a number below <see cref="Parts"/> for the way to the right, and so many times the one for the way down.</param>
    /// <param name="width">From one row to the next.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector256<ushort> Look(ref uint first, int place, int width)
    {
        Vector128<ulong> pixels = Vector128.Create(
            Unsafe.ReadUnaligned<ulong>(ref Unsafe.As<uint, byte>(ref first)),
            Unsafe.ReadUnaligned<ulong>(ref Unsafe.As<uint, byte>(ref Unsafe.Add(ref first, width))));
        return Vector256.WidenLower(pixels.AsByte().ToVector256Unsafe()) * Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(Shares), place);
    }

    /// <summary>One pixel, in the lower half.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector128<ushort> Join(Vector256<ushort> colours)
    {
        Vector128<ushort> rows = colours.GetLower() + colours.GetUpper();
        return (rows + Vector128.Shuffle(rows.AsUInt64(), Vector128.Create(1ul, 0)).AsUInt16()) >>> 8;
    }

    /// <summary>How much each of the four counts, for all places between them.</summary>
    private static readonly Vector256<ushort>[] Shares = [.. Enumerable.Range(0, Parts * Parts).Select(place =>
    {
        const ulong All = 0x0001_0001_0001_0001; // four colours
        ulong right = (ulong)(place % Parts), left = Parts - right, down = (ulong)(place / Parts), up = Parts - down;
        return Vector256.Create(left * up * All, right * up * All, left * down * All, right * down * All).AsUInt16();
    })];
}
