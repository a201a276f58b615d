using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>The ball: who has it and had it, how it is kicked, and what it reports to the match.</summary>
public partial class Ball : FieldObject, IMovementParent
{
    private static Ball? instance;
    public static Ball? Instance => instance.Alive();

    /// <summary>The new owner; none when the ball is free.</summary>
    public event Action<BallOwner?>? OwnerChanged;

    public PhysicsBallMovement Movement { get; private set; } = null!;
    public virtual float SpeedMod => 1;
    public float Radius => Movement.Radius;

    // ---------------------------------------------------------------- who has it

    public virtual BallOwner? Owner { get; private set; }
    public bool HasOwner => Owner is not null;
    /// <summary>Who had or touched it last, before the owner.</summary>
    public virtual BallOwner? PreviousOwner { get; set; }
    public int ScorerId { get; private set; }
    public int AssisterId { get; private set; }

    public virtual void GiveTo(BallOwner? owner) { }
    /// <param name="force">Also make him the owner, without telling anybody.</param>
    public virtual void UpdateOwnership(BallOwner? newOwner, bool force) { }
    public virtual void OnOwnerChanged(BallOwner? o) => OwnerChanged?.Invoke(o);
    /// <summary>Nobody may catch it until he has kicked.</summary>
    public void Lock(BallOwner p) { }
    public void Unlock(BallOwner p) { }
    public bool CanCatch(BallOwner o) => false;

    // ---------------------------------------------------------------- where it is and goes

    /// <summary>The foot or hand that carries it; none: it is free.</summary>
    public virtual SceneObject? Parent { get; set; }
    public bool IsMoving => Movement.IsMoving;
    public bool IsMovingAI => false;
    public bool IsInactive => false;
    public bool IsInAir => Position.Y > 1;
    /// <summary>Where it will come down.</summary>
    public Vector3 Target => Movement.Target;
    /// <summary>Cell of the region grid below it.</summary>
    public int PositionToIndex => -1;
    public virtual bool IsBallMovingToTarget => false;
    public virtual void SetBallTargetVariables(bool changePos) { }
    public virtual void Stop() => Movement.Stop();

    // ---------------------------------------------------------------- marks

    /// <summary>Has touched the pitch since the kick.</summary>
    public bool HriskoHit { get; private set; }
    public bool CanBeFocused => HriskoHit;
    public bool WasReflected { get; private set; }
    public bool WasKickIn { get; private set; }
    public void SetWasKickIn() => WasKickIn = true;
    public bool IsPassed { get; private set; }
    public void SetIsPassed(bool p) => IsPassed = p;
    public bool OneTouchPassIsValid => false;
    public bool canBeAut { get; private set; } = true;
    /// <summary>The touch lines sleep, during a goalkeeper's kick.</summary>
    public void BlockAut(bool b) => canBeAut = !b;
    /// <summary>A throw-in has brought it back into play.</summary>
    public void WasAut() { }
    public virtual void ResetFlags(bool all) { }
    public void ResetGoalFlags() { }
    /// <summary>The ring around a ball that a player runs for.</summary>
    public void IsFocused(bool b) { }
    public void HideTargetMarker() { }

    // ---------------------------------------------------------------- kicks

    public void PassTo(Vector3 target, float passPower, bool isThrow, bool updateMarker, bool updateStats) { }
    public void ShootTo(Vector3 target, float shotPower, float angleMult = 1) { }
    public void SwipeShoot(Vector3 angleDir, float shotPower, float refDistance, bool gkMode) { }
    public void PenaltyShoot(Vector2 angle, float shotPower, bool left) { }
    public void CornerShoot(Vector2 angle, float shotPower, bool left, bool top) { }
    public void FreeKickShoot(Vector2 angle, float shotPower) { }

    // ---------------------------------------------------------------- life

    protected override void Awake() => instance = Instance ?? this;
    /// <summary>Once the stadium stands.</summary>
    public void Init() { }
    public void ReplayState(bool active, BallOwner? owner) { }
    /// <summary>Rolls the ball at the feet of whoever runs with it.</summary>
    public void UpdateMovementRotation(float amount, Vector3 direction) { }
}
