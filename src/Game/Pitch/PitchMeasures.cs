namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Lines of the pitch in units of the game: 1.8963 of them are a real metre. The origin is the centre spot, goals stand at
/// the ends of x, "top" is +z.
/// </summary>
public static class PitchMeasures
{
    public const float HalfLength = 99.56f, HalfWidth = 64.5f;
    /// <summary>Larger than life, so that aiming is fun. Inner measures: posts and bar stand outside them.</summary>
    public const float GoalHalfWidth = 10.5f, GoalHeight = 7;
    public const float GoalDepth = 5, PostRadius = 0.16f;
    public const float PenaltyAreaDepth = 31.3f, PenaltyAreaHalfWidth = 38.2f;
    public const float GoalAreaDepth = 10.4f, GoalAreaHalfWidth = 17.4f;
    public const float PenaltySpotDistance = 20.9f, CentreCircleRadius = 17.4f, CornerArcRadius = 1.9f;
    public const float BallRadius = 0.25f;
    /// <summary>Of a man, as the game reckons with him.</summary>
    public const float BodyHeight = 3.6f;
    /// <summary>
    /// From the far stand men are drawn so many times as large: they are easier to follow, and as tall as a man is before a goal.
    /// </summary>
    public const float Stature = 1.35f, SeenHeight = BodyHeight * Stature;

    /// <summary>Advertising boards stand this far beyond the lines.</summary>
    public const float BoardDistance = 7.5f, BoardHeight = 2;
    /// <summary>From a place on the lawn to the nearest of them; negative behind them.</summary>
    public static float ToBoards(Vector3 place) => BoardDistance + MathF.Min(HalfLength - MathF.Abs(place.X), HalfWidth - MathF.Abs(place.Z));
    public static bool IsOnLawn(Vector3 place) => ToBoards(place) >= BoardDistance;
    /// <summary>The end of a ball's way, or where it leaves the lawn.</summary>
    public static Vector3 UpToLine(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        return from + way * Mathx.Clamp01(MathF.Min(Until(from.X, way.X, HalfLength), Until(from.Z, way.Z, HalfWidth)));

        static float Until(float from, float way, float line) => way == 0 ? 1 : (MathF.CopySign(line, way) - from) / way;
    }

    /// <summary>Where somebody comes to who leaves a net or the grass behind a goal line: along the nearer post, not through the netting.</summary>
    public static Vector3 BackOnPitch(Vector3 place)
    {
        const float before = 3, besidePost = GoalHalfWidth - 1.5f;
        float z = MathF.Abs(place.Z) < GoalHalfWidth ? MathF.CopySign(besidePost, place.Z) : place.Z;
        return new Vector3(MathF.CopySign(HalfLength - before, place.X), place.Y, z);
    }

    /// <summary>From where a taker starts to the ball: so far his run-up leads him.</summary>
    public const float RunUp = 6.86f;

    /// <summary>Nothing flies farther than this from the centre: the stands begin.</summary>
    public const float StandsX = 125, StandsZ = 86;
}
