/*
 * Brings the ball back into play in two steps: a shot or pass request starts an animation, and the
 * clip's events, arriving in OnClipEvent, finish it through Player. Meanwhile the ball hangs on
 * the left-hand or the root anchor, and held is switched to match. Player.BallInHands decides
 * whether a request goes to the hand clips or to the ground kicks.
 */
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>The goalkeeper with the ball, and how he brings it back into play.</summary>
public sealed partial class NewBrankarController
{
    private bool isKickinFromGround;

    public override SceneObject? GetBallAnchor(bool hands) => hands ? BallAnchorLeftHand : BallAnchorRootMotion;

    public override void GiveBall(bool b, bool inHands)
    {
        base.GiveBall(b, inHands);
        if (b)
        {
            RemoveTarget();
            return;
        }
        held.Hold(false);
    }

    /// <summary>
    /// Does nothing unless Player already has the ball, so possession must be set before the anchor
    /// changes.
    /// </summary>
    public override void ChangeBallAnchor(bool inHands)
    {
        if (!Player.HasBall) return;
        Ball ??= Player.Ball;
        Ball!.Parent = GetBallAnchor(inHands);
        held.Hold(inHands);
    }

    /// <summary>A goalkeeper who stands blocks a low shot with a leg.</summary>
    public override void KnocksBall(Vector3 way)
    {
        // Keeps BrushBall from deflecting the same shot again; the next JumpAnimation or
        // DiveInVain clears it.
        hasParried = true;
        if (Ball is { IsInAir: false } low && !IsInJumpFull && !IsInVybehFull) Animator?.Body.Poke(low.Position, way);
    }

    // ---------------------------------------------------------------- restarts

    public void KickinFromGround() => isKickinFromGround = true;

    public override void ShootAnim(Vector3 target)
    {
        if (!Player.BallInHands)
        {
            if (isKickinFromGround) PenaltyAnim(); // includes the run-up to the ball
            else base.ShootAnim(target);
            return;
        }
        if (Player.IsPlayerControlled) Game?.KeeperKicksOut(Side);
        ShootBall(target, false);
    }

    public override void ShootBall(Vector3 target, bool fromGround)
    {
        // A dummy plays no clip here, so no event would follow; the shot is finished at once.
        if (Player.IsDummy)
        {
            if (fromGround) PenaltyDoneEvent(); else ShootHands();
        }
        else if (fromGround) PenaltyAnim();
        else FromHands(target, DropKick);
    }

    public override void PassAnim(Vector3 target, float angle)
    {
        if (!Player.BallInHands)
        {
            base.PassAnim(target, angle);
            return;
        }
        FromHands(target, HandThrow);
    }

    /// <summary>
    /// Only starts the clip. The ball keeps its parent until LetGoOfBall moves it, and leaves when
    /// the clip's event fires.
    /// </summary>
    private void FromHands(Vector3 target, int action)
    {
        ClearStops();
        LookAt(target);
        held.Hold(false);
        Animator?.SetTrigger(action);
    }

    /// <summary>After a save he may still be getting up when he throws or kicks. The ball stays in his arms until that movement begins.</summary>
    private void LetGoOfBall()
    {
        if (!Player.BallInHands || Ball?.Parent != BallAnchorLeftHand) return;
        // The next state counts too, so the ball changes anchor as soon as the blend into the kick
        // begins, not after it.
        if (IsKick(actionState) || IsKick(Animator!.NextState(ActionLayer))) ChangeBallAnchor(false);
    }

    protected override void PenaltyDoneEvent()
    {
        bool isAimedByNobody = Player is { HasBall: true, IsDummy: false };
        // Also true without a Game. During running play in a match, or for a dummy, the kick goes
        // through ShootFinished instead.
        if (isAimedByNobody && Game is not { IsMatch: true, State: GameState.Match }) Player.FinishShooting();
        else Player.ShootFinished(fromGround: true, pass: false);
    }

    private void ShootHands() => Player.ShootFinished(fromGround: false, pass: false);

    public override void OnClipEvent(string name, int value)
    {
        switch (name)
        {
            case "ShootHands":
                ShootHands();
                break;
            case "PassHands":
                Player.FinishPassing();
                break;
            case "Zakrok":
                Zakrok();
                break;
            // Fired at the catch: from here FlyOn sets the pace of the fall.
            case "Dummy":
                FlyOn();
                break;
            default:
                base.OnClipEvent(name, value);
                break;
        }
    }
}
