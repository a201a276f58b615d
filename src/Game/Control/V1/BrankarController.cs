/*
 * Runs a goalkeeper frame by frame: Update first counts down a chosen answer to a shot, then lets
 * him go for a ball in his penalty area, and otherwise sends him home. A grab, kick or throw
 * starts as a clip, and the ball changes hands or leaves him only when Meet is called for that
 * clip. The focus and kick flags decide between these tasks; ActionEnds and ForgetShot clear them,
 * so that the next task can begin.
 */
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control.V1;

/// <summary>
/// A goalkeeper of the first generation. He guards his goal, goes for balls in his penalty area, and answers shots: he catches a ball near him and
/// dives for one farther away. When he misjudges a shot he dives to the wrong side.
/// </summary>
public sealed partial class BrankarController : PlayerController, IBrankarController
{
    /// <summary>
    /// Compared with squared lengths: he counts as home within about 1.41 units.
    /// </summary>
    private const float HomeReach = 2; // squared units
    /// <summary>
    /// He starts a grab within 3 units over the ground, but it succeeds up to 5, since ball and
    /// carrier may move on while the clip plays.
    /// </summary>
    private const float AtBall = 3, GrabReach = 5; // units
    private const float PickGroundHeightMax = 1.35f; // units

    private Vector3 basePosition;
    private Quaternion baseRotation = Quaternion.Identity;
    /// <summary>
    /// hasFocus: he is going for the ball. hasFocusPoint: a shot occupies him, which keeps
    /// AddTarget from sending him after the ball. isKickinFromGround: holds from KickinFromGround
    /// until a kick's clip ends, and keeps him from running home meanwhile.
    /// </summary>
    private bool hasFocus, hasFocusPoint, isKickinFromGround;

    /// <summary>
    /// While set, Update does nothing at all, not even the base class's part, and SetFocusPoint
    /// ignores shots.
    /// </summary>
    public bool CompleteBlock { get; set; }
    public override FieldObjectType Type => FieldObjectType.Goalkeeper;
    public override bool HasFocus => hasFocus;
    public override bool CanSpecialMove => false;
    public override bool InGkMode => !player.HasBall && !player.IsPlayerControlled;
    public override Vector3 BasePosition => basePosition;
    public override Quaternion BaseRotation => baseRotation;

    private Stadium? Stadium => Pitch.Stadium.Instance;
    private int Side => (int)(player.ParentTeam?.FieldSide ?? FieldSide.Left);
    private bool IsPenalty => Game?.State is GameState.PenaltyAttacking or GameState.PenaltyDefending;
    private bool MateHasBall => ball?.Owner is { } owner && owner != player && owner.ParentTeam == player.ParentTeam;

    // ---------------------------------------------------------------- home

    protected override void Start()
    {
        base.Start();
        UpdateBasePosition();
        UpdateBaseRotation();
    }

    public override void UpdateBasePosition() => basePosition = Transform.Position;
    public override void UpdateBaseRotation() => baseRotation = Transform.Rotation;
    public override void ResetRotation() => Transform.Rotation = baseRotation;

    public override void ResetPosition(bool alsoRotation = true)
    {
        // A pending answer has to go first, or he would still dive from his base position when its
        // time is up.
        ForgetShot();
        StopCharacter(true, true);
        Transform.Position = basePosition with { Y = DefaultY };
        if (alsoRotation) ResetRotation();
    }

    public override void MovementEnded()
    {
        if ((Transform.Position - basePosition).Flat().LengthSquared() < HomeReach) ResetRotation();
    }

    // ---------------------------------------------------------------- every frame

    protected override void Update()
    {
        if (CompleteBlock) return;
        base.Update();
        // AwaitShot stands first because it counts down the answer as a side effect: it has to run
        // in each frame, also for the user's goalkeeper and during a penalty.
        if (AwaitShot() || IsAnimating || !PlayRuns || IsPenalty || player.IsDummy || player.IsPlayerControlled) return;
        // A missing ball counts as outside, so the focus ends here and GoForBall below never gets
        // null. An opponent who picks up the ball inside the area doesn't end it.
        if (hasFocus && (player.HasBall || MateHasBall || hasFocusPoint || IsOutside(ball))) RemoveTarget();
        if (!hasFocus && ball is { HasOwner: false } && !IsOutside(ball)) AddTarget();
        if (hasFocus) GoForBall(ball!);
        else if (!player.HasBall && !isKickinFromGround && !IsMoving && (Transform.Position - basePosition).Flat().LengthSquared() > HomeReach)
            MovePlayerTo(basePosition, false, false);
    }

    private bool IsOutside(Ball? ball) => ball == null || Stadium is not { } stadium || !stadium.IsWithinPenalty(ball.Position, Side);

    private void GoForBall(Ball ball)
    {
        if ((ball.Position - Transform.Position).Flat().LengthSquared() >= AtBall * AtBall)
        {
            MovePlayerTo(ball.Position, true, false);
            return;
        }
        // A free ball that moves at a height of 1.35 or more matches neither case: he waits until
        // it drops or rests.
        if (ball.HasOwner) DoZakrok(FirstMove.Zakrok);
        else if (!ball.IsMoving || ball.Position.Y < PickGroundHeightMax) DoZakrok(FirstMove.PickGround);
    }

    /// <summary>Goes for the ball on the ground or at a carrier's foot. <see cref="Zakrok"/> follows when the hands are there.</summary>
    private void DoZakrok(FirstMove move)
    {
        StopCharacter(true);
        LookAt(ball!.Position);
        Play(move);
    }

    /// <summary>A goalkeeper on guard always faces the ball.</summary>
    protected override SceneObject? FindFocus() => InGkMode && ball != null ? ball.Object : null;

    // ---------------------------------------------------------------- balls in his area

    public void AddTarget() => hasFocus |= !hasFocusPoint && PlayRuns && !player.IsDummy && !player.HasBall && !MateHasBall;

    public void RemoveTarget()
    {
        if (!hasFocus) return;
        hasFocus = false;
        StopCharacter(true);
    }

    /// <summary>The hands have reached the ball or the carrier's feet.</summary>
    private void Zakrok()
    {
        // Checked again when the hands arrive, because the ball may have gone since the clip
        // began.
        if (player.HasBall || !PlayRuns || ball == null || Vector3.DistanceSquared(ball.Position, Transform.Position) >= GrabReach * GrabReach)
            return;
        if (ball.Owner is { } carrier)
        {
            if (carrier.ParentTeam == player.ParentTeam || !carrier.Controller.CanBeTackled) return;
            // The carrier loses the ball before the goalkeeper gets it, and staggers in the
            // direction away from him.
            carrier.GiveBall(null);
            carrier.Controller.Stagger(false, (carrier.Position - player.Position).Flat());
        }
        player.GiveBall(ball, toHands: true);
    }

    // ---------------------------------------------------------------- with the ball

    public override void GiveBall(bool b, bool inHands)
    {
        base.GiveBall(b, inHands);
        // With the ball in his possession, an answer still counting down must not start a dive.
        if (b) ForgetShot();
    }

    public void KickinFromGround() => isKickinFromGround = true;

    public override void ShootAnim(Vector3 target)
    {
        if (player.BallInHands) ShootBall(target, false);
        else if (isKickinFromGround) PenaltyAnim(); // includes the run-up to the ball
        else base.ShootAnim(target);
    }

    public override void ShootBall(Vector3 target, bool fromGround)
    {
        if (player.IsDummy) player.ShootFinished(fromGround, pass: false);
        else if (fromGround) PenaltyAnim();
        else FromHands(target, FirstMove.ShootHands);
    }

    public override void PassAnim(Vector3 target, float angle)
    {
        if (player.BallInHands) FromHands(target, FirstMove.ThrowHands);
        else base.PassAnim(target, angle);
    }

    private void FromHands(Vector3 target, FirstMove move)
    {
        LookAt(target);
        ChangeBallAnchor(false);
        Play(move);
    }

    protected override void Meet(FirstMove move)
    {
        // The clips started by FromHands release the ball here, not when they begin.
        if (move == FirstMove.ShootHands) player.ShootFinished(fromGround: false, pass: false);
        else if (move == FirstMove.ThrowHands) player.FinishPassing();
        else if (move == FirstMove.RunUp && !player.HasBall) player.ShootFinished(fromGround: true, pass: false);
        else if (move == FirstMove.Zakrok || move == FirstMove.PickGround) Zakrok();
        else base.Meet(move);
    }

    protected override void ActionEnds(FirstMove done)
    {
        // Back to the standing collider; this also clears isBeaten, so a misjudged shot doesn't
        // leave him unable to catch the next one.
        CatchWith(null);
        hasFocusPoint = false;
        if (done.IsKick) isKickinFromGround = false;
        base.ActionEnds(done);
    }

    /// <summary>A goalkeeper takes the ball with his hands, not by running into it.</summary>
    protected override void OnTriggerStay(Collider other) { }
}
