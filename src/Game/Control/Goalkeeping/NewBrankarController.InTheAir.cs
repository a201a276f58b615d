using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>The goalkeeper's body on its way to the ball: flight, hands and colliders.</summary>
public sealed partial class NewBrankarController
{
    private const float MissedDiveEnds = 0.6f; // share of a dive in vain: from here on the arms only follow the body to the grass

    // Units between him and the ball.
    private const float HandsSeeBall = 14, HandsAtBall = 5; // the hands begin to reach for it, and are there
    private const float FromTheGrass = 3.5f; // he bends down for it
    private const float SpreadsFrom = 14, SpreadsAt = 8; // he begins to make himself wide, and has done so

    private const float HipHeight = 1.7f; // units
    private const float HandsLetGo = 2.5f, HandThrows = 9; // per second: how fast the hands leave the ball
    private const float HoldsLoosely = 0.45f; // how much the hands follow a held ball; closed around it they would hide it

    public override void OnRootMotion(Vector3 move, Quaternion turn)
    {
        if (turnToFocus)
        {
            turnToFocus = false;
            Vector3 aside = (focusPoint - Position).Flat(), toBall = Ball == null ? default : (Ball.Position - Position).Flat();
            // The clip dives to the side, so that side has to face the ball. But he doesn't turn his back to a ball that he catches.
            if (!IsPenaltyMode && aside.LengthSquared() > 1)
                Transform.Rotation = Mathx.Turn(Mathx.YawOf(mirrored ? -aside : aside) - 90);
            if (!IsPenaltyMode && !beaten && Vector3.Dot(Transform.Forward, toBall) < 0) Transform.Rotation = Mathx.LookRotation(toBall);
            if (!IsPenaltyMode && Game is { IsMatch: true } && procedural is { } dive && In(dive.StateHash, dives)) ShowFromSide(toBall);
        }
        bool stepsToBall = procedural != null && (actionState == easyCatch || actionState == pickUp);
        if (!IsInJumpFull && !stepsToBall)
        {
            TurnAtHome();
            base.OnRootMotion(actionState == runOutCatch ? smother.Slide(move, beaten) : move, turn);
            return;
        }
        var flight = Mathx.Turn(-slant);
        move = Vector3.Transform(move, flight);
        Vector3 way = IsPenaltyMode ? Vector3.UnitZ : Vector3.Transform(Transform.Right, flight);
        move += way * (Vector3.Dot(move, way) * (proceduralDistance - 1));
        if (IsPenaltyMode) move.X = 0;
        Transform.Position += move * baseScale;
        Transform.Position = Transform.Position with { Y = DefaultY + leap.Go() };
        if (procedural is { RotationChange: true }) Transform.Rotation = turn * Transform.Rotation;
    }

    /// <summary>Degrees from the line in which he flies to the line of his body.</summary>
    private float slant;

    /// <summary>
    /// A dive along the goal often leads straight towards the camera or away from it, where only a bundle of arms and legs would be seen. So he lies
    /// across his flight a little.
    /// </summary>
    private void ShowFromSide(Vector3 toBall)
    {
        const float step = 5; // degrees
        float most = beaten ? 20 : 35; // a ball that beats him has to pass beyond his hands
        const float enough = 0.75f; // share of his length that is seen
        const float turnCosts = 1e-3f; // such a share, for each degree
        const float backwards = 0.6f; // sine of the angle at which he would fall into his goal
        Vector3 across = MainStand.Across(Position.X), head = mirrored ? -Transform.Right : Transform.Right, ball = toBall.Normalized();
        float best = 0;
        for (float turn = -most; turn <= most; turn += step)
        {
            var turned = Mathx.Turn(turn);
            Vector3 lies = Vector3.Transform(head, turned);
            float shows = MathF.Min(enough, MathF.Abs(Vector3.Dot(lies, across))) - MathF.Abs(turn) * turnCosts;
            bool facesBall = Vector3.Dot(Vector3.Transform(Transform.Forward, turned), ball) > 0 && Vector3.Dot(lies, ball) > -backwards;
            if (facesBall && shows > best) (best, slant) = (shows, turn);
        }
        Transform.Rotation = Mathx.Turn(slant) * Transform.Rotation;
    }

    private float stoops; // seconds for which he has been bending down

    /// <summary>Gives him a ball for which he has bent down: his hands are at it by then. A ball in the net belongs to nobody.</summary>
    private void PickUp()
    {
        const float handsDownAfter = 0.2f; // seconds
        const float armReach = 2.5f; // units
        bool isForHim = PlayRuns && Ball is { HasOwner: false, IsInAir: false } && MathF.Abs(Ball.Position.X) < PitchMeasures.HalfLength
            && !IsAnimating && IsOn(DefaultCollider) && Ball.CanCatch(Player) && Ball.MayBeHeldBy(Player)
            && Vector3.Distance(Ball.Position, Position) < FromTheGrass;
        stoops = isForHim ? stoops + Time.DeltaTime : 0;
        if (stoops > handsDownAfter && Ball!.Speed < DeadPace && Vector3.Distance(Ball.Position, Position) < armReach) Ball.ComeTo(Player);
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        PickUp();
        ReachForBall();
        BrushBall();
    }

    /// <summary>
    /// He has turned the ball aside. His hands no longer follow it, but come down with him, at a fixed distance from those of the clip.
    /// </summary>
    private bool hasParried;
    private Vector3 handsBeside;

    /// <summary>Moves the hands to where the ball really is. This only changes the picture.</summary>
    private void ReachForBall()
    {
        if (Animator == null || World.IsUnseen) return;
        // A goalkeeper who stands in the ball's way reaches for it too.
        bool getsThere = !isWrong && (!beaten || touches) && (IsInJumpFull || actionState == runOutCatch);
        bool saves = Ball is { HasOwner: false } && !hasParried && (getsThere || actionState == easyCatch || actionState == pickUp || IsInItsWay);
        bool picksUp = stoops > 0 && !Player.HasBall;
        bool throws = Player.BallInHands && actionState == handThrowState;
        Animator.Body.InOneHand = throws || (Animator.Body.InOneHand && !saves && Animator.Body.Reach > 0);
        Animator.Body.IsEmptyHanded = !Player.HasBall && (IsDownForMates || ((hasParried || beaten) && actionState == jumpCatch));
        Animator.Body.IsAtEase = Player is { HasBall: true, BallInHands: false } && !IsMoving; // before a goal kick
        Animator.Body.Spreads = BarsTheWay ? Mathx.InverseLerp(SpreadsFrom, SpreadsAt, Vector3.Distance(Ball!.Position, Position)) : 0;
        // When he has the ball, his hands stay near it wherever the clip would hold it.
        bool holds = Player.BallInHands && !IsKick(actionState);
        bool misses = beaten && !touches && actionState == failedJump && Animator.NormalizedTime(ActionLayer) < MissedDiveEnds && !BallLeavesHim;
        Animator.Body.Misses = misses ? FocusPointRaw : !saves && RollsPastWhereHeLies ? Ball!.SeenAt : null;
        Animator.Body.Reach = throws ? 1
            : saves ? Mathx.InverseLerp(HandsSeeBall, HandsAtBall, Vector3.Distance(Ball!.Position, Position))
            : picksUp || (holds && (IsInJumpFull || Ball!.SeenAt.Y < HipHeight)) ? 1
            : Mathx.MoveTowards(Animator.Body.Reach, holds ? HoldsLoosely : 0, Time.DeltaTime * (Animator.Body.InOneHand ? HandThrows : HandsLetGo));
        if (saves)
        {
            Vector3 hands = Transform.ToWorld(Animator.Body.BetweenHandsOfClips());
            Animator.Body.HandsAt = WhereItPasses(hands);
            handsBeside = Animator.Body.HandsAt - hands;
        }
        else if (Player.BallInHands || picksUp) Animator.Body.HandsAt = Ball!.SeenAt;
        else if (hasParried && Animator.Body.Reach > 0) Animator.Body.HandsAt = Transform.ToWorld(Animator.Body.BetweenHandsOfClips()) + handsBeside;
    }

    /// <summary>Others have the ball or fight for it, and he waits for what they do. Or they have shot, and he still stands.</summary>
    private bool BarsTheWay => PlayRuns && !IsAnimating && !Player.HasBall && !MateHasBall
        && (isFocused || hasFocusPoint || Ball is { HasOwner: true });

    /// <summary>The ball comes straight at him, and he can only lift his hands.</summary>
    private bool IsInItsWay => !IsAnimating && !IsPassed && IsOn(DefaultCollider) && ShotFlies
        && Vector3.Distance(Ball!.Position, Position) < HandsSeeBall && !BallLeavesHim;

    /// <summary>A ball rolls past him while he lies on the ground. He looks and reaches for it.</summary>
    private bool RollsPastWhereHeLies => IsDownForMates && PlayRuns && Ball is { HasOwner: false } ball && !In(actionTransition, jumpTransitions)
        && Vector3.DistanceSquared(ball.Position, Position) < OutOfReach * OutOfReach;

    /// <summary>It was too late for a dive.</summary>
    private bool FliesPastHim => IsPassed && !IsAnimating && ShotFlies && Vector3.DistanceSquared(Ball!.Position, Position) < OutOfReach * OutOfReach;

    private bool BallLeavesHim => Vector3.Dot(Ball!.Movement.Body.Velocity, Ball.Position - Position) > 0;

    private bool ShotFlies => Ball is { HasOwner: false } ball && ball.Movement.Body.Velocity.LengthSquared() > DeadPace * DeadPace;

    /// <summary>
    /// The point of the ball's path nearest to his hands, as far as he can foresee it. To follow the ball itself they would have to be as fast.
    /// </summary>
    private Vector3 WhereItPasses(Vector3 hands)
    {
        const float lookAhead = 0.15f; // seconds
        Vector3 at = Ball!.Position, pace = Ball.Movement.Body.Velocity;
        return at + pace * Math.Clamp(Vector3.Dot(hands - at, pace) / MathF.Max(pace.LengthSquared(), 1), 0, lookAhead);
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

    public override bool ReachesForBall => !IsPassed && !(isWrong && IsInJumpFull) && (IsOn(DefaultCollider) || Array.Exists(ReachOfDives, IsOn));

    private static bool IsOn(Collider? collider) => collider is { Enabled: true };

    private static void Toggle(Collider? collider, bool on)
    {
        if (collider != null) collider.Enabled = on;
    }

    /// <param name="stands">He also catches what comes straight at him.</param>
    private void CatchWith(Collider? collider, bool mirrors, bool stands = false)
    {
        EndReach();
        ToggleDefaultCollider(stands);
        if (collider == null || beaten) return;
        if (mirrors) collider.Center = collider.Center with { X = MathF.Abs(collider.Center.X) * (mirrored ? -1 : 1) };
        collider.Enabled = true;
    }

    public override void AnimatorStateEntered(int id)
    {
        if (IsKick(id) || id == failedJump) ToggleColliders(false);
        else if (id == masterCatch) CatchWith(DiveCollider, true);
        else if (id == mediumCatch) CatchWith(MediumDiveCollider, true);
        else if (id == groundCatch) CatchWith(DiveGroundCollider, true);
        else if (id == jumpCatch) CatchWith(JumpCollider, false);
        else if (id == easyCatch) CatchWith(MediumDiveCollider, true, stands: true);
        else if (id == pickUp) CatchWith(DiveGroundCollider, true, stands: true);
        else if (id == runOutCatch)
        {
            isDown = hasParried = false;
            // Against a carrier it is decided now who wins: if the goalkeeper does, a shot from there hits him. A shot that left before has its
            // answer.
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
            ToggleColliders(true);
            StopCharacter(true);
        }
        else base.AnimatorStateExited(id);
    }

    /// <summary>
    /// He has just got up from one shot, or still bent down for it, and already answers the next one. What is prepared for that must stay.
    /// </summary>
    private bool AnswersAnother(int before) => In(Animator!.CurrentState(ActionLayer), jumps)
        ? In(before, rising) || In(before, catchesStanding) : isJumping && In(before, rising);
}
