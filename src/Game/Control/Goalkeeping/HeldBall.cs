namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>The ball in a goalkeeper's hands. Nobody may keep it for ever: an idle user sees his keeper throw it out.</summary>
internal sealed class HeldBall(NewBrankarController keeper) : LegsPart(keeper)
{
    private const float InHandsTimeout = 6; // seconds

    /// <summary>Seconds that are left to him.</summary>
    private float inHandsTime = InHandsTimeout;
    private bool ballIsInHands;

    public void Hold(bool inHands)
    {
        if (ballIsInHands && !inHands) Game?.ShowKeeperCountdown(null);
        (ballIsInHands, inHandsTime) = (inHands, InHandsTimeout);
    }

    /// <summary>With his back to the main stand he would hide it: then he looks up the pitch.</summary>
    public void ShowIt()
    {
        const float turns = 300; // degrees a second
        if (!ballIsInHands || keeper.IsAnimating || keeper.IsMoving || Player.IsPlayerControlled) return;
        float yaw = Mathx.YawOf(Legs.Transform.Forward), off = Mathx.DeltaAngle(yaw, keeper.Side == FieldSide.Left ? 90 : -90);
        if (Legs.Transform.Forward.Z > 0.5f) Player.SetAngle(yaw + Math.Clamp(off, -turns * Time.DeltaTime, turns * Time.DeltaTime));
    }

    public void Count()
    {
        if (!ballIsInHands || !Player.IsPlayerControlled || Game is not { } game) return;
        if (!keeper.IsAnimating) inHandsTime -= Time.DeltaTime;
        game.ShowKeeperCountdown((int)MathF.Max(0, inHandsTime));
        if (inHandsTime < 0) ThrowOut();
    }

    private void ThrowOut()
    {
        bool defendsLeft = keeper.Side == FieldSide.Left;
        Player.SetAngle(defendsLeft ? 90 : -90);
        Player.SetShotPower(0.75f);
        float far = 20 + Random.Range(-10f, 10f);
        Player.ShootBall(new Vector3(defendsLeft ? -far : far, 0, 0), false);
        Game?.KeeperWasForced();
        Hold(false);
    }
}
