namespace Corvane.Dravolin.Match;

/// <summary>Chooses the camera for open play: over the middle of the pitch, or closer to the goal that the ball approaches.</summary>
internal sealed class PlayCamera(Game game) : MatchPart(game)
{
    /// <summary>Beyond this x the camera moves closer to the goal.</summary>
    private const float NearGoalX = 13;
    /// <summary>How fast the camera follows the aiming arrow, per second.</summary>
    private const float AimFollow = 1.95f;

    private bool isNearGoal;

    private bool IsBallNearGoal => MathF.Abs(Ball.Position.X) >= NearGoalX;

    public void Follow()
    {
        if (IsBallNearGoal != isNearGoal) Choose();
    }

    public void Choose()
    {
        isNearGoal = IsBallNearGoal;
        Cameras.SwitchCamera(!isNearGoal ? Core.VirtualCameraMatch
            : Ball.Position.X > 0 ? Core.VirtualCamera_NearGoalRight : Core.VirtualCamera_NearGoalLeft);
    }

    public void FilmMiddle() => Begin(Core.VirtualCameraMatch);
    public void FilmKickOff() => Begin(Core.VirtualCameraKickOff);

    private void Begin(int camera)
    {
        isNearGoal = false;
        Cameras.SwitchCamera(camera);
    }

    /// <summary>Turns a camera behind a taker smoothly towards where he aims.</summary>
    public void Turn(int camera, float yaw)
    {
        float now = Cameras.vCameras[camera].Transform!.Yaw;
        float share = 1 - MathF.Exp(-AimFollow * Time.DeltaTime);
        Cameras.vCameras[camera].SetAngle(now + share * Mathx.DeltaAngle(now, yaw));
    }
}
