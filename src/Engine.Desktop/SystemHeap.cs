using System.Runtime;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Memory that the libraries for drawing and painting take beside the runtime's own.</summary>
internal static partial class SystemHeap
{
    private const int TrimThreshold = -1, MapThreshold = -3; // as malloc.h counts its options

    /// <summary>
    /// Pictures come and go all evening. Linux would soon take them out of one growing heap, whose holes it keeps for ever:
    /// half a gigabyte after an hour. Each in a mapping of its own goes back when it is freed.
    /// </summary>
    public static void KeepPicturesApart() => Ask(() =>
    {
        // PERF: but not the megabyte that such a driver fills every half a second and then gives back: it would be slow to get anew.
        _ = Option(MapThreshold, 1100 << 10);
        // PERF: a driver that paints with the processor takes up to some ten megabytes for each frame and frees them after it. If
        // they went back at once, the system would have to hand out fresh ones for the next frame, which costs more than painting.
        _ = Option(TrimThreshold, 32 << 20);
    });

    /// <summary>PERF: takes a moment, so only between scenes.</summary>
    public static void GiveBack()
    {
        // What few small objects hold of it is only set free with them.
        GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        Ask(() => _ = Trim(0));
    }

    private static void Ask(Action what)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            what();
        }
        catch (EntryPointNotFoundException)
        {
            // Some small systems do all this by themselves.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Option(int which, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);
}
