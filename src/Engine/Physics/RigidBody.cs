using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>Lets its object fall, tumble and be knocked over.</summary>
public sealed class RigidBody : Component
{
    public float Mass { get; set; } = 1;
    public Vector3 Velocity { get; set; }
    public Vector3 AngularVelocity { get; set; }
}
