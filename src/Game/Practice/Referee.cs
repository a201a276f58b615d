namespace Corvane.Dravolin.Practice;

/// <summary>What follows from a report of the level.</summary>
public enum Verdict
{
    /// <summary>Play goes on without a message.</summary>
    GoesOn,
    /// <summary>A tap starts the next attempt.</summary>
    NextAttempt,
    Won,
    Lost,
}

/// <param name="Joy">Announce it as a success.</param>
/// <param name="Stars">Ranks reached in a level that is won.</param>
/// <param name="Points">Reward for the highest of these ranks.</param>
/// <param name="Worthless">The result earns nothing, and the stars go out.</param>
public readonly record struct Ruling(Verdict Verdict, bool Joy, int Stars = 0, int Points = 0, bool Worthless = false);

/// <summary>Counts a level's attempts and objectives and decides what each report means. Knows nothing about the pitch or the windows.</summary>
public abstract class Referee(int numObjectives, int numAttempts)
{
    public int NumObjectives { get; } = numObjectives;
    public int NumAttempts { get; } = numAttempts;
    /// <summary>Counted from 1.</summary>
    public int Attempt { get; set; } = 1;
    /// <summary>Objectives completed or goals scored.</summary>
    public int Reached { get; set; }
    /// <summary>Failed attempts.</summary>
    public int Slips { get; private set; }

    protected bool IsLastAttempt => Attempt == NumAttempts;
    /// <summary>Not even if all remaining attempts succeed.</summary>
    protected bool CannotSucceed => NumAttempts - Attempt < NumObjectives - Reached;

    public void Reset() => (Attempt, Reached, Slips) = (1, 0, 0);

    public Ruling Judge(bool success, float result, bool checkpoint, bool forced)
    {
        if (!success) Slips++;
        return Decide(success, result, checkpoint, forced);
    }

    protected abstract Ruling Decide(bool success, float result, bool checkpoint, bool forced);
}

/// <summary>A drill: a number of successes within a number of attempts.</summary>
public sealed class DrillReferee(int numObjectives, int numAttempts) : Referee(numObjectives, numAttempts)
{
    protected override Ruling Decide(bool success, float result, bool checkpoint, bool forced)
    {
        if (!success) return new(IsLastAttempt || CannotSucceed ? Verdict.Lost : Verdict.NextAttempt, Joy: false);
        if (++Reached >= NumObjectives) return new(Verdict.Won, Joy: true);
        return new(IsLastAttempt ? Verdict.Lost : Verdict.NextAttempt, Joy: true);
    }
}
