using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Something to knock over. It tells its level once when it falls, and where it was.</summary>
internal sealed class Target : Component
{
    private const float Shoved = 1; // a target counts once it has moved this far
    private const float TippedDegrees = 50; // or leans this much
    private const float LowestY = 0.1f; // deeper in the ground than this, it is lifted out
    private const float StillMoving = 0.15f; // slower than this it stands still
    private const float StillTurning = 0.3f;
    private static readonly float TippedUp = MathF.Cos(TippedDegrees * Mathx.Deg2Rad);

    private const float Creeps = 2; // a fallen target that is slower than this is braked by the grass
    private const float GrassHolds = 5; // drag of the grass (1/s)
    private const float GrassBrakes = 8; // the same for its spin
    private const float Hard = 8; // a faster ball knocks sparks off it

    private RigidBody body = null!;
    private float drag, angularDrag;
    private string fresh = "";

    public required PratciseData Parent { get; init; }
    /// <summary>How it looks when it is down. Empty: no change.</summary>
    public string Fallen { get; init; } = "";
    public Vector3 Home { get; private set; }
    /// <summary>It has fallen and been counted.</summary>
    public bool IsMarked { get; set; }
    /// <summary>It moves visibly. The last bit of creeping of a fallen target doesn't count.</summary>
    public bool IsMoving => Object.Active && !body.IsSleeping
        && (body.Velocity.Length() > (IsMarked ? Creeps : StillMoving) || body.AngularVelocity.Length() > (IsMarked ? Creeps : StillTurning));
    public RigidBody Body => body;

    /// <param name="kind">One of the toys that can fall.</param>
    /// <param name="fallen">How it looks when it is down.</param>
    public static Target Put(PratciseData level, string kind, Vector3 at, float yaw = 0, string fallen = "") =>
        Toys.Put(level.Object, kind, at, yaw).Add(new Target { Parent = level, Fallen = fallen });

    protected override void Awake()
    {
        (body, fresh) = (Get<RigidBody>()!, Object.Name);
        Home = Object.Position;
        (drag, angularDrag) = (body.Drag, body.AngularDrag);
    }

    /// <summary>Puts it there, upright and at rest, whatever has happened to it.</summary>
    public void SetDefaultPos(Vector3 at, float yaw)
    {
        Object.SetActive(true);
        Home = Object.Position = at;
        Object.Rotation = Mathx.Turn(yaw);
        body.Sleep();
        IsMarked = false;
        if (Fallen.Length > 0) Toys.Recolour(Object, fresh);
    }

    protected override void Update()
    {
        if (body.IsSleeping || body.IsKinematic) return;
        Vector3 at = Object.Position;
        if (at.Y < -LowestY) Object.Position = at with { Y = LowestY };
        bool down = Object.Up.Y < TippedUp || Vector3.DistanceSquared(at.Flat(), Home.Flat()) > Shoved * Shoved;
        if (down) ForceUpdateCounter();
        Vector3 velocity = body.Velocity;
        bool creeps = IsMarked && velocity.LengthSquared() < Creeps * Creeps && MathF.Abs(velocity.Y) < Creeps / 2;
        (body.Drag, body.AngularDrag) = creeps ? (GrassHolds, GrassBrakes) : (drag, angularDrag);
    }

    protected override void OnCollision(in Collision collision)
    {
        if (!IsMarked && collision.ApproachSpeed > Hard && collision.Other.Object.Layer == Layers.Ball) Parent.Cheer(collision.Point);
    }

    /// <summary>Counts it as down, even if it doesn't look like it.</summary>
    public void ForceUpdateCounter()
    {
        if (IsMarked) return;
        IsMarked = true;
        if (Fallen.Length > 0) Toys.Recolour(Object, Fallen);
        AudioManager.Instance?.Play(Cues.Knock, 0.6f, Object.Position);
        Parent.UpdateCounter(Object.Position);
        Parent.UpdateObject(Object);
    }
}
