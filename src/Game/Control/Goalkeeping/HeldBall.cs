using System.Numerics;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>The ball in a goalkeeper's hands. Nobody may keep it for ever: an idle user sees his keeper throw it out.</summary>
internal sealed class HeldBall(NewBrankarController keeper) : LegsPart(keeper)
{
    private const float Longest = 6; // seconds

    private float left = Longest;
    private bool isHeld;

    public void Hold(bool inHands)
    {
        if (isHeld && !inHands) Game?.ShowKeeperCountdown(null);
        (isHeld, left) = (inHands, Longest);
    }

    public void Count()
    {
        if (!isHeld || !Player.IsPlayerControlled || Game is not { } game) return;
        if (!keeper.IsAnimating) left -= Time.DeltaTime;
        game.ShowKeeperCountdown((int)MathF.Max(0, left));
        if (left < 0) ThrowOut();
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
