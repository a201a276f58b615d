/*
 * Checks how SolidBodies lets a ball bounce off players or lets it pass. The constructor adds it
 * to a fresh TrainingPitch with both teams, and the tests then place Man, the away player the ball
 * is played at, beside or in its path. PreviousOwner tells whose kick it was, so it is set before
 * the ball is shot. Results are read from WasReflected, from who has the ball and from how far it
 * got.
 */
using System.Numerics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

public class SolidBodiesTests
{
    private readonly TrainingPitch pitch = TrainingPitch.Create(1);
    private SoccerPlayer Man => pitch.Away.Players[3]!;

    public SolidBodiesTests() => pitch.Home.Object.Add(new SolidBodies { Game = pitch, Teams = [pitch.Home, pitch.Away] });

    [Theory]
    [InlineData(0.5f, 0, true), InlineData(2, 0.4f, true), InlineData(3, 0, true), InlineData(5, 0, false), InlineData(1, 3, false)]
    public void A_ball_bounces_off_a_player_who_cannot_take_it(float high, float aside, bool meets)
    {
        Shoot(new Vector3(10, high, aside));
        float farthest = 0;
        pitch.Run(0.4f, () => farthest = MathF.Max(farthest, pitch.Ball.Position.X));
        Assert.Equal(meets, pitch.Ball.WasReflected);
        // He stands at x = 10, so a ball that stays short of 11 was stopped by him and one beyond
        // that went past.
        Assert.Equal(meets, farthest < 11);
        Assert.False(Man.HasBall);
    }

    /// <summary>He could take a slower ball, but this one is past him before he can. A ball struck right in front of him hits him too.</summary>
    [Theory]
    [InlineData(9, 1.5f, 0.5f, false, true), InlineData(9, 2.2f, 0.5f, false, false), InlineData(9, 1.5f, 3, false, false)]
    [InlineData(9, 1.5f, 0.5f, true, false)]
    [InlineData(3, 1.5f, 0.5f, false, true), InlineData(3, 2.2f, 0.5f, false, false), InlineData(3, 0.3f, 0.5f, false, true)]
    public void An_opponents_kick_close_past_a_player_hits_his_leg(float far, float aside, float high, bool isMates, bool meets)
    {
        Man.SetPosition(new Vector3(far, 0, aside), true);
        pitch.Ball.LieAt(new Vector3(0, high, 0));
        pitch.Ball.PreviousOwner = (isMates ? pitch.Away : pitch.Home).Players[2]!;
        // The ball flies along the x axis and passes him at the distance given by aside: a leg
        // reaches 1.5 units but not 2.2.
        pitch.Ball.ShootThrough(new Vector3(far, high, 0), 50, 1);
        pitch.Run(0.3f);
        // Either outcome means that he met the ball, whether it bounced off him or he kept it.
        Assert.Equal(meets, pitch.Ball.WasReflected || Man.HasBall);
    }

    /// <summary>
    /// An opponent stands a step in front of the kicker, or already has a leg out. Even then the ball must not end at the kicker's own feet.
    /// </summary>
    [Theory]
    [InlineData(Key.K, 0.35f, 30), InlineData(Key.K, 0.35f, -30)]
    [InlineData(Key.L, 0.06f, 30), InlineData(Key.L, 0.35f, 0), InlineData(Key.L, 0.35f, -30)]
    [InlineData(Key.K, 0.1f, 0, true), InlineData(Key.K, 0.1f, 30, true), InlineData(Key.L, 0.1f, 0, true), InlineData(Key.L, 0.1f, -30, true)]
    public void A_kick_right_before_an_opponent_leaves_the_kicker(Key kick, float held, int aside, bool tackles = false)
    {
        SoccerPlayer me = pitch.ControlledPlayer!;
        me.SetPosition(new Vector3(60, 0, 0), true);
        me.SetAngle(90);
        // A mate 18 units ahead, slightly aside, gives the kick somebody to go to.
        pitch.Home.Players[2]!.SetPosition(new Vector3(78, 0, 2), true);
        me.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        pitch.World.Input.SetKey(kick, true);
        pitch.Run(held, Glue);
        pitch.World.Input.SetKey(kick, false);
        if (tackles)
        {
            Man.SetTackleTarget(me);
            Man.TacklePlayer(slide: false);
        }
        Assert.True(pitch.RunUntil(() => !me.HasBall, 0.5f, Glue));
        // Glue no longer runs here, so the opponent is free to move while the ball has to get more
        // than 8 units from the kicker.
        Assert.True(pitch.RunUntil(() => Vector3.Distance(pitch.Ball.Position, me.Position) > 8, 1), $"it lies at {pitch.Ball.Position}");

        // Keeps the opponent 2.2 units from the kicker, turned by aside degrees from where he
        // faces, however he moves meanwhile.
        void Glue() => Man.SetPosition(me.Position + Vector3.Transform(me.Object.Forward, Mathx.Turn(aside)) * 2.2f, true);
    }

    /// <summary>A hard shot into somebody a step away must bounce off him, and not stop between the two for the shooter to pick up.</summary>
    [Theory]
    [InlineData(2.2f), InlineData(3), InlineData(4.5f)]
    public void A_blocked_shot_never_lies_at_the_shooters_foot(float away)
    {
        SoccerPlayer me = pitch.ControlledPlayer!;
        for (int aside = -40; aside <= 40; aside += 5)
        {
            // One pitch serves all 17 angles from -40 to 40 degrees, so both men and the ball must
            // be put back before each shot.
            me.SetPosition(new Vector3(60, 0, 0), true);
            me.SetAngle(90);
            Man.SetPosition(me.Position + Vector3.Transform(me.Object.Forward, Mathx.Turn(aside)) * away, true);
            Man.Controller.ToggleDefaultCollider(false);
            me.GiveBall(pitch.Ball);
            pitch.Run(0.2f);
            me.ShootAtGoal(new Vector3(99, 1, 0), 55, 1);
            Assert.True(pitch.RunUntil(() => !me.HasBall, 0.5f));
            pitch.Run(0.4f);
            Assert.True(Vector3.Distance(pitch.Ball.Position, me.Position) > 5, $"{aside}°: it lies at {pitch.Ball.Position}");
        }
    }

    [Theory]
    [InlineData(false, true), InlineData(true, false)]
    public void A_mate_takes_a_pass_and_lets_a_shot_go_on_into_the_goal(bool isPassed, bool scores)
    {
        float attack = pitch.Away.FieldSide.Attack();
        // Distances are multiplied by the direction of attack, so the test holds whichever goal
        // his team plays towards. The ball starts at 78, he stands at 85, and only a ball that
        // gets beyond 92 has gone on past him.
        Man.SetPosition(new Vector3(85 * attack, 0, 0), true);
        pitch.Ball.LieAt(new Vector3(78 * attack, 0.25f, 0));
        pitch.Ball.PreviousOwner = pitch.Away.Players[2]!;
        pitch.Ball.SetIsPassed(isPassed);
        pitch.Ball.ShootThrough(new Vector3(95 * attack, 0.4f, 0), 35, 1);
        float farthest = 0;
        pitch.Run(0.6f, () => farthest = MathF.Max(farthest, pitch.Ball.Position.X * attack));
        Assert.Equal(scores, farthest > 92);
    }

    [Fact]
    public void A_kicker_does_not_hit_himself()
    {
        // The ball starts at x = 0 and must cross his body at 0.8. Only his being the previous
        // owner keeps it from bouncing.
        Man.SetPosition(new Vector3(0.8f, 0, 0), true);
        Shoot(new Vector3(20, 1, 0), kicker: Man);
        pitch.Run(0.3f);
        Assert.False(pitch.Ball.WasReflected);
    }

    private void Shoot(Vector3 through, SoccerPlayer? kicker = null)
    {
        // A kicker has already been placed by his test, so only a man who is shot at is put at x =
        // 10.
        if (kicker == null) Man.SetPosition(new Vector3(10, 0, 0), true);
        Man.Controller.ToggleDefaultCollider(false);
        pitch.Ball.LieAt(new Vector3(0, 0.25f, 0));
        pitch.Ball.PreviousOwner = kicker ?? pitch.Home.Players[2]!;
        pitch.Ball.ShootThrough(through, 50, 1);
    }
}
