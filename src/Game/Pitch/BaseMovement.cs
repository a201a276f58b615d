using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>Whoever is moved; his factor on all speeds.</summary>
public interface IMovementParent
{
    float SpeedMod { get; }
}

/// <summary>Common ground of things that go from one place to another.</summary>
public abstract class BaseMovement : Component
{
    public float Radius { get; set; } = 0.5f;
    public float Acceleration { get; set; } = 3;
    /// <summary>Height at which it rests on the pitch.</summary>
    public float defaultY = Core.BallZeroY;

    public bool IsMoving { get; protected set; }
    /// <summary>Where the current move or flight ends.</summary>
    public Vector3 Target { get; protected set; }
    public IMovementParent? Parent { get; private set; }

    public virtual void Init(IMovementParent parent) => Parent = parent;
    public virtual void Stop() => IsMoving = false;
    public abstract void MoveTo(Vector3 target, bool allowSprint = false, bool moveFocus = false, Action? callback = null, float angleMult = 1);
}
