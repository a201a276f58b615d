namespace Corvane.Dravolin.Progress.Results;

internal sealed class SeasonMatch(GameInfo info) : ICompetition
{
    private readonly SeasonSchedule schedule = ProgressManager.Instance.Get<SeasonSchedule>();

    /// <summary>The last match of the season, whoever leads the table.</summary>
    public bool IsFinal => info.Round == schedule.Save?.NumGames;

    public MatchOutcome Record(MatchResult result)
    {
        int team = Competitions.MyTeam(GameType.Season);
        SeasonProgress table = ProgressManager.Instance.Get<SeasonProgress>();
        int before = info.Round > 1 ? table.GetPosition(team) : 0; // before the first match nobody has a position
        if (!schedule.ContinueProgress(info.Round, team, result.Mine.Goals, result.Theirs.Goals, keepSides: false)) return default;
        if (result.SavePlayerStats(table.GetStatsForTeam)) table.SaveProgress();

        IRewards rewards = IRewards.Current;
        if (!result.Won)
        {
            rewards.AchievementStageReset(Core.AchievementSeasonConsecutiveCleanSheetWinsId);
            rewards.AchievementStageReset(Core.AchievementSeasonWinningStreakId);
        }
        else
        {
            if (result.Theirs.Goals == 0) rewards.AchievementUpdate(Core.AchievementSeasonConsecutiveCleanSheetWinsId);
            rewards.AchievementUpdate(Core.AchievementSeasonWinningStreakId);
        }
        int place = table.GetPosition(team);
        return new(schedule.SeasonEnded() && RewardTheEnd(place, rewards), Place: (place, before));
    }

    /// <returns>True if the player's team is champion.</returns>
    private static bool RewardTheEnd(int place, IRewards rewards)
    {
        rewards.AchievementUpdate(Core.AchievementSeasonCompleteId);
        if (place <= 5) rewards.AchievementUpdate(Core.AchievementSeasonFinishTop5Id);
        if (place <= 3) rewards.AchievementUpdate(Core.AchievementSeasonFinishTop3Id);
        if (place != 1) return false;
        rewards.AchievementUpdate(Core.AchievementSeasonWinId);
        ProgressManager.Instance.Get<CareerProgress>().ClaimTrophy(GameType.Season);
        return true;
    }
}
