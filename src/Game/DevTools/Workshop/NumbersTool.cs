/*
 * Starts a match between two computer teams and lays a panel of live figures over it. Open creates
 * the tool and a spectator, and marks both to survive before it loads the match scene. During
 * play, TeamAI.Thought feeds AddAITimer, and LateUpdate turns the sums into text and clears them
 * for the next frame. IsOver and WriteInto lean on the MatchObserver, so they can be used only
 * after Open has set it.
 */
using System.Text.Json.Nodes;
using Corvane.Dravolin.Ai.V1;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>Shows numbers next to a computer match: frame time, AI time (first generation), memory, and both teams' statistics.</summary>
public sealed class NumbersTool : GameWindow, IObserver
{
    private readonly Text names = new("", Theme.Figures(26)), values = new("", Theme.Figures(26)) { Align = Align.End };
    private MatchObserver match = null!;
    private float deltaTime;
    private double aiTimer, mostThinking;
    private int aiHitCount;

    public bool IsOver => match.IsOver;

    public static IObserver Open(World world)
    {
        NumbersTool tool = world.Create<NumbersTool>("numbers");
        world.KeepAcrossScenes(tool.Object);
        tool.match = world.Create<MatchObserver>("observer");
        world.KeepAcrossScenes(world.Create("spectator").Add(new Spectator()).Object);
        GameScenes.SetupQuickMatch(world, cpuVsCpu: true);
        world.Scenes.Load(Core.SceneMain);
        return tool;
    }

    public void WriteInto(JsonObject report)
    {
        match.WriteInto(report);
        report["mostThinkingMs"] = Math.Round(mostThinking, 3);
    }

    protected override Canvas Build() => new(WindowLayers.Banner)
    {
        Children =
        {
            new Plate(Theme.Panel(Theme.Ink.Fade(0.75f)))
            {
                Left = 40, Bottom = 40, Width = 520, Height = 400,
                Children = { new Row(20) { Fill = 24, Justify = Align.Stretch, Children = { names, values } } },
            },
        },
    };

    protected override void Awake()
    {
        base.Awake();
        Show();
    }

    /// <summary>
    /// The event is static, so it is tied to the enabled state; otherwise a disabled tool would go
    /// on adding up times.
    /// </summary>
    protected override void OnEnabled() => TeamAI.Thought += AddAITimer;
    protected override void OnDisabled() => TeamAI.Thought -= AddAITimer;

    /// <summary>
    /// Several thoughts can fall into one frame, so the times are summed, and their count appears
    /// in the label, as in "ai(2)".
    /// </summary>
    private void AddAITimer(double ms) => (aiTimer, aiHitCount) = (aiTimer + ms, aiHitCount + 1);

    protected override void LateUpdate()
    {
        // Moves a tenth of the way to the newest frame time, which calms the display: from 10 ms,
        // a frame of 20 ms gives 11. It starts at zero, so the first few dozen frames read too
        // low.
        deltaTime += (Time.UnscaledDeltaTime - deltaTime) * 0.1f;
        // Compares the sum of a whole frame, not a single thought, and so must run before the
        // reset at the end.
        mostThinking = Math.Max(mostThinking, aiTimer);
        (string Name, string Value)[] lines =
        [
            ("frame", Say($"{deltaTime * 1000:0.0} ms ({1 / deltaTime:0} fps)")), ($"ai({aiHitCount})", Say($"{aiTimer:0.000} ms")),
            ("heap", Size(GC.GetTotalMemory(false))), ("process", Size(Environment.WorkingSet)),
            .. Game.Instance is { IsReady: true } game ? Statistics(game) : [],
        ];
        (names.Value, values.Value) = (string.Join('\n', lines.Select(l => l.Name)), string.Join('\n', lines.Select(l => l.Value)));
        (aiTimer, aiHitCount) = (0, 0);
    }

    private static (string, string)[] Statistics(Game game)
    {
        GameTeamStats home = game.Stats.Stats(0), away = game.Stats.Stats(1);
        float held = home.GetPossessionTotal + away.GetPossessionTotal;
        // The away share is the rest up to 100, so rounding can't spoil the sum: 30 and 60 give 33
        // - 67. Before anyone has held the ball, both are 0, which also avoids a division by zero.
        int share = held > 0 ? (int)MathF.Round(home.GetPossessionTotal * 100 / held) : 0;
        return
        [
            ("possession", Say($"{share} - {(held > 0 ? 100 - share : 0)}")), ("shots", Say($"{home.GetShotsTotal} - {away.GetShotsTotal}")),
            ("on target", Say($"{home.GetShotsOnTargetTotal} - {away.GetShotsOnTargetTotal}")),
            ("passes", Say($"{home.GetPassesCompleted} - {away.GetPassesCompleted}")),
        ];
    }

    private static string Size(long bytes) => bytes < 1 << 20 ? "0.00B" : Say($"{bytes / (float)(1 << 20):0.00}MB");
    /// <summary>
    /// Taking a FormattableString leaves the formatting to this method, so the decimal point
    /// doesn't depend on the computer's language.
    /// </summary>
    private static string Say(FormattableString text) => FormattableString.Invariant(text);
}
