namespace Corvane.Dravolin.Foundation;

/// <summary>Ids that the content files and the code share: achievements, daily quests and season objectives.</summary>
public static partial class Core
{
    public const int
        AchievementBasicsPickClubId = 1,
        AchievementBasicsReachLevelId = 2,
        AchievementBasicsClaimMotioId = 3,
        AchievementBasicsClaimVelitorId = 4,
        AchievementBasicsClaimDirigentesId = 5,
        AchievementBasicsClaimMunioId = 6,
        AchievementBasicsClaimEventumId = 7,
        AchievementBasicsClaimIlludoId = 8,
        AchievementBasicsClaimVictoriaId = 9,
        AchievementBasicsAllMovementId = 10,
        AchievementBasicsAllPassId = 11,
        AchievementBasicsAllShootId = 12,
        AchievementBasicsAllKickId = 13,
        AchievementBasicsAllDefendId = 14,
        AchievementBasicsAllTrickId = 15,
        AchievementBasicsAllSpecialId = 16;

    public const int
        AchievementDailyChallengeProfileId = 17,
        AchievementDailyChallengeFullCycleId = 18,
        AchievementDailyChallengeDoubleBonusId = 19,
        AchievementDailyChallengeSilverId = 20,
        AchievementDailyChallengeGoldId = 21,
        AchievementDailyChallengePlatinumId = 22,
        AchievementDailyChallengeDiamondId = 23,
        AchievementDailyChallengeUltraRushId = 24,
        AchievementDailyChallengeZeroDefenceId = 25,
        AchievementDailyChallengeBouncyBallId = 26,
        AchievementDailyChallengeCrazyPowerId = 27,
        AchievementDailyChallengeThunderKicksId = 28,
        AchievementDailyChallengeReplayLevelId = 29;

    public const int
        AchievementCopaMaxStarsId = 30,
        AchievementCopaTournamentQualificationId = 31,
        AchievementCopaCompleteId = 32,
        AchievementCopaGoalsId = 33,
        AchievementCopaDifferentTeamId = 34,
        AchievementCopaNoLossId = 35,
        AchievementCopaEnterId = 36;

    public const int
        AchievementChampionsMaxStarsId = 37,
        AchievementChampionsTournamentQualificationId = 38,
        AchievementChampionsCompleteId = 39,
        AchievementChampionsGoalsId = 40,
        AchievementChampionsDifferentTeamId = 41,
        AchievementChampionsNoLossId = 42,
        AchievementChampionsEnterId = 43;

    public const int
        AchievementTournamentWinHomeId = 44,
        AchievementTournamentWinAwayId = 45,
        AchievementTournamentReachQuarterfinalsId = 46,
        AchievementTournamentReachSemifinalsId = 47,
        AchievementTournamentReachFinalsId = 48,
        AchievementTournamentWinFinalsId = 49,
        AchievementTournamentNoLossId = 50,
        AchievementTournamentCompleteId = 51,
        AchievementTournamentDifferentTeamId = 102,
        AchievementTournamentCleanSheetId = 103,
        AchievementTournamentGoalsId = 104;

    public const int
        AchievementSeasonCompleteId = 52,
        AchievementSeasonWinId = 53,
        AchievementSeasonFinishTop3Id = 54,
        AchievementSeasonFinishTop5Id = 55,
        AchievementSeasonWinningStreakId = 105,
        AchievementSeasonConsecutiveCleanSheetWinsId = 106,
        AchievementSeasonEnterId = 107;

    public const int
        AchievementQuickMatchWinRioId = 56,
        AchievementQuickMatchWinLondonId = 57,
        AchievementQuickMatchWinSunnyWeatherId = 58,
        AchievementQuickMatchWinRainyWeatherId = 59,
        AchievementQuickMatchWinSnowyWeatherId = 60,
        AchievementQuickMatchWinUltraRushId = 61,
        AchievementQuickMatchWinZeroDefenseId = 62,
        AchievementQuickMatchWinCrazyPowerId = 63,
        AchievementQuickMatchWinThunderKicksId = 64,
        AchievementQuickMatchWinBouncyBallId = 65,
        AchievementQuickMatchWinClassicId = 66,
        AchievementQuickMatchUseRandomId = 67;

    public const int
        AchievementGeneralDailyLoginId = 68,
        AchievementGeneralMatchPlayId = 69,
        AchievementGeneralMatchWinId = 70,
        AchievementGeneralDailyChallengeReplayId = 71,
        AchievementGeneralDailyChallengeConsecutiveId = 72,
        AchievementGeneralGoalsId = 73,
        AchievementGeneralPassesId = 74,
        AchievementGeneralTacklesId = 75,
        AchievementGeneralSlidesId = 76,
        AchievementGeneralThrowInsId = 77,
        AchievementGeneralCornerKicksId = 78,
        AchievementGeneralTrickPlayersId = 79,
        AchievementGeneralPenaltyGoalsId = 80,
        AchievementGeneralPenaltyCatchesId = 81,
        AchievementGeneralPenaltyWinId = 82,
        AchievementGeneralPenaltyLossId = 83,
        AchievementGeneralDistanceId = 84,
        AchievementGeneralModifyMatchLengthId = 85;

    public const int
        AchievementTeamManagementAnyTeamId = 86,
        AchievementTeamManagementFullTeamId = 87,
        AchievementTeamManagementNationsId = 88,
        AchievementTeamManagementClubsId = 89;

    public const int
        AchievementEuroEnterId = 90,
        AchievementEuroTournamentQualificationId = 91,
        AchievementEuroCompleteId = 92,
        AchievementEuroDifferentTeamId = 93,
        AchievementEuroNoLossId = 94,
        AchievementEuroMaxStarsId = 95,
        AchievementEuroReplayNodesId = 96,
        AchievementEuroCleanSheetMatchesId = 97,
        AchievementEuroFiveGoalsId = 98,
        AchievementEuroPenaltyWinId = 99,
        AchievementEuroGameLenghtWinId = 100,
        AchievementEuroConsecutiveWinsId = 101;

    public const int
        AchievementQatarEnterId = 108,
        AchievementQatarMaxStarsId = 109,
        AchievementQatarTournamentQualificationId = 110,
        AchievementQatarCompleteId = 111,
        AchievementQatarDifferentTeamId = 112,
        AchievementQatarNoLossId = 113,
        AchievementQatarReplayNodesId = 114,
        AchievementQatarCleanSheetMatchesId = 115,
        AchievementQatarScoreGoalsId = 116,
        AchievementQatarConsecutiveWinsId = 117;

    public const int
        QuestMaxNode = 1,
        QuestQuickMatchGoals = 2,
        QuestFreeCoinLadder = 3,
        QuestDailyChallengesCycle = 4,
        QuestQuickMatchGame = 5,
        QuestEditPlayers = 6,
        QuestSingleMatchGoals = 7,
        QuestPasses = 8,
        QuestTackles = 9,
        QuestSlides = 10,
        QuestTricks = 11,
        QuestPenaltyGoals = 12,
        QuestPenaltyDefend = 13,
        QuestDistance = 14,
        QuestCleanSheetMatches = 15,
        QuestHattricks = 16;

    // Season objectives are numbered from 1 in each of their four groups: standing, player statistics, matches, general.
    public const int
        SeasonObjectiveWinLeague = 1,
        SeasonObjectiveNoWorseThanX = 2,
        SeasonObjectiveBetterThanX = 3,
        SeasonObjectiveFinishTopX = 4;

    public const int
        SeasonObjectiveScoreXHattricks = 1,
        SeasonObjectiveScoreXTimes = 2,
        SeasonObjectiveAssistXTimes = 3,
        SeasonObjectiveBestAssister = 4,
        SeasonObjectiveBestStriker = 5;

    public const int
        SeasonObjectiveDontLoseMoreThanXGames = 1,
        SeasonObjectiveUndefeatedTeam = 2,
        SeasonObjectiveDontLoseXGamesInARow = 3,
        SeasonObjectiveWinXTimesInARow = 4,
        SeasonObjectiveWinXMatches = 5;

    public const int
        SeasonObjectiveDontGetMoreThanXGoals = 1,
        SeasonObjectiveReachXPoints = 2,
        SeasonObjectiveScoreXGoals = 3;
}
