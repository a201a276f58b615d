using System.Numerics;
using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>How the user's player defends while the opponents have the ball.</summary>
public class DefendingTests
{
    private readonly PlayedMatch match = new PlayedMatch().KickOff();
    private readonly SoccerPlayer me, mate, carrier;

    /// <summary>The user's player and one team-mate face the carrier; everybody else is far away.</summary>
    public DefendingTests()
    {
        match.Run(1);
        me = match.Game.ControlledPlayer!;
        mate = match.Mine.Players.Skip(1).First(p => p != me)!;
        carrier = match.Theirs.Players[7]!;
        var slow = (AiTestPlayer)carrier;
        slow.Train(slow.Strength with { Dawdling = 1 }); // or he would sometimes pass in time
        foreach (SoccerPlayer? other in match.Mine.Players.Concat(match.Theirs.Players))
            if (other is { Type: FieldObjectType.FieldPlayer } && other != me && other != mate && other != carrier)
                other.SetPosition(new Vector3(-70 * match.Theirs.FieldSide.Attack(), 0, other.Position.Z), true);
    }

    private Vector3 Left => StickView.OnPitch(match.World, -Vector3.UnitX);

    private void Place(float mine, float others)
    {
        carrier.SetPosition(Vector3.Zero, true);
        me.SetPosition(Left * mine, true);
        mate.SetPosition(Left * others, true);
        match.GiveBall(carrier);
    }

    /// <summary>Runs the match while the carrier stands still and keeps the ball.</summary>
    private void Run(float seconds) => match.RunUntil(() => false, seconds, () => carrier.Lock(true));

    /// <summary>Even away from the ball with tackle held, and soon after a switch to another player while the stick stays pushed.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void The_stick_steers_even_away_from_the_ball(bool isNew)
    {
        Place(mine: 12, others: isNew ? 9 : 40);
        match.World.Input.SetKey(Key.Left, true);
        match.World.Input.SetKey(Key.L, !isNew);
        Run(0.2f);
        if (isNew) match.Game.SwitchControlledPlayer(mate, ignoreTimer: false, force: false);
        Run(0.6f);
        SoccerPlayer man = match.Game.ControlledPlayer!;
        Assert.Equal(isNew ? mate : me, man);
        Vector3 from = man.Position;
        Run(0.3f);
        Vector3 ran = man.Position - from;
        Assert.True(ran.Length() > 1 && Vector3.Dot(ran.Normalized(), Left) > 0.7f, $"he ran {ran}, left is {Left}");
    }

    /// <summary>A player who has just got the ball can't lose it yet, but the press must show all the same.</summary>
    [Fact]
    public void A_tackle_press_beside_the_carrier_shows_at_once()
    {
        Place(mine: 3, others: 40);
        match.World.Input.SetKey(Key.L, true);
        Run(0.1f);
        Assert.True(me.State == PlayerState.Tackling || me.Controller.IsBarging(carrier) || me.Object.Get<Animator>()!.Body.IsPoking);
    }

    /// <summary>Whoever holds the key sees his player tackle as soon as he is there, from all sides, and not only after a new press.</summary>
    [Theory]
    [InlineData(0), InlineData(90), InlineData(180), InlineData(270)]
    public void Holding_tackle_from_afar_puts_a_foot_in_on_arrival(float side)
    {
        const float atOnce = 0.25f; // seconds
        Place(mine: 40, others: 60);
        Run(0.5f);
        me.SetPosition(carrier.Position + Mathx.Direction(carrier.Object.Yaw + side) * 14, true);
        match.World.Input.SetKey(Key.L, true);
        match.RunUntil(() => Vector3.Distance(me.Position, carrier.Position) < 4, 3, () => carrier.Lock(true));
        Assert.True(match.RunUntil(() => me.Controller.IsTackling || me.Object.Get<Animator>()!.Body.IsPoking, atOnce, () => carrier.Lock(true)));
    }

    /// <summary>Nobody steers exactly to a running carrier. He must not run along beside him, whether sprint is held too or not.</summary>
    [Theory]
    [InlineData(12, 6, false), InlineData(12, 6, true), InlineData(0, 4, false), InlineData(0, 4, true)]
    public void A_player_steered_to_a_runner_with_tackle_held_puts_a_foot_in(float ahead, float aside, bool sprints)
    {
        Vector3 toMyGoal = Vector3.UnitX * match.Theirs.FieldSide.Attack();
        Place(mine: 40, others: 60);
        carrier.SetPosition(toMyGoal * -40, true);
        match.RunUntil(() => false, 0.7f, Runs);
        me.SetPosition(carrier.Position + toMyGoal * ahead + new Vector3(0, 0, aside), true);
        match.World.Input.SetKey(Key.L, true);
        match.World.Input.SetKey(Key.J, sprints);
        Assert.True(match.RunUntil(() => me.Controller.IsTackling, 2, Steers), $"{match}, he is at {me.Position:0.0}");

        void Runs() => carrier.MovePlayerTo(toMyGoal * 80, allowSprint: true);
        void Steers()
        {
            Runs();
            Bot.PressArrows(match.World.Input, StickView.Towards(match.World, (carrier.Position - me.Position).Flat()));
        }
    }

    /// <summary>The carrier plays the ball past him from close by. Who holds tackle has his foot there, who doesn't is surprised.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Holding_tackle_stops_a_pass_right_past_his_feet(bool holds)
    {
        Place(mine: 5, others: 60);
        match.World.Input.SetKey(Key.L, holds);
        match.Run(1 / 30f);
        Vector3 pastHim = me.Position + new Vector3(0, 0, 1.5f) - match.Ball.Position;
        carrier.GiveBall(null);
        match.Ball.PassTo(match.Ball.Position + pastHim.Flat().Normalized() * 40, 1);
        match.Run(0.25f);
        Assert.Equal(holds, match.Ball.WasReflected || me.HasBall);
    }

    /// <summary>The defender must not run into the back of a carrier who shields the ball.</summary>
    [Fact]
    public void Holding_tackle_behind_a_carrier_leads_round_him_to_the_ball()
    {
        Place(mine: 40, others: 60);
        Run(0.5f);
        me.SetPosition(carrier.Position - carrier.Object.Forward * 4, true);
        match.World.Input.SetKey(Key.L, true);
        float Far() => (match.Ball.Position - me.Position).Flat().Length();
        match.RunUntil(() => Far() < 2, 2, () => carrier.Lock(true));
        Assert.InRange(Far(), 0, 2);
    }

    /// <summary>The carrier has got past the defender's leg.</summary>
    [Fact]
    public void Holding_tackle_after_a_miss_resumes_the_chase_at_once()
    {
        Place(mine: 12, others: 60);
        match.World.Input.SetKey(Key.L, true);
        match.RunUntil(() => me.Controller.IsTackling, 3);
        carrier.SetPosition(carrier.Position - Left * 14, true);
        match.RunUntil(() => me.Controller.IsBeaten, 1);
        Run(0.8f);
        Assert.True(me.Controller.RealAvgSpeed > 6, $"he comes with {me.Controller.RealAvgSpeed}");
    }

    /// <summary>On the flat screen the carrier looked nearer than he was.</summary>
    [Fact]
    public void A_tackle_tap_from_too_far_away_shows_too()
    {
        Place(mine: 9, others: 40);
        match.World.Strike(Key.L);
        Run(0.05f);
        Assert.True(me.Object.Get<Animator>()!.Body.IsPoking);
    }

    /// <summary>The carrier has outrun the user's player, so the team-mate in front of goal must not leave the carrier to him.</summary>
    [Fact]
    public void A_team_mate_meets_the_carrier_who_has_outrun_the_user()
    {
        Vector3 toMyGoal = Vector3.UnitX * match.Theirs.FieldSide.Attack();
        carrier.SetPosition(toMyGoal * 40, true);
        me.SetPosition(toMyGoal * 31, true);
        mate.SetPosition(toMyGoal * 56, true);
        match.GiveBall(carrier);
        match.World.Input.SetKey(Vector3.Dot(Left, toMyGoal) > 0 ? Key.Left : Key.Right, true);
        Run(0.8f);
        float far = Vector3.Distance(mate.Position, carrier.Position);
        Assert.True(far < 10, $"he stays {far} away");
    }

    /// <summary>If the goalkeeper parries the shot, a defender must be there for the rebound.</summary>
    [Fact]
    public void A_defender_runs_to_the_goal_while_a_shot_flies()
    {
        Vector3 goal = Vector3.UnitX * match.Mine.FieldSide.Attack() * PitchMeasures.HalfLength;
        me.SetPosition(goal * 0.4f, true);
        match.GiveBall(me);
        me.ShootAtGoal(goal + new Vector3(0, 1, 3), 45, 0.7f);
        match.Until("he shoots", () => match.Ball.IsShot, 1);
        float Nearest() =>
            match.Theirs.Players.Where(p => p is { Type: FieldObjectType.FieldPlayer }).Min(p => Vector3.Distance(p!.Position, goal * 0.9f));
        float before = Nearest();
        match.Run(1);
        Assert.True(Nearest() < before - 6, $"from {before} to {Nearest()}");
    }

    /// <summary>Running without the ball is faster than running with it.</summary>
    [Theory]
    [InlineData(0), InlineData(1.5f), InlineData(-1.5f)]
    public void Holding_tackle_catches_up_with_any_carrier(float aside)
    {
        Vector3 toMyGoal = Vector3.UnitX * match.Theirs.FieldSide.Attack();
        carrier.SetPosition(toMyGoal * -20, true);
        me.SetPosition(toMyGoal * -27 + new Vector3(0, 0, aside), true);
        mate.SetPosition(toMyGoal * -90, true);
        match.GiveBall(carrier);
        match.World.Input.SetKey(Key.L, true);
        float Far() => Vector3.Distance(me.Position, carrier.Position);
        match.RunUntil(() => !carrier.HasBall || Far() < 4, 3.2f, () => carrier.MovePlayerTo(toMyGoal * 80, allowSprint: true));
        Assert.True(!carrier.HasBall || Far() < 4, $"he is still {Far()} behind him");
    }

    /// <summary>
    /// This holds however the ball is won, even off the user's own leg. A ball that he slid for counts as won by a slide, even if it was loose when
    /// he got it.
    /// </summary>
    [Theory]
    [InlineData("tackles", Core.AchievementGeneralTacklesId), InlineData("blocks", Core.AchievementGeneralTacklesId)]
    [InlineData("slides", Core.AchievementGeneralSlidesId)]
    public void A_ball_won_counts_once(string how, int achievement)
    {
        bool slides = how == "slides";
        Place(mine: 3, others: 40);
        Run(0.5f);
        AchievementDefinition award = Database.Achievements!.GetAchievementDefinition(achievement)!;
        double before = Get<AchievementProgress>().StepsOf(award);
        match.World.Input.SetKey(Key.L, !slides);
        if (how == "blocks")
        {
            match.RunUntil(() => false, 0.02f);
            carrier.GiveBall(null);
            match.Ball.BounceOff(me, (match.Ball.Position - me.Position).Flat().Normalized(), wantsIt: true);
            match.GiveBall(me);
        }
        if (slides)
        {
            me.TacklePlayer(slide: true);
            match.GiveBall(me);
        }
        match.RunUntil(() => me.HasBall, 3, () => carrier.Lock(!me.HasBall));
        match.RunUntil(() => false, 0.5f);
        Assert.Equal(before + 1, Get<AchievementProgress>().StepsOf(award));
    }

    /// <summary>Once the ball is won the button goes dark, and the player doesn't stand and wait for another tackle.</summary>
    [Fact]
    public void Holding_tackle_on_keeps_the_ball_just_won()
    {
        Place(mine: 3, others: 60);
        Run(0.5f);
        match.World.Input.SetKey(Key.L, true);
        match.RunUntil(() => me.HasBall, 4, () => carrier.Lock(!me.HasBall));
        Assert.True(me.HasBall, $"he never wins it: {match}");
        Run(1.5f);
        Assert.False(PlayerInputManager.Instance!.IsDown(ControlAction.Shoot));
        carrier.SetPosition(me.Position + new Vector3(0, 0, me.Position.Z > 0 ? 4 : -4), true);
        Run(0.8f);
        Assert.True(me.HasBall && Vector3.Distance(me.Position, carrier.Position) > 4, $"he lets him come: {match}");
    }

    /// <summary>The team-mate is behind the play, and the user already has the best player. But he asks for another one.</summary>
    [Fact]
    public void The_switch_key_leaves_even_the_best_placed_player_at_once()
    {
        Place(mine: 3, others: 60);
        mate.SetPosition(Vector3.UnitX * (22 * match.Mine.FieldSide.Attack()), true);
        Run(1);
        match.Press(Key.K);
        Assert.Equal(mate, match.Game.ControlledPlayer);
    }

    /// <summary>
    /// The user's player lies on the ground after a missed slide. A press then goes to a team-mate, or at least gets a visible answer if none is near
    /// enough.
    /// </summary>
    [Theory]
    [InlineData(Key.L, 12, true), InlineData(Key.J, 12, true), InlineData(Key.L, 60, false)]
    public void A_press_while_lying_after_a_slide_goes_to_the_next_player(Key key, float other, bool goesOn)
    {
        Place(mine: 25, others: 60);
        Run(0.5f);
        match.Press(Key.J);
        match.Until("he slides", () => me.Controller.IsSlideFull(), 0.3f);
        Run(0.3f); // misses everybody
        mate.SetPosition(Left * other, true);
        match.World.Input.SetKey(key, true);
        Run(0.05f);
        Assert.Equal(goesOn ? mate : me, match.Game.ControlledPlayer);
        Assert.True(match.Game.ControlledPlayer!.Controller.Indicators!.IsComing);
    }

    /// <summary>The player has won the ball with a slide and is still down: any key or direction must get a visible answer.</summary>
    [Theory, InlineData(Key.LeftShift), InlineData(Key.Left)]
    public void A_press_while_lying_with_the_ball_shows_too(Key key)
    {
        Place(mine: 25, others: 60);
        Run(0.5f);
        match.Press(Key.J);
        match.Until("he slides", () => me.Controller.IsSlideFull(), 0.3f);
        match.GiveBall(me);
        match.RunUntil(() => false, 0.4f);
        Assert.True(me is { HasBall: true, Controller: { IsOnTheGround: true, Indicators.IsComing: false } });
        match.World.Input.SetKey(key, true);
        match.RunUntil(() => false, 0.05f);
        Assert.True(me.Controller.Indicators!.IsComing);
    }

    /// <summary>
    /// It does so whatever the carrier is doing, and a slide goes for the ball if the user points nowhere, even if his player looks elsewhere.
    /// </summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_slide_wins_the_ball_that_it_touches(bool isAboutToKick)
    {
        Place(mine: 6, others: 60);
        carrier.Controller.LockMovement(true);
        Run(0.5f);
        me.Controller.LookAt(me.Position + Left);
        if (!isAboutToKick) match.GiveBall(carrier);
        match.World.Input.SetKey(Key.J, true);
        match.RunUntil(() => false, 0.05f, Kick);
        match.World.Input.SetKey(Key.J, false);
        Assert.True(match.RunUntil(() => !carrier.HasBall, 0.6f, Kick), $"{match}, he is at {me.Position:0.0}");

        void Kick() => carrier.Lock(isAboutToKick && carrier.HasBall);
    }

    /// <summary>Nobody aims a slide exactly, and the ball rolls on meanwhile.</summary>
    [Theory]
    [InlineData(0), InlineData(90), InlineData(180), InlineData(270)]
    public void A_slide_reaches_a_ball_that_rolls_past_a_step_away(float way)
    {
        const float aStep = 2, pace = 8; // units; a second
        Place(mine: 40, others: 60);
        carrier.GiveBall(null);
        carrier.SetPosition(Left * -40, true);
        match.Ball.SetPosition(me.Position + (Left * -aStep) with { Y = PitchMeasures.BallRadius }, true);
        match.Ball.Movement.Body.Velocity = Mathx.Direction(way) * pace;
        match.Press(Key.J);
        Assert.True(match.RunUntil(() => me.HasBall, 1), $"{match}, he is at {me.Position:0.0}, the ball at {match.Ball.Position:0.0}");
    }

    /// <summary>A slide that only begins once the player is up again no longer feels like an answer to the press.</summary>
    [Fact]
    public void A_press_on_the_ground_starts_no_slide_later()
    {
        Place(mine: 25, others: 60);
        Run(0.5f);
        match.Press(Key.J);
        match.Until("he slides", () => me.Controller.IsSlideFull(), 0.3f);
        match.Until("he has slid", () => !me.Controller.IsSlideFull(), 2);
        Assert.True(me.Controller.IsOnTheGround);
        match.Press(Key.J);
        match.RunUntil(() => false, 1.5f, () => Assert.False(me.Controller.IsSlideFull()));
    }

    /// <summary>Defenders don't back off from an attacker who only jogs at them.</summary>
    [Theory]
    [InlineData(0), InlineData(1.5f)]
    public void Running_straight_at_an_opponent_loses_the_ball(float aside)
    {
        Vector3 toTheirGoal = Vector3.UnitX * match.Mine.FieldSide.Attack();
        me.SetPosition(default, true);
        mate.SetPosition(toTheirGoal * -90, true);
        carrier.SetPosition(toTheirGoal * 25 + new Vector3(0, 0, aside), true);
        match.GiveBall(me);
        match.World.Input.SetKey(Vector3.Dot(Left, toTheirGoal) > 0 ? Key.Left : Key.Right, true);
        match.RunUntil(() => !me.HasBall, 5);
        Assert.False(me.HasBall);
        Assert.InRange(Vector3.Dot(me.Position, toTheirGoal), 0, 35);
    }

    /// <summary>Neither his back nor the shoves of whoever closes him down save a player who only stands there, and nobody slides past him.</summary>
    [Theory]
    [InlineData(0), InlineData(60), InlineData(120), InlineData(180), InlineData(240), InlineData(300)]
    public void A_player_who_stands_with_the_ball_is_soon_robbed(float side)
    {
        const float almostAFewSteps = 3.9f;
        mate.SetPosition(Left * 80, true);
        me.SetPosition(default, true);
        match.GiveBall(me);
        me.SetPosition(Left * almostAFewSteps, true);
        carrier.SetPosition(me.Position + Mathx.Direction(side) * 20, true);
        Assert.True(match.RunUntil(() => !me.HasBall, 3, () => Assert.False(carrier.Controller.IsSlideFull())), $"{match}, they are at {carrier.Position:0.0}");
    }

    /// <summary>His marker only runs after him. So another defender meets him, and doesn't just run back in front of him.</summary>
    [Theory]
    [InlineData(14), InlineData(-14)]
    public void Somebody_meets_a_carrier_who_has_left_his_marker_behind(float aside)
    {
        Vector3 toTheirGoal = Vector3.UnitX * match.Mine.FieldSide.Attack();
        SoccerPlayer back = match.Theirs.Players[2]!;
        mate.SetPosition(toTheirGoal * -90, true);
        match.GiveBall(carrier); // they have just lost the ball, and want it back at once
        me.SetPosition(default, true);
        carrier.SetPosition(toTheirGoal * -14, true);
        back.SetPosition(toTheirGoal * 30 + new Vector3(0, 0, aside), true);
        match.GiveBall(me);
        match.World.Input.SetKey(Vector3.Dot(Left, toTheirGoal) > 0 ? Key.Left : Key.Right, true);
        match.World.Input.SetKey(Key.J, true);
        float nearest = float.MaxValue;
        match.RunUntil(() => !me.HasBall, 3, () => nearest = MathF.Min(nearest, Nearest()));
        Assert.InRange(nearest, 0, 5);

        float Nearest() => match.Theirs.Players.Where(p => p != carrier).Min(p => Vector3.Distance(p!.Position, me.Position));
    }

    /// <summary>One key must be enough to win the ball, so the player doesn't just jog after a distant carrier.</summary>
    [Fact]
    public void Holding_tackle_far_from_the_ball_sprints()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        player.SetPosition(new Vector3(-30, 0, 0), true);
        carrier.SetPosition(new Vector3(10, 0, 0), true);
        carrier.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(0.8f);
        Assert.True(player.Controller.IsSprinting);
        pitch.World.Input.SetKey(Key.L, false);
        pitch.Run(0.1f);
        Assert.False(player.Controller.IsSprinting);
    }

    /// <summary>The carrier comes within reach in the very frame in which the chase ends by itself.</summary>
    [Fact]
    public void A_chase_may_end_with_a_tackle()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer hunter = pitch.ControlledPlayer!, prey = pitch.Away.Players[1]!;
        bool tackled = false;
        for (int wait = 20; wait < 40; wait++)
        {
            pitch.PlaceBall(Vector3.Zero);
            prey.SetPosition(Vector3.Zero, true);
            prey.GiveBall(pitch.Ball);
            Apart(6, frames: 30);
            hunter.TackleInPassing(prey);
            Apart(6, wait);
            hunter.SetFocusTarget(prey, false);
            hunter.FindsHisWay = true; // as with a finger on the carrier
            Apart(6, frames: 41);
            Apart(3.3f, frames: 1);
            tackled |= hunter.State == PlayerState.Tackling;
            pitch.Run(2);
        }
        Assert.True(tackled);

        void Apart(float metres, int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                hunter.SetPosition(prey.Position + prey.Object.Right * metres, true);
                pitch.World.Step(1 / 60f);
            }
        }
    }
}
