using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// Small goals at the ends of a small pitch. With the eight directions of the keys hardly any shot would hit one, so it is enough to aim roughly.
/// </summary>
internal static class MiniGoal
{
    private const float HalfMouth = 2.2f;
    private const float Height = 1; // at which shots aim
    private const float Generous = 3; // shots are helped if they aim within this many times the width of the goal
    private const float Deep = 1.1f; // units from the posts back to the middle of the zone
    // A player who runs at the goal diagonally, with two keys, shoots diagonally and means the goal, too. From farther away than Near, he has time
    // to turn towards it.
    private const float Aslant = 1.1f; // tangent
    private const float Near = 22;
    /// <summary>Distance from a post to the middle of a ball that gets past it.</summary>
    private const float PastPost = 0.5f;
    /// <summary>Share of its speed that the ball keeps in the net, so that it stays in the goal.</summary>
    private const float Caught = 0.15f;

    public static void Catch(Ball ball) => ball.Movement.Body.Velocity *= Caught;

    /// <param name="mouth">The zone in the goal, slightly behind the posts.</param>
    /// <param name="direction">The direction of the shot.</param>
    /// <returns>The point between the posts closest to the shot, or null if he doesn't aim at the goal.</returns>
    public static Vector3? Meant(Vector3 mouth, Vector3 ball, Vector3 direction)
    {
        mouth.X -= MathF.Sign(mouth.X - ball.X) * Deep; // aiming at the depth of the goal from the side would hit a post
        Vector3 way = (mouth - ball).Flat();
        if (direction.X * way.X <= 0) return null;
        float z = ball.Z + direction.Z / direction.X * way.X - mouth.Z;
        float beside = MathF.Max(HalfMouth * Generous, HalfMouth + Aslant * MathF.Min(MathF.Abs(way.X), Near));
        if (MathF.Abs(z) > beside) return null;
        // From the side there is less room: the near post is in the way.
        float sharp = way.Length() / MathF.Abs(way.X), near = HalfMouth - MathF.Min(PastPost * (sharp - 1), HalfMouth);
        return mouth.Flat() + new Vector3(0, Height, way.Z > 0 ? Math.Clamp(z, -near, HalfMouth) : Math.Clamp(z, -HalfMouth, near));
    }
}
