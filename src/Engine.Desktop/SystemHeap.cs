using System.Runtime;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Manages memory that native graphics libraries use outside the runtime.</summary>
internal static partial class SystemHeap
{
    private const int TrimThreshold = -1, MapThreshold = -3; // constants of malloc.h

    /// <summary>
    /// Pictures are loaded and freed all the time. By default, Linux would soon put them into one growing heap and never return its gaps: half a
    /// gigabyte after an hour. With separate mappings, each is returned when freed.
    /// </summary>
    public static void KeepPicturesApart() => Ask(() =>
    {
        // PERF: except the megabyte that a software driver allocates and frees every half second, because getting it again would be slow.
        _ = Option(MapThreshold, 1100 << 10);
        // PERF: a software driver allocates and frees some ten megabytes for each frame. If they were returned at once, getting new ones would take
        // longer than drawing.
        _ = Option(TrimThreshold, 32 << 20);
    });

    /// <summary>PERF: takes a moment, so only call it between scenes.</summary>
    public static void GiveBack()
    {
        // Memory held by small managed objects is only freed together with them.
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
            // Some small systems do all this automatically.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int Option(int which, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);
}
