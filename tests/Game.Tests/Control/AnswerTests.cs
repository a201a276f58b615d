/*
 * Plays short scripted scenes and checks how the steered player answers keys or a touch. Each test
 * kicks off its own PlayedMatch, arranges players and ball, feeds input while simulated time runs,
 * then asserts on the player, the ball or who is controlled. Positions along X are multiplied by
 * FieldSide.Attack(), so a scene means the same whichever way the user's team plays.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

/// <summary>Every press in a match does what the user means, or shows that it can't.</summary>
public class AnswerTests
{
    [Theory, InlineData(true), InlineData(false)]
    public void The_ring_lights_up_only_for_a_press_that_does_nothing(bool isExhausted)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Game.ControlledPlayer!;
        match.GiveBall(me);
        match.World.Input.SetKey(match.Mine.FieldSide.Attack() > 0 ? Key.Right : Key.Left, true);
        match.Run(0.7f);
        if (isExhausted)
            for (int i = 0; i < 300; i++) me.Controller.UpdateSprint(true); // as if he had sprinted for five seconds
        match.Run(0.05f);
        match.World.Input.SetKey(Key.J, true);
        // RunUntil reports whether the ring lit within 0.2 seconds, so one line demands light from
        // the exhausted player and darkness throughout from the fresh one.
        Assert.Equal(isExhausted, match.RunUntil(() => me.Controller.Indicators!.IsLit, 0.2f));
    }

    /// <summary>There is nothing to kick or to win, but he chooses whom he steers when the ball comes.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void At_the_opponents_throw_in_a_press_gives_another_player(bool clicks)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.KickOut(match.Mine, new Vector3(0, 0, PitchMeasures.HalfWidth));
        match.Until("their throw-in", () => match.Game.IsThrowIn && !match.Game.Screens.Transition.IsAnimating);
        SoccerPlayer me = match.Game.ControlledPlayer!;
        // Picks the visible team-mate whose nearest neighbour is farthest away, so the touch can
        // hardly mean anyone else: of nearest distances 4, 9 and 6, the 9 wins.
        SoccerPlayer mate = match.Mine.Players.OfType<SoccerPlayer>().Where(man => man != me && match.Game.Camera.Sees(man.Position))
            .MaxBy(man => match.Mine.Players.OfType<SoccerPlayer>().Where(p => p != man).Min(p => Vector3.Distance(p.Position, man.Position)))!;
        if (clicks) match.Touch(match.Seen(mate.Position + Vector3.UnitY)); else match.Press(Key.K);
        // A touch must select exactly the man touched, while the key only has to select somebody
        // else.
        if (clicks) Assert.Equal(mate, match.Game.ControlledPlayer); else Assert.NotEqual(me, match.Game.ControlledPlayer);
    }

    /// <summary>He can't carry the ball over his own goal line. He must not stand there while the user holds the key.</summary>
    [Fact]
    public void A_player_led_at_his_own_goal_line_turns_along_it()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Game.ControlledPlayer!;
        int ahead = match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(60 * ahead);
        match.GiveBall(me);
        match.Run(1);
        me.SetPosition(new Vector3(-94 * ahead, 0, 25), true);
        match.World.Input.SetKey(ahead > 0 ? Key.Left : Key.Right, true);
        match.Run(0.3f);
        Vector3 before = me.Position;
        match.Run(1);
        // He starts at Z 25, so standing still (0) fails, and so does turning back towards the
        // middle (negative).
        Assert.InRange(me.Position.Z - before.Z, 5, 15);
        Assert.True(me.HasBall && match.Game.IsPlaying);
    }

    [Theory, InlineData(Key.Down, -1), InlineData(Key.Up, 1)]
    public void A_clearance_goes_into_touch_where_the_user_points(Key aside, int side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Game.ControlledPlayer!;
        int ahead = match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(60 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(40 * ahead);
        match.GiveBall(me);
        match.Run(1);
        me.SetPosition(new Vector3(-70 * ahead, 0, side * 30), true);
        match.Run(0.1f);
        match.World.Input.SetKey(aside, true);
        match.Press(Key.L, 0.3f);
        match.Until("the ball is out", () => !match.Game.IsPlaying, 4);
        // The factors fold both sides and directions into one check: with side -1, a Z of -40
        // counts as 40. From his start at -70, the ball may end less than 5 nearer his own goal
        // line.
        Assert.True(match.Ball.Position.Z * side > PitchMeasures.HalfWidth && match.Ball.Position.X * ahead > -75, $"{match}");
    }
}
