namespace Corvane.Dravolin.Control;

/// <summary>
/// A stick is meant as the camera sees the pitch. How steeply it looks down counts for nothing: else two keys at once would lead
/// straight to the side whenever it stands low.
/// </summary>
public static class StickView
{
    /// <param name="stick">Its axes in x and y.</param>
    /// <returns>Over the ground, of length 1; nothing for a stick at rest.</returns>
    public static Vector3 OnPitch(World world, Vector3 stick)
    {
        (Vector3 right, Vector3 up) = Axes(world);
        return (right * stick.X + up * stick.Y).Normalized();
    }

    /// <summary>How to push it for this way over the ground.</summary>
    public static Vector2 Towards(World world, Vector3 way)
    {
        (Vector3 right, Vector3 up) = Axes(world);
        var push = new Vector2(way.X * up.Z - way.Z * up.X, right.X * way.Z - right.Z * way.X);
        return push == default ? default : Vector2.Normalize(push);
    }

    /// <summary>
    /// Television turns a little towards the goals. Left and right stay along the pitch there: else a run along a line would lead over it, and one
    /// that is held towards the goal to the corner flag. Up and down are those of the picture: along the goal line one would be seen to run aside.
    /// </summary>
    private static (Vector3 Right, Vector3 Up) Axes(World world)
    {
        const float slants = 0.9f; // cosine
        Vector3 right = (world.Stage.Eyes?.Object.Right ?? Vector3.UnitX).Flat().Normalized(), up = new(-right.Z, 0, right.X);
        return (MathF.Abs(right.X) > slants ? new Vector3(MathF.Sign(right.X), 0, 0) : right, up);
    }
}
