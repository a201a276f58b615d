/*
 * Puts a controlled player and a loose ball on the training pitch, holds keys as a user would, and
 * checks whether he has the ball within a time limit. The opponents are first moved far away, so
 * that only the distance, the direction and a rival placed on purpose decide. One test varies
 * where the ball lies, the other what happens right after a tackle.
 */
using System.Numerics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

/// <summary>A ball that lies there is for whoever steers at it.</summary>
public class FreeBallTests
{
    [Theory]
    [InlineData(12, 3.5f, true), InlineData(12, -3.5f, true), InlineData(-2, 2.5f, true)]
    [InlineData(12, 9, false), InlineData(-6, 1, false)]
    public void Who_runs_about_at_it_takes_it(float ahead, float aside, bool takesIt)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        foreach (SoccerPlayer? other in pitch.Away.Players) other!.SetPosition(new Vector3(90, 0, other.Position.Z), true);
        player.SetPosition(Vector3.Zero, true);
        // He stands at the origin, turned to the side the Right key leads to. So ahead counts
        // along X and negative values lie behind him, while aside counts along Z.
        player.SetAngle(90);
        pitch.PlaceBall(new Vector3(ahead, 0, aside));
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.World.Input.SetKey(Key.J, true);
        Assert.Equal(takesIt, pitch.RunUntil(() => player.HasBall, 2));
    }

    /// <summary>A second has to pass before he may win it back, but not if it lies at his feet and nobody comes for it.</summary>
    [Theory]
    [InlineData(4, false), InlineData(40, true)]
    public void Who_was_tackled_soon_has_a_ball_that_nobody_wants(float rivalAway, bool hasIt)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        foreach (SoccerPlayer? other in pitch.Away.Players) other!.SetPosition(new Vector3(90, 0, other.Position.Z), true);
        player.SetPosition(Vector3.Zero, true);
        player.GiveBall(pitch.Ball);
        pitch.Run(0.4f);
        // This order plays out a tackle: he is marked as tackled while he still has the ball, then
        // loses it, then staggers.
        player.SetIsTackled();
        player.GiveBall(null);
        player.Controller.Stagger(slide: false);
        // Only this rival returns from the far end, 4 or 40 units beside the player, to be near
        // the ball or too far away to want it.
        rival.SetPosition(player.Position + new Vector3(0, 0, rivalAway), true);
        pitch.PlaceBall(player.Position + new Vector3(1, 0, 0));
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.Run(0.3f);
        Assert.False(player.HasBall);
        // With the 0.3 s before, this ends 0.9 s after the tackle, within the second he normally
        // has to wait. He can only have the ball by the exception.
        Assert.Equal(hasIt, pitch.RunUntil(() => player.HasBall, 0.6f));
    }
}
