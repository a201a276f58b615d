using System.Text.Json.Nodes;
using Corvane.Dravolin.Menu;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>Opens every screen of the menu, and measures the cost of a frame and of the dearest one while it opens.</summary>
public sealed class ScreenCosts : Component, IObserver
{
    private const float Warm = 10; // seconds until the game has warmed up
    private const float Opening = 0.8f; // seconds for a screen to open
    private const float Steady = 1; // seconds of measurement

    /// <summary>Milliseconds of processor time per frame, as the sum over all threads: usually, and in the dearest frame while it opens.</summary>
    private readonly record struct Cost(double Steady, double Hitch);

    private readonly Dictionary<string, Cost> costs = [];
    private string folder = "";
    private double dearest;
    private TimeSpan before;
    private int frames;

    public bool IsOver { get; private set; }

    public static IObserver Open(World world, string folder)
    {
        ScreenCosts tool = world.Create<ScreenCosts>("screen costs");
        tool.folder = folder;
        world.KeepAcrossScenes(tool.Object);
        return tool;
    }

    public void WriteInto(JsonObject report) => report["dearest"] = List(costs.OrderByDescending(c => c.Value.Steady).Take(5));

    private static JsonObject List(IEnumerable<KeyValuePair<string, Cost>> costs) => new(costs.Select(c => KeyValuePair.Create<string, JsonNode?>(
        c.Key, new JsonObject
        {
            ["processorMs"] = Math.Round(c.Value.Steady, 1),
            ["dearestFrameMs"] = Math.Round(c.Value.Hitch),
        })));

    protected override void Start() => Run(Measure());

    protected override void Update()
    {
        TimeSpan now = Environment.CpuUsage.TotalTime;
        if (frames++ > 0) dearest = Math.Max(dearest, (now - before).TotalMilliseconds);
        before = now;
    }

    private IEnumerator<Wait> Measure()
    {
        yield return Wait.RealSeconds(Warm);
        foreach (ScreenEntry screen in GameScenes.Screens)
        {
            World.Scenes.Load(Core.SceneMainMenu); // otherwise the windows of one screen would cover the next
            yield return Wait.Frame;
            yield return Wait.Until(static () => ScreenEntry.IsFree);
            yield return Wait.RealSeconds(Opening);
            dearest = 0;
            screen.Open(MainMenu.Instance!, 0);
            yield return Wait.RealSeconds(Opening);
            double hitch = dearest;
            frames = 0;
            TimeSpan begun = Environment.CpuUsage.TotalTime;
            yield return Wait.RealSeconds(Steady);
            costs[screen.Name] = new Cost((Environment.CpuUsage.TotalTime - begun).TotalMilliseconds / frames, hitch);
        }
        Workbench.Write(folder, "screen-costs", List(costs));
        IsOver = true;
    }
}
