using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>Keys pressed before the ball is there, or just after it has changed sides, do what was meant.</summary>
public class EarlyKickTests
{
    /// <summary>Nobody lets go in the moment in which he wins the ball: until then he runs on with it, and the end of the press is no kick.</summary>
    [Theory]
    [InlineData(false, false), InlineData(false, true), InlineData(true, false)]
    public void Who_still_holds_tackle_runs_on_with_the_ball_he_has_won(bool swipe, bool steers)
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
        Assert.True((steers ? way.Z : way.X) > 2.5f, $"he ran {way}");
        Hold(false);
        pitch.Run(0.5f);
        Assert.True(player.HasBall);

        void Hold(bool down)
        {
            if (swipe) input.SetFinger(1, new Vector2(900, 400), down); else input.SetKey(Key.L, down);
        }
    }

    /// <summary>
    /// Eyes and fingers need a moment: pressed to tackle, the key must not boot away the ball that was won just before. Least of all where
    /// nobody shoots; in his own box he clears it.
    /// </summary>
    [Theory]
    [InlineData(60, 0.1f, false), InlineData(60, 0.4f, true), InlineData(-12, 0.4f, false), InlineData(-12, 0.7f, true)]
    [InlineData(-80, 0.1f, false), InlineData(-80, 0.3f, true)]
    public void A_tackle_that_comes_too_late_is_no_shot(float x, float late, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(x, 0, -15), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(late);
        pitch.World.Strike(Key.L, 0.6f);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.5f));
    }

    /// <summary>He saw that he had won it, else he would have gone on holding: the next press is a shot, however soon it comes.</summary>
    [Theory, InlineData(60, true), InlineData(-45, false)]
    public void Who_lets_go_with_the_ball_and_presses_again_shoots(float x, bool shoots)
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

    /// <summary>In a fight for the ball fingers press whatever they lie on: no pass comes of that, until he can have seen that it is his.</summary>
    [Theory]
    [InlineData(0, 0, false), InlineData(0, 0.05f, false), InlineData(0.05f, 0, false), InlineData(0, 0.5f, true)]
    public void Pass_and_shoot_pressed_together_as_he_wins_the_ball_keep_it(float shoots, float passes, bool goes)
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

    /// <summary>An opponent's foot has been at it for a moment, right before the goal: the press was for the shot, and it comes when he has it again.</summary>
    [Theory]
    [InlineData(62, true), InlineData(-20, false)]
    public void A_shot_pressed_while_a_foot_gets_between_is_still_played(float x, bool goes)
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

    /// <summary>What his goalkeeper parries nobody has played to him: who holds the key for it wants to win it, and not to shoot.</summary>
    [Fact]
    public void Who_holds_for_a_parried_ball_keeps_it()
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
        match.Ball.SetIsPassed(false); // as it comes off his hands
        match.Run(0.1f);
        match.World.Input.SetKey(Key.L, true);
        match.Until("he has the ball", () => me.HasBall, 2);
        match.Run(1);
        match.World.Input.SetKey(Key.L, false);
        match.Run(0.5f);
        Assert.True(me.HasBall);
    }

    /// <summary>
    /// Far from their goal nobody shoots a mate's pass: who still holds the key when it comes has feared for it. A short press clears it.
    /// </summary>
    [Theory]
    [InlineData(-60, 3, false), InlineData(-60, 0.1f, true), InlineData(60, 3, true)]
    public void A_tackle_held_for_a_mates_pass_is_no_shot_in_the_own_half(float x, float holds, bool shoots)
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

    /// <summary>Pressed for the ball that comes to him, the key brings a trick with it; pressed to win theirs, it is none once he has it.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_trick_waits_for_the_ball_and_a_slide_is_no_trick(bool passed)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer other = passed ? match.Mine.Players[7]! : match.Theirs.Players[7]!, me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-60 * ahead); // nobody else is near enough to fetch it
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

    /// <summary>The feint goes where the stick leads by then: nobody waits for its end.</summary>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void The_stick_leads_him_in_the_middle_of_a_trick(ulong seed)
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
        Assert.True(way.Z > MathF.Abs(way.X) / 2, $"he goes {way}"); // a feint also leads aside
    }

    /// <summary>
    /// Pressed to win the ball while they shoot, the key does not boot it away out of the hands of who has caught it; pressed or held on since one
    /// sees that he has it, it does.
    /// </summary>
    [Theory]
    [InlineData(-0.3f, 0.4f, false), InlineData(-0.3f, 1, false), InlineData(0.1f, 0.4f, false), InlineData(0.1f, 1.2f, true), InlineData(0.3f, 0.4f, true)]
    public void A_tackle_held_while_the_keeper_catches_is_no_kick(float pressed, float holds, bool kicks)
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

    /// <summary>Before his own box a soft kick would be a present.</summary>
    [Fact]
    public void However_short_the_press_a_goalkeeper_kicks_the_ball_away()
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

    /// <summary>A goalkeeper who comes for the ball does not wait until the gauge is full: the shot leaves before he has it.</summary>
    [Fact]
    public void Who_still_holds_shoot_when_the_keeper_comes_shoots()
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

    /// <summary>
    /// Pressed for the ball that he has just lost, a pass takes nobody his man away; a moment later the same key gives him the next one.
    /// </summary>
    [Theory]
    [InlineData(0.05f, false), InlineData(0.4f, false), InlineData(0.55f, true)]
    public void A_pass_that_comes_too_late_is_no_switch(float late, bool switches)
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
    }

    /// <summary>The button goes as soon as the throw is taken: what was pressed on it holds up no trick afterwards.</summary>
    [Fact]
    public void A_button_that_goes_away_under_the_thumb_is_not_pressed_any_more()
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

    /// <summary>Until the ball is there the man has run on from where the finger met him.</summary>
    [Fact]
    public void A_man_tapped_early_gets_the_ball_wherever_he_has_run()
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

    /// <summary>A key pressed while a pass is on its way to him is meant for that ball, however early; a pass goes where the arrows point.</summary>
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

    /// <summary>Nobody has played it to him: who goes on holding runs after it, and his man does not boot it away as soon as he has it.</summary>
    [Theory]
    [InlineData(0, false), InlineData(80, true)]
    public void Who_holds_the_key_to_get_a_loose_ball_shoots_only_before_the_goal(float x, bool shoots)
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

    /// <summary>He has won it right before their goal and does not let go: a shot begins with a new press.</summary>
    [Fact]
    public void What_he_holds_to_win_the_ball_is_no_shot_before_their_goal()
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

    /// <summary>Who has changed his mind while the ball was on its way passes it on, though the press on shoot is an old one by now.</summary>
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

    /// <summary>Who presses while it still comes has pressed for as long as he has pressed.</summary>
    [Fact]
    public void A_pass_held_since_before_the_ball_came_goes_far()
    {
        (TrainingPitch pitch, SoccerPlayer receiver) = Receives(Key.K);
        pitch.Home.Players[1]!.SetPosition(new Vector3(15, 0, 4), true);
        pitch.Home.Players[3]!.SetPosition(new Vector3(65, 0, 0), true);
        receiver.SetAngle(90);
        pitch.Run(0.55f);
        pitch.World.Input.SetKey(Key.K, false);
        Assert.True(pitch.RunUntil(() => pitch.Ball is { HasOwner: false, PreviousOwner: { } last } && last == receiver, 1));
        Assert.InRange(Vector3.Distance(pitch.Ball.Target, receiver.Position), 40, 90);
    }

    /// <summary>In midfield two fight for a free ball: shoot is pressed to have it, and not to boot it away; before their goal it is a shot.</summary>
    [Theory, InlineData(0, false), InlineData(60, true)]
    public void A_short_press_for_a_ball_that_both_want_is_no_shot_in_midfield(float x, bool shoots)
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

    /// <summary>Their long ball comes down on his man, who goes for it as long as the key is down: it is still the same press once he has it.</summary>
    [Theory, InlineData(0.2f), InlineData(0.5f)]
    public void A_tackle_held_under_their_high_ball_is_no_shot(float before)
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

    /// <summary>A mate has cleared it high up, and nobody else is near: a press for it wins it, however soon the key is let go.</summary>
    [Theory]
    [InlineData(false, 0.2f), InlineData(false, 0.6f), InlineData(true, 0.2f)]
    public void A_press_under_a_mates_high_ball_is_no_shot_in_midfield(bool isPass, float holds)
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
        pitch.Ball.SetIsPassed(isPass);
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, player.Position) < pitch.Ball.Speed * 0.5f, 4));
        pitch.World.Strike(Key.L, holds);
        Assert.True(pitch.RunUntil(() => player.HasBall, 3));
        Assert.False(pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>A defender's toe pokes it a step away and he has it back at once: the kick that he was charging is still meant.</summary>
    [Theory]
    [InlineData(Key.K, 0.1f), InlineData(Key.K, 0.6f), InlineData(Key.L, 0.1f), InlineData(Key.L, 0.6f)]
    public void A_ball_that_slips_off_his_foot_while_the_gauge_fills_is_kicked_all_the_same(Key kick, float heldOn)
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

    /// <summary>Too soon after the last trick for another one, or after a duel for a shot: he makes off with the ball all the same.</summary>
    [Theory]
    [InlineData(Key.J), InlineData(Key.L)]
    public void A_press_that_comes_too_soon_still_shows(Key key)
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

    /// <summary>In one and the same frame it comes and the key goes up: nobody has seen the two together.</summary>
    [Theory]
    [InlineData(Key.K), InlineData(Key.L)]
    public void A_key_let_go_as_the_ball_arrives_plays_it(Key kick)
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

    /// <summary>However soon after the first one: the next press is for the man who gets the ball, and he plays it at once.</summary>
    [Theory]
    [InlineData(Key.K, 0.03f), InlineData(Key.K, 0.12f), InlineData(Key.K, 0.3f)]
    [InlineData(Key.L, 0.03f), InlineData(Key.L, 0.12f), InlineData(Key.L, 0.3f)]
    public void A_press_right_after_a_pass_counts_for_the_receiver(Key next, float later)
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

    /// <summary>How firm his last pass was says nothing about how far this one is meant to go.</summary>
    [Fact]
    public void A_tap_while_he_cannot_pass_yet_finds_the_near_man()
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

    /// <summary>The key that was to play it goes for whoever has it now, and boots away nothing that comes later.</summary>
    [Theory]
    [InlineData(Key.K), InlineData(Key.L)]
    public void A_kick_for_a_pass_that_was_cut_off_is_forgotten(Key kick)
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

    /// <summary>No thumb steers exactly: whoever would run past a ball that lies there by a step has it, in a lesson, too, and plays what was pressed.</summary>
    [Theory]
    [InlineData(true, 1.6f, 0), InlineData(false, 0, 0), InlineData(false, 1.6f, 0), InlineData(false, 0.4f, 0.2f), InlineData(false, 1.6f, 1.2f)]
    public void Who_is_steered_over_a_ball_that_lies_there_takes_it(bool isMatch, float aside, float held)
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

    /// <summary>
    /// He holds shoot since before he has the rebound, perhaps since the keeper had it, and goes on holding: right before the goal nobody means
    /// anything else.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_rebound_under_a_held_key_is_shot_at_once(bool isHeldForLong)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.World.Input.SetKey(Key.L, isHeldForLong);
        SoccerPlayer striker = match.GetRebound(0.06f);
        match.World.Input.SetKey(Key.L, true);
        match.Until("he has it", () => striker.HasBall, 1.5f);
        match.Until("the shot", () => striker.GoalAim != null, 0.2f);
    }

    /// <summary>Nobody may take him away from a loose ball that he is about to play.</summary>
    [Theory]
    [InlineData(Key.K, 0.05f), InlineData(Key.L, 0.05f), InlineData(Key.K, 0.3f), InlineData(Key.L, 0.3f)]
    public void A_loose_ball_is_played_first_time_too(Key kick, float held)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.Away.Players.LineUpAt(90);
        pitch.PlaceBall(player.Position + new Vector3(9, 0, 0));
        InputState input = pitch.World.Input;
        input.SetKey(Key.Right, true);
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, player.Position) < 3, 2));
        input.SetKey(kick, true);
        pitch.Run(held);
        input.SetKey(kick, false);
        Assert.True(pitch.RunUntil(() => pitch.Ball is { HasOwner: false, PreviousOwner: { } last } && last == player, 0.7f));
    }

    /// <summary>Who has pressed pass in a scramble, and has the ball only long after it, does not pass it away without a press.</summary>
    [Theory]
    [InlineData(0.3f, true), InlineData(1.2f, false)]
    public void A_pass_pressed_in_a_scramble_is_soon_forgotten(float later, bool passes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.PlaceBall(player.Position + new Vector3(2.3f, 0, 0));
        pitch.World.Strike(Key.K);
        pitch.PlaceBall(player.Position + new Vector3(60, 0, 0));
        pitch.Run(later);
        player.GiveBall(pitch.Ball);
        Assert.Equal(passes, pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>He wanted to volley the cross, and a rival heads it out: whoever gets it then does not shoot without a press.</summary>
    [Theory, InlineData(0.2f, true), InlineData(0.8f, false)]
    public void A_volley_that_a_rival_has_prevented_is_soon_forgotten(float later, bool shoots)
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

    /// <summary>He has sprinted to the ball by himself: a tap in that moment is a trick all the same.</summary>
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

    /// <summary>A defender stands before him and leaps for the corner, too: who has pressed before it comes is not headed away time and again.</summary>
    [Fact]
    public void Whoever_presses_while_his_corner_flies_wins_the_header()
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

    /// <summary>Nothing is aimed yet: the ring lies under a man before the goal, and a tap sends the ball to him.</summary>
    [Theory, InlineData(-1), InlineData(1)]
    public void A_tap_takes_a_corner_to_the_man_who_is_marked_before_the_goal(int side)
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
