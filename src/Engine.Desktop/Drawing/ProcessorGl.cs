using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>What the binding lacks, for machines that paint with the processor: all of them run Linux.</summary>
internal static partial class ProcessorGl
{
    private const int Colour = 0x4000, Depth = 0x100, Stencil = 0x400; // as OpenGL numbers them

    /// <summary>PERF: depth and stencil share one buffer; the depth alone would be cleared number by number.</summary>
    public static void ClearAll() => Clear(Colour | Depth | Stencil);

    [LibraryImport("libGL.so.1", EntryPoint = "glClear")]
    private static partial void Clear(int what);
}
