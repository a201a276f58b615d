using System.Numerics;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// View and projection matrices. The world is left-handed, but the graphics card isn't, so <see cref="View(Vector3, Vector3, Vector3, Vector3)"/>
/// mirrors it.
/// </summary>
internal static class Sight
{
    /// <summary>The four sides of the visible area, and the near plane.</summary>
    public const int Planes = 5;

    /// <param name="angle">From the lower to the upper edge of the picture.</param>
    public static Matrix4x4 Projection(float angle, float aspect, float near, float far)
    {
        float f = 1 / MathF.Tan(angle / 2);
        return new Matrix4x4(
            f / aspect, 0, 0, 0,
            0, f, 0, 0,
            0, 0, -(far + near) / (far - near), -1,
            0, 0, -2 * far * near / (far - near), 0);
    }

    /// <summary>Upright.</summary>
    public static Matrix4x4 View(Vector3 eye, Vector3 forward)
    {
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        return View(eye, right, Vector3.Cross(forward, right), forward);
    }

    public static Matrix4x4 View(Vector3 eye, Vector3 right, Vector3 up, Vector3 forward) => new(
        right.X, up.X, -forward.X, 0,
        right.Y, up.Y, -forward.Y, 0,
        right.Z, up.Z, -forward.Z, 0,
        -Vector3.Dot(right, eye), -Vector3.Dot(up, eye), Vector3.Dot(forward, eye), 1);

    /// <param name="m">View and projection.</param>
    /// <param name="left">Left end of the visible part; −1 is the picture's edge.</param>
    /// <param name="right">Right end; 1 is the picture's edge.</param>
    public static void FindPlanes(in Matrix4x4 m, Span<Vector4> planes, float left, float right)
    {
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        planes[0] = new Vector4(m.M11, m.M21, m.M31, m.M41) - w * left;
        planes[1] = w * right - new Vector4(m.M11, m.M21, m.M31, m.M41);
        planes[2] = w + new Vector4(m.M12, m.M22, m.M32, m.M42);
        planes[3] = w - new Vector4(m.M12, m.M22, m.M32, m.M42);
        planes[4] = w + new Vector4(m.M13, m.M23, m.M33, m.M43);
        foreach (ref Vector4 plane in planes) plane /= plane.AsVector3().Length();
    }

    /// <summary>Whether it reaches into the area between the planes.</summary>
    public static bool Reaches(ReadOnlySpan<Vector4> planes, Vector3 centre, float radius)
    {
        foreach (Vector4 p in planes)
            if (p.X * centre.X + p.Y * centre.Y + p.Z * centre.Z + p.W < -radius) return false;
        return true;
    }
}
