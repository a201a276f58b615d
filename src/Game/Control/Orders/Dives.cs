namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// The user's goalkeeper at a penalty. Who has made up his mind early would lie on the ground when the ball is struck: he waits for it.
/// </summary>
internal sealed class Dives(PlayerInputManager hands) : HandsPart(hands)
{
    private Action<IBrankarController>? chosen;
    private ControlAction key;

    /// <summary>Seconds: a key that goes down sooner was to lead on to their kick, and not for a dive.</summary>
    private const float SeesIt = 0.4f;
    private double awaitedSince = double.PositiveInfinity;
    /// <summary>The user sees that they are about to kick, or have kicked.</summary>
    public bool IsAwaited => Game is not { IsMatch: true } || Time.Now - awaitedSince > SeesIt;

    private bool MayJump => IsPenaltyDefend && CurrentController is IBrankarController;

    /// <summary>He waits for the kick, and knows what he will do.</summary>
    public bool IsChosen => chosen != null;

    /// <summary>This key has been pressed for a dive that waits for the kick.</summary>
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
    }

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        if (!IsPenaltyDefend) (chosen, awaitedSince) = (null, double.PositiveInfinity);
        else if (Game!.CanShootSetPiece) awaitedSince = Math.Min(awaitedSince, Time.Now);
        if (chosen is not { } dive || Ball is { HasOwner: true } or { IsMoving: false }) return;
        chosen = null;
        if (MayJump) dive((IBrankarController)CurrentController!);
    }
}
