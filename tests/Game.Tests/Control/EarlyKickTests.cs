using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>Keys pressed shortly before the ball arrives, or just after the other team has got it, do what the user meant.</summary>
public class EarlyKickTests
{
    /// <summary>
    /// Nobody releases the key at the exact moment when he wins the ball. Until then he runs on with it, and the release is no kick.
    /// </summary>
    [Theory]
    [InlineData(false, false), InlineData(false, true), InlineData(true, false)]
    public void A_player_who_wins_the_ball_while_tackle_is_held_runs_on_with_it(bool swipe, bool steers)
    {
        TrainingPitch pitch = TrainingPitch.Create(1, swipe: swipe);
        SoccerPlayer player = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        player.SetPosition(Vector3.Zero, true);
        carrier.SetPosition(new Vector3(12, 0, 0), true);
        carrier.GiveBall(pitch.Ball);
        InputState input = pitch.World.Input;
        Hold(true);
        Assert.True(pitch.RunUntil(() => player.HasBall, 4));
        input.SetKey(Key.W, steers);
        pitch.Run(0.5f);
        Vector3 before = player.Position;
        pitch.Run(0.5f);
        Vector3 way = player.Position - before;
        Assert.True((steers ? way.Z : way.X) > 2, $"he ran {way}");
        Hold(false);
        pitch.Run(0.5f);
        Assert.True(player.HasBall);

        void Hold(bool down)
        {
            if (swipe) input.SetFinger(1, new Vector2(900, 400), down); else input.SetKey(Key.L, down);
        }
    }

    /// <summary>The user may hold the button for a while before he sees that he can shoot.</summary>
    [Theory, InlineData(-6), InlineData(8)]
    public void A_player_who_wins_the_ball_before_their_goal_stays_there_while_the_button_is_held(float aside)
    {
        TrainingPitch pitch = TrainingPitch.Create(1, swipe: true);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(86, 0, aside), true);
        rival.SetPosition(new Vector3(88, 0, aside), true);
        rival.GiveBall(pitch.Ball);
        pitch.World.Input.SetMouse(new Vector2(900, 400), true);
        Assert.True(pitch.RunUntil(() => player.HasBall, 4));
        SoccerPlayer keeper = pitch.Away.Players[0]!;
        pitch.Run(4, () => keeper.SetPosition(new Vector3(95, 0, -30), true)); // he would take the ball off his foot
        Assert.True(player.HasBall && MathF.Abs(player.Position.Z) < PitchMeasures.GoalAreaHalfWidth, $"he is at {player.Position}");
    }

    /// <summary>
    /// Users need a moment to react. A press on tackle must not kick the ball away that he has just won. Where nobody shoots, this also holds for tap
    /// after tap. In his own box he clears it.
    /// </summary>
    [Theory]
    [InlineData(60, 0.1f, false, false), InlineData(60, 0.4f, false, true), InlineData(-12, 0.2f, false, false), InlineData(-12, 0.4f, false, true)]
    [InlineData(-12, 0.4f, true, false), InlineData(-80, 0.1f, false, false), InlineData(-80, 0.3f, false, true)]
    public void A_tackle_pressed_too_late_is_no_shot(float x, float late, bool tapsOn, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(x, 0, -15), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(tapsOn ? late - 0.2f : late);
        if (tapsOn) pitch.World.Strike(Key.L, after: 0.15f);
        pitch.World.Strike(Key.L, 0.6f);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.5f));
    }

    /// <summary>He has released the key, so he knows that he has the ball. The next press is a shot, however soon it comes.</summary>
    [Theory, InlineData(60, true), InlineData(-45, false)]
    public void A_second_press_after_winning_the_ball_is_a_shot(float x, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(x, 0, -15), true);
        rival.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(0.4f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.05f);
        pitch.World.Input.SetKey(Key.L, false);
        pitch.Run(0.05f);
        pitch.World.Strike(Key.L, 0.1f);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.5f));
    }

    /// <summary>
    /// Right before the press a defender has poked the ball a few steps away. The player fetches it, and the user still holds the key: he wants to shoot.
    /// </summary>
    [Theory, InlineData(60, true), InlineData(0, false)]
    public void A_key_held_on_before_the_goal_shoots_when_he_has_fetched_the_ball(float x, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.Away.Players.LineUpAt(-80);
        player.SetPosition(new Vector3(x, 0, 0), true);
        pitch.PlaceBall(new Vector3(x, 0, 8));
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(1.1f);
        player.GiveBall(pitch.Ball);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 1.7f));
    }

    /// <summary>The gauge has only just appeared. Who lets go now doesn't know of it, and only ends the tackle.</summary>
    [Theory, InlineData(0.7f, false), InlineData(1.1f, true)]
    public void Letting_go_of_tackle_after_winning_the_ball_before_their_goal_is_no_shot(float released, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(60, 0, -15), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.05f);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(released);
        pitch.World.Input.SetKey(Key.L, false);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.6f));
    }

    /// <summary>In a fight for the ball people press any key. That is no pass until they can have seen that they won.</summary>
    [Theory]
    [InlineData(0, 0, false), InlineData(0, 0.05f, false), InlineData(0.05f, 0, false), InlineData(0, 0.5f, true)]
    public void Pass_and_shoot_pressed_together_in_a_duel_keep_the_ball(float shoots, float passes, bool goes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(-20, 0, -15), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        for (float time = 0; time < 0.8f; time += 0.05f)
        {
            pitch.World.Input.SetKey(Key.L, time >= shoots && time < shoots + 0.14f);
            pitch.World.Input.SetKey(Key.K, time >= passes && time < passes + 0.14f);
            pitch.Run(0.05f);
        }
        Assert.Equal(goes, !player.HasBall || player.State == PlayerState.Passing);
    }

    /// <summary>
    /// Right in front of the goal, an opponent briefly touches the ball. The press was meant as a shot, so it comes when he has the ball again.
    /// </summary>
    [Theory]
    [InlineData(62, true), InlineData(-20, false)]
    public void A_shot_interrupted_by_an_opponents_touch_is_still_played(float x, bool goes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(x, 0, -15), true);
        rival.SetPosition(player.Position + new Vector3(0, 0, 2.5f), true);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.6f);
        player.GiveBall(null);
        rival.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(0.1f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.2f);
        pitch.World.Input.SetKey(Key.L, false);
        Assert.Equal(goes, pitch.RunUntil(() => !player.HasBall, 1));
    }

    /// <summary>The pass has bounced and rolls ahead of him. He shoots as soon as he has caught up with it.</summary>
    [Fact]
    public void A_shot_pressed_behind_a_pass_that_rolls_ahead_is_kept()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(0.5f);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, me = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
        passer.SetPosition(default, true);
        me.SetPosition(new Vector3(40 * ahead, 0, 22), true);
        match.GiveBall(passer);
        match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        match.World.Input.SetKey(ahead > 0 ? Key.D : Key.A, true);
        match.Run(0.7f);
        passer.GiveBall(null);
        match.Ball.Position = me.Position + new Vector3(3 * ahead, 0.5f, 0);
        match.Ball.PassTo(me.Position + new Vector3(13 * ahead, 0, 0), 0.8f, isThrow: false, updateMarker: false, updateStats: false);
        match.Ball.SetIsPassed(true);
        match.Until("it rolls", () => match.Ball.HriskoHit, 1);
        match.Press(Key.L, 0.3f);
        Assert.False(me.HasBall);
        match.Until("the shot", () => me.GoalAim != null, 2);
    }

    /// <summary>
    /// A hard pass crosses just ahead of him, and a defender waits where it goes. He doesn't run along beside the ball until that one has it.
    /// </summary>
    [Theory]
    [InlineData(78, -2), InlineData(78, 8), InlineData(79, -2), InlineData(79, 8)]
    public void A_hard_pass_that_he_only_just_reaches_is_shot_at_once(float x, float rivalAt)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, me = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(0);
        match.Mine.Players.Skip(1).LineUpAt(0);
        passer.SetPosition(new Vector3(x * ahead, 0, -36), true);
        me.SetPosition(new Vector3(77 * ahead, 0, -11), true);
        match.Theirs.Players[4]!.SetPosition(new Vector3(86 * ahead, 0, rivalAt), true);
        match.GiveBall(passer);
        passer.GiveBall(null);
        match.Ball.PassTo(new Vector3((x + 4) * ahead, 0, -9.5f), 1, isThrow: false, updateMarker: false, updateStats: false);
        match.Ball.Movement.Body.Velocity = new Vector3(6 * ahead, 5, 40);
        match.Ball.SetIsPassed(true);
        match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        me.RunToBall(match.Ball.Target, allowSprint: true);
        match.Run(0.1f);
        match.Press(Key.L, 0.1f);
        match.Until("the shot", () => me.GoalAim != null, 1.2f);
    }

    /// <summary>His goalkeeper's save isn't a pass. The user holds the key to win the ball, not to shoot.</summary>
    [Fact]
    public void A_key_held_for_a_ball_that_his_keeper_saves_is_no_shot()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Game.ControlledPlayer!, keeper = match.Mine.Brankar!;
        int ahead = match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(40 * ahead);
        me.SetPosition(keeper.Position + new Vector3(16 * ahead, 0, 0), true);
        match.GiveBall(keeper);
        keeper.GiveBall(null);
        match.Ball.Position = keeper.Position + new Vector3(4 * ahead, 0.3f, 0);
        match.Ball.PassTo(keeper.ToHisFeet(me.Position), 1, isThrow: false, updateMarker: false, updateStats: false);
        match.Ball.SetIsPassed(false); // when it comes off his hands
        match.Run(0.1f);
        match.World.Input.SetKey(Key.L, true);
        match.Until("he has the ball", () => me.HasBall, 2);
        match.Run(1);
        match.World.Input.SetKey(Key.L, false);
        match.Run(0.5f);
        Assert.True(me.HasBall);
    }

    /// <summary>
    /// Far from the goal, nobody shoots a pass directly. If the key is still held when it arrives, the user was worried about the ball. A short press
    /// clears it.
    /// </summary>
    [Theory]
    [InlineData(-60, 3, false), InlineData(-60, 0.1f, true), InlineData(60, 3, true)]
    public void A_tackle_held_while_a_team_mate_passes_is_no_shot_in_his_own_half(float x, float holds, bool shoots)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        passer.SetPosition(new Vector3(x * ahead, 0, 20), true);
        me.SetPosition(new Vector3(x * ahead, 0, -20), true);
        match.GiveBall(passer);
        passer.PassBall(me, false, default);
        match.Until("the pass", () => match.Game.ControlledPlayer == me && !match.Ball.HasOwner, 3);
        match.World.Input.SetKey(Key.L, true);
        if (holds < 1)
        {
            match.Run(holds);
            match.World.Input.SetKey(Key.L, false);
        }
        match.Until("he has it", () => me.HasBall, 4);
        Assert.Equal(shoots, match.RunUntil(() => !me.HasBall, 1.2f));
    }

    /// <summary>
    /// If the key is pressed for a pass on its way to him, he does a trick with it. If it was pressed to win the opponents' ball, he doesn't.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_trick_waits_for_a_pass_but_a_slide_does_not_become_one(bool passed)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer other = passed ? match.Mine.Players[7]! : match.Theirs.Players[7]!, me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-60 * ahead); // nobody else is close enough to get it
        other.SetPosition(new Vector3(0, 0, 20), true);
        me.SetPosition(new Vector3(0, 0, -5), true);
        match.GiveBall(other);
        if (passed)
        {
            other.PassBall(me, false, default);
            match.Until("it comes", () => match.Game.ControlledPlayer == me && Vector3.Distance(match.Ball.Position, me.Position) < 9, 3);
            match.Press(Key.J, 0.08f);
            Assert.False(me.Controller.IsOnTheGround);
            match.Until("he has it", () => me.HasBall, 2);
        }
        else
        {
            match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
            match.World.Input.SetKey(Key.J, true);
            match.Run(0.05f);
            match.GiveBall(me);
            match.World.Input.SetKey(Key.J, false);
        }
        Assert.Equal(passed, match.RunUntil(() => me.Controller.IsSpecialMove, 0.3f));
    }

    /// <summary>The feint goes where the stick points now, without waiting for its end.</summary>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void The_stick_can_turn_him_during_a_trick(ulong seed)
    {
        PlayedMatch match = new PlayedMatch(seed).KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        me.SetPosition(default, true);
        match.GiveBall(me);
        Key along = ahead > 0 ? Key.Right : Key.Left;
        match.World.Input.SetKey(along, true);
        match.Run(1);
        match.Press(Key.J, 0.08f);
        match.Until("the trick", () => me.Controller.IsSpecialMove, 0.2f);
        match.World.Input.SetKey(along, false);
        match.World.Input.SetKey(Key.Up, true);
        match.Run(0.28f);
        Vector3 before = me.Position;
        match.Run(0.1f);
        Vector3 way = me.Position - before;
        Assert.True(way.Z > MathF.Abs(way.X) / 2, $"he goes {way}"); // a feint also moves sideways
    }

    /// <summary>The user lets go of the stick and taps the key beside the touch line, towards which his player looks.</summary>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void A_trick_without_the_stick_stays_on_the_pitch(ulong seed)
    {
        PlayedMatch match = new PlayedMatch(seed).KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * match.Mine.FieldSide.Attack());
        me.SetPosition(new Vector3(0, 0, 7 - PitchMeasures.HalfWidth), true);
        match.GiveBall(me);
        me.SetAngle(180);
        match.Run(0.1f);
        match.Press(Key.J, 0.08f);
        match.Until("the trick", () => me.Controller.IsSpecialMove, 0.2f);
        match.Run(2);
        Assert.True(me.HasBall, $"he stands at {me.Position}");
    }

    /// <summary>
    /// The key was pressed to win the ball while the opponents shot. It must not kick the ball out of the goalkeeper's hands after he has caught it.
    /// But a key pressed later, or held on for a while, does.
    /// </summary>
    [Theory]
    [InlineData(-0.3f, 0.4f, false), InlineData(-0.3f, 1, false), InlineData(0.1f, 0.4f, false), InlineData(0.1f, 1.2f, true), InlineData(0.3f, 0.4f, true)]
    public void A_tackle_held_while_his_keeper_catches_is_no_kick(float pressed, float holds, bool kicks)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer keeper = match.Mine.Brankar!, rival = match.Theirs.Players[8]!;
        int ahead = match.Mine.FieldSide.Attack();
        rival.SetPosition(keeper.Position + new Vector3(30 * ahead, 0, 0), true);
        match.Game.ControlledPlayer!.SetPosition(keeper.Position + new Vector3(38 * ahead, 0, 0), true);
        match.GiveBall(rival);
        rival.GiveBall(null);
        match.Ball.SetPosition(keeper.Position + new Vector3(14 * ahead, 3, 12), false);
        match.Ball.ShootTo(match.Ball.Position + new Vector3(0, 0, 30), 0.3f);
        if (pressed < 0) match.World.Input.SetKey(Key.L, true);
        match.Run(MathF.Max(0, -pressed));
        keeper.GiveBall(match.Ball, toHands: true);
        match.Run(MathF.Max(0, pressed));
        match.World.Input.SetKey(Key.L, true);
        match.Run(holds);
        match.World.Input.SetKey(Key.L, false);
        Assert.Equal(kicks, match.RunUntil(() => !keeper.HasBall, 1.2f));
    }

    /// <summary>A weak kick in front of his own box would be a gift to the opponents.</summary>
    [Fact]
    public void A_goalkeeper_kicks_far_even_after_a_short_press()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer keeper = match.Mine.Brankar!;
        match.GiveBall(keeper, toHands: true);
        match.Run(1);
        match.Press(Key.L, 0.08f);
        match.Until("the kick", () => !match.Ball.HasOwner, 3);
        match.RunUntil(() => match.Ball.HasOwner || match.Ball.HriskoHit, 5);
        Assert.InRange(Vector3.Distance(keeper.Position, match.Ball.Position), PitchMeasures.PenaltyAreaDepth, float.MaxValue);
    }

    /// <summary>The shot doesn't wait for a full gauge when a goalkeeper comes for the ball.</summary>
    [Fact]
    public void A_shot_leaves_before_the_goalkeeper_reaches_the_ball()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Game.ControlledPlayer!, keeper = match.Theirs.Brankar!;
        int ahead = match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-40 * ahead);
        me.SetPosition(keeper.Position - new Vector3(14 * ahead, 0, 0), true);
        match.GiveBall(me);
        match.World.Input.SetKey(Key.L, true);
        match.Until("the shot", () => !me.HasBall, 1.5f);
        Assert.False(keeper.HasBall);
        Assert.True(match.Ball.Movement.Body.Velocity.X * ahead > 20);
    }

    /// <summary>He pressed for the ball that he has just lost, so his player reaches for it. A moment later the same key switches.</summary>
    [Theory]
    [InlineData(0.05f, false), InlineData(0.15f, false), InlineData(0.4f, true)]
    public void A_pass_pressed_just_after_losing_the_ball_is_no_switch(float late, bool switches)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mine = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (mine, 5f), (pitch.Home.Players[2]!, 25), (pitch.Home.Players[3]!, -20), (rival, 0) })
            man.SetPosition(new Vector3(x, 0, x / 2), true);
        mine.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        mine.GiveBall(null);
        rival.GiveBall(pitch.Ball);
        pitch.Run(late);
        pitch.World.Strike(Key.K);
        Assert.Equal(switches, pitch.ControlledPlayer != mine);
        Assert.Equal(!switches, mine.Body is { IsPoking: true } || mine.Controller.IsTackling);
    }

    /// <summary>The button disappears after the throw-in. A thumb still on it must not block tricks afterwards.</summary>
    [Fact]
    public void A_button_that_disappears_under_the_thumb_is_released()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.ControlledPlayer!.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        PlayerInputManager hands = PlayerInputManager.Instance!;
        hands.ShootButton.PointerEnter();
        hands.ShootButton.PointerDown();
        Assert.True(hands.ShootPress.ShootDown);
        hands.ShootButton.Object.SetActive(false);
        Assert.False(hands.ShootPress.ShootDown);
    }

    /// <summary>He runs on after the tap, until the ball can be passed.</summary>
    [Fact]
    public void A_receiver_tapped_early_gets_the_ball_where_he_has_run_to()
    {
        TrainingPitch pitch = TrainingPitch.Create(1, swipe: true);
        SoccerPlayer passer = pitch.ControlledPlayer!, receiver = pitch.Home.Players[2]!, third = pitch.Home.Players[3]!;
        pitch.Away.Players.LineUpAt(90);
        passer.SetPosition(new Vector3(-55, 0, 0), true);
        receiver.SetPosition(default, true);
        third.SetPosition(new Vector3(0, 0, 20), true);
        passer.GiveBall(pitch.Ball);
        passer.PassBall(receiver, false, default);
        Assert.True(pitch.RunUntil(() => pitch.ControlledPlayer == receiver, 3));

        Vector3 seen = pitch.World.Stage.Camera!.WorldToScreen(third.Position + Vector3.UnitY);
        var finger = new Vector2(seen.X, seen.Y);
        pitch.World.Input.SetFinger(1, finger, true);
        pitch.Run(0.08f);
        pitch.World.Input.SetFinger(1, finger, false);
        pitch.Run(0.1f);
        third.SetPosition(new Vector3(15, 0, -20), true);
        Assert.True(pitch.RunUntil(() => third.HasBall, 6), $"the ball ended at {pitch.Ball.Position}");
    }

    /// <summary>
    /// A key pressed while a pass is on its way to him is meant for that ball, however early. The pass then goes where the arrows point.
    /// </summary>
    [Theory]
    [InlineData(Key.K, 0.05f), InlineData(Key.K, 0.6f), InlineData(Key.L, 0.05f), InlineData(Key.L, 0.6f)]
    [InlineData(Key.K, 0.05f, 27), InlineData(Key.K, 1.2f, 27), InlineData(Key.L, 0.05f, 27), InlineData(Key.L, 1.2f, 27)]
    public void An_early_kick_waits_for_the_ball(Key kick, float held, float away = 9)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, receiver = pitch.Home.Players[2]!, third = pitch.Home.Players[3]!;
        pitch.Away.Players.LineUpAt(90);
        passer.SetPosition(new Vector3(-30, 0, 0), true);
        receiver.SetPosition(new Vector3(0, 0, 0), true);
        third.SetPosition(new Vector3(0, 0, 25), true);
        passer.GiveBall(pitch.Ball);
        passer.PassBall(receiver, false, default);
        Assert.True(pitch.RunUntil(() => pitch.ControlledPlayer == receiver && Vector3.Distance(pitch.Ball.Position, receiver.Position) < away, 3));

        InputState input = pitch.World.Input;
        input.SetKey(Key.W, true);
        input.SetKey(kick, true);
        pitch.Run(held);
        input.SetKey(kick, false);
        bool passedOn = pitch.RunUntil(() => pitch.Ball is { HasOwner: false, PreviousOwner: { } last } && last == receiver, 1.5f);
        Assert.True(passedOn, $"he keeps it: {pitch.ControlledPlayer!.Object.Name}");
        pitch.Run(0.2f);
        Vector3 flight = pitch.Ball.Movement.Body.Velocity;
        Assert.True(kick == Key.L ? flight.Length() > 25 : flight.Z > MathF.Max(10, MathF.Abs(flight.X)), $"it flies {flight}");
    }

    /// <summary>Nobody passed him the ball, so the key makes him run after it. He must not kick it away as soon as he has it.</summary>
    [Theory]
    [InlineData(0, false), InlineData(80, true)]
    public void A_key_held_to_get_a_loose_ball_only_shoots_near_the_goal(float x, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.Away.Players.LineUpAt(-80);
        player.SetPosition(new Vector3(x - 9, 0, 0), true);
        pitch.PlaceBall(new Vector3(x, 0, 0));
        pitch.World.Input.SetKey(Key.Right, true);
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, player.Position) < 3, 2));
        pitch.World.Input.SetKey(Key.L, true);
        Assert.True(pitch.RunUntil(() => player.HasBall, 0.8f));
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.5f));
        pitch.World.Input.SetKey(Key.L, false);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>He has won the ball right in front of the opponents' goal and still holds the key. A shot needs a new press.</summary>
    [Fact]
    public void A_key_held_to_win_the_ball_near_the_goal_is_no_shot()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(77, 0, 0), true);
        rival.SetPosition(new Vector3(81, 0, 0), true);
        rival.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, true);
        Assert.True(pitch.RunUntil(() => player.HasBall, 2));
        pitch.World.Input.SetKey(Key.Left, true);
        Assert.False(pitch.RunUntil(() => !player.HasBall, 1.2f));
        pitch.World.Input.SetKey(Key.L, false);
        Assert.False(pitch.RunUntil(() => !player.HasBall, 0.5f));
        pitch.World.Strike(Key.L);
        Assert.True(pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>A pass in front of their goal is touched by an opponent. The key that was held for it shoots when he gets the ball all the same.</summary>
    [Fact]
    public void A_shot_held_for_a_deflected_pass_before_the_goal_is_played()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, me = match.Mine.Players[8]!, rival = match.Theirs.Players[4]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-80 * ahead);
        passer.SetPosition(new Vector3(80 * ahead, 0, 28), true);
        me.SetPosition(new Vector3(74 * ahead, 0, -6), true);
        match.GiveBall(passer);
        passer.PassBall(me, false, default);
        match.Until("the pass", () => match.Game.ControlledPlayer == me && !match.Ball.HasOwner, 3);
        match.World.Input.SetKey(Key.L, true);
        match.Until("it comes", () => Vector3.Distance(match.Ball.Position, me.Position) < 12, 3);
        Vector3 place = me.Position - new Vector3(5 * ahead, 0, 0);
        rival.GiveBall(match.Ball);
        match.Run(0.05f);
        rival.GiveBall(null);
        match.Ball.LieAt(place);
        match.Until("he has it", () => me.HasBall, 3);
        match.Until("the shot", () => !me.HasBall, 0.7f);
    }

    /// <summary>The user changed his mind while the ball was on its way: it is passed on, even though he had pressed shoot first.</summary>
    [Fact]
    public void The_last_of_two_early_presses_counts()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, receiver = pitch.Home.Players[2]!;
        pitch.Away.Players.LineUpAt(90);
        passer.SetPosition(new Vector3(-60, 0, 0), true);
        receiver.SetPosition(new Vector3(10, 0, 0), true);
        passer.GiveBall(pitch.Ball);
        passer.PassBall(receiver, false, default);
        Assert.True(pitch.RunUntil(() => !pitch.Ball.HasOwner, 1));
        pitch.World.Strike(Key.L);
        pitch.Run(0.4f);
        pitch.World.Strike(Key.K);
        Assert.True(pitch.RunUntil(() => receiver.HasBall, 3));
        Assert.True(pitch.RunUntil(() => !receiver.HasBall, 0.4f), "he keeps it");
        Assert.True(pitch.Ball.IsPassed);
    }

    /// <summary>The whole time that the key is held counts.</summary>
    [Fact]
    public void A_pass_key_held_before_the_ball_arrives_gives_a_long_pass()
    {
        (TrainingPitch pitch, SoccerPlayer receiver) = Receives(Key.K);
        pitch.Home.Players[1]!.SetPosition(new Vector3(15, 0, 4), true);
        pitch.Home.Players[3]!.SetPosition(new Vector3(65, 0, 0), true);
        receiver.SetAngle(90);
        pitch.Run(0.55f);
        pitch.World.Input.SetKey(Key.K, false);
        Assert.True(pitch.RunUntil(() => pitch.Ball is { HasOwner: false, PreviousOwner: { } last } && last == receiver, 1));
        Assert.InRange(Vector3.Distance(pitch.Ball.Target, receiver.Position), 40, 95);
    }

    /// <summary>
    /// Pass is pressed for a ball that is still on its way, and the stick points ahead, where nobody is. He takes the ball along instead of playing
    /// it back to a team-mate whom the user couldn't see marked.
    /// </summary>
    [Theory, InlineData(-15, false), InlineData(20, true)]
    public void A_pass_pressed_before_the_ball_comes_is_not_played_back(float mateAt, bool passes)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, me = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-80 * ahead);
        passer.SetPosition(new Vector3(-25 * ahead, 0, 10), true);
        me.SetPosition(Vector3.Zero, true);
        match.GiveBall(passer);
        passer.PassBall(me, false, default);
        match.Until("the pass", () => match.Game.ControlledPlayer == me && !match.Ball.HasOwner, 3);
        match.World.Input.SetKey(ahead > 0 ? Key.Right : Key.Left, true);
        match.Until("it comes", () => match.Ball.Movement.Meet(me.Position).After < 0.3f, 3);
        mate.SetPosition(new Vector3(mateAt * ahead, 0, 0), true);
        match.Press(Key.K, 0.08f);
        match.Until("he has it", () => me.HasBall, 3);
        Vector3 from = me.Position;
        Assert.Equal(passes, match.RunUntil(() => me.PassTarget != null, 0.7f));
        if (!passes) Assert.True((me.Position.X - from.X) * ahead > 2, $"he is at {me.Position}, {match}");
    }

    /// <summary>A team-mate has just cleared the ball to the user's player in midfield, and no opponent is near.</summary>
    private static (TrainingPitch Pitch, SoccerPlayer Player) UnderAClearance()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, mate = pitch.Home.Players[2]!;
        pitch.Away.Players.LineUpAt(80);
        player.SetPosition(new Vector3(-12, 0, 0), true);
        mate.SetPosition(new Vector3(-60, 0, 0), true);
        mate.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        mate.GiveBall(null);
        pitch.Ball.PlayTo(player.Position, lifted: true);
        return (pitch, player);
    }

    /// <summary>A team-mate's clearance reaches him in midfield. Whoever presses then and holds on wants to kick it.</summary>
    [Fact]
    public void A_press_held_on_after_a_team_mates_ball_kicks_it_also_in_midfield()
    {
        (TrainingPitch pitch, SoccerPlayer player) = UnderAClearance();
        Assert.True(pitch.RunUntil(() => player.HasBall, 4));
        pitch.Run(0.15f);
        pitch.World.Input.SetKey(Key.L, true);
        Assert.True(pitch.RunUntil(() => !player.HasBall, 2));
    }

    /// <summary>The duel in midfield is over, and he has had time to see that. Whoever presses then and holds on wants to kick the ball.</summary>
    [Theory, InlineData(0.3f), InlineData(0.5f)]
    public void A_press_held_on_after_a_won_duel_kicks_the_ball_also_in_midfield(float late)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(-12, 0, -15), true);
        rival.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.05f);
        pitch.World.Input.SetKey(Key.L, false);
        pitch.Run(late - 0.05f);
        pitch.World.Input.SetKey(Key.L, true);
        Assert.True(pitch.RunUntil(() => !player.HasBall, 2));
    }

    /// <summary>In midfield the press means to get the ball, not to kick it away. In front of the opponents' goal it is a shot.</summary>
    [Theory, InlineData(0, false), InlineData(60, true)]
    public void A_short_press_in_a_fight_for_a_free_ball_is_no_shot_in_midfield(float x, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(x - 3, 0, 0), true);
        rival.SetPosition(new Vector3(x + 5, 0, 0), true);
        pitch.PlaceBall(new Vector3(x, 0, 0));
        pitch.World.Strike(Key.L, 0.1f);
        player.GiveBall(pitch.Ball);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>
    /// Their long ball comes down on his player, who goes for it while the key is held. It is still the same press when he has the ball.
    /// </summary>
    [Theory, InlineData(0.2f), InlineData(0.5f)]
    public void A_tackle_held_under_the_opponents_high_ball_is_no_shot(float before)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        pitch.Away.Players.LineUpAt(80);
        player.SetPosition(new Vector3(-12, 0, 0), true);
        rival.SetPosition(new Vector3(40, 0, 0), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        pitch.Ball.PlayTo(player.Position, lifted: true);
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, player.Position) < pitch.Ball.Speed * before, 4));
        pitch.World.Input.SetKey(Key.L, true);
        Assert.True(pitch.RunUntil(() => player.HasBall, 3));
        pitch.Run(0.05f);
        pitch.World.Input.SetKey(Key.L, false);
        Assert.False(pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>He wanted to win the opponents' long ball in midfield, but his player already had it when he pressed.</summary>
    [Theory, InlineData(0.2f, false), InlineData(0.5f, true)]
    public void A_press_for_a_high_ball_that_comes_a_moment_too_late_is_no_shot(float late, bool shoots)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer me = match.Mine.Players[8]!, rival = match.Theirs.Players[4]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-80 * ahead);
        rival.SetPosition(new Vector3(45 * ahead, 0, 5), true);
        match.GiveBall(rival);
        match.Run(0.5f);
        me.SetPosition(Vector3.Zero, true);
        match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        rival.GiveBall(null);
        match.Ball.PlayTo(me.Position, lifted: true);
        match.Until("he has it", () => me.HasBall, 3);
        rival.SetPosition(new Vector3(90 * ahead, 0, 0), true);
        match.Run(late);
        match.Press(Key.L, 0.9f);
        Assert.Equal(shoots, match.RunUntil(() => !me.HasBall, 0.7f));
    }

    /// <summary>
    /// Pressed near enough to the goal for a shot, under a ball that an opponent has cleared. It comes down much later and farther back, where the user
    /// no longer thinks of that press.
    /// </summary>
    [Fact]
    public void A_press_under_a_clearance_is_no_shot_from_midfield()
    {
        Vector3 comesDown = new(14, 0, 0);
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        pitch.Away.Players.LineUpAt(90);
        player.SetPosition(new Vector3(38, 0, 0), true);
        rival.SetPosition(new Vector3(66, 0, 3), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        pitch.Ball.PlayTo(comesDown, lifted: true);
        player.RunToBall(comesDown, allowSprint: true);
        pitch.Run(0.4f); // the user has seen that the ball is free
        pitch.World.Strike(Key.L, 0.35f);
        Assert.True(pitch.RunUntil(() => player.HasBall, 4));
        Assert.False(pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>A team-mate has cleared it, and nobody else is near. The press wins the ball, however soon the key is released.</summary>
    [Theory]
    [InlineData(false, 0.2f), InlineData(false, 0.6f), InlineData(true, 0.2f)]
    public void A_press_under_a_team_mates_high_ball_is_no_shot_in_midfield(bool isPass, float holds)
    {
        (TrainingPitch pitch, SoccerPlayer player) = UnderAClearance();
        pitch.Ball.SetIsPassed(isPass);
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, player.Position) < pitch.Ball.Speed * 0.5f, 4));
        pitch.World.Strike(Key.L, holds);
        Assert.True(pitch.RunUntil(() => player.HasBall, 3));
        Assert.False(pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>A defender pokes the ball a step away while the user holds the key, and his player gets it back at once.</summary>
    [Theory]
    [InlineData(Key.K, 0.1f), InlineData(Key.K, 0.6f), InlineData(Key.L, 0.1f), InlineData(Key.L, 0.6f)]
    public void A_kick_is_still_played_if_the_ball_briefly_slips_away(Key kick, float heldOn)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer me = pitch.ControlledPlayer!;
        pitch.Away.Players.LineUpAt(-80);
        me.SetPosition(new Vector3(60, 0, 0), true);
        me.SetAngle(90);
        me.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.Run(0.8f);
        pitch.World.Input.SetKey(kick, true);
        pitch.Run(0.15f);
        pitch.PlaceBall(me.Position + new Vector3(2, 0, 0));
        pitch.Run(heldOn);
        pitch.World.Input.SetKey(kick, false);
        bool isAway = pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, me.Position) > 12, 1.5f);
        Assert.True(isAway, $"it lies at {pitch.Ball.Position}, he is at {me.Position}");
    }

    /// <summary>It is too soon for another trick, or for a shot right after a duel. But he runs off with the ball.</summary>
    [Theory]
    [InlineData(Key.J), InlineData(Key.L)]
    public void A_press_that_comes_too_soon_still_has_a_visible_effect(Key key)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Game.ControlledPlayer!;
        match.Theirs.Players.LineUpAt(70);
        me.SetPosition(Vector3.Zero, true);
        if (key == Key.L) match.GiveBall(match.Theirs.Players[5]!);
        match.Run(0.05f);
        match.GiveBall(me);
        if (key == Key.J)
        {
            match.Press(Key.J);
            match.Until("the trick ends", () => !me.Controller.IsSpecialMove, 3);
        }
        match.Press(key);
        match.Run(0.15f);
        Assert.True(me.HasBall && me.Controller.IsHurrying);
    }

    /// <summary>Both happen in the same frame.</summary>
    [Theory]
    [InlineData(Key.K), InlineData(Key.L)]
    public void A_key_released_as_the_ball_arrives_plays_it(Key kick)
    {
        (TrainingPitch pitch, SoccerPlayer receiver) = Receives(kick);
        int frames = 0;
        for (; !receiver.HasBall && frames < 120; frames++) pitch.World.Step(1 / 60f);
        (pitch, receiver) = Receives(kick);
        for (int i = 1; i < frames; i++) pitch.World.Step(1 / 60f);
        pitch.World.Input.SetKey(kick, false);
        pitch.World.Step(1 / 60f);
        Assert.True(receiver.HasBall);
        Assert.True(pitch.RunUntil(() => !receiver.HasBall, 0.5f));
        if (kick == Key.L) Assert.True(pitch.Ball.Speed > 58, $"no gauge was filled for it, and it goes at only {pitch.Ball.Speed}");
    }

    private static (TrainingPitch Pitch, SoccerPlayer Receiver) Receives(Key held)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, receiver = pitch.Home.Players[2]!;
        passer.SetPosition(new Vector3(-30, 0, 0), true);
        receiver.SetPosition(new Vector3(0, 0, 0), true);
        passer.GiveBall(pitch.Ball);
        passer.PassBall(receiver, false, default);
        Assert.True(pitch.RunUntil(() => pitch.ControlledPlayer == receiver && Vector3.Distance(pitch.Ball.Position, receiver.Position) < 9, 3));
        pitch.World.Input.SetKey(held, true);
        return (pitch, receiver);
    }

    /// <summary>However soon after the first press: the receiver plays the ball at once.</summary>
    [Theory]
    [InlineData(Key.K, 0.03f), InlineData(Key.K, 0.12f), InlineData(Key.K, 0.3f)]
    [InlineData(Key.L, 0.03f), InlineData(Key.L, 0.12f), InlineData(Key.L, 0.3f)]
    public void A_press_right_after_a_pass_is_for_the_receiver(Key next, float later)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        float ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, receiver = match.Mine.Players[9]!;
        match.Theirs.Players.LineUpAt(-80 * ahead);
        passer.SetPosition(Vector3.Zero, true);
        match.GiveBall(passer);
        match.Run(0.5f);
        receiver.SetPosition(passer.Position + new Vector3(25 * ahead, 0, 0), true);
        match.Press(ahead > 0 ? Key.D : Key.A, 0.02f);
        match.Press(Key.K);
        match.Run(later);
        match.Press(next);
        match.Until("somebody gets it", () => match.Ball.Owner is { } owner && owner != passer, 3);
        match.Until("he plays it on", () => !match.Ball.HasOwner, 0.5f);
    }

    /// <summary>The strength of his last pass doesn't affect this one.</summary>
    [Fact]
    public void A_tap_while_he_cannot_pass_yet_goes_to_a_close_team_mate()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, near = pitch.Home.Players[2]!, far = pitch.Home.Players[3]!;
        passer.SetPosition(new Vector3(-50, 0, 0), true);
        near.SetPosition(new Vector3(-35, 0, 3), true);
        far.SetPosition(new Vector3(30, 0, 0), true);
        passer.GiveBall(pitch.Ball);
        passer.SetAngle(90);
        pitch.Run(0.5f);
        passer.SetShotPower(0.8f);
        passer.Lock(true);
        pitch.World.Strike(Key.K);
        passer.Lock(false);
        Assert.True(pitch.RunUntil(() => !passer.HasBall, 1));
        Assert.Equal(near, pitch.ControlledPlayer);
    }

    /// <summary>Now the key goes for the opponent who has the ball. It must not kick away a ball that comes later.</summary>
    [Theory]
    [InlineData(Key.K), InlineData(Key.L)]
    public void A_kick_meant_for_an_intercepted_pass_is_forgotten(Key kick)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, receiver = pitch.Home.Players[2]!, thief = pitch.Away.Players[1]!;
        passer.SetPosition(new Vector3(-30, 0, 0), true);
        receiver.SetPosition(new Vector3(10, 0, 0), true);
        passer.GiveBall(pitch.Ball);
        passer.PassBall(receiver, false, default);
        Assert.True(pitch.RunUntil(() => pitch.ControlledPlayer == receiver && Vector3.Distance(pitch.Ball.Position, receiver.Position) < 15, 2));
        pitch.World.Input.SetKey(kick, true);
        pitch.Run(0.1f);
        pitch.Ball.Stop();
        thief.SetPosition(pitch.Ball.Position, true);
        thief.GiveBall(pitch.Ball);
        pitch.Run(0.1f);
        Assert.Equal(kick == Key.L, receiver.IsFocusing);
        pitch.World.Input.SetKey(kick, false);
        pitch.Run(0.3f);
        thief.GiveBall(null);
        receiver.GiveBall(pitch.Ball);
        pitch.Run(0.8f);
        Assert.True(receiver.HasBall);
    }

    /// <summary>Nobody steers exactly. If he would miss the ball by a step, he gets it anyway, also in lessons, and plays what was pressed.</summary>
    [Theory]
    [InlineData(true, 1.6f, 0), InlineData(false, 0, 0), InlineData(false, 1.6f, 0), InlineData(false, 0.4f, 0.2f), InlineData(false, 1.6f, 1.2f)]
    public void A_player_who_runs_just_past_a_free_ball_takes_it(bool isMatch, float aside, float held)
    {
        bool shoots = held > 0;
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.IsMatch = isMatch;
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.SetPosition(new Vector3(60, 0, 0), true);
        pitch.PlaceBall(new Vector3(72, 0, aside));
        InputState input = pitch.World.Input;
        input.SetKey(Key.D, true);
        pitch.Run(0.45f);
        input.SetKey(Key.L, shoots);
        pitch.Run(held);
        input.SetKey(Key.L, false);
        if (!shoots) Assert.True(pitch.RunUntil(() => player.HasBall, 2), "he ran past it");
        else Assert.True(pitch.RunUntil(() => pitch.Ball.PreviousOwner == player, 2), "he did not shoot");
    }

    /// <summary>Right in front of the goal a press can only mean a shot. But a key held since the keeper had the ball is for winning it.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_rebound_is_shot_at_once_unless_the_key_is_held_for_a_tackle(bool isForTackle)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.World.Input.SetKey(Key.L, isForTackle);
        SoccerPlayer striker = match.GetRebound(0.06f);
        match.World.Input.SetKey(Key.L, true);
        match.Until("he has it", () => striker.HasBall, 1.5f);
        Assert.Equal(!isForTackle, match.RunUntil(() => striker.GoalAim != null, isForTackle ? 1.2f : 0.2f));
        match.World.Input.SetKey(Key.L, false);
        match.Run(0.1f);
        if (isForTackle) match.World.Strike(Key.L);
        match.Until("the shot", () => striker.GoalAim != null, 0.3f);
    }

    /// <summary>The user must keep the player who is about to play it.</summary>
    [Theory]
    [InlineData(Key.K, 0.05f), InlineData(Key.L, 0.05f), InlineData(Key.K, 0.3f), InlineData(Key.L, 0.3f)]
    public void A_loose_ball_can_be_played_first_time(Key kick, float held)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.Away.Players.LineUpAt(90);
        pitch.Home.Players[2]!.SetPosition(player.Position + new Vector3(35, 0, 5), true);
        pitch.PlaceBall(player.Position + new Vector3(9, 0, 0));
        InputState input = pitch.World.Input;
        input.SetKey(Key.Right, true);
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, player.Position) < 3, 2));
        input.SetKey(kick, true);
        pitch.Run(held);
        input.SetKey(kick, false);
        Assert.True(pitch.RunUntil(() => pitch.Ball is { HasOwner: false, PreviousOwner: { } last } && last == player, 0.7f));
    }

    /// <summary>He pressed pass in a scramble, and gets the ball much later. It must not be passed without a new press.</summary>
    [Theory]
    [InlineData(0.3f, true), InlineData(1.2f, false)]
    public void A_pass_pressed_in_a_scramble_is_soon_forgotten(float later, bool passes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.Run(0.6f, () => pitch.PlaceBall(player.Position + new Vector3(2.3f, 0, 0))); // until the hints say "pass"
        pitch.World.Strike(Key.K);
        pitch.PlaceBall(player.Position + new Vector3(60, 0, 0));
        pitch.Run(later);
        player.GiveBall(pitch.Ball);
        Assert.Equal(passes, pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>He wanted to volley a cross, but an opponent headed it away. Whoever gets it next doesn't shoot without a new press.</summary>
    [Theory, InlineData(0.2f, true), InlineData(0.8f, false)]
    public void A_volley_prevented_by_an_opponent_is_soon_forgotten(float later, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        pitch.PlaceBall(player.Position + new Vector3(2.3f, 0, 0));
        pitch.World.Strike(Key.L);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.1f);
        rival.GiveBall(null);
        pitch.PlaceBall(player.Position + new Vector3(60, 0, 0));
        pitch.Run(later);
        player.GiveBall(pitch.Ball);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>He was sprinting to the ball automatically. A tap at that moment is still a trick.</summary>
    [Fact]
    public void A_tap_at_the_first_touch_is_a_trick()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.World.Input.SetKey(Key.D, true);
        pitch.Run(0.5f);
        player.GiveBall(pitch.Ball);
        player.Controller.Sprint(true);
        pitch.World.Strike(Key.J, 0.1f);
        Assert.True(player.Controller.IsSpecialMove);
    }

    /// <summary>A defender jumps for the corner too. A user who presses in time must not lose the header again and again.</summary>
    [Fact]
    public void A_press_while_his_corner_is_in_the_air_wins_the_header()
    {
        PlayedMatch match = new PlayedMatch(seed: 14).KickOff();
        int won = 0;
        const int corners = 6;
        for (int i = 0; i < corners; i++)
        {
            match.Game.Clock.SetGameTime(10, 0);
            match.GetCorner(i % 2 == 0 ? 1 : -1);
            match.Run(0.4f);
            SoccerPlayer taker = match.Game.ControlledPlayer!;
            AimAt(match, match.Mine.GetClosestPlayer(match.GoalLine(match.Theirs) * 0.86f, taker)!);
            match.Press(Key.L);
            match.Until("the kick", () => match.Game.State == GameState.Match && !match.Ball.HasOwner);
            match.Run(0.4f);
            match.World.Input.SetKey(Key.L, true);
            match.Until("somebody has it", () => match.Ball.Owner != null && match.Ball.Owner != taker);
            if (match.Ball.Owner!.ParentTeam == match.Mine) won++;
            match.World.Input.SetKey(Key.L, false);
            match.Until("play goes on", () => { match.GoOn(); return match.Game is { State: GameState.Match, IsPlaying: true }; }, 30);
        }
        Assert.InRange(won, corners - 1, corners);
    }

    /// <summary>The user hasn't aimed yet. A ring marks a player in front of the goal, and a tap sends the ball to him.</summary>
    [Theory, InlineData(-1), InlineData(1)]
    public void A_tap_takes_a_corner_to_the_marked_team_mate(int side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetCorner(side);
        match.Run(0.5f);
        SoccerPlayer marked = match.Game.Controls!.LikelyReceiver!;
        Vector3 fromGoal = marked.Position - match.GoalLine(match.Theirs);
        Assert.True(MathF.Abs(fromGoal.X) < 20 && MathF.Abs(fromGoal.Z) < 12, $"he stands {fromGoal} from the goal");
        match.Press(Key.L, 0.1f);
        match.Until("the kick", () => !match.Ball.HasOwner, 3);
        Assert.InRange(Vector3.Distance(match.Ball.Target.Flat(), marked.Position.Flat()), 0, 8);
    }

    private static void AimAt(PlayedMatch match, SoccerPlayer mate)
    {
        PenaltyArrow arrow = match.Game.PenaltyArrow;
        Vector3 way = (mate.Position - arrow.Object.Position).Flat();
        float up = 12;
        while (up < 38 && PhysicsBallMovement.AngleKickReach(up, 0.1f, match.Ball.Movement.DragKoef) < way.Length()) up++;
        Vector2 turn = arrow.TurnFor(way);
        arrow.Aim(MathF.Atan2(turn.X, turn.Y) * Mathx.Rad2Deg, up);
    }
}
