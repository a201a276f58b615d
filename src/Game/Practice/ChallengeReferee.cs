namespace Corvane.Dravolin.Practice;

/// <summary>Judges a challenge: compares the result with the thresholds of its ranks.</summary>
public abstract class ChallengeReferee(BaseChallengeDefinition level) : Referee(level.NumObjectives, level.NumAttempts)
{
    protected BaseChallengeDefinition Level { get; } = level;
    protected bool CountsGoals { get; } = level.HasType(LevelChallengeTypeFlag.Goals);

    /// <summary>The level has several objectives, to be completed one after another.</summary>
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
        // Completing one objective of a run needs no message: play simply goes on.
        if (!isDecided && !(success && forced))
            return new(success && checkpoint ? Verdict.GoesOn : Verdict.NextAttempt, success, Worthless: spoilt);
        return Rate(success, (int)result, checkpoint, spoilt);
    }

    /// <returns>True if that was the last one, so the ranks decide now.</returns>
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

    /// <summary>Counts a finished attempt.</summary>
    /// <returns>True if the ranks decide now.</returns>
    protected abstract bool CountAttempt(bool success);

    /// <param name="result">The value that the level reported.</param>
    /// <param name="spoilt">The attempt earns nothing.</param>
    protected abstract Ruling Rate(bool success, int result, bool checkpoint, bool spoilt);

    protected Ruling Won(int stars) => new(Verdict.Won, Joy: true, stars, BaseChallengeDefinition.GetRankScore(Level, stars - 1));

    protected Ruling Missed(bool worthless) =>
        new(NumAttempts >= 1 && !IsLastAttempt ? Verdict.NextAttempt : Verdict.Lost, Joy: false, Worthless: worthless);

    /// <summary>How many ranks the value reaches, from the easiest up to the first one missed.</summary>
    protected int GetActualRank(int value)
    {
        int stars = 0;
        while (stars < Level.NumRanks && IsReached(stars, value)) stars++;
        return stars;
    }

    protected int Threshold(int rank) => Level.GetRank(rank)!.Threshold;
    protected virtual bool IsReached(int rank, int value) => value >= Threshold(rank);

    /// <summary>The stars the player would get if nothing went wrong from now on.</summary>
    /// <param name="shownTime">The time on the clock, which counts down.</param>
    public abstract int StarsNow(float shownTime, int score);
}

/// <summary>Ranks by time: the faster, the better.</summary>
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

/// <summary>Ranks by score. A run only counts if all its objectives were completed.</summary>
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
        if (isAtTheEnd) Reached--; // too few points: this objective stays open
        return Missed(worthless);
    }

    public override int StarsNow(float shownTime, int score) => GetActualRank(score);
}

/// <summary>Ranks by the number of successful attempts, or by how few attempts were needed.</summary>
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

    /// <summary>With fewer than three ranks, every result reaches them.</summary>
    protected override bool IsReached(int rank, int value) =>
        Level.NumRanks < 3 || (Threshold(0) > Threshold(1) ? value <= Threshold(rank) : value >= Threshold(rank));

    public override int StarsNow(float shownTime, int score) => GetActualRank(CountsGoals ? Reached : IsRun ? Slips + NumObjectives : Attempt);
}
