namespace Corvane.Dravolin.Progress.Cups;

/// <summary>
/// The groups' tables. They are never stored: each match has dice of its own, thrown from the number that was drawn with the
/// tournament, so that whoever asks again sees the same results.
/// </summary>
public abstract partial class CupProgress
{
    private string DrawKey => Rules.SaveFile + "Draw";

    /// <summary>As they stand now, the best first: the others have played as often as the player.</summary>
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

    /// <summary>The player's own after so many of its rounds.</summary>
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
            int other = isOfSix ? OpponentsOfSix[i][round] : others.First(o => o != rival && o != i); // of four, two are left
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

    /// <summary>Where everybody meets once, it does not matter who is called the host.</summary>
    private void PlayUnseen(SeasonScheduleGame game)
    {
        bool turned = !Rules.StartsWithKnockout && game.HomeTeamId > game.AwayTeamId;
        (int a, int b) = turned ? (game.AwayTeamId, game.HomeTeamId) : (game.HomeTeamId, game.AwayTeamId);
        int meeting = Rules.StartsWithKnockout ? game.Round : 0; // they meet twice, and not with the same result
        var dice = new RandomSource((ulong)World.Current.Preferences.GetInt(DrawKey) * 1_000_003 + (ulong)(a * 1009 + b + meeting * 1_000_033));
        Utils.AutoPlayGame(a, b, out int goalsA, out int goalsB, dice);
        if (turned) game.SetScore(goalsB, goalsA);
        else game.SetScore(goalsA, goalsB);
    }
}
