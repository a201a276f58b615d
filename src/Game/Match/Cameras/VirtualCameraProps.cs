using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>A camera of the match and its start position.</summary>
public sealed class VirtualCameraProps(string name, VirtualCamera? camera)
{
    public string Name { get; } = name;
    public VirtualCamera? Camera { get; } = camera;
    public SceneObject? Transform => Camera?.Object;
    /// <summary>Zero if the camera stays where it is.</summary>
    public Vector3 StartPosition { get; init; }
    public Vector3 StartEulerAngles { get; init; }
    public Vector3 LookAtOffset { get; init; }
    public Vector3 FollowOffset { get; init; }
    public float HeightSeen { get; init; }

    public SceneObject? LookAt
    {
        get => Camera?.LookAt;
        set { if (Camera != null) Camera.LookAt = value; }
    }

    public SceneObject? Follow
    {
        get => Camera?.Follow;
        set { if (Camera != null) Camera.Follow = value; }
    }

    /// <summary>Turns the camera around the vertical axis, and around the player it follows. Its downward pitch stays the same.</summary>
    public void SetAngle(float angle)
    {
        if (Transform is not { } t) return;
        Quaternion turn = Mathx.Turn(angle) * Quaternion.Inverse(Mathx.Turn(t.Yaw));
        t.Rotation = turn * t.Rotation;
        Camera!.FollowOffset = Vector3.Transform(Camera.FollowOffset, turn);
    }
}
