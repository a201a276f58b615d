using System.Numerics;

namespace Corvane.Engine.Physics;

/// <summary>Convex forms around their own centre; sizes are full sizes, capsules and cylinders stand upright.</summary>
public abstract record Shape
{
    public sealed record Box(Vector3 Size) : Shape;
    public sealed record Sphere(float Radius) : Shape;
    /// <param name="Radius">Of the round ends and the trunk.</param>
    /// <param name="Height">From end to end, both caps included.</param>
    public sealed record Capsule(float Radius, float Height) : Shape;
    public sealed record Cylinder(float Radius, float Height) : Shape;
}

/// <summary>How two materials agree on one value; of a pair the rule further down this list wins.</summary>
public enum Combine { Average, Minimum, Multiply, Maximum }

public sealed record PhysicsMaterial(float Bounce = 0.5f, float Friction = 0.4f, Combine BounceRule = Combine.Average, Combine FrictionRule = Combine.Average);
