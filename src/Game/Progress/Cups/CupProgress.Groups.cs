namespace Corvane.Dravolin.Progress.Cups;

/// <summary>
/// The group tables. They aren't stored: the results are computed from a random number drawn with the tournament, and so are always the same.
/// </summary>
public abstract partial class CupProgress
{
    private string DrawKey => Rules.SaveFile + "Draw";

    /// <summary>The current tables, best team first. All teams have played as many matches as the player.</summary>
    public IEnumerable<SeasonProgressTeam[]> GroupTables()
    {
        int mine = MyTeam, rounds = RoundsPlayed;
        for (int number = 1; CreateGroup(number) is { } table; number++)
        {
            if (Rules.StartsWithKnockout ? IsQualified : GroupStageIsDone) GroupStage(mine, table);
            else if (!Rules.StartsWithKnockout)
                for (int round = 0; round < rounds; round++) PlayRound(table, round, mine);
            Array.Sort(table, SeasonProgressComparer.Default);
            yield return table;
        }
    }

    /// <summary>The table of the player's group after this many rounds.</summary>
    public SeasonProgressTeam[] MyGroup(int rounds)
    {
        int mine = MyTeam, number = 1;
        SeasonProgressTeam[]? table;
        while ((table = CreateGroup(number)) != null && !Array.Exists(table, t => t.ClubId == mine)) number++;
        if (table == null) return [];
        for (int round = 0; round < rounds; round++) PlayRound(table, round, mine);
        Array.Sort(table, SeasonProgressComparer.Default);
        return table;
    }

    public int RoundsPlayed => Matches.Count(m => m is { Stage: CupMatchStage.Group, Completed: true });

    private void PlayRound(SeasonProgressTeam[] table, int round, int mine)
    {
        int[] teams = [.. table.Select(t => t.ClubId)];
        int first = Math.Max(0, Array.IndexOf(teams, mine));
        bool isOfSix = teams.Length == OpponentsOfSix.Length;
        int[] others = [.. Enumerable.Range(0, teams.Length).Where(i => i != first)];
        int rival = isOfSix ? OpponentsOfSix[first][round] : others[round];
        Play(first, rival);
        foreach (int i in others)
        {
            if (i == rival) continue;
            int other = isOfSix ? OpponentsOfSix[i][round] : others.First(o => o != rival && o != i); // in a group of four, two teams are left
            if (other > i) Play(i, other);
        }

        void Play(int a, int b)
        {
            var game = new SeasonScheduleGame(round + 1, teams[a], teams[b]);
            CupMatchProgressNode? played = teams[a] != mine ? null
                : Matches.FirstOrDefault(m => m.Stage == CupMatchStage.Group && m.EnemyTeamId == teams[b]);
            if (played != null) game.SetScore(played.MyScore, played.TheirScore);
            else PlayUnseen(game);
            Apply(game, table);
        }
    }

    /// <summary>
    /// Plays a match with its own random numbers. If teams meet only once, the result doesn't depend on who is called the home team.
    /// </summary>
    private void PlayUnseen(SeasonScheduleGame game)
    {
        bool turned = !Rules.StartsWithKnockout && game.HomeTeamId > game.AwayTeamId;
        (int a, int b) = turned ? (game.AwayTeamId, game.HomeTeamId) : (game.HomeTeamId, game.AwayTeamId);
        int meeting = Rules.StartsWithKnockout ? game.Round : 0; // they meet twice, and the results must differ
        var dice = new RandomSource((ulong)World.Current.Preferences.GetInt(DrawKey) * 1_000_003 + (ulong)(a * 1009 + b + meeting * 1_000_033));
        Utils.AutoPlayGame(a, b, out int goalsA, out int goalsB, dice);
        if (turned) game.SetScore(goalsB, goalsA);
        else game.SetScore(goalsA, goalsB);
    }
}
