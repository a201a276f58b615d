using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Drives an outfield player: orders become animation parameters, and the way the clips move the body moves the player.
/// The frame begins with <see cref="Update"/>; root motion and clip events follow when the animation is reckoned.
/// </summary>
public partial class NewPlayerController : AbstractController, IAnimationListener, IAnimatorDispatcherClient, IProceduralTestClient
{
    private const float SprintReach = 15, WalkReach = 5, Reach = 2.25f, KeeperReach = 4; // squared
    /// <summary>To a ball he runs until he has it.</summary>
    private const float BallReach = 0.04f, WaitingReach = 0.25f, StepsUnderIt = 3;
    /// <summary>Units a second without sprinting.</summary>
    private const float RunningPace = 10, SprintsFrom = 5;
    /// <summary>Seconds that legs need to come to rest after a goal; else an order to stop is obeyed at once.</summary>
    private const float RunsOut = 0.7f;
    private const float FocusDistance = 20, KeepFocusDistance = 25;
    private const float TapTopSpeed = 0.5f, StandingSpeed = 0.01f, InactiveAfter = 2;

    // The body, given by whoever builds the player.
    public Collider? PlayerCollider { get; set; }
    /// <summary>At the feet: where an owned ball hangs.</summary>
    public SceneObject? BallAnchorRootMotion { get; set; }
    /// <summary>In the hand: where a trophy hangs.</summary>
    public SceneObject? TrophyLocator { get; set; }
    /// <summary>The shadow on the grass; lies flat whatever the player does.</summary>
    public virtual SceneObject? Tien { get; set; }
    /// <summary>How far and when the clips of single states carry the body.</summary>
    public ProceduralAnimation[] ProceduralAnimations { get; set; } = [];

    protected Animator? animator;
    protected SoccerPlayer player = null!;
    protected Ball? ball;
    protected Stadium? stadium;

    protected bool isPenaltyMode, isFocused, hadTarget, hasTarget;
    private bool wasFocusing;
    protected FieldObject? defenseTarget;
    protected float xDot, zDot;
    private float inactivityTimer, maxSpeedAchieved;
    private bool canFocus = true, sprintsToBall;

    /// <summary>None on an empty training pitch.</summary>
    protected IControlledGame? Game => player.ParentTeam?.Game as IControlledGame;

    public override FieldObjectType Type => FieldObjectType.FieldPlayer;
    public override BallOwner GetPlayerComponent => player;
    public override float DefaultY => 0.2f;
    public override float Speed => speed;
    public override bool IsMoving => speed > StandingSpeed;
    public override bool IsInactive => inactivityTimer > InactiveAfter;
    public override bool CanFocus => canFocus;
    public override void SetCanFocus(bool f) => canFocus = f;
    public override SceneObject? GetBallAnchor(bool hands) => BallAnchorRootMotion;

    private bool IsKeeper => Type == FieldObjectType.Goalkeeper;

    /// <summary>On the pitch; writing it keeps the feet on the grass.</summary>
    public virtual Vector3 Position
    {
        get => Transform.Position;
        set => Transform.Position = value with { Y = DefaultY };
    }

    public override Vector3 LookDirection =>
        !lockedMovement && (hasInput || hadInput) && desiredDir != Vector3.Zero ? desiredDir : Transform.Forward;

    // ---------------------------------------------------------------- life

    /// <summary>Else the last stride would carry him on for ever.</summary>
    protected override void OnDisabled() => animator?.SetFloat(SpeedId, 0);

    protected override void Awake()
    {
        animator = Get<Animator>();
        player = Get<SoccerPlayer>()!;
        animator?.SetInteger(Other, -1);
    }

    protected override void Start()
    {
        player ??= Get<SoccerPlayer>()!;
        ball = Ball.Instance;
        stadium = Stadium.Instance;
        ResetSprintStamina();
        canRecharge = false;
        if (!IsKeeper) animator?.SetBool(GoalAnimationsBlocked, false);
        foreach (ProceduralAnimation record in ProceduralAnimations) record.UpdateHash();
        UpdateAnimationEventTimes();
    }

    protected override void Update()
    {
        RechargeStamina();
        if (animator == null) return;
        ReadStates();
        if (lockedOnBall && (ball is { HasOwner: true } || (!hasTarget && !BallIsOnItsWay))) LockOnBall(false);

        isPenaltyMode = IsKeeper && Game?.State is GameState.PenaltyAttacking or GameState.PenaltyDefending;
        if (!IsKeeper && !player.IsPlayerControlled && !sprintIsAllowed && IsSprinting) UpdateSprint(false);

        FollowTarget();
        Focus();
        bool slowing = KeepInputBooks();
        if (hadTarget && speed < StandingSpeed) Rest();
        if (!slowing && !IsWalking && !lockedMovement) maxSpeedAchieved = MathF.Max(maxSpeedAchieved, speed);
        HandleIsTackled();
        TouchBallInTackle();
        StretchForBall();
        HandleTrickCooldown();
        UnlockIfForgotten();
        TellAnimator();
        if (Tien != null) Tien.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        if (!IsMoving) inactivityTimer += Time.DeltaTime;
    }

    protected override void LateUpdate() => (hadInput, hasInput) = (hasInput, false);

    // ---------------------------------------------------------------- every frame

    /// <summary>An order to a point is given anew in every frame: that keeps direction, speed and turn fresh.</summary>
    private void FollowTarget()
    {
        bool meetsBall = lockedOnBall && BallIsOnItsWay; // also who stands where it comes down: there somebody would run in front of him
        // What a goalkeeper guards against leads him; but the user's goes where he is sent.
        if ((!hasTarget && !meetsBall) || (HasFocus && !player.IsPlayerControlled)) return;
        if (meetsBall)
        {
            MeetBall();
            return;
        }
        float distance = Vector3.DistanceSquared(Transform.LocalPosition, moveTarget);
        float reach = lockedOnBall ? BallReach : IsSprinting ? SprintReach : IsWalking ? WalkReach : IsKeeper ? KeeperReach : Reach;
        if (distance < reach) TargetReached();
        if (!hasTarget) return;
        if (lockedOnBall && ball != null) MovePlayerTo(ball.Position, false, false);
        else MovePlayerTo(moveTarget, !IsKeeper, false);
    }

    private bool BallIsOnItsWay => ball is { HasOwner: false, IsMoving: true };

    /// <summary>Comes towards a pass, to where he can first have it, and waits there if he is early.</summary>
    private void MeetBall()
    {
        Vector3 point = ball!.Movement.WhereToMeet(Position, RunningPace);
        float far = (point - Position).Flat().Length();
        // Under a high ball he steps back and aside with his eyes on it: else he would turn to each new step.
        if (ball.Movement.InAir && far < Math.Min(StepsUnderIt, (point - ball.Position).Flat().Length())) KeepFacing(ball.Position);
        if (far > WaitingReach)
        {
            if (far > SprintsFrom && !IsSprinting && Stamina > 0 && CanSprint) Sprint(sprintsToBall = true);
            MovePlayerTo(point, false, false);
            return;
        }
        speed = Mathx.SmoothDamp(speed, 0, ref tempVelocity, Decceleration, Time.DeltaTime);
        if (speed < 1 && !FacesPoint) LookAt(ball.Position);
    }

    /// <summary>Near an opponent with the ball the user's player faces him; a goalkeeper faces what threatens his goal.</summary>
    private void Focus()
    {
        (defenseTarget, xDot, zDot) = (null, 0, 0);
        isFocused = player.IsPlayerControlled && !isPenaltyMode ? IsNearCarrier() : HasFocus;
        if (isFocused) FaceDanger();
        isFocused |= FacesPoint;
        if (isPenaltyMode)
        {
            float side = Vector3.Dot(Transform.Right, desiredDir);
            zDot = side > 0 ? speed : side < 0 ? -speed : 0;
            return;
        }
        if (!StepsAside) return;
        zDot = Vector3.Dot(Transform.Right, desiredDir);
        float ahead = Vector3.Dot(Transform.Forward, desiredDir);
        xDot = ahead > 0 ? speed : ahead < 0 ? -speed : 0;
    }

    private bool IsNearCarrier()
    {
        if (!canFocus || ball?.Owner is not { } carrier || carrier.Type == FieldObjectType.Goalkeeper || carrier.ParentTeam == player.ParentTeam)
            return false;
        return wasFocusing = Vector3.Distance(Position, carrier.Position) < (wasFocusing ? KeepFocusDistance : FocusDistance);
    }

    /// <summary>Lets the speed run out once nobody asks for any.</summary>
    /// <returns>True while he slows down.</returns>
    private bool KeepInputBooks()
    {
        if (hasInput) return false;
        if (IsTrickFull) hasInput = true;
        if (player.IsPlayerControlled && !hadInput) timedDir = Transform.Forward;
        if (hasInput || hadInput || hasTarget || !(player.IsPlayerControlled || hadTarget || IsMoving)) return false;

        speed = Mathx.SmoothDamp(speed, 0, ref tempVelocity, Decceleration, Time.DeltaTime);
        if (hadTarget || maxSpeedAchieved <= 0) return true;
        bool tapped = maxSpeedAchieved < TapTopSpeed && !isPenaltyMode && !lockedMovement && !(player.IsPlayerControlled && IsAnimating);
        if (tapped && animator != null)
        {
            LookAt(Position + desiredDir * 5);
            animator.SetFloat(AngleId, 0);
            animator.SetBool(WaitForTurn, false);
        }
        maxSpeedAchieved = 0;
        return true;
    }

    private void TellAnimator()
    {
        if (isRunning) animator!.SetFloat(SpeedId, speed);
        else animator!.SetFloat(SpeedId, 0, Game is { IsPlaying: false, MenMoveFreely: true } && !IsKeeper ? RunsOut : 0, Time.DeltaTime);
        animator.SetBool(Strafing, isPenaltyMode);
        animator.SetBool(Defending, !isPenaltyMode && TakesDefendingStance());
        if (isPenaltyMode)
        {
            animator.SetFloat(XDot, 0);
            animator.SetFloat(ZDot, zDot);
        }
        else
        {
            animator.SetFloat(XDot, xDot);
            animator.SetFloat(ZDot, zDot, 0.1f, Time.DeltaTime);
        }
    }

    // ---------------------------------------------------------------- what goalkeepers do otherwise

    protected virtual bool TakesDefendingStance() => isFocused;
    /// <summary>He runs to any side without turning there.</summary>
    protected virtual bool StepsAside => isFocused;
    protected virtual bool CanFaceTarget => isFocused && CanTackle;

    /// <summary>Only whom he stands in the way of.</summary>
    protected virtual void FaceDanger()
    {
        BallOwner carrier = ball!.Owner!;
        isFocused = Vector3.Dot((Position - carrier.Position).Normalized(), carrier.Transform.Forward) > 0;
        if (isFocused) defenseTarget = carrier;
    }

    /// <summary>He has come to where he was told to be, and stands.</summary>
    protected virtual void Rest() => hadTarget = false;

    /// <summary>The ball may be taken; always so on an empty training pitch.</summary>
    protected bool PlayRuns => Game is not { IsPlaying: false };

    // ---------------------------------------------------------------- small things

    public override float AnimSpeed => animator?.GetFloat(AnimationSpeed) ?? 0;

    public override void SetAnimSpeed(float s)
    {
        if (animator == null) return;
        s = Math.Clamp(s, 0.1f, 2);
        animator.SetFloat(AnimationSpeed, s);
        UpdateAnimationEventTimes(true);
    }

    public override void SetIsPlayerControlled(bool c)
    {
        base.SetIsPlayerControlled(c);
        if (c && hasTarget && !hasInput) TargetReached();
    }

    public override void GiveBall(bool b, bool inHands) => inactivityTimer = 0;

    public override void ChangeBallAnchor(bool inHands)
    {
        if (!player.HasBall) return;
        ball ??= player.Ball;
        if (ball != null) ball.Parent = BallAnchorRootMotion;
    }

    public override void ToggleDefaultCollider(bool t)
    {
        if (PlayerCollider != null) PlayerCollider.Enabled = t;
    }
}
