using System.Numerics;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

public class MatchWindowsTests
{
    /// <summary>Records the windows' requests to the match.</summary>
    private sealed class Flow : Component, IMatchFlow
    {
        public readonly List<string> Log = [];
        public bool SkipAfterMatchAd { set => Log.Add("skip"); }
        public void TransitionPrePeaked() => Log.Add("pre");
        public void TransitionPeaked() => Log.Add("peak");
        public void TransitionEnded() => Log.Add("end");
        public void SetupMatchDay(MatchDay window) => Log.Add("setup");
        public void MatchPreviewFinished(bool tap) => Log.Add("preview over");
        public void MatchPreviewResetPlayers() => Log.Add("reset");
        public void PauseClicked() => Log.Add("pause");
        public void ResumeClicked() => Log.Add("resume");
        public void QuitClicked(bool finished) => Log.Add("quit " + finished);
        public void NextHalf() => Log.Add("next half");
        public void PenaltyShootout() => Log.Add("shoot-out");
    }

    private readonly World world = new(platform: new HeadlessPlatform { DataFolder = Folders.New() });
    private readonly Flow flow;
    private readonly MatchScreens screens;

    public MatchWindowsTests()
    {
        flow = world.Create<Flow>("match");
        world.Create<GameStats>("statistics");
        screens = world.Create<MatchScreens>("screens");
        Pass(0.1f);
    }

    private void Pass(float seconds)
    {
        for (float t = 0; t < seconds; t += 1 / 60f)
        {
            screens.Clock.Clock.Advance(1 / 60f); // as a match does
            world.Step(1 / 60f);
        }
    }

    private string Seen(Canvas canvas) => string.Join("|", canvas.Texts().Where(t => t.IsShown && t.Value.Length > 0).Select(t => t.Value));

    private string Seen(int layer) => string.Join("|", world.Ui.Canvases.Where(c => c.Order == layer && c.IsOpen).Select(Seen));

    // ---------------------------------------------------------------- the clock

    [Theory]
    [InlineData(0, 46, "45|:|00|+1'", "first half")]
    [InlineData(80, 90, "90|:|00|+3'", "second half")]
    [InlineData(100, 105, "105|:|00|+1'", "first over time")]
    [InlineData(106, 120, "120|:|00|+1'", "second over time")]
    public void Each_period_has_stoppage_time_and_ends(int start, int until, string shown, string period)
    {
        MatchClock clock = screens.Clock.Clock;
        clock.Setup(0);
        screens.Clock.Show(true);
        clock.SetGameTime(start, 0);
        Assert.Equal(period, clock.IsFirstHalf ? "first half" : clock.IsSecondHalf ? "second half"
            : clock.IsFirstOverTime ? "first over time" : "second over time");
        clock.StartPlaying();
        while (clock.GameMinutes < until) Pass(1 / 60f);
        Pass(0.6f);
        Assert.Equal(shown, Seen(WindowLayers.Hud));
        Pass(10);
        Assert.True(clock.ShouldFinish);
        int end = clock.GameMinutes;
        Pass(3);
        Assert.Equal(end, clock.GameMinutes);
    }

    [Fact]
    public void Ninety_minutes_take_two_and_stop_in_a_pause()
    {
        MatchClock clock = screens.Clock.Clock;
        clock.Setup(0);
        clock.StartPlaying();
        Pass(60);
        Assert.InRange(clock.GameMinutes, 44, 45);
        clock.PausePlaying();
        Pass(10);
        Assert.InRange(clock.GameMinutes, 44, 45);
        clock.SetHalfTime();
        Assert.Equal(45, clock.GameMinutes);
        Assert.False(clock.ShouldFinish);
    }

    // ---------------------------------------------------------------- wipe, result, line-ups

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the ball is only out, so thumbs can stay on the screen
    public void A_wipe_reports_each_moment_once_and_only_the_long_one_accepts_presses(bool quick)
    {
        screens.Transition.Play(quick);
        Assert.Equal(!quick, world.Ui.Covers(new Vector2(600, 300)));
        Pass(2);
        Assert.Equal(["pre", "peak", "end"], flow.Log);
        Assert.False(screens.Transition.IsAnimating);
        Assert.False(world.Ui.Covers(new Vector2(600, 300)));
    }

    [Theory]
    [InlineData("half", "next half")]
    [InlineData("full, extra time due", "next half")]
    [InlineData("full", "quit True")]
    [InlineData("second over time, level", "shoot-out")]
    public void Closing_the_result_continues_once(string end, string next)
    {
        switch (end)
        {
            case "half": screens.Result.SetHalfTime(); break;
            case "full": screens.Result.SetFullTime(false, false); break;
            case "full, extra time due": screens.Result.SetFullTime(false, true); break;
            default: screens.Result.SetOverTime(true, true); break;
        }
        screens.Result.ResetValues();
        screens.Result.SetValues(pause: false);
        screens.Result.Show();
        Pass(1);
        Assert.True(world.Ui.Press("continue"));
        world.Ui.Press("continue");
        Pass(1);
        Assert.Equal([next], flow.Log);
    }

    [Fact]
    public void The_pause_shows_what_happened_and_returns_to_the_match()
    {
        GameStats stats = GameStats.Instance!;
        stats.ShotStart(0);
        stats.ShotOnTarget(1, keeperSave: false);
        stats.Stats(0).Possession(1);
        stats.Stats(1).Possession(7);
        screens.Result.SetScore(2, 1, 0, 0, false, false, false);
        screens.Result.SetValues(pause: true);
        screens.Result.Show();
        Pass(0.1f);
        string seen = Seen(WindowLayers.Result);
        Assert.Contains("2|-|1", seen);
        Assert.Contains("1|Shots|0", seen);
        Assert.Contains("12%|Possession|88%", seen);
        Assert.True(world.Ui.Press("resume"));
        Assert.True(world.Ui.Press("quit"));
        Assert.Equal(["resume", "quit False"], flow.Log);
    }

    [Fact]
    public void After_a_shootout_the_score_is_large_and_the_penalties_are_below()
    {
        screens.Result.SetScore(1, 2, 0, 1, wasPenaltyShootout: true, wasPratcise: false, wasOverTime: false);
        screens.Result.Words.SetShootout((2, 4), both: (1, 1));
        screens.Result.SetValues(pause: false);
        screens.Result.Show();
        Pass(1);
        Assert.Contains("0|-|1|Penalties 2 - 4|Both matches 1 - 1|", Seen(WindowLayers.Result));
    }

    /// <summary>Also if the user doesn't wait for the button. Otherwise he would believe that he has already pressed.</summary>
    [Theory, InlineData(Key.Space, 0.1f), InlineData(Key.PadA, 0.1f), InlineData(Key.Space, 0.5f)]
    public void The_first_press_at_half_time_continues(Key key, float after)
    {
        screens.Result.SetHalfTime();
        screens.Result.SetValues(pause: false);
        screens.Result.Show();
        Pass(after);
        world.Input.SetKey(key, true);
        Pass(0.25f);
        Assert.Equal(["next half"], flow.Log);
    }

    [Fact]
    public void A_career_match_shows_what_it_paid()
    {
        int mine = 1, best = Database.Players!.GetPlayersByTeamId(mine).First().PlayerId, coins = Economy.Currency.Instance.Coins;
        var result = new MatchResult
        {
            Home = new MatchSide(mine, 2, 0, [new PlayedBy(best, PlayerRolePosition.Attacker)]), Away = new MatchSide(2, 0, 0, []), UserIsHome = true,
        };
        Payslip pay = CareerCoins.At(0).Pay(result, best);
        screens.Result.SetFullTime(false, false);
        screens.Result.SetValues(false, pay);
        screens.Result.Show();
        Pass(3);
        Assert.Equal(10 + 2 * 4 + 3 + 10 + 20, pay.Total);
        Assert.Contains("Total|51", Seen(WindowLayers.Result));
        Assert.Equal(coins, Economy.Currency.Instance.Coins); // the competition pays, not the window
    }

    [Fact]
    public void The_first_tap_shows_the_line_ups_and_the_next_one_closes_them()
    {
        MatchDay window = world.Create<MatchDay>("match day");
        window.Init();
        Assert.False(window.Tap());
        Pass(1);
        Assert.False(window.IsHidden);
        Assert.True(window.Tap());
        window.HideWindow();
        Pass(12);
        Assert.Equal(["setup"], flow.Log);
    }

    // ---------------------------------------------------------------- goals and penalties

    [Theory]
    [InlineData(1, false, "Goals|1")]
    [InlineData(3, false, "HATTRICK!")]
    [InlineData(4, false, "Goals|4")]
    [InlineData(3, true, "Own goal")]
    public void The_banner_names_the_scorer_and_what_he_did(int goals, bool own, string line)
    {
        TeamPlayerDefinition scorer = Database.Players!.GetPlayersByTeamId(1).ElementAt(9);
        screens.GoalScorer.SetScorer(Database.Teams!.GetTeamById(1)!.Flag, scorer, goals, own, TeamSide.Home);
        screens.GoalScorer.Show();
        Assert.True(screens.GoalScorer.IsShowing);
        Pass(2.5f);
        Assert.False(screens.GoalScorer.IsShowing);
        string seen = Seen(WindowLayers.Goal);
        Assert.Contains($"{scorer.JerseyNumber}|{scorer.FirstName} {scorer.LastName}", seen);
        Assert.Contains(line, seen);
    }

    [Fact]
    public void A_renamed_player_has_his_new_name_everywhere_in_a_match()
    {
        (TeamDefinition home, TeamDefinition away) = (Database.Teams!.GetTeamById(1)!, Database.Teams.GetTeamById(2)!);
        TeamPlayerDefinition striker = Database.Players!.GetPlayersByTeamId(1).ElementAt(9);
        TeamCustomizationProgress.Instance.SetPlayer(new TeamCustomizationPlayer
        {
            Id = striker.PlayerId, FirstName = "Ida", LastName = "Quill", JerseyNumber = 77, TeamId = 1,
        });
        TeamCustomizationProgress.Instance.SetTeam(1, 0, "Quill United", "QUI");
        MatchDay day = world.Create<MatchDay>("match day");
        day.SetTeams(home, away, 0, 0);
        day.Init();
        day.ShowWindow();
        screens.GoalScorer.SetScorer(home.Flag, striker, 1, false, TeamSide.Home);
        screens.GoalScorer.Show();
        Pass(2);
        string lineups = Seen(WindowLayers.MatchDay);
        Assert.Matches(@"77\|[^|]*Ida[^|]* QUILL\|", lineups);
        Assert.Contains("77|Ida Quill", Seen(WindowLayers.Goal));
        Assert.Contains(home.Name, lineups); // clubs are only renamed in the club career
    }

    [Fact]
    public void A_long_shootout_has_more_penalties_than_marks()
    {
        MatchScore score = screens.Score.Score;
        Assert.False(score.BothHadPenaltyAttempt);
        for (int i = 0; i < 5; i++) score.HomePenalties.AddAttempt(i % 2 == 0);
        Assert.True(score.HomePenalties.IsMaxAttempt);
        score.HomePenalties.AddAttempt(true);
        Assert.False(score.HomePenalties.IsMaxAttempt);
        Assert.Equal((6, 4), (score.HomePenalties.CurrentAttempt, score.HomePenalties.Scored));
        Assert.Equal((1, 0), score.Final); // a shoot-out counts as one goal
        Assert.Equal(5, score.MarksDue);
        score.ClearPenaltyAttempts();
        Assert.Equal(1, score.MarksDue); // from now on, each pair decides
        score.HomePenalties.AddAttempt(true);
        score.AwayPenalties.AddAttempt(true);
        score.HomePenalties.AddAttempt(true);
        Assert.Equal(2, score.MarksDue);
    }

    [Fact]
    public void The_demonstrating_hand_moves_while_the_game_is_frozen()
    {
        world.Time.Speed = 0;
        screens.Hand.Setup(HandState.Swipe, new Vector3(-100, 0, 0), new Vector3(100, 0, 0), false, 0.15f, 1);
        Pass(3);
        Assert.True(screens.Hand.IsActive);
        screens.Hand.Setup(HandState.None, default, false);
        Assert.False(screens.Hand.IsActive);
    }

    // ---------------------------------------------------------------- all of them, in every window

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    [InlineData(640, 360)]
    public void With_the_longest_names_everything_fits_in_every_language(int width, int height)
    {
        world.Input.ScreenSize = new Vector2(width, height);
        TeamDefinition[] longest = [.. Database.Teams!.AllTeams.OrderByDescending(t => t.Name.Length).Take(2)];
        TeamPlayerDefinition star = Database.Players!.GetPlayersByTeamId(longest[0].ID).MaxBy(p => p.FirstName.Length + p.LastName.Length)!;
        screens.Score.SetHomeTeam(longest[0]);
        screens.Score.SetAwayTeam(longest[1]);
        screens.Score.Score.SetScore(10, 12);
        screens.ToggleGameUi(true);
        screens.TapToPlay.Show();
        screens.GoalScorer.SetScorer(longest[0].Flag, star, 3, false, TeamSide.Home);
        screens.GoalScorer.Show();
        screens.Result.SetTeams(longest[0], longest[1], longest[0].Flag, longest[1].Flag);
        screens.Result.SetScore(10, 12, 3, 3, true, false, false);
        screens.Result.Words.SetShootout((10, 12), both: (3, 3));
        screens.Result.SetFullTime(false, false);
        screens.Result.SetValues(false);
        screens.Result.Show();
        MatchDay day = world.Create<MatchDay>("match day");
        day.SetTeams(longest[0], longest[1], 0, 0);
        day.Init();
        day.ShowWindow();
        Pass(3);
        foreach (Localization language in LocalizationManager.GetManager()!.Localizations)
        {
            Loc.ChangeLanguage(language.SystemLanguage, save: false);
            Pass(0.05f);
            foreach (Text text in world.Ui.Canvases.Where(c => c.IsOpen).SelectMany(c => c.Texts()).Where(t => t.IsShown && t.Value.Length > 0))
            {
                string what = $"{language.Name}: \"{text.Value}\" at {text.Seen}";
                Assert.True(PlateBelow(text).Grow(1).Clip(text.Seen) == text.Seen, what);
                Assert.True(text.Wraps || text.Frame.Width > 0.7f * text.PreferredWidth, $"{what} becomes too small");
            }
        }
    }

    /// <summary>The area that a text must stay inside: its background, or the window.</summary>
    private static Rect PlateBelow(Widget widget)
    {
        Widget? on = widget.Parent;
        while (on is not (null or Plate or PlateButton or Canvas)) on = on.Parent;
        return on?.Seen ?? default;
    }
}
