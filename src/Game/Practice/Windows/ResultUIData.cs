namespace Corvane.Dravolin.Practice.Windows;

/// <summary>The figures of a level's end, or of its pause.</summary>
public readonly record struct ResultUIData
{
    /// <summary>Points of the daily ladder count so many times; 0: there are none to earn.</summary>
    public int PointsTimes { get; init; }
    /// <summary>This attempt has earned so many of them more than all before it.</summary>
    public int PointsAdded { get; init; }
    public Headway? Headway { get; init; }
    public int Score { get; init; }
    /// <summary>What the clock shows: what is left.</summary>
    public float Time { get; init; }
    public int Objectives { get; init; }
    public int Attempts { get; init; }
    public int AllObjectives { get; init; }
    public int AllAttempts { get; init; }
    /// <summary>Lost with attempts left: too few for what was still missing.</summary>
    public bool EndedEarly => Attempts < AllAttempts;
    /// <summary>Points of the player's own level that it has earned.</summary>
    public int Experience { get; init; }
    /// <summary>Held before, and reached now.</summary>
    public int OldStars { get; init; }
    public int Stars { get; init; }
}
