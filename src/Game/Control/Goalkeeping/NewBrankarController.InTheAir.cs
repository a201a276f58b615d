using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>His body on the way to the ball.</summary>
public sealed partial class NewBrankarController
{
    /// <summary>Part of a dive in vain: from there on his arms only follow him to the grass.</summary>
    private const float ComesDown = 0.6f;
    private const float HandsSeeBall = 14, HandsAtBall = 5, HandsLetGo = 2.5f, HandThrows = 9, Holds = 0.45f;
    /// <summary>Over the grass, and from him to a ball for which he bends down.</summary>
    private const float Hips = 1.7f, FromTheGrass = 3.5f;

    public override void OnRootMotion(Vector3 move, Quaternion turn)
    {
        if (turnToFocus)
        {
            turnToFocus = false;
            Vector3 aside = (focusPoint - Position).Flat(), toBall = Ball == null ? default : (Ball.Position - Position).Flat();
            // The clip dives to his side: turn that side to the ball. But nobody turns his back on a ball that he catches.
            if (!IsPenaltyMode && aside.LengthSquared() > 1)
                Transform.Rotation = Mathx.Turn(Mathx.YawOf(mirrored ? -aside : aside) - 90);
            if (!IsPenaltyMode && !beaten && Vector3.Dot(Transform.Forward, toBall) < 0) Transform.Rotation = Mathx.LookRotation(toBall);
        }
        bool stepsToBall = procedural != null && (actionState == easyCatch || actionState == pickUp);
        if (!IsInJumpFull && !stepsToBall)
        {
            TurnAtHome();
            base.OnRootMotion(actionState == runOutCatch ? smother.Slide(move, beaten) : move, turn);
            return;
        }
        Vector3 way = IsPenaltyMode ? Vector3.UnitZ : Transform.Right;
        move += way * (Vector3.Dot(move, way) * (proceduralDistance - 1));
        if (IsPenaltyMode) move.X = 0;
        Transform.Position += move * baseScale;
        Transform.Position = Transform.Position with { Y = DefaultY + leap.Go() };
        if (procedural is { RotationChange: true }) Transform.Rotation = turn * Transform.Rotation;
    }

    private float stoops;

    /// <summary>Nobody bends down to a ball and leaves it there: once his hands are down he has it. What lies in the net is nobody's.</summary>
    private void PickUp()
    {
        const float isDown = 0.2f, arms = 2.5f; // seconds, units
        bool isForHim = PlayRuns && Ball is { HasOwner: false, IsInAir: false } && MathF.Abs(Ball.Position.X) < PitchMeasures.HalfLength
            && !IsAnimating && IsOn(DefaultCollider) && Ball.CanCatch(Player) && Ball.MayBeHeldBy(Player) && Vector3.Distance(Ball.Position, Position) < FromTheGrass;
        stoops = isForHim ? stoops + Time.DeltaTime : 0;
        if (stoops > isDown && Ball!.Speed < DeadPace && Vector3.Distance(Ball.Position, Position) < arms) Ball.ComeTo(Player);
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        PickUp();
        ReachForBall();
    }

    /// <summary>He has turned it aside: no hands go after it any more, they come down with him from where they were beside those of his clip.</summary>
    private bool hasParried;
    private Vector3 handsBeside;

    /// <summary>Only for the eye: in a save the hands go to where the ball really is.</summary>
    private void ReachForBall()
    {
        if (Animator == null) return;
        // One who stands where the ball comes is never past it.
        bool saves = Ball is { HasOwner: false } && !hasParried
            && ((!beaten && (IsInJumpFull || actionState == runOutCatch)) || actionState == easyCatch || actionState == pickUp || IsInItsWay);
        bool picksUp = stoops > 0 && !Player.HasBall;
        bool throws = Player.BallInHands && actionState == handThrowState;
        Animator.Body.InOneHand = throws || (Animator.Body.InOneHand && !saves && Animator.Body.Reach > 0);
        Animator.Body.IsEmptyHanded = !Player.HasBall && (IsDownForMates || ((hasParried || beaten) && actionState == jumpCatch));
        Animator.Body.IsAtEase = Player is { HasBall: true, BallInHands: false } && !IsMoving; // before a goal kick
        // Once he has it they stay near it, wherever his clip holds it; wholly round it they would hide it.
        bool holds = Player.BallInHands && !IsKick(actionState);
        Animator.Body.Misses = beaten && actionState == failedJump && Animator.NormalizedTime(ActionLayer) < ComesDown && !BallLeavesHim
            ? focusPoint with { Y = FocusPointRaw.Y } : !saves && RollsPastWhereHeLies ? Ball!.SeenAt : null;
        Animator.Body.Reach = throws ? 1
            : saves ? Mathx.InverseLerp(HandsSeeBall, HandsAtBall, Vector3.Distance(Ball!.Position, Position))
            : picksUp || (holds && Ball!.SeenAt.Y < Hips) ? 1
            : Mathx.MoveTowards(Animator.Body.Reach, holds ? Holds : 0, Time.DeltaTime * (Animator.Body.InOneHand ? HandThrows : HandsLetGo));
        if (saves)
        {
            Vector3 hands = Transform.ToWorld(Animator.Body.BetweenHandsOfClips());
            Animator.Body.HandsAt = WhereItPasses(hands);
            handsBeside = Animator.Body.HandsAt - hands;
        }
        else if (Player.BallInHands || picksUp) Animator.Body.HandsAt = Ball!.SeenAt;
        else if (hasParried && Animator.Body.Reach > 0) Animator.Body.HandsAt = Transform.ToWorld(Animator.Body.BetweenHandsOfClips()) + handsBeside;
    }

    /// <summary>It comes at him before he can do anything but lift his hands.</summary>
    private bool IsInItsWay => !IsAnimating && !(beaten && hasFocusPoint) && IsOn(DefaultCollider) && ShotFlies
        && Vector3.Distance(Ball!.Position, Position) < HandsSeeBall && !BallLeavesHim;

    /// <summary>Nobody lies there and watches a ball that rolls in beside him.</summary>
    private bool RollsPastWhereHeLies => IsDownForMates && PlayRuns && Ball is { HasOwner: false } ball && !In(actionTransition, jumpTransitions)
        && Vector3.DistanceSquared(ball.Position, Position) < OutOfReach * OutOfReach;

    private bool BallLeavesHim => Vector3.Dot(Ball!.Movement.Body.Velocity, Ball.Position - Position) > 0;

    private bool ShotFlies => Ball is { HasOwner: false } ball && ball.Movement.Body.Velocity.LengthSquared() > DeadPace * DeadPace;

    /// <summary>Nearest to his hands, as far as he can foresee it: hands that went for the ball itself would have to be as fast.</summary>
    private Vector3 WhereItPasses(Vector3 hands)
    {
        const float foresees = 0.15f;
        Vector3 at = Ball!.Position, pace = Ball.Movement.Body.Velocity;
        return at + pace * Math.Clamp(Vector3.Dot(hands - at, pace) / MathF.Max(pace.LengthSquared(), 1), 0, foresees);
    }

    public override void ToggleDefaultCollider(bool t) => Toggle(DefaultCollider, t);

    public override void ToggleColliders(bool t)
    {
        ToggleDefaultCollider(t);
        if (t) EndReach();
    }

    private void EndReach()
    {
        foreach (Collider? reach in ReachOfDives) Toggle(reach, false);
    }

    private Collider?[] ReachOfDives => field ??= [DiveCollider, MediumDiveCollider, DiveGroundCollider, SmotherCollider, JumpCollider];

    public override bool ReachesForBall => IsOn(DefaultCollider) || Array.Exists(ReachOfDives, IsOn);

    private static bool IsOn(Collider? collider) => collider is { Enabled: true };

    private static void Toggle(Collider? collider, bool on)
    {
        if (collider != null) collider.Enabled = on;
    }

    private void CatchWith(Collider? collider, bool mirrors)
    {
        ToggleColliders(false);
        EndReach();
        if (collider == null || beaten) return;
        if (mirrors) collider.Center = collider.Center with { X = MathF.Abs(collider.Center.X) * (mirrored ? -1 : 1) };
        collider.Enabled = true;
    }

    public override void AnimatorStateEntered(int id)
    {
        if (IsKick(id) || id == failedJump) ToggleColliders(false);
        else if (id == masterCatch) CatchWith(DiveCollider, true);
        else if (id == mediumCatch) CatchWith(MediumDiveCollider, true);
        else if (id == groundCatch) CatchWith(DiveGroundCollider, false);
        else if (id == jumpCatch) CatchWith(JumpCollider, false);
        else if (id == runOutCatch)
        {
            isDown = hasParried = false;
            // Or he makes himself wide at the carrier's feet, and a shot from there meets him. One that was quicker has been answered.
            if (Ball is { HasOwner: true }) beaten = reading.LosesDuel();
            CatchWith(SmotherCollider, false);
            smother.Begin(GetAnimationByHash(id)?.EventTime ?? 0);
        }
        else base.AnimatorStateEntered(id);
    }

    public override void AnimatorStateExited(int id)
    {
        if (id == runOutStandUp) isDown = false;
        if (AnswersAnother(id)) return;
        procedural = null;
        Hurry(1);
        if (id == runOutCatch) ToggleColliders(true);
        if (id == runOutStandUp && Errand.HasTarget) StopCharacter(true);
        else if (IsKick(id))
        {
            isKickinFromGround = false;
            ToggleColliders(true);
        }
        else if (In(id, jumps))
        {
            hasFocusPoint = false;
            ToggleColliders(true);
        }
        else if (id == easyCatch || id == pickUp)
        {
            hasFocusPoint = false;
            StopCharacter(true);
        }
        else base.AnimatorStateExited(id);
    }

    /// <summary>He has got up from one shot, and the next one has been read already: what is prepared for that stays.</summary>
    private bool AnswersAnother(int risen) => In(risen, rising) && (isJumping || In(Animator!.CurrentState(ActionLayer), jumps));
}
