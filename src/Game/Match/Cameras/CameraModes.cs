using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>The modes of the follow camera, by number, and its flights.</summary>
public static class CameraModes
{
    private const float FollowLens = 40;
    private static readonly Vector3 TelevisionAway = new(0, 34, -41), TelevisionTurn = new(40.7f, 0, 0);

    public static CameraMode[] All()
    {
        var modes = new CameraMode[26];
        for (int i = 0; i < modes.Length; i++) modes[i] = Following();
        modes[Core.CameraModeFulltime] = Flying("fulltime");
        modes[Core.CameraModeMatchKickoff] = Flying("kickoff");
        modes[Core.CameraModeMatchPreview] = Flying("preview");
        modes[Core.CameraModeMatchPreviewInit] = Still(new(-34, 17, 4), new(8.7f, 25.3f, 0), 48);
        // From far away with a narrow lens, so that the whole taker is visible and the goalkeeper isn't tiny.
        modes[Core.CameraModePenaltyHome] = Still(new(-47, 10, 0), new(11, -90, 0), 22);
        modes[Core.CameraModePenaltyAway] = Still(new(47, 10, 0), new(11, 90, 0), 22);
        modes[Core.CameraModeDefaultNoTiltNoFocus] = Following(tilt: false, focus: false);
        modes[Core.CameraModeCorner] = Placed(9);
        modes[Core.CameraModeDefaultNoTilt] = Following(tilt: false);
        modes[Core.CameraModeFreeKick] = Placed(8);
        modes[Core.CameraModeDefaultNoTiltWithOffset] = Following(tilt: false, away: TelevisionAway + new Vector3(8, 0, 0));
        modes[Core.CameraModeTrophyCelebration] = Flying("trophy");
        modes[Core.CameraModeHigherNoTiltWithOffset] = Following(tilt: false, away: new(10, 40, -50));
        // The other view: from behind the attack.
        modes[Core.CameraModeBehindToRight] = Behind(-36, 90);
        modes[Core.CameraModeBehindToLeft] = Behind(36, -90);
        return modes;
    }

    private static CameraMode Following(bool tilt = true, bool focus = true, Vector3? away = null) => new()
    {
        Type = CameraFollowType.Moving, DistanceOffset = away ?? TelevisionAway, RotationOffset = TelevisionTurn,
        FieldOfView = FollowLens, UseClamp = true, UseTilt = tilt, BallFocus = focus,
    };

    private static CameraMode Still(Vector3 place, Vector3 turn, float lens) =>
        new() { Type = CameraFollowType.Static, DistanceOffset = place, RotationOffset = turn, FieldOfView = lens };

    private static CameraMode Behind(float x, float yaw) => new()
    {
        Type = CameraFollowType.Moving, DistanceOffset = new(x, 24, 0), RotationOffset = new(31, yaw, 0), FieldOfView = 38, BallFocus = true,
    };

    private static CameraMode Flying(string trigger) => new() { Type = CameraFollowType.Animated, AnimTrigger = trigger };

    private static CameraMode Placed(float height) =>
        new() { Type = CameraFollowType.Relative, DistanceOffset = new(0, height, 0), RotationOffset = new(14, 0, 0), FieldOfView = 40 };

    /// <summary>The last camera position is held until the line-ups have been read.</summary>
    public static readonly (string Name, CameraFlight Way)[] WalkOuts =
    [
        // Down to the tunnel, where the teams run towards the camera and past it on both sides.
        ("tunnel", new(new(0, new(-34, 17, 4), new(0, 6, 76), 48), new(1.6f, new(-4, 3.8f, 45), new(0, 3, 68), 42),
            new(5, new(0.2f, 2.8f, 47), new(0, 2.7f, 66), 40), new(14, new(0.2f, 3, 40), new(0, 2.7f, 66), 40))),
        // With the teams: they run past on both sides, out of the tunnel and into the full stadium.
        ("into-the-stadium", new(new(0, new(0.8f, 3.6f, 75), new(0, 2.6f, 50), 44), new(5, new(-0.4f, 3.4f, 73.2f), new(0, 2.4f, 50), 42),
            new(14, new(-0.8f, 3.4f, 72.6f), new(0, 2.4f, 50), 42))),
        // From above, while the players spread over the pitch.
        ("from-above", new(new(0, new(-34, 17, 4), new(0, 6, 76), 48), new(1.6f, new(-4, 8, 40), new(0, 3, 70), 36),
            new(5, new(4, 9.5f, 37), new(0, 2, 61), 40), new(14, new(8, 11, 30), new(0, 2, 58), 40))),
    ];

    public static void AddFlights(CameraAnimator animator)
    {
        animator.Add("preview", WalkOuts[0].Way, Core.CameraModeMatchPreview);
        animator.Add("kickoff", new CameraFlight(
            new(0, new(0, 32, -60), new(0, 0, 12)), new(2.2f, new(0, 5, -30), default)), Core.CameraModeMatchKickoff);
        animator.Add("fulltime", new CameraFlight(
            new(0, new(24, 9, -34), new(0, 3, 0), 40),
            new(9, new(-42, 34, -70), new(0, 3, 6), 44)), Core.CameraModeFulltime);
        animator.Add("trophy", new CameraFlight(
            new(0, new(10, 4, -20), new(0, 4, 0), 38),
            new(8, new(-8, 6, -17), new(0, 4, 0), 34)), Core.CameraModeTrophyCelebration);
    }
}
