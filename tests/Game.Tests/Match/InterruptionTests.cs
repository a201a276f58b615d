using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class InterruptionTests
{
    /// <summary>
    /// A frame between two physics steps is completed at the second one. In one step, a hard shot or a ball to its receiver moves this far.
    /// </summary>
    private const float Settling = 1;

    /// <summary>
    /// The user is interrupted all the time, by Escape or another window, from the walk-out to the last penalty. Everything must stand still while he
    /// is away, show that it does, and continue when he comes back.
    /// </summary>
    [Theory]
    [InlineData(1, true), InlineData(2, false), InlineData(3, true), InlineData(4, false)]
    public void A_match_survives_every_interruption(int seed, bool userIsHome)
    {
        var match = new PlayedMatch((ulong)seed, userIsHome);
        match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
        Game game = match.Game;
        var chance = new Random(seed);
        (string Place, float Since) last = ("", 0);
        for (float time = 0; !game.IsOver; time += 1)
        {
            match.Run(chance.NextSingle() * 1.2f);
            string moment = match.ToString();
            if (chance.Next(2) == 0) Pause(match, moment, byMouse: chance.Next(2) == 0); else LookAway(match, moment);
            if (game.IsOver) break;
            match.GoOn();
            if (!game.IsPenaltyShootout && game.Clock.GameMinutes > 80) match.SetScore(game.Score.AwayScore, game.Score.HomeScore);
            if (last.Place != match.ToString()) last = (match.ToString(), time);
            Assert.True(time - last.Since < 30, $"stands still after {moment}: {match}");
            Assert.True(time < 3000, $"never ends: {match}");
        }
    }

    /// <summary>Users with a gamepad touch neither keys nor mouse.</summary>
    [Fact]
    public void The_screen_may_go_dark_in_a_pause_but_not_in_a_match()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        var platform = (HeadlessPlatform)match.World.Platform;
        Assert.True(platform.IsKeptAwake);
        match.Press(Key.Escape);
        Assert.False(platform.IsKeptAwake);
        match.Press(Key.Escape);
        Assert.True(platform.IsKeptAwake);
    }

    /// <summary>The Start button closes the pause as it opened it, even during a question. Nothing may stay on top of the match.</summary>
    [Fact]
    public void Start_on_the_gamepad_also_closes_the_question_about_leaving()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Game.Clock.SetGameTime(30, 0);
        match.Press(Key.PadStart);
        match.World.Ui.Press("quit");
        match.Run(0.5f);
        Assert.NotNull(match.World.Ui.Find("answer0"));
        match.Press(Key.PadStart);
        match.Run(0.5f);
        Assert.Null(match.World.Ui.Find("answer0"));
        Assert.True(match.Game.IsPlaying && !match.Game.IsPaused, $"{match}");
    }

    /// <summary>The user needn't wait for the animation: his next press is meant for the pause.</summary>
    [Fact]
    public void The_pause_menu_works_at_once_while_the_score_covers_the_pitch()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Game.Clock.SetGameTime(30, 0);
        match.KickIn(match.Mine, match.Theirs);
        match.Until("the score covers the pitch", () => match.Game.Wipe.IsOn, 8);
        match.Press(Key.PadStart);
        match.Press(Key.PadLeft);
        match.Press(Key.PadA);
        match.Run(0.5f);
        Assert.NotNull(match.World.Ui.Find("answer0"));
        match.Press(Key.PadStart);
        match.Until("the joy goes on", () => !match.Game.Wipe.IsOn && !match.Game.Screens.GoalScorer.IsHidden, 3);
    }

    private static void Pause(PlayedMatch match, string moment, bool byMouse)
    {
        Game game = match.Game;
        if (!byMouse || !match.World.Ui.Press("pause")) match.Press(Key.Escape);
        if (game.IsPaused) Leave(match, moment, () => match.Press(Key.Escape));
    }

    private static void LookAway(PlayedMatch match, string moment)
    {
        bool windowMayClose = !match.Game.Screens.Result.IsHidden; // and the next period may be set up
        match.World.SetFocus(false);
        Vector3 ball = match.Ball.Position;
        match.Run(0.5f);
        Assert.True(windowMayClose || Vector3.Distance(ball, match.Ball.Position) < Settling, $"runs on behind the player's back: {moment}");
        match.World.SetFocus(true);
        match.Run(0.05f);
        if (match.Game.IsPaused) Leave(match, moment, () => match.World.Ui.Press("resume"));
    }

    private static void Leave(PlayedMatch match, string moment, Action resume)
    {
        Assert.True(match.Game.Screens.Result is { IsHidden: false, IsPause: true }, $"a pause without its screen: {moment}");
        (Vector3 ball, int minute, float pace) = (match.Ball.Position, match.Game.Clock.GameMinutes, Pace(match));
        match.Press(Key.L, 0.3f); // the match's keys must do nothing now
        bool standsStill = Vector3.Distance(ball, match.Ball.Position) < Settling && minute == match.Game.Clock.GameMinutes;
        Assert.True(standsStill, $"plays on in a pause: {moment}");
        Assert.True(pace == Pace(match), $"runners are taken to stand: {moment}"); // a pass after the pause must reach them
        resume();
        match.Run(0.05f);
        Assert.False(match.Game.IsPaused, $"does not go on: {moment}");
    }

    private static float Pace(PlayedMatch match) => match.Mine.Players.Sum(p => p!.Controller.RealAvgSpeed);
}
