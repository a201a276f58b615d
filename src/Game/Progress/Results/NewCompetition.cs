namespace Corvane.Dravolin.Progress.Results;

/// <summary>
/// Starts a competition with the team that the player has chosen: draws the other teams and plays all matches before his first one.
/// </summary>
public static class NewCompetition
{
    internal const int Clubs = 10, Nations = 16;

    public static void BeginSeason(int club)
    {
        UnfinishedMatch.Forget(GameType.Season);
        TeamTypeFlag region = RegionOf(Database.Teams!.GetTeamById(club));
        // The first club's match opens each round, and the others follow at once. So whenever the player looks, all have played equally often.
        TeamDefinition[] clubs = [.. Draw(Database.Teams.GetTeamsByType(TeamType.Club, region), club, Clubs).OrderBy(t => t.ID != club)];
        SeasonProgress table = ProgressManager.Instance.Get<SeasonProgress>();
        SeasonSchedule schedule = ProgressManager.Instance.Get<SeasonSchedule>();
        table.Create(Clubs, clubs, club);
        schedule.Create(Clubs, 1, clubs, club);
        schedule.PlayOthers(table, null, schedule.NextGame, club);
        schedule.SaveProgress();
        table.SaveProgress();
        IRewards rewards = IRewards.Current;
        rewards.AchievementUpdate(Core.AchievementSeasonEnterId);
        rewards.AchievementStageReset(Core.AchievementSeasonWinningStreakId);
        rewards.AchievementStageReset(Core.AchievementSeasonConsecutiveCleanSheetWinsId);
    }

    public static void BeginTournament(int nation)
    {
        UnfinishedMatch.Forget(GameType.Tournament);
        TournamentProgress tournament = ProgressManager.Instance.Get<TournamentProgress>();
        tournament.Create(Nations, Draw(Database.Teams!.Nations, nation, Nations), nation);
        TournamentProgressMatch? mine = tournament.GetMatch(0, nation, true);
        foreach (TournamentProgressMatch tie in tournament.GetAllGamesUntil(null, mine, nation)) tournament.AutoPlayGame(tie);
        tournament.SaveProgress();
        World.Current.Preferences.SetInt(HandOff.TournamentMatchLostKey, 0);
        IRewards.Current.AchievementStageReset(Core.AchievementTournamentGoalsId);
    }

    /// <summary>There are too few clubs from elsewhere for a season of their own, so they play with the American ones.</summary>
    private static TeamTypeFlag RegionOf(TeamDefinition? club)
    {
        if (club == null) return TeamTypeFlag.None;
        if (club.HasType(TeamTypeFlag.Europe)) return TeamTypeFlag.Europe;
        if (club.HasType(TeamTypeFlag.America)) return TeamTypeFlag.America;
        return club.HasType(TeamTypeFlag.Other) ? TeamTypeFlag.America | TeamTypeFlag.Other : TeamTypeFlag.None;
    }

    /// <summary>Draws a number of teams, including the player's.</summary>
    private static TeamDefinition[] Draw(IEnumerable<TeamDefinition> from, int mine, int count)
    {
        TeamDefinition[] teams = [.. from];
        Utils.Reshuffle(teams);
        int at = Array.FindIndex(teams, t => t.ID == mine);
        if (at >= count) (teams[0], teams[at]) = (teams[at], teams[0]);
        return teams[..Math.Min(count, teams.Length)];
    }
}
