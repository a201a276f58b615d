namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Finds the smallest picture that contains all given points, for a camera with a fixed direction. Each edge of the picture is a plane through
/// the outermost point, and the camera stands where these planes meet.
/// </summary>
/// <param name="Low">Where the planes of the left and the lower edge pass the origin.</param>
/// <param name="High">The same for the right and the upper edge.</param>
/// <param name="Far">How far forward the camera may stand.</param>
internal readonly record struct Fit(Vector2 Low, Vector2 High, float Far)
{
    /// <param name="low">Lower left corner of the picture, one unit in front of the camera.</param>
    /// <param name="high">Its upper right corner.</param>
    public static Fit Of(ReadOnlySpan<Vector3> places, Quaternion turn, Vector2 low, Vector2 high)
    {
        Quaternion back = Quaternion.Inverse(turn);
        Vector2 least = new(float.MaxValue), most = new(float.MinValue);
        foreach (Vector3 place in places)
        {
            Vector3 p = Vector3.Transform(place, back);
            var at = new Vector2(p.X, p.Y);
            (least, most) = (Vector2.Min(least, at - low * p.Z), Vector2.Max(most, at - high * p.Z));
        }
        Vector2 far = (least - most) / (high - low);
        return new Fit(least, most, MathF.Min(far.X, far.Y));
    }
}
