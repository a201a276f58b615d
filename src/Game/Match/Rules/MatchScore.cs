namespace Corvane.Dravolin.Match.Rules;

/// <summary>The goals of a match, and the kicks of a shoot-out beside them.</summary>
public sealed class MatchScore
{
    public int HomeScore { get; private set; }
    public int AwayScore { get; private set; }

    /// <summary>Of a tie with two legs, seen from this match's home and away side.</summary>
    public (int Home, int Away)? FirstLeg { get; set; }

    /// <summary>The score before extra time or a shoot-out began.</summary>
    public (int Home, int Away) OriginalMatchResult { get; set; }

    /// <summary>Any score, at any time.</summary>
    public void SetScore(int home, int away) => (HomeScore, AwayScore) = (home, away);

    public void AddGoal(TeamSide side)
    {
        if (side == TeamSide.Home) HomeScore++; else AwayScore++;
    }

    // ---------------------------------------------------------------- shoot-out

    public PenaltyAttempts HomePenalties { get; } = new();
    public PenaltyAttempts AwayPenalties { get; } = new();
    public (int Home, int Away) Kicks => (HomePenalties.Scored, AwayPenalties.Scored);

    public bool IsMaxPenaltyAttempts => HomePenalties.IsMaxAttempt && AwayPenalties.IsMaxAttempt;
    public bool BothHadPenaltyAttempt => HomePenalties.CurrentAttempt > 0 && HomePenalties.CurrentAttempt == AwayPenalties.CurrentAttempt;

    /// <summary>Number of marks for each side: all regular kicks, and after them those of the pairs that have begun.</summary>
    public int MarksDue => pairsDecide ? Math.Max(1, Math.Max(HomePenalties.CurrentAttempt, AwayPenalties.CurrentAttempt)) : PenaltyAttempts.Regular;
    private bool pairsDecide;

    /// <summary>A new row of marks; the kicks scored stay counted.</summary>
    public void ClearPenaltyAttempts()
    {
        pairsDecide = true;
        HomePenalties.ClearAttempts();
        AwayPenalties.ClearAttempts();
    }

    /// <summary>After five kicks each, or as soon as one side can no longer catch up; from then on whenever one leads after a full round.</summary>
    /// <param name="round">The one that is being kicked, from 1.</param>
    public bool IsShootoutDecided(int round)
    {
        int lead = HomePenalties.Scored - AwayPenalties.Scored, left = PenaltyAttempts.Regular - round;
        if (BothHadPenaltyAttempt) return left <= 0 ? lead != 0 : Math.Abs(lead) > left;
        // The home side has kicked and the away side has not: it still has this round's kick too.
        return left >= 0 && (lead > left + 1 || -lead >= left + 1);
    }

    /// <summary>Goals, and one more for the winner of the shoot-out.</summary>
    public (int Home, int Away) Final => (HomeScore + Won(HomePenalties, AwayPenalties), AwayScore + Won(AwayPenalties, HomePenalties));

    /// <summary>Of both legs; null where there is only one.</summary>
    public (int Home, int Away)? Total => FirstLeg is { } first ? (first.Home + HomeScore, first.Away + AwayScore) : null;

    /// <summary>Above 0 the home side wins, or the tie. Kicks come first: it may have lost by goals and won by them.</summary>
    public int Lead
    {
        get
        {
            (int home, int away) = HomePenalties.Scored != AwayPenalties.Scored ? Kicks : Total ?? (HomeScore, AwayScore);
            return home - away;
        }
    }

    private static int Won(PenaltyAttempts one, PenaltyAttempts other) => one.Scored > other.Scored ? 1 : 0;
}

/// <summary>One side's kicks in a shoot-out.</summary>
public sealed class PenaltyAttempts
{
    public const int Regular = 5;

    private readonly bool?[] marks = new bool?[Regular];

    /// <summary>Over all rows.</summary>
    public int Scored { get; private set; }
    /// <summary>Of this row. Beyond the regular kicks only the count goes on.</summary>
    public int CurrentAttempt { get; private set; }
    public bool IsMaxAttempt => CurrentAttempt == Regular;
    /// <summary>Scored, missed, or still to come.</summary>
    public ReadOnlySpan<bool?> Marks => marks;

    public void AddAttempt(bool success)
    {
        if (CurrentAttempt < Regular) marks[CurrentAttempt] = success;
        CurrentAttempt++;
        if (success) Scored++;
    }

    public void ClearAttempts()
    {
        CurrentAttempt = 0;
        Array.Clear(marks);
    }
}
