using System.Numerics;
using Corvane.Engine.Scenes;
using Jitter2.LinearMath;

namespace Corvane.Engine.Physics;

/// <summary>Lets its object fall and tumble. Its shape consists of the solid colliders on the object: add them first.</summary>
public sealed class RigidBody : Component
{
    private Vector3 velocity, angularVelocity;
    private bool kinematic, laidDown;

    internal Jitter2.Dynamics.RigidBody? Body;
    /// <summary>Position after the last step. If it is different now, the game has moved the object.</summary>
    internal Vector3 Left;
    internal Quaternion LeftTurned;
    /// <summary>Centre of mass in the object's space: the centre of its colliders.</summary>
    internal Vector3 Middle;

    public float Mass { get; init; } = 1;
    public float GravityScale { get; set; } = 1;
    /// <summary>Share of speed and spin that it loses per second.</summary>
    public float Drag { get; set; } = 0.2f;
    public float AngularDrag { get; set; } = 1.2f;
    /// <summary>Maximum speed, however hard it is hit. Keeps explosions on the pitch.</summary>
    public float MaxSpeed { get; set; } = 60;
    /// <summary>Radians per second.</summary>
    private const float MaxSpin = 20;

    /// <summary>The game moves it, and physics doesn't affect it. When released, it starts at rest.</summary>
    public bool IsKinematic
    {
        get => kinematic;
        set
        {
            if (kinematic == value) return;
            kinematic = value;
            Stop();
            if (Body != null) Body.MotionType = FallingBodies.MotionOf(this);
        }
    }

    /// <summary>It is at rest and costs nothing until something touches it.</summary>
    public bool IsSleeping => laidDown || Body is { IsActive: false };

    public Vector3 Velocity
    {
        get => Body == null ? velocity : Body.Velocity;
        set
        {
            velocity = value;
            if (Body == null || kinematic) return;
            Body.Velocity = value;
            WakeUp();
        }
    }

    public Vector3 AngularVelocity => Body == null ? angularVelocity : Body.AngularVelocity;

    /// <summary>Puts it to rest at once, with everything that touches it.</summary>
    public void Sleep()
    {
        Stop();
        Body?.SetActivationState(false);
        laidDown = true;
    }

    public void WakeUp()
    {
        laidDown = false;
        Body?.SetActivationState(true);
    }

    private void Stop()
    {
        velocity = angularVelocity = Vector3.Zero;
        if (Body != null) Body.Velocity = Body.AngularVelocity = JVector.Zero;
    }

    protected internal override void OnEnabled()
    {
        foreach (Component part in Object.Components)
            if (part is Collider { IsTrigger: false } solid) solid.Falling = this;
        Physics.Add(this);
    }

    protected internal override void OnDisabled()
    {
        (velocity, angularVelocity) = (Velocity, AngularVelocity);
        Physics.Remove(this);
    }

    /// <summary>An impulse at a point in the world. Away from the centre, it also makes the object spin.</summary>
    public void Push(Vector3 impulse, Vector3 point)
    {
        if (Body is not { } body || kinematic) return;
        WakeUp();
        body.ApplyImpulse(impulse, point);
    }

    /// <summary>Applies gravity and limits the speed.</summary>
    /// <returns>The current speed.</returns>
    internal float Hurry(Vector3 gravity, float dt)
    {
        if (kinematic || Body is not { IsActive: true } body) return 0;
        float speed = body.Velocity.Length(), spin = body.AngularVelocity.Length();
        if (speed > MaxSpeed) body.Velocity *= MaxSpeed / speed;
        if (spin > MaxSpin) body.AngularVelocity *= MaxSpin / spin;
        body.Damping = (Drag * dt, AngularDrag * dt);
        if (GravityScale != 1) body.AddForce(gravity * ((GravityScale - 1) * Mass), wakeup: false);
        return MathF.Min(speed, MaxSpeed);
    }

    internal void EndStep()
    {
        laidDown = false;
        if (kinematic || Body is not { IsActive: true } body) return;
        Object.Rotation = LeftTurned = body.Orientation;
        Object.Position = body.Position - Vector3.Transform(Middle, LeftTurned);
        Left = Object.Position;
    }

    /// <summary>Change of speed of a point in a direction, per unit of impulse.</summary>
    internal float Lightness(Vector3 point, Vector3 direction)
    {
        if (Body is not { } body || kinematic) return 0;
        JVector arm = (JVector)point - body.Position, along = direction;
        JVector turn = JVector.Transform(JVector.Cross(arm, along), body.InverseInertia);
        return body.Data.InverseMassVector.X + JVector.Dot(JVector.Cross(turn, arm), along);
    }
}
