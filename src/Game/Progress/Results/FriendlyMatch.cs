namespace Corvane.Dravolin.Progress.Results;

/// <summary>A quick match. It needs a winner, and only achievements and quests remember it.</summary>
internal sealed class FriendlyMatch(GameInfo info) : ICompetition
{
    public bool NeedsWinner(int homeGoals, int awayGoals) => homeGoals == awayGoals;

    public MatchOutcome Record(MatchResult result)
    {
        if (!result.Won) return default;
        IRewards rewards = IRewards.Current;
        if (info.StadiumID == 2) rewards.AchievementUpdate(Core.AchievementQuickMatchWinLondonId);
        if (info.StadiumID == 1) rewards.AchievementUpdate(Core.AchievementQuickMatchWinRioId);
        rewards.AchievementUpdate(result.Weather switch
        {
            1 => Core.AchievementQuickMatchWinSunnyWeatherId,
            2 => Core.AchievementQuickMatchWinRainyWeatherId,
            3 => Core.AchievementQuickMatchWinSnowyWeatherId,
            _ => 0,
        });
        rewards.UpdateDailyQuest(Core.QuestQuickMatchGame, result.Weather, info.StadiumID);
        rewards.AchievementUpdate(info.SpecialMode switch
        {
            SpecialMode.MaxPower => Core.AchievementQuickMatchWinThunderKicksId,
            SpecialMode.RandomPower => Core.AchievementQuickMatchWinCrazyPowerId,
            SpecialMode.BouncyBall => Core.AchievementQuickMatchWinBouncyBallId,
            SpecialMode.NoGoalies => Core.AchievementQuickMatchWinZeroDefenseId,
            SpecialMode.FastPlayers => Core.AchievementQuickMatchWinUltraRushId,
            _ => Core.AchievementQuickMatchWinClassicId,
        });
        return default;
    }
}
