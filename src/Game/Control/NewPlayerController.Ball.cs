using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control;

/// <summary>How he comes by a free ball.</summary>
public partial class NewPlayerController
{
    /// <summary>It bounces away from him: from now on the user knows better.</summary>
    private bool BallHasPassed => ball is { HriskoHit: true } && Vector3.Dot(ball.Movement.Body.Velocity, (Position - ball.Position).Flat()) < 0;

    public override void LockOnBall(bool b)
    {
        bool released = lockedOnBall && !b;
        lockedOnBall = b;
        if (released && sprintsToBall) Sprint(sprintsToBall = false);
        if (!released || !IsMoving) return;
        hasTarget = false;
        wasLockedOnBall = hadTarget = true;
    }

    /// <summary>Touching a free ball takes it. Asked as long as they touch: just after a kick the ball refuses.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (other.Object.Layer == Layers.Ball) TakeBall();
    }

    protected override void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    private void TakeBall()
    {
        if (ball is not { HasOwner: false } || player.HasBall) return;
        if (!PlayRuns || Game is { State: GameState.MatchPreview } or { CanAcceptBall: false } || !ball.CanCatch(player)) return;
        ball.Stop();
        player.GiveBall(ball);
    }

    public override bool ReachesForBall => PlayerCollider is { Enabled: true };

    /// <summary>Whose ball it is lets none slip by at a hand's breadth: when it comes no nearer he stretches a leg.</summary>
    private void StretchForBall()
    {
        const float leg = 1.7f, surprised = 1.4f, chest = 2.4f;
        if (IsKeeper || Game is not { IsMatch: true } || !player.IsAtTheBall || !CanUpdateMovement || !ReachesForBall) return;
        if (ball is not { HasOwner: false, IsMoving: true, PreviousOwner: { } kicker } || kicker == player || ball.Position.Y > chest) return;
        Vector3 way = (ball.Position - Position).Flat();
        bool expectsIt = player.IsPlayerControlled || kicker.ParentTeam == player.ParentTeam;
        if (way.Length() > (expectsIt ? leg : surprised)
            || Vector3.Dot(way, ball.Movement.Body.Velocity - Transform.Forward * RealAvgSpeed) < 0) return;
        TakeBall();
    }
}
