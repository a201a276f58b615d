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
    /// <summary>Seconds that legs need to come to rest after a goal; else an order to stop is obeyed at once.</summary>
    private const float RunsOut = 0.7f;
    private const float FocusDistance = 20, KeepFocusDistance = 25;
    /// <summary>
    /// Seconds that an opponent keeps the ball before the user's man squares up to him: for a first-time pass he would only twitch.
    /// </summary>
    private const float SquaresUpAfter = 0.35f;
    private const float StandingSpeed = 0.01f, InactiveAfter = 2;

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

    protected internal Animator? Animator { get; protected set; }
    protected internal SoccerPlayer Player { get; protected set; } = null!;
    protected internal Ball? Ball { get; protected set; }
    protected Stadium? stadium;

    protected internal bool IsPenaltyMode { get; protected set; }
    protected bool isFocused;
    protected FieldObject? defenseTarget;
    protected float xDot, zDot;
    private bool canFocus = true, wasFocusing;
    private float besideCarrier;

    /// <summary>None on an empty training pitch.</summary>
    protected internal IControlledGame? Game => Player.ParentTeam?.Game as IControlledGame;

    public override FieldObjectType Type => FieldObjectType.FieldPlayer;
    public override BallOwner GetPlayerComponent => Player;
    public override float DefaultY => 0.2f;
    public override float Speed => Strides.Speed;
    public override bool IsMoving => Strides.Speed > StandingSpeed;
    public override bool IsInactive => Strides.InactivityTimer > InactiveAfter;
    public override bool CanFocus => canFocus;
    public override void SetCanFocus(bool f) => canFocus = f;
    public override SceneObject? GetBallAnchor(bool hands) => BallAnchorRootMotion;

    internal bool IsKeeper => Type == FieldObjectType.Goalkeeper;

    /// <summary>On the pitch; writing it keeps the feet on the grass.</summary>
    public virtual Vector3 Position
    {
        get => Transform.Position;
        set => Transform.Position = value with { Y = DefaultY };
    }

    public override Vector3 LookDirection =>
        !Strides.LockedMovement && Strides.IsSteered && Strides.DesiredDir != Vector3.Zero
            ? Strides.DesiredDir : Transform.Forward;

    // ---------------------------------------------------------------- life

    /// <summary>Else the last stride would carry him on for ever.</summary>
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

        bool isShootout = Game is { IsMatch: false } or { IsPenaltyShootout: true }; // else it is over, and he may leave his goal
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
        Duels.NoticeWhoRunsPast();
        StretchForBall();
        LeapForBall();
        Tricks.HandleTrickCooldown();
        UnlockIfForgotten();
        TellAnimator();
        if (Tien != null) Tien.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        if (!IsMoving) Strides.Rest();
    }

    protected override void LateUpdate() => Strides.EndFrame();

    // ---------------------------------------------------------------- every frame

    /// <summary>Near an opponent with the ball the user's player faces him; a goalkeeper faces what threatens his goal.</summary>
    private void Focus()
    {
        (defenseTarget, xDot, zDot) = (null, 0, 0);
        isFocused = Player.IsPlayerControlled && !IsPenaltyMode ? IsNearCarrier() : HasFocus;
        if (isFocused) FaceDanger();
        besideCarrier = isFocused ? besideCarrier + Time.DeltaTime : 0;
        if (besideCarrier < SquaresUpAfter && !IsKeeper) (isFocused, defenseTarget) = (false, null);
        isFocused |= FacesPoint;
        if (IsPenaltyMode)
        {
            float side = Vector3.Dot(Transform.Right, Strides.DesiredDir);
            zDot = side > 0 ? Strides.Speed : side < 0 ? -Strides.Speed : 0;
            return;
        }
        if (!StepsAside) return;
        zDot = Vector3.Dot(Transform.Right, Strides.DesiredDir);
        float ahead = Vector3.Dot(Transform.Forward, Strides.DesiredDir);
        xDot = ahead > 0 ? Strides.Speed : ahead < 0 ? -Strides.Speed : 0;
    }

    private bool IsNearCarrier()
    {
        if (!canFocus || Ball?.Owner is not { } carrier || carrier.Type == FieldObjectType.Goalkeeper || carrier.ParentTeam == Player.ParentTeam)
            return false;
        return wasFocusing = Vector3.Distance(Position, carrier.Position) < (wasFocusing ? KeepFocusDistance : FocusDistance);
    }

    private void TellAnimator()
    {
        if (Strides.IsRunning) Animator!.SetFloat(SpeedId, Strides.Speed);
        else Animator!.SetFloat(SpeedId, 0, Game is { IsPlaying: false, MenMoveFreely: true } && !IsKeeper ? RunsOut : 0, Time.DeltaTime);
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

    // ---------------------------------------------------------------- what goalkeepers do otherwise

    protected virtual bool TakesDefendingStance() => isFocused;
    /// <summary>He runs to any side without turning there.</summary>
    protected virtual bool StepsAside => isFocused;
    protected virtual bool CanFaceTarget => isFocused && CanTackle;

    /// <summary>Only whom he stands in the way of.</summary>
    protected virtual void FaceDanger()
    {
        BallOwner carrier = Ball!.Owner!;
        isFocused = Vector3.Dot((Position - carrier.Position).Normalized(), carrier.Transform.Forward) > 0;
        if (isFocused) defenseTarget = carrier;
    }

    /// <summary>He has come to where he was told to be, and stands.</summary>
    protected virtual void Rest() => Errand.HadTarget = false;

    /// <summary>The ball may be taken; always so on an empty training pitch.</summary>
    protected bool PlayRuns => Game is not { IsPlaying: false };

    // ---------------------------------------------------------------- stopping

    public override void ForceStop() => Animator?.SetTrigger(ForceStopId);
    public override void ForceStopAnimations() => ForceStop();

    public override void StopCharacterAfter(bool force = false) => StopCharacter(true, force);
    /// <summary>There is nothing to wait for: he stops at once.</summary>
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
        (speedsKept, nextSpeed, speedSum) = (0, 0, 0);
    }

    // ---------------------------------------------------------------- small things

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

    private const int SpeedHistoryLength = 30;

    private readonly float[] speedHistory = new float[SpeedHistoryLength];
    private int speedsKept, nextSpeed;
    private float speedSum;

    public override float RealAvgSpeed => speedsKept == 0 ? 0 : speedSum / speedsKept;

    public virtual void OnRootMotion(Vector3 move, Quaternion turn)
    {
        Face(turn);
        Vector3 stumbles = Footing.Stumble();
        move = Duels.NotThroughHim(move + stumbles + Duels.Lunge());
        if (IsInIdleFull && Strides.Speed < StandingSpeed && stumbles == default)
        {
            UpdateSpeedHistory(0);
            return;
        }
        Position = WhereHeMayBe(Position + move);
        UpdateSpeedHistory(move.Length() / Time.DeltaTime);
    }

    /// <summary>Nobody runs off the pitch; a thrower, who stands outside, comes back on his own feet.</summary>
    protected virtual Vector3 WhereHeMayBe(Vector3 place)
    {
        place = GoalLines.Stay(place);
        if (Player.HasBall) return place;
        if (stadium == null || stadium.IsInsideField(place, out Vector3 onPitch)) return place;
        stadium.IsInsideField(Position, out Vector3 nearest);
        float was = Vector3.Distance(Position, nearest), would = Vector3.Distance(place, onPitch);
        return Vector3.Lerp(onPitch, place, MathF.Min(1, was / would));
    }

    private void Face(Quaternion turn)
    {
        if (Strides.LockedMovement)
        {
            if (Strides.IsSteered) LookAt(Position + Strides.TimedDir * 5);
        }
        else if (FacesCarrier) LookAt(defenseTarget!.Position);
        else if (FacesPoint) TurnTo((faced - Position).Flat());
        else if (turn != Quaternion.Identity)
        {
            Vector3 ahead = Vector3.Transform(Transform.Forward, turn).Flat();
            if (ahead.LengthSquared() > 1e-6f) Transform.Rotation = Mathx.LookRotation(ahead);
        }
    }

    /// <summary>He runs to any side without turning there.</summary>
    internal bool FacesCarrier => defenseTarget != null && CanFaceTarget;

    private Vector3 faced;
    private long facedAt = -2;

    /// <summary>Told in the last frame or in this one.</summary>
    internal bool FacesPoint => Time.Frame <= facedAt + 1;

    public override void KeepFacing(Vector3 point) => (faced, facedAt) = (point, Time.Frame);

    private void UpdateSpeedHistory(float measured)
    {
        if (Time.DeltaTime <= 0) return; // whoever runs into a pause runs on after it
        if (speedsKept == SpeedHistoryLength) speedSum -= speedHistory[nextSpeed];
        else speedsKept++;
        speedHistory[nextSpeed] = measured;
        speedSum += measured;
        nextSpeed = (nextSpeed + 1) % SpeedHistoryLength;
    }

    // ---------------------------------------------------------------- what it consists of

    internal Errand Errand { get; }
    internal Strides Strides { get; }
    internal Footing Footing { get; }
    internal Breath Breath { get; }
    internal Feelings Feelings { get; }
    internal Tricks Tricks { get; }
    internal Duels Duels { get; }
    internal Kicking Kicking { get; }
    internal CatchersRoom CatchersRoom { get; }
    internal GoalLines GoalLines { get; }

    public NewPlayerController()
    {
        (Errand, Strides, Footing, Breath, CatchersRoom, GoalLines) = (new(this), new(this), new(this), new(this), new(this), new(this));
        (Duels, Tricks, Kicking, Feelings) = (new(this), new(this), new(this), new(this));
    }

    // ---------------------------------------------------------------- passed on

    public override bool IsBeaten => Footing.IsBeaten;
    public override void LoseDuel() => Footing.LoseDuel();
    public override bool RunsClear => Footing.RunsClear;
    public override void WinDuel() => Footing.WinDuel();
    public override bool IsSprinting => Breath.IsSprinting;
    public override bool IsHurrying => Breath.Hurries;
    public override bool CanSprint => Breath.CanSprint;
    public override float Stamina => Breath.Share;
    public override void ResetSprintStamina() => Breath.ResetSprintStamina();
    public override void Sprint(bool s) => Breath.Sprint(s);
    public override void UpdateSprint(bool on) => Breath.UpdateSprint(on);
    public float MaxSpeed => Strides.MaxSpeed;
    public override bool IsWalking => Strides.IsWalking;
    public override bool IsLockedOnBall => Errand.LockedOnBall;
    public override void LockOnBall(bool b) => Errand.LockOnBall(b);
    public override bool LockedMovement => Strides.LockedMovement;
    public override void LockMovement(bool m) => Strides.LockMovement(m);
    public override void SetLockedTurnSpeed(float f) => Strides.SetLockedTurnSpeed(f);
    public override bool IsPointed { get => Strides.IsPointed; set => Strides.IsPointed = value; }
    public override void SetMaxSpeed(float m) => Strides.SetMaxSpeed(m);
    public override bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        Strides.InputMovePlayerTo(dest, allowSprint, isDirection, callback);
    public override bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        Strides.MovePlayerTo(dest, allowSprint, isDirection, callback);
    public override bool Barge(SoccerPlayer carrier) => Footing.Barge(carrier);
    public override bool IsBarging(BallOwner other) => Footing.IsBarging(other);
    public override void Jostle(Vector3 push) => Footing.Jostle(push);
    public override void Overreach(Vector3 after) => Footing.Overreach(after);
    public override void RotatePlayer(float angle, float rotationSpeed = 4.23f) => Strides.RotatePlayer(angle, rotationSpeed);
    public override bool Walk() => Strides.Walk();
    public override bool MovePlayerOnPath(Vector3[] path, bool allowSprint = false, Action? callback = null) =>
        Errand.MovePlayerOnPath(path, allowSprint, callback);
    public override void Celebrate(bool c, bool run = false, float offset = 0) => Feelings.Celebrate(c, run, offset);
    public override void CelebrateRun(Vector3 target) => Feelings.CelebrateRun(target);
    public override void Rejoice(Joy how, float offset = 0) => Feelings.Rejoice(how, offset);
    public override void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0) => Feelings.Cry(c, rootMotion, animId, offset);
    public override void Stretch(bool s) => Feelings.Stretch(s);
    public override void LoosenUp() => Feelings.LoosenUp();
    public override void HoldTrophy(bool s) => Feelings.HoldTrophy(s);
    public override void GiveTrophy(SceneObject t) => Feelings.GiveTrophy(t);
    public override void PlayUpperBodyAnim(int animId) => Feelings.PlayUpperBodyAnim(animId);
    public override void BlockGoalAnimations(bool t) => Feelings.BlockGoalAnimations(t);
    public override bool CanSpecialMove => Tricks.CanSpecialMove;
    public override bool IsSpecialMove => Tricks.IsSpecialMove;
    public override void PassAnim(Vector3 target, float angle) => Kicking.PassAnim(target, angle);
    public override void ShootAnim(Vector3 target) => Kicking.ShootAnim(target);
    public override void PenaltyAnim() => Kicking.PenaltyAnim();
    public override void ThrowAnim(Vector3 target, bool start = false) => Kicking.ThrowAnim(target, start);
    public override void TackleAnim(bool slide) => Duels.TackleAnim(slide);
    public override void TackleWon(Vector3 way) => Duels.TackleWon(way);
    public override void KnocksBall(Vector3 way) => Duels.KnocksBall(way);
    public override void SetIsTackled() => Duels.SetIsTackled();
    public override void Stagger(bool slide, Vector3 push = default) => Duels.Stagger(slide, push);
    public override bool SpecialMoveAnim() => Tricks.SpecialMoveAnim();
    public override void BreakOffTrick() => Tricks.BreakOffTrick();
    public override void BendTrick(Vector3 way) => Tricks.Bend(way);
}
