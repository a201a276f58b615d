using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Progress.Results;

internal static class MyTeam
{
    /// <summary>The team the player has chosen for a mode; 0 none.</summary>
    public static int Of(string key) => GameData.GetInt(key, out int team) ? team : 0;

    public static void AddStatistics(ContentProgress progress, MatchResult result)
    {
        if (result.AddStatistics == null) return;
        GameInfo info = GameInfo.Instance;
        foreach (int team in (ReadOnlySpan<int>)[info.HomeTeamId, info.AwayTeamId])
            if (progress.GetStatsForTeam(team) is { } stats) result.AddStatistics(stats);
        progress.SaveProgress();
    }
}

internal sealed class SeasonMatches : ICompetition
{
    public bool NeedsWinner(int my, int their) => false;

    public TrophyDefinition? Record(MatchResult result, IRewards rewards)
    {
        int team = MyTeam.Of(Core.SelectedSeasonTeamIDKey);
        SeasonSchedule schedule = ProgressManager.Instance.Get<SeasonSchedule>();
        SeasonProgress table = ProgressManager.Instance.Get<SeasonProgress>();
        if (!schedule.ContinueProgress(GameInfo.Instance.Round, team, result.My, result.Their, keepSides: false)) return null;
        MyTeam.AddStatistics(table, result);
        if (result.Won)
        {
            if (result.Their == 0) rewards.Achievement(Core.AchievementSeasonConsecutiveCleanSheetWinsId);
            rewards.Achievement(Core.AchievementSeasonWinningStreakId);
        }
        else
        {
            rewards.ResetAchievement(Core.AchievementSeasonConsecutiveCleanSheetWinsId);
            rewards.ResetAchievement(Core.AchievementSeasonWinningStreakId);
        }
        if (!schedule.SeasonEnded() || !table.SeasonWon(team)) return null;
        rewards.Achievement(Core.AchievementSeasonWinId);
        return Database.Trophies?.GetTrophyByType(GameType.Season);
    }
}

internal sealed class TournamentMatches : ICompetition
{
    private static int Team => MyTeam.Of(Core.SelectedTournamentTeamIDKey);
    private static TournamentProgress Progress => ProgressManager.Instance.Get<TournamentProgress>();

    /// <summary>Both legs count together.</summary>
    public bool NeedsWinner(int my, int their)
    {
        if (Progress.GetMatch(GameInfo.Instance.Round, Team, true) is not { } tie) return false;
        if (tie.FirstGame is not { } first) return !tie.HasTwoMatches && my == their;
        (int mine, int other) = tie.FirstTeamID == Team ? (first.HomeGoals, first.AwayGoals) : (first.AwayGoals, first.HomeGoals);
        return my + mine == their + other;
    }

    public TrophyDefinition? Record(MatchResult result, IRewards rewards)
    {
        int forced = !result.WasShootout ? 0 : result.Won ? 1 : 2;
        if (!Progress.ContinueProgress(GameInfo.Instance.Round, Team, result.My, result.Their, keepSides: false, forced)) return null;
        MyTeam.AddStatistics(Progress, result);
        if (!result.Won)
        {
            World.Current.Preferences.SetInt(HandOff.TournamentMatchLostKey, 1);
            return null;
        }
        rewards.Achievement(GameInfo.Instance.HomeTeamIsPc ? Core.AchievementTournamentWinHomeId : Core.AchievementTournamentWinAwayId);
        if (result.Their == 0) rewards.Achievement(Core.AchievementTournamentCleanSheetId);
        if (!Progress.PlayoffEnded || Progress.MatchesPerStage(TournamentProgressSave.Final).FirstOrDefault()?.WinnerID != Team) return null;
        rewards.Achievement(Core.AchievementTournamentWinFinalsId);
        return Database.Trophies?.GetTrophyByType(GameType.Tournament);
    }
}
