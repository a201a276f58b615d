using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>Tells when a free ball has come to rest, even if it balances on an edge or trembles between two boxes.</summary>
internal sealed class Rest(SphereBody body, PhysicsSpace physics)
{
    /// <summary>Includes the roof of a goal: a penalty that ends up there is over.</summary>
    private const int CanLieOn = 1 << Layers.Ground | 1 << Layers.GoalFrame | 1 << Layers.Net | 1 << Layers.Obstacle;
    /// <summary>
    /// Seconds. A ball that balances on the edge of the bar has nothing right below it, so it only counts as resting after this time.
    /// </summary>
    private const float BalancedFor = 1;
    // A ball that has hardly moved for a while is at rest, even if physics still shakes it.
    private const float TremblesFor = 2; // seconds
    private const float Tremble = 0.3f; // units

    private float sleptFor, trembledFor;
    private Vector3 tremblesAt;

    public void Begin() => trembledFor = 0;

    public bool HasCome(float dt)
    {
        Vector3 at = body.Object.Position;
        sleptFor = body.IsSleeping ? sleptFor + dt : 0;
        trembledFor += dt;
        if (Vector3.DistanceSquared(tremblesAt, at) > Tremble * Tremble) (tremblesAt, trembledFor) = (at, 0);
        return trembledFor >= TremblesFor
            || (body.IsSleeping && (sleptFor > BalancedFor || physics.Raycast(at, -Vector3.UnitY, 0.5f, CanLieOn, out _)));
    }
}
