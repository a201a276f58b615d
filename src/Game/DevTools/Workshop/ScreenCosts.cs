using System.Text.Json.Nodes;
using Corvane.Dravolin.Menu;
using Timer = Corvane.Dravolin.Foundation.Timer;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>Opens every screen of the menu, and measures the cost of a frame and the longest frame while it opens.</summary>
public sealed class ScreenCosts : Component, IObserver
{
    private const string Watch = "screen";
    private const float Warm = 10; // seconds until the game has warmed up
    private const float Opening = 0.8f; // seconds for a screen to open
    private const float Steady = 1; // seconds of measurement

    /// <summary>Milliseconds per frame. Processor time is the sum over all threads.</summary>
    private readonly record struct Cost(double Processor, double Hitch);

    private readonly Dictionary<string, Cost> costs = [];
    private string folder = "";
    private double longest;
    private int frames;

    public bool IsOver { get; private set; }

    public static IObserver Open(World world, string folder)
    {
        ScreenCosts tool = world.Create<ScreenCosts>("screen costs");
        tool.folder = folder;
        world.KeepAcrossScenes(tool.Object);
        return tool;
    }

    public void WriteInto(JsonObject report) => report["dearest"] = List(costs.OrderByDescending(c => c.Value.Processor).Take(5));

    private static JsonObject List(IEnumerable<KeyValuePair<string, Cost>> costs) => new(costs.Select(c => KeyValuePair.Create<string, JsonNode?>(
        c.Key, new JsonObject
        {
            ["processorMs"] = Math.Round(c.Value.Processor, 1),
            ["longestFrameMs"] = Math.Round(c.Value.Hitch),
        })));

    protected override void Start() => Run(Measure());

    protected override void Update()
    {
        if (frames++ > 0) longest = Math.Max(longest, Timer.StopAndReturnMS(Watch));
        Timer.Start(Watch);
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
            longest = 0;
            screen.Open(MainMenu.Instance!, 0);
            yield return Wait.RealSeconds(Opening);
            double hitch = longest;
            frames = 0;
            TimeSpan before = Environment.CpuUsage.TotalTime;
            yield return Wait.RealSeconds(Steady);
            costs[screen.Name] = new Cost((Environment.CpuUsage.TotalTime - before).TotalMilliseconds / frames, hitch);
        }
        Workbench.Write(folder, "screen-costs", List(costs));
        IsOver = true;
    }
}
