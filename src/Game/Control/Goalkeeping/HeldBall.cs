namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>The ball in a goalkeeper's hands. If the user does nothing for too long, his goalkeeper throws it out by himself.</summary>
internal sealed class HeldBall(NewBrankarController keeper) : LegsPart(keeper)
{
    private const float InHandsTimeout = 6; // seconds

    /// <summary>Seconds left to release the ball.</summary>
    private float timeLeft = InHandsTimeout;
    private bool ballIsInHands;

    public void Hold(bool inHands)
    {
        if (ballIsInHands && !inHands) Game?.ShowKeeperCountdown(null);
        (ballIsInHands, timeLeft) = (inHands, InHandsTimeout);
    }

    /// <summary>Turns a goalkeeper who has his back to the main stand, and so hides the ball, to look up the pitch.</summary>
    public void TurnBallIntoView()
    {
        const float turnRate = 300; // degrees a second
        if (!ballIsInHands || keeper.IsAnimating || keeper.IsMoving || Player.IsPlayerControlled) return;
        float yaw = Mathx.YawOf(Legs.Transform.Forward), off = Mathx.DeltaAngle(yaw, keeper.Side == FieldSide.Left ? 90 : -90);
        if (Legs.Transform.Forward.Z > 0.5f) Player.SetAngle(yaw + Math.Clamp(off, -turnRate * Time.DeltaTime, turnRate * Time.DeltaTime));
    }

    public void Count()
    {
        if (!ballIsInHands || !Player.IsPlayerControlled || Game is not { } game) return;
        if (!keeper.IsAnimating) timeLeft -= Time.DeltaTime;
        game.ShowKeeperCountdown(game.IsPlaying ? (int)MathF.Max(0, timeLeft) : null); // after a saved penalty he needs no haste
        if (timeLeft < 0) ThrowOut();
    }

    private void ThrowOut()
    {
        bool defendsLeft = keeper.Side == FieldSide.Left;
        Player.SetAngle(defendsLeft ? 90 : -90);
        Player.SetShotPower(0.75f);
        float far = 20 + Random.Range(-10f, 10f);
        Player.ShootBall(new Vector3(defendsLeft ? -far : far, 0, 0), false);
        Hold(false);
    }
}
