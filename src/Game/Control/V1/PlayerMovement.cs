using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.V1;

/// <summary>
/// Moves a player of the first generation over the pitch: to a point, in a direction, or after another player or the ball. He speeds up gradually,
/// and turns in curves that slow him down. His clips only follow this movement.
/// </summary>
public sealed class PlayerMovement : Component
{
    private const float BaseSpeed = 11; // units a second
    private const float SprintSpeed = 1.3f; // times the normal speed
    private const float Acceleration = 3; // per second: full speed takes a third of a second
    private const float TurningSpeed = 0.5f, StrafingSpeed = 0.5f; // share of his speed that a sharp turn or a side step leaves

    private const float TurnSpeed = 7; // per second
    private const float TurnSpeedWithBall = 0.5f, TurnStanding = 4; // factors of the turn speed
    private const float AlmostStraight = 0.9f; // cosine
    private const float SlowCurve = 1.2f; // units a second for each unit to the target

    private const float FocusSlowdownRange = 3; // units: within this distance a pursuer takes on the speed of the player he follows
    private const float FarAway = 50; // units: the target of a run in a direction
    private const float PenaltyStep = 4, PenaltyRoom = 13; // units: a keeper's steps at a penalty, and how far from the middle he may go

    // Squared distances to the target.
    private const float Near = 25; // from here on, a player who gets no nearer has arrived
    private const float Arrived = 0.4f;

    /// <summary>Share of full speed by the progress of speeding up (0 to 1).</summary>
    private static readonly Curve SpeedCurve = new((0, 0.12f), (0.25f, 0.5f), (0.6f, 0.85f), (1, 1));

    private PlayerController controller = null!;
    private SoccerPlayer player = null!;
    private Action? callback;
    private SceneObject? moveFocus;
    private Vector3 moveTarget;
    private float lastDistance, speedUp, turnSpeed;
    private bool wasMoving, isPenaltyMode;

    public bool IsMoving { get; private set; }
    public bool IsSprinting { get; private set; }
    /// <summary>Units a second.</summary>
    public float Speed { get; private set; }
    public float MaxSpeed { get; private set; }
    /// <summary>Factor from the team's ratings, and from matches with fast players.</summary>
    public float Ability { get; set; } = 1;

    private Stadium? Stadium => Pitch.Stadium.Instance;
    private IControlledGame? Game => player.ParentTeam?.Game as IControlledGame;

    public void Init(PlayerController parent)
    {
        controller = parent;
        player = Get<SoccerPlayer>()!;
        turnSpeed = TurnSpeed;
    }

    // ---------------------------------------------------------------- orders

    public void MoveTo(Vector3 target, SceneObject? focus = null, Action? callback = null)
    {
        moveTarget = target with { Y = controller.DefaultY };
        Begin(focus, callback);
    }

    /// <param name="direction">The reverse of the direction in which to run.</param>
    public void MoveByDirection(Vector3 direction, SceneObject? focus = null, Action? callback = null)
    {
        isPenaltyMode = IsPenaltyKeeper;
        moveTarget = Object.Position - direction.Flat() * (isPenaltyMode ? PenaltyStep : FarAway);
        if (isPenaltyMode) moveTarget.Z = Math.Clamp(moveTarget.Z, -PenaltyRoom, PenaltyRoom);
        moveTarget.Y = controller.DefaultY;
        Begin(focus, callback);
    }

    private bool IsPenaltyKeeper => player.Type == FieldObjectType.Goalkeeper
        && Game?.State is GameState.PenaltyAttacking or GameState.PenaltyDefending;

    private void Begin(SceneObject? focus, Action? then)
    {
        (moveFocus, callback, isPenaltyMode) = (focus, then, IsPenaltyKeeper);
        SetupMaxSpeed(IsSprinting ? SprintSpeed : 1);
        turnSpeed = IsSprinting ? TurnSpeed / SprintSpeed : TurnSpeed;
        lastDistance = Vector3.DistanceSquared(Object.Position, moveTarget);
        if (!IsMoving)
        {
            (Speed, speedUp) = (0, 0);
            Sprint(false);
        }
        IsMoving = true;
    }

    private void SetupMaxSpeed(float mod) => MaxSpeed = BaseSpeed * Ability * controller.SpeedMod * mod;

    /// <summary>Continues at this share of the top speed instead of speeding up from zero.</summary>
    public void PresetMovement(float share, float maxSpeed, bool moving)
    {
        speedUp = share;
        SetupMaxSpeed(maxSpeed);
        IsMoving = moving;
        Speed = SpeedCurve.At(share) * MaxSpeed;
    }

    public void ForceMoveTarget(Vector3 target) => moveTarget = target with { Y = controller.DefaultY };

    public void Sprint(bool on)
    {
        if (on == IsSprinting) return;
        IsSprinting = on;
        (MaxSpeed, turnSpeed) = on ? (MaxSpeed * SprintSpeed, turnSpeed / SprintSpeed) : (MaxSpeed / SprintSpeed, turnSpeed * SprintSpeed);
        controller.Sprint(on);
    }

    public void PauseMovement() => (wasMoving, IsMoving) = (IsMoving, false);

    /// <returns>Whether he was moving before the pause.</returns>
    public bool ResumeMovement()
    {
        IsMoving = wasMoving;
        wasMoving = false;
        return IsMoving;
    }

    public void Stop()
    {
        (IsMoving, wasMoving, moveFocus, callback, speedUp, Speed) = (false, false, null, null, 0, 0);
        controller.StopCharacter(false);
    }

    // ---------------------------------------------------------------- every frame

    protected override void Update()
    {
        if (!IsMoving || MaxSpeed <= 0) return;
        float dt = Time.DeltaTime;
        Vector3 place = Object.Position, facing = Object.Forward, direction = Direction(place, out float limit);
        bool stepsAside = moveFocus != null && player.FocusTarget == null,
            keeps = controller.InGkMode, free = !stepsAside && !keeps && !isPenaltyMode;

        speedUp = Math.Min(1, speedUp + dt * Acceleration);
        Speed = Math.Min(limit, SpeedCurve.At(speedUp) * MaxSpeed);
        if (free)
        {
            float rate = turnSpeed * (player.HasBall ? TurnSpeedWithBall : 1) * Mathx.Lerp(TurnStanding, 1, Mathx.Clamp01(Speed / MaxSpeed));
            Vector3 way = direction;
            direction = Mathx.Direction(Mathx.LerpAngle(Mathx.YawOf(facing), Mathx.YawOf(way), Mathx.Clamp01(dt * rate)));
            float straight = Vector3.Dot(facing, way);
            Speed *= Mathx.Lerp(TurningSpeed, 1, Mathx.Clamp01(straight));
            // Otherwise he would run circles around a target beside him.
            if (straight < AlmostStraight) Speed = Math.Min(Speed, SlowCurve * (1 + Vector3.Distance(moveTarget, place)));
        }
        float ahead = Vector3.Dot(direction, facing), aside = Vector3.Dot(direction, Object.Right);
        if (stepsAside && !keeps) Speed *= ahead >= 0 ? Mathx.Lerp(StrafingSpeed, 1, 1 - MathF.Abs(aside)) : StrafingSpeed;
        controller.SetMovementAxis(free ? 1 : ahead, free ? 0 : aside);

        float before = Vector3.DistanceSquared(moveTarget, place);
        if (!controller.LockedMovement)
        {
            Vector3 next = WhereHeMayBe(place + direction * (dt * Speed));
            Object.Position = next with { Y = controller.DefaultY };
            if (stepsAside && !keeps) LookAt(moveFocus!.Position);
            else if (free || !keeps) LookAt(place + direction);
            if (before < Near && (before <= Arrived || before > lastDistance)) Arrive();
        }
        lastDistance = before;
    }

    private Vector3 Direction(Vector3 place, out float limit)
    {
        limit = MaxSpeed;
        if (controller.IsLockedOnBall && Ball.Instance is { } ball) ForceMoveTarget(ball.HriskoHit ? ball.Position : ball.Target);
        else if (player.FocusTarget is { } target)
        {
            float gap = Vector3.DistanceSquared(target.Position, place), range = FocusSlowdownRange * FocusSlowdownRange;
            if (target is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man && gap < range)
                limit = Mathx.Lerp(man.Controller.Speed, MaxSpeed, gap / range);
            return Way(target.Position);
        }
        return Way(moveTarget);

        Vector3 Way(Vector3 to) => (to - place).Flat().Normalized() is var way && way != Vector3.Zero ? way : Object.Forward;
    }

    private Vector3 WhereHeMayBe(Vector3 next)
    {
        if (isPenaltyMode) return next with { X = Object.Position.X, Z = Math.Clamp(next.Z, -PenaltyRoom, PenaltyRoom) };
        if (Stadium is not { } stadium || Game?.State == GameState.MatchPreview) return next;
        Vector3 inside = next;
        if (player.Type == FieldObjectType.Goalkeeper)
        {
            if (player.BallInHands) stadium.IsInPenaltyArea(next, (int)player.ParentTeam!.FieldSide, out inside);
        }
        else if (!player.HasBall) stadium.IsInsideField(next, out inside);
        return inside;
    }

    private void LookAt(Vector3 point)
    {
        Vector3 way = (point - Object.Position).Flat();
        if (way.LengthSquared() > 1e-6f) Object.Rotation = Mathx.LookRotation(way);
    }

    private void Arrive()
    {
        if (callback is { } then)
        {
            callback = null;
            then();
            return;
        }
        Stop();
        controller.MovementEnded();
    }
}
