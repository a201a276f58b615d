using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Physics;

/// <summary>
/// A ball whose flight can be predicted exactly (see <see cref="Flight"/>). It bounces correctly at every speed and never passes through anything.
/// First add a solid sphere collider to the same object.
/// </summary>
public sealed partial class SphereBody : Component
{
    private Vector3 position, previous, shown, velocity;
    private bool kinematic;
    private float restTime;
    /// <summary>It is lying on something.</summary>
    private bool isGrounded;
    /// <summary>Its own shape, and trigger volumes that move with it.</summary>
    private readonly List<Collider> parts = [];

    public Collider Collider { get; private set; } = null!;
    public float Radius { get; private set; }
    public float Mass { get; set; } = 1;
    public float Drag { get; set; }
    public float AngularDrag { get; set; }
    /// <summary>Share of its weight that slows it down while rolling.</summary>
    public float Rolling { get; set; }
    /// <summary>Inertia in m·r²; 2/3 is a hollow ball. A smaller value loses less speed when it lands and starts to roll.</summary>
    private const float InertiaFactor = 2f / 3;
    public float GravityScale { get; set; } = 1;
    /// <summary>Visible share of its spin. At sixty frames per second, a correctly rolling ball seems to stand still or to roll back.</summary>
    public float ShownSpin { get; set; } = 1;
    /// <summary>If it is slower than this on the ground, it soon stops.</summary>
    private const float SleepSpeed = 0.35f;

    /// <summary>It passes through this collider: the player who has just kicked it.</summary>
    public Collider? Ignored { get; set; }

    public Vector3 Gravity => Physics.Gravity * GravityScale;
    public Vector3 AngularVelocity { get; set; }
    /// <summary>Its exact position. On the screen, it is drawn on the way there.</summary>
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

    /// <summary>The game moves it, for example while somebody carries it. Physics doesn't affect it.</summary>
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

    /// <summary>Increases whenever the game interrupts the ball's flight. Older reports about the flight are then invalid.</summary>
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

    /// <summary>From now on, this volume moves with the ball.</summary>
    internal void Carry(Collider c)
    {
        c.Ball = this;
        if (!parts.Contains(c)) parts.Add(c);
    }

    protected internal override void OnEnabled() => Physics.Add(this);
    protected internal override void OnDisabled() => Physics.Remove(this);

    /// <summary>If the game has moved the ball since the last frame, it continues from there.</summary>
    private void TakeOver()
    {
        Vector3 now = Object.Position;
        if (now == shown) return;
        position = previous = shown = now;
        WakeUp();
    }

    /// <summary>Frames and physics steps don't coincide, so the ball is drawn between two steps.</summary>
    internal void Show(float part)
    {
        if (kinematic) return;
        if (Object.Position != shown) return;
        Object.Position = Vector3.Lerp(previous, position, part);
        shown = Object.Position;
    }
}
