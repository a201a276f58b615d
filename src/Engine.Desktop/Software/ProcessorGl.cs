using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Calls of OpenGL that the binding lacks, for machines without a graphics card. These all run Linux.</summary>
internal static partial class ProcessorGl
{
    private const int Colour = 0x4000, Depth = 0x100, Stencil = 0x400; // as OpenGL numbers them

    /// <summary>PERF: depth and stencil share one buffer; the depth alone would be cleared number by number.</summary>
    public static void ClearAll() => Clear(Colour | Depth | Stencil);
    public static void ClearDepth() => Clear(Depth | Stencil);
    public static void ClearColours() => Clear(Colour);

    /// <summary>
    /// PERF: gives a picture the window's own order of colours. What is copied from there is then only moved in memory, if it
    /// may also stand on its head, as it lies in the window; else each piece would be painted.
    /// </summary>
    public static void StoreLikeWindow(uint texture, int width, int height)
    {
        Rlgl.EnableTexture(texture);
        SetPicture(Flat, 0, Rgba, width, height, 0, Bgra, WholePixels, 0);
        Rlgl.DisableTexture();
    }

    /// <summary>Between which depths, from 0 to 1, all is painted from now on.</summary>
    public static void SetDepth(double near, double far) => SetDepthRange(near, far);

    /// <summary>How the window keeps its colours, and how other pictures do. PERF: in any other order each pixel would have to be turned.</summary>
    public const int Bgra = 0x80E1, Rgba = 0x1908;
    private const int Flat = 0xDE1, WholePixels = 0x8367;

    /// <summary>A part of the picture that is open for reading, from the lowest row up.</summary>
    public static void Read(Span<uint> pixels, int x, int y, int width, int height, int order = Bgra) =>
        ReadPixels(x, y, width, height, order, WholePixels, ref MemoryMarshal.GetReference(pixels));

    /// <summary>A whole texture, or one of its smaller versions.</summary>
    public static void ReadLevel(Span<uint> pixels, uint texture, int level)
    {
        Rlgl.EnableTexture(texture);
        GetPicture(Flat, level, Rgba, WholePixels, ref MemoryMarshal.GetReference(pixels));
        Rlgl.DisableTexture();
    }

    /// <summary>Into a part of a texture.</summary>
    public static void Write(ReadOnlySpan<uint> pixels, uint texture, int x, int y, int width, int height, int order = Bgra)
    {
        Rlgl.EnableTexture(texture);
        WritePixels(Flat, 0, x, y, width, height, order, WholePixels, ref MemoryMarshal.GetReference(pixels));
        Rlgl.DisableTexture();
    }

    /// <summary>
    /// Before the window opens: makes the software driver paint on the calling thread. Its own threads sometimes write into memory that was
    /// just freed, which crashes the game after a day of play. A player's own setting stays. PERF: they were no faster, as a frame is read
    /// back several times and has to wait for them.
    /// </summary>
    public static void PaintWithoutThreads() => _ = SetVariable("LP_NUM_THREADS", "0", overwrite: 0);

    /// <summary>The runtime's own way does not reach the libraries.</summary>
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);

    [LibraryImport("libGL.so.1", EntryPoint = "glTexImage2D")]
    private static partial void SetPicture(int kind, int level, int stored, int width, int height, int border, int order, int type, nint pixels);

    [LibraryImport("libGL.so.1", EntryPoint = "glReadPixels")]
    private static partial void ReadPixels(int x, int y, int width, int height, int order, int type, ref uint pixels);

    [LibraryImport("libGL.so.1", EntryPoint = "glGetTexImage")]
    private static partial void GetPicture(int kind, int level, int order, int type, ref uint pixels);

    [LibraryImport("libGL.so.1", EntryPoint = "glTexSubImage2D")]
    private static partial void WritePixels(int kind, int level, int x, int y, int width, int height, int order, int type, ref uint pixels);

    [LibraryImport("libGL.so.1", EntryPoint = "glDepthRange")]
    private static partial void SetDepthRange(double near, double far);

    [LibraryImport("libGL.so.1", EntryPoint = "glClear")]
    private static partial void Clear(int what);
}
