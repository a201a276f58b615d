namespace Corvane.Dravolin.Progress.Cups;

/// <summary>The achievements of a cup. 0 if the cup has none of that kind.</summary>
public sealed record CupAwards
{
    public required AchievementCategoryType Category { get; init; }
    public required int PickTeam { get; init; }
    public required int AllStars { get; init; }
    public required int Qualify { get; init; }
    public required int Unbeaten { get; init; }
    /// <summary>For winning the cup with a different team than last time.</summary>
    public required int OtherTeam { get; init; }
    public int Goals { get; init; }
    /// <summary>For playing a level again that is already won.</summary>
    public int LevelAgain { get; init; }
    public int WinsInARow { get; init; }
    public int CleanSheet { get; init; }
    public int Shootout { get; init; }
    /// <summary>For winning a match longer than the shortest.</summary>
    public int LongMatch { get; init; }
    /// <summary>For a number of goals in one match.</summary>
    public (int Achievement, int Goals) Feast { get; init; }

    internal static readonly CupAwards
        Copa = new()
        {
            Category = AchievementCategoryType.Copa, PickTeam = Core.AchievementCopaEnterId, AllStars = Core.AchievementCopaMaxStarsId,
            Qualify = Core.AchievementCopaTournamentQualificationId, Unbeaten = Core.AchievementCopaNoLossId,
            OtherTeam = Core.AchievementCopaDifferentTeamId, Goals = Core.AchievementCopaGoalsId,
        },
        Euro = new()
        {
            Category = AchievementCategoryType.Euro, PickTeam = Core.AchievementEuroEnterId, AllStars = Core.AchievementEuroMaxStarsId,
            Qualify = Core.AchievementEuroTournamentQualificationId, Unbeaten = Core.AchievementEuroNoLossId,
            OtherTeam = Core.AchievementEuroDifferentTeamId, LevelAgain = Core.AchievementEuroReplayNodesId,
            WinsInARow = Core.AchievementEuroConsecutiveWinsId, CleanSheet = Core.AchievementEuroCleanSheetMatchesId,
            Shootout = Core.AchievementEuroPenaltyWinId, LongMatch = Core.AchievementEuroGameLenghtWinId,
            Feast = (Core.AchievementEuroFiveGoalsId, 5),
        },
        LoC = new()
        {
            Category = AchievementCategoryType.Champions, PickTeam = Core.AchievementChampionsEnterId, AllStars = Core.AchievementChampionsMaxStarsId,
            Qualify = Core.AchievementChampionsTournamentQualificationId, Unbeaten = Core.AchievementChampionsNoLossId,
            OtherTeam = Core.AchievementChampionsDifferentTeamId, Goals = Core.AchievementChampionsGoalsId,
        },
        Qatar = new()
        {
            Category = AchievementCategoryType.Qatar, PickTeam = Core.AchievementQatarEnterId, AllStars = Core.AchievementQatarMaxStarsId,
            Qualify = Core.AchievementQatarTournamentQualificationId, Unbeaten = Core.AchievementQatarNoLossId,
            OtherTeam = Core.AchievementQatarDifferentTeamId, LevelAgain = Core.AchievementQatarReplayNodesId,
            WinsInARow = Core.AchievementQatarConsecutiveWinsId, CleanSheet = Core.AchievementQatarCleanSheetMatchesId,
            Feast = (Core.AchievementQatarScoreGoalsId, 3),
        };
}
