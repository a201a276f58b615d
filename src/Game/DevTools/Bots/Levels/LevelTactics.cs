namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>What a bot does in each level, by the name of its script. Called several times a second.</summary>
internal static class LevelTactics
{
    private static readonly Dictionary<string, Action<LevelBot>> All = new([.. DrillTactics.All, .. CareerTactics.All, .. DailyTactics.All]);

    /// <summary>A script without tactics is an error, because a bot that does nothing tests nothing.</summary>
    public static Action<LevelBot> Of(string script) => All.GetValueOrDefault(script)
        ?? throw new InvalidOperationException($"no bot can play '{script}' yet: add it to DrillTactics, CareerTactics or DailyTactics");
}
