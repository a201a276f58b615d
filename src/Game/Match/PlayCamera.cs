namespace Corvane.Dravolin.Match;

/// <summary>From where open play is filmed: over the middle of the pitch, or nearer to the goal that the ball is nearing.</summary>
internal sealed class PlayCamera(Game game) : MatchPart(game)
{
    /// <summary>Beyond this x the camera moves in on the goal.</summary>
    private const float NearGoalX = 13;
    /// <summary>How fast an aiming camera turns after the arrow, per second.</summary>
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

    /// <summary>A camera behind a taker looks, softly, where he aims.</summary>
    public void Turn(int camera, float yaw)
    {
        float now = Cameras.vCameras[camera].Transform!.Yaw;
        float share = 1 - MathF.Exp(-AimFollow * Time.DeltaTime);
        Cameras.vCameras[camera].SetAngle(now + share * Mathx.DeltaAngle(now, yaw));
    }
}
