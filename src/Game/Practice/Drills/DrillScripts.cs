namespace Corvane.Dravolin.Practice.Drills;

/// <summary>The rules of the ten drills.</summary>
public static class DrillScripts
{
    public static readonly LevelScript[] All =
    [
        new("MovementPratcise", () => new MovementPratcise(), MovementPratcise.Needs),
    ];
}
