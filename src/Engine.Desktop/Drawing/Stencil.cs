using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Marks each pixel with the number of the thing seen there, so that something can be painted only on things behind another one. The
/// window's library lacks these calls.
/// </summary>
internal static partial class Stencil
{
    // As OpenGL numbers them.
    private const int Test = 0xB90, Marks = 0x400, Keep = 0x1E00, Replace = 0x1E01;
    private const int Less = 0x201, Always = 0x207;
    private const uint AllBits = 0xFF;

    static Stencil() => NativeLibrary.SetDllImportResolver(typeof(Stencil).Assembly, static (name, _, _) => name != "opengl" ? 0
        : NativeLibrary.Load(OperatingSystem.IsWindows() ? "opengl32.dll"
            : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1"));

    /// <summary>Nothing is seen anywhere.</summary>
    public static void Clear() => Clear(Marks);

    /// <summary>What is painted from now on bears this number, of which nearer things have the smaller ones.</summary>
    public static void Mark(int number)
    {
        Enable(Test);
        Choose(Always, number, AllBits);
        Do(Keep, Keep, Replace);
    }

    /// <summary>From now on only pixels of things with greater numbers are painted, and each only once.</summary>
    public static void PaintBehind(int number)
    {
        Enable(Test);
        Choose(Less, number, AllBits);
        Do(Keep, Keep, Replace);
    }

    public static void End() => Disable(Test);

    [LibraryImport("opengl", EntryPoint = "glEnable")]
    private static partial void Enable(int what);

    [LibraryImport("opengl", EntryPoint = "glDisable")]
    private static partial void Disable(int what);

    [LibraryImport("opengl", EntryPoint = "glClear")]
    private static partial void Clear(int what);

    [LibraryImport("opengl", EntryPoint = "glStencilFunc")]
    private static partial void Choose(int rule, int number, uint bits);

    [LibraryImport("opengl", EntryPoint = "glStencilOp")]
    private static partial void Do(int whenRefused, int whenHidden, int whenPainted);
}
