using System.Numerics;
using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>What players do when they have the ball.</summary>
public class AttackingTests
{
    /// <summary>The only opponent nearby blocks the winger's way from a little further infield.</summary>
    [Theory, InlineData(1), InlineData(-1)]
    public void Dribbling_round_a_defender_at_the_touch_line_stays_on_the_pitch(int side)
    {
        PlayedMatch match = new PlayedMatch(cpuVsCpu: true).KickOff();
        SoccerPlayer winger = match.Mine.Players[10]!, back = match.Theirs.Players[2]!;
        Vector3 goal = match.GoalLine(match.Theirs), ahead = goal.Normalized();
        SendAway(match, -goal * 0.8f);
        winger.SetPosition(-goal * 0.2f + new Vector3(0, 0, side * (PitchMeasures.HalfWidth - 7)), true);
        match.GiveBall(winger);
        float widest = 0;
        match.RunUntil(() => !winger.HasBall, 3, () =>
        {
            back.SetPosition(winger.Position + ahead * 10 - new Vector3(0, 0, side * 2), true);
            widest = MathF.Max(widest, winger.Position.Z * side);
        });
        Assert.InRange(widest, 0, PitchMeasures.HalfWidth - 2);
    }

    [Theory, InlineData(14), InlineData(20)]
    public void A_cross_is_headed_at_the_goal(float fromLine)
    {
        PlayedMatch match = new PlayedMatch(cpuVsCpu: true).KickOff();
        SoccerPlayer winger = match.Mine.Players[7]!, forward = match.Mine.Players[10]!;
        Vector3 goal = match.GoalLine(match.Theirs), ahead = goal.Normalized();
        SendAway(match, -goal * 0.8f);
        forward.SetPosition(goal - ahead * (fromLine + 8), true);
        winger.SetPosition(goal - ahead * 20 + new Vector3(0, 0, 45), true);
        match.GiveBall(winger);
        winger.GiveBall(null);
        forward.SetIsPasee();
        match.Ball.SetIsPassed(true);
        match.Ball.PlayTo(goal - ahead * fromLine, lifted: true);
        match.Until("he has it", () => forward.HasBall, 4);
        Assert.InRange(match.Ball.Position.Y, 2.4f, 5);
        match.Until("it goes on at once", () => !forward.HasBall, 0.6f);
        Vector3 way = match.Ball.Movement.Body.Velocity;
        float passes = match.Ball.Position.Z + way.Z * (Vector3.Dot(goal - match.Ball.Position, ahead) / Vector3.Dot(way, ahead));
        Assert.InRange(MathF.Abs(passes), 0, PitchMeasures.GoalHalfWidth + 4);
    }

    /// <summary>
    /// Matches live on near misses: a few from close range, many from far out, and hardly any so wide that nobody would call it a shot.
    /// </summary>
    [Theory, InlineData(18, 0.05f, 0.35f), InlineData(45, 0.15f, 0.5f)]
    public void Many_shots_just_miss(float distance, float fewest, float most)
    {
        const int shots = 300;
        PlayedMatch match = new PlayedMatch(cpuVsCpu: true).KickOff();
        var shooter = (AiTestPlayer)match.Mine.Players[10]!;
        Vector3 goal = match.GoalLine(match.Theirs), ahead = goal.Normalized();
        SendAway(match, -goal * 0.8f);
        shooter.SetPosition(goal - ahead * distance, true);
        match.Theirs.Players[3]!.SetPosition(shooter.Position - ahead * 5, true);
        match.GiveBall(shooter);
        List<float> misses = [];
        for (int i = 0; i < shots; i++)
        {
            shooter.Shots.ShootPastKeeper();
            Vector3 at = shooter.GoalAim!.Value.Point;
            float beside = MathF.Max(MathF.Abs(at.Z) - PitchMeasures.GoalHalfWidth, at.Y - PitchMeasures.GoalHeight);
            if (beside > 0) misses.Add(beside);
        }
        Assert.InRange(misses.Count, fewest * shots, most * shots);
        Assert.InRange(misses.Average(), 0, 3);
        Assert.InRange(misses.Max(), 0, 9);
    }

    /// <summary>Who brings his player close to the shooter himself has less to fear than who only holds the key, or stays away.</summary>
    [Fact]
    public void Shots_at_the_users_goal_are_weaker_if_he_has_steered_his_player_to_the_shooter()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        var shooter = (AiTestPlayer)match.Theirs.Players[10]!;
        SoccerPlayer me = match.Game.ControlledPlayer!;
        Vector3 goal = match.GoalLine(match.Mine), ahead = goal.Normalized();
        shooter.SetPosition(goal - ahead * 30, true);
        match.GiveBall(shooter);
        float steered = Hardest(near: 5), away = Hardest(near: 40);
        me.SetFocusTarget(shooter, indicators: false);
        Assert.True(steered < away && Hardest(near: 5) > steered, $"{steered}, {away}");

        float Hardest(float near)
        {
            me.SetPosition(shooter.Position + ahead * near, true);
            return Enumerable.Range(0, 100).Max(_ =>
            {
                shooter.Shots.ShootPastKeeper();
                return shooter.GoalAim!.Value.Speed;
            });
        }
    }

    /// <summary>The goalkeeper has come out and missed the ball.</summary>
    [Theory, InlineData(6, 0), InlineData(14, -8)]
    public void A_striker_shoots_at_an_open_goal_at_once(float distance, float aside)
    {
        PlayedMatch match = new PlayedMatch(cpuVsCpu: true).KickOff();
        SoccerPlayer striker = match.Mine.Players[10]!;
        Vector3 goal = match.GoalLine(match.Theirs), ahead = goal.Normalized();
        SendAway(match, -goal * 0.8f);
        match.Theirs.Brankar!.SetPosition(goal - ahead * 30 + new Vector3(0, 0, 12), true);
        striker.SetPosition(goal - ahead * distance + new Vector3(0, 0, aside), true);
        match.GiveBall(striker);
        match.Until("he shoots", () => !striker.HasBall, 0.5f);
        match.Until("it is in", () => MathF.Abs(match.Ball.Position.X) > PitchMeasures.HalfLength, 1);
        Assert.InRange(MathF.Abs(match.Ball.Position.Z), 0, PitchMeasures.GoalHalfWidth);
    }

    /// <summary>The stamina ring must tell the truth: with stamina left the user outruns the man behind him, without it he only jogs.</summary>
    [Fact]
    public void A_breakaway_lasts_as_long_as_the_stamina()
    {
        const float sprint = 14, jog = 11; // units a second
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Mine.Players[10]!;
        Vector3 goal = match.GoalLine(match.Theirs), ahead = goal.Normalized();
        SendAway(match, -goal * 0.8f);
        me.SetPosition(-goal * 0.3f, true);
        match.Theirs.Players[4]!.SetPosition(me.Position - ahead * 8, true);
        match.GiveBall(me);
        match.World.Input.SetKey(goal.X > 0 ? Key.D : Key.A, true);
        match.World.Input.SetKey(Key.J, true);
        match.Run(1);
        while (me.Controller.Stamina > 0.5f) Assert.InRange(Pace(), sprint, 25);
        Assert.InRange(Vector3.Distance(me.Position, goal), 0, PitchMeasures.HalfLength);
        match.Until("his breath is spent", () => me.Controller.Stamina <= 0.05f);
        Assert.InRange(Pace(), 5, jog);

        float Pace()
        {
            const float moment = 0.25f;
            Vector3 from = me.Position;
            match.Run(moment);
            Assert.True(me.HasBall, $"{match}");
            return Vector3.Distance(from, me.Position) / moment;
        }
    }

    private static void SendAway(PlayedMatch match, Vector3 to)
    {
        foreach (SoccerPlayer? man in match.Mine.Players.Skip(1).Concat(match.Theirs.Players.Skip(1)))
            man?.SetPosition(to with { Z = man.Position.Z }, true);
    }
}
