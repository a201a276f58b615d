using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>What the binding lacks, for machines that paint with the processor: all of them run Linux.</summary>
internal static partial class ProcessorGl
{
    private const int Colour = 0x4000, Depth = 0x100, Stencil = 0x400; // as OpenGL numbers them

    /// <summary>PERF: depth and stencil share one buffer; the depth alone would be cleared number by number.</summary>
    public static void ClearAll() => Clear(Colour | Depth | Stencil);

    /// <summary>
    /// PERF: before the window opens. By itself it paints on all cores, of which most then only wait for each other: four take
    /// an eighth less of the processor for the same frame. What the player has set himself stays.
    /// </summary>
    public static void PaintWithFewThreads() =>
        _ = SetVariable("LP_NUM_THREADS", Math.Min(4, Environment.ProcessorCount).ToString(), overwrite: 0);

    /// <summary>The runtime's own way does not reach the libraries.</summary>
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);

    [LibraryImport("libGL.so.1", EntryPoint = "glClear")]
    private static partial void Clear(int what);
}
