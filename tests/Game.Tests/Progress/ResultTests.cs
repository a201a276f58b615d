/*
 * Checks that the result of a match or a practice level reaches the progress it belongs to:
 * tables, coins, cups or the map. The match tests prepare a profile, describe the next game in the
 * shared GameInfo, and then lead a PlayedMatch through its periods. GameInfo has to be filled
 * before kick-off, because it tells the match which competition and teams it is for. Practice
 * levels are loaded as scenes and won by reporting successes. The first test needs no match, and
 * only checks how results change the strength of opponents.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Real matches, from the whistle to the competition that they belong to.</summary>
public class ResultTests
{
    /// <summary>
    /// The parameter is the goal difference for the player. A draw or a defeat must raise the ease
    /// each time, up to 50 at most, and a win by one must lower it again.
    /// </summary>
    [Theory, InlineData(0), InlineData(-2)]
    public void Opponents_only_get_stronger_after_a_win(int difference)
    {
        Worlds.New();
        int least = Form.OpponentsEase;
        // The limit moves up to the newest value after each round, so three rises in a row are
        // required. After the loop it holds the last value, from which the win must lead down.
        for (int i = 0; i < 3; i++, least = Form.OpponentsEase)
        {
            Form.Learn(difference);
            Assert.InRange(Form.OpponentsEase, least + 1, 50);
        }
        Form.Learn(1);
        Assert.InRange(Form.OpponentsEase, 0, least - 1);
    }

    [Fact]
    public void A_match_of_the_season_changes_the_table()
    {
        var match = new PlayedMatch();
        match.World.Preferences.SetInt("coinsWhereTold", 3); // he already knows where coins are won, and is told who comes next
        Assert.True(ProfileMaker.Prepare(match.World, "season-running"));
        SeasonSchedule schedule = Get<SeasonSchedule>();
        SeasonScheduleGame game = schedule.NextGame!;
        // The goals are read before kick-off, since the table may already hold some from earlier
        // rounds.
        int me = Core.RealCareerDefaultTeamID, before = Get<SeasonProgress>().GetTeamById(me)!.GoalsForward;
        GameInfo info = GameInfo.Instance;
        info.SetSeasonGame(game.Round);
        info.SetTeams(game.HomeTeamId, game.AwayTeamId, me);

        match.KickOff();
        match.EndPeriod();
        match.Continue();
        match.Begin();
        bool home = game.HomeTeamId == me;
        // The score is given as home and away, so it is turned round to let his club lead 4:1 in
        // either place.
        match.SetScore(home ? 4 : 1, home ? 1 : 4);
        match.EndPeriod();

        (int mine, int theirs) = home ? (game.HomeScore, game.AwayScore) : (game.AwayScore, game.HomeScore);
        // Goals are compared with "at least", because an attack still running at the end of the
        // period can add one. The exact score is then taken from the match itself.
        Assert.True(game.WasPlayed && mine >= 4 && theirs >= 1);
        Assert.Equal((match.Game.Score.HomeScore, match.Game.Score.AwayScore), (game.HomeScore, game.AwayScore));
        Assert.Equal(before + mine, Get<SeasonProgress>().GetTeamById(me)!.GoalsForward);
        // The other games of the round must be played too, so no team may be more than one match
        // away from the round's number: in round 5, that is 4 to 6.
        Assert.All(Get<SeasonProgress>().Save!.Teams, t => Assert.InRange(t.NumMatches, game.Round - 1, game.Round + 1));
        Assert.Equal(11, Get<SeasonProgress>().GetStatsForTeam(me)!.Players!.Values.Count(p => p.MatchesPlayed == 1));
        Assert.NotNull(match.World.Ui.Find("next match"));
    }

    /// <summary>Only once. Its window shows the pay, and nothing covers that.</summary>
    [Fact]
    public void A_match_of_the_club_pays()
    {
        var match = new PlayedMatch();
        Assert.True(ProfileMaker.Prepare(match.World, "club-running"));
        // The fixture is fetched before the match, because the result moves the competition on to
        // another one.
        Fixture next = Competitions.Next(GameType.RealCareer)!;
        next.Mark(GameInfo.Instance);
        GameInfo.Instance.SetTeams(next.Home, next.Away, next.Mine);
        int coins = Currency.Instance.Coins;

        match.KickOff();
        match.EndPeriod();
        match.Continue();
        match.Begin();
        match.EndPeriod();

        Assert.True(match.Game.IsOver);
        // The coins gained must equal the announced pay. A second payment would double the
        // difference.
        Assert.Equal(GameInfo.Instance.CoinsToAdd, Currency.Instance.Coins - coins);
        Assert.InRange(GameInfo.Instance.CoinsToAdd, 1, 500);
        Assert.NotNull(Competitions.Next(GameType.RealCareer));
        Assert.Null(match.World.Ui.Find("next match"));
    }

    [Fact]
    public void A_drawn_final_has_extra_time_and_its_winner_gets_the_cup()
    {
        var match = new PlayedMatch();
        Assert.True(ProfileMaker.Prepare(match.World, "cup-final"));
        CopaProgress cup = Get<CopaProgress>();
        CupMatchProgressNode final = cup.Save!.Matches.Single(m => m.LevelId == Core.CopaFinalLevelId);
        GameInfo info = GameInfo.Instance;
        info.SetCopaGame(final.LevelId, 0, cup.Save.GetMatchIndex(final.LevelId));
        info.SetTeams(cup.MyTeam, final.EnemyTeamId, cup.MyTeam);

        match.KickOff();
        // The periods are two halves and two parts of extra time. At 1:1 the match must go on; in
        // the last part his team, which is at home, gets a 2:1.
        for (int period = 0; period < 4; period++)
        {
            Assert.False(match.Game.IsOver);
            if (period > 0)
            {
                match.Continue();
                match.Begin();
            }
            match.SetScore(period == 3 ? 2 : 1, 1);
            match.EndPeriod();
            if (match.Score.Home != match.Score.Away && period > 0) break; // the last attack was finished
        }
        Assert.True(match.Game.IsOver && final.WasPlayed);
        // A late goal can change the winner, so the test doesn't assume a victory: the final is
        // completed, and the trophy open, exactly if he scored more.
        Assert.Equal(final.Completed, final.MyScore > final.TheirScore);
        Assert.Equal(final.Completed, cup.TrophyIsOpenNotClaimed);
    }

    /// <summary>The level is started like from the menu, and its stars then appear on the map.</summary>
    [Fact]
    public void A_level_won_opens_the_next_one()
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        Get<DailyChallengeProgress>().Begin("Ada");

        GameInfo.Instance.SetPratciseGame(1);
        Play(world, 3);
        Assert.True(Get<CareerProgress>().GetProgressById(1, out CareerProgressNode? node) && node!.Completed);
        Assert.Equal((true, 8), (GameInfo.Instance.CareerAnim, GameInfo.Instance.NextNodeId));

        int first = Get<DailyChallengeProgress>().Save!.Cycle!.GetItemByIndex(0)!.LevelId;
        GameInfo.Instance.SetChallengeGame(first, SpecialMode.None);
        // One success reports 9999, but the stored score must be 240, so the reported value isn't
        // simply taken over.
        Play(world, 1, value: 9999);
        Assert.True(Get<DailyChallengeProgress>().GetProgressById(first, out DailyChallengeCycleItem? item));
        Assert.True(item is { Completed: true, MaxScore: 240 });

        EuroProgress cup = Get<EuroProgress>();
        // A match of the group is simulated first, and then level 2 of the cup is played as a
        // practice scene. Its three successes must appear as three stars.
        Simulator.PlayCupLevel(cup, cup.Rules.Groups[0]![0]);
        GameInfo.Instance.SetEuroGame(2);
        Play(world, 3);
        Assert.True(cup.GetProgressById(2, out CupProgressNode? level) && level is { Completed: true, NumStars: 3 });
    }

    private static void Play(World world, int successes, float value = 0)
    {
        // The game of an earlier call can still be the current instance, and ready, while the new
        // scene loads. Without this comparison, the successes could go to the old level.
        PratciseGame? before = PratciseGame.Instance;
        world.Scenes.Load(Core.ScenePratcise);
        Assert.True(world.RunUntil(() => PratciseGame.Instance is { IsReady: true } now && now != before, 5));
        for (int i = 0; i < successes; i++) PratciseGame.Instance!.PratciseSuccess(value);
        Assert.Equal(Practice.LevelResult.Success, PratciseGame.Instance!.Result);
    }
}
