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
        Vector3 right = Right(world);
        return (right * stick.X + Ahead(right) * stick.Y).Normalized();
    }

    /// <summary>How to push it for this way over the ground.</summary>
    public static Vector2 Towards(World world, Vector3 way)
    {
        Vector3 right = Right(world), over = way.Flat().Normalized();
        return new Vector2(Vector3.Dot(over, right), Vector3.Dot(over, Ahead(right)));
    }

    /// <summary>
    /// Television turns a little towards the goals. Left and right stay along the pitch there: else a run along a line would lead over it, and one
    /// that is held towards the goal to the corner flag.
    /// </summary>
    private static Vector3 Right(World world)
    {
        const float slants = 0.9f; // cosine
        Vector3 right = (world.Stage.Eyes?.Object.Right ?? Vector3.UnitX).Flat().Normalized();
        return MathF.Abs(right.X) > slants ? new Vector3(MathF.Sign(right.X), 0, 0) : right;
    }

    private static Vector3 Ahead(Vector3 right) => new(-right.Z, 0, right.X);
}
