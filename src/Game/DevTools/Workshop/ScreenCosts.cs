using System.Text.Json.Nodes;
using Corvane.Dravolin.Menu;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Timer = Corvane.Dravolin.Foundation.Timer;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>Opens every screen of the menu twice and writes down what a frame of it costs, and which frame held it up as it opened.</summary>
public sealed class ScreenCosts : Component, IObserver
{
    private const string Watch = "screen";
    private const float Opening = 0.8f, Steady = 1;

    /// <summary>Milliseconds. The processor's are those of all threads together, for each frame.</summary>
    private readonly record struct Cost(double Processor, double FirstHitch, double LaterHitch);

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
        world.Scenes.Load(Core.SceneMainMenu);
        return tool;
    }

    public void WriteInto(JsonObject report) => report["dearest"] = List(costs.OrderByDescending(c => c.Value.Processor).Take(5));

    private static JsonObject List(IEnumerable<KeyValuePair<string, Cost>> costs) => new(costs.Select(c => KeyValuePair.Create<string, JsonNode?>(
        c.Key, new JsonObject
        {
            ["processorMs"] = Math.Round(c.Value.Processor, 1),
            ["longestFrameMs"] = Math.Round(c.Value.FirstHitch),
            ["longestLaterMs"] = Math.Round(c.Value.LaterHitch),
        })));

    protected override void Start() => Run(Measure());

    protected override void Update()
    {
        if (frames++ > 0) longest = Math.Max(longest, Timer.StopAndReturnMS(Watch));
        Timer.Start(Watch);
    }

    /// <summary>Back to the hub. What is celebrated may want more than one key.</summary>
    private IEnumerator<Wait> Leave()
    {
        do
        {
            Input.SetKey(Key.Escape, true);
            yield return Wait.RealSeconds(0.1f);
            Input.SetKey(Key.Escape, false);
            yield return Wait.RealSeconds(Opening);
        }
        while (!ScreenEntry.IsFree);
    }

    private IEnumerator<Wait> Measure()
    {
        ScreenEntry[] screens = [.. GameScenes.Screens.Where(s => s.Name != "quit")];
        yield return Wait.Until(static () => ScreenEntry.IsFree);
        yield return Wait.RealSeconds(Opening + Steady);
        // The first time counts for whoever opens it, the second for what it costs to look at: by then all code is compiled.
        foreach (ScreenEntry screen in screens.Concat(screens))
        {
            longest = 0;
            screen.Open(MainMenu.Instance!, 0);
            yield return Wait.RealSeconds(Opening);
            double hitch = longest;
            frames = 0;
            TimeSpan before = Environment.CpuUsage.TotalTime;
            yield return Wait.RealSeconds(Steady);
            double processor = (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / frames;
            costs[screen.Name] = costs.TryGetValue(screen.Name, out Cost first) ? new Cost(Math.Min(processor, first.Processor), first.FirstHitch, hitch)
                : new Cost(processor, hitch, 0);
            if (screen != screens[0]) yield return Wait.For(Leave());
        }
        File.WriteAllText(Workbench.FileIn(folder, "screen-costs", ".json"), List(costs).ToJsonString(new() { WriteIndented = true }) + "\n");
        IsOver = true;
    }
}
