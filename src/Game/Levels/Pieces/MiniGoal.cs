using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Small goals across the pitch's length. Eight directions of a key would hardly ever meet one: it is enough to mean it.</summary>
internal static class MiniGoal
{
    private const float HalfMouth = 2.2f, Height = 1, Generous = 3, Deep = 1.1f;
    /// <summary>As a tangent: who runs at it by two keys at once shoots as he runs, and means it too. From farther off he has time to turn to it.</summary>
    private const float Aslant = 1.1f, Near = 22;
    /// <summary>From a post to the middle of a ball that passes it.</summary>
    private const float PastPost = 0.5f;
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
        float beside = MathF.Max(HalfMouth * Generous, HalfMouth + Aslant * MathF.Min(MathF.Abs(way.X), Near));
        if (MathF.Abs(z) > beside) return null;
        float sharp = way.Length() / MathF.Abs(way.X), near = HalfMouth - MathF.Min(PastPost * (sharp - 1), HalfMouth); // else the post has it
        return mouth.Flat() + new Vector3(0, Height, way.Z > 0 ? Math.Clamp(z, -near, HalfMouth) : Math.Clamp(z, -HalfMouth, near));
    }
}
