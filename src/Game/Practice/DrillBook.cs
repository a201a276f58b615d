namespace Corvane.Dravolin.Practice;

public enum DrillState { Locked, Open, Done }

/// <summary>How far the player has come with the drills: one after the other, each opens the next.</summary>
public static class DrillBook
{
    /// <summary>What follows in the list of levels belongs to the maps.</summary>
    private const int LastDrill = 10;

    /// <summary>Number of the last drill won; 0 when nobody has won one, or somebody has tampered with it.</summary>
    public static int Finished => GameData.GetInt(Core.MaxFinishedPracticeIDKey, out int id) ? id : 0;

    public static IEnumerable<IGrouping<int, PratciseDefinition>> Categories =>
        (Database.Pratcises?.GetPratcises() ?? []).Where(p => p.Id <= LastDrill).GroupBy(p => p.CategoryId);

    public static DrillState StateOf(PratciseDefinition drill) =>
        drill.Id <= Finished ? DrillState.Done : drill.Id == Finished + 1 ? DrillState.Open : DrillState.Locked;

    public static void Won(int id)
    {
        if (id == Finished + 1 && id <= LastDrill) GameData.SetInt(Core.MaxFinishedPracticeIDKey, id);
    }
}
