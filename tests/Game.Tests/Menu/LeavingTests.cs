using System.Runtime.CompilerServices;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Input;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Tests;

/// <summary>What happens to a match or competition when the player leaves it, and that it is fair.</summary>
public class LeavingTests : OpenedMenu
{
    /// <summary>
    /// If the player gives up a match in the pause, even when he is losing, it counts as not played. The same match waits in the same place.
    /// </summary>
    [Theory]
    [InlineData(GameModeType.Season, "season-running"), InlineData(GameModeType.Tournament, "tournament-running")]
    [InlineData(GameModeType.Copa, "cup-running"), InlineData(GameModeType.Euro, "cup-final"), InlineData(GameModeType.LOC, "cup-running")]
    [InlineData(GameModeType.Qatar, "cup-lost"), InlineData(GameModeType.DailyChallenges, "daily-won")]
    [InlineData(GameModeType.RealCareer, "club-running")]
    public void A_match_given_up_waits_in_its_competition(GameModeType mode, string profile)
    {
        OpenMenu(profile);
        Menu.GoTo(new Spot(mode));
        Run(2.5f);
        var matches = new List<(int, int, int, bool)>();
        for (int i = 0; i < 2; i++)
        {
            Assert.Equal(mode, Menu.Here.Mode);
            if (world.Ui.Find("play") is not { IsShown: true }) Click("special");
            Click("play");
            Run(1.5f);
            if (world.Ui.Find("continue") != null) // the day's trophy must be claimed first
            {
                Click("continue");
                Run(2);
                Click("play");
                Run(1.5f);
            }
            if (i == 0 || mode == GameModeType.DailyChallenges) Click("play"); // a match that he has left continues at once
            Until("the match", () => Game.Instance is { IsReady: true }, 6);
            GameInfo info = GameInfo.Instance;
            int rival = mode == GameModeType.DailyChallenges ? 0 : info.AwayTeamId; // the day's special match has a random opponent each time
            matches.Add((info.HomeTeamId, rival, info.StadiumID, info.HomeTeamIsPc));
            Run(1);
            Game.Instance!.Score.AddGoal(info.HomeTeamIsPc ? TeamSide.Away : TeamSide.Home);
            LeaveInPause(byPad: false);
            if (mode != GameModeType.DailyChallenges) Click("answer0"); // he is told so
            Until("the menu again", () => MainMenu.Instance is { IsReady: true }, 6);
            Run(0.2f);
            world.Strike(Key.Space); // answers a question that wasn't asked, so it must not restart the match
            Run(2.5f);
        }
        Assert.Equal(matches[0], matches[1]);
    }

    /// <summary>After a restart, a press from habit leads straight back onto the pitch. After leaving again, he is in its competition.</summary>
    [Fact]
    public void One_press_leads_back_to_the_match_that_waits()
    {
        OpenMenu("club-running");
        Enter(GameModeType.RealCareer).Score.AddGoal(TeamSide.Home);
        Run(1);
        Leave();
        GameInfo.Instance.ResetGame();
        world.Scenes.Load(Core.SceneMainMenu);
        Run(2);
        Press(Key.Enter);
        Until("the match", () => Game.Instance is { IsReady: true }, 6);
        Assert.Equal(1, Game.Instance!.Score.HomeScore);
        Run(1);
        Leave();
        Assert.Equal(new Spot(GameModeType.RealCareer), Menu.Here);
    }

    /// <summary>Its replay data alone is larger than the whole menu.</summary>
    [Fact]
    public void A_finished_match_is_freed_from_memory_in_the_menu()
    {
        OpenMenu("season-running");
        WeakReference ball = PlayAWhile();
        for (int i = 0; i < 10 && ball.IsAlive; i++) // objects used in the last frame are only freed in one of the next
        {
            Run(0.5f);
            GC.Collect();
        }
        Assert.False(ball.IsAlive);
    }

    /// <param name="chosen">The match to play, if it isn't the next one.</param>
    /// <param name="told">Text that the player must read before it.</param>
    private Game Enter(GameModeType mode, Fixture? chosen = null, string told = "")
    {
        Menu.GoTo(new Spot(mode));
        Run(2.5f);
        string turned = string.Concat(told.Reverse()); // in the second leg, the teams are the other way round
        Assert.Contains(world.Words(), word => word.Contains(told) || word.Contains(turned));
        bool isBegun = (chosen ?? Competitions.Next(ModeInfo.Of(mode).Game))?.Begun != null;
        if (chosen != null) Menu.ShowMatchPreview(chosen); else Click("play");
        if (isBegun) Until("the standing", () => world.Words().Any(word => word.Contains(told)), 1);
        else
        {
            Run(1.5f);
            Click("play");
        }
        Until("the match", () => Game.Instance is { IsReady: true }, 6);
        return Game.Instance!;
    }

    private void Leave()
    {
        LeaveInPause(byPad: false);
        Click("answer0");
        Until("the menu again", () => MainMenu.Instance is { IsReady: true }, 6);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference PlayAWhile()
    {
        Enter(GameModeType.Season);
        Run(1);
        var ball = new WeakReference(Game.Instance!.Ball);
        Leave();
        return ball;
    }

    /// <summary>From the table and from the squad.</summary>
    [Theory]
    [InlineData("restart"), InlineData("start new")]
    public void A_player_who_confirms_leaves_his_season(string button)
    {
        OpenMenu("season-running");
        SeasonProgressTeam Row() => Get<SeasonProgress>().GetTeamById(MainMenu.SelectedTeamID(GameModeType.Season))!;
        if (button == "restart") Menu.SeasonClicked();
        else Menu.GoTo(new Spot(GameModeType.Season));
        Run(1.5f);
        if (button != "restart") Click("squad");
        Click(button);
        Click("answer1");
        Assert.Equal(4, Row().NumMatches);
        Click(button);
        Click("answer0");
        Until("the choice of a club", () => world.Ui.Find("accept") is { IsShown: true }, 3);
        Assert.Equal(0, MainMenu.SelectedTeamID(GameModeType.Season));
        Run(0.5f);
        Press(Key.Enter);
        Press(Key.Enter);
        Run(1);
        Assert.Equal(0, Row().NumMatches);
    }

    /// <summary>
    /// After a power cut in the second half, the first one isn't played again. If the player leaves by himself, the match starts again.
    /// </summary>
    [Theory, InlineData(GameModeType.RealCareer, "club-running"), InlineData(GameModeType.Tournament, "tournament-running")]
    public void An_interrupted_match_continues_with_its_second_half(GameModeType mode, string profile)
    {
        OpenMenu(profile);
        Game match = Enter(mode);
        TeamSide mine = GameInfo.Instance.HomeTeamIsPc ? TeamSide.Home : TeamSide.Away;
        match.Score.AddGoal(mine);
        var goal = new MatchStats.Goal(match.UsersTeam.Players[7]!.ID, OwnGoal: false, 12, mine);
        match.MatchStats.AddGoal(goal);
        match.MatchStats.AddAssist(8);
        match.Stats.Corner((int)mine);
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        match.Clock.SetGameTime(44, 59);
        for (int i = 0; i < 60 && !match.Clock.IsSecondHalf; i++) world.Strike(Key.Space, after: 1); // a goal or a restart may be waiting for him
        Assert.True(match.Clock.IsSecondHalf);
        (int Home, int Away) score = (match.Score.HomeScore, match.Score.AwayScore);
        MatchStats.Goal[] scorers = [.. match.MatchStats.Scorers];
        int corners = match.Stats.Stats((int)mine).GetCornersTotal;
        string key = "halfTime" + GameInfo.Instance.GameType, folder = world.Platform.DataFolder;
        Until("the first half is safe, though nobody has closed the game", () => new PreferenceStore(folder).GetString(key).Length > 0, 30);

        world = Worlds.New(folder: folder);
        OpenMenu();
        Get<CopaProgress>().ChooseTeam(CupRules.Copa.Groups.Groups.First()[0]); // another competition must not affect it
        match = Enter(mode, told: $"{score.Home} - {score.Away}");
        Assert.True(match.Clock.IsSecondHalf);
        Assert.Equal(FieldSide.Right, match.HomeTeam.FieldSide); // the teams have changed ends, as if he had stayed
        Assert.Equal(score, (match.Score.HomeScore, match.Score.AwayScore));
        Assert.Equal(scorers, match.MatchStats.Scorers);
        Assert.Contains(goal, scorers);
        Assert.Equal((1, corners), (match.MatchStats.StatsFor(8).Assists, match.Stats.Stats((int)mine).GetCornersTotal));

        string kept = world.Preferences.GetString(key);
        string[] all = ["", "|", kept[..^1] + "x", kept + " 1", kept + "|", kept.Replace("|", "||"), string.Join('|', kept.Split('|')[..^2])];
        foreach (string damaged in all)
        {
            GameData.SetString(key, damaged);
            Assert.Null(UnfinishedMatch.Of(GameInfo.Instance));
        }
        GameData.SetString(key, kept);

        Leave();
        Assert.Equal(score, (Enter(mode).Score.HomeScore, Game.Instance!.Score.AwayScore)); // a losing player doesn't get a new match by leaving
    }

    /// <summary>He leaves after each penalty, and before that in extra time. No penalty is taken twice, and the result counts.</summary>
    [Fact]
    public void Leaving_a_shootout_does_not_restart_it()
    {
        OpenMenu("cup-final");
        Game match = Enter(GameModeType.Euro);
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        match.Clock.SetGameTime(100, 0);
        match.Score.SetScore(2, 2);
        match.Score.OriginalMatchResult = (1, 1);
        Leave();
        match = Enter(GameModeType.Euro);
        Assert.True(match.Clock.IsFirstOverTime);
        Assert.Equal((1, 1), match.Score.OriginalMatchResult);
        match.Clock.SetGameTime(119, 59);
        for (int i = 0; i < 60 && !match.IsPenaltyShootout; i++)
        {
            match.Score.SetScore(2, 2);
            world.Strike(Key.Space, after: 1);
        }
        int kicks = 0;
        for (; !match.IsOver; kicks++)
        {
            Assert.True(match.IsPenaltyShootout && kicks < 10);
            Until("a kick", () => match.CanShootSetPiece, 20);
            Assert.Equal(kicks % 2 == 0 ? match.HomeTeam : match.AwayTeam, match.Ball.Owner?.ParentTeam);
            if (match.State == GameState.PenaltyAttacking) world.Input.SetKey(Key.L, true);
            Run(0.3f);
            world.Input.SetKey(Key.L, false);
            Until("it flies", () => !match.Ball.HasOwner, 10);
            Leave();
            (int, int) before = match.Score.Kicks;
            match = Enter(GameModeType.Euro);
            Assert.Equal(before, match.Score.Kicks);
        }
        Assert.InRange(kicks, 5, 10);
        Assert.True(match.Winners is { IsPlayerControlled: false });
        Assert.Null(UnfinishedMatch.Of(GameInfo.Instance));
        Until("the result", () => world.Ui.Find("continue") is { IsShown: true }, 10);
        Run(1);
        Click("continue");
        Until("the menu", () => MainMenu.Instance is { IsReady: true }, 10);
    }

    /// <summary>Closing the window also means leaving the match. It must neither lose a lead nor undo a defeat.</summary>
    /// <param name="minute">In the 46th minute, the first half has a minute left. At 90, extra time is due but hasn't started.</param>
    /// <param name="isKilled">The game is killed without a chance to save.</param>
    [Theory, InlineData(70, true), InlineData(46, false), InlineData(90, false)]
    public void A_match_goes_on_after_the_window_was_closed(int minute, bool isKilled)
    {
        OpenMenu("cup-final");
        Game match = Enter(GameModeType.Euro);
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        match.Clock.Moment = minute == 46 ? (0, 46, 0) : (1, 70, 0);
        match.Score.SetScore(2, 2);
        if (minute == 90) match.Clock.Finish();
        Until("it has come so far", () => match.Clock.GameMinutes == minute, 20);
        (bool isFirstHalf, var sky, var keepers) = (match.Clock.IsFirstHalf, match.Surroundings.Sky, match.TeamSheets.KeeperColours);
        if (minute == 46) Keep(match, match.AwayTeam.Players[9]!, 1.2f);
        string folder = world.Platform.DataFolder;
        if (isKilled) Run(5.5f); else world.Close();
        int most = match.Clock.GameMinutes;

        world = Worlds.New(folder: folder);
        OpenMenu();
        match = Enter(GameModeType.Euro);
        Assert.InRange(match.Clock.GameMinutes, minute, most);
        Assert.Equal((isFirstHalf, sky, 2, 2), (match.Clock.IsFirstHalf, match.Surroundings.Sky, match.Score.HomeScore, match.Score.AwayScore));
        Assert.Equal(keepers, match.TeamSheets.KeeperColours);
        if (minute == 46) Assert.Equal(match.AwayTeam, match.Ball.Owner?.ParentTeam); // they had the ball, so they kick off
        if (minute == 90) Assert.Equal((2, 2), match.Score.OriginalMatchResult);
    }

    /// <summary>An opponent has taken the ball while his hand was on its way to the pause. He remembers that he had it.</summary>
    [Theory, InlineData(0.2f, true), InlineData(2, false)]
    public void Who_had_the_ball_when_he_left_goes_on_with_it(float lostBefore, bool isStillHis)
    {
        OpenMenu("season-running");
        Game match = Enter(GameModeType.Season);
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        SoccerPlayer mine = match.UsersTeam.Players[7]!, rival = match.Opponents(match.UsersTeam).Players[7]!;
        match.Clock.SetGameTime(30, 0);
        Until("open play", () => match is { IsPlaying: true, State: GameState.Match, IsThrowIn: false }, 10);
        Keep(match, mine, 0.5f);
        Keep(match, rival, lostBefore);
        Leave();
        match = Enter(GameModeType.Season);
        Assert.Equal(isStillHis, match.Ball.Owner?.ParentTeam == match.UsersTeam);
    }

    private void Keep(Game match, SoccerPlayer man, float seconds) => world.RunUntil(() =>
    {
        if (man.HasBall) return false;
        match.Ball.Owner?.GiveBall(null);
        man.GiveBall(match.Ball);
        return false;
    }, seconds);

    /// <summary>The player gets no extra playing time. The referee only waits until somebody has the ball.</summary>
    [Fact]
    public void A_match_left_after_time_was_up_ends_soon()
    {
        OpenMenu("season-running");
        Game match = Enter(GameModeType.Season);
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        match.Clock.Finish();
        match.Clock.SetHalfTime();
        match.Clock.Finish();
        match.Score.SetScore(1, 1);
        Leave();
        match = Enter(GameModeType.Season);
        Assert.True(match.Clock is { IsSecondHalf: true, ShouldFinish: true });
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        Until("the last whistle", () => match.IsOver, 25);
    }

    /// <summary>In between, he plays a group match again that he has already won, for fun and to the end.</summary>
    [Fact]
    public void Replaying_a_won_match_leaves_the_interrupted_one_unchanged()
    {
        OpenMenu("cup-running");
        CopaProgress copa = Get<CopaProgress>();
        Game match = Enter(GameModeType.Copa);
        match.Clock.SetGameTime(60, 0);
        match.Score.SetScore(0, 2);
        Leave();

        match = Enter(GameModeType.Copa, copa.FixtureOf(copa.Save!.Matches.First()));
        Assert.Equal(0, match.Clock.GameMinutes);
        for (int i = 0; i < 20 && !match.Clock.IsRunning; i++) world.Strike(Key.Space, after: 1);
        match.Clock.SetGameTime(93, 59);
        for (int i = 0; i < 60 && !match.IsOver; i++) world.Strike(Key.Space, after: 1);
        Assert.True(match.IsOver);
        match.QuitClicked(true);
        Until("the menu at last", () => MainMenu.Instance is { IsReady: true }, 10);

        match = Enter(GameModeType.Copa);
        Assert.Equal((60, 0, 2), (match.Clock.GameMinutes, match.Score.HomeScore, match.Score.AwayScore));
    }

    /// <summary>A table without fixtures, or fixtures without a table, is no season. Nobody may be declared champion.</summary>
    [Theory]
    [InlineData(GameModeType.Season, "season-running", "seasonSchedule*"), InlineData(GameModeType.Season, "season-running", "seasonProgress*")]
    [InlineData(GameModeType.Tournament, "tournament-running", "tournamentProgress*")]
    public void A_competition_with_lost_files_starts_with_the_choice_of_a_team(GameModeType mode, string profile, string lost)
    {
        OpenMenu(profile);
        Assert.True(ProgressManager.Instance.SaveDirty());
        string folder = world.Platform.DataFolder;
        foreach (string file in Directory.GetFiles(folder, lost)) File.Delete(file);
        world = Worlds.New(folder: folder);
        OpenMenu();
        Run(1);
        Menu.GoTo(new Spot(mode));
        Run(1);
        Assert.True(world.Ui.Find("accept") is { IsShown: true }, $"{Menu.Here}");
        Press(Key.Escape);
        Assert.Equal(MenuContext.Events, Menu.Here.Context);
    }

    /// <summary>He returns from a level, and the nodes that it unlocked are still being animated.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_player_can_go_back_while_the_map_animates(bool home)
    {
        OpenMenu();
        Get<CareerProgress>().CompleteNode(1, out int[] opened);
        Assert.NotEmpty(opened);
        GameInfo.Instance.SetPratciseGame(1);
        GameInfo.Instance.CareerAnim = true;
        world.Scenes.Load(Core.SceneMainMenu);
        Until("the map, and something happens on it", () => Menu is { IsReady: true, Current: { CanLeave: false } }, 6);
        Run(0.2f);
        if (home) Click("home"); else Press(Key.Escape);
        Run(0.2f);
        Assert.Equal(GameModeType.Unknown, Menu.Here.Mode);
        Assert.True(!home || Menu.Current == null);
    }

    /// <summary>After the fifth challenge, one with points left to win is highlighted, and not the topmost of the ring.</summary>
    [Fact]
    public void After_the_last_challenge_the_keys_begin_at_the_highlighted_one()
    {
        OpenMenu("daily-running"); // two are won with all stars
        for (int i = 0; i < 3; i++) Assert.True(Simulator.PlayDailyLevel(points: 80));
        SceneSwitch.Go(Core.SceneMainMenu);
        Until("the animation", () => Menu is { IsReady: true, Current: { CanLeave: false } }, 6);
        Until("the player's turn", () => Menu.Current is { CanLeave: true } && !Menu.BlockButtons, 6);
        Run(0.5f);
        Assert.True(world.Ui.Focus is MapNode { IsNext: true }, world.Ui.Focus?.Name);
    }

    /// <summary>The stars just won are being counted. The focus waits at the level played, and any press finishes the counting.</summary>
    [Fact]
    public void A_press_finishes_the_counting_of_stars()
    {
        OpenMenu("basics-done");
        QatarProgress cup = Get<QatarProgress>();
        for (int i = 0; i < 3; i++) Simulator.PlayCupLevel(cup, cup.Rules.Groups.Groups.First()[1]);
        int played = GameInfo.Instance.PratciseId;
        SceneSwitch.Go(Core.SceneMainMenu);
        Until("the counting", () => Menu is { IsReady: true, Current: { CanLeave: false } }, 6);
        Until("the keys", () => world.Ui.Focus?.Name == "node" + played, 0.5f);
        Press(Key.PadA);
        Assert.True(Menu.Current is { CanLeave: true });
        Assert.Equal("play", world.Ui.Focus?.Name);
    }

    /// <summary>The room opens at the shelf with the cup of the basics. The shoulder buttons reach the tabs in the bar.</summary>
    [Fact]
    public void The_trophy_room_begins_at_what_was_won()
    {
        OpenMenu("basics-done");
        Menu.GoTo(new Spot(MenuContext.Trophies));
        Run(1);
        Assert.NotNull(world.Ui.Find("trophy15"));
        Press(Key.PadRightShoulder);
        Assert.Null(world.Ui.Find("trophy15"));
        Press(Key.PadLeftShoulder);
        Assert.NotNull(world.Ui.Find("trophy15"));
    }
}
