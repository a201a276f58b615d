namespace Corvane.Dravolin.Pitch;

/// <summary>Cubic curves, and control points that turn a line across the pitch into an arch.</summary>
public static class Bezier
{
    public static float ControlPointDistanceModifier = 0.25f;

    public static Vector3 GetPoint(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        Vector3 c = 3 * (p1 - p0), b = 3 * (p2 - p1) - c, a = p3 - p0 - c - b;
        return ((a * t + b) * t + c) * t + p0;
    }

    public static void SetBezierControlPoints(Vector3 start, Vector3 end, out Vector3 p1, out Vector3 p2)
    {
        (p1, p2) = (start, end);
        float length = Vector3.Distance(start, end);
        if (length <= 0) return;
        Vector3 middle = (start + end) / 2;
        p1 = middle + length * ControlPointDistanceModifier * GetControlVector(middle, start);
        p2 = end + length * ControlPointDistanceModifier * GetControlVector(start, end);
    }

    /// <summary>The line, turned about the x axis so that it points upwards.</summary>
    public static Vector3 GetControlVector(Vector3 start, Vector3 end)
    {
        Vector3 v = end - start;
        return (end.Z < start.Z ? new Vector3(v.X, -v.Z, v.Y) : new Vector3(v.X, v.Z, -v.Y)).Normalized();
    }
}
