using Corvane.Dravolin.Control.Devices;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// The user's goalkeeper at a penalty. An early press waits for the kick: otherwise the keeper would lie on the ground before the ball is struck.
/// </summary>
internal sealed class Dives(PlayerInputManager hands) : HandsPart(hands)
{
    private Action<IBrankarController>? chosen;
    private ControlAction key;

    // An earlier press was meant to skip the scene before the kick, and not as a dive.
    private const float IgnoredAtFirst = 0.4f; // seconds
    private double awaitedSince = double.PositiveInfinity;
    /// <summary>The user has seen that the opponent is about to kick, or has kicked.</summary>
    public bool IsAwaited => Game is not { IsMatch: true } || Time.Now - awaitedSince > IgnoredAtFirst;

    private bool MayJump => IsPenaltyDefend && CurrentController is IBrankarController;

    /// <summary>A dive is chosen and waits for the kick.</summary>
    public bool IsChosen => chosen != null;

    /// <summary>This key has chosen the dive that waits for the kick.</summary>
    public bool IsChosenBy(ControlAction action) => IsChosen && key == action;

    public void JumpLeftButtonClick()
    {
        if (!MayPress(Can.JumpLeft) || !MayJump) return;
        key = ControlAction.Pass;
        Choose(static keeper => keeper.JumpLeft());
    }

    public void JumpRightButtonClick()
    {
        if (!MayPress(Can.JumpRight) || !MayJump) return;
        key = ControlAction.Shoot;
        Choose(static keeper => keeper.JumpRight());
    }

    public void Choose(Action<IBrankarController> dive)
    {
        chosen = dive;
        Watch();
        if (IsChosen) Switching.FlashRing(); // he dives later, and the user shouldn't think that nobody heard him
    }

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (!IsPenaltyDefend) (chosen, awaitedSince) = (null, double.PositiveInfinity);
        else if (Game!.CanShootSetPiece) awaitedSince = Math.Min(awaitedSince, Time.Now);
        if (chosen is not { } dive || Ball is { HasOwner: true } or { IsMoving: false }) return;
        chosen = null;
        if (MayJump) dive((IBrankarController)CurrentController!);
    }
}
