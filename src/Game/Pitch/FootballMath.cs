using System.Runtime.CompilerServices;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Where kicks must go and where they end. Predictions use the formula by which the ball really flies, so they are exact. Angles are in degrees.
/// </summary>
public static class FootballMath
{
    /// <summary>
    /// The ball falls three times as fast as everything else. The pitch is almost twice life-size and goals are as high as a house: with normal
    /// gravity kicks would float, and three out of four penalties aimed at the goal would fly over it.
    /// </summary>
    public const float BallGravityScale = 3;

    private const float Step = Clock.DefaultFixedStep;
    private const int MostLandingSteps = 1000, MostRestSteps = 500;
    private const float GroundBounce = 0.5f; // share of its speed with which the ball bounces up
    private const float GrassGrip = 0.4f; // friction
    private const float LostUntilItRolls = 0.4f; // share of its slip that a ball loses until it rolls

    public static Vector3 BallGravity => World.Current.Physics.Gravity * BallGravityScale;

    // ---------------------------------------------------------------- lines

    /// <summary>
    /// The direction should have length 1. A longer one gives a point only that many units along the line; goalkeepers rely on this, and the steps of
    /// a flight are short enough for it not to matter.
    /// </summary>
    public static bool LinePlaneIntersection(out Vector3 intersection, Vector3 linePoint, Vector3 lineVec, Vector3 planeNormal, Vector3 planePoint)
    {
        float toPlane = Vector3.Dot(planeNormal, planePoint - linePoint), along = Vector3.Dot(planeNormal, lineVec);
        intersection = along != 0 ? linePoint + lineVec.Normalized() * (toPlane / along) : toPlane == 0 ? planePoint : Vector3.Zero;
        return along != 0 || toPlane == 0;
    }

    public static bool LineLineIntersection(out Vector3 intersection, Vector3 linePoint1, Vector3 lineVec1, Vector3 linePoint2, Vector3 lineVec2)
    {
        Vector3 between = linePoint2 - linePoint1, normal = Vector3.Cross(lineVec1, lineVec2);
        bool meet = normal.LengthSquared() > 1e-4f && MathF.Abs(Vector3.Dot(between, normal)) < 1e-4f;
        intersection = meet
            ? linePoint1 + lineVec1 * (Vector3.Dot(Vector3.Cross(between, lineVec2), normal) / normal.LengthSquared())
            : Vector3.Zero;
        return meet;
    }

    public static bool ClosestPointsOnTwoLines(out Vector3 closestPointLine1, out Vector3 closestPointLine2,
        Vector3 linePoint1, Vector3 lineVec1, Vector3 linePoint2, Vector3 lineVec2)
    {
        closestPointLine1 = closestPointLine2 = Vector3.Zero;
        float a = lineVec1.LengthSquared(), b = Vector3.Dot(lineVec1, lineVec2), e = lineVec2.LengthSquared(), d = a * e - b * b;
        if (d == 0) return false;
        Vector3 r = linePoint1 - linePoint2;
        float c = Vector3.Dot(lineVec1, r), f = Vector3.Dot(lineVec2, r);
        closestPointLine1 = linePoint1 + lineVec1 * ((b * f - c * e) / d);
        closestPointLine2 = linePoint2 + lineVec2 * ((a * f - c * b) / d);
        return true;
    }

    /// <returns>False if the point lies within one unit of the line. Then `ret` is the point itself.</returns>
    public static bool GetClosestPointOnFiniteLine(out Vector3 ret, Vector3 point, Vector3 line_start, Vector3 line_end)
    {
        Vector3 line = line_end - line_start, way = line.Normalized();
        ret = line_start + way * Math.Clamp(Vector3.Dot(point - line_start, way), 0, line.Length());
        if (Vector3.DistanceSquared(ret, point) >= 1) return true;
        ret = point;
        return false;
    }

    /// <summary>Where the way from a higher point to a lower one crosses a given height. If it doesn't, the end that is closer to it.</summary>
    public static Vector3 PriesecnikY(Vector3 a, Vector3 b, float min)
    {
        if (a.Y > min && b.Y < min) return Vector3.Lerp(a, b, (a.Y - min) / (a.Y - b.Y));
        return a.Y < min ? a : b;
    }

    // ---------------------------------------------------------------- kicks

    /// <summary>The velocity that makes the ball land on the target, within 3 % of the distance.</summary>
    public static Vector3 NajdiVelocity(
        Vector3 startPosition, Vector3 targetPosition, Vector3 offset, float initialAngle, float angleOffset, float drag)
    {
        float distance = Vector3.Distance(startPosition, targetPosition);
        if (distance <= 0) return Vector3.Zero;
        Vector3 velocity = DajSem(startPosition, targetPosition, offset, initialAngle, angleOffset);
        float factor = 1, step = 0.1f;
        for (int i = 0; i < 9; i++)
        {
            Vector3 landing = KamDopadne(startPosition, velocity * factor, drag);
            if (Vector3.Distance(targetPosition, landing) / distance < 0.03f) break;
            if (Vector3.Distance(startPosition, landing) > distance) factor -= step /= 2;
            else factor += step;
        }
        return velocity * factor;
    }

    /// <summary>Like <see cref="NajdiVelocity"/>, but without air resistance.</summary>
    public static Vector3 DajSem(Vector3 currentPosition, Vector3 targetPosition, Vector3 offset, float initialAngle, float angleOffset)
    {
        Vector3 way = targetPosition + offset - currentPosition;
        float distance = way.Flat().Length(), drop = MathF.Max(0, -way.Y), angle = initialAngle * Mathx.Deg2Rad;
        float speed = MathF.Sqrt(0.5f * BallGravity.Length() * distance * distance / (drop + distance * MathF.Tan(angle))) / MathF.Cos(angle);
        if (!float.IsFinite(speed)) return Vector3.Zero;
        float yaw = way.X > 0 ? Mathx.Angle(way.Flat(), Vector3.UnitZ) : -Mathx.Angle(way.Flat(), Vector3.UnitZ);
        return Vector3.Transform(new Vector3(0, MathF.Sin(angle), MathF.Cos(angle)) * speed, Mathx.Turn(yaw + angleOffset));
    }

    /// <summary>
    /// The velocity of this size that makes the ball fly through a point. If the point is out of reach, the kick is as steep as helps.
    /// </summary>
    /// <param name="steepest">The most it may rise for each unit forwards.</param>
    public static Vector3 VelocityThrough(Vector3 from, Vector3 point, float speed, float drag, float steepest = 1)
    {
        Vector3 way = point - from, ahead = way.Flat().Normalized(), gravity = BallGravity, velocity = default;
        float distance = way.Flat().Length(), aimed = way.Y;
        for (int i = 0; i < 6; i++)
        {
            velocity = (ahead * distance + Vector3.UnitY * Math.Min(aimed, distance * steepest)).Normalized() * speed;
            aimed += way.Y - HeightAfter(distance, velocity);
        }
        return velocity;

        float HeightAfter(float far, Vector3 v)
        {
            Vector3 at = default, before = default;
            for (int i = 0; i < MostLandingSteps && Vector3.Dot(at, ahead) < far; i++)
            {
                before = at;
                Flight.Step(ref at, ref v, gravity, drag, Step);
            }
            float a = Vector3.Dot(before, ahead), b = Vector3.Dot(at, ahead);
            return b > a ? Mathx.Lerp(before.Y, at.Y, (far - a) / (b - a)) : at.Y;
        }
    }

    /// <summary>Where the ball first touches the ground.</summary>
    /// <remarks>PERF: compiled for speed at once, because it is called rarely but takes long.</remarks>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Vector3 KamDopadne(Vector3 position, Vector3 velocity, float drag)
    {
        Vector3 gravity = BallGravity, before = position;
        for (int i = 0; i < MostLandingSteps; i++)
        {
            before = position;
            Flight.Step(ref position, ref velocity, gravity, drag, Step);
            if (position.Y < Core.BallZeroY && velocity.Y < 0) break;
        }
        return PriesecnikY(before, position, Core.BallZeroY);
    }

    /// <summary>Where the ball stops bouncing.</summary>
    public static Vector3 KdeSkonci(Vector3 position, Vector3 velocity, float drag)
    {
        Vector3 gravity = BallGravity, before = position, roll = default;
        for (int i = 0; i < MostRestSteps; i++)
        {
            before = position;
            Flight.Step(ref position, ref velocity, gravity, drag, Step);
            if (velocity.LengthSquared() < 0.05f) break;
            if (position.Y >= Core.BallZeroY) continue;
            if (!BounceOnGround(before, ref position, ref velocity, ref roll, gravity.Y * Step)) break;
        }
        return PriesecnikY(before, position, Core.BallZeroY);
    }

    /// <summary>Where the ball comes to rest after bouncing and rolling.</summary>
    /// <param name="rolling">How much the grass brakes the ball, as a share of its weight.</param>
    public static Vector3 RollsOutAt(Vector3 position, Vector3 velocity, float drag, float rolling)
    {
        Vector3 roll = default;
        for (int i = 0; i < MostRestSteps && velocity != default; i++)
        {
            Vector3 before = position;
            Flight.Step(ref position, ref velocity, BallGravity, drag, Step);
            TouchGround(before, ref position, ref velocity, ref roll, rolling, Step);
            if (roll.LengthSquared() > velocity.Flat().LengthSquared()) roll = velocity.Flat(); // the grass slows the spin, too
        }
        return position;
    }

    /// <summary>Call this after each step of a flight: the ball bounces, or it rolls on and slows down.</summary>
    /// <param name="rolling">How much the grass brakes the ball, as a share of its weight.</param>
    internal static void TouchGround(Vector3 before, ref Vector3 position, ref Vector3 velocity, ref Vector3 roll, float rolling, float dt)
    {
        if (position.Y >= Core.BallZeroY) return;
        float gravity = BallGravity.Y;
        if (BounceOnGround(before, ref position, ref velocity, ref roll, gravity * dt)) return;
        Grip(ref velocity, ref roll, -gravity * dt);
        float speed = velocity.Flat().Length(), brake = rolling * -gravity * dt;
        velocity = speed > brake ? velocity.Flat() * (1 - brake / speed) : default;
        position.Y = Core.BallZeroY;
    }

    /// <param name="roll">The ball's spin, as the speed at which it would roll. A ball that has just been kicked doesn't spin yet.</param>
    /// <param name="fall">The speed that gravity adds in a step; negative.</param>
    /// <returns>False once the ball no longer bounces.</returns>
    private static bool BounceOnGround(Vector3 before, ref Vector3 position, ref Vector3 velocity, ref Vector3 roll, float fall)
    {
        if (velocity.Y > 0) return true; // just kicked, and still a little below the surface
        if (velocity.Y > 2 * fall) return false; // two steps of gravity alone are no bounce
        position = PriesecnikY(before, position, Core.BallZeroY);
        Grip(ref velocity, ref roll, (1 + GroundBounce) * -velocity.Y);
        velocity.Y *= -GroundBounce;
        return true;
    }

    /// <summary>
    /// The grass grips a sliding ball until it rolls. That costs speed, more so for a steep fall. A ball that already rolls loses none.
    /// </summary>
    /// <param name="push">The upward speed that the grass gives the ball.</param>
    private static void Grip(ref Vector3 velocity, ref Vector3 roll, float push)
    {
        Vector3 slip = velocity.Flat() - roll;
        float pace = slip.Length();
        if (pace <= 0) return;
        slip *= MathF.Min(GrassGrip * push, pace * LostUntilItRolls) / pace;
        velocity -= slip;
        roll += slip * (1 / LostUntilItRolls - 1);
    }

    // ---------------------------------------------------------------- runs

    /// <param name="aTargetSpeed">The target's velocity.</param>
    /// <param name="pos">The velocity with which the interceptor meets the target soonest.</param>
    public static bool CalculateInterceptCourse(
        Vector3 aTargetPos, Vector3 aTargetSpeed, Vector3 aInterceptorPos, float aInterceptorSpeed, out Vector3 pos)
    {
        pos = Vector3.Zero;
        Vector3 way = aTargetPos - aInterceptorPos;
        float c = way.LengthSquared();
        if (c <= 0) return false;
        float b = Vector3.Dot(aTargetSpeed, way), root = b * b - (aTargetSpeed.LengthSquared() - aInterceptorSpeed * aInterceptorSpeed) * c;
        if (root < 0.1f) return false;
        float rate = (MathF.Sqrt(root) - b) / c;
        if (rate < 1e-4f) return false;
        pos = way * rate + aTargetSpeed;
        return true;
    }

    public static int IntervalComparison(float x, float lowerBound, float upperBound) => x < lowerBound ? -1 : x > upperBound ? 1 : 0;
}
