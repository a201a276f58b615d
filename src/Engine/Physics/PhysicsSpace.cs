using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>All solid things and trigger volumes of a world; moved once per fixed step, after the components.</summary>
public sealed class PhysicsSpace(World world)
{
    public World World { get; } = world;
    public Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    internal void Add(Collider collider) { }
    internal void Remove(Collider collider) { }
    internal void Step(float dt) { }

    public bool Raycast(Vector3 from, Vector3 direction, float length, int mask, out RayHit hit)
    {
        hit = default;
        return false;
    }
}
