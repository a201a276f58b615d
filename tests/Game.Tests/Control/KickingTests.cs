using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>From a press to the ball: where it goes, and how soon.</summary>
public class KickingTests
{
    [Fact]
    public void He_takes_the_ball_passes_and_shoots()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.Away.Players.LineUpAt(90);
        pitch.Home.Players[2]!.SetPosition(new Vector3(25, 0, 20), true);
        pitch.PlaceBall(player.Position + new Vector3(6, 0, 0));
        pitch.Away.Players[1]!.SetPosition(new Vector3(12, 0, -40), true); // out of the way of the pass
        pitch.Home.Players[2]!.SetPosition(new Vector3(24, 0, 17), true);
        InputState input = pitch.World.Input;
        input.SetKey(Key.Right, true);
        Assert.True(pitch.RunUntil(() => player.HasBall, 2));
        input.SetKey(Key.S, true);
        pitch.Run(0.1f);
        input.SetKey(Key.S, false);
        Assert.True(pitch.RunUntil(() => !player.HasBall, 1));
        input.SetKey(Key.Right, false);
        Assert.True(pitch.RunUntil(() => pitch.Ball.HasOwner, 6), $"nobody got the pass: {pitch.Ball.Position}");
        Assert.Equal(pitch.ControlledPlayer, pitch.Ball.Owner);
        input.SetKey(Key.D, true);
        pitch.Run(0.3f);
        input.SetKey(Key.D, false);
        Assert.True(pitch.RunUntil(() => !pitch.Ball.HasOwner, 1));
    }

    /// <summary>The goal is outside the picture, so a mark at the picture's edge would lie round some opponent and mean nothing.</summary>
    [Fact]
    public void A_shot_from_halfway_has_no_mark_in_the_picture()
    {
        PlayedMatch match = new PlayedMatch(5).KickOff();
        SoccerPlayer striker = match.Mine.Players[10]!;
        striker.SetPosition(match.GoalLine(match.Theirs) * 0.1f, useDefaultY: true);
        match.Theirs.Players.Skip(1).LineUpAt(0);
        match.GiveBall(striker);
        match.Run(1);
        match.World.Input.SetKey(Key.L, true);
        match.Run(0.3f);
        SpriteRenderer aim = match.World.All<SpriteRenderer>().Single(r => r is { Visible: true, Object.Name: "landing point" });
        Assert.False(match.World.Stage.Camera!.Sees(aim.Object.Position), $"the mark lies at {aim.Object.Position}");
    }

    /// <summary>His player faces his own goal. Even if the user has just led him back to the ball, nobody means to shoot there.</summary>
    [Theory]
    [InlineData(null, 0), InlineData(Key.A, 0), InlineData(Key.A, 40), InlineData(Key.A, -80), InlineData(Key.W, 20)]
    public void A_shot_goes_towards_the_opponents_goal(Key? leads, float x)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.SetPosition(new Vector3(x, 0, 20), true);
        player.SetAngle(270);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        if (leads is { } way) pitch.World.Input.SetKey(way, true);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(0.2f);
        pitch.World.Input.SetKey(Key.L, false);
        Assert.True(pitch.RunUntil(() => !player.HasBall, 1));
        pitch.Run(0.1f);
        Assert.True(pitch.Ball.Movement.Body.Velocity.X > 20, $"it flies {pitch.Ball.Movement.Body.Velocity}");
    }

    /// <summary>He runs away from a tackle that can't reach the ball, so the pass waits until the key is released.</summary>
    [Fact]
    public void A_tackle_that_misses_does_not_hurry_a_pass()
    {
        (PlayedMatch match, SoccerPlayer me) = RunsUpThePitch();
        Tackles(match, me, me.Position + new Vector3(-3.5f, 0, 0));
        match.World.Input.SetKey(Key.D, true);
        match.World.Input.SetKey(Key.K, true);
        match.Run(0.3f);
        Assert.True(me.HasBall && me.PassTarget == null);
    }

    private static (PlayedMatch Match, SoccerPlayer Me) RunsUpThePitch()
    {
        PlayedMatch match = new PlayedMatch(5).KickOff();
        SoccerPlayer me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(0);
        match.Mine.Players.Skip(1).LineUpAt(0);
        me.SetPosition(match.GoalLine(match.Theirs) * 0.78f, true);
        match.GiveBall(me);
        match.World.Input.SetKey(Key.W, true);
        match.Run(1);
        return (match, me);
    }

    private static void Tackles(PlayedMatch match, SoccerPlayer me, Vector3 from)
    {
        SoccerPlayer rival = match.Theirs.Players[4]!;
        rival.SetPosition(from, true);
        rival.Controller.LookAt(me.Position);
        rival.SetTackleTarget(me);
        rival.TacklePlayer(slide: false);
        match.Run(0.06f);
    }

    /// <summary>
    /// He runs up the pitch. Arrows and pass key are pressed together as a tackler comes. The new direction counts, not the old one.
    /// </summary>
    [Fact]
    public void A_quick_pass_goes_where_the_arrows_point_now()
    {
        (PlayedMatch match, SoccerPlayer me) = RunsUpThePitch();
        SoccerPlayer above = match.Mine.Players[9]!, aside = match.Mine.Players[10]!;
        above.SetPosition(me.Position + new Vector3(0, 0, 14), true);
        aside.SetPosition(me.Position + new Vector3(15, 0, 8), true);
        Tackles(match, me, match.Ball.Position + new Vector3(-2.5f, 0, 2.5f));
        match.World.Input.SetKey(Key.D, true);
        match.Press(Key.K);
        match.Until("the pass", () => me.PassTarget != null || !me.HasBall, 0.1f);
        Assert.Equal(aside, me.PassTarget ?? match.Game.ControlledPlayer);
    }

    /// <summary>While the key is held for a long pass, an opponent goes for the ball. He shields it, and passes when the key is released.</summary>
    [Theory]
    [InlineData(90), InlineData(180), InlineData(-45)]
    public void A_long_pass_waits_for_the_key_despite_a_tackler(float side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[7]!, rival = match.Theirs.Players[7]!;
        match.GiveBall(me);
        match.Run(0.5f);
        Vector3 way = Vector3.Transform(me.Object.Forward, Mathx.Turn(side));
        rival.SetPosition(me.Position + way * 3.5f, true);
        rival.Controller.LookAt(me.Position);
        match.World.Input.SetKey(Key.K, true);
        match.Run(0.05f);
        rival.SetTackleTarget(me);
        rival.TacklePlayer(slide: false);
        match.Run(0.45f);
        Assert.True(me.HasBall && !me.IsReleasing);
        match.World.Input.SetKey(Key.K, false);
        match.Until("the ball is away", () => !me.HasBall, 0.35f);
        Assert.Equal(me, match.Ball.PreviousOwner);
        Assert.True(match.Ball.IsPassed && !me.Controller.IsOnTheGround);
    }

    /// <summary>
    /// The user saw the ball at his feet when he pressed. If he can still reach it, he pokes it on. If it comes back to him, he passes it then.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_pass_pressed_just_after_a_tackle_is_still_played(bool isInReach)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        player.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        player.SetIsTackled();
        player.GiveBall(null);
        pitch.Ball.CountTouchOf(rival);
        if (!isInReach) pitch.Ball.Position += new Vector3(4, 0, 0);
        pitch.Run(0.05f);
        pitch.World.Strike(Key.K, 0.1f);
        if (isInReach)
        {
            Assert.True(pitch.Ball.IsPassed && pitch.Ball.PreviousOwner == player && pitch.Ball.Speed > 10);
            return;
        }
        Assert.Equal(player, pitch.ControlledPlayer);
        player.GiveBall(pitch.Ball);
        Assert.True(pitch.RunUntil(() => !player.HasBall, 0.4f), "he keeps it");
    }

    /// <summary>Nobody is near him but the touch line. The ball must not run over that before he has it.</summary>
    [Theory]
    [InlineData(1, 40), InlineData(-1, 40), InlineData(1, 52), InlineData(-1, 52)]
    public void A_long_pass_to_a_free_winger_stays_on_the_pitch(int side, float away)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack(), his = 0;
        SoccerPlayer me = match.Mine.Players[7]!, winger = match.Mine.Players[9]!;
        for (int i = 0; i < 8; i++)
        {
            match.Theirs.Players.Skip(1).LineUpAt(-70 * ahead);
            match.Mine.Players.Skip(1).LineUpAt(-60 * ahead);
            me.SetPosition(new Vector3(0, 0, 12 * side), true);
            winger.SetPosition(me.Position + Vector3.Normalize(new Vector3(ahead, 0, side)) * away, true);
            match.GiveBall(me);
            match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
            match.Run(0.2f);
            match.World.Input.SetStick(Vector2.Normalize((match.Seen(winger.Position) - match.Seen(me.Position)) * match.World.Input.ScreenSize));
            match.Press(Key.K, 0.1f);
            match.World.Input.SetStick(default);
            match.Until("the pass", () => !me.HasBall, 1);
            match.RunUntil(() => match.Ball.HasOwner || !match.Game.IsPlaying, 5);
            Assert.True(match.Game is { IsPlaying: true, IsThrowIn: false }, $"{match}");
            if (winger.HasBall) his++;
        }
        Assert.InRange(his, 7, 8);
    }

    /// <summary>Far from the goal, a shot is meant to clear the ball where the arrows point, and not over the closest line.</summary>
    [Theory]
    [InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void A_clearance_in_his_own_half_goes_forward(bool keeper, bool slantwise)
    {
        for (ulong seed = 1; seed <= 8; seed++)
        {
            TrainingPitch pitch = TrainingPitch.Create(seed);
            SoccerPlayer player = keeper ? pitch.Home.Players[0]! : pitch.ControlledPlayer!;
            pitch.Home.Players.Concat(pitch.Away.Players).LineUpAt(80);
            player.SetPosition(new Vector3(-85, 0, 0), true);
            player.SetAngle(90);
            pitch.Steer(player);
            player.GiveBall(pitch.Ball, toHands: keeper);
            pitch.Run(0.5f);
            pitch.World.Input.SetKey(Key.Right, slantwise);
            pitch.World.Input.SetKey(Key.Up, slantwise);
            pitch.World.Strike(Key.L, 0.3f);
            Assert.True(pitch.RunUntil(() => !player.HasBall, 1.5f));
            Vector3 from = pitch.Ball.Position;
            pitch.Run(1);
            Vector3 way = (pitch.Ball.Position - from).Flat();
            Assert.InRange(way.Length(), 20, 70);
            Assert.InRange(MathF.Atan2(way.Z, way.X) * 180 / MathF.PI, slantwise ? 25 : -15, slantwise ? 60 : 15);
        }
    }

    /// <summary>However long the press: behind him is his own goal.</summary>
    [Theory]
    [InlineData(-80, 0.05f), InlineData(-80, 0.6f), InlineData(-55, 0.05f), InlineData(-55, 0.6f)]
    public void A_pass_back_reaches_the_goalkeeper(float x, float held)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, keeper = pitch.Home.Players[0]!;
        keeper.SetPosition(new Vector3(-PitchMeasures.HalfLength + 4, 0, 0), true);
        keeper.SetAngle(90);
        player.SetPosition(new Vector3(x, 0, 8), true);
        player.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.Left, true);
        pitch.Run(0.1f);
        pitch.World.Strike(Key.K, held);
        pitch.World.Input.SetKey(Key.Left, false);
        Assert.True(pitch.RunUntil(() => keeper.HasBall, 4), $"the ball is at {pitch.Ball.Position}");
    }

    /// <summary>The camera is low, so a player much closer to it appears only slightly lower.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void The_stick_finds_the_team_mate_it_points_at_on_the_screen(bool towardsNear)
    {
        (PlayedMatch match, SoccerPlayer passer, SoccerPlayer near, SoccerPlayer deep) = Three(new(45, 38), new(8, -14), new(15, -3));
        SoccerPlayer meant = towardsNear ? near : deep;
        Vector3 way = match.Game.Camera.WorldToScreen(meant.Position) - match.Game.Camera.WorldToScreen(passer.Position);
        match.World.Input.SetStick(Vector2.Normalize(new Vector2(way.X, way.Y)));
        match.Run(0.08f);
        match.Press(Key.PadA, 0.08f);
        match.Until("the pass", () => !match.Ball.HasOwner, 1);
        match.Until("the ring goes with the ball, as soon as he is in the picture", () => match.Game.ControlledPlayer != passer, 1);
        Assert.Equal(meant, match.Game.ControlledPlayer);
    }

    /// <summary>
    /// On the grass, the direction to the player at the side also leads up the pitch. But "up" means the one who is higher on the screen.
    /// </summary>
    [Fact]
    public void The_up_arrow_means_the_team_mate_who_is_higher_on_the_screen()
    {
        (PlayedMatch match, _, _, SoccerPlayer above) = Three(new(5, -26), new(15, 22), new(-3, 50));
        match.World.Input.SetKey(Key.W, true);
        match.Run(0.02f);
        Assert.Equal(above, PlayerInputManager.Instance!.LikelyReceiver);
        match.Press(Key.K, 0.08f);
        match.Until("the pass", () => !match.Ball.HasOwner, 1);
        match.Run(0.15f); // the ring moves with the ball
        Assert.Equal(above, match.Game.ControlledPlayer);
    }

    /// <summary>Without a direction he wants to keep the ball, so it must not hit the opponent in front of him.</summary>
    [Fact]
    public void A_pass_without_a_direction_avoids_opponents()
    {
        (PlayedMatch match, SoccerPlayer passer, _, SoccerPlayer free) = Three(new(0, 0), new(20, 0), new(2, -22));
        float ahead = match.Mine.FieldSide.Attack();
        passer.SetAngle(90 * ahead);
        match.Theirs.Players[5]!.SetPosition(passer.Position + new Vector3(12 * ahead, 0, 0), true);
        match.Run(0.1f);
        Assert.Equal(free, PlayerInputManager.Instance!.LikelyReceiver);
    }

    /// <summary>
    /// He runs towards the line and taps. He wants a team-mate to have the ball. If an opponent is in front of him, the pass goes over him.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_pass_goes_to_a_team_mate_even_if_none_can_reach_it(bool rivalBeforeHim)
    {
        (PlayedMatch match, SoccerPlayer passer, SoccerPlayer beside, SoccerPlayer ahead) =
            Three(new(rivalBeforeHim ? 10 : 75, 0), new(-4, -16), new(rivalBeforeHim ? 25 : -20, 2));
        float attack = match.Mine.FieldSide.Attack();
        if (rivalBeforeHim) match.Theirs.Players[5]!.SetPosition(passer.Position + new Vector3(2.5f * attack, 0, 0), true);
        match.World.Input.SetKey(attack > 0 ? Key.D : Key.A, true);
        match.Run(0.02f);
        SoccerPlayer? meant = PlayerInputManager.Instance!.LikelyReceiver;
        Assert.True(meant == ahead || (meant == beside && !rivalBeforeHim), $"it would go to {meant?.Object.Name}");
        match.Press(Key.K);
        Assert.True(match.RunUntil(() => meant!.HasBall, 4), $"{match}");
    }

    /// <summary>Fingers press arrows and key together, but release the arrows first. He means the player or corner that he pointed at.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void The_direction_during_the_press_counts(bool shoots)
    {
        (PlayedMatch match, SoccerPlayer me, SoccerPlayer ahead, SoccerPlayer aside) = Three(new(shoots ? 66 : 0, 0), new(22, 0), new(2, 22));
        int attack = match.Mine.FieldSide.Attack();
        InputState input = match.World.Input;
        input.SetStick(new Vector2(attack, 0)); // the direction he was running in
        match.Run(0.3f);
        if (!shoots) ahead.SetPosition(me.Position + new Vector3(22 * attack, 0, 0), true);
        if (!shoots) aside.SetPosition(me.Position + new Vector3(0, 0, 22), true);
        input.SetStick(shoots ? Vector2.Normalize(new Vector2(attack, 1)) : Vector2.UnitY);
        input.SetKey(shoots ? Key.PadB : Key.PadA, true);
        match.Run(0.1f);
        input.SetStick(default);
        if (shoots)
        {
            match.Run(0.2f);
            Assert.InRange(PlayerInputManager.Instance!.Aiming.GoalAim(me)!.Value.Z, 7, 10);
            return;
        }
        input.SetKey(Key.PadA, false);
        match.Until("the pass", () => me.IsReleasing, 1);
        Assert.Equal(aside, me.PassTarget);
    }

    [Fact]
    public void Two_arrows_released_one_after_the_other_still_mean_the_corner()
    {
        (PlayedMatch match, SoccerPlayer me, _, _) = Three(new(66, 0), new(22, 0), new(2, 22));
        InputState input = match.World.Input;
        Key on = match.Mine.FieldSide.Attack() > 0 ? Key.D : Key.A;
        input.SetKey(on, true);
        input.SetKey(Key.W, true);
        input.SetKey(Key.L, true);
        match.Run(0.2f);
        input.SetKey(Key.W, false);
        match.Run(0.04f);
        input.SetKey(on, false);
        match.Run(0.04f);
        Assert.InRange(PlayerInputManager.Instance!.Aiming.GoalAim(me)!.Value.Z, 7, 10);
    }

    /// <summary>One player with the ball and two possible receivers. All others are far away.</summary>
    /// <param name="place">Ahead, and towards the far line. The same for the vectors to the two receivers.</param>
    private static (PlayedMatch Match, SoccerPlayer Passer, SoccerPlayer One, SoccerPlayer Other) Three(Vector2 place, Vector2 one, Vector2 other)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        float ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[7]!, first = match.Mine.Players[10]!, second = match.Mine.Players[9]!;
        foreach (SoccerPlayer? man in match.Mine.Players.Concat(match.Theirs.Players))
            if (man!.Type == FieldObjectType.FieldPlayer) man.SetPosition(new Vector3(-70 * ahead, 0, man.Position.Z), true);
        passer.SetPosition(On(place), true);
        match.GiveBall(passer);
        match.Run(1.5f);
        first.SetPosition(passer.Position + On(one), true);
        second.SetPosition(passer.Position + On(other), true);
        return (match, passer, first, second);

        Vector3 On(Vector2 at) => new(at.X * ahead, 0, at.Y);
    }

    /// <summary>Even if only the player on the goal line is free: a slightly too hard pass would be an own goal.</summary>
    [Fact]
    public void Opponents_do_not_pass_towards_their_own_goal()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        float ahead = match.Theirs.FieldSide.Attack();
        SoccerPlayer carrier = match.Theirs.Players[3]!;
        foreach (SoccerPlayer? man in match.Mine.Players.Concat(match.Theirs.Players))
            if (man!.Type == FieldObjectType.FieldPlayer) man.SetPosition(new Vector3(20 * ahead, 0, man.Position.Z), true);
        match.GiveBall(carrier);
        match.RunUntil(() => !carrier.HasBall, 2, () =>
        {
            Put(carrier, 10, 6);
            Put(match.Theirs.Players[4]!, 2, -7);
            Put(match.Mine.Players[9]!, 18, 10);
        });
        match.Run(0.05f);
        Vector3 way = match.Ball.Movement.Body.Velocity;
        Assert.True(way.X * ahead > 0, $"it flies {way * ahead}");

        void Put(SoccerPlayer man, float fromLine, float z) =>
            man.SetPosition(new Vector3((fromLine - PitchMeasures.HalfLength) * ahead, 0, z), true);
    }

    /// <summary>Opponents stand in front of the box.</summary>
    [Theory, InlineData(0.05f), InlineData(0.5f)]
    public void A_goalkeepers_kick_flies_over_opponents_to_a_team_mate(float held)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer keeper = match.Mine.Brankar!;
        match.GiveBall(keeper, toHands: true);
        match.Until("he is steered", () => match.Game.ControlledPlayer == keeper, 1);
        foreach (SoccerPlayer? rival in match.Theirs.Players.Skip(1))
            rival!.SetPosition(keeper.Position.Flat() + new Vector3(12 * ahead, 0, rival.PlayerNumber % 10 * 3 - 15), true);
        match.World.Input.SetKey(ahead > 0 ? Key.D : Key.A, true);
        match.Press(Key.L, held);
        match.Until("the kick", () => !match.Ball.HasOwner, 2);
        Vector3 there = match.Ball.Target;
        Assert.InRange(Vector3.Distance(there, keeper.Position), 45, 140);
        Assert.True(match.Mine.Players.Skip(1).Min(man => Vector3.Distance(man!.Position, there)) < 25, $"{match}, to {there}");
        match.Until("it passes them", () => Vector3.Distance(match.Ball.Position, keeper.Position) > 15, 1);
        Assert.True(match.Ball.Position.Y > 6, $"{match}");
    }

    /// <summary>After a fight for the ball the user may still hold a direction. The goalkeeper knows where the ball must not go.</summary>
    [Theory]
    [InlineData(false, false), InlineData(true, false), InlineData(false, true), InlineData(true, true)]
    public void The_users_goalkeeper_never_puts_the_ball_behind_his_own_line(bool inHands, bool swipe)
    {
        for (int way = 0; way < 8; way++)
        {
            TrainingPitch pitch = TrainingPitch.Create(1, swipe: swipe);
            SoccerPlayer keeper = pitch.Home.Players[0]!;
            keeper.SetPosition(new Vector3(-PitchMeasures.HalfLength + 3, 0, 0), true);
            keeper.SetAngle(90);
            pitch.Steer(keeper);
            keeper.GiveBall(pitch.Ball, toHands: inHands);
            pitch.Run(0.5f);
            Vector2 push = new(MathF.Cos(way * MathF.PI / 4), MathF.Sin(way * MathF.PI / 4));
            pitch.World.Input.SetStick(push);
            pitch.Run(0.7f);
            if (!swipe) pitch.World.Strike(Key.L, 0.3f);
            for (int i = 0; swipe && i < 12; i++)
            {
                pitch.World.Input.SetFinger(1, new Vector2(700, 360) + push * 25 * i, i < 11);
                pitch.Run(1 / 60f);
            }
            pitch.World.Input.SetStick(default);
            float last = 0;
            pitch.Run(1.5f, () => last = MathF.Min(last, pitch.Ball.Position.X));
            Assert.True(last > -PitchMeasures.HalfLength, $"{push}: it was at {last}");
            Assert.False(keeper.HasBall);
        }
    }

    /// <summary>The keys may lead him past the post or along the line, but a shot there means the goal.</summary>
    [Theory]
    [InlineData(80, 22, Key.D), InlineData(90, -26, Key.D), InlineData(85, -15, Key.W), InlineData(85, 18, Key.S)]
    [InlineData(67, -42, Key.D), InlineData(67, 42, Key.D), InlineData(85, -18, Key.S), InlineData(85, 18, Key.W)]
    public void Near_the_goal_every_shot_goes_towards_it(float x, float z, Key runs)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.AimFault = 0;
        player.SetPosition(new Vector3(x, 0, z), true);
        pitch.Away.Brankar!.SetPosition(new Vector3(0, 0, 60), true);
        player.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(runs, true);
        pitch.Run(0.1f);
        pitch.World.Strike(Key.L, 0.1f);
        Vector3 last = default;
        Assert.True(pitch.RunUntil(() => (last = pitch.Ball.Position).X > PitchMeasures.HalfLength, 3), $"it ended at {last}");
        Assert.True(MathF.Abs(last.Z) < PitchMeasures.GoalHalfWidth && last.Y < PitchMeasures.GoalHeight, $"it passed the line at {last}");
    }

    /// <summary>Even a poor shooter: straight ahead and not too hard, the ball hits the goal or passes close to it.</summary>
    [Theory]
    [InlineData(30), InlineData(38)]
    public void No_shot_goes_far_past_the_goal(float distance)
    {
        const int shots = 12;
        int onGoal = 0;
        for (ulong seed = 1; seed <= shots; seed++)
        {
            TrainingPitch pitch = TrainingPitch.Create(seed, playersASide: 2);
            SoccerPlayer player = pitch.ControlledPlayer!;
            player.AimFault = 4;
            player.SetPosition(new Vector3(PitchMeasures.HalfLength - distance, 0, 5), true);
            player.SetAngle(90);
            pitch.Away.Brankar!.SetPosition(new Vector3(0, 0, 60), true);
            player.GiveBall(pitch.Ball);
            pitch.World.Input.SetKey(Key.D, true);
            pitch.Run(0.1f);
            pitch.World.Input.SetKey(Key.L, true);
            pitch.Run(0.35f);
            pitch.World.Input.SetKey(Key.L, false);
            Vector3 last = default;
            const float beforeThePost = PitchMeasures.HalfLength - 2;
            Assert.True(pitch.RunUntil(() => (last = pitch.Ball.Position).X > beforeThePost, 4), $"it ended at {last}");
            Assert.InRange(MathF.Abs(last.Z), 0, PitchMeasures.GoalHalfWidth + 6);
            if (MathF.Abs(last.Z) < PitchMeasures.GoalHalfWidth && last.Y < PitchMeasures.GoalHeight) onGoal++;
        }
        Assert.InRange(onGoal, shots * 2 / 3, shots);
    }

    /// <summary>With enough space he hits the corner that he aims at. Under pressure he may miss, but on the right side, and not by much.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void From_close_range_only_players_under_pressure_miss(bool isHurried)
    {
        int misses = 0;
        for (ulong seed = 1; seed <= 24; seed++)
        {
            TrainingPitch pitch = TrainingPitch.Create(seed, playersASide: 2);
            SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
            player.SetPosition(new Vector3(PitchMeasures.HalfLength - 24, 0, 0), true);
            player.SetAngle(90);
            player.GiveBall(pitch.Ball);
            pitch.World.Input.SetKey(Key.W, true);
            pitch.World.Input.SetKey(Key.D, true);
            pitch.Run(0.1f);
            rival.SetPosition(player.Position - new Vector3(isHurried ? 1.5f : 40, 0, 0), true);
            pitch.World.Strike(Key.L);
            Vector3 aim = player.ShootPosition;
            Assert.InRange(aim.Z, 1, PitchMeasures.GoalHalfWidth + 9);
            if (aim.Z > PitchMeasures.GoalHalfWidth) misses++;
        }
        Assert.InRange(misses, isHurried ? 4 : 0, isHurried ? 16 : 0);
    }

    /// <summary>At any angle of the camera, "up and ahead" means the post that is higher on the screen.</summary>
    [Theory]
    [InlineData(-10, Key.W, 1), InlineData(-10, Key.S, -1), InlineData(10, Key.W, 1), InlineData(10, Key.S, -1)]
    public void A_shot_goes_to_the_side_of_the_goal_that_the_keys_point_at(float z, Key side, int post)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.AimFault = 0;
        player.SetPosition(new Vector3(70, 0, z), true);
        pitch.Away.Brankar!.SetPosition(new Vector3(0, 0, 60 * post), true); // he leaves the other corner open
        player.GiveBall(pitch.Ball);
        var eyes = pitch.World.Stage.Camera!.Object;
        eyes.Position = new Vector3(40, 50, -80);
        eyes.Rotation = Mathx.LookRotation(new Vector3(80, 0, -5) - eyes.Position);
        pitch.World.Input.SetKey(Key.D, true);
        pitch.World.Input.SetKey(side, true);
        pitch.Run(0.05f);
        pitch.World.Strike(Key.L, 0.1f);
        Vector3 last = default;
        Assert.True(pitch.RunUntil(() => (last = pitch.Ball.Position).X > PitchMeasures.HalfLength, 3), $"it ended at {last}");
        Assert.True(last.Z * post > 2, $"it passed the line at {last}");
    }

    /// <summary>However long it takes to release the key.</summary>
    [Theory]
    [InlineData(0.03f), InlineData(0.12f)]
    public void A_tap_passes_to_the_player_marked_at_the_press(float held)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, near = pitch.Home.Players[2]!, far = pitch.Home.Players[3]!;
        player.SetPosition(new Vector3(-30, 0, 0), true);
        near.SetPosition(new Vector3(-20, 0, 2), true);
        far.SetPosition(new Vector3(-8, 0, 0), true);
        player.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.Run(0.1f);
        pitch.World.Strike(Key.K, held);
        Assert.True(pitch.RunUntil(() => near.HasBall || far.HasBall, 2));
        Assert.True(near.HasBall);
    }

    /// <summary>
    /// Two arrows lead diagonally across the grass to one team-mate, but on the screen rather to the other. Once he has turned, the line points at
    /// the first, and a press while he is still turning means him too. A tap before that means the one he sees there.
    /// </summary>
    [Theory, InlineData(2.5f, true), InlineData(0.3f, true), InlineData(0.02f, false)]
    public void In_a_lesson_the_pass_goes_to_the_player_under_the_line(float pushed, bool isSlantwise)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.IsMatch = false;
        SoccerPlayer passer = pitch.ControlledPlayer!, slantwise = pitch.Home.Players[2]!, above = pitch.Home.Players[3]!;
        pitch.Away.Players.LineUpAt(90);
        passer.SetPosition(new Vector3(-10, 0, -10), true);
        slantwise.SetPosition(new Vector3(10, 0, 10), true);
        above.SetPosition(new Vector3(0, 0, 14), true);
        passer.Controller.LockMovement(true);
        passer.GiveBall(pitch.Ball);
        pitch.Run(0.3f);
        pitch.World.Input.SetKey(Key.W, true);
        pitch.World.Input.SetKey(Key.D, true);
        pitch.Run(pushed);
        pitch.World.Strike(Key.K, 0.1f);
        Assert.True(pitch.RunUntil(() => passer.PassTarget != null, 0.5f));
        Assert.Equal(isSlantwise ? slantwise : above, passer.PassTarget);
    }

    /// <summary>Without that, he runs on.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_trick_only_turns_him_round_if_the_stick_points_back(bool isPushed)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.GiveBall(pitch.Ball);
        for (int i = 0; i < 8; i++)
        {
            player.SetPosition(Vector3.Zero, true);
            pitch.World.Input.SetKey(Key.Up, true);
            pitch.Run(0.6f);
            Vector3 way = player.Object.Forward;
            pitch.World.Input.SetKey(Key.Up, isPushed);
            pitch.World.Strike(Key.J);
            Assert.True(player.Controller.IsSpecialMove);
            Assert.True(pitch.RunUntil(() => !player.Controller.IsSpecialMove, 3));
            Assert.True(Vector3.Dot(player.Object.Forward, way) > 0.5f);
            pitch.Run(Core.TrickCooldown);
        }
    }

    /// <summary>Seconds from the key to the ball. With a longer delay, users wouldn't feel that it was their kick.</summary>
    [Theory]
    [InlineData(Key.K, 0.21f, ""), InlineData(Key.L, 0.26f, ""), InlineData(Key.K, 0.21f, "trick"), InlineData(Key.L, 0.26f, "trick")]
    [InlineData(Key.K, 0.21f, "turn"), InlineData(Key.L, 0.26f, "turn")]
    public void A_tap_kicks_the_ball_at_once(Key kick, float soon, string during)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        if (during == "trick")
        {
            pitch.World.Strike(Key.J, 0.2f);
            Assert.True(player.Controller.IsSpecialMove);
        }
        else if (during == "turn")
        {
            pitch.World.Strike(Key.D, 1);
            pitch.World.Input.SetKey(Key.A, true);
            pitch.Run(0.1f);
        }
        pitch.World.Input.SetKey(kick, true);
        pitch.Run(0.06f);
        pitch.World.Input.SetKey(kick, false);
        Assert.True(pitch.RunUntil(() => !player.HasBall, soon - 0.06f));
    }

    /// <summary>Users who choose this mode see it in every shot, however short they press or swipe.</summary>
    [Theory]
    [InlineData(false, 0.02f), InlineData(false, 0.3f), InlineData(true, 0.3f), InlineData(true, 0.9f)]
    public void In_a_match_with_thunder_kicks_every_shot_is_one(bool strokes, float part)
    {
        PlayedMatch match = new PlayedMatch(swipe: strokes).KickOff();
        GameInfo.Instance.SetGameParams(0, 0, 1, SpecialMode.MaxPower);
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
        SoccerPlayer shooter = match.Mine.Players[9]!;
        shooter.SetPosition(new Vector3((PitchMeasures.HalfLength - 28) * ahead, 0, 0), true);
        match.GiveBall(shooter);
        match.Run(0.6f);
        Vector2 ball = match.Seen(match.Ball.Position);
        if (strokes) match.Touch(ball, Vector2.Lerp(ball, match.Seen(match.GoalLine(match.Theirs)), part));
        else match.Press(Key.L, part);
        match.Until("he shoots", () => !match.Ball.HasOwner, 1);
        float full = PhysicsBallMovement.KickSpeed(0.8f);
        Assert.InRange(match.Ball.Movement.Body.Velocity.Length(), 0.9f * full, 1.05f * full);
    }

    /// <summary>
    /// The longer he holds the key, the farther away the receiver. The ring always shows who would get the ball if the key were released now.
    /// </summary>
    [Theory]
    [InlineData(0.1f, false), InlineData(0.25f, false), InlineData(0.6f, true)]
    public void The_ring_marks_the_player_who_would_get_the_pass(float held, bool isFar)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        float ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[8]!, near = match.Mine.Players[9]!, far = match.Mine.Players[10]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-80 * ahead);
        passer.SetPosition(default, true);
        near.SetPosition(new Vector3(14 * ahead, 0, 2), true);
        far.SetPosition(new Vector3(42 * ahead, 0, -2), true);
        match.GiveBall(passer);
        match.World.Input.SetKey(ahead > 0 ? Key.Right : Key.Left, true);
        match.Run(0.4f);
        match.World.Input.SetKey(Key.K, true);
        match.Run(held);
        SpriteRenderer ring = match.World.All<SpriteRenderer>().Single(r => r.Object.Name == "possible receiver");
        (bool isSeen, Vector3 place) = (ring.Visible, ring.Object.Position);
        match.World.Input.SetKey(Key.K, false);
        match.Until("the pass", () => passer.PassTarget != null, 0.5f);
        Assert.True(isSeen);
        Assert.InRange(Vector3.Distance(place.Flat(), passer.PassTarget!.Position.Flat()), 0, 3);
        Assert.Equal(isFar ? far : near, passer.PassTarget);
    }

    /// <summary>
    /// He got the ball just before he pressed to win it. A short press kicks nothing away. But if he keeps holding near the goal, he has seen the ball
    /// and wants to shoot. In midfield nobody does.
    /// </summary>
    [Theory, InlineData(0.3f, 45, false), InlineData(3, 45, true), InlineData(3, -12, false)]
    public void A_press_that_begins_with_the_ball_can_end_in_a_shot(float holds, float x, bool shoots)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        pitch.Away.Players.LineUpAt(80);
        player.SetPosition(new Vector3(x, 0, 0), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.1f);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.RunUntil(() => !player.HasBall, holds);
        pitch.World.Input.SetKey(Key.L, false);
        Assert.Equal(shoots, pitch.RunUntil(() => !player.HasBall, 0.7f));
    }

    /// <summary>An opponent behind him and a sprint make him miss from far away, but not right in front of the goal, wherever he aims.</summary>
    [Theory, InlineData(Key.W), InlineData(Key.S), InlineData(null)]
    public void From_very_close_a_hurried_shot_is_on_target(Key? aside)
    {
        for (ulong seed = 1; seed <= 10; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            match.Run(1);
            int side = match.Mine.FieldSide.Attack();
            SoccerPlayer me = match.Mine.Players[10]!, rival = match.Theirs.Players[5]!;
            match.Theirs.Players.Skip(1).LineUpAt(0);
            match.Mine.Players.Skip(1).LineUpAt(0);
            match.World.Input.SetKey(side > 0 ? Key.D : Key.A, true);
            if (aside is { } key) match.World.Input.SetKey(key, true);
            match.World.Input.SetKey(Key.J, true);
            me.SetPosition(match.GoalLine(match.Theirs) - new Vector3(24 * side, 0, 2 * seed - 10f), true);
            match.GiveBall(me);
            match.Run(0.45f);
            rival.SetPosition(me.Position - new Vector3(4 * side, 0, 0), true);
            match.Press(Key.L, 0.15f);
            match.Until("he shoots", () => me.State == PlayerState.Shooting, 0.5f);
            Vector3 at = me.GoalAim!.Value.Point;
            Assert.True(MathF.Abs(at.Z) < PitchMeasures.GoalHalfWidth && at.Y < PitchMeasures.GoalHeight, $"seed {seed}: {at}");
        }
    }

    /// <summary>He faces up the pitch, where only his team-mate stands.</summary>
    private static (PlayedMatch, SoccerPlayer Passer, SoccerPlayer Mate) LooksAtAMate(float from, float away)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int side = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * side);
        match.Mine.Players.Skip(1).LineUpAt(-80 * side);
        passer.SetPosition(new Vector3(from * side, 0, 0), true);
        match.GiveBall(passer);
        passer.SetAngle(side * 90);
        match.World.Input.SetKey(side > 0 ? Key.D : Key.A, true);
        match.RunUntil(() => false, 0.3f, () => mate.SetPosition(passer.Position + new Vector3(away * side, 0, 0), true));
        return (match, passer, mate);
    }

    /// <summary>However long the key was held. A high ball would give his opponent time to head it away.</summary>
    [Theory, InlineData(0.1f), InlineData(0.5f)]
    public void A_pass_to_a_close_player_stays_on_the_grass(float held)
    {
        (PlayedMatch match, SoccerPlayer passer, SoccerPlayer mate) = LooksAtAMate(from: 20, 23);
        int side = match.Mine.FieldSide.Attack();
        match.Theirs.Players[4]!.SetPosition(mate.Position + new Vector3(3 * side, 0, 0), true);
        match.Press(Key.K, held);
        match.Until("the pass", () => !match.Ball.HasOwner, 0.6f);
        Assert.True(match.RunUntil(() => match.Ball.HasOwner, 3, () => Assert.True(match.Ball.Position.Y < 1.5f)));
        Assert.True(match.Ball.Owner == mate, $"{match}");
    }

    /// <summary>The tackle starts while the gauge fills. He shoots with the power reached so far.</summary>
    [Theory, InlineData(1.4f), InlineData(2.2f), InlineData(3)]
    public void A_shot_leaves_before_the_tackle(float away)
    {
        (PlayedMatch match, SoccerPlayer me) = RunsUpThePitch();
        match.World.Input.SetKey(Key.L, true);
        match.Run(0.1f);
        Tackles(match, me, match.Ball.Position + new Vector3(0, 0, away));
        match.Until("he shoots", () => me.State == PlayerState.Shooting || !me.HasBall, 0.4f);
        Assert.True(me.HasBall, $"{match}");
    }

    /// <summary>A straight pass would reach the opponent, so it rolls to the receiver's side. A tap is never a high pass.</summary>
    [Theory]
    [InlineData(20, 4), InlineData(24, 5), InlineData(40, 6), InlineData(20, 8), InlineData(24, 9), InlineData(28, 10), InlineData(24, 13)]
    public void A_tap_gets_past_an_opponent_in_the_way(float away, float between)
    {
        (PlayedMatch match, SoccerPlayer passer, SoccerPlayer mate) = LooksAtAMate(from: 50, away);
        int side = match.Mine.FieldSide.Attack();
        match.Theirs.Players[4]!.SetPosition(passer.Position + new Vector3(between * side, 0, 0), true);
        match.Press(Key.K, 0.1f);
        match.Until("the pass", () => !match.Ball.HasOwner, 0.6f);
        Assert.True(match.RunUntil(() => match.Ball.HasOwner, 3, () => Assert.True(match.Ball.Position.Y < 1.7f)));
        Assert.True(match.Ball.Owner == mate, $"{match}");
    }

    /// <summary>From close range, when it points right at it.</summary>
    [Theory, InlineData(0, 0), InlineData(1, 0), InlineData(1, -14)]
    public void A_stick_that_points_at_a_post_means_that_post(int corner, float beside)
    {
        (PlayedMatch match, SoccerPlayer me, _, _) = Three(new(76, beside), new(-30, 0), new(-30, 22));
        Vector3 post = Stadium.Instance!.Branka((int)match.Theirs.FieldSide).GetCorner(corner);
        Vector2 way = match.Seen(post) - match.Seen(match.Ball.Position);
        match.World.Input.SetStick(Vector2.Normalize(way * match.World.Input.ScreenSize));
        match.Run(0.05f);
        Assert.True(PlayerInputManager.Instance!.Aiming.GoalAim(me)!.Value.Z * MathF.Sign(post.Z) > 6);
    }

    /// <summary>
    /// A cross flies to his head, too far out for the goalkeeper. He pointed at a post long before it arrived, and then released the stick.
    /// </summary>
    [Theory, InlineData(0, 0.1f), InlineData(0, 0.8f), InlineData(1, 0.1f), InlineData(1, 0.8f)]
    public void A_header_goes_to_the_post_he_has_pointed_at(int corner, float waits)
    {
        (PlayedMatch match, SoccerPlayer mate, SoccerPlayer me, _) = Three(new(85, 50), new(-6, -50), new(-80, -50));
        Vector3 post = Stadium.Instance!.Branka((int)match.Theirs.FieldSide).GetCorner(corner);
        mate.PassBall(me, true, me.Position, true);
        match.Until("the cross", () => !match.Ball.HasOwner, 1);
        match.Run(waits);
        match.World.Input.SetStick(Vector2.Normalize((match.Seen(post) - match.Seen(me.Position)) * match.World.Input.ScreenSize));
        match.Run(0.05f);
        match.Press(Key.PadB, 0.15f);
        match.World.Input.SetStick(default);
        match.Until("he heads it", () => me.State == PlayerState.Shooting, 3);
        Assert.True(me.GoalAim!.Value.Point.Z * MathF.Sign(post.Z) > 2, $"{match}");
    }

    /// <summary>The key is released long before the cross arrives.</summary>
    [Theory, InlineData(0.06f, 14, 20), InlineData(0.25f, 24, 30), InlineData(0.45f, 32, 36)]
    public void A_longer_press_heads_harder(float held, float slowest, float fastest)
    {
        (PlayedMatch match, SoccerPlayer mate, SoccerPlayer me, _) = Three(new(85, 50), new(-6, -50), new(-80, -50));
        mate.PassBall(me, true, me.Position, true);
        match.Until("the cross", () => !match.Ball.HasOwner, 1);
        match.Run(0.1f);
        match.Press(Key.L, held);
        match.Until("it comes down", () => match.Ball.Position.Y < 6 && match.Ball.Movement.Body.Velocity.Y < 0, 3);
        me.SetAngle(90 * match.Mine.FieldSide.Attack());
        match.Until("he heads it", () => me.State == PlayerState.Shooting, 1);
        match.Until("the ball is away", () => !match.Ball.HasOwner, 1);
        Assert.True(match.Ball.IsAboveFeet, $"{match}");
        Assert.InRange(match.Ball.Speed, slowest, fastest);
    }

    /// <summary>
    /// He points at the far post. However inaccurate the shot, it goes to that side, and not to a keeper in the middle. While he presses, the mark
    /// must not jump between the posts when the keeper moves.
    /// </summary>
    [Theory, InlineData(-9), InlineData(0), InlineData(9)]
    public void A_shot_at_a_post_goes_to_that_side_of_the_goal(float beside)
    {
        const float away = 20, middle = 2.5f;
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer me = match.Mine.Players[9]!;
        for (int i = 0; i < 12; i++)
        {
            match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
            me.SetPosition(new Vector3((PitchMeasures.HalfLength - away) * ahead, 0, beside), true);
            match.GiveBall(me);
            match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
            match.World.Input.SetStick(Vector2.Normalize(new Vector2(ahead, 2)));
            match.Run(0.5f);
            match.Press(Key.PadB, 0.2f);
            match.Until("the shot", () => !match.Ball.HasOwner, 1);
            Vector3 from = match.Ball.Position, runs = match.Ball.Movement.Body.Velocity;
            Assert.True(from.Z + runs.Z / runs.X * (PitchMeasures.HalfLength * ahead - from.X) > middle);
        }
    }
}
