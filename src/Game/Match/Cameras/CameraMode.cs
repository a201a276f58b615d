namespace Corvane.Dravolin.Match.Cameras;

public enum CameraFollowType
{
    Static = 0,
    Moving = 1,
    /// <summary>A written flight.</summary>
    Animated = 2,
    /// <summary>Stands where its caller puts it.</summary>
    Relative = 3,
}

/// <summary>One way of filming.</summary>
public sealed record CameraMode
{
    public CameraFollowType Type { get; init; }
    /// <summary>The flight of an animated mode.</summary>
    public string AnimTrigger { get; init; } = "";
    /// <summary>Moving: from the followed point to the camera. Static: the camera's place. Relative: only the height counts.</summary>
    public Vector3 DistanceOffset { get; init; }
    /// <summary>Degrees: pitch downwards, yaw, roll.</summary>
    public Vector3 RotationOffset { get; init; }
    public bool UseClamp { get; init; }
    /// <summary>Looks further towards the end of the pitch it is nearer to.</summary>
    public bool UseTilt { get; init; }
    /// <summary>Vertical; 0 for the usual one.</summary>
    public float FieldOfView { get; init; }
    /// <summary>Follows the ball and whoever has it.</summary>
    public bool BallFocus { get; init; }
    public Vector3 ClampMin { get; private set; } = new(-85, 0, -90);
    public Vector3 ClampMax { get; private set; } = new(85, 0, 60);

    /// <summary>Follows from this distance and looks at the chest of whom it follows.</summary>
    /// <param name="ahead">Looks so far beyond him: he stands lower in the picture, and more of his way is seen.</param>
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
