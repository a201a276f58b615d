using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control;

/// <summary>How a player runs, by stick or towards a place: how soon he turns, speeds up and stops.</summary>
internal sealed class Strides(NewPlayerController legs) : LegsPart(legs)
{
    private const float MinAngleToPivot = 135, SharpTurn = 0.9f, TooNear = 0.1f;
    /// <summary>
    /// Players of the computer have weight: they turn at most so many degrees a second, and brake for it. The user's obey at once, and plant a
    /// foot only where they run the other way.
    /// </summary>
    private const float TurnStanding = 430, TurnSprinting = 260, BrakeFrom = 35, BrakeFully = 140, SlowestTurn = 0.25f, UsersSlowestTurn = 0.1f;

    /// <summary>How fast the user's wish to turn is taken up, per second.</summary>
    private const float TurnSpeed = 8;
    /// <summary>The wider his curves, the more passes he misses: at 4 every third that would have arrived.</summary>
    private const float RotSpeed = 10;
    /// <summary>Seconds in which the lean into a turn settles.</summary>
    private const float LocomotionDirectionSpeed = 0.1f, LocomotionDirectionSpeedWBall = 0.25f;
    /// <summary>Seconds to reach the wanted speed.</summary>
    private const float Acceleration = 0.15f, AccelerationWBall = 0.25f, AccelerationPenaltyMode = 0.15f;
    /// <summary>The same for the user's man with the ball: his first step comes with the press.</summary>
    private const float UsersAcceleration = 0.2f;
    /// <summary>Seconds to come to a stand.</summary>
    private const float Decceleration = 0.25f, RunsOutAfterKick = 0.6f;
    private const float WalkingMaxSpeed = 0.15f, SprintMovementMult = 2;
    /// <summary>Defenders are a little faster while their side is without the ball.</summary>
    private const float DefenderMovementMult = 1.1f;

    private float speedMul = 1, lockedTurnSpeed = 1;
    /// <summary>What the last order asks for, as the animation is told: see <see cref="AbstractController.DestinationToWorldSpace"/>.</summary>
    private float direction, askedSpeed, toTurn;
    /// <summary>Of <see cref="Speed"/>, per second.</summary>
    private float speedChange;
    private float orderTime;
    private long orderFrame = -1;
    private bool hasInput, hadInput, wasLockedOnBall;

    public Vector3 DesiredDir { get; private set; }
    /// <summary>The same as the user's man takes it up.</summary>
    public Vector3 TimedDir { get; private set; }
    public float TurnDot { get; private set; }
    public float Speed { get; private set; }
    /// <summary>The cap that the last order ran under.</summary>
    public float MaxSpeed { get; private set; }
    public bool SprintIsAllowed { get; private set; }
    /// <summary>He was told to run and not yet to stop.</summary>
    public bool IsRunning { get; private set; }
    public bool IsWalking { get; private set; }
    /// <summary>He turns and aims, and stays where he is.</summary>
    public bool LockedMovement { get; private set; }
    public bool IsPointed { get; set; }
    /// <summary>By stick, in this frame or the last one.</summary>
    public bool IsSteered => hasInput || hadInput;
    public bool IsSteeredNow => hasInput;

    public void LockMovement(bool m) => LockedMovement = m;
    public void SetLockedTurnSpeed(float f) => lockedTurnSpeed = Math.Clamp(f, 0, 10);
    public void SetMaxSpeed(float m) => speedMul = Mathx.Clamp01(m);
    private bool HasWeight => !Legs.IsKeeper && (!Player.IsPlayerControlled || Game is { IsPlaying: false, IsMatch: true });

    // ---------------------------------------------------------------- orders

    /// <summary>The stick is meant as the camera sees the pitch.</summary>
    public bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        if (isDirection && Legs.IsStaggering) Legs.Footing.StruggleTo(StickView.OnPitch(Legs.World, dest));
        if (Errand.IsBoundToBall || (!Legs.IsKeeper && (Legs.IsSlideFull() || Legs.IsStaggerFallFull))) return false;
        Errand.LockOnBall(false);
        hasInput = true;
        return MovePlayerTo(-StickView.OnPitch(Legs.World, dest), allowSprint, isDirection, callback);
    }

    public bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        if (!isDirection)
        {
            dest = Legs.GoalLines.Within(dest) with { Y = Legs.DefaultY };
            if (Vector3.DistanceSquared(Player.Position, dest) < TooNear * TooNear) return false;
        }
        InactivityTimer = 0;
        IsRunning = !LockedMovement;
        toTurn = direction = askedSpeed = 0;
        if (isDirection)
        {
            Errand.Drop();
            DesiredDir = -dest.Flat();
        }
        else
        {
            Errand.Begin(dest, callback);
            DesiredDir = (dest - Legs.Transform.LocalPosition).Normalized().Flat();
            if (HasWeight) DesiredDir = (DesiredDir + Legs.Detour).Normalized();
        }
        DesiredDir = Legs.GoalLines.Respect(Legs.CatchersRoom.Respect(DesiredDir));

        TakeUpDirection(allowSprint);
        if (Animator == null) return true;
        // Some are told twice in a frame, and must not turn and speed up twice for it.
        orderTime = orderFrame == Time.Frame ? 0 : Time.DeltaTime;
        orderFrame = Time.Frame;
        Animator.ResetTrigger(NewPlayerController.StopId);
        Legs.DestinationToWorldSpace(Legs.Transform.Forward, DesiredDir, ref direction, ref askedSpeed, ref toTurn, Legs.IsInPivotFull);
        if (Legs.CanChangeSpeed) Accelerate();
        Turn();
        return true;
    }

    /// <summary>
    /// On to where he was sent. PERF: who was sent there in this very frame is on his way, unless he leads a ball or turns on the spot.
    /// </summary>
    public void GoOnTo(Vector3 place, bool allowSprint)
    {
        if (orderFrame == Time.Frame && !Player.HasBall && !Legs.IsInPivotFull) SprintIsAllowed = allowSprint;
        else MovePlayerTo(place, allowSprint, isDirection: false);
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
        bool anyWay = wasLockedOnBall && !LockedMovement; // who only aims turns as evenly as ever
        wasLockedOnBall = false;
        if (anyWay)
        {
            if (Vector3.Dot(TimedDir, DesiredDir) < SharpTurn && Breath.IsSprinting) Breath.UpdateSprint(false);
            TimedDir = DesiredDir;
            TurnDot = 1;
            return;
        }
        TimedDir = TurnTowards(TimedDir, DesiredDir, (LockedMovement && !IsPointed ? lockedTurnSpeed : TurnSpeed) * Time.DeltaTime);
        TurnDot = Vector3.Dot(TimedDir, DesiredDir);
        bool turns = Time.DeltaTime > 0; // while a lesson stands still no key that he leans on may end the sprint it asks for
        if (turns && TurnDot < SharpTurn && Breath.IsSprinting) Breath.EndSprintInTurn();
    }

    /// <summary>He has run to the ball by himself: the user's first order after it may lead anywhere.</summary>
    public void TakesAnyWay() => wasLockedOnBall = true;

    private void Accelerate()
    {
        float smoothTime = Legs.IsPenaltyMode ? AccelerationPenaltyMode : !Player.HasBall ? Acceleration
            : HasWeight ? AccelerationWBall : UsersAcceleration;
        MaxSpeed = Breath.Hurries && Breath.Stamina > 0 ? SprintMovementMult : 1;
        if (Player.ParentTeam is { HasBall: false } && Player.PositionType == TeamPositionType.Defender)
            MaxSpeed *= DefenderMovementMult;
        MaxSpeed *= speedMul;
        if (orderTime <= 0) return;
        float wanted = askedSpeed * (IsWalking ? WalkingMaxSpeed : MaxSpeed) * Legs.Freedom * Legs.Footing.Steadiness;
        if (HasWeight || Legs.IsKeeper) wanted *= Legs.Haste;
        wanted *= Mathx.Lerp(1, SlowestInATurn, Mathx.InverseLerp(BrakeFrom, BrakeFully, MathF.Abs(toTurn)));
        if (HasWeight) wanted = MathF.Min(wanted, RunningMix.ValueOf(Legs.MostPace));
        if (HasWeight && wanted > Speed) smoothTime *= Mathx.Lerp(FromStanding, 1, Speed);
        Speed = Mathx.SmoothDamp(Speed, wanted, ref speedChange, smoothTime, orderTime);
    }

    /// <summary>
    /// The user's man brakes, too, but only what he has of pace; who steps aside turns nowhere; and who gets away out of a duel does not brake.
    /// </summary>
    private float SlowestInATurn => Legs.RunsClear ? 1 : HasWeight || IsRoundTheBall ? SlowestTurn
        : Legs.FacesPoint || Legs.FacesCarrier ? 1 : Mathx.Lerp(1, UsersSlowestTurn, Speed);

    /// <summary>So many times as long a body with weight takes for its first steps.</summary>
    private const float FromStanding = 2.2f;

    private const float NearTheBall = 5;

    /// <summary>A free ball is so near that at full speed he would run circles about it.</summary>
    private bool IsRoundTheBall => !Legs.IsKeeper && Ball is { HasOwner: false }
        && Vector3.DistanceSquared(Ball.Position, Position) < NearTheBall * NearTheBall;

    /// <param name="part">Of his pace.</param>
    public void LoseStep(float part) => Speed *= 1 - part;

    private const float Stands = 0.03f;

    /// <summary>With the ball, and at once: his first step would lead the wrong way.</summary>
    private bool TurnsOnTheSpot => !Legs.IsKeeper && Player.HasBall
        && (Legs.IsInPivotFull || (Legs.IsInIdleFull && MathF.Abs(toTurn) > MinAngleToPivot));

    private void Turn()
    {
        bool wait = false;
        if (Speed <= Stands && !TurnsOnTheSpot)
        {
            toTurn = 0;
            Animator!.SetFloat(NewPlayerController.DirectionId, 0);
            Animator.SetFloat(NewPlayerController.AngleId, 0);
        }
        else if (!Legs.IsKeeper && Player.HasBall)
        {
            bool pivoting = Legs.IsInPivotFull;
            if (!pivoting) Animator!.SetFloat(NewPlayerController.AngleId, toTurn);
            if (pivoting || MathF.Abs(toTurn) > MinAngleToPivot)
            {
                wait = !pivoting && !Player.IsLocked; // a kick brings its own turn
                Animator!.SetFloat(NewPlayerController.DirectionId, 0);
                toTurn = 0;
            }
            else
            {
                Animator!.SetFloat(NewPlayerController.DirectionId, direction, LocomotionDirectionSpeedWBall, orderTime);
                if (orderTime > 0) Legs.RotatePlayer(toTurn, RotSpeed);
            }
        }
        else
        {
            Animator!.SetFloat(NewPlayerController.DirectionId, direction, LocomotionDirectionSpeed, orderTime);
            if (orderTime > 0) Legs.RotatePlayer(toTurn, RotSpeed);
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
        if (LockedMovement || Legs.IsInPivotFull || Legs.IsPenaltyMode || Legs.IsStaggerFallFull || Legs.FacesPoint || Legs.FacesCarrier) return;
        float pace = Speed > 1.4f ? rotationSpeed / (Speed * 1.54f) : rotationSpeed;
        float most = HasWeight ? Mathx.Lerp(TurnStanding, TurnSprinting, Speed / 2) : float.MaxValue;
        float turn = Time.DeltaTime * Math.Clamp(round.Choose(angle, HasWeight) * pace, -most, most);
        Legs.Transform.Rotation = Mathx.Turn(turn) * Legs.Transform.Rotation;
        round.HasTurned(turn, Time.DeltaTime);
        toTurn = 0;
    }

    private readonly WayRound round = new();

    public bool Walk() => IsWalking = !Player.IsDummy;

    public void SlowDown() =>
        Speed = Mathx.SmoothDamp(Speed, 0, ref speedChange, FollowsHisBall ? RunsOutAfterKick : Decceleration, Time.DeltaTime);

    /// <summary>Who has played the ball at a run does not stop over the spot: the swing carries him on, until somebody has it.</summary>
    private bool FollowsHisBall => HasWeight && Ball is { HasOwner: false, PreviousOwner: { } kicker } && kicker == Player;

    /// <summary>The clip has turned him on the spot, all but a rest.</summary>
    public void EndTurn()
    {
        Animator!.SetFloat(NewPlayerController.AngleId, toTurn);
        Animator.SetFloat(NewPlayerController.DirectionId, direction = 0);
        Legs.RotatePlayer(toTurn, RotSpeed);
        Animator.SetBool(NewPlayerController.WaitForTurn, false);
    }

    // ---------------------------------------------------------------- running out

    /// <summary>So slow a push was a tap on the stick: he only turns that way.</summary>
    private const float TapTopSpeed = 0.5f;

    /// <summary>The fastest that he has been since he last stood.</summary>
    private float maxSpeedAchieved;

    /// <summary>Seconds.</summary>
    public float InactivityTimer { get; private set; }

    /// <summary>Once nobody asks for speed it runs out.</summary>
    public void RunOut()
    {
        if (IsDriven())
        {
            if (!IsWalking && !LockedMovement) maxSpeedAchieved = MathF.Max(maxSpeedAchieved, Speed);
            return;
        }
        SlowDown();
        if (Errand.HadTarget || maxSpeedAchieved <= 0) return;
        bool tapped = maxSpeedAchieved < TapTopSpeed && !Legs.IsPenaltyMode && !LockedMovement && !(Player.IsPlayerControlled && Legs.IsAnimating);
        if (tapped && Animator != null)
        {
            Legs.LookAt(Position + DesiredDir * 5);
            Animator.SetFloat(NewPlayerController.AngleId, 0);
            Animator.SetBool(NewPlayerController.WaitForTurn, false);
        }
        maxSpeedAchieved = 0;
    }

    /// <summary>Somebody steers him, or he has somewhere to go.</summary>
    private bool IsDriven()
    {
        if (hasInput) return true;
        hasInput = Legs.IsTrickFull;
        if (Player.IsPlayerControlled && !hadInput) TimedDir = Legs.Transform.Forward;
        return IsSteered || Errand.HasTarget || !(Player.IsPlayerControlled || Errand.HadTarget || Legs.IsMoving);
    }

    public void EndFrame() => (hadInput, hasInput) = (hasInput, false);

    public void Rest() => InactivityTimer += Time.DeltaTime;
    public void Wake() => InactivityTimer = 0;

    public void Stop()
    {
        IsRunning = SprintIsAllowed = IsWalking = false;
        Breath.UpdateSprint(false);
        direction = toTurn = maxSpeedAchieved = 0;
    }

    /// <summary>The clip that brakes him is over.</summary>
    public void HasStopped()
    {
        Speed = speedChange = 0;
        Animator!.SetFloat(NewPlayerController.SpeedId, 0);
    }
}
