namespace Corvane.Engine.Physics;

/// <summary>How the values of two materials are combined. If their rules differ, the later one in this list applies.</summary>
public enum Combine { Average, Minimum, Multiply, Maximum }

public sealed record PhysicsMaterial(
    float Bounce = 0.5f, float Friction = 0.4f, Combine BounceRule = Combine.Average, Combine FrictionRule = Combine.Average)
{
    public static float BounceOf(PhysicsMaterial a, PhysicsMaterial b) => Agree(a.Bounce, b.Bounce, a.BounceRule, b.BounceRule);
    public static float FrictionOf(PhysicsMaterial a, PhysicsMaterial b) => Agree(a.Friction, b.Friction, a.FrictionRule, b.FrictionRule);

    private static float Agree(float a, float b, Combine ruleA, Combine ruleB) => (Combine)Math.Max((int)ruleA, (int)ruleB) switch
    {
        Combine.Average => (a + b) / 2,
        Combine.Minimum => Math.Min(a, b),
        Combine.Multiply => a * b,
        _ => Math.Max(a, b),
    };
}
