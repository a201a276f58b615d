using System.Numerics;

namespace Corvane.Engine.Maths;

/// <summary>Mathematics for games. Angles are in degrees; yaw 0 faces +z, 90 faces +x.</summary>
public static class Mathx
{
    public const float Deg2Rad = MathF.PI / 180f, Rad2Deg = 180f / MathF.PI;

    public static float Clamp01(float v) => Math.Clamp(v, 0f, 1f);
    public static float Lerp(float a, float b, float t) => a + (b - a) * Clamp01(t);
    public static float InverseLerp(float a, float b, float v) => a == b ? 0 : Clamp01((v - a) / (b - a));
    public static float MoveTowards(float from, float to, float most) => MathF.Abs(to - from) <= most ? to : from + MathF.Sign(to - from) * most;
    /// <summary>From 0 to 1, with a smooth start and end.</summary>
    public static float Smooth(float part) => part * part * (3 - 2 * part);

    /// <summary>Wraps into the range from 0 to <paramref name="length"/>, also for negative values.</summary>
    public static float Repeat(float v, float length) => v - MathF.Floor(v / length) * length;

    /// <summary>The shorter angle between two headings, from −180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        float d = Repeat(to - from, 360);
        return d > 180 ? d - 360 : d;
    }

    public static float LerpAngle(float a, float b, float t) => a + DeltaAngle(a, b) * Clamp01(t);

    /// <summary>Heading of a direction on the ground.</summary>
    public static float YawOf(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Rad2Deg;

    public static Vector3 Direction(float yaw)
    {
        (float x, float z) = MathF.SinCos(yaw * Deg2Rad);
        return new Vector3(x, 0, z);
    }

    public static Quaternion Turn(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * Deg2Rad);
    public static Quaternion Turn(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle * Deg2Rad);
    public static Vector3 Flat(this Vector3 v) => new(v.X, 0, v.Z);
    public static Vector3 Normalized(this Vector3 v) => v.LengthSquared() < 1e-10f ? Vector3.Zero : Vector3.Normalize(v);

    /// <summary>From 0 to 180.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        float l = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return l < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / l, -1, 1)) * Rad2Deg;
    }

    /// <summary>Like <see cref="Angle"/>, but negative if <paramref name="to"/> is on the left.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to) => from.Z * to.X < from.X * to.Z ? -Angle(from, to) : Angle(from, to);

    /// <summary>A rotation that faces <paramref name="forward"/> (+z), with +y as upright as possible.</summary>
    public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.UnitY);

    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        Vector3 z = forward.Normalized();
        if (z == Vector3.Zero) return Quaternion.Identity;
        Vector3 x = Vector3.Cross(up, z).Normalized();
        if (x == Vector3.Zero) x = Vector3.Cross(Vector3.UnitZ, z).Normalized() is var side && side != Vector3.Zero ? side : Vector3.UnitX;
        return FromAxes(x, Vector3.Cross(z, x), z);
    }

    /// <summary>The same direction, but with a level horizon. A mix of two upright cameras may be slightly tilted.</summary>
    public static Quaternion Upright(Quaternion rotation) => LookRotation(Vector3.Transform(Vector3.UnitZ, rotation));

    /// <summary>The rotation that turns the axes x, y and z to these three perpendicular unit vectors.</summary>
    public static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z) =>
        Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));

    /// <summary>
    /// A critically damped spring: reaches the target smoothly in about <paramref name="smoothTime"/> seconds and never overshoots.
    /// </summary>
    public static float SmoothDamp(
        float current, float target, ref float velocity, float smoothTime, float dt, float maxSpeed = float.PositiveInfinity)
    {
        if (dt <= 0) return current;
        smoothTime = Math.Max(0.0001f, smoothTime);
        float omega = 2 / smoothTime, x = omega * dt, decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        float limit = maxSpeed * smoothTime, change = Math.Clamp(current - target, -limit, limit), goal = current - change;
        float push = (velocity + omega * change) * dt;
        velocity = (velocity - omega * push) * decay;
        float result = goal + (change + push) * decay;
        if (target - current > 0 == result > target)
        {
            result = target;
            velocity = 0;
        }
        return result;
    }

    public static Vector3 SmoothDamp(
        Vector3 current, Vector3 target, ref Vector3 velocity, float smoothTime, float dt, float maxSpeed = float.PositiveInfinity)
    {
        if (dt <= 0) return current;
        smoothTime = Math.Max(0.0001f, smoothTime);
        float omega = 2 / smoothTime, x = omega * dt, decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        Vector3 change = current - target;
        float limit = maxSpeed * smoothTime, length = change.Length();
        if (length > limit) change *= limit / length;
        Vector3 goal = current - change, push = (velocity + omega * change) * dt;
        velocity = (velocity - omega * push) * decay;
        Vector3 result = goal + (change + push) * decay;
        if (Vector3.Dot(target - current, result - target) > 0)
        {
            result = target;
            velocity = Vector3.Zero;
        }
        return result;
    }
}
