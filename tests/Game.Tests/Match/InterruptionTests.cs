using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class InterruptionTests
{
    /// <summary>
    /// A picture between two steps of the physics comes to rest on the second: so far flies a hard shot in one, or a ball to the man who takes it.
    /// </summary>
    private const float Settling = 1;

    /// <summary>
    /// Somebody who is called away all the time, by Escape or another window, from the walk-out to the last penalty. Everything
    /// stands still while he is away, he always sees that it does, and the match goes on when he comes back.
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

    /// <summary>Nobody touches keys or mouse who plays with a gamepad.</summary>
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

    /// <summary>The pad's Start leads out of a pause as it led in, whatever is asked there: nothing stays before the match.</summary>
    [Fact]
    public void Who_plays_on_is_asked_no_more_whether_he_leaves()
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

    /// <summary>He need not wait for the picture: what he presses next is meant for the pause.</summary>
    [Fact]
    public void Who_pauses_while_the_score_covers_the_pitch_can_leave_at_once()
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
        bool windowMayClose = !match.Game.Screens.Result.IsHidden; // and the next period be set up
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
        match.Press(Key.L, 0.3f); // buttons of the match do nothing now
        bool standsStill = Vector3.Distance(ball, match.Ball.Position) < Settling && minute == match.Game.Clock.GameMinutes;
        Assert.True(standsStill, $"plays on in a pause: {moment}");
        Assert.True(pace == Pace(match), $"runners are taken to stand: {moment}"); // a pass after the pause is to meet them
        resume();
        match.Run(0.05f);
        Assert.False(match.Game.IsPaused, $"does not go on: {moment}");
    }

    private static float Pace(PlayedMatch match) => match.Mine.Players.Sum(p => p!.Controller.RealAvgSpeed);
}
