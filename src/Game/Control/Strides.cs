using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Control;

/// <summary>How a player runs, steered by the stick or sent to a place: how fast he turns, speeds up and stops.</summary>
internal sealed class Strides(NewPlayerController legs) : LegsPart(legs)
{
    private const float MinAngleToPivot = 135; // degrees
    private const float SharpTurn = 0.9f; // cosine: a sharper turn ends a sprint
    private const float TooNear = 0.1f; // units: not worth a step

    // Players of the computer have weight: they turn at a limited rate and slow down for it. The user's player turns at once and slows down only
    // when he runs back the other way.
    private const float TurnRateStanding = 430, TurnRateSprinting = 260; // degrees a second
    private const float BrakeFrom = 35, BrakeFully = 140; // degrees still to turn
    private const float SlowestTurn = 0.25f, UsersSlowestTurn = 0.1f; // share of his speed

    private const float TurnSpeed = 8; // per second: how fast the user's player takes up a new direction
    private const float RotSpeed = 10; // lower values make wider curves and lose passes: at 4, every third one that would have arrived

    // Seconds in which the lean into a turn settles.
    private const float LocomotionDirectionSpeed = 0.1f, LocomotionDirectionSpeedWBall = 0.25f;

    // Seconds to reach the wanted speed.
    private const float Acceleration = 0.15f, AccelerationWBall = 0.25f, AccelerationPenaltyMode = 0.15f;
    private const float UsersAccelerationWithBall = 0.2f; // his first step has to follow the key press at once
    private const float SlowStartFactor = 2.2f; // players with weight take this much longer for their first steps

    // Seconds to come to a stop.
    private const float Decceleration = 0.25f, DecelerationAfterKick = 0.6f;

    // Shares of the running speed.
    private const float WalkingMaxSpeed = 0.15f, SprintMovementMult = 2;
    private const float DefenderMovementMult = 1.1f; // defenders are a little faster while their team is without the ball

    private float speedMul = 1, lockedTurnSpeed = 1;
    // The last order in the animation's terms: see AbstractController.DestinationToWorldSpace.
    private float direction, askedSpeed, toTurn;
    private float speedChange; // of Speed, per second
    private float orderTime;
    private long orderFrame = -1;
    private bool hasInput, hadInput, wasLockedOnBall;

    /// <summary>The direction of the last order.</summary>
    public Vector3 DesiredDir { get; private set; }
    /// <summary>Follows <see cref="DesiredDir"/> smoothly for the user's player.</summary>
    public Vector3 TimedDir { get; private set; }
    public float TurnDot { get; private set; }
    public float Speed { get; private set; }
    /// <summary>The top speed that applied to the last order.</summary>
    public float MaxSpeed { get; private set; }
    public bool SprintIsAllowed { get; private set; }
    /// <summary>The player was told to run, and not yet to stop.</summary>
    public bool IsRunning { get; private set; }
    public bool IsWalking { get; private set; }
    /// <summary>The player can turn and aim, but not leave his place.</summary>
    public bool LockedMovement { get; private set; }
    public bool IsPointed { get; set; }
    /// <summary>The stick steers the player, in this frame or the last one.</summary>
    public bool IsSteered => hasInput || hadInput;
    public bool IsSteeredNow => hasInput;

    public void LockMovement(bool m) => LockedMovement = m;
    public void SetLockedTurnSpeed(float f) => lockedTurnSpeed = Math.Clamp(f, 0, 10);
    public void SetMaxSpeed(float m) => speedMul = Mathx.Clamp01(m);
    private bool HasWeight => !Legs.IsKeeper && (!Player.IsPlayerControlled || Game is { IsPlaying: false, IsMatch: true });

    /// <summary>He has lost a duel, and doesn't have his feet under him yet.</summary>
    private bool Staggers => Legs.IsStaggerFallFull && !Legs.FindsHisFeet;

    // ---------------------------------------------------------------- orders

    /// <summary>Steers the player with the stick, whose directions are those that the camera sees.</summary>
    public bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null)
    {
        if (isDirection && Legs.IsStaggering) Legs.Footing.StruggleTo(StickView.OnPitch(Legs.World, dest));
        if (Errand.IsBoundToBall || (!Legs.IsKeeper && (Legs.IsSlideFull() || Staggers))) return false;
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
        // Some players get two orders in a frame, and must not turn and speed up twice.
        orderTime = orderFrame == Time.Frame ? 0 : Time.DeltaTime;
        orderFrame = Time.Frame;
        Animator.ResetTrigger(NewPlayerController.StopId);
        Legs.DestinationToWorldSpace(Legs.Transform.Forward, DesiredDir, ref direction, ref askedSpeed, ref toTurn, Legs.IsInPivotFull);
        if (Legs.CanChangeSpeed) Accelerate();
        Turn();
        return true;
    }

    /// <summary>
    /// Keeps a player on his way to a place. PERF: a second order in the same frame is skipped, unless he has the ball or turns on the spot.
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
        bool suddenTurn = wasLockedOnBall && !LockedMovement; // a player who only aims still turns smoothly
        wasLockedOnBall = false;
        if (suddenTurn)
        {
            if (Vector3.Dot(TimedDir, DesiredDir) < SharpTurn && Breath.IsSprinting) Breath.UpdateSprint(false);
            TimedDir = DesiredDir;
            TurnDot = 1;
            return;
        }
        TimedDir = TurnTowards(TimedDir, DesiredDir, (LockedMovement && !IsPointed ? lockedTurnSpeed : TurnSpeed) * Time.DeltaTime);
        TurnDot = Vector3.Dot(TimedDir, DesiredDir);
        bool turns = Time.DeltaTime > 0; // a paused lesson may ask for a sprint: a key held meanwhile must not end it
        if (turns && TurnDot < SharpTurn && Breath.IsSprinting) Breath.EndSprintInTurn();
    }

    /// <summary>The player has just run to the ball by himself. The user's first order after that takes effect without a smooth turn.</summary>
    public void AllowSuddenTurn() => wasLockedOnBall = true;

    private void Accelerate()
    {
        float smoothTime = Legs.IsPenaltyMode ? AccelerationPenaltyMode : !Player.HasBall ? Acceleration
            : HasWeight ? AccelerationWBall : UsersAccelerationWithBall;
        MaxSpeed = Breath.Hurries && Breath.Stamina > 0 ? SprintMovementMult : 1;
        if (Player.ParentTeam is { HasBall: false } && Player.PositionType == TeamPositionType.Defender)
            MaxSpeed *= DefenderMovementMult;
        MaxSpeed *= speedMul;
        if (orderTime <= 0) return;
        float wanted = askedSpeed * (IsWalking ? WalkingMaxSpeed : MaxSpeed) * Legs.Freedom * Legs.Footing.Steadiness;
        if (HasWeight || Legs.IsKeeper) wanted *= Legs.Haste;
        float turns = Mathx.InverseLerp(BrakeFrom, BrakeFully, MathF.Abs(toTurn));
        if (turns > 0) wanted *= Mathx.Lerp(1, SlowestInATurn, turns);
        if (HasWeight) wanted = MathF.Min(wanted, RunningMix.ValueOf(Legs.MostPace));
        if (HasWeight && wanted > Speed) smoothTime *= Mathx.Lerp(SlowStartFactor, 1, Speed);
        Speed = Mathx.SmoothDamp(Speed, wanted, ref speedChange, smoothTime, orderTime);
    }

    /// <summary>
    /// Share of his speed that a player keeps in a full turn. The user's player loses more of it the faster he runs. Nobody loses any while he
    /// keeps facing an opponent or a point, or when he has just won a duel.
    /// </summary>
    private float SlowestInATurn => Legs.RunsClear ? 1 : HasWeight || IsNearFreeBall ? SlowestTurn
        : Legs.FacesPoint || Legs.FacesCarrier ? 1 : Mathx.Lerp(1, UsersSlowestTurn, Speed);

    private const float NearTheBall = 5; // units

    /// <summary>A free ball is so near that a player at full speed would run circles around it.</summary>
    private bool IsNearFreeBall => !Legs.IsKeeper && Ball is { HasOwner: false }
        && Vector3.DistanceSquared(Ball.Position, Position) < NearTheBall * NearTheBall;

    /// <param name="part">Share of his speed that the player loses.</param>
    public void LoseStep(float part) => Speed *= 1 - part;

    private const float StandingSpeed = 0.03f; // slower than this, the player stands

    /// <summary>A player with the ball who is to turn far does so before his first step, which would lead the wrong way.</summary>
    private bool TurnsOnTheSpot => !Legs.IsKeeper && Player.HasBall
        && (Legs.IsInPivotFull || (Legs.IsInIdleFull && MathF.Abs(toTurn) > MinAngleToPivot));

    private void Turn()
    {
        bool wait = false;
        if (Speed <= StandingSpeed && !TurnsOnTheSpot)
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
                wait = !pivoting && !Player.IsLocked; // the clip of a kick includes the turn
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

    /// <summary>Turns a direction over the ground towards another one by a share of the angle between them.</summary>
    public static Vector3 TurnTowards(Vector3 from, Vector3 to, float part)
    {
        if (from == Vector3.Zero || to == Vector3.Zero) return Vector3.Lerp(from, to, Mathx.Clamp01(part));
        return Mathx.Direction(Mathx.LerpAngle(Mathx.YawOf(from), Mathx.YawOf(to), part));
    }

    public void RotatePlayer(float angle, float rotationSpeed = 4.23f)
    {
        if (LockedMovement || Legs.IsInPivotFull || Legs.IsPenaltyMode || Staggers || Legs.FacesPoint || Legs.FacesCarrier) return;
        float pace = Speed > 1.4f ? rotationSpeed / (Speed * 1.54f) : rotationSpeed;
        float most = HasWeight ? Mathx.Lerp(TurnRateStanding, TurnRateSprinting, Speed / 2) : float.MaxValue;
        float turn = Time.DeltaTime * Math.Clamp(round.Choose(angle, HasWeight) * pace, -most, most);
        Legs.Transform.Rotation = Mathx.Turn(turn) * Legs.Transform.Rotation;
        round.HasTurned(turn, Time.DeltaTime);
        toTurn = 0;
    }

    private readonly WayRound round = new();

    public bool Walk() => IsWalking = !Player.IsDummy;

    public void SlowDown() =>
        Speed = Mathx.SmoothDamp(Speed, 0, ref speedChange, RunsOnAfterKick ? DecelerationAfterKick : Decceleration, Time.DeltaTime);

    /// <summary>A player who has just kicked the ball on the run slows down gently, until somebody has it.</summary>
    private bool RunsOnAfterKick => HasWeight && Ball is { HasOwner: false, PreviousOwner: { } kicker } && kicker == Player;

    /// <summary>The clip has turned the player on the spot. What is missing to the wanted direction follows here.</summary>
    public void EndTurn()
    {
        Animator!.SetFloat(NewPlayerController.AngleId, toTurn);
        Animator.SetFloat(NewPlayerController.DirectionId, direction = 0);
        Legs.RotatePlayer(toTurn, RotSpeed);
        Animator.SetBool(NewPlayerController.WaitForTurn, false);
    }

    // ---------------------------------------------------------------- slowing down

    private const float TapTopSpeed = 0.5f; // a push of the stick that never led to more speed was a tap: the player only turns that way

    private float maxSpeedAchieved; // since the player last stood

    /// <summary>Seconds for which the player has stood still.</summary>
    public float InactivityTimer { get; private set; }

    /// <summary>Slows the player down when no order asks for speed.</summary>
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

    /// <summary>The stick steers the player, or he has a place to go to.</summary>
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

    /// <summary>The clip in which the player brakes is over.</summary>
    public void HasStopped()
    {
        Speed = speedChange = 0;
        Animator!.SetFloat(NewPlayerController.SpeedId, 0);
    }
}
