namespace Corvane.Dravolin.Progress.Cups;

/// <summary>The matches of the tournament: the player's own, and the unseen ones of all other teams.</summary>
public abstract partial class CupProgress
{
    /// <summary>The opponents of each team in a group of six, round by round, as indexes in the group. Every team meets every other one.</summary>
    private static readonly int[][] OpponentsOfSix =
        [[4, 3, 5, 1, 2], [3, 5, 2, 0, 4], [5, 4, 1, 3, 0], [1, 0, 4, 2, 5], [0, 2, 3, 5, 1], [2, 1, 0, 4, 3]];

    /// <summary>Called when the player chooses a team, or another one. A tournament in progress starts over.</summary>
    public void ChooseTeam(int team)
    {
        UnfinishedMatch.Forget(Rules.Type);
        ClaimTrophy(); // a trophy won but not claimed would be lost with the matches
        CreateMatches(team, IsQualified);
        if (Rules.StartsWithKnockout && IsQualified)
        {
            ProceedToPlayoff(team);
            PromoteToTournament(true);
        }
        SaveProgress();
        IRewards.Current.AchievementStageReset(Rules.Awards.WinsInARow);
        IRewards.Current.AchievementUpdate(Rules.Awards.PickTeam);
    }

    public void CreateGroupStage(int myTeamId, bool isReset) => CreateMatches(myTeamId, isReset);
    public void CreateTournamentStage(int myTeamId, bool isReset) => CreateMatches(myTeamId, isReset);

    private void CreateMatches(int myTeamId, bool isReset)
    {
        if (save == null) return;
        int[] rivals = [.. RivalsInGroup(myTeamId)];
        var group = Rules.GroupMatches.Select((id, i) => new CupMatchProgressNode(id, CupMatchStage.Group, rivals.ElementAtOrDefault(i)));
        var playoff = Rules.PlayoffMatches.Select(id => new CupMatchProgressNode(id, CupMatchStage.PlayOff, 0));
        save.MatchNodes = [.. group, .. playoff, new CupMatchProgressNode(Rules.Trophy, CupMatchStage.Trophy, 0)];
        if (myTeamId > 0 && isReset) (save.MatchNodes[0]!.Open, save.MatchNodes[0]!.Seen) = (true, true);
        World.Current.Preferences.SetInt(Rules.MatchLostKey, 0);
        // Uses separate random numbers, so that drawing them doesn't change the next match.
        World.Current.Preferences.SetInt(DrawKey, World.Current.Random.Apart().Range(1, int.MaxValue));
    }

    private IEnumerable<int> RivalsInGroup(int myTeamId)
    {
        if (Rules.Groups.GetGroupForTeam(myTeamId) is not { } group) return [];
        int place = group.TeamIndex(myTeamId);
        return group.NumTeams == OpponentsOfSix.Length ? OpponentsOfSix[place].Select(i => group[i]) : group.Teams.Where(id => id != myTeamId);
    }

    // ---------------------------------------------------------------- groups

    public SeasonProgressTeam[]? CreateGroup(int groupNum)
    {
        if (Rules.Groups.Groups.ElementAtOrDefault(groupNum - 1) is not { } group) return null;
        SeasonProgressTeam[] table = [.. group.Teams.Select(id => new SeasonProgressTeam(id))];
        foreach (SeasonProgressTeam team in table) team.SetGroup(groupNum);
        return table;
    }

    /// <summary>
    /// Plays all matches of the group and sorts its table. The player's matches count with their real results or, if the player skips the groups, as
    /// 3:0 wins.
    /// </summary>
    public bool GroupStage(int myTeamId, SeasonProgressTeam[] table)
    {
        var fixtures = new SeasonScheduler(table.Length, Rules.StartsWithKnockout ? 2 : 1);
        foreach (SeasonProgressTeam team in table) fixtures.AddTeam(team.ClubId);
        foreach (SeasonScheduleGame game in fixtures.GetAllGamesUntil(fixtures.NumRounds))
        {
            if (!game.Has(myTeamId)) PlayUnseen(game);
            else if (!Rules.StartsWithKnockout) continue;
            else if (game.HomeTeamId == myTeamId) game.SetScore(3, 0);
            else game.SetScore(0, 3);
            Apply(game, table);
        }
        if (!Rules.StartsWithKnockout && Array.Exists(table, t => t.ClubId == myTeamId))
        {
            foreach (CupMatchProgressNode match in Matches.Where(m => m.Stage == CupMatchStage.Group))
            {
                if (!match.Completed) return false;
                var game = new SeasonScheduleGame(0, myTeamId, match.EnemyTeamId);
                game.SetScore(match.MyScore, match.TheirScore);
                Apply(game, table);
            }
        }
        Array.Sort(table, SeasonProgressComparer.Default);
        return true;
    }

    private static void Apply(SeasonScheduleGame game, SeasonProgressTeam[] table)
    {
        foreach (SeasonProgressTeam team in table) team.ApplyGame(game);
    }

    // ---------------------------------------------------------------- knock-out

    /// <summary>Plays the groups and the whole knock-out, assuming that the player wins every tie, and stores his opponents.</summary>
    public bool ProceedToPlayoff(int myTeamId)
    {
        if (save == null || Rules.Groups.GetGroupForTeam(myTeamId) == null) return false;
        var tables = new List<SeasonProgressTeam[]>();
        while (CreateGroup(tables.Count + 1) is { } table)
        {
            if (!GroupStage(myTeamId, table)) return false;
            tables.Add(table);
        }

        int slot = Rules.GroupMatches.Length;
        if (save.GetMatch(slot) is { } first) first.Open = true;
        for ((int Home, int Away)[] ties = Rules.FirstRound([.. tables]); ties.Length > 0; ties = NextRound(ties, myTeamId))
        {
            (int home, int away) = ties.FirstOrDefault(t => t.Home == myTeamId || t.Away == myTeamId);
            int enemy = home == myTeamId ? away : home;
            for (int legs = Rules.IsFirstLeg(slot) ? 2 : 1; legs > 0; legs--) save.GetMatch(slot++)?.SetEnemy(enemy);
        }
        return true;
    }

    private (int, int)[] NextRound((int Home, int Away)[] ties, int myTeamId)
    {
        if (ties.Length < 2) return [];
        int[] winners = [.. ties.Select(t => t.Home == myTeamId || t.Away == myTeamId ? myTeamId : WinnerOf(t))];
        if (Rules.DrawsEachRound && winners.Length > 2) Utils.Reshuffle(winners);
        return [.. winners.Chunk(2).Select(pair => (pair[0], pair[1]))];
    }

    /// <summary>Plays until one team wins. If a team is unknown, the away team goes on.</summary>
    private static int WinnerOf((int Home, int Away) tie)
    {
        if (Database.Teams?.GetTeamById(tie.Home) == null || Database.Teams.GetTeamById(tie.Away) == null) return tie.Away;
        var game = new SeasonScheduleGame(0, tie.Home, tie.Away);
        do game.AutoPlay();
        while (game.HomeScore == game.AwayScore);
        return game.Winner;
    }
}
