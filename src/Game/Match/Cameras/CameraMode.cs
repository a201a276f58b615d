namespace Corvane.Dravolin.Match.Cameras;

public enum CameraFollowType
{
    Static = 0,
    Moving = 1,
    /// <summary>Follows a prepared flight.</summary>
    Animated = 2,
    /// <summary>Stands where the caller places it.</summary>
    Relative = 3,
}

/// <summary>A way of filming.</summary>
public sealed record CameraMode
{
    public CameraFollowType Type { get; init; }
    /// <summary>Name of the flight in an animated mode.</summary>
    public string AnimTrigger { get; init; } = "";
    /// <summary>Moving: offset from the target to the camera. Static: the camera's position. Relative: only the height is used.</summary>
    public Vector3 DistanceOffset { get; init; }
    /// <summary>Degrees: downward pitch, yaw, roll.</summary>
    public Vector3 RotationOffset { get; init; }
    public bool UseClamp { get; init; }
    /// <summary>Turns towards the nearer end of the pitch.</summary>
    public bool UseTilt { get; init; }
    /// <summary>Vertical, in degrees. 0 for the default.</summary>
    public float FieldOfView { get; init; }
    /// <summary>Follows the ball and the player who has it.</summary>
    public bool BallFocus { get; init; }
    public Vector3 ClampMin { get; private set; } = new(-85, 0, -90);
    public Vector3 ClampMax { get; private set; } = new(85, 0, 60);

    /// <summary>Follows from this distance and looks at the player's chest.</summary>
    /// <param name="ahead">How far beyond the player the camera looks: he then stands lower in the picture, and more of his way is visible.</param>
    public static CameraMode Beside(Vector3 distance, float lens, float ahead = 0)
    {
        const float Chest = 2;
        Vector3 look = new Vector3(0, Chest, 0) - distance - distance.Flat().Normalized() * ahead;
        float pitch = MathF.Atan2(-look.Y, look.Flat().Length()) * Mathx.Rad2Deg;
        return new()
        {
            Type = CameraFollowType.Moving, DistanceOffset = distance, RotationOffset = new(pitch, Mathx.YawOf(look), 0), FieldOfView = lens,
        };
    }

    public void SetMinClamp(Vector3 min) => ClampMin = min;
    public void SetMaxClamp(Vector3 max) => ClampMax = max;
}
