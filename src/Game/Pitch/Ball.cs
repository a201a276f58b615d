using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// The ball and who has it. It is carried (attached to a foot or hand), free, or put down. Kicks and reports to the match are in files of their own.
/// </summary>
public partial class Ball : FieldObject
{
    private const float OneTouchPassTimeout = 1.25f; // seconds
    private const float InactiveAfter = 2; // seconds
    /// <summary>Seconds after a kick in which nobody can take the ball.</summary>
    internal const float CannotCatchTimeout = 0.15f;
    /// <summary>Degrees that the ball rolls for each unit that its carrier runs.</summary>
    private const float BaseRotationSpeed = 75;

    private static readonly Sole<Ball> One = new();
    public static Ball? Instance => One.Value;

    private IPitchGame? game;
    private Stadium? stadium;
    private SphereBody body = null!;
    private SceneObject? home;
    private float sinceKick, inactiveTimer;
    private Vector3 lastPlace;
    private Quaternion roll = Quaternion.Identity;
    private double oneTouchPassTime = double.NegativeInfinity;
    private bool locked;

    /// <summary>Passes the new owner, or null when the ball is free.</summary>
    public event Action<BallOwner?>? OwnerChanged;

    public PhysicsBallMovement Movement { get; private set; } = null!;
    /// <summary>Players who touch this volume take the ball. It is switched off while somebody has the ball.</summary>
    public Collider? ObtainCollider { get; set; }
    public float RotationSpeed { get; set; } = 1;

    /// <summary>The match or level being played. Looked up until there is one.</summary>
    private IPitchGame? Game => game is Component { Destroyed: false } ? game : game = World.First<IPitchGame>();

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        Type = FieldObjectType.Ball;
        One.Value ??= this;
        body = Get<SphereBody>()!;
        Movement = Get<PhysicsBallMovement>()!;
        home = Object.Parent;
        marks = new BallMarks(World);
        rest = new Rest(body, Physics);
    }

    /// <summary>Call this once the stadium exists.</summary>
    public void Init()
    {
        stadium = Stadium.Instance;
        if (!World.IsUnseen) _ = BallSampling.TrajectoryData; // so that the first penalty doesn't stutter
        bool bouncy = GameInfo.Instance.SpecialMode == SpecialMode.BouncyBall;
        body.Collider.Material = body.Collider.Material with { Bounce = bouncy ? 1 : 0.9f, BounceRule = bouncy ? Combine.Maximum : Combine.Average };
    }

    /// <summary>Whether somebody moved the ball between two frames. No kick takes it that far.</summary>
    public static bool WasMoved(Vector3 from, Vector3 to)
    {
        const float farthest = 4;
        return Vector3.DistanceSquared(from, to) > farthest * farthest;
    }

    // ---------------------------------------------------------------- who has it

    public virtual BallOwner? Owner { get; private set; }
    public bool HasOwner => Owner is not null;
    /// <summary>Who had or touched the ball last, before the current owner.</summary>
    public virtual BallOwner? PreviousOwner { get; set; }
    /// <summary>The last player who received the ball.</summary>
    public int ScorerId { get; private set; }
    /// <summary>The team-mate who passed to the scorer; 0 for none.</summary>
    public int AssisterId { get; private set; }

    /// <summary>Hands the ball over. Only a <see cref="BallOwner"/> who takes or releases it calls this.</summary>
    public virtual void GiveTo(BallOwner? newOwner)
    {
        inactiveTimer = 0;
        Stop();
        if (newOwner is null)
        {
            if (IsPassed) oneTouchPassTime = Time.Now;
            ResetFlags(all: false);
        }
        else
        {
            ResetFlags(all: true);
            IsPassed = false;
        }
        HideTargetMarker();
        if (ObtainCollider != null) ObtainCollider.Enabled = newOwner is null;
        if (newOwner == Owner) return;
        UpdateOwnership(newOwner, force: false);
        Owner = newOwner;
        if (Game is { IsMatch: true, IsPlaying: true }) GameStats.Instance?.UpdatePosession(newOwner);
        OnOwnerChanged(newOwner);
    }

    /// <summary>Keeps track of scorer and assister.</summary>
    /// <param name="force">Also makes him the owner, without an event.</param>
    public virtual void UpdateOwnership(BallOwner? newOwner, bool force)
    {
        if (Owner is not null && newOwner is null) PreviousOwner = Owner;
        else if (Owner is null && newOwner is not null)
        {
            bool assisted = PreviousOwner is { } passer && passer != newOwner && passer.ParentTeam == newOwner.ParentTeam;
            AssisterId = assisted ? PreviousOwner!.ID : 0;
            ScorerId = newOwner.ID;
        }
        if (force) Owner = newOwner;
    }

    /// <summary>Makes a player the last owner although he never had the ball under control.</summary>
    public void CountTouchOf(BallOwner who)
    {
        UpdateOwnership(who, force: true);
        UpdateOwnership(null, force: true);
    }

    public virtual void OnOwnerChanged(BallOwner? o) => OwnerChanged?.Invoke(o);

    /// <summary>Nobody else may take the ball until this player has kicked it.</summary>
    public void Lock(BallOwner p)
    {
        if (Owner is null || Owner == p) locked = true;
    }

    public void Unlock(BallOwner p)
    {
        if (Owner is null || Owner == p) locked = false;
    }

    public float SinceKick => sinceKick;
    public bool CanCatch(BallOwner o) => !locked && (!IsMoving || sinceKick > CannotCatchTimeout);

    // ---------------------------------------------------------------- where it is

    /// <summary>The foot or hand that carries the ball; null if it is free.</summary>
    public virtual SceneObject? Parent
    {
        get => body.IsKinematic && Object.Parent != home ? Object.Parent : null;
        set
        {
            if (value == null)
            {
                Object.SetParent(home.Alive());
                body.IsKinematic = false;
                body.Velocity = Vector3.Zero;
            }
            else
            {
                value.Get<BallAnchor>()?.Receive(Position, Object.Parent?.Get<BallAnchor>());
                Object.SetParent(value);
                body.IsKinematic = true;
                Object.LocalPosition = Vector3.Zero;
            }
            Movement.UpdateKinematicChange();
        }
    }

    /// <summary>For a set piece: the taker owns the ball, but it lies still while he runs up.</summary>
    public void LieAt(Vector3 spot)
    {
        Parent = null;
        Stop();
        Position = spot;
    }

    public override void SetPosition(Vector3 newPosition, bool useDefaultY) =>
        Position = useDefaultY ? newPosition with { Y = Core.BallZeroY } : newPosition;

    /// <summary>Where the ball is drawn: beside any player who would hide it. Only for what is seen; the game itself uses the position.</summary>
    public Vector3 SeenAt => Get<SeenBall>() is { } seen ? Position + seen.Aside : Position;

    public bool IsMoving => Movement.IsMoving;
    public bool IsMovingAI => IsMoving && body.Velocity.LengthSquared() > 0.5f;
    public override float Speed => body.Velocity.Length();
    /// <summary>The ball has lain still for a while.</summary>
    public bool IsInactive => inactiveTimer > InactiveAfter;
    public bool IsInAir => Position.Y > 1;
    /// <summary>The ball crossed the goal line close to the goal: it was meant to go in.</summary>
    public bool IsJustWide
    {
        get
        {
            const float wide = 16;
            float aside = MathF.Abs(Position.Z);
            return MathF.Abs(Position.X) > PitchMeasures.HalfLength - 1 && aside < PitchMeasures.GoalHalfWidth + wide
                && (aside > PitchMeasures.GoalHalfWidth || Position.Y > PitchMeasures.GoalHeight);
        }
    }
    /// <summary>Where the ball will come down.</summary>
    public Vector3 Target => Movement.Target;
    /// <summary>The cell of the region grid below the ball.</summary>
    public int PositionToIndex => Game?.RegionFactory?.RawWorldPosToValidIndex(Position) ?? -1;

    public virtual void Stop() => Movement.Stop();

    /// <summary>Rolls the ball by the distance that its carrier has run.</summary>
    public void UpdateMovementRotation(float amount, Vector3 direction)
    {
        if (!HasOwner) return;
        Vector3 axis = Vector3.Cross(Vector3.UnitY, direction).Normalized();
        if (axis != Vector3.Zero) roll = Quaternion.Normalize(Mathx.Turn(axis, amount * BaseRotationSpeed * RotationSpeed) * roll);
    }

    /// <summary>The ball will go in or just miss. A landing ring there would give the result away.</summary>
    private bool IsGoingForGoal
    {
        get
        {
            Vector3 pace = body.Velocity;
            float time = (PitchMeasures.HalfLength - Position.X * MathF.Sign(pace.X)) / MathF.Max(MathF.Abs(pace.X), 1);
            Vector3 there = Position + pace * time + FootballMath.BallGravity * (time * time / 2);
            return there.Y > 0 && MathF.Abs(there.Z) < PitchMeasures.GoalAreaHalfWidth;
        }
    }

    private void RollAtFeet()
    {
        Vector3 now = Position, way = (now - lastPlace).Flat();
        lastPlace = now;
        if (!World.IsUnseen) Mark(now);
        if (Owner is null or { BallInHands: true })
        {
            roll = Object.Rotation;
            return;
        }
        UpdateMovementRotation(way.Length(), way);
        Object.Rotation = roll; // the ball must not turn with the foot
    }

    /// <param name="active">True while a replay moves the ball. Afterwards it goes back to its owner or lies free.</param>
    public void ReplayState(bool active, BallOwner? owner)
    {
        if (active)
        {
            Object.SetParent(home.Alive());
            body.IsKinematic = true;
        }
        body.Collider.Enabled = !active;
        if (ObtainCollider != null) ObtainCollider.Enabled = !active && owner is null;
        if (active) return;
        if (owner is not null) GiveTo(owner);
        else Parent = null;
    }

    // ---------------------------------------------------------------- marks on the pitch

    private BallMarks marks = null!;

    private void Mark(Vector3 now)
    {
        SeenBall? seen = Get<SeenBall>();
        bool flies = Owner is null && !isInGoal && !isBehindGoal && seen is not { IsHidden: true };
        marks.Follow(SeenAt, PitchMeasures.UpToLine(now, IsInAir ? Movement.ComesDown : Target),
            flies && IsMoving && PitchMeasures.IsOnLawn(now) && !IsGoingForGoal,
            flies && PlayCounts && !isInAut, PlayCounts && seen is { IsLost: true, IsHidden: false }, Time.DeltaTime);
    }

    /// <summary>The user's player runs for the ball.</summary>
    public void IsFocused(bool b) => marks.IsFocused(b);
    /// <summary>Marks where the kick being prepared will go. Call this every frame.</summary>
    /// <param name="isLed">Arrow keys or a stick choose the side of the goal.</param>
    public void ShowAim(Vector3 at, float astray, bool isLed = false) => (marks.Aim, marks.IsLed) = ((at, astray), isLed);
    /// <summary>Where a ring shows that the ball will come down.</summary>
    public Vector3? Landing => marks.Landing;
    public void HideTargetMarker() => marks.HideTarget();
}
