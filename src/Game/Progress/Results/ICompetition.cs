namespace Corvane.Dravolin.Progress.Results;

/// <summary>
/// What a match asks of the competition that it belongs to, and what it tells it at the end. The answers are those of a
/// league match; a competition says only where it differs. <see cref="Competitions"/> knows which one it is.
/// </summary>
public interface ICompetition
{
    /// <summary>A match of a level may begin in the middle.</summary>
    MatchOpening Opening => default;

    /// <summary>What is asked of the player, told before the first kick-off; null: just to win.</summary>
    (string Title, string Words)? Task => null;

    /// <summary>Of a tie with two legs, seen from this match's home and away side.</summary>
    (int Home, int Away)? FirstLeg => null;

    /// <summary>The trophy stands beside the pitch.</summary>
    bool IsFinal => false;

    /// <summary>Points of strength that the user's opponents lack here; null: as many as his <see cref="Form"/> says.</summary>
    int? OpponentsEase => null;

    /// <summary>Asked after ninety minutes and again after extra time, with the goals of this match.</summary>
    bool NeedsWinner(int homeGoals, int awayGoals) => false;

    /// <summary>Only a win leads on; any other match is played again.</summary>
    bool MustBeWon => false;

    /// <summary>Won before, it is played again: the competition waits for another one.</summary>
    bool IsForFun => false;

    /// <summary>
    /// The match is over. Told once; everything that it changes, pay included, is saved here. What comes back is only shown.
    /// </summary>
    MatchOutcome Record(MatchResult result) => default;
}

/// <summary>Where a match begins. From minute 120 on it is only the shoot-out.</summary>
/// <param name="Length">1 to 5; 0 leaves it to <see cref="GameInfo.MatchLength"/>.</param>
public readonly record struct MatchOpening(int Minute, int HomeGoals, int AwayGoals, int Length)
{
    /// <summary>Nothing is left of the match but its penalties.</summary>
    public bool IsShootout => Minute >= 120;
}

/// <param name="WonTrophy">The trophy is handed over on the pitch.</param>
/// <param name="Pay">What the match has earned; already booked.</param>
/// <param name="Place">Of the player's team in its league, and before the match; 0: there is no table, or was none.</param>
public readonly record struct MatchOutcome(bool WonTrophy, Payslip? Pay = null, (int Now, int Before) Place = default);
