using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>
/// A ball whose flight can be foretold to the bit: v ← v·(1 − dt·drag) + g·dt, p ← p + v·dt. It bounces truly at every speed
/// and never passes through anything.
/// </summary>
public sealed class SphereBody : Component
{
    public float Radius { get; init; } = 0.25f;
    public float Mass { get; set; } = 1;
    public float Drag { get; set; }
    public float AngularDrag { get; set; }
    public Vector3 Velocity { get; set; }
    public Vector3 AngularVelocity { get; set; }
    /// <summary>Carried or put down: the game places it, nothing pushes it.</summary>
    public bool IsKinematic { get; set; }
    public bool IsSleeping { get; private set; }
}
