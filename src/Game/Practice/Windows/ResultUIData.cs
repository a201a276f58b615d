namespace Corvane.Dravolin.Practice.Windows;

/// <summary>The numbers shown at the end of a level or in its pause.</summary>
public readonly record struct ResultUIData
{
    /// <summary>Multiplier for the points of the daily ranking. 0 if there are none to earn.</summary>
    public int PointsTimes { get; init; }
    /// <summary>Points that this attempt added to the best result so far.</summary>
    public int PointsAdded { get; init; }
    public Headway? Headway { get; init; }
    public int Score { get; init; }
    /// <summary>What the clock shows: the time left.</summary>
    public float Time { get; init; }
    public int Objectives { get; init; }
    public int Attempts { get; init; }
    public int AllObjectives { get; init; }
    public int AllAttempts { get; init; }
    /// <summary>Lost with attempts left, because they were too few for the missing objectives.</summary>
    public bool EndedEarly => Attempts < AllAttempts;
    /// <summary>Experience points earned.</summary>
    public int Experience { get; init; }
    /// <summary>The best earlier result.</summary>
    public int OldStars { get; init; }
    /// <summary>The result of this attempt.</summary>
    public int Stars { get; init; }
}
