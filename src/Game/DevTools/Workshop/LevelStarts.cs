using System.Text.Json.Nodes;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>
/// Starts every level and measures the processor time until it is ready. Unlike the time on the clock, it doesn't depend on what else the computer does.
/// </summary>
public sealed class LevelStarts : Component, IObserver
{
    private readonly List<(string Level, double Ms)> starts = [];
    private string folder = "";

    public bool IsOver { get; private set; }

    public static IObserver Open(World world, string folder)
    {
        LevelStarts tool = world.Create<LevelStarts>("level starts");
        tool.folder = folder;
        world.KeepAcrossScenes(tool.Object);
        return tool;
    }

    public void WriteInto(JsonObject report) => report["slowest"] = List(starts.OrderByDescending(s => s.Ms).Take(5));

    private static JsonObject List(IEnumerable<(string Level, double Ms)> starts) =>
        new(starts.Select(s => KeyValuePair.Create<string, JsonNode?>(s.Level, Math.Round(s.Ms))));

    protected override void Start() => Run(Measure());

    private IEnumerator<Wait> Measure()
    {
        IReadOnlyList<string> names = LevelEntry.Names(World.Content);
        foreach (string level in names.Concat(names)) // the first round includes compiling code, so only the second counts
        {
            PratciseGame? before = World.First<PratciseGame>();
            TimeSpan begun = Environment.CpuUsage.TotalTime;
            LevelEntry.Start(World, level);
            yield return Wait.Until(() => World.First<PratciseGame>() is { IsReady: true } game && game != before);
            starts.RemoveAll(s => s.Level == level);
            starts.Add((level, (Environment.CpuUsage.TotalTime - begun).TotalMilliseconds));
        }
        Workbench.Write(folder, "level-starts", List(starts));
        IsOver = true;
    }
}
