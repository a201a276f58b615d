namespace Corvane.Dravolin.Practice;

public enum DrillState { Locked, Open, Done }

/// <summary>
/// How far the player has come with the drills: one after the other, each opens the next. Drills are the practices that name
/// their <see cref="PratciseDefinition.Drill"/> kind, in the order of the list.
/// </summary>
public static class DrillBook
{
    public static IEnumerable<PratciseDefinition> Drills =>
        (Database.Pratcises?.GetPratcises() ?? []).Where(p => p.Drill != BasicsPracticeType.Unknown);

    public static IEnumerable<IGrouping<int, PratciseDefinition>> Categories => Drills.GroupBy(p => p.CategoryId);

    /// <summary>How many have been won; 0 also when somebody has tampered with it.</summary>
    public static int Finished => GameData.GetInt(Core.MaxFinishedPracticeIDKey, out int count) ? count : 0;

    /// <summary>Its place in the order, from 1; 0 for what is no drill.</summary>
    private static int TurnOf(int id) => Array.FindIndex([.. Drills], d => d.Id == id) + 1;

    public static DrillState StateOf(PratciseDefinition drill) => (TurnOf(drill.Id) - Finished) switch
    {
        <= 0 => DrillState.Done,
        1 => DrillState.Open,
        _ => DrillState.Locked,
    };

    public static void Won(int id)
    {
        if (TurnOf(id) == Finished + 1) GameData.SetInt(Core.MaxFinishedPracticeIDKey, Finished + 1);
    }
}
