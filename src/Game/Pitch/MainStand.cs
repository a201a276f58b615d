namespace Corvane.Dravolin.Pitch;

/// <summary>
/// The place on the main stand from which matches are filmed: high enough to see who is behind whom, low enough that the far stand rises behind play.
/// Players avoid hiding each other as seen from here, wherever the camera really is.
/// </summary>
public static class MainStand
{
    /// <summary>Units from the middle of the picture, and usually above the lawn.</summary>
    public const float Away = 170, Height = 34;
    /// <summary>The slope at which the camera looks down on the lawn.</summary>
    public const float LooksDown = Height / Away;

    // For play beyond the middle of the pitch the camera comes down. Otherwise the lawn on this side would fill half of the picture.
    private const float LowHeight = 22;
    private const float LowAt = 45; // z at which the camera is lowest

    // The camera turns towards the goal that play is near. That shows the goal mouth instead of the post and brings goal and attackers closer
    // together, so both can be larger.
    private const float MostTurn = 20; // degrees
    private const float TurnedAt = 100; // x at which the camera is fully turned

    /// <summary>The camera's height when play is at this z.</summary>
    public static float HeightFor(float z) => Mathx.Lerp(Height, LowHeight, Mathx.InverseLerp(0, LowAt, z));

    /// <summary>Degrees by which the camera turns when play is at this x. It turns evenly: a sudden start would jerk during a fast run.</summary>
    public static float Turn(float x) => MathF.Sin(x / TurnedAt * MathF.PI / 2) * MostTurn;

    /// <summary>Direction to the right in the picture when play is at this x.</summary>
    public static Vector3 Across(float x) => Mathx.Direction(90 + Turn(x));
}
