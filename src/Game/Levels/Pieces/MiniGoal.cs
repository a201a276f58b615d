using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Small goals across the pitch's length. Eight directions of a key would hardly ever meet one: it is enough to mean it.</summary>
internal static class MiniGoal
{
    private const float HalfMouth = 2.2f, Height = 1, Generous = 3, Deep = 1.1f;
    /// <summary>Half of the way from one direction of the keys to the next, as a tangent; from farther off he has time to turn to it.</summary>
    private const float BetweenKeys = 0.41f, Near = 22;
    /// <summary>What the net leaves of a ball's speed: it stays in the goal.</summary>
    private const float Caught = 0.15f;

    public static void Catch(Ball ball) => ball.Movement.Body.Velocity *= Caught;

    /// <param name="mouth">The zone in it, a little behind the posts.</param>
    /// <param name="direction">In which the shot is to go.</param>
    /// <returns>The place between its posts, nearest to where he looks; none when he looks past it.</returns>
    public static Vector3? Meant(Vector3 mouth, Vector3 ball, Vector3 direction)
    {
        mouth.X -= MathF.Sign(mouth.X - ball.X) * Deep; // from aside, whoever aims at its depth hits a post
        Vector3 way = (mouth - ball).Flat();
        if (direction.X * way.X <= 0) return null;
        float z = ball.Z + direction.Z / direction.X * way.X - mouth.Z;
        float beside = MathF.Max(HalfMouth * Generous, HalfMouth + BetweenKeys * MathF.Min(MathF.Abs(way.X), Near));
        return MathF.Abs(z) > beside ? null : mouth.Flat() + new Vector3(0, Height, Math.Clamp(z, -HalfMouth, HalfMouth));
    }
}
