using Corvane.Dravolin.DevTools;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Every competition is gone through to its end, many times: nobody gets stuck, and the tables add up.</summary>
public class CompetitionTests
{
    private static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();

    public static TheoryData<string> Cups => ["Copa", "Euro", "LoC", "Qatar"];

    private static CupProgress Cup(string name) => CupRules.Of(Enum.Parse<GameType>(name))!.Progress;

    // ---------------------------------------------------------------- season

    [Fact]
    public void Seasons_end_with_sound_tables_and_the_stronger_clubs_above()
    {
        World world = Worlds.New(3);
        TeamDefinition[] clubs = Database.Teams!.Clubs;
        int better = 0, worse = 0;
        for (int season = 0; season < 200; season++)
        {
            int club = clubs[season % clubs.Length].ID;
            GameData.SetInt(Core.SelectedSeasonTeamIDKey, club);
            world.Preferences.SetInt(HandOff.FinishedKey, 0);
            NewCompetition.BeginSeason(club);
            SeasonProgress table = Get<SeasonProgress>();
            Assert.Equal(1, table.GetWeek(club));
            for (int round = 1; round <= 9; round++)
            {
                Assert.Equal(0, world.Preferences.GetInt(HandOff.FinishedKey));
                Assert.True(Simulator.PlayNext(GameType.Season, Utils.RandomScore(), Utils.RandomScore()));
                Assert.Equal(round, table.GetTeamById(club)!.NumMatches);
            }
            Assert.False(Simulator.PlayNext(GameType.Season, 1, 0));
            Assert.Equal(Core.TypeSeason, world.Preferences.GetInt(HandOff.FinishedKey));

            SeasonProgressTeam[] rows = [.. table.Save!.Teams];
            Assert.Equal(10, rows.Select(r => r.ClubId).Distinct().Count());
            Assert.All(rows, r => Assert.Equal(9, r.NumMatches));
            Assert.Equal(rows.Sum(r => r.NumWins), rows.Sum(r => r.NumLoses));
            Assert.Equal(0, rows.Sum(r => r.NumDraws) % 2);
            Assert.Equal(rows.Sum(r => r.GoalsForward), rows.Sum(r => r.GoalsAgainst));
            Assert.Equal(rows.Select(r => r.NumPoints).OrderDescending(), rows.Select(r => r.NumPoints));
            int Strength(int place) => Database.Teams!.GetTeamById(rows[place].ClubId)!.Stats.Overall;
            if (Strength(0) > Strength(9)) better++;
            if (Strength(0) < Strength(9)) worse++;
        }
        Assert.True(better > 4 * worse, $"champions stronger than the last: {better}, weaker: {worse}");
    }

    /// <summary>With the table of the four-team example, worked out by hand.</summary>
    [Fact]
    public void Between_two_matches_of_the_player_the_others_play_each_of_theirs_once()
    {
        Worlds.New();
        var league = new SeasonScheduler(4, 2);
        foreach (int team in (int[])[1, 2, 3, 4]) league.AddTeam(team);
        string Show(IEnumerable<SeasonScheduleGame> games) => string.Join(' ', games.Select(g => $"{g.HomeTeamId}{g.AwayTeamId}"));
        Assert.Equal("14 23|12 34|13 42|14 23|12 34|13 42", string.Join('|', Enumerable.Range(1, 6).Select(r => Show(league.GetGamesPerRound(r)))));
        Assert.Equal("41 12 31 14 21 13", Show(Enumerable.Range(1, 6).Select(r => league.GetGameForRound(1, r)!)));

        foreach (int me in (int[])[1, 2, 3, 4])
        {
            SeasonScheduleGame?[] mine = [null, .. Enumerable.Range(1, 6).Select(r => league.GetGameForRound(me, r)), null];
            string all = string.Join(' ', mine.Zip(mine[1..], (from, to) => Show(league.GetAllGamesUntil(from, to, me))));
            string others = Show(league.GetAllGamesUntil(6).Where(g => !g.Has(me)));
            Assert.Equal(others, string.Join(' ', all.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        }
        Assert.Equal((1, 4, 0), (league.NextAvailableRoundFor(2, 0), league.NextAvailableRoundFor(2, 3), league.NextAvailableRoundFor(2, 6)));
    }

    [Fact]
    public void A_result_counts_once_and_only_for_who_played()
    {
        Worlds.New();
        GameData.SetInt(Core.SelectedSeasonTeamIDKey, 3);
        NewCompetition.BeginSeason(3);
        SeasonSchedule schedule = Get<SeasonSchedule>();
        Assert.False(schedule.ContinueProgress(0, 3, 1, 0, false));
        Assert.False(schedule.ContinueProgress(1, 99, 1, 0, false));
        Assert.False(schedule.ContinueProgress(10, 3, 1, 0, false));
        Assert.True(schedule.ContinueProgress(1, 3, 2, 1, false));
        Assert.False(schedule.ContinueProgress(1, 3, 5, 0, false));
        SeasonProgressTeam me = Get<SeasonProgress>().GetTeamById(3)!;
        Assert.Equal((1, 2, 1), (me.NumWins, me.GoalsForward, me.GoalsAgainst));
    }

    // ---------------------------------------------------------------- tournament

    [Fact]
    public void Tournaments_end_with_one_winner_whatever_the_player_does()
    {
        World world = Worlds.New(4);
        TeamDefinition[] nations = Database.Teams!.Nations;
        int won = 0;
        for (int n = 0; n < 200; n++)
        {
            int me = nations[n % nations.Length].ID;
            GameData.SetInt(Core.SelectedTournamentTeamIDKey, me);
            world.Preferences.SetInt(HandOff.FinishedKey, 0);
            world.Preferences.SetInt(HandOff.RewardKey, 0);
            NewCompetition.BeginTournament(me);
            TournamentProgress cup = Get<TournamentProgress>();
            int legs = 0;
            bool always = n % 4 == 0;
            while (Simulator.PlayNext(GameType.Tournament, always ? 2 : Utils.RandomScore(), always ? 1 : Utils.RandomScore()))
            {
                legs++;
                // Nobody is ahead of the player.
                if (cup.GetMatch(cup.GetStage(me, true), me, true) is { } tie)
                    Assert.All(cup.MatchesPerStage(tie.Stage), t => Assert.True(t.Legs.Count() <= tie.Legs.Count() + 1));
            }
            Assert.True(cup.PlayoffEnded);
            Assert.Equal([8, 4, 2, 1], Enumerable.Range(0, 4).Select(s => cup.MatchesPerStage(s).Count()));
            Assert.All(cup.Save!.Matches, m => Assert.True(m.WinnerID == m.FirstTeamID || m.WinnerID == m.SecondTeamID));
            Assert.All(cup.MatchesPerStage(0), m => Assert.NotEqual(m.FirstTeamID, m.SecondTeamID));
            bool champion = cup.MatchesPerStage(3).Single().WinnerID == me;
            Assert.Equal(Core.TypeTournament, world.Preferences.GetInt(HandOff.FinishedKey));
            Assert.Equal(champion ? Core.TypeTournament : 0, world.Preferences.GetInt(HandOff.RewardKey));
            if (always) Assert.True(champion && legs == 7);
            if (champion) won++;
        }
        Assert.InRange(won, 50, 199);
    }

    [Theory]
    [InlineData(2, 1, 1, 2, 0, true)] // level on aggregate
    [InlineData(0, 1, 2, 0, 0, false)]
    [InlineData(1, 1, 2, 3, 2, false)] // lost on penalties: one goal more
    public void Two_legs_count_together(int my1, int their1, int my2, int their2, int forced, bool needsWinner)
    {
        Worlds.New();
        int me = Database.Teams!.Nations[0].ID;
        GameData.SetInt(Core.SelectedTournamentTeamIDKey, me);
        NewCompetition.BeginTournament(me);
        TournamentProgress cup = Get<TournamentProgress>();
        Assert.True(cup.ContinueProgress(0, me, my1, their1, false, 0));
        TournamentProgressMatch tie = cup.GetMatch(0, me, true)!;
        GameInfo.Instance.SetTournamentGame(1, 0);
        GameInfo.Instance.SetHomeTeamId(me, true, KitType.Home, 0);
        Assert.Equal(needsWinner, Competitions.Of(GameInfo.Instance).NeedsWinner(my2, their2));
        cup.ContinueProgress(0, me, my2, their2, false, forced);
        if (forced == 2) Assert.NotEqual(me, tie.WinnerID);
        if (forced == 0 && !needsWinner) Assert.Equal(me, tie.WinnerID);
    }

    // ---------------------------------------------------------------- cups

    [Theory]
    [MemberData(nameof(Cups))]
    public void A_cup_leads_every_team_to_the_trophy(string name)
    {
        World world = Worlds.New(5);
        CupProgress cup = Cup(name);
        foreach (int team in cup.Rules.Groups.Groups.SelectMany(g => g.Teams))
        {
            cup.Create();
            GameData.SetInt(cup.Rules.TeamKey, 0);
            Assert.False(cup.PromoteToTournament(false));
            while (Simulator.PlayCupLevel(cup, team)) { }
            Assert.True(cup.IsQualified && !cup.IsInPlayoff == (cup.Rules.GroupMatches.Length > 0));
            Assert.Equal(cup.Rules.QualifyFinished, world.Preferences.GetInt(HandOff.FinishedKey));

            int expected = cup.Rules.GroupMatches.Length + cup.Rules.PlayoffMatches.Length, played = 0;
            while (played <= expected)
            {
                CupMatchProgressNode? match = cup.Save!.Matches.FirstOrDefault(
                    m => m is { Open: true, Completed: false, Stage: not CupMatchStage.Trophy });
                if (match == null) break;
                Assert.True(match.EnemyTeamId > 0 && match.EnemyTeamId != team);
                int slot = cup.Save.GetMatchIndex(match.LevelId);
                if (!cup.Rules.IsFirstLeg(slot))
                {
                    int enemy = match.EnemyTeamId;
                    Assert.True(Simulator.PlayNext(cup.Rules.Type, 0, 9)); // lost: the same opponent waits
                    Assert.True(!match.Completed && match.EnemyTeamId == enemy && GameInfo.Instance.IsMatchLost);
                    if (cup.Rules.IsSecondLeg(slot)) Assert.True(Simulator.PlayNext(cup.Rules.Type, 1, 0)); // both legs again
                }
                Assert.True(Simulator.PlayNext(cup.Rules.Type, 3, 1));
                Assert.True(match.Completed);
                played++;
            }
            Assert.Equal(expected, played);
            Assert.True(cup.TrophyIsOpenNotClaimed && cup.PlayoffStageIsDone);
            Assert.Equal(cup.Rules.PlayoffFinished, world.Preferences.GetInt(HandOff.FinishedKey));
            cup.ClaimTrophy();
            Assert.True(cup.TrophyIsClaimed);
            int[] enemies = [.. cup.Save!.Matches.Where(m => m.Stage == CupMatchStage.Group).Select(m => m.EnemyTeamId)];
            Assert.Equal(enemies.Length, enemies.Distinct().Count());
        }
    }

    [Fact]
    public void Nobody_of_one_association_meets_early_if_it_can_be_helped()
    {
        Worlds.New(6);
        CupProgress cup = Cup("LoC");
        int same = 0, all = 0;
        for (int i = 0; i < 100; i++)
        {
            var tables = Enumerable.Range(1, 8).Select(g => cup.CreateGroup(g)!).ToArray();
            foreach (SeasonProgressTeam[] table in tables) cup.GroupStage(0, table);
            foreach ((int home, int away) in cup.Rules.FirstRound(tables))
            {
                all++;
                if (Database.Teams!.GetTeamById(home)!.Association == Database.Teams.GetTeamById(away)!.Association) same++;
            }
        }
        Assert.True(same < all / 20, $"{same} of {all}");
    }

    /// <summary>Whom the best thirds of these groups meet: the winners of B, C, E and F.</summary>
    [Theory]
    [InlineData("ABCD", "ADBC")]
    [InlineData("CDEF", "FEDC")]
    [InlineData("ADEF", "EFDA")]
    public void Best_thirds_are_sent_to_their_winners(string groups, string rivals)
    {
        Worlds.New();
        // Team 100 g + p: place p in group g. Thirds of the named groups have won once more.
        SeasonProgressTeam[] Table(int group) => [.. Enumerable.Range(1, 4).Select(place => new SeasonProgressTeam(100 * group + place))];
        SeasonProgressTeam[][] tables = [.. Enumerable.Range(1, 6).Select(Table)];
        foreach (char group in groups)
        {
            var game = new SeasonScheduleGame(1, tables[group - 'A'][2].ClubId, 999);
            game.SetScore(1, 0);
            tables[group - 'A'][2].ApplyGame(game);
        }
        (int Home, int Away)[] ties = CupRules.Euro.FirstRound(tables);
        char RivalOf(char winner) => (char)('A' - 1 + ties.Single(t => t.Home == 100 * (winner - 'A' + 1) + 1).Away / 100);
        Assert.Equal(rivals, string.Concat("BCEF".Select(RivalOf)));
    }

    [Fact]
    public void A_second_leg_is_decided_by_both()
    {
        Worlds.New(7);
        CupProgress cup = Cup("LoC");
        while (Simulator.PlayCupLevel(cup, cup.Rules.Groups[0]![0])) { }
        Simulator.PlayNext(cup.Rules.Type, 0, 3);
        CupMatchProgressNode second = cup.Save!.GetMatch(1)!;
        Assert.True(cup.Save.FirstMatch!.Completed && second.Open);
        Assert.True(cup.PlayerLostMatch);
        Simulator.PlayNext(cup.Rules.Type, 2, 0);
        Assert.True(cup.Save.FirstMatch is { Open: true, Completed: false } && !second.Open); // out: the whole tie again
        Simulator.PlayNext(cup.Rules.Type, 0, 3);
        Competitions.Next(cup.Rules.Type)!.Prepare();
        Assert.True(Competitions.Of(GameInfo.Instance).NeedsWinner(0, 3)); // away: three behind, three ahead
        Simulator.PlayNext(cup.Rules.Type, 4, 0);
        Assert.True(second.Completed);
    }

    /// <summary>The winner of the kicks goes on, also when he has lost this leg by goals.</summary>
    [Theory]
    [InlineData(2, 1, 1, 2, true)]
    [InlineData(2, 1, 1, 2, false)]
    [InlineData(1, 3, 3, 1, true)]
    [InlineData(1, 3, 3, 1, false)]
    public void Kicks_after_a_second_leg_decide_the_tie(int my1, int their1, int my2, int their2, bool won)
    {
        Worlds.New(7);
        CupProgress cup = Cup("LoC");
        while (Simulator.PlayCupLevel(cup, cup.Rules.Groups[0]![0])) { }
        Simulator.PlayNext(cup.Rules.Type, my1, their1);
        CupMatchProgressNode second = cup.Save!.GetMatch(1)!;
        GameInfo.Instance.SetCupGame(cup.Rules.Type, second.LevelId, 0, 1);
        Competitions.Of(GameInfo.Instance).Record(new MatchResult
        {
            Home = new MatchSide(second.EnemyTeamId, their2 + (won ? 0 : 1), 0, []),
            Away = new MatchSide(cup.MyTeam, my2 + (won ? 1 : 0), 0, []),
            UserIsHome = false, Shootout = won ? (3, 4) : (4, 3),
        });
        Assert.Equal(won, second.Completed);
    }

    [Fact]
    public void Another_team_begins_the_tournament_anew()
    {
        Worlds.New(8);
        foreach (string name in (string[])["Copa", "Euro", "LoC", "Qatar"])
        {
            CupProgress cup = Cup(name);
            int[] teams = [.. cup.Rules.Groups[1]!.Teams];
            while (Simulator.PlayCupLevel(cup, teams[0])) { }
            Simulator.PlayNext(cup.Rules.Type, 2, 0);
            GameData.SetInt(cup.Rules.TeamKey, teams[2]);
            cup.ChooseTeam(teams[2]);
            Assert.True(cup.Save!.FirstMatch is { Open: true, Seen: true, Completed: false, WasPlayed: false });
            Assert.DoesNotContain(cup.Save.Matches.Skip(1), m => m.Open);
            Assert.True(Simulator.PlayNext(cup.Rules.Type, 1, 0));
        }
    }

    [Fact]
    public void A_match_once_won_stays_won()
    {
        Assert.True(ProfileMaker.Prepare(Worlds.New(), "cup-running"));
        CupProgress cup = Cup("Copa");
        CupMatchProgressNode first = cup.Save!.FirstMatch!;
        GameInfo.Instance.SetCopaGame(first.LevelId);
        Simulator.EndMatch(0, 5);
        Assert.Equal((true, 2, 1), (first.Completed, first.MyScore, first.TheirScore));
        Simulator.EndMatch(3, 1); // better: his place in the group is still open
        Assert.Equal((3, 1), (first.MyScore, first.TheirScore));
        while (Simulator.PlayNext(cup.Rules.Type, 1, 0)) { }
        Assert.True(cup.TrophyIsOpenNotClaimed);
        GameInfo.Instance.SetCopaGame(first.LevelId);
        Simulator.EndMatch(9, 0); // the knock-out was drawn from the groups as they stood
        Assert.Equal((3, 1), (first.MyScore, first.TheirScore));
    }

    // ---------------------------------------------------------------- career

    [Fact]
    public void The_career_opens_node_by_node_to_its_last()
    {
        Worlds.New();
        CareerProgress career = Get<CareerProgress>();
        Assert.Equal([1], career.Save!.Nodes.Where(n => n.Value.Open).Select(n => n.Key));
        int steps = 1;
        while (Simulator.PlayCareerNode(upTo: Core.BasicsLastTrophyNodeId)) steps++;
        Assert.True(career.LastTrophyIsClaimed);
        Assert.InRange(steps, 8, 14); // the way to the hub is short
        while (Simulator.PlayCareerNode()) { }
        foreach (CareerDefinition level in Database.Career!.AllLevels)
        {
            Assert.True(career.GetProgressById(level.Id, out CareerProgressNode? node));
            Assert.True(node!.Completed == (level.Type != CareerNodeType.Special), level.Name);
        }
        Assert.True(career.GetStats(out int total, out int completed) && total == completed);
        Assert.All(Enumerable.Range(1, 7), t => Assert.True(career.IsTrophyClaimed(t)));
    }

    // ---------------------------------------------------------------- daily challenges

    [Fact]
    public void Whoever_wins_his_cycles_climbs_to_the_last_division()
    {
        Worlds.New(9);
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        daily.Begin("Ada");
        Assert.Equal([2, 3, 13, 9, 15], daily.Save!.Cycle!.Items.Select(i => i.LevelId));
        int cycles = 0;
        for (; daily.Save.Ladder!.CurrentDivision < 4; cycles++)
        {
            Assert.True(cycles < 60);
            Assert.Equal(11, daily.Save.Ladder.Items.Count());
            while (Simulator.PlayDailyLevel()) { }
            Assert.True(daily.CycleIsComplete && daily.IsFullPointCycle);
            bool leads = daily.Save.Ladder.GetItem(0)!.IsPc;
            Assert.Equal(leads, daily.Save.Cycle.SpecialMode!.Open);
            int division = daily.Save.Ladder.CurrentDivision;
            Assert.Equal(leads ? division + 1 : null, daily.PromotedTo);
            CycleEnd end = daily.EndCycle(doubleRewardsNext: cycles % 2 == 0)!;
            Assert.Equal((leads, division, leads ? division + 1 : division), (end.DivisionUp, end.From, end.To));
            Assert.Equal(leads, end.Trophy != null);
        }
        Assert.InRange(cycles, 4, 20);
    }

    /// <summary>The clock is set forwards and backwards, and the game is started anew in between.</summary>
    [Fact]
    public void The_clock_wins_no_cycle_twice()
    {
        var platform = new HeadlessPlatform { DataFolder = Folders.New() };
        var world = new World(platform: platform);
        Get<DailyChallengeProgress>().Begin("Ada");
        while (Simulator.PlayDailyLevel()) { }
        int points = Get<DailyChallengeProgress>().Save!.Ladder!.GetPcPlayer()!.Points;
        (double, bool, bool)[] cases = [(23, false, true), (24.5, true, true), (48.1, true, false), (-72, false, true)];
        foreach ((double hours, bool isUp, bool doubles) in cases)
        {
            platform.UtcNow += TimeSpan.FromHours(hours);
            world.Close();
            world = new World(platform: platform);
            DailyChallengeProgress daily = Get<DailyChallengeProgress>();
            int cycle = daily.Save!.CycleNum;
            Assert.Equal(isUp, daily.IsTimeUp(out bool doubled));
            if (isUp)
            {
                Assert.Equal(doubles, doubled);
                daily.EndCycle(doubled);
                Assert.Equal((cycle + 1, false), (daily.Save.CycleNum, daily.IsTimeUp(out _)));
                Assert.DoesNotContain(daily.Save.Cycle!.Items, i => i.Completed);
            }
            daily.Save.ValidTimeSpan(out TimeSpan left);
            Assert.InRange(left.TotalHours, 0, 24);
            platform.UtcNow -= TimeSpan.FromHours(isUp ? 0 : hours);
        }
        Assert.True(points > 0);
    }

    [Fact]
    public void A_level_booked_again_counts_the_difference()
    {
        Worlds.New();
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        daily.Begin("Ada");
        int first = daily.Save!.Cycle!.GetItemByIndex(0)!.LevelId;
        DailyChallengeProgressLadderItem me = daily.Save.Ladder!.GetPcPlayer()!;
        Assert.False(daily.Book(first, false, 0));
        Assert.Equal((0, 0), (me.Points, me.RoundNum));
        Assert.True(daily.Book(first, true, 80));
        Assert.False(daily.Book(first, true, 240));
        Assert.False(daily.Book(first, true, 160));
        Assert.Equal((240, 1), (me.Points, me.RoundNum));
        Assert.True(daily.Save.Cycle.GetItemByIndex(1)!.Open);
    }

    [Fact]
    public void Every_profile_can_be_prepared()
    {
        foreach (string name in ProfileMaker.Names) Assert.True(ProfileMaker.Prepare(Worlds.New(), name), name);
        Assert.False(ProfileMaker.Prepare(Worlds.New(), "none"));
        Assert.True(Get<CareerProgress>().Save != null);
    }
}
