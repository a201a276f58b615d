/*
 * Sets up single situations in a running match and checks that players and referee act sensibly:
 * when a half ends, how teams stand, and where men may run. Most tests kick off, place men and
 * ball by hand, hold keys, and then run until something happens or time is up. Places are mostly
 * fractions of the vector to a goal line, so they suit either side: below 1 lies on the pitch,
 * above 1 behind the goal. The last test instead watches whole matches between computer teams and
 * judges averages.
 */
using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

/// <summary>Common sense of footballers and referees.</summary>
public class GoodSenseTests
{
    /// <summary>
    /// Distance from the centre to a goal line, in units of the world.
    /// </summary>
    private const float Line = PitchMeasures.HalfLength;

    [Theory]
    [InlineData(75, false)]
    [InlineData(60, true)]
    [InlineData(20, true)]
    public void When_time_is_up_only_attacks_near_the_goal_continue(float fromGoal, bool goesOn)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer forward = match.Mine.Players[10]!;
        // The factor turns a distance from the goal into a place on the way from the centre: 0
        // would be on the goal line, and a distance of Line the centre spot.
        Vector3 spot = match.GoalLine(match.Theirs) * ((Line - fromGoal) / Line);
        foreach (SoccerPlayer? man in match.Theirs.Players.Skip(1)) man?.SetPosition(-spot with { Z = man.Position.Z }, true); // nobody wins it back
        match.World.Input.SetKey(Key.Up, true); // a player who doesn't move isn't attacking
        match.RunOut(Attack);
        // RunUntil tells whether the whistle came within 4 s, so the attack goes on if it did not.
        // Attack has to run here too, or the forward could lose the ball and end it.
        Assert.Equal(goesOn, !match.World.RunUntil(() => !match.Game.IsPlaying, 4, Attack));

        void Attack()
        {
            forward.SetPosition(spot, true);
            match.GiveBall(forward); // again and again, so that nobody can tackle him
        }
    }

    /// <summary>The screen announces the last attack. A pass back doesn't end it, only losing the ball does.</summary>
    [Fact]
    public void The_last_attack_is_played_until_it_is_lost()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer forward = match.Mine.Players[10]!, back = match.Theirs.Players[2]!;
        match.World.Input.SetKey(Key.Up, true);
        match.RunOut(() => Has(forward, fromGoal: 40));
        Play(forward, 40, 0.5f);
        Assert.Contains("Last attack", match.World.Words());
        // Far from the goal, an attack would not be continued when time is up. One that has
        // already been announced must survive this.
        Play(forward, 85, 2);
        Assert.True(match.Game.IsPlaying);
        // The opponent may have the ball for 0.3 s without ending the half, but not for 0.8 s in
        // all.
        Play(back, 40, 0.3f);
        Assert.True(match.Game.IsPlaying); // he may still lose it again
        Play(back, 40, 0.5f);
        Assert.False(match.Game.IsPlaying);

        // The condition is never true, so the full time passes, and the places are set anew in
        // each frame.
        void Play(SoccerPlayer who, float fromGoal, float seconds) => match.World.RunUntil(() => false, seconds, () => Has(who, fromGoal));

        void Has(SoccerPlayer who, float fromGoal)
        {
            // After the whistle nobody may be given the ball any more, or the setup would disturb
            // what is being checked.
            if (!match.Game.IsPlaying) return;
            // This has to come before the next line: the back is one of these men himself, and
            // would otherwise be moved from his place to the middle.
            foreach (SoccerPlayer? man in match.Theirs.Players.Skip(1)) man?.SetPosition(new Vector3(0, 0, man.Position.Z), true);
            who.SetPosition(match.GoalLine(match.Theirs) * ((Line - fromGoal) / Line), true);
            // Only if he lacks it, so that his possession counts as one and doesn't begin anew in
            // each frame.
            if (!who.HasBall) match.GiveBall(who);
        }
    }

    [Fact]
    public void A_shot_being_charged_when_time_is_up_is_still_played()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer forward = match.Mine.Players[10]!;
        // 75 from the goal is too far for an attack to continue after time, as the first test
        // shows. Only the shot can keep the match going.
        Vector3 spot = match.GoalLine(match.Theirs) * ((Line - 75) / Line);
        match.World.Input.SetKey(Key.Up, true);
        match.RunOut(() =>
        {
            // Nobody tackles him.
            foreach (SoccerPlayer? man in match.Theirs.Players.Skip(1)) man?.SetPosition(-spot with { Z = man.Position.Z }, true);
            forward.SetPosition(spot, true);
            if (!forward.HasBall) match.GiveBall(forward);
            // The key goes down only in the last seconds, so that the shot is still being charged
            // when time runs out.
            if (match.Game.Clock is { GameMinutes: 46, GameSeconds: > 45 }) match.World.Input.SetKey(Key.L, true);
        });
        match.Run(0.1f); // without the shot, the match would end now
        Assert.True(match.Game.IsPlaying);
        // Letting go of the key releases the shot, and the ball must then leave its owner while
        // the match is still on.
        match.World.Input.SetKey(Key.L, false);
        match.Until("the shot", () => !match.Ball.HasOwner, 1);
        Assert.True(match.Game.IsPlaying);
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void A_team_that_takes_a_corner_is_ready_for_a_counter_attack(ulong seed)
    {
        PlayedMatch match = new PlayedMatch(seed: seed).KickOff();
        // The user's team puts the ball over its own goal line, 30 units beside the middle, which
        // gives the opponents a corner.
        match.KickOut(match.Mine, match.GoalLine(match.Mine) with { Z = 30 });
        // The owner being locked means that the taker stands ready, not just that a corner was
        // given.
        match.Until("their corner", () => match.Game.State == GameState.Corner && match.Ball.Owner is SoccerPlayer { IsLocked: true });
        match.Until("the corner is kicked", () => match.Game.State == GameState.Match, 8);
        match.Run(1.5f);
        float goal = match.GoalLine(match.Theirs).X;
        float counter = match.Mine.Players.Skip(1).Min(p => MathF.Abs(p!.Position.X - goal));
        // counter is how near the user's foremost man is to their goal. Opponents nearer than that
        // are behind him and can stop a counter-attack. If he is 60 away and they are at 40, 55
        // and 70, two count, which is just enough.
        Assert.InRange(match.Theirs.Players.Skip(1).Count(p => MathF.Abs(p!.Position.X - goal) < counter), 2, 4);
    }

    [Fact]
    public void A_corner_after_time_is_up_is_taken_before_the_whistle()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        Game game = match.Game;
        match.World.Input.SetKey(Key.W, true); // he who only stands there with the ball attacks no longer
        // With the forward held at four fifths of the way to the goal, the attack is near enough
        // to continue after time, so the half is still running when the ball goes out.
        match.RunOut(() =>
        {
            if (match.Ball.Owner != match.Mine.Players[10]) match.GiveBall(match.Mine.Players[10]!);
            match.Mine.Players[10]!.SetPosition(match.GoalLine(match.Theirs) * 0.8f, true);
        });
        match.World.Input.SetKey(Key.W, false);
        // The opponents touch it last behind their own line, so the corner is the user's.
        match.KickOut(match.Theirs, match.GoalLine(match.Theirs) with { Z = 30 });
        match.Until("the corner", () => game.State == GameState.Corner && match.MyTurn);
        match.Press(Key.L, 0.3f);
        match.Until("it is kicked", () => game.State == GameState.Match && !match.Ball.HasOwner);
        // The corner has been played, and losing the ball ends the attack. Without this the half
        // could go on.
        match.GiveBall(match.Theirs.Players[2]!);
        match.Until("half-time", () => !game.Screens.Result.IsHidden);
    }

    [Fact]
    public void Nobody_stays_in_a_net_behind_the_goalkeeper()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!, mate = match.Mine.Players[2]!, forward = match.Theirs.Players[10]!;
        Vector3 goal = match.GoalLine(match.Mine);
        keeper.SetPosition(goal * 0.97f, true);
        match.GiveBall(keeper, toHands: true);
        // The goalkeeper stands just before the line, at 0.97, and these two just behind it, at
        // 1.03, on either side of him.
        mate.SetPosition(goal * 1.03f + new Vector3(0, 0, 2), true);
        forward.SetPosition(goal * 1.03f - new Vector3(0, 0, 3), true);
        // The user controls the mate but presses nothing, and the computer moves the forward. Both
        // must find their way out.
        match.Game.SwitchControlledPlayer(mate, ignoreTimer: true, force: true);
        match.Until("they come out", () => MathF.Abs(mate.Position.X) < Line && MathF.Abs(forward.Position.X) < Line, 3);
    }

    /// <summary>The ball flies over the bar, and the user holds tackle.</summary>
    [Fact]
    public void Nobody_runs_into_the_net_after_a_ball_that_lands_there()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer back = match.Mine.Players[2]!, forward = match.Theirs.Players[10]!;
        Vector3 goal = match.GoalLine(match.Mine);
        // Whoever has the ball from the kick-off lets go of it, and it stops, before the men are
        // placed. There may be no owner at that moment.
        match.Ball.Owner?.GiveBall(null);
        match.Ball.Stop();
        back.SetPosition(goal * 0.97f + new Vector3(0, 0, 16), true);
        forward.SetPosition(goal * 0.5f, true);
        match.Game.SwitchControlledPlayer(back, ignoreTimer: true, force: true);
        match.GiveBall(forward);
        match.World.Input.SetKey(Key.L, true);
        forward.GiveBall(null);
        // The target lies behind the goal line, at 1.08 of the way, and the back is then sent
        // straight to it. Only a limit on where he may run can stop him.
        match.Ball.PassTo(goal * 1.08f + new Vector3(0, 0, 16), 1, isThrow: false, updateMarker: true, updateStats: false);
        back.RunToBall(match.Ball.Target, allowSprint: true);
        float farthest = 0;
        // The farthest point of the whole run counts, because he might be back on the pitch when
        // it ends.
        match.RunUntil(() => !match.Game.IsPlaying, 3, () => farthest = MathF.Max(farthest, MathF.Abs(back.Position.X)));
        Assert.InRange(farthest, 0, Line + 1);
    }

    [Fact]
    public void Nobody_carries_the_ball_over_his_own_goal_line()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer back = match.Mine.Players[1]!;
        Vector3 goal = match.GoalLine(match.Mine);
        back.SetPosition(goal * 0.85f + new Vector3(0, 0, 40), true);
        match.GiveBall(back);
        // The key depends on the side his goal is on. Held for 2 s, it would lead him over the
        // line, and the ball would be out.
        match.Press(goal.X < 0 ? Key.Left : Key.Right, 2);
        Assert.True(match.Game is { State: GameState.Match, IsPlaying: true }, $"{match}");
    }

    /// <summary>The ball slows down on wet grass, and a forward walks up to it.</summary>
    [Theory]
    [InlineData(3, 8), InlineData(-4, 5), InlineData(-4, 8)]
    public void A_goalkeeper_fetches_a_shot_that_stops_in_front_of_him(float aside, float lies)
    {
        const float from = 22;
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!, forward = match.Theirs.Players[10]!;
        // All others go to the centre line, so that only the goalkeeper and the forward can reach
        // the ball.
        foreach (SoccerPlayer? man in match.Mine.Players.Concat(match.Theirs.Players))
            if (man != null && man != keeper) man.SetPosition(man.Position with { X = 0 }, true);
        // Z is set back to 0, because BeforeGoal shifts places aside to where the ball runs. So he
        // has 3 or 4 units to go sideways.
        keeper.SetPosition(BeforeGoal(3) with { Z = 0 }, true);
        match.GiveBall(forward);
        forward.GiveBall(null);
        // The ball starts 22 units from the goal line and the forward 3 behind it, so he can
        // follow it.
        forward.SetPosition(BeforeGoal(from + 3), true);
        match.Ball.Position = BeforeGoal(from);
        match.Ball.PassTo(BeforeGoal(lies), 0.2f, isThrow: false, updateMarker: false, updateStats: false);
        match.Until("somebody has it", () => match.Ball.HasOwner, 3);
        Assert.Equal(keeper, match.Ball.Owner);

        Vector3 BeforeGoal(float by) => match.GoalLine(match.Mine) * ((Line - by) / Line) + new Vector3(0, 0, aside);
    }

    [Theory]
    [InlineData(80, 0.6f, 2), InlineData(80, 0.65f, 2), InlineData(120, 0.65f, 6), InlineData(120, 0.7f, 2)]
    public void A_goalkeeper_catches_balls_that_bounce_from_far_away(float from, float power, float aside)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!, forward = match.Theirs.Players[10]!;
        Vector3 goal = match.GoalLine(match.Mine), spot = goal * ((Line - from) / Line);
        // Everybody else waits in the other half, 40 units to one side or the other, out of the
        // way of the shot.
        foreach (SoccerPlayer? man in match.Mine.Players.Concat(match.Theirs.Players))
            if (man != null && man != keeper) man.SetPosition(new Vector3(-goal.X / 2, 0, man.Position.Z < 0 ? -40 : 40), true);
        match.GiveBall(forward);
        forward.SetPosition(spot, true);
        match.Run(0.5f);
        // The goalkeeper may have moved in the half second before, so he is put back before the
        // shot.
        keeper.ResetPosition();
        forward.GiveBall(null);
        match.Ball.Position = spot with { Y = Core.BallZeroY };
        match.Ball.ShootTo(goal with { Z = aside }, power);
        // A goal or a ball that goes out also ends the wait. The next line then fails, because the
        // goalkeeper doesn't own it.
        match.Until("it is there", () => match.Ball.HasOwner || !match.Game.IsPlaying, 5);
        Assert.Equal(keeper, match.Ball.Owner);
    }

    [Fact]
    public void Nobody_runs_into_the_photographers_while_they_play()
    {
        const float photographers = 4.5f; // units behind the goal line, where the lenses start
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer back = match.Mine.Players[1]!;
        Vector3 goal = match.GoalLine(match.Mine);
        // With the ball in the hands of the goalkeeper at the other end, play goes on while the
        // back runs.
        match.GiveBall(match.Theirs.Brankar!);
        back.SetPosition(goal * 0.9f + new Vector3(0, 0, 30), true);
        float farthest = 0;
        match.World.Input.SetKey(goal.X < 0 ? Key.Left : Key.Right, true);
        match.World.RunUntil(() => false, 2.5f, () =>
        {
            // Done in each frame, since the game may hand control to another player, and the held
            // key would then move the wrong man.
            match.Game.SwitchControlledPlayer(back, ignoreTimer: true, force: true);
            farthest = MathF.Max(farthest, MathF.Abs(back.Position.X) - Line);
        });
        Assert.InRange(farthest, 0, photographers);
    }

    /// <summary>If the lines drift apart, opponents have space, and half the picture is empty.</summary>
    [Fact]
    public void Defending_teams_keep_their_lines_together()
    {
        // Despite its name, the factor turns metres into units when multiplied, and units into
        // metres when divided by, as in the messages below.
        const float gap = 18 * Core.PixelsToMeters, longest = 40 * Core.PixelsToMeters;
        int frames = 0, torn = 0;
        float deep = 0;
        // Five matches with different seeds, so that a single odd match doesn't decide.
        for (ulong seed = 1; seed <= 5; seed++)
        {
            var match = new PlayedMatch(seed, cpuVsCpu: true);
            match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
            match.PlayOut(() =>
            {
                if (match.Game.State != GameState.Match) return; // in a shoot-out they wait in the middle
                // Only frames in which an outfield player has the ball count. With a loose ball or
                // one held by a goalkeeper, no team is clearly defending.
                if (match.Ball.Owner is not { Type: FieldObjectType.FieldPlayer, ParentTeam: { } theirs }) return;
                Team team = match.Game.OtherTeam(theirs)!;
                // Two forwards wait ahead for a counter-attack.
                float[] men = [.. team.Players.Skip(1).Select(man => man!.Position.X * team.FieldSide.Attack()).Order().SkipLast(2)];
                frames++;
                // The men are sorted along their direction of attack, so the first is the rearmost
                // and the last the foremost of those left. The difference is the depth of the
                // team.
                deep += men[^1] - men[0];
                // The widest gap between neighbours counts. Men at 10, 25 and 50 m have gaps of 15
                // and 25 m, and 25 is more than the 18 allowed.
                if (men.Zip(men.Skip(1), (one, next) => next - one).Max() > gap) torn++;
            });
        }
        // Too few frames would make the averages below mean nothing, and none at all would make
        // the depth a division by zero.
        Assert.True(frames > 5000, $"{frames} frames");
        Assert.True(deep / frames < longest, $"{deep / frames / Core.PixelsToMeters:0} m deep");
        // Lines may tear for a while, as in a quick change of possession: of 10000 frames, fewer
        // than 3500.
        Assert.True(torn < frames * 0.35f, $"torn in {torn} of {frames} frames");
    }
}
