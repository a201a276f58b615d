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

/// <summary>A drill: so many successes in so many attempts. The stars are for those who needed few.</summary>
/// <param name="ranks">Empty: two slips for the second, none for the third.</param>
public sealed class DrillReferee(int numObjectives, int numAttempts, IReadOnlyList<int> ranks) : Referee(numObjectives, numAttempts)
{
    /// <summary>Attempts allowed for one, two and three stars.</summary>
    public IReadOnlyList<int> Ranks { get; } = ranks.Count > 0 ? ranks : [numAttempts, numObjectives + 2, numObjectives];

    /// <summary>Whoever wins has earned one.</summary>
    private int Stars => Math.Max(1, Ranks.TakeWhile(most => Attempt <= most).Count());

    protected override Ruling Decide(bool success, float result, bool checkpoint, bool forced)
    {
        if (!success) return new(IsLastAttempt || CannotSucceed ? Verdict.Lost : Verdict.NextAttempt, Joy: false);
        if (++Reached >= NumObjectives) return new(Verdict.Won, Joy: true, Stars);
        return new(IsLastAttempt ? Verdict.Lost : Verdict.NextAttempt, Joy: true);
    }
}

/// <summary>A challenge: time, points or pieces are held against the thresholds of its ranks.</summary>
public sealed class ChallengeReferee(BaseChallengeDefinition level) : Referee(level.NumObjectives, level.NumAttempts)
{
    private readonly bool countsGoals = level.HasType(LevelChallengeTypeFlag.Goals);

    private bool IsRun => NumObjectives >= 1;
    private bool AllReached => Reached == NumObjectives;

    protected override Ruling Decide(bool success, float result, bool checkpoint, bool forced)
    {
        bool isDecided = Count(success, checkpoint) || (success && forced), worthless = !success && forced;
        // A piece of a run that went well is not even spoken of.
        if (!isDecided) return new(success && checkpoint ? Verdict.GoesOn : Verdict.NextAttempt, success, Worthless: worthless);
        if (level.Type == LevelChallengeType.Attempts)
            worthless = IsRun ? !AllReached : worthless || (NumAttempts >= 1 && !countsGoals && !checkpoint && !success);
        else if (level.Type == LevelChallengeType.Score && IsRun)
        {
            if (!checkpoint && success) Reached++;
            worthless = !AllReached;
        }
        int stars = worthless ? 0 : StarsFor(countsGoals ? Reached : level.CountsAttempts ? Attempt : (int)result, success);
        if (stars > 0 && level.Type != LevelChallengeType.Attempts && IsRun && !(level.Type == LevelChallengeType.Time && checkpoint))
        {
            if (level.Type != LevelChallengeType.Score) Reached++;
            if (!AllReached) return new(Verdict.NextAttempt, success, Worthless: worthless);
        }
        if (stars > 0) return new(Verdict.Won, Joy: true, stars, BaseChallengeDefinition.GetRankScore(level, stars - 1));
        bool mayTryAgain = level.Type != LevelChallengeType.Attempts && NumAttempts >= 1 && !IsLastAttempt;
        return new(mayTryAgain ? Verdict.NextAttempt : Verdict.Lost, Joy: false, Worthless: worthless);
    }

    /// <returns>That was the last: now the ranks decide.</returns>
    private bool Count(bool success, bool checkpoint)
    {
        if (checkpoint)
        {
            if (IsRun)
            {
                if (success) Reached++;
                return AllReached;
            }
            if (NumAttempts < 1) return false;
            if (IsLastAttempt) return true;
            Attempt++;
            return false;
        }
        if (level.Type == LevelChallengeType.Attempts)
        {
            if (success) Reached++;
            return IsRun ? IsLastAttempt || AllReached || CannotSucceed : Attempt >= 1 && (IsLastAttempt || (success && !countsGoals));
        }
        return level.Type != LevelChallengeType.Score || NumObjectives != 0 || NumAttempts < 1 || IsLastAttempt;
    }

    /// <summary>Ranks reached by a value, the easiest first; the first one missed ends the row.</summary>
    private int StarsFor(int value, bool success = true)
    {
        int stars = 0;
        while (stars < level.NumRanks && IsReached(stars, value, success)) stars++;
        return stars;
    }

    private bool IsReached(int rank, int value, bool success)
    {
        int threshold = level.GetRank(rank)!.Threshold;
        return level.Type switch
        {
            LevelChallengeType.Time => success && value <= threshold,
            LevelChallengeType.Attempts when level.NumRanks < 3 => true,
            LevelChallengeType.Attempts when level.GetRank(0)!.Threshold > level.GetRank(1)!.Threshold => value <= threshold,
            _ => value >= threshold,
        };
    }

    /// <summary>What the level is worth if everything goes well from now on.</summary>
    /// <param name="shownTime">The clock shows what is left.</param>
    public int StarsNow(float shownTime, int score) => level.Type switch
    {
        LevelChallengeType.Score => StarsFor(score),
        LevelChallengeType.Time when level.GetRank(0) is { } first => StarsFor(first.Threshold - (int)shownTime),
        LevelChallengeType.Attempts when countsGoals => StarsFor(Reached),
        LevelChallengeType.Attempts => StarsFor(IsRun ? Slips + NumObjectives : Attempt),
        _ => 0,
    };
}
