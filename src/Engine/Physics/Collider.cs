using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>
/// A form on its object: solid for balls and bodies, or, as a trigger, a volume that only reports. An object with colliders
/// alone stands still or is moved by the game (kinematic); with a <see cref="RigidBody"/> it falls.
/// Both sides of a meeting are told: the volume's components and those of what came into it.
/// </summary>
public sealed class Collider : Component
{
    public required Shape Shape { get; init; }
    /// <summary>Centre in the object's own space.</summary>
    public Vector3 Center { get; set; }
    public bool IsTrigger { get; init; }
    public PhysicsMaterial Material { get; set; } = new();
    /// <summary>True for what never moves: cheaper.</summary>
    public bool IsStatic { get; init; }

    protected internal override void OnEnabled() => Physics.Add(this);
    protected internal override void OnDisabled() => Physics.Remove(this);
}

public readonly record struct Collision(Collider Other, Vector3 Point, Vector3 Normal, float ApproachSpeed);

public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
