using System.Numerics;

namespace Corvane.Engine.Physics;

/// <summary>Moves the ball through one step, from contact to contact.</summary>
public sealed partial class SphereBody
{
    private const int MostContacts = 16;
    private const float Touching = 1e-4f, TimeToLieDown = 0.25f;

    internal readonly record struct Piece(Vector3 From, Vector3 To, float Start, float End);
    internal readonly record struct Contact(Collider Other, Vector3 Point, Vector3 Normal, float Time, float ApproachSpeed);

    internal readonly List<Piece> Path = new(MostContacts + 1);
    internal readonly List<Contact> Contacts = new(MostContacts + 1);
    private readonly List<Collider> near = new(128);

    internal void Step(List<Collider> solids, float dt)
    {
        Move(solids, dt);
        Vector3 min = position, max = position;
        foreach (Piece piece in Path) (min, max) = (Vector3.Min(min, piece.From), Vector3.Max(max, piece.From));
        foreach (Collider c in parts) (c.Min, c.Max) = (min - c.Shape.Extent, max + c.Shape.Extent);
    }

    private void Move(List<Collider> solids, float dt)
    {
        Path.Clear();
        Contacts.Clear();
        if (kinematic)
        {
            Vector3 now = Object.Position, way = now - position;
            // If the game has moved it, it wasn't in between.
            Path.Add(new Piece(way.LengthSquared() < 4 ? position : now, now, 0, dt));
            position = previous = shown = now;
            return;
        }
        TakeOver();
        previous = position;
        if (IsSleeping)
        {
            Path.Add(new Piece(position, position, 0, dt));
            return;
        }

        Flight.Accelerate(ref velocity, Gravity, Drag, dt);
        AngularVelocity *= 1 - AngularDrag * dt;
        isGrounded = false;
        FindNear(solids, dt);
        LeaveOverlaps();

        float time = 0;
        for (int i = 0; i < MostContacts && time < dt; i++)
        {
            Collider? met = FirstMet(velocity, time, dt - time, onlyStatic: false, out float after, out Vector3 normal);
            Vector3 from = position;
            position += velocity * after;
            Path.Add(new Piece(from, position, time, time + after));
            time += after;
            if (met == null) break;
            Bounce(met, normal, time, dt);
        }
        if (isGrounded) Roll(dt);
        Object.Position = shown = position;
        if (AngularVelocity.LengthSquared() is var spin && spin > 1e-4f)
        {
            float speed = MathF.Sqrt(spin);
            Object.Rotation = Quaternion.CreateFromAxisAngle(AngularVelocity / speed, speed * ShownSpin * dt) * Object.Rotation;
        }
    }

    private void FindNear(List<Collider> solids, float dt)
    {
        near.Clear();
        var reach = new Vector3(velocity.Length() * dt + Radius + 0.05f);
        Vector3 min = position - reach, max = position + reach;
        for (int i = 0; i < solids.Count; i++)
        {
            Collider c = solids[i];
            if (c.Min.X > max.X || c.Max.X < min.X || c.Min.Z > max.Z || c.Max.Z < min.Z || c.Min.Y > max.Y || c.Max.Y < min.Y) continue;
            if (c != Collider && c != Ignored && c.Meets(Collider)) near.Add(c);
        }
    }

    /// <summary>Moves the ball out of objects that have moved into it, but never through a wall.</summary>
    private void LeaveOverlaps()
    {
        for (int pass = 0; pass < 4; pass++)
        {
            bool any = false;
            for (int i = 0; i < near.Count; i++)
            {
                float depth = Radius - near[i].Distance(position, 0, out Vector3 normal);
                if (depth <= 1e-3f) continue;
                any = true;
                Vector3 push = normal * depth;
                if (!near[i].IsStatic && FirstMet(push, 0, 1, onlyStatic: true, out float part, out _) != null) push *= part;
                position += push;
                Bounce(near[i], normal, 0, 0);
            }
            if (!any) return;
        }
    }

    /// <summary>
    /// The first contact on a straight path within <paramref name="most"/> seconds. It advances by the distance that is certainly free, because the
    /// closest surface can't be reached earlier.
    /// </summary>
    private Collider? FirstMet(Vector3 way, float start, float most, bool onlyStatic, out float after, out Vector3 normal)
    {
        after = most;
        normal = default;
        Collider? met = null;
        for (int i = 0; i < near.Count; i++)
        {
            Collider c = near[i];
            if (onlyStatic && !c.IsStatic) continue;
            Vector3 approach = way - c.Velocity;
            float rim = c.Spin == Vector3.Zero ? 0 : c.Spin.Length() * c.Shape.Extent.Length();
            float t = 0;
            for (int k = 0; k < 64; k++)
            {
                Vector3 p = position + way * t;
                float gap = c.Distance(p, start + t, out Vector3 n) - Radius;
                float closing = rim - Vector3.Dot(approach, n);
                if (closing <= 1e-5f) break;
                if (gap <= Touching)
                {
                    if (rim > 0 && Vector3.Dot(way - SpeedAt(c, p - n * Radius, start + t), n) >= -1e-5f) break;
                    if (met != null && t >= after) break;
                    (met, after, normal) = (c, t, n);
                    break;
                }
                t += MathF.Max(gap, Touching) / closing;
                if (t >= after) break;
            }
        }
        return met;
    }

    private static Vector3 SpeedAt(Collider c, Vector3 point, float time) =>
        c.Spin == Vector3.Zero ? c.Velocity : c.Velocity + Vector3.Cross(c.Spin, point - c.At(time));

    private void Bounce(Collider other, Vector3 normal, float time, float dt)
    {
        Vector3 arm = normal * -Radius, point = position + arm;
        Vector3 slip = velocity + Vector3.Cross(AngularVelocity, arm) - SpeedAt(other, point, time);
        float approach = -Vector3.Dot(slip, normal);
        if (normal.Y > 0.7f) isGrounded = true;
        if (approach <= 0) return;

        // The speed that gravity alone gives within two steps isn't a bounce. Otherwise a resting ball would tremble forever.
        float still = 2 * Gravity.Length() * dt + 0.05f;
        float bounce = approach < still ? 0 : PhysicsMaterial.BounceOf(Collider.Material, other.Material);
        float lightness = 1 / Mass, push = (1 + bounce) * approach / (lightness + (other.Falling?.Lightness(point, normal) ?? 0));
        Vector3 impulse = normal * push;

        Vector3 sliding = slip + normal * approach;
        float slide = sliding.Length();
        if (slide > 1e-6f)
        {
            Vector3 along = sliding / slide;
            float yields = lightness + lightness / InertiaFactor + (other.Falling?.Lightness(point, along) ?? 0);
            impulse -= along * MathF.Min(slide / yields, PhysicsMaterial.FrictionOf(Collider.Material, other.Material) * push);
        }
        velocity += impulse * lightness;
        AngularVelocity += Vector3.Cross(arm, impulse) * (lightness / (InertiaFactor * Radius * Radius));
        other.Falling?.Push(-impulse, point);
        if (Contacts.Count < MostContacts) Contacts.Add(new Contact(other, point, normal, time, approach));
    }

    private void Roll(float dt)
    {
        float speed = velocity.Length(), brake = Rolling * Gravity.Length() * dt;
        float left = speed > brake ? 1 - brake / speed : 0;
        velocity *= left;
        AngularVelocity *= left;
        restTime = speed < SleepSpeed ? restTime + dt : 0;
        if (restTime > TimeToLieDown) Sleep();
    }
}
