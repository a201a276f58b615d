/*
 * Checks how players take a ball that comes to them, by running the simulation and measuring where
 * men and ball end up. Four of the tests stage one scene: they place the players, hand over the
 * ball, let time pass and compare positions. The test of high balls instead plays out three seeded
 * computer-only matches, in which Watch counts receptions and adds them to the caller's totals.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>How computer players receive the ball.</summary>
public class ReceivingTests
{
    [Fact]
    public void High_balls_are_stopped_with_the_chest_and_not_with_the_back()
    {
        // Totals over all three matches, since a single one may have few high balls.
        int ahead = 0, behind = 0;
        foreach (ulong seed in (ReadOnlySpan<ulong>)[4, 5, 6]) Watch(new PlayedMatch(seed, cpuVsCpu: true), ref ahead, ref behind);
        Assert.True(ahead >= 5, $"{ahead} ahead, {behind} behind");
        // Integer division: with 14 ahead, at most 2 may be behind.
        Assert.InRange(behind, 0, ahead / 5);
    }

    /// <summary>A player who runs forward gets the ball in his run, and doesn't turn back for one that stops half-way.</summary>
    [Theory]
    [InlineData(15), InlineData(25), InlineData(40)]
    public void A_pass_is_received_on_the_run(float away)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        // Used as a sign: multiplied by it, positions and distances grow towards the opponents'
        // goal, whichever side the team plays on.
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(-85 * ahead);
        match.Mine.Players.Skip(1).Where(m => m != passer && m != mate).LineUpAt(-70 * ahead);
        passer.SetPosition(new Vector3(-30 * ahead, 0, 0), true);
        mate.SetPosition(new Vector3((away - 30) * ahead, 0, 6), true);
        match.GiveBall(passer);
        mate.MovePlayerTo(new Vector3(60 * ahead, 0, 6), allowSprint: false);
        match.Run(0.5f);
        // Taken when he is already running, so it measures only what he does after the pass.
        float from = mate.Position.X;
        // The target lies ahead of him by 30% of the starting gap: 7.5 units for a gap of 25.
        passer.PassBall(mate, true, mate.Position + new Vector3(away * 0.3f * ahead, 0, 0));
        match.Until("he gets it", () => mate.HasBall, 3);
        Assert.True((mate.Position.X - from) * ahead > -4, $"he came back from {from} to {mate.Position.X}");
    }

    /// <summary>Nobody wants the ball behind both of them. He stops, and gets it about where the passer saw him.</summary>
    [Theory]
    [InlineData(15), InlineData(25)]
    public void A_player_who_jogs_back_gets_the_ball_where_he_was(float away)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer passer = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        // Otherwise the team's AI could give him orders that compete with the jog below.
        match.Mine.TeamAI!.Enabled = false;
        match.Theirs.Players.Skip(1).LineUpAt(-85 * ahead);
        match.Mine.Players.Skip(1).Where(m => m != passer && m != mate).LineUpAt(-70 * ahead);
        passer.SetPosition(new Vector3(0, 0, 0), true);
        mate.SetPosition(new Vector3((away + 8) * ahead, 0, 10), true);
        mate.SetAngle(-90 * ahead);
        match.GiveBall(passer);
        // He starts 8 units beyond the mark and is sent back anew in each frame until he crosses
        // it. For 15, he jogs from 23 to below 15, and then the pass is pressed.
        match.RunUntil(() => mate.Position.X * ahead < away, 3, () => mate.Controller.MovePlayerTo(new Vector3(-60 * ahead, 0, 10), false, false));
        match.World.Input.SetKey(ahead > 0 ? Key.D : Key.A, true);
        match.Press(Key.K);
        match.Until("he gets it", () => mate.HasBall, 3);
        // For 15 this allows 11 to 23, so at most back to where he started.
        Assert.InRange(match.Ball.Position.X * ahead, away - 4, away + 8);
    }

    /// <summary>Even an invisible bounce must not send him to the wrong place.</summary>
    [Theory]
    [InlineData(15), InlineData(25), InlineData(40)]
    public void Players_predict_where_a_pass_rolls(float far)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Players.Concat(pitch.Away.Players).LineUpAt(-80);
        pitch.PlaceBall(new Vector3(0, 0, 30));
        pitch.Ball.PlayTo(new Vector3(far, 0, 30), lifted: false);
        pitch.Run(0.05f);
        (Vector3 at, float after) = pitch.Ball.Movement.Meet(new Vector3(far, 0, 30), pace: 0);
        // Runs for exactly the predicted time, so the ball should now be at the predicted place.
        pitch.Run(after);
        Assert.InRange(pitch.Ball.Position.X - at.X, -3, 3);
        // The ball must still be rolling, or a prediction of where it stops would pass too.
        Assert.InRange(pitch.Ball.Speed, 8, 30);
    }

    /// <summary>The user has had no time to steer him yet. He steps away and turns his back to the opponent.</summary>
    [Theory]
    [InlineData(0), InlineData(90), InlineData(200)]
    public void A_receiver_next_to_an_opponent_shields_the_ball(float side)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, passer = pitch.Home.Players[2]!, rival = pitch.Away.Players[1]!;
        player.SetPosition(Vector3.Zero, true);
        // The opponent starts 4 units away, so the 4.8 below shows that the receiver has gained
        // distance.
        rival.SetPosition(Vector3.Transform(new Vector3(4, 0, 0), Mathx.Turn(side)), true);
        passer.GiveBall(pitch.Ball);
        pitch.Run(0.1f);
        passer.GiveBall(null);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.6f);
        Vector3 way = (player.Position - rival.Position).Flat();
        // The vector points from the opponent to the player. A positive product means that the
        // ball is on the far side of him.
        Assert.True(way.Length() > 4.8f && Vector3.Dot(pitch.Ball.Position - player.Position, way) > 0, $"he is {way} from him");
    }

    private static void Watch(PlayedMatch match, ref int ahead, ref int behind)
    {
        match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
        Vector3 before = default;
        bool wasFree = false;
        // Local counters, because a lambda or local function can't capture ref parameters.
        int well = 0, badly = 0;
        match.PlayOut(Look);
        (ahead, behind) = (ahead + well, behind + badly);

        void Look()
        {
            // A reception is a ball that was free at the last look and has an owner now. Its
            // height and direction come from that last look, before he took control of it. A ball
            // straight from the side, at 90 degrees, still counts as well received.
            if (wasFree && match.Game.IsPlaying && before.Y > 1.4f && match.Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man)
                _ = Mathx.Angle(man.Object.Forward, (before - man.Position).Flat()) > 110 ? badly++ : well++;
            (wasFree, before) = (!match.Ball.HasOwner, match.Ball.Position);
        }
    }
}
