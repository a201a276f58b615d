namespace Corvane.Dravolin.Match.Rules;

/// <summary>The goals of a match, and the kicks of its shoot-out.</summary>
public sealed class MatchScore
{
    public int HomeScore { get; private set; }
    public int AwayScore { get; private set; }

    /// <summary>Result of the first leg, in the order of this match's home and away teams. Null if this isn't a second leg.</summary>
    public (int Home, int Away)? FirstLeg { get; set; }

    /// <summary>The score before extra time or the shoot-out.</summary>
    public (int Home, int Away) OriginalMatchResult { get; set; }

    /// <summary>Sets any score at any time.</summary>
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

    /// <summary>Number of marks shown for each team: all regular kicks, and then those of the additional pairs.</summary>
    public int MarksDue => pairsDecide ? Math.Max(1, Math.Max(HomePenalties.CurrentAttempt, AwayPenalties.CurrentAttempt)) : PenaltyAttempts.Regular;
    private bool pairsDecide;

    /// <summary>Starts a new row of marks. The goals are kept.</summary>
    public void ClearPenaltyAttempts()
    {
        pairsDecide = true;
        HomePenalties.ClearAttempts();
        AwayPenalties.ClearAttempts();
    }

    /// <summary>Decided after five kicks each, or as soon as one team can't catch up. After that, whenever one leads after a full round.</summary>
    /// <param name="round">The current round, counted from 1.</param>
    public bool IsShootoutDecided(int round)
    {
        int lead = HomePenalties.Scored - AwayPenalties.Scored, left = PenaltyAttempts.Regular - round;
        if (BothHadPenaltyAttempt) return left <= 0 ? lead != 0 : Math.Abs(lead) > left;
        // Only the home team has kicked in this round, so the away team has one more kick left.
        return left >= 0 && (lead > left + 1 || -lead >= left + 1);
    }

    /// <summary>Goals, plus one for the winner of the shoot-out.</summary>
    public (int Home, int Away) Final => (HomeScore + Won(HomePenalties, AwayPenalties), AwayScore + Won(AwayPenalties, HomePenalties));

    /// <summary>Goals of both legs. Null if there is only one.</summary>
    public (int Home, int Away)? Total => FirstLeg is { } first ? (first.Home + HomeScore, first.Away + AwayScore) : null;

    /// <summary>Above 0 if the home team wins the match or the tie. The shoot-out counts first, because its winner may have fewer goals.</summary>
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

/// <summary>One team's kicks in a shoot-out.</summary>
public sealed class PenaltyAttempts
{
    public const int Regular = 5;

    private readonly bool?[] marks = new bool?[Regular];

    /// <summary>Goals in all rows.</summary>
    public int Scored { get; private set; }
    /// <summary>Kicks in this row. After the regular kicks, only the number increases.</summary>
    public int CurrentAttempt { get; private set; }
    public bool IsMaxAttempt => CurrentAttempt == Regular;
    /// <summary>Scored, missed, or still to come (null).</summary>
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
