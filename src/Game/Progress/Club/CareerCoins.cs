namespace Corvane.Dravolin.Progress.Club;

/// <summary>Coins paid for matches and goals in the club career. Better leagues pay more; level 0 is the lowest.</summary>
public readonly record struct CareerCoins(
    int MatchWinCoins, int MatchDrawCoins, int MatchLossCoins, int GoalsScoredCoins,
    int CleanSheetCoins, int HomeStadiumBonusCoins, int MotmCoins, int SeasonObjectivesCoins)
{
    public static CareerCoins At(int level) => new(
        MatchWinCoins: 10 + 2 * level, MatchDrawCoins: 4 + 2 * level, MatchLossCoins: 2 + 2 * level, GoalsScoredCoins: 4 + level,
        CleanSheetCoins: 3 + level, HomeStadiumBonusCoins: 20 + 2 * level, MotmCoins: 10 + 2 * level, SeasonObjectivesCoins: 200 + 50 * level);

    /// <param name="manOfTheMatch">Id of the best player of both teams.</param>
    public Payslip Pay(MatchResult match, int manOfTheMatch)
    {
        (MatchSide my, MatchSide their) = (match.Mine, match.Theirs);
        return new Payslip
        {
            MyTeamId = my.TeamId,
            TheirTeamId = their.TeamId,
            ResultKey = my.Goals > their.Goals ? "match_win" : my.Goals == their.Goals ? "match_draw" : "match_loss",
            Result = my.Goals > their.Goals ? MatchWinCoins : my.Goals == their.Goals ? MatchDrawCoins : MatchLossCoins,
            Goals = my.Goals * GoalsScoredCoins,
            PerGoal = GoalsScoredCoins,
            CleanSheet = their.Goals == 0 ? CleanSheetCoins : 0,
            ManOfTheMatch = my.Players.Any(p => p.Id == manOfTheMatch) ? MotmCoins : 0,
            HomeStadium = match.UserIsHome ? HomeStadiumBonusCoins : 0,
            BestPlayerId = manOfTheMatch,
        };
    }
}

/// <summary>What a match pays, item by item. <see cref="Total"/> is paid when the match is recorded; windows only show it.</summary>
public sealed record Payslip
{
    public int MyTeamId { get; init; }
    public int TheirTeamId { get; init; }
    public string ResultKey { get; init; } = "";
    public int Result { get; init; }
    public int Goals { get; init; }
    public int PerGoal { get; init; } = 1;
    public int CleanSheet { get; init; }
    public int ManOfTheMatch { get; init; }
    public int HomeStadium { get; init; }
    /// <summary>The best player of both teams. 0 if there is none.</summary>
    public int BestPlayerId { get; init; }
    /// <summary>From 1 to 10.</summary>
    public float BestRating { get; init; }
    public int Total => Result + Goals + CleanSheet + ManOfTheMatch + HomeStadium;
}
