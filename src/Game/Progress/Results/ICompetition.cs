namespace Corvane.Dravolin.Progress.Results;

/// <summary>
/// What a match asks its competition, and what it reports at the end. The defaults are those of a league match; a competition overrides only what
/// differs. <see cref="Competitions"/> finds the right one.
/// </summary>
public interface ICompetition
{
    /// <summary>The match of a level may start in the middle.</summary>
    MatchOpening Opening => default;

    /// <summary>What the player has to do, shown before the kick-off. Null if he just has to win.</summary>
    (string Title, string Words)? Task => null;

    /// <summary>Result of the first leg, in the order of this match's home and away teams. Null if this isn't a second leg.</summary>
    (int Home, int Away)? FirstLeg => null;

    /// <summary>The trophy stands beside the pitch.</summary>
    bool IsFinal => false;

    /// <summary>How far the opponents play below their real strength. Null to use the player's <see cref="Form"/>.</summary>
    int? OpponentsEase => null;

    /// <summary>Asked after ninety minutes and again after extra time, with the goals of this match.</summary>
    bool NeedsWinner(int homeGoals, int awayGoals) => false;

    /// <summary>The player can only continue after a win. Otherwise the match is played again.</summary>
    bool MustBeWon => false;

    /// <summary>The match is already won and only played again for fun: the competition is waiting for another match.</summary>
    bool IsForFun => false;

    /// <summary>
    /// Called once when the match is over. Saves everything that it changes, including coins. The return value is only for display.
    /// </summary>
    MatchOutcome Record(MatchResult result) => default;
}

/// <summary>Where a match starts. From minute 120 on, it is only the shoot-out.</summary>
/// <param name="Length">1 to 5. 0 uses <see cref="GameInfo.MatchLength"/>.</param>
public readonly record struct MatchOpening(int Minute, int HomeGoals, int AwayGoals, int Length)
{
    /// <summary>Only the shoot-out is left to play.</summary>
    public bool IsShootout => Minute >= 120;
}

/// <param name="WonTrophy">The trophy is presented on the pitch.</param>
/// <param name="Pay">What the match has earned. It is already paid.</param>
/// <param name="Place">League position of the player's team now and before the match. 0 if there is none.</param>
public readonly record struct MatchOutcome(bool WonTrophy, Payslip? Pay = null, (int Now, int Before) Place = default);
