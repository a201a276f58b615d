using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Marks each pixel with the number of its object, so that something can be drawn only on objects behind another one. The window library lacks these
/// calls.
/// </summary>
internal static partial class Stencil
{
    // Constants of OpenGL.
    private const int Test = 0xB90, Marks = 0x400, Keep = 0x1E00, Replace = 0x1E01;
    private const int Less = 0x201, Always = 0x207;
    private const uint AllBits = 0xFF;

    static Stencil() => NativeLibrary.SetDllImportResolver(typeof(Stencil).Assembly, static (name, _, _) => name != "opengl" ? 0
        : NativeLibrary.Load(OperatingSystem.IsWindows() ? "opengl32.dll"
            : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1"));

    /// <summary>Removes all marks.</summary>
    public static void Clear() => Clear(Marks);

    /// <summary>Everything drawn from now on gets this number. Closer objects have smaller ones.</summary>
    public static void Mark(int number)
    {
        Enable(Test);
        Choose(Always, number, AllBits);
        Do(Keep, Keep, Replace);
    }

    /// <summary>From now on, only draws on pixels with larger numbers, and only once on each.</summary>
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
