using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Drives a goalkeeper. He keeps his place in front of the goal, goes for balls in his area, answers every shot that his goal predicts, and brings
/// the ball back into play.
/// </summary>
public sealed partial class NewBrankarController : NewPlayerController, IBrankarController
{
    // Units.
    private const float PenaltyRoom = 17.5f; // from the middle of the goal, before a penalty
    private const float HomeReach = 2.5f;
    private const float CatchersLine = PitchMeasures.HalfLength - 3; // with the ball he goes no farther back
    internal const float DiversLine = PitchMeasures.HalfLength - 2.2f; // he dives along the goal, not into it: a ball caught there would be in
    private const float WatchesFrom = 80, IgnoresFrom = 83; // along the pitch from his place: a nearer ball moves him

    // Units a second.
    public const float RunningPace = 10;
    private const float DeadPace = 12; // a slower ball is no shot

    public SceneObject? BallAnchorLeftHand { get; set; }
    // One collider for each kind of dive; only one is on at a time.
    public Collider? DefaultCollider { get; set; }
    public Collider? DiveCollider { get; set; }
    public Collider? MediumDiveCollider { get; set; }
    public Collider? DiveGroundCollider { get; set; }
    public Collider? SmotherCollider { get; set; }
    public Collider? JumpCollider { get; set; }

    private readonly ShotReading reading;
    private readonly HeldBall held;
    private readonly Leap leap;
    private readonly Smother smother;
    private readonly Guard guard;
    private readonly ComingOut comingOut;
    private readonly InVain inVain;
    private readonly Swing swing;
    private Vector3 basePosition;
    private Quaternion baseRotation = Quaternion.Identity;
    private int actionState, actionTransition;
    private bool hasFocus; // he goes for the ball or its carrier
    private bool hasFocusPoint; // he answers a shot, and nothing else matters
    // Turns that he makes once, with the next root motion.
    private bool turnBeforeZakrok; // towards the carrier
    private bool turnWithBackToGoal; // to walk home with his eyes on the pitch
    private bool looksHome; // towards the pitch, when he is back

    public NewBrankarController()
    {
        (reading, held, leap, smother) = (new(this), new(this), new(this), new(this));
        (guard, comingOut, inVain, swing) = (new(this), new(this), new(this), new(this));
    }

    public bool CompleteBlock { get; set; }
    public override FieldObjectType Type => FieldObjectType.Goalkeeper;
    public override bool HasFocus => hasFocus;
    public override Vector3 BasePosition => basePosition;
    public override Quaternion BaseRotation => baseRotation;
    public override bool CanPass => !IsAnimating && base.CanPass;
    public override bool CanShoot => !IsAnimating && base.CanShoot;
    public override bool CanChangeSpeed => !IsInJumpFull;

    public override bool IsReady => IsInIdleFull || (IsPenaltyMode && IsInStrafing && !IsMoving && !IsAnimating);

    internal FieldSide Side => Player.ParentTeam?.FieldSide ?? (basePosition.X < 0 ? FieldSide.Left : FieldSide.Right);

    /// <summary>
    /// The ball is too far away to concern him. In a match that is a long way. In a lesson only his area counts, with a margin, because he may have
    /// missed the event for a ball that was put elsewhere.
    /// </summary>
    private bool BallHasLeft => Ball is { } ball && (Game is { IsMatch: true } ? !IsNear(ball, IgnoresFrom)
        : stadium != null && !stadium.IsInPenaltyArea(ball.Position, (int)Side, out Vector3 edge)
            && (edge - ball.Position).Flat().LengthSquared() > 9);
    private bool IsNear(Ball ball, float reach) => MathF.Abs(ball.Position.X - basePosition.X) < reach;
    private bool IsHisBusiness => Ball is { } ball && (Game is { IsMatch: true } ? !MateHasBall && IsNear(ball, WatchesFrom)
        : !ball.HasOwner && IsWithinPenalty(ball.Position));
    private bool IsNoLongerHis => !PlayRuns || hasFocusPoint || Player.HasBall || MateHasBall || BallHasLeft;
    /// <summary>
    /// The shot was blocked or was too weak to be one. He goes for a ball that rolls in front of his goal, whatever he had expected.
    /// </summary>
    private bool ShotHasDied => !IsPenaltyMode && Game is { IsMatch: true } && Ball is { HasOwner: false, IsInAir: false } ball
        && ball.Movement.Body.Velocity.LengthSquared() < DeadPace * DeadPace;
    /// <summary>In a level's penalty he stays on his line.</summary>
    private bool IsLevelPenalty => Game is { IsMatch: false, State: GameState.PenaltyAttacking };
    private bool MateHasBall => Ball?.Owner is { } owner && owner != Player && owner.ParentTeam == Player.ParentTeam;
    internal bool IsWithinPenalty(Vector3 point) => stadium?.IsWithinPenalty(point, (int)Side) ?? true;

    // ---------------------------------------------------------------- home

    protected override void Start()
    {
        base.Start();
        UpdateBasePosition();
        UpdateBaseRotation();
    }

    public override void UpdateBasePosition() => basePosition = Position with { Y = DefaultY };
    public override void UpdateBaseRotation() => baseRotation = Transform.Rotation;
    public override void ResetRotation() => Transform.Rotation = baseRotation;

    public override void ResetPosition(bool alsoRotation = true)
    {
        Position = basePosition;
        if (alsoRotation) ResetRotation();
    }

    // After playing the ball out, or coming for it in vain, anybody could lob him. So he turns and runs until he is almost back.
    private const float FarOut = 8, AlmostHome = 4; // units
    private bool runsHome;

    private bool HasToRunHome()
    {
        float enough = runsHome ? AlmostHome : FarOut;
        return PlayRuns && !hasFocus && !hasFocusPoint && Vector3.DistanceSquared(Position, basePosition) > enough * enough;
    }

    private bool CheckBasePosition() =>
        Vector3.DistanceSquared(Position, basePosition) > HomeReach * HomeReach && MovePlayerTo(basePosition, false, false);

    // ---------------------------------------------------------------- every frame

    protected override void Update()
    {
        if (Animator == null) return;
        turnBeforeZakrok = turnWithBackToGoal = false;
        held.Count();
        held.TurnBallIntoView();
        GuardWhileDown();
        (actionState, actionTransition) = (Animator.CurrentState(ActionLayer), Animator.CurrentTransition(ActionLayer));
        LetGoOfBall();
        RiseAfterDive();

        if (hasFocus && IsNoLongerHis)
        {
            RemoveTarget();
            return;
        }
        WatchSwing();
        ThinkAgain();
        if (!PlayRuns || (Ball is { HasOwner: true } && swing.Beats != true) || (ShotHasDied && !IsAnimating)) hasFocusPoint = false;

        runsHome = HasToRunHome();
        bool sprints = (Strides.SprintIsAllowed || runsHome) && Errand.HasTarget && !Player.IsPlayerControlled && !Player.HasBall;
        if (sprints || IsSprinting) UpdateSprint(sprints);

        if (!hasFocus && !hasFocusPoint && !isKickinFromGround && !Player.HasBall && !Player.IsPlayerControlled && !IsAnimating)
        {
            if (IsHisBusiness) AddTarget();
            else if (PlayRuns) CheckBasePosition();
        }
        base.Update();
    }

    public override bool StopCharacter(bool stopNav, bool force = false)
    {
        turnToFocus = turnBeforeZakrok = false;
        if (force) hasFocusPoint = false;
        return base.StopCharacter(stopNav, force);
    }

    // ---------------------------------------------------------------- different from outfield players

    protected override bool StepsAside => isFocused || (!Player.HasBall && !IsAnimating);
    protected override bool CanFaceTarget => turnBeforeZakrok || (isFocused && !IsInVybehFull && !IsInJumpFull);

    /// <summary>While the ball is far, he walks home backwards with his eyes on the pitch.</summary>
    protected override bool TakesDefendingStance()
    {
        if (isFocused || hasFocus || Player.HasBall || !PlayRuns || !IsMoving || runsHome || !IsWithinPenalty(Position)
            || (Ball != null && IsWithinPenalty(Ball.Position))) return isFocused;
        Vector3 home = (basePosition - Position).Flat();
        if (home.LengthSquared() > 16 && Vector3.Dot(Transform.Forward, home.Normalized()) > -0.9f) turnWithBackToGoal = true;
        return true;
    }

    protected override void Rest()
    {
        base.Rest();
        looksHome = true;
    }

    private void TurnAtHome()
    {
        if (looksHome)
        {
            looksHome = false;
            if (Vector3.DistanceSquared(Position, basePosition) < 16) ResetRotation();
        }
        else if (turnWithBackToGoal && (basePosition - Position).Flat() is var home && home != Vector3.Zero)
            Transform.Rotation = Mathx.LookRotation(-home);
    }

    public override void RotatePlayer(float angle, float rotationSpeed = 4.23f)
    {
        if (Animator?.GetBool(Defending) != true && !IsInVybehFull && !IsInJumpFull) base.RotatePlayer(angle, rotationSpeed);
    }

    protected override Vector3 WhereHeMayBe(Vector3 place)
    {
        if (IsPenaltyMode)
        {
            place.X = Position.X;
            if (CanChangeSpeed) place.Z = Math.Clamp(place.Z, -PenaltyRoom, PenaltyRoom);
        }
        if (!Player.HasBall || stadium == null) return IsInJumpFull && Game is { IsMatch: true } ? Before(LineOfDive(place), place) : place;
        if (Player.BallInHands)
        {
            Vector3 held = (Ball!.Position - Position).Flat(); // the ball must not leave the area, and he holds it in front of him
            if (!stadium.IsInPenaltyArea(place + held, (int)Side, out Vector3 inside)) place = inside - held;
        }
        // A user who still pushes towards his own goal must not carry the ball over the line.
        return Before(CatchersLine, place);
    }

    /// <summary>How far back he may dive there. Beside a post he keeps his head and shoulders in front of it, or he would hang round it.</summary>
    private float LineOfDive(Vector3 place)
    {
        const float head = 2.4f, near = 2.5f; // units from his middle to his head, and from there to the post
        Vector3 ahead = place + Transform.Right * (mirrored ? -head : head);
        bool isAtPost = MathF.Abs(MathF.Abs(ahead.Z) - PitchMeasures.GoalHalfWidth) < near;
        return isAtPost ? DiversLine - MathF.Max(0, MathF.Abs(ahead.X) - MathF.Abs(place.X)) : DiversLine;
    }

    /// <summary>Keeps him in front of a line. If he is already behind it, he moves forward while he gets up.</summary>
    private Vector3 Before(float line, Vector3 place)
    {
        const float pace = 4; // units a second
        float last = MathF.Max(line, MathF.Abs(Position.X) - pace * Time.DeltaTime);
        return place with { X = Math.Clamp(place.X, -last, last) };
    }

    /// <summary>A goalkeeper takes the ball with his hands, not by running into it.</summary>
    protected override void OnTriggerStay(Collider other) { }

    public override void BlockGoalAnimations(bool t) { }
    public override void PlayUpperBodyAnim(int animId) { }
}
