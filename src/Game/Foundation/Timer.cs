using System.Diagnostics;
using System.Globalization;

namespace Corvane.Dravolin.Foundation;

/// <summary>Named stopwatches for measuring how long work takes. Nothing in the game depends on them.</summary>
public static class Timer
{
    private static readonly Dictionary<string, Stopwatch> Timers = [];

    /// <summary>Restarts from zero if it is already running.</summary>
    public static void Start(string name)
    {
        if (!Timers.TryGetValue(name, out Stopwatch? timer)) Timers[name] = timer = new Stopwatch();
        timer.Restart();
    }

    public static void Stop(string name) => Timers[name].Stop();

    public static double StopAndReturnMS(string name)
    {
        Stop(name);
        return Timers[name].Elapsed.TotalMilliseconds;
    }

    /// <summary>For example "2.500s". Leaves out whole minutes.</summary>
    public static string FormatElapsedTime(string name, bool stop = true)
    {
        if (stop) Stop(name);
        TimeSpan passed = Timers[name].Elapsed;
        return string.Create(CultureInfo.InvariantCulture, $"{passed.Seconds}.{passed.Milliseconds:000}s");
    }

    public static void Clear() => Timers.Clear();
}
