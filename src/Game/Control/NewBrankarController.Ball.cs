using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Control;

/// <summary>The ball in his hands, and how it comes back into play.</summary>
public sealed partial class NewBrankarController
{
    private const float InHandsTimeout = 6;

    private float inHandsTime;
    private bool ballIsInHands, isKickinFromGround;

    public override SceneObject? GetBallAnchor(bool hands) => hands ? BallAnchorLeftHand : BallAnchorRootMotion;

    public override void GiveBall(bool b, bool inHands)
    {
        base.GiveBall(b, inHands);
        if (b)
        {
            RemoveTarget();
            return;
        }
        Hold(false);
    }

    public override void ChangeBallAnchor(bool inHands)
    {
        if (!Player.HasBall) return;
        Ball ??= Player.Ball;
        Ball!.Parent = GetBallAnchor(inHands);
        Hold(inHands);
    }

    private void Hold(bool inHands)
    {
        if (ballIsInHands && !inHands) Game?.ShowKeeperCountdown(null);
        ballIsInHands = inHands;
        inHandsTime = InHandsTimeout;
    }

    /// <summary>Nobody may keep the ball for ever: an idle user sees his keeper throw it out.</summary>
    private void CountTimeInHands()
    {
        if (!ballIsInHands || !Player.IsPlayerControlled || Game is not { } game) return;
        if (!IsAnimating) inHandsTime -= Time.DeltaTime;
        game.ShowKeeperCountdown((int)MathF.Max(0, inHandsTime));
        if (inHandsTime >= 0) return;
        ForcedThrow();
    }

    private void ForcedThrow()
    {
        bool left = Side == FieldSide.Left;
        Player.SetAngle(left ? 90 : -90);
        Player.SetShotPower(0.75f);
        float far = 20 + Random.Range(-10f, 10f);
        Player.ShootBall(new Vector3(left ? -far : far, 0, 0), false);
        Game?.KeeperWasForced();
        Hold(false);
    }

    // ---------------------------------------------------------------- restarts

    public void KickinFromGround() => isKickinFromGround = true;

    public override void ShootAnim(Vector3 target)
    {
        if (!Player.BallInHands)
        {
            if (isKickinFromGround) PenaltyAnim(); // the ball lies a run-up away
            else base.ShootAnim(target);
            return;
        }
        if (Player.IsPlayerControlled) Game?.KeeperKicksOut(Side);
        ShootBall(target, false);
    }

    public override void ShootBall(Vector3 target, bool fromGround)
    {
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

    private void FromHands(Vector3 target, int action)
    {
        ClearStops();
        LookAt(target);
        ChangeBallAnchor(false);
        Animator?.SetTrigger(action);
    }

    protected override void PenaltyDoneEvent()
    {
        bool isAimedByNobody = Player is { HasBall: true, IsDummy: false };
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
            case "Dummy":
                proceduralDistance = 1; // stretched only until the catch
                Hurry(1);
                break;
            default:
                base.OnClipEvent(name, value);
                break;
        }
    }
}
