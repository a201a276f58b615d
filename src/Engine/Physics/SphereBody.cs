using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>
/// A ball whose flight can be foretold to the bit (see <see cref="Flight"/>). It bounces truly at every speed and never
/// passes through anything. Needs a solid sphere as collider on the same object, added before it.
/// </summary>
public sealed partial class SphereBody : Component
{
    private Vector3 position, previous, shown, velocity;
    private bool kinematic;
    private float restTime;
    /// <summary>Lies on something.</summary>
    private bool isGrounded;
    /// <summary>Its own form and the volumes it carries.</summary>
    private readonly List<Collider> parts = [];

    public Collider Collider { get; private set; } = null!;
    public float Radius { get; private set; }
    public float Mass { get; set; } = 1;
    public float Drag { get; set; }
    public float AngularDrag { get; set; }
    /// <summary>Part of its weight that brakes it while it rolls.</summary>
    public float Rolling { get; set; }
    /// <summary>Inertia in m·r²: 2/3 is a hollow ball. A smaller one loses less pace when it lands and begins to roll.</summary>
    private const float InertiaFactor = 2f / 3;
    public float GravityScale { get; set; } = 1;
    /// <summary>Part of its spin that one sees. At sixty pictures a second a truly rolling ball seems to stand still or to roll back.</summary>
    public float ShownSpin { get; set; } = 1;
    /// <summary>Slower than this on the ground, it lies down after a moment.</summary>
    private const float SleepSpeed = 0.35f;

    /// <summary>Whom it passes through: the kicker it has just left.</summary>
    public Collider? Ignored { get; set; }

    public Vector3 Gravity => Physics.Gravity * GravityScale;
    public Vector3 AngularVelocity { get; set; }
    /// <summary>Where it really is: pictures show it on its way there.</summary>
    public Vector3 Place => position;
    public bool IsSleeping { get; private set; }

    public Vector3 Velocity
    {
        get => velocity;
        set
        {
            velocity = value;
            if (value != Vector3.Zero) WakeUp();
        }
    }

    /// <summary>Carried or put down: the game places it, nothing pushes it.</summary>
    public bool IsKinematic
    {
        get => kinematic;
        set
        {
            if (kinematic == value) return;
            kinematic = value;
            velocity = AngularVelocity = Vector3.Zero;
            position = previous = shown = Object.Position;
            Version++;
            WakeUp();
        }
    }

    /// <summary>Grows whenever the game takes the ball out of its flight: what was still to be reported of it is void.</summary>
    internal int Version { get; private set; }

    public void Sleep()
    {
        IsSleeping = true;
        velocity = AngularVelocity = Vector3.Zero;
    }

    private void WakeUp()
    {
        IsSleeping = false;
        restTime = 0;
    }

    protected internal override void Awake()
    {
        foreach (Component part in Object.Components)
        {
            if (part is not Collider c) continue;
            Carry(c);
            if (!c.IsTrigger) Collider = c;
        }
        if (Collider == null) throw new InvalidOperationException($"{Object} needs a solid sphere before its {nameof(SphereBody)}");
        Radius = Collider.Shape.Extent.X;
        position = previous = shown = Object.Position;
    }

    /// <summary>From now on the volume goes wherever the ball flies.</summary>
    internal void Carry(Collider c)
    {
        c.Ball = this;
        if (!parts.Contains(c)) parts.Add(c);
    }

    protected internal override void OnEnabled() => Physics.Add(this);
    protected internal override void OnDisabled() => Physics.Remove(this);

    /// <summary>Has the game put it somewhere else since the last picture? Then it flies on from there.</summary>
    private void TakeOver()
    {
        Vector3 now = Object.Position;
        if (now == shown) return;
        position = previous = shown = now;
        WakeUp();
    }

    /// <summary>Steps and pictures have different rhythms: between two steps it is shown on its way.</summary>
    internal void Show(float part)
    {
        if (kinematic) return;
        if (Object.Position != shown) return;
        Object.Position = Vector3.Lerp(previous, position, part);
        shown = Object.Position;
    }
}
