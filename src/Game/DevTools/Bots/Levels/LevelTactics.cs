namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>What a pretended player wants in each level, by the name of its script; asked several times a second.</summary>
internal static class LevelTactics
{
    private static readonly Dictionary<string, Action<LevelBot>> All = new([.. DrillTactics.All, .. CareerTactics.All, .. DailyTactics.All]);

    /// <summary>Nobody shall stand there silently: rules without tactics stop the run.</summary>
    public static Action<LevelBot> Of(string script) => All.GetValueOrDefault(script)
        ?? throw new InvalidOperationException($"no bot can play '{script}' yet: add it to DrillTactics, CareerTactics or DailyTactics");
}
