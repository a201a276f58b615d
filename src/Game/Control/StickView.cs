namespace Corvane.Dravolin.Control;

/// <summary>
/// Translates between directions of the stick and directions on the pitch, as the camera sees it. How steeply the camera looks down doesn't matter:
/// otherwise a diagonal push would lead sideways whenever the camera is low.
/// </summary>
public static class StickView
{
    /// <param name="stick">The stick's axes in x and y.</param>
    /// <returns>A direction over the ground of length 1, or zero for a stick at rest.</returns>
    public static Vector3 OnPitch(World world, Vector3 stick)
    {
        (Vector3 right, Vector3 up) = Axes(world);
        return (right * stick.X + up * stick.Y).Normalized();
    }

    /// <summary>The push of the stick that leads in this direction on the pitch.</summary>
    public static Vector2 Towards(World world, Vector3 way)
    {
        (Vector3 right, Vector3 up) = Axes(world);
        var push = new Vector2(way.X * up.Z - way.Z * up.X, right.X * way.Z - right.Z * way.X);
        return push == default ? default : Vector2.Normalize(push);
    }

    /// <summary>
    /// What the stick's right and up mean on the pitch. The television camera turns a little towards the goals. Right still means exactly along the
    /// pitch then: otherwise a run along the touchline would cross it, and a run at the goal would end at the corner flag. Up stays as seen.
    /// </summary>
    private static (Vector3 Right, Vector3 Up) Axes(World world)
    {
        const float nearlyAlong = 0.9f; // cosine
        Vector3 right = (world.Stage.Eyes?.Object.Right ?? Vector3.UnitX).Flat().Normalized(), up = new(-right.Z, 0, right.X);
        return (MathF.Abs(right.X) > nearlyAlong ? new Vector3(MathF.Sign(right.X), 0, 0) : right, up);
    }
}
