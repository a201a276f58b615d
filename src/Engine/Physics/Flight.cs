using System.Numerics;

namespace Corvane.Engine.Physics;

/// <summary>The formula for the flight of balls, used both to simulate and to predict it.</summary>
public static class Flight
{
    public static void Step(ref Vector3 position, ref Vector3 velocity, Vector3 gravity, float drag, float dt)
    {
        Accelerate(ref velocity, gravity, drag, dt);
        position += velocity * dt;
    }

    public static void Accelerate(ref Vector3 velocity, Vector3 gravity, float drag, float dt) =>
        velocity = velocity * (1 - dt * drag) + gravity * dt;
}
