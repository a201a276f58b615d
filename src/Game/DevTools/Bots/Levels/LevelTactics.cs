namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>What a pretended player wants in each level, by the name of its script; asked several times a second.</summary>
internal static class LevelTactics
{
    public static readonly Dictionary<string, Action<LevelBot>> All = new([.. DrillTactics.All, .. CareerTactics.All, .. DailyTactics.All]);
}
