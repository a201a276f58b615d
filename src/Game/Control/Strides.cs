using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>Where he is told to run, and how he stops.</summary>
internal sealed class Strides(NewPlayerController legs) : LegsPart(legs)
{
    private const float PivotAngle = 135, SharpTurn = 0.9f, TooNear = 0.1f;
    /// <summary>Players of the computer have weight: they turn at most so many degrees a second, and brake for it. The user's obey at once.</summary>
    private const float TurnStanding = 430, TurnSprinting = 260, BrakeFrom = 35, BrakeFully = 140, SlowestTurn = 0.25f;

    /// <summary>How fast the user's wish to turn is taken up, per second.</summary>
    private const float TurnSpeed = 8;
    /// <summary>The wider his curves, the more passes he misses: at 4 every third that would have arrived.</summary>
    private const float RotSpeed = 10;
    /// <summary>Seconds in which the lean into a turn settles.</summary>
    private const float LocomotionDirectionSpeed = 0.1f, LocomotionDirectionSpeedWBall = 0.25f;
    /// <summary>Seconds to reach the wanted speed.</summary>
    private const float Acceleration = 0.15f, AccelerationWBall = 0.25f, AccelerationPenaltyMode = 0.15f, Decceleration = 0.25f;
    private const float WalkingMaxSpeed = 0.15f, SprintMovementMult = 2;
    /// <summary>Defenders are a little faster while their side is without the ball.</summary>
    private const float DefenderMovementMult = 1.1f;

    private readonly Queue<Vector3> movementPath = [];
    private Action? movementCallback, pathFinishedCallback;
    private Action? pathReached; // kept, so that the legs of a path make no garbage

    public Vector3 MoveTarget { get; private set; }
    public Vector3 DesiredDir { get; private set; }
    public Vector3 TimedDir { get; set; }
    public Vector3 Struggle { get; set; }
    public float Speed { get; set; }
    public float TurnDot { get; private set; }
    private float tempVelocity, tempSpeed, direction, angle, speedMul = 1, lockedTurnSpeed = 1;
    public bool SprintIsAllowed { get; private set; }
    private float orderTime;
    private long orderFrame = -1;
    public bool PushesOn { get; private set; }
    public bool FeetAreFixed { get; private set; }
    public bool LockedOnBall { get; set; }
    public bool WasLockedOnBall { get; set; }
    public bool HasInput { get; set; }
    public bool HadInput { get; set; }
    private bool isWalking;

    /// <summary>The cap that the last order ran under.</summary>
    public float MaxSpeed { get; private set; }
    public bool IsWalking => isWalking;
    public bool IsLockedOnBall => LockedOnBall;
    public bool LockedMovement => FeetAreFixed;
    public void LockMovement(bool m) => FeetAreFixed = m;
    public void SetLockedTurnSpeed(float f) => lockedTurnSpeed = Math.Clamp(f, 0, 10);
    public void SetMaxSpeed(float m) => speedMul = Mathx.Clamp01(m);
    private bool HasWeight => !Legs.IsKeeper && (!Player.IsPlayerControlled || Game is { IsPlaying: false, IsMatch: true });

    // ---------------------------------------------------------------- orders

    /// <summary>The stick is meant as the camera sees the pitch.</summary>
    public bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        if (isDirection && Legs.IsStaggering) Struggle = StickView.OnPitch(Legs.World, dest);
        if ((LockedOnBall && !Legs.BallHasPassed) || (!Legs.IsKeeper && (Legs.IsSlideFull() || Legs.IsStaggerFallFull))) return false;
        Legs.LockOnBall(false);
        HasInput = true;
        return Legs.MovePlayerTo(-StickView.OnPitch(Legs.World, dest), allowSprint, isDirection, callback);
    }

    public bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        if (!isDirection)
        {
            dest.Y = Legs.DefaultY;
            if (Vector3.DistanceSquared(Player.Position, dest) < TooNear * TooNear) return false;
        }
        Legs.InactivityTimer = 0;
        PushesOn = !FeetAreFixed;
        angle = direction = tempSpeed = 0;
        Legs.HasTarget = !isDirection;
        if (isDirection) DesiredDir = -dest.Flat();
        else
        {
            MoveTarget = dest;
            if (callback != null) movementCallback = callback;
            Legs.HadTarget = false;
            DesiredDir = (dest - Legs.Transform.LocalPosition).Normalized().Flat();
            if (HasWeight) DesiredDir = (DesiredDir + Legs.Detour).Normalized();
        }
        DesiredDir = Legs.CatchersRoom.Respect(DesiredDir);

        TakeUpDirection(allowSprint);
        if (Animator == null) return true;
        // Some are told twice in a frame, and must not turn and speed up twice for it.
        orderTime = orderFrame == Time.Frame ? 0 : Time.DeltaTime;
        orderFrame = Time.Frame;
        Animator.ResetTrigger(NewPlayerController.StopId);
        Legs.DestinationToWorldSpace(Legs.Transform.Forward, DesiredDir, ref direction, ref tempSpeed, ref angle, Legs.IsInPivotFull);
        if (Legs.CanChangeSpeed) Accelerate();
        Turn();
        return true;
    }

    private void TakeUpDirection(bool allowSprint)
    {
        if (!Player.IsPlayerControlled || Legs.IsPenaltyMode)
        {
            TimedDir = DesiredDir;
            TurnDot = 1;
            SprintIsAllowed = allowSprint;
            return;
        }
        if (WasLockedOnBall)
        {
            WasLockedOnBall = false;
            if (Vector3.Dot(TimedDir, DesiredDir) < SharpTurn && Legs.IsSprinting) Legs.UpdateSprint(false);
            TimedDir = DesiredDir;
            TurnDot = 1;
            return;
        }
        TimedDir = TurnTowards(TimedDir, DesiredDir, (FeetAreFixed ? lockedTurnSpeed : TurnSpeed) * Time.DeltaTime);
        TurnDot = Vector3.Dot(TimedDir, DesiredDir);
        bool turns = Time.DeltaTime > 0; // while a lesson stands still no key that he leans on may end the sprint it asks for
        if (!turns || TurnDot >= SharpTurn || !Legs.IsSprinting) return;
        Legs.UpdateSprint(false);
        Breath.SprintTimer = -Breath.TurnCosts;
    }

    private void Accelerate()
    {
        float smoothTime = Legs.IsPenaltyMode ? AccelerationPenaltyMode : Player.HasBall ? AccelerationWBall : Acceleration;
        MaxSpeed = Breath.Hurries && Breath.Stamina > 0 ? SprintMovementMult : 1;
        if (Player.ParentTeam is { HasBall: false } && Player.PositionType == TeamPositionType.Defender)
            MaxSpeed *= DefenderMovementMult;
        MaxSpeed *= speedMul;
        float wanted = tempSpeed * (isWalking ? WalkingMaxSpeed : MaxSpeed) * Legs.Freedom;
        if (HasWeight) wanted *= Legs.Haste * Legs.Patience;
        if (HasWeight || IsRoundTheBall) wanted *= Mathx.Lerp(1, SlowestTurn, Mathx.InverseLerp(BrakeFrom, BrakeFully, MathF.Abs(angle)));
        if (HasWeight) wanted = MathF.Min(wanted, RunningMix.ValueOf(Legs.MostPace));
        if (HasWeight && wanted > Speed) smoothTime *= Mathx.Lerp(FromStanding, 1, Speed);
        Speed = Mathx.SmoothDamp(Speed, wanted, ref tempVelocity, smoothTime, orderTime);
    }

    /// <summary>So many times as long a body with weight takes for its first steps.</summary>
    private const float FromStanding = 2.2f;

    private const float NearTheBall = 5;

    /// <summary>A free ball is so near that at full speed he would run circles about it.</summary>
    private bool IsRoundTheBall => !Legs.IsKeeper && Ball is { HasOwner: false }
        && Vector3.DistanceSquared(Ball.Position, Position) < NearTheBall * NearTheBall;

    private double jostledAt = double.NegativeInfinity;

    /// <summary>Costs a step, the user's man and whoever has the ball less: they are meant to get away.</summary>
    public void Jostle(Vector3 push)
    {
        const float recovers = 0.7f, least = 3, hard = 12, costs = 0.3f, costsLess = 0.1f;
        float force = push.Length();
        if (force < least || Time.Now - jostledAt < recovers || !Legs.CanUpdateMovement) return;
        jostledAt = Time.Now;
        Speed *= 1 - (HasWeight && !Player.HasBall ? costs : costsLess);
        Animator?.Body.Jolt(push / MathF.Max(force, hard));
    }

    private void Turn()
    {
        bool wait = false;
        if (Speed <= 0.1f)
        {
            angle = 0;
            Animator!.SetFloat(NewPlayerController.DirectionId, 0);
            Animator.SetFloat(NewPlayerController.AngleId, 0);
        }
        else if (!Legs.IsKeeper && Player.HasBall)
        {
            bool pivoting = Legs.IsInPivotFull;
            if (!pivoting) Animator!.SetFloat(NewPlayerController.AngleId, angle);
            if (pivoting || MathF.Abs(angle) > PivotAngle)
            {
                wait = !pivoting && !Player.IsLocked; // a kick brings its own turn
                Animator!.SetFloat(NewPlayerController.DirectionId, 0);
                angle = 0;
            }
            else
            {
                Animator!.SetFloat(NewPlayerController.DirectionId, direction, LocomotionDirectionSpeedWBall, orderTime);
                if (orderTime > 0) Legs.RotatePlayer(angle, RotSpeed);
            }
        }
        else
        {
            Animator!.SetFloat(NewPlayerController.DirectionId, direction, LocomotionDirectionSpeed, orderTime);
            if (orderTime > 0) Legs.RotatePlayer(angle, RotSpeed);
            Animator.SetFloat(NewPlayerController.AngleId, 0);
        }
        Animator.SetBool(NewPlayerController.WaitForTurn, wait);
    }

    /// <summary>Part of the way from one direction over the ground to another, along the circle.</summary>
    public static Vector3 TurnTowards(Vector3 from, Vector3 to, float part)
    {
        if (from == Vector3.Zero || to == Vector3.Zero) return Vector3.Lerp(from, to, Mathx.Clamp01(part));
        return Mathx.Direction(Mathx.LerpAngle(Mathx.YawOf(from), Mathx.YawOf(to), part));
    }

    public void RotatePlayer(float angle, float rotationSpeed = 4.23f)
    {
        if (FeetAreFixed || Legs.IsInPivotFull || Legs.IsPenaltyMode || Legs.IsStaggerFallFull || Legs.FacesPoint) return;
        float pace = Speed > 1.4f ? rotationSpeed / (Speed * 1.54f) : rotationSpeed;
        float turn = angle * pace, most = HasWeight ? Mathx.Lerp(TurnStanding, TurnSprinting, Speed / 2) : float.MaxValue;
        Legs.Transform.Rotation = Mathx.Turn(Time.DeltaTime * Math.Clamp(turn, -most, most)) * Legs.Transform.Rotation;
        this.angle = 0;
    }

    public bool Walk() => isWalking = !Player.IsDummy;

    public void SlowDown() => Speed = Mathx.SmoothDamp(Speed, 0, ref tempVelocity, Decceleration, Time.DeltaTime);

    /// <summary>The clip has turned him on the spot, all but a rest.</summary>
    public void EndTurn()
    {
        Animator!.SetFloat(NewPlayerController.AngleId, angle);
        Animator.SetFloat(NewPlayerController.DirectionId, direction = 0);
        Legs.RotatePlayer(angle, RotSpeed);
        Animator.SetBool(NewPlayerController.WaitForTurn, false);
    }

    // ---------------------------------------------------------------- arriving

    public void TargetReached()
    {
        Player.FinishMoving();
        (Legs.HasTarget, Legs.HadTarget) = (false, true);
        Action? callback = movementCallback;
        movementCallback = null;
        callback?.Invoke();
    }

    public bool MovePlayerOnPath(Vector3[] path, bool allowSprint = false, Action? callback = null)
    {
        if (path.Length == 0) return false;
        if (path.Length == 1) return Legs.MovePlayerTo(path[0], allowSprint, false, callback);
        movementPath.Clear();
        foreach (Vector3 point in path) movementPath.Enqueue(point);
        pathFinishedCallback = callback;
        return Legs.MovePlayerTo(movementPath.Dequeue(), allowSprint, false, pathReached ??= MovementPathReached);
    }

    private void MovementPathReached()
    {
        if (!movementPath.TryDequeue(out Vector3 next)) return;
        Legs.MovePlayerTo(next, SprintIsAllowed, false, movementPath.Count > 0 ? pathReached : pathFinishedCallback);
    }

    // ---------------------------------------------------------------- stopping

    public void ForceStop() => Animator?.SetTrigger(NewPlayerController.ForceStopId);
    public void ForceStopAnimations() => Animator?.SetTrigger(NewPlayerController.ForceStopId);

    public void StopCharacterAfter(bool force = false) => Legs.StopCharacter(true, force);
    /// <summary>There is nothing to wait for: he stops at once.</summary>
    public void StopCharacterAfter(float time, bool force = false) => Legs.StopCharacter(true, force);
    public void StopCharacter() => Legs.StopCharacter(true);

    public bool StopCharacter(bool stopNav, bool force = false)
    {
        if (Player.IsDummy) return false;
        movementPath.Clear();
        if (Legs.IsFullStopping) return false;
        Player.FinishMoving();
        PushesOn = SprintIsAllowed = false;
        Legs.UpdateSprint(false);
        isWalking = Legs.WasFocusing = false;
        direction = angle = Legs.MaxSpeedAchieved = 0;
        Legs.HasTarget = false;
        Legs.Haste = 1;
        Legs.LockOnBall(false);
        movementCallback = null;
        if (Animator == null) return false;
        if (force && !Legs.IsInIdleFull)
        {
            Feelings.WaitToCelebrate = false;
            Animator.SetTrigger(stopNav ? NewPlayerController.ForceStopId : NewPlayerController.StopId);
            Tricks.StopTrick();
            Player.SafeUnlock();
            return true;
        }
        Animator.SetFloat(NewPlayerController.AngleId, 0);
        Animator.SetFloat(NewPlayerController.DirectionId, 0);
        Animator.SetBool(NewPlayerController.WaitForTurn, false);
        return false;
    }
}
