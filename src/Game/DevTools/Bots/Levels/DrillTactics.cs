namespace Corvane.Dravolin.DevTools.Bots.Levels;

internal static class DrillTactics
{
    public static readonly Dictionary<string, Action<LevelBot>> All = new()
    {
        ["MovementPratcise"] = RunThroughZones,
    };

    /// <summary>From one yellow field to the next.</summary>
    internal static void RunThroughZones(LevelBot bot)
    {
        if (bot.NextZone is { } zone) bot.RunTo(zone.Position);
    }
}
