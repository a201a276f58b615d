/*
 * Tries the following camera in a small world that holds only a ball and an eye, without a match.
 * The constructor builds them and steps once before it listens to CameraChanged, so the list of
 * changes starts empty. The tests then switch modes, move the ball or step the world, and look at
 * the recorded modes or at where the camera is. The last test uses the same world for the shadow
 * of the aiming arrow.
 */
using System.Numerics;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>
/// CameraChanged is static and outlives a test. Without Dispose, it would hold on to the instance
/// of each finished test and go on calling its Note.
/// </summary>
public sealed class FollowCameraTests : IDisposable
{
    private readonly World world = new();
    private readonly CameraFollowTarget follow;
    private readonly Ball ball;
    private readonly List<int> changes = [];

    public FollowCameraTests()
    {
        ball = PitchBuilder.BuildBall(world);
        SceneObject eye = world.Create("eye");
        eye.Add(new Camera());
        follow = eye.Add(new CameraFollowTarget());
        world.Step(0.016f);
        CameraFollowTarget.CameraChanged += Note;
    }

    public void Dispose() => CameraFollowTarget.CameraChanged -= Note;
    private void Note(CameraMode mode, int index) => changes.Add(index);

    [Fact]
    public void Unknown_camera_modes_change_nothing()
    {
        follow.SwitchCameraMode(99);
        follow.SwitchCameraMode(-1);
        Assert.Empty(changes);

        follow.ForceChangeCamera();
        follow.SwitchCameraMode(Core.CameraModeDefault);
        follow.IsFirstHalf = () => false;
        follow.ForceChangeCamera();
        follow.ForceChangeCamera();
        follow.Setup(Core.CameraModeDefault);
        // The two unknown modes leave no entry, and the calls after them leave exactly these, in
        // this order. 25 can be expected because IsFirstHalf says no from the middle of the test
        // on.
        Assert.Equal([24, 24, Core.CameraModeDefault, 25, Core.CameraModeDefault], changes);
    }

    [Fact]
    public void A_frozen_camera_stays_until_the_next_mode()
    {
        Vector3 before = follow.Transform.Position;
        follow.Freeze();
        // Far enough away that a camera which still followed would visibly move, both in the
        // forced update and in the normal step.
        ball.Position = new Vector3(40, 0.25f, 10);
        follow.ForceUpdate();
        world.Step(0.016f);
        Assert.Equal(before, follow.Transform.Position);
        follow.SwitchCameraMode(Core.CameraModeDefault);
        // No step lies between, so the switch itself must end the freeze and bring the camera to
        // the ball at X 40.
        Assert.True(follow.Transform.Position.X > 20);
    }

    [Fact]
    public void Only_relative_modes_can_be_moved_and_they_keep_their_height()
    {
        follow.SetPositionAndRotation(new Vector3(1, 2, 3), 90);
        Assert.NotEqual(1, follow.Transform.Position.X);
        follow.SwitchCameraMode(Core.CameraModeFreeKick);
        follow.SetPositionAndRotation(new Vector3(1, 2, 3), 90);
        // X and Z are taken over, but the height comes from the mode and not from the 2 that was
        // passed.
        Assert.Equal(new Vector3(1, follow.CurrentMode.DistanceOffset.Y, 3), follow.Transform.Position);
        Assert.Equal(90, follow.Transform.Yaw, 0.01f);
    }

    [Fact]
    public void A_camera_flight_reports_its_end_once()
    {
        var ended = new List<int>();
        follow.FlightFinished += ended.Add;
        follow.SwitchCameraMode(Core.CameraModeMatchKickoff);
        // 400 steps are 6.4 s. They go on after the flight has ended, so a second report would
        // make the list too long.
        for (int i = 0; i < 400; i++) world.Step(0.016f);
        Assert.Equal([Core.CameraModeMatchKickoff], ended);
    }

    [Theory]
    [InlineData(5, 2f)]   // low: short shadow
    [InlineData(40, 3f)]  // steep: long shadow
    [InlineData(-10, 2f)] // below the limit: the shadow gets no shorter
    public void The_shadow_of_the_aiming_arrow_shows_its_elevation(float elevation, float length)
    {
        PenaltyArrow arrow = world.Create<PenaltyArrow>("arrow");
        arrow.Aim(10, elevation);
        // The length is the Y scale of the shadow's first child. Single fails if the arrow has no
        // shadow or more than one.
        SceneObject shadow = arrow.Object.Children.Single(c => c.Name == "shadow").Children[0];
        Assert.Equal(length, shadow.LocalScale.Y, 0.001f);
    }
}
