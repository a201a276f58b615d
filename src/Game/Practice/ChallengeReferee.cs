namespace Corvane.Dravolin.Practice;

/// <summary>A challenge: what was reached is held against the thresholds of its ranks.</summary>
public abstract class ChallengeReferee(BaseChallengeDefinition level) : Referee(level.NumObjectives, level.NumAttempts)
{
    protected BaseChallengeDefinition Level { get; } = level;
    protected bool CountsGoals { get; } = level.HasType(LevelChallengeTypeFlag.Goals);

    /// <summary>So many pieces have to be done, one after the other.</summary>
    protected bool IsRun => NumObjectives >= 1;
    protected bool AllReached => Reached == NumObjectives;

    public static ChallengeReferee Of(BaseChallengeDefinition level) => level.Type switch
    {
        LevelChallengeType.Time => new TimeReferee(level),
        LevelChallengeType.Attempts => new AttemptsReferee(level),
        _ => new ScoreReferee(level),
    };

    protected override Ruling Decide(bool success, float result, bool checkpoint, bool forced)
    {
        bool isDecided = checkpoint ? CountPiece(success) : CountAttempt(success), spoilt = !success && forced;
        // A piece of a run that went well is not even spoken of.
        if (!isDecided && !(success && forced))
            return new(success && checkpoint ? Verdict.GoesOn : Verdict.NextAttempt, success, Worthless: spoilt);
        return Rate(success, (int)result, checkpoint, spoilt);
    }

    /// <returns>That was the last: now the ranks decide.</returns>
    private bool CountPiece(bool success)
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

    /// <summary>A whole attempt is over.</summary>
    /// <returns>Now the ranks decide.</returns>
    protected abstract bool CountAttempt(bool success);

    /// <param name="result">What the level has reported.</param>
    /// <param name="spoilt">It earns nothing.</param>
    protected abstract Ruling Rate(bool success, int result, bool checkpoint, bool spoilt);

    protected Ruling Won(int stars) => new(Verdict.Won, Joy: true, stars, BaseChallengeDefinition.GetRankScore(Level, stars - 1));

    protected Ruling Missed(bool worthless) =>
        new(NumAttempts >= 1 && !IsLastAttempt ? Verdict.NextAttempt : Verdict.Lost, Joy: false, Worthless: worthless);

    /// <summary>Ranks reached by a value, the easiest first; the first one missed ends the row.</summary>
    protected int GetActualRank(int value)
    {
        int stars = 0;
        while (stars < Level.NumRanks && IsReached(stars, value)) stars++;
        return stars;
    }

    protected int Threshold(int rank) => Level.GetRank(rank)!.Threshold;
    protected virtual bool IsReached(int rank, int value) => value >= Threshold(rank);

    /// <summary>What the level is worth if everything goes well from now on.</summary>
    /// <param name="shownTime">The clock shows what is left.</param>
    public abstract int StarsNow(float shownTime, int score);
}

/// <summary>The faster, the better.</summary>
internal sealed class TimeReferee(BaseChallengeDefinition level) : ChallengeReferee(level)
{
    protected override bool CountAttempt(bool success) => true;

    protected override Ruling Rate(bool success, int result, bool checkpoint, bool spoilt)
    {
        int stars = success ? GetActualRank(CountsGoals ? Reached : result) : 0;
        if (stars == 0) return Missed(spoilt);
        if (IsRun && !checkpoint)
        {
            Reached++;
            if (!AllReached) return new(Verdict.NextAttempt, Joy: true);
        }
        return Won(stars);
    }

    protected override bool IsReached(int rank, int value) => value <= Threshold(rank);
    public override int StarsNow(float shownTime, int score) => Level.NumRanks == 0 ? 0 : GetActualRank((int)(Threshold(0) - shownTime));
}

/// <summary>The more points, the better; in a run only if all of it was done.</summary>
internal sealed class ScoreReferee(BaseChallengeDefinition level) : ChallengeReferee(level)
{
    protected override bool CountAttempt(bool success) => IsRun || NumAttempts < 1 || IsLastAttempt;

    protected override Ruling Rate(bool success, int result, bool checkpoint, bool spoilt)
    {
        bool isAtTheEnd = IsRun && success && !checkpoint;
        if (isAtTheEnd) Reached++;
        bool worthless = IsRun ? !AllReached : spoilt;
        int stars = worthless ? 0 : GetActualRank(CountsGoals ? Reached : result);
        if (stars > 0) return Won(stars);
        if (isAtTheEnd) Reached--; // with too few points: it is still to be done
        return Missed(worthless);
    }

    public override int StarsNow(float shownTime, int score) => GetActualRank(score);
}

/// <summary>What counts is how many attempts went well, or how few were needed.</summary>
internal sealed class AttemptsReferee(BaseChallengeDefinition level) : ChallengeReferee(level)
{
    protected override bool CountAttempt(bool success)
    {
        if (success) Reached++;
        return IsRun ? IsLastAttempt || AllReached || CannotSucceed : Attempt >= 1 && (IsLastAttempt || (success && !CountsGoals));
    }

    protected override Ruling Rate(bool success, int result, bool checkpoint, bool spoilt)
    {
        bool cameToNothing = NumAttempts >= 1 && !CountsGoals && !checkpoint && !success;
        bool worthless = IsRun ? !AllReached : spoilt || cameToNothing;
        int stars = worthless ? 0 : GetActualRank(CountsGoals ? Reached : Level.CountsAttempts ? Attempt : result);
        return stars > 0 ? Won(stars) : new(Verdict.Lost, Joy: false, Worthless: worthless);
    }

    /// <summary>With fewer than three ranks there is nothing to compare.</summary>
    protected override bool IsReached(int rank, int value) =>
        Level.NumRanks < 3 || (Threshold(0) > Threshold(1) ? value <= Threshold(rank) : value >= Threshold(rank));

    public override int StarsNow(float shownTime, int score) => GetActualRank(CountsGoals ? Reached : IsRun ? Slips + NumObjectives : Attempt);
}
