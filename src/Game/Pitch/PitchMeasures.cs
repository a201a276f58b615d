namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Measurements of the pitch in game units; 1.8963 units are one metre. The centre spot is the origin, the goals stand at both ends of x, and "top"
/// means +z.
/// </summary>
public static class PitchMeasures
{
    public const float HalfLength = 99.56f, HalfWidth = 64.5f;
    /// <summary>Larger than life, which makes aiming more fun. Posts and bar are outside these measurements.</summary>
    public const float GoalHalfWidth = 10.5f, GoalHeight = 7;
    public const float GoalDepth = 5, PostRadius = 0.16f;
    public const float PenaltyAreaDepth = 31.3f, PenaltyAreaHalfWidth = 38.2f;
    public const float GoalAreaDepth = 10.4f, GoalAreaHalfWidth = 17.4f;
    public const float PenaltySpotDistance = 20.9f, CentreCircleRadius = 17.4f, CornerArcRadius = 1.9f;
    public const float BallRadius = 0.25f;
    /// <summary>Height of a player in the game's calculations.</summary>
    public const float BodyHeight = 3.6f;
    /// <summary>
    /// Players are drawn this much larger in the match view. That makes them easier to follow, and about as tall beside a goal as in real life.
    /// </summary>
    public const float Stature = 1.35f;
    public const float SeenHeight = BodyHeight * Stature;

    /// <summary>The advertising boards, and how far outside the lines they stand.</summary>
    public const float BoardDistance = 7.5f, BoardHeight = 2;
    /// <summary>Distance from a place on the lawn to the nearest boards; negative behind them.</summary>
    public static float ToBoards(Vector3 place) => BoardDistance + MathF.Min(HalfLength - MathF.Abs(place.X), HalfWidth - MathF.Abs(place.Z));
    public static bool IsOnLawn(Vector3 place) => ToBoards(place) >= BoardDistance;
    /// <summary>The end of the ball's way, or the point where it leaves the lawn.</summary>
    public static Vector3 UpToLine(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        return from + way * Mathx.Clamp01(MathF.Min(Until(from.X, way.X, HalfLength), Until(from.Z, way.Z, HalfWidth)));

        static float Until(float from, float way, float line) => way == 0 ? 1 : (MathF.CopySign(line, way) - from) / way;
    }

    /// <summary>Where a player comes back from a net or from behind a goal line: past the nearer post, not through the netting.</summary>
    public static Vector3 BackOnPitch(Vector3 place)
    {
        const float before = 3, besidePost = GoalHalfWidth - 1.5f;
        float z = MathF.Abs(place.Z) < GoalHalfWidth ? MathF.CopySign(besidePost, place.Z) : place.Z;
        return new Vector3(MathF.CopySign(HalfLength - before, place.X), place.Y, z);
    }

    /// <summary>Whether a ball that crosses a goal line here passes between the posts and below the bar.</summary>
    public static bool IsInGoalMouth(Vector3 ball) => ball.Y < GoalHeight - BallRadius && MathF.Abs(ball.Z) < GoalHalfWidth - BallRadius;

    /// <summary>Distance from where the taker of a set piece starts to the ball.</summary>
    public const float RunUp = 6.86f;

    /// <summary>Where the stands begin. Nothing flies farther from the centre.</summary>
    public const float StandsX = 125, StandsZ = 86;
}
