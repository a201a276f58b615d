/*
 * Plays the four cups from their levels through groups and knock-out matches to the trophy, and
 * checks the draw, repeated matches and a change of team. Each test builds a world first and then
 * works on the cup's progress object, whose Rules give the groups, slots and preference keys.
 * PlayCupLevel is repeated until the team has qualified; after that, PlayNext plays the open match
 * and returns false when none is left. Tests that need a certain match or a shootout point
 * GameInfo.Instance at it and then end or record the match themselves.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Groups, second legs and penalties, up to the trophy.</summary>
public class CupTests
{
    public static TheoryData<string> Cups => ["Copa", "Euro", "LoC", "Qatar"];

    /// <summary>
    /// Enum.Parse throws on a misspelt name, so a wrong entry in the test data fails at once. The
    /// tests call this after Worlds.New, since the progress belongs to the current world.
    /// </summary>
    private static CupProgress Cup(string name) => CupRules.Of(Enum.Parse<GameType>(name))!.Progress;

    [Theory]
    [MemberData(nameof(Cups))]
    public void Every_team_can_win_every_cup(string name)
    {
        World world = Worlds.New(5);
        CupProgress cup = Cup(name);
        foreach (int team in cup.Rules.Groups.Groups.SelectMany(g => g.Teams))
        {
            // One world serves all teams of the cup, so the progress and the chosen team are
            // cleared for each. With no levels played, promotion must be refused.
            cup.Create();
            GameData.SetInt(cup.Rules.TeamKey, 0);
            Assert.False(cup.PromoteToTournament(false));
            while (Simulator.PlayCupLevel(cup, team)) { }
            // The comparison binds tighter than the &&: the team must be qualified, and it waits
            // outside the playoff exactly when the cup has group matches. A cup without them goes
            // straight to the playoff.
            Assert.True(cup.IsQualified && !cup.IsInPlayoff == (cup.Rules.GroupMatches.Length > 0));
            Assert.Equal(cup.Rules.QualifyFinished, world.Preferences.GetInt(HandOff.FinishedKey));

            int expected = cup.Rules.GroupMatches.Length + cup.Rules.PlayoffMatches.Length, played = 0;
            // Allows one match more than expected, so a surplus match ends the loop and fails the
            // count below instead of running forever.
            while (played <= expected)
            {
                CupMatchProgressNode? match = cup.Save!.Matches.FirstOrDefault(
                    m => m is { Open: true, Completed: false, Stage: not CupMatchStage.Trophy });
                if (match == null) break;
                Assert.True(match.EnemyTeamId > 0 && match.EnemyTeamId != team);
                int slot = cup.Save.GetMatchIndex(match.LevelId);
                // First legs are left out because a defeat there stands and the tie goes on. In a
                // second leg the 0 - 9 must not stay in the sum: 3 - 1 and the repeated 3 - 1 make
                // 6 - 2.
                if (!cup.Rules.IsFirstLeg(slot))
                {
                    int enemy = match.EnemyTeamId;
                    Assert.True(Simulator.PlayNext(cup.Rules.Type, 0, 9)); // after a defeat, the same opponent comes again
                    Assert.True(!match.Completed && match.EnemyTeamId == enemy && GameInfo.Instance.IsMatchLost);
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
            // No opponent may come twice in the group stage. A cup without group matches passes
            // with 0 and 0.
            Assert.Equal(enemies.Length, enemies.Distinct().Count());
        }
    }

    [Fact]
    public void Clubs_of_one_association_meet_late_if_possible()
    {
        Worlds.New(6);
        CupProgress cup = Cup("LoC");
        int same = 0, all = 0;
        for (int i = 0; i < 100; i++)
        {
            var tables = Enumerable.Range(1, 8).Select(g => cup.CreateGroup(g)!).ToArray();
            // The group stage works on the same arrays that FirstRound reads afterwards, so all
            // eight must be done before the draw.
            foreach (SeasonProgressTeam[] table in tables) cup.GroupStage(0, table);
            foreach ((int home, int away) in cup.Rules.FirstRound(tables))
            {
                all++;
                if (Database.Teams!.GetTeamById(home)!.Association == Database.Teams.GetTeamById(away)!.Association) same++;
            }
        }
        // Some such ties cannot be avoided, so fewer than one in twenty is accepted. The division
        // drops the remainder: 800 ties would allow 39.
        Assert.True(same < all / 20, $"{same} of {all}");
    }

    /// <summary>Which group winners play the best third-placed teams of these groups: those of B, C, E and F.</summary>
    [Theory]
    [InlineData("ABCD", "ADBC")]
    [InlineData("CDEF", "FEDC")]
    [InlineData("ADEF", "EFDA")]
    public void Best_thirds_are_sent_to_their_winners(string groups, string rivals)
    {
        Worlds.New();
        // Team 100 g + p is in place p of group g. The third-placed teams of the named groups have won one more match.
        SeasonProgressTeam[] Table(int group) => [.. Enumerable.Range(1, 4).Select(place => new SeasonProgressTeam(100 * group + place))];
        SeasonProgressTeam[][] tables = [.. Enumerable.Range(1, 6).Select(Table)];
        foreach (char group in groups)
        {
            // Index 2 is the third place. Team 999 is in no table, so the win lifts only this row,
            // and the score must be set before the game is applied.
            var game = new SeasonScheduleGame(1, tables[group - 'A'][2].ClubId, 999);
            game.SetScore(1, 0);
            tables[group - 'A'][2].ApplyGame(game);
        }
        (int Home, int Away)[] ties = CupRules.Euro.FirstRound(tables);
        // Turns a winner's letter into its team number and the rival's number back into a letter:
        // B gives 201, and a rival 103 gives A. Single also fails if a winner has no home tie or
        // several.
        char RivalOf(char winner) => (char)('A' - 1 + ties.Single(t => t.Home == 100 * (winner - 'A' + 1) + 1).Away / 100);
        Assert.Equal(rivals, string.Concat("BCEF".Select(RivalOf)));
    }

    /// <summary>He wins a star and repeats the level at once for the others. Back on the map, all of them appear.</summary>
    [Fact]
    public void The_map_shows_every_star_won_since_the_last_visit()
    {
        Worlds.New();
        CupProgress cup = Cup("Copa");
        CupDefinition level = cup.Rules.Levels.First(l => l.LevelType == CupNodeType.NormalMode);
        cup.GetProgressById(level.Id, out CupProgressNode? node);
        // Opened by hand, because no earlier level has been played in this world.
        node!.Open = true;
        GameInfo.Instance.SetCupGame(cup.Rules.Type, level.Id);
        // The map is not visited between the three wins, so OldStars must stay at 0 while NewStars
        // rises to 3.
        foreach (int points in (ReadOnlySpan<int>)[80, 160, 240]) cup.CompleteProgress(level, 0, win: true, points, out _);
        Assert.Equal((0, 3), (GameInfo.Instance.OldStars, GameInfo.Instance.NewStars));
    }

    [Fact]
    public void Both_legs_decide_a_tie()
    {
        Worlds.New(7);
        CupProgress cup = Cup("LoC");
        while (Simulator.PlayCupLevel(cup, cup.Rules.Groups[0]![0])) { }
        Simulator.PlayNext(cup.Rules.Type, 0, 3);
        CupMatchProgressNode second = cup.Save!.GetMatch(1)!;
        Assert.True(cup.Save.FirstMatch!.Completed && second.Open);
        // The lost first leg is complete and opens the second, yet it still counts as a lost match
        // for the player.
        Assert.True(cup.PlayerLostMatch);
        // 0 - 3 and 2 - 0 make 2 - 3, so the tie is not won. The later 4 - 0 replaces the 2 - 0
        // and gives 4 - 3.
        Simulator.PlayNext(cup.Rules.Type, 2, 0);
        Assert.True(cup.Save.FirstMatch is { Completed: true, TheirScore: 3 } && second is { Open: true, Completed: false }); // only this leg again
        Competitions.Next(cup.Rules.Type)!.Prepare();
        Assert.True(Competitions.Of(GameInfo.Instance).NeedsWinner(0, 3)); // away: three goals behind, three ahead
        Simulator.PlayNext(cup.Rules.Type, 4, 0);
        Assert.True(second.Completed);
    }

    /// <summary>The winner of the penalties continues, even if he has lost this leg.</summary>
    [Theory]
    [InlineData(2, 1, 1, 2, true)]
    [InlineData(2, 1, 1, 2, false)]
    [InlineData(1, 3, 3, 1, true)]
    [InlineData(1, 3, 3, 1, false)]
    public void Penalties_after_a_second_leg_decide_the_tie(int my1, int their1, int my2, int their2, bool won)
    {
        Worlds.New(7);
        CupProgress cup = Cup("LoC");
        while (Simulator.PlayCupLevel(cup, cup.Rules.Groups[0]![0])) { }
        Simulator.PlayNext(cup.Rules.Type, my1, their1);
        CupMatchProgressNode second = cup.Save!.GetMatch(1)!;
        GameInfo.Instance.SetCupGame(cup.Rules.Type, second.LevelId, 0, 1);
        // Recorded directly, because the shootout has to be given along with the score. Both legs
        // are level in sum (3 - 3 or 4 - 4), and the winner's side gets one extra goal. With 1 -
        // 3, 3 - 1 and lost penalties, the player wins this leg 3 - 2 but must not complete the
        // tie.
        Competitions.Of(GameInfo.Instance).Record(new MatchResult
        {
            Home = new MatchSide(second.EnemyTeamId, their2 + (won ? 0 : 1), 0, []),
            Away = new MatchSide(cup.MyTeam, my2 + (won ? 1 : 0), 0, []),
            UserIsHome = false, Shootout = won ? (3, 4) : (4, 3),
        });
        Assert.Equal(won, second.Completed);
    }

    [Fact]
    public void Another_team_restarts_the_tournament()
    {
        Worlds.New(8);
        foreach (string name in (string[])["Copa", "Euro", "LoC", "Qatar"])
        {
            CupProgress cup = Cup(name);
            int[] teams = [.. cup.Rules.Groups[1]!.Teams];
            while (Simulator.PlayCupLevel(cup, teams[0])) { }
            Simulator.PlayNext(cup.Rules.Type, 2, 0);
            // The new team is stored before ChooseTeam. The level progress and the match already
            // played belong to teams[0], and nothing of that match may remain.
            GameData.SetInt(cup.Rules.TeamKey, teams[2]);
            cup.ChooseTeam(teams[2]);
            Assert.True(cup.Save!.FirstMatch is { Open: true, Seen: true, Completed: false, WasPlayed: false });
            Assert.DoesNotContain(cup.Save.Matches.Skip(1), m => m.Open);
            Assert.True(Simulator.PlayNext(cup.Rules.Type, 1, 0));
        }
    }

    [Fact]
    public void A_won_cup_stays_won_when_another_team_starts()
    {
        Assert.True(ProfileMaker.Prepare(Worlds.New(), "cup-final"));
        foreach (string name in (string[])["Copa", "Euro", "LoC", "Qatar"])
        {
            CupProgress cup = Cup(name);
            while (Simulator.PlayNext(cup.Rules.Type, 2, 0)) { }
            Assert.True(cup.TrophyIsOpenNotClaimed);
            cup.ChooseTeam(cup.Rules.Groups[1]![0]);
            // The test never calls ClaimTrophy, yet the career must hold the trophy after the
            // change of team. The cup's own claim is open again, as a new run has begun.
            Assert.True(ProgressManager.Instance.Get<CareerProgress>().IsTrophyClaimed(cup.Trophy!.ID));
            Assert.False(cup.TrophyIsClaimed);
        }
    }

    [Fact]
    public void A_match_once_won_stays_won()
    {
        Assert.True(ProfileMaker.Prepare(Worlds.New(), "cup-running"));
        CupProgress cup = Cup("Copa");
        CupMatchProgressNode first = cup.Save!.FirstMatch!;
        // Points GameInfo back at a match already won 2 - 1. The 0 - 5 must then leave both its
        // score and its completion alone.
        GameInfo.Instance.SetCopaGame(first.LevelId);
        Simulator.EndMatch(0, 5);
        Assert.Equal((true, 2, 1), (first.Completed, first.MyScore, first.TheirScore));
        Simulator.EndMatch(3, 1); // a better result is allowed while his place in the group is still open
        Assert.Equal((3, 1), (first.MyScore, first.TheirScore));
        while (Simulator.PlayNext(cup.Rules.Type, 1, 0)) { }
        Assert.True(cup.TrophyIsOpenNotClaimed);
        // The loop has moved GameInfo on to later matches, so it must be set to the first one
        // again before EndMatch.
        GameInfo.Instance.SetCopaGame(first.LevelId);
        Simulator.EndMatch(9, 0); // the knock-out stage was drawn from the groups as they were
        Assert.Equal((3, 1), (first.MyScore, first.TheirScore));
    }
}
