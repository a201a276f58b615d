namespace Corvane.Dravolin.Practice;

/// <summary>What a report of the level leads to.</summary>
public enum Verdict
{
    /// <summary>Play goes on without a word.</summary>
    GoesOn,
    /// <summary>A tap begins the next attempt.</summary>
    NextAttempt,
    Won,
    Lost,
}

/// <param name="Joy">It is told as a success.</param>
/// <param name="Stars">Ranks reached, for a level that is won.</param>
/// <param name="Points">Reward of the highest of them.</param>
/// <param name="Worthless">Nothing of it counts: the stars go out.</param>
public readonly record struct Ruling(Verdict Verdict, bool Joy, int Stars = 0, int Points = 0, bool Worthless = false);

/// <summary>Counts attempts and objectives of a level and decides what each report means. Knows no pitch and no windows.</summary>
public abstract class Referee(int numObjectives, int numAttempts)
{
    public int NumObjectives { get; } = numObjectives;
    public int NumAttempts { get; } = numAttempts;
    /// <summary>From 1.</summary>
    public int Attempt { get; set; } = 1;
    /// <summary>Objectives or goals reached.</summary>
    public int Reached { get; set; }
    /// <summary>Attempts that came to nothing.</summary>
    public int Slips { get; private set; }

    protected bool IsLastAttempt => Attempt == NumAttempts;
    /// <summary>Even if all the others succeed.</summary>
    protected bool CannotSucceed => NumAttempts - Attempt < NumObjectives - Reached;

    public void Reset() => (Attempt, Reached, Slips) = (1, 0, 0);

    public Ruling Judge(bool success, float result, bool checkpoint, bool forced)
    {
        if (!success) Slips++;
        return Decide(success, result, checkpoint, forced);
    }

    protected abstract Ruling Decide(bool success, float result, bool checkpoint, bool forced);
}

/// <summary>A drill: so many successes in so many attempts.</summary>
public sealed class DrillReferee(int numObjectives, int numAttempts) : Referee(numObjectives, numAttempts)
{
    protected override Ruling Decide(bool success, float result, bool checkpoint, bool forced)
    {
        if (!success) return new(IsLastAttempt || CannotSucceed ? Verdict.Lost : Verdict.NextAttempt, Joy: false);
        if (++Reached >= NumObjectives) return new(Verdict.Won, Joy: true);
        return new(IsLastAttempt ? Verdict.Lost : Verdict.NextAttempt, Joy: true);
    }
}
