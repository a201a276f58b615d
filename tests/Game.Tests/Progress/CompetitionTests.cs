/*
 * Drives the season, the tournament and the career to their ends and checks the tables, winners
 * and trophies they leave. Each test starts with Worlds.New, because the selected team,
 * GameInfo.Instance, the preferences and the progress objects are shared state. The usual path is
 * to store the selected team, begin the competition, fetch its progress object and call Simulator
 * until it returns false. Tests of single rules give scores straight to the schedule or progress
 * object instead.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Plays every competition to its end, many times. Nobody may get stuck, and the tables must be correct.</summary>
public class CompetitionTests
{
    /// <summary>A player who leads away from home must not read that he is behind.</summary>
    [Theory, InlineData(1, "43'  0 - 1"), InlineData(2, "43'  1 - 0")]
    public void A_match_in_progress_names_the_players_goals_first(int mine, string standing)
    {
        Worlds.New();
        var match = new Fixture(Home: 1, Away: 2, mine, "", info => info.SetTournamentGame(0, 1));
        // Prepare comes first because Keep works on GameInfo.Instance. Goals are stored home
        // first, so (0, 1) reads 0 - 1 for team 1 and 1 - 0 for team 2.
        match.Prepare();
        new UnfinishedMatch(43, Goals: (0, 1), default, [], [new float[9], new float[9]], [], null, default).Keep(GameInfo.Instance);
        Assert.Equal(standing, match.Standing);
    }

    // ---------------------------------------------------------------- season

    [Fact]
    public void Seasons_end_with_correct_tables_and_stronger_clubs_on_top()
    {
        World world = Worlds.New(3);
        TeamDefinition[] clubs = Database.Teams!.Clubs;
        int better = 0, worse = 0;
        for (int season = 0; season < 200; season++)
        {
            int club = clubs[season % clubs.Length].ID;
            GameData.SetInt(Core.SelectedSeasonTeamIDKey, club);
            // All 200 seasons share this key. Without the reset, the check before each round would
            // still see the end of the previous season.
            world.Preferences.SetInt(HandOff.FinishedKey, 0);
            NewCompetition.BeginSeason(club);
            SeasonProgress table = Get<SeasonProgress>();
            Assert.Equal(1, table.GetWeek(club));
            for (int round = 1; round <= 9; round++)
            {
                Assert.Equal(0, world.Preferences.GetInt(HandOff.FinishedKey));
                Assert.True(Simulator.PlayNext(GameType.Season, Utils.RandomScore(), Utils.RandomScore()));
                Assert.All(table.Save!.Teams, row => Assert.Equal(round, row.NumMatches)); // so the table is fair whenever the player sees it
            }
            Assert.False(Simulator.PlayNext(GameType.Season, 1, 0));
            Assert.Equal(Core.TypeSeason, world.Preferences.GetInt(HandOff.FinishedKey));

            SeasonProgressTeam[] rows = [.. table.Save!.Teams];
            Assert.Equal(10, rows.Select(r => r.ClubId).Distinct().Count());
            Assert.All(rows, r => Assert.Equal(9, r.NumMatches));
            // A match gives one win and one loss, or two draws, so wins equal losses and the sum
            // of draws is even.
            Assert.Equal(rows.Sum(r => r.NumWins), rows.Sum(r => r.NumLoses));
            Assert.Equal(0, rows.Sum(r => r.NumDraws) % 2);
            Assert.Equal(rows.Sum(r => r.GoalsForward), rows.Sum(r => r.GoalsAgainst));
            // Compares the points with a sorted copy, so the saved rows must already be in table
            // order. Strength relies on that: place 0 is the champion, place 9 the last.
            Assert.Equal(rows.Select(r => r.NumPoints).OrderDescending(), rows.Select(r => r.NumPoints));
            int Strength(int place) => Database.Teams!.GetTeamById(rows[place].ClubId)!.Stats.Overall;
            if (Strength(0) > Strength(9)) better++;
            if (Strength(0) < Strength(9)) worse++;
        }
        // Scores are partly random, so some weaker champions are allowed: with 10 of them, at
        // least 41 stronger ones are needed. Equal strength counts for neither.
        Assert.True(better > 4 * worse, $"champions stronger than the last: {better}, weaker: {worse}");
    }

    /// <summary>Includes the table of an example with four teams, calculated by hand.</summary>
    [Fact]
    public void Between_two_matches_of_the_player_every_other_team_plays_once()
    {
        Worlds.New();
        var league = new SeasonScheduler(4, 2);
        foreach (int team in (int[])[1, 2, 3, 4]) league.AddTeam(team);
        string Show(IEnumerable<SeasonScheduleGame> games) => string.Join(' ', games.Select(g => $"{g.HomeTeamId}{g.AwayTeamId}"));
        // Each pair of digits is home, then away. Four teams need three rounds to meet once, so
        // rounds 4 to 6 repeat the pairings.
        Assert.Equal("14 23|12 34|13 42|14 23|12 34|13 42", string.Join('|', Enumerable.Range(1, 6).Select(r => Show(league.GetGamesPerRound(r)))));
        // Asked for one team, the schedule keeps the opponents but alternates the sides: team 1 is
        // away to 4 in round 1 and at home to 4 in round 4.
        Assert.Equal("41 12 31 14 21 13", Show(Enumerable.Range(1, 6).Select(r => league.GetGameForRound(1, r)!)));

        foreach (int me in (int[])[1, 2, 3, 4])
        {
            // The nulls stand for the time before the first and after the last match, so eight
            // entries give seven intervals. Together these must hold the other teams' matches once
            // and in order.
            SeasonScheduleGame?[] mine = [null, .. Enumerable.Range(1, 6).Select(r => league.GetGameForRound(me, r)), null];
            string all = string.Join(' ', mine.Zip(mine[1..], (from, to) => Show(league.GetAllGamesUntil(from, to, me))));
            string others = Show(league.GetAllGamesUntil(6).Where(g => !g.Has(me)));
            // An interval without matches adds an empty string; splitting and joining again
            // removes the spare spaces.
            Assert.Equal(others, string.Join(' ', all.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        }
        // The result 0 means that no round is left.
        Assert.Equal((1, 4, 0), (league.NextAvailableRoundFor(2, 0), league.NextAvailableRoundFor(2, 3), league.NextAvailableRoundFor(2, 6)));
    }

    [Fact]
    public void A_result_counts_once_and_only_for_the_teams_that_played()
    {
        Worlds.New();
        GameData.SetInt(Core.SelectedSeasonTeamIDKey, 3);
        NewCompetition.BeginSeason(3);
        SeasonSchedule schedule = Get<SeasonSchedule>();
        // Round 0, an unknown team and round 10 are refused. So is a second result for round 1,
        // which is why the row below shows nothing of the 5 - 0.
        Assert.False(schedule.ContinueProgress(0, 3, 1, 0, false));
        Assert.False(schedule.ContinueProgress(1, 99, 1, 0, false));
        Assert.False(schedule.ContinueProgress(10, 3, 1, 0, false));
        Assert.True(schedule.ContinueProgress(1, 3, 2, 1, false));
        Assert.False(schedule.ContinueProgress(1, 3, 5, 0, false));
        SeasonProgressTeam me = Get<SeasonProgress>().GetTeamById(3)!;
        Assert.Equal((1, 2, 1), (me.NumWins, me.GoalsForward, me.GoalsAgainst));
    }

    /// <summary>There, the trophy stands next to the pitch.</summary>
    [Theory, InlineData(GameType.Season, "season-running"), InlineData(GameType.Tournament, "tournament-running")]
    public void Only_the_last_match_is_the_final(GameType type, string profile)
    {
        Assert.True(ProfileMaker.Prepare(Worlds.New(), profile));
        var finals = new List<bool>();
        while (Competitions.Next(type) is { } next)
        {
            next.Prepare();
            finals.Add(Competitions.Of(GameInfo.Instance).IsFinal);
            Simulator.EndMatch(2, 1);
        }
        // Only the last index may be a final: false, false, true gives [2]. If no match was
        // played, [-1] is compared with an empty list and the test fails.
        Assert.Equal([finals.Count - 1], Enumerable.Range(0, finals.Count).Where(i => finals[i]));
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
            // In every fourth run the player wins each leg 2 - 1, which fixes the outcome: three
            // stages of two legs and a final of one make 7.
            bool always = n % 4 == 0;
            while (Simulator.PlayNext(GameType.Tournament, always ? 2 : Utils.RandomScore(), always ? 1 : Utils.RandomScore()))
            {
                legs++;
                // No other team's match may be further than the player's.
                if (cup.GetMatch(cup.GetStage(me, true), me, true) is { } tie)
                    Assert.All(cup.MatchesPerStage(tie.Stage), t => Assert.True(t.Legs.Count() <= tie.Legs.Count() + 1));
            }
            // This must hold even if the player was knocked out early, so the remaining ties have
            // to be played without him.
            Assert.True(cup.PlayoffEnded);
            Assert.Equal([8, 4, 2, 1], Enumerable.Range(0, 4).Select(s => cup.MatchesPerStage(s).Count()));
            Assert.All(cup.Save!.Matches, m => Assert.True(m.WinnerID == m.FirstTeamID || m.WinnerID == m.SecondTeamID));
            Assert.All(cup.MatchesPerStage(0), m => Assert.NotEqual(m.FirstTeamID, m.SecondTeamID));
            bool champion = cup.MatchesPerStage(3).Single().WinnerID == me;
            Assert.Equal(Core.TypeTournament, world.Preferences.GetInt(HandOff.FinishedKey));
            // The reward key is written only for a champion, so a value left from an earlier run
            // would spoil this check; hence the reset above.
            Assert.Equal(champion ? Core.TypeTournament : 0, world.Preferences.GetInt(HandOff.RewardKey));
            if (always) Assert.True(champion && legs == 7);
            if (always) Assert.Equal((legs, 0, 0), cup.RecordOf(me));
            if (champion) won++;
        }
        // The 50 runs with fixed wins give the lower bound. The upper bound demands at least one
        // run that the player did not win.
        Assert.InRange(won, 50, 199);
    }

    /// <summary>
    /// forced is 0 without penalties, 1 if the player won them and 2 if he lost them. The extra
    /// goal is already in the second score: 2 - 3 with forced 2 was 2 - 2 before.
    /// </summary>
    [Theory]
    [InlineData(2, 1, 1, 2, 0, true, 1, 1)] // a draw on aggregate
    [InlineData(0, 1, 2, 0, 0, false, 1, 1)]
    [InlineData(1, 1, 2, 3, 2, false, 0, 0)] // lost on penalties, which count as one goal
    [InlineData(1, 0, 1, 1, 1, false, 1, 1)] // lost the match, won the penalties
    public void Two_legs_count_together(int my1, int their1, int my2, int their2, int forced, bool needsWinner, int won, int lost)
    {
        Worlds.New();
        int me = Database.Teams!.Nations[0].ID;
        GameData.SetInt(Core.SelectedTournamentTeamIDKey, me);
        NewCompetition.BeginTournament(me);
        TournamentProgress cup = Get<TournamentProgress>();
        Assert.False(cup.Next(me)!.IsSecondLeg);
        Assert.True(cup.ContinueProgress(0, me, my1, their1, false, 0));
        Assert.True(cup.Next(me)!.IsSecondLeg);
        TournamentProgressMatch tie = cup.GetMatch(0, me, true)!;
        // NeedsWinner takes the leg from GameInfo, so this is set first. The first leg is added: 2
        // - 1 and 1 - 2 make 3 - 3, which needs a winner although the second match alone is no
        // draw.
        GameInfo.Instance.SetTournamentGame(1, 0);
        GameInfo.Instance.SetHomeTeamId(me, true, KitType.Home, 0);
        Assert.Equal(needsWinner, Competitions.Of(GameInfo.Instance).NeedsWinner(my2, their2));
        cup.ContinueProgress(0, me, my2, their2, false, forced);
        if (forced == 2) Assert.NotEqual(me, tie.WinnerID);
        if (forced == 0 && !needsWinner) Assert.Equal(me, tie.WinnerID);
        // The record leaves out the penalty goal: 2 - 3 with forced 2 counts as a draw, 1 - 1 with
        // forced 1 as a defeat.
        Assert.Equal((won, 2 - won - lost, lost), cup.RecordOf(me));
    }

    // ---------------------------------------------------------------- career

    [Fact]
    public void The_career_opens_node_by_node_to_the_end()
    {
        Worlds.New();
        CareerProgress career = Get<CareerProgress>();
        Assert.Equal([1], career.Save!.Nodes.Where(n => n.Value.Open).Select(n => n.Key));
        // steps starts at 1, so steps - 1 is the number of nodes played. The total is read before
        // the loop to compare the promise with what follows.
        int steps = 1, promised = career.RoadToLastTrophy.Total;
        while (Simulator.PlayCareerNode(upTo: Core.BasicsLastTrophyNodeId)) steps++;
        Assert.True(career.LastTrophyIsClaimed);
        Assert.Equal((promised, steps - 1), (career.RoadToLastTrophy.Won, promised)); // and then the trophy itself
        Assert.InRange(steps, 8, 14); // the way to the hub is short
        // Plays until nothing is open, so that a match opened by the next claim can only come from
        // that trophy. The inner loop below does the same for the trophy after it.
        while (Simulator.PlayCareerNode()) { }
        Assert.True(career.IsFinished && !career.GetStats(out _, out _)); // some matches need trophies from other competitions
        foreach (TrophyDefinition trophy in Database.Trophies!.AllTrophies.Reverse())
        {
            career.ClaimTrophy(trophy);
            bool opensAMatch = Simulator.PlayCareerNode();
            Assert.True(opensAMatch || Database.Career!.AllLevels.All(l => l.TrophyId != trophy.ID), $"nothing came of trophy {trophy.ID}");
            while (Simulator.PlayCareerNode()) { }
        }
        foreach (CareerDefinition level in Database.Career!.AllLevels)
        {
            Assert.True(career.GetProgressById(level.Id, out CareerProgressNode? node));
            // Special nodes must stay incomplete, all others must be completed.
            Assert.True(node!.Completed == (level.Type != CareerNodeType.Special), level.Name);
        }
        Assert.True(career.GetStats(out int total, out int completed) && total == completed);
        Assert.All(Enumerable.Range(1, 7), t => Assert.True(career.IsTrophyClaimed(t)));
    }

    [Fact]
    public void Every_profile_can_be_prepared()
    {
        // A new world for each name keeps a profile from leaning on what an earlier one left
        // behind.
        foreach (string name in ProfileMaker.Names) Assert.True(ProfileMaker.Prepare(Worlds.New(), name), name);
        Assert.False(ProfileMaker.Prepare(Worlds.New(), "none"));
        Assert.True(Get<CareerProgress>().Save != null);
    }
}
