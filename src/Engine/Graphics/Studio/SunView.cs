using System.Numerics;

namespace Corvane.Engine.Graphics.Studio;

/// <summary>A scene as seen from the sun. Everything hidden from there is in the shadow.</summary>
internal sealed class SunView
{
    public const int Size = 1024;

    private readonly Vector3 sun, side, top, centre;
    private readonly float scale, bias;
    private readonly float[] nearest = new float[Size * Size];

    /// <param name="low">One corner of the box around everything; <paramref name="high"/> is the opposite one.</param>
    public SunView(Vector3 sun, Vector3 low, Vector3 high)
    {
        this.sun = sun;
        side = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, sun));
        top = Vector3.Cross(sun, side);
        centre = (low + high) / 2;
        float length = (high - low).Length();
        (scale, bias) = (Size / Math.Max(1e-3f, length), length * 0.009f);
        Array.Fill(nearest, float.MinValue);
    }

    /// <returns>Position in the sun's picture, and how close it is to the sun.</returns>
    public Vector3 Seen(Vector3 point)
    {
        Vector3 p = point - centre;
        return new Vector3(Size / 2f + Vector3.Dot(p, side) * scale, Size / 2f + Vector3.Dot(p, top) * scale, Vector3.Dot(p, sun));
    }

    public void Paint(int at, float near) => nearest[at] = Math.Max(nearest[at], near);

    /// <summary>Averages 5 x 5 samples for soft edges.</summary>
    /// <returns>From 0 in the shadow to 1 in the light.</returns>
    public float LightAt(Vector3 point)
    {
        Vector3 seen = Seen(point);
        int x = (int)seen.X, y = (int)seen.Y, lit = 0;
        for (int dy = -2; dy <= 2; dy++)
            for (int dx = -2; dx <= 2; dx++)
            {
                int u = Math.Clamp(x + dx * 2, 0, Size - 1), v = Math.Clamp(y + dy * 2, 0, Size - 1);
                if (seen.Z + bias >= nearest[v * Size + u]) lit++;
            }
        return lit / 25f;
    }
}
