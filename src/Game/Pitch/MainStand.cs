namespace Corvane.Dravolin.Pitch;

/// <summary>
/// The place on the main stand from which a match is filmed: high enough to tell who is behind whom and past which side of a man the ball
/// goes, low enough that a stand rises behind play. Players avoid standing one behind the other as seen from here, wherever the camera is
/// just then.
/// </summary>
public static class MainStand
{
    /// <summary>So far from the middle of the picture one sits, and so high over the lawn; and the slope at which one looks down on it.</summary>
    public const float Away = 170, Height = 34, LooksDown = Height / Away;

    /// <summary>
    /// Degrees towards the goal show its mouth instead of its post, and bring it and whoever runs at it nearer together: both are larger.
    /// </summary>
    private const float MostTurn = 20, TurnedAt = 100;

    /// <summary>Degrees by which one has turned who looks there: evenly, for where it began to turn a fast run would jerk.</summary>
    public static float Turn(float x) => MathF.Sin(x / TurnedAt * MathF.PI / 2) * MostTurn;

    /// <summary>To the right of the picture, for play about there.</summary>
    public static Vector3 Across(float x) => Mathx.Direction(90 + Turn(x));
}
