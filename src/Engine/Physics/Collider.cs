using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>
/// A shape on its object. It is solid, or a trigger volume that only reports solid objects. An object with only colliders doesn't move by itself
/// (kinematic); with a <see cref="RigidBody"/> it falls. Contacts are reported to the components of both objects. The object's scale is ignored.
/// </summary>
public sealed class Collider : Component
{
    /// <summary>Nothing moves this far in one step, so the game must have moved it.</summary>
    private const float Jump = 2;

    private bool placed;

    public required Shape Shape { get; init; }
    /// <summary>Centre in the object's space.</summary>
    public Vector3 Center { get; set; }
    public bool IsTrigger { get; init; }
    public PhysicsMaterial Material { get; set; } = new();
    /// <summary>For objects that never move. Faster.</summary>
    public bool IsStatic { get; init; }
    /// <summary>Layers that it collides with. Both sides must allow it.</summary>
    public int Mask { get; set; } = ~0;

    // ---------------------------------------------------------------- its way through the current step

    internal Vector3 From, Velocity, Spin, Min, Max;
    private Vector3 to;
    private Quaternion rotation, toRotation;
    private bool upright;

    /// <summary>For triggers: the objects inside.</summary>
    internal readonly List<Collider> Inside = [];
    internal RigidBody? Falling;
    /// <summary>The ball that it belongs to.</summary>
    internal SphereBody? Ball;

    internal int LayerBit;

    internal Vector3 At(float time) => From + Velocity * time;
    internal bool Meets(Collider other) => (Mask & other.LayerBit) != 0 && (other.Mask & LayerBit) != 0;

    protected internal override void OnEnabled()
    {
        placed = false;
        Falling = Get<RigidBody>();
        Get<SphereBody>()?.Carry(this);
        if (IsTrigger) Inside.EnsureCapacity(24); // room for all players, so that later steps allocate nothing
        Physics.Add(this);
    }

    protected internal override void OnDisabled()
    {
        Physics.Remove(this);
        Inside.Clear();
    }

    /// <summary>Applies movements that the game has made since the last step.</summary>
    internal void Track(float dt)
    {
        SceneObject place = Object;
        LayerBit = 1 << place.Layer;
        Vector3 now = Center == Vector3.Zero ? place.Position : place.ToWorld(Center);
        Quaternion turned = place.Rotation, before = rotation;
        Spin = Velocity = Vector3.Zero;
        rotation = turned;
        if (Falling is { IsKinematic: false } body)
        {
            (From, Velocity, Spin) = (now, body.Velocity, body.AngularVelocity);
        }
        else
        {
            Vector3 way = now - to;
            bool moved = placed && way.LengthSquared() < Jump * Jump;
            From = moved ? to : now;
            if (moved) Velocity = way / dt;
            // Round upright shapes look the same at any yaw, so footballers cost nothing here.
            if (moved && turned != toRotation && Shape is Shape.Box)
            {
                rotation = toRotation;
                Spin = SpinBetween(toRotation, turned, dt);
            }
        }
        (to, toRotation) = (now, turned);
        if (!placed || rotation != before)
            upright = MathF.Abs(rotation.X) + MathF.Abs(rotation.Z) < 1e-6f && (Shape is not Shape.Box || MathF.Abs(rotation.Y) < 1e-6f);
        placed = true;

        Vector3 extent = Shape.Extent, end = From + Velocity * dt;
        if (Spin != Vector3.Zero) extent = new Vector3(extent.Length());
        else if (!upright) extent = Turned(extent, rotation);
        Min = Vector3.Min(From, end) - extent;
        Max = Vector3.Max(From, end) + extent;
    }

    /// <summary>Updates the position for queries between two steps.</summary>
    internal void Look()
    {
        if (!placed) Track(1);
        Vector3 shift = (Center == Vector3.Zero ? Object.Position : Object.ToWorld(Center)) - From;
        (From, Min, Max) = (From + shift, Min + shift, Max + shift);
    }

    /// <summary>Distance of a point from the surface at a moment within this step.</summary>
    internal float Distance(Vector3 point, float time, out Vector3 normal)
    {
        Vector3 local = point - At(time);
        if (upright && Spin == Vector3.Zero) return Shape.Distance(local, out normal);
        Quaternion turn = Spin == Vector3.Zero ? rotation : Turn(Spin, time) * rotation;
        float distance = Shape.Distance(Vector3.Transform(local, Quaternion.Conjugate(turn)), out normal);
        normal = Vector3.Transform(normal, turn);
        return distance;
    }

    private static Quaternion Turn(Vector3 spin, float time)
    {
        float speed = spin.Length();
        return speed * time < 1e-9f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(spin / speed, speed * time);
    }

    private static Vector3 SpinBetween(Quaternion a, Quaternion b, float dt)
    {
        Quaternion d = b * Quaternion.Conjugate(a);
        if (d.W < 0) d = -d;
        var axis = new Vector3(d.X, d.Y, d.Z);
        float sine = axis.Length();
        return sine < 1e-6f ? Vector3.Zero : axis * (2 * MathF.Atan2(sine, d.W) / (sine * dt));
    }

    private static Vector3 Turned(Vector3 extent, Quaternion q) =>
        Vector3.Abs(Vector3.Transform(extent with { Y = 0, Z = 0 }, q))
        + Vector3.Abs(Vector3.Transform(extent with { X = 0, Z = 0 }, q))
        + Vector3.Abs(Vector3.Transform(extent with { X = 0, Y = 0 }, q));
}

/// <param name="Other">The other object. The normal points away from it.</param>
public readonly record struct Collision(Collider Other, Vector3 Point, Vector3 Normal, float ApproachSpeed);

public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
