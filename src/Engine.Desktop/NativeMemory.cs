using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Memory that the libraries for drawing and painting took beside the runtime's own.</summary>
internal static partial class NativeMemory
{
    /// <summary>PERF: Linux keeps what large pictures leave behind; over an evening of matches that grows without need.</summary>
    public static void GiveBack()
    {
        // What few small objects hold of it is only set free with them.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = Trim(0);
        }
        catch (EntryPointNotFoundException)
        {
            // Some small systems give it back by themselves.
        }
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);
}
