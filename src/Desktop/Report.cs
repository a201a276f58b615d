using System.Text.Json.Nodes;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Engine.Desktop;

namespace Corvane.Dravolin.Desktop;

/// <summary>What `--report` prints: one line of JSON about the run and what was played.</summary>
internal static class Report
{
    public static string Write(FrameStatistics run, IObserver observer, int errors)
    {
        var report = new JsonObject
        {
            ["simSeconds"] = Math.Round(run.SimSeconds, 2),
            ["wallSeconds"] = Math.Round(run.WallSeconds, 3),
            ["frames"] = run.Frames,
            ["frameMs"] = new JsonObject { ["median"] = Math.Round(run.MedianMs, 3), ["p99"] = Math.Round(run.P99Ms, 3) },
            ["bytesPerFrame"] = Math.Round(run.BytesPerFrame, 1),
        };
        report["memoryMb"] = new JsonObject
        {
            ["everySeconds"] = run.Memory.Interval,
            ["resident"] = List(run.Memory.Resident),
            ["managed"] = List(run.Memory.Managed),
            ["pictures"] = List(run.Memory.Pictures),
        };
        if (errors > 0 || observer is Clicker) report["errors"] = errors;
        observer.WriteInto(report);
        return report.ToJsonString();
    }

    private static JsonArray List(IEnumerable<int> numbers) => [.. numbers.Select(n => JsonValue.Create(n))];
}
