namespace Corvane.Dravolin.DevTools.Bots.Levels;

internal static class DailyTactics
{
    public static readonly Dictionary<string, Action<LevelBot>> All = [];
}
