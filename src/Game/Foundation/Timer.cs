using System.Diagnostics;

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
}
