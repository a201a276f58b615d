using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Software;

/// <summary>OpenGL calls that the binding doesn't have, for machines without a graphics card. They all run Linux.</summary>
internal static partial class ProcessorGl
{
    private const int Colour = 0x4000, Depth = 0x100, Stencil = 0x400; // constants of OpenGL

    /// <summary>PERF: depth and stencil share a buffer. Clearing only the depth would be much slower.</summary>
    public static void ClearAll() => Clear(Colour | Depth | Stencil);
    public static void ClearDepth() => Clear(Depth | Stencil);
    public static void ClearColours() => Clear(Colour);

    /// <summary>
    /// PERF: gives a texture the window's colour format. If it may also be upside down, like the window, copying only moves memory. Otherwise each
    /// copy would be drawn.
    /// </summary>
    public static void StoreLikeWindow(uint texture, int width, int height)
    {
        Rlgl.EnableTexture(texture);
        SetPicture(Flat, 0, Rgba, width, height, 0, Bgra, WholePixels, 0);
        Rlgl.DisableTexture();
    }

    /// <summary>Limits the depth of everything drawn from now on, from 0 to 1.</summary>
    public static void SetDepth(double near, double far) => SetDepthRange(near, far);

    /// <summary>The colour formats of the window and of other textures. PERF: any other format would have to be converted.</summary>
    public const int Bgra = 0x80E1, Rgba = 0x1908;
    private const int Flat = 0xDE1, WholePixels = 0x8367;

    /// <summary>Reads a part of the current picture, from the lowest row up.</summary>
    public static void Read(Span<uint> pixels, int x, int y, int width, int height, int order = Bgra) =>
        ReadPixels(x, y, width, height, order, WholePixels, ref MemoryMarshal.GetReference(pixels));

    /// <summary>Reads a whole texture, or one of its smaller versions.</summary>
    public static void ReadLevel(Span<uint> pixels, uint texture, int level)
    {
        Rlgl.EnableTexture(texture);
        GetPicture(Flat, level, Rgba, WholePixels, ref MemoryMarshal.GetReference(pixels));
        Rlgl.DisableTexture();
    }

    /// <summary>Writes into a part of a texture.</summary>
    public static void Write(ReadOnlySpan<uint> pixels, uint texture, int x, int y, int width, int height, int order = Bgra)
    {
        Rlgl.EnableTexture(texture);
        WritePixels(Flat, 0, x, y, width, height, order, WholePixels, ref MemoryMarshal.GetReference(pixels));
        Rlgl.DisableTexture();
    }

    /// <summary>
    /// Call this before the window opens. It makes the software driver draw on the calling thread. Its own threads sometimes write to freed memory,
    /// which crashes the game after a day of play. A setting made by the user stays. PERF: the threads weren't faster, because each frame reads back
    /// several times and must wait for them.
    /// </summary>
    public static void PaintWithoutThreads() => _ = SetVariable("LP_NUM_THREADS", "0", overwrite: 0);

    /// <summary>The runtime's own method doesn't affect native libraries.</summary>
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
