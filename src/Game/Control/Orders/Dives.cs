using Corvane.Dravolin.Control.Devices;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// The user's goalkeeper at a penalty. An early press waits for the kick: otherwise the keeper would lie on the ground before the ball is struck.
/// </summary>
internal sealed class Dives(PlayerInputManager hands) : HandsPart(hands)
{
    private Action<IBrankarController>? chosen;
    private ControlAction key;
    /// <summary>Where he will dive. It is marked until the kick.</summary>
    private Vector3 place;
    // Units from the middle of the goal.
    private const float AsideByKey = 7;
    private const float ToOneSide = 6; // from here on an arrow also shows the side

    // An earlier press was meant to skip the scene before the kick, and not as a dive.
    private const float IgnoredAtFirst = 0.4f; // seconds
    private double awaitedSince = double.PositiveInfinity;
    /// <summary>The user has seen that the opponent is about to kick, or has kicked.</summary>
    public bool IsAwaited => Game is not { IsMatch: true } || Time.Now - awaitedSince > IgnoredAtFirst;

    private bool MayJump => IsPenaltyDefend && CurrentController is IBrankarController;

    /// <summary>A dive is chosen, and waits for the kick or has followed it.</summary>
    public bool IsChosen { get; private set; }

    /// <summary>This key has chosen the dive.</summary>
    public bool IsChosenBy(ControlAction action) => IsChosen && key == action;

    public void JumpLeftButtonClick()
    {
        if (!MayPress(Can.JumpLeft) || !MayJump) return;
        key = ControlAction.Pass;
        Choose(static keeper => keeper.JumpLeft(), Aside(-AsideByKey));
    }

    public void JumpRightButtonClick()
    {
        if (!MayPress(Can.JumpRight) || !MayJump) return;
        key = ControlAction.Shoot;
        Choose(static keeper => keeper.JumpRight(), Aside(AsideByKey));
    }

    /// <param name="right">Units to the right in the picture.</param>
    private Vector3 Aside(float right) => Player!.Position with { Z = 0 } + (World.Stage.Camera?.Object.Right ?? default) * right;

    public void Choose(Action<IBrankarController> dive, Vector3 towards)
    {
        (chosen, place, IsChosen) = (dive, towards, true);
        Watch();
        if (chosen != null) Switching.FlashRing(); // he dives later, and the user shouldn't think that nobody heard him
    }

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (!IsPenaltyDefend) (chosen, IsChosen, awaitedSince) = (null, false, double.PositiveInfinity);
        else if (Game!.CanShootSetPiece) awaitedSince = Math.Min(awaitedSince, Time.Now);
        if (chosen is not { } dive) return;
        if (Ball is { HasOwner: true } or { IsMoving: false })
        {
            Ball.ShowAim(place, 0, isLed: MathF.Abs(place.Z) > ToOneSide);
            return;
        }
        chosen = null;
        if (MayJump) dive((IBrankarController)CurrentController!);
    }
}
