namespace Corvane.Dravolin.DevTools.Bots.Levels;

internal static class CareerTactics
{
    public static readonly Dictionary<string, Action<LevelBot>> All = new()
    {
        ["MovementCareer1"] = DrillTactics.RunThroughZones,
    };
}
