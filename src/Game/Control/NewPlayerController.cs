using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Drives an outfield player: orders become animation parameters, and the movement in the clips moves the player. Each frame begins with
/// <see cref="Update"/>; root motion and clip events follow when the animation is evaluated.
/// </summary>
public partial class NewPlayerController : AbstractController, IAnimationListener, IAnimatorDispatcherClient, IProceduralTestClient
{
    private const float SlowDownAfterGoal = 0.7f; // seconds; while the ball is in play an order to stop is obeyed at once
    private const float StandingSpeed = 0.01f;
    private const float InactiveAfter = 2; // seconds

    // The parts of the body, set by the code that builds the player.
    public Collider? PlayerCollider { get; set; }
    /// <summary>At the feet; a ball that the player has hangs there.</summary>
    public SceneObject? BallAnchorRootMotion { get; set; }
    /// <summary>In the hand; a trophy hangs there.</summary>
    public SceneObject? TrophyLocator { get; set; }
    /// <summary>The shadow, which always lies flat on the grass.</summary>
    public virtual SceneObject? Tien { get; set; }
    /// <summary>How the clips of certain states move the body, and when.</summary>
    public ProceduralAnimation[] ProceduralAnimations { get; set; } = [];

    protected internal Animator? Animator { get; protected set; }
    protected internal SoccerPlayer Player { get; protected set; } = null!;
    protected internal Ball? Ball { get; protected set; }
    protected Stadium? stadium;

    protected internal bool IsPenaltyMode { get; protected set; }

    /// <summary>Null on an empty training pitch.</summary>
    protected internal IControlledGame? Game => Player.ParentTeam?.Game as IControlledGame;

    public override FieldObjectType Type => FieldObjectType.FieldPlayer;
    public override BallOwner GetPlayerComponent => Player;
    public override float DefaultY => 0.2f;
    public override float Speed => Strides.Speed;
    public override bool IsMoving => Strides.Speed > StandingSpeed;
    public override bool IsInactive => Strides.InactivityTimer > InactiveAfter;
    public override SceneObject? GetBallAnchor(bool hands) => BallAnchorRootMotion;

    internal bool IsKeeper { get; }

    /// <summary>The position on the pitch. Setting it keeps the feet on the grass.</summary>
    public virtual Vector3 Position
    {
        get => Transform.Position;
        set => Transform.Position = value with { Y = DefaultY };
    }

    // ---------------------------------------------------------------- life cycle

    /// <summary>Without this the running clip would go on for ever.</summary>
    protected override void OnDisabled() => Animator?.SetFloat(SpeedId, 0);

    protected override void Awake()
    {
        Animator = Get<Animator>();
        Player = Get<SoccerPlayer>()!;
        Animator?.SetInteger(Other, -1);
    }

    protected override void Start()
    {
        Player ??= Get<SoccerPlayer>()!;
        Ball = Ball.Instance;
        stadium = Stadium.Instance;
        if (!IsKeeper) Animator?.SetBool(GoalAnimationsBlocked, false);
        foreach (ProceduralAnimation record in ProceduralAnimations) record.UpdateHash();
        UpdateAnimationEventTimes();
    }

    protected override void Update()
    {
        Breath.RechargeStamina();
        if (Animator == null) return;
        ReadStates();
        Errand.ForgetLostBall();

        bool isShootout = Game is { IsMatch: false } or { IsPenaltyShootout: true }; // after a penalty in play the keeper may leave his goal
        IsPenaltyMode = IsKeeper && isShootout && Game!.State is GameState.PenaltyAttacking or GameState.PenaltyDefending;
        if (!IsKeeper && !Player.IsPlayerControlled && !Strides.SprintIsAllowed && IsSprinting) UpdateSprint(false);

        GoalLines.Leave();
        CatchersRoom.Leave();
        Errand.Follow();
        Focus();
        Strides.RunOut();
        if (Errand.HadTarget && Strides.Speed < StandingSpeed) Rest();
        Duels.HandleIsTackled();
        Duels.TouchBallInTackle();
        Duels.NoticeCarrierRunningPast();
        StretchForBall();
        LeapForBall();
        Tricks.HandleTrickCooldown();
        Tricks.WatchRivalAhead();
        UnlockIfForgotten();
        TellAnimator();
        if (Tien != null && !World.IsUnseen) Tien.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        if (!IsMoving) Strides.Rest();
    }

    protected override void LateUpdate() => Strides.EndFrame();

    // ---------------------------------------------------------------- every frame

    private void TellAnimator()
    {
        if (Strides.IsRunning) Animator!.SetFloat(SpeedId, Strides.Speed);
        else Animator!.SetFloat(SpeedId, 0, Game is { IsPlaying: false, MenMoveFreely: true } && !IsKeeper ? SlowDownAfterGoal : 0, Time.DeltaTime);
        Animator.SetBool(Strafing, IsPenaltyMode);
        Animator.SetBool(Defending, !IsPenaltyMode && TakesDefendingStance());
        if (IsPenaltyMode)
        {
            Animator.SetFloat(XDot, 0);
            Animator.SetFloat(ZDot, zDot);
        }
        else
        {
            Animator.SetFloat(XDot, xDot);
            Animator.SetFloat(ZDot, zDot, 0.1f, Time.DeltaTime);
        }
    }

    /// <summary>The player has arrived where he was sent, and stands still.</summary>
    protected virtual void Rest() => Errand.HadTarget = false;

    /// <summary>Players may take the ball. Always true on an empty training pitch.</summary>
    protected bool PlayRuns => Game is not { IsPlaying: false };

    // ---------------------------------------------------------------- stopping

    public override void ForceStop() => Animator?.SetTrigger(ForceStopId);
    public override void ForceStopAnimations() => ForceStop();

    public override void StopCharacterAfter(bool force = false) => StopCharacter(true, force);
    /// <summary>The delay is not needed: the player stops at once.</summary>
    public override void StopCharacterAfter(float time, bool force = false) => StopCharacter(true, force);

    public override bool StopCharacter(bool stopNav, bool force = false)
    {
        if (Player.IsDummy) return false;
        Errand.ForgetPath();
        if (IsFullStopping) return false;
        Player.FinishMoving();
        Strides.Stop();
        Errand.GiveUp();
        (wasFocusing, Haste) = (false, 1);
        if (Animator == null) return false;
        if (force && !IsInIdleFull)
        {
            Feelings.CallOffCelebration();
            Animator.SetTrigger(stopNav ? ForceStopId : StopId);
            Tricks.StopTrick();
            Player.SafeUnlock();
            return true;
        }
        Animator.SetFloat(AngleId, 0);
        Animator.SetFloat(DirectionId, 0);
        Animator.SetBool(WaitForTurn, false);
        return false;
    }

    public override void ComeToRest()
    {
        Strides.HasStopped();
        Animator!.Play(idle, layer: 0);
        recentSpeed.Forget();
    }

    // ---------------------------------------------------------------- details

    public override float AnimSpeed => Animator?.GetFloat(AnimationSpeed) ?? 0;

    public override void SetAnimSpeed(float s)
    {
        if (Animator == null) return;
        s = Math.Clamp(s, 0.1f, 2);
        Animator.SetFloat(AnimationSpeed, s);
        UpdateAnimationEventTimes(true);
    }

    public override void SetIsPlayerControlled(bool c)
    {
        base.SetIsPlayerControlled(c);
        if (c && Errand.HasTarget && !Strides.IsSteeredNow) Errand.TargetReached();
    }

    public override void GiveBall(bool b, bool inHands) => Strides.Wake();

    public override void ChangeBallAnchor(bool inHands)
    {
        if (!Player.HasBall) return;
        Ball ??= Player.Ball;
        if (Ball != null) Ball.Parent = BallAnchorRootMotion;
    }

    public override void ToggleDefaultCollider(bool t)
    {
        if (PlayerCollider != null) PlayerCollider.Enabled = t;
    }

    public bool IsRunning => Strides.IsRunning;

    private readonly RecentSpeed recentSpeed = new();
    public override float RealAvgSpeed => recentSpeed.Average;

    public virtual void OnRootMotion(Vector3 move, Quaternion turn)
    {
        Face(turn);
        Vector3 stumbles = Footing.Stumble();
        move = Duels.SlipOffCarrier(move + stumbles + Duels.Lunge());
        if (IsInIdleFull && Strides.Speed < StandingSpeed && stumbles == default)
        {
            recentSpeed.Note(0, Time.DeltaTime);
            return;
        }
        Position = WhereHeMayBe(Position + move);
        recentSpeed.Note(move.Length(), Time.DeltaTime);
    }

    /// <summary>Keeps players on the pitch. A thrower, who stands outside, may come back on his own feet.</summary>
    protected virtual Vector3 WhereHeMayBe(Vector3 place)
    {
        place = GoalLines.Stay(place);
        if (Player.HasBall) return place;
        if (stadium == null || stadium.IsInsideField(place, out Vector3 onPitch)) return place;
        stadium.IsInsideField(Position, out Vector3 nearest);
        float was = Vector3.Distance(Position, nearest), would = Vector3.Distance(place, onPitch);
        return Vector3.Lerp(onPitch, place, MathF.Min(1, was / would));
    }
}
