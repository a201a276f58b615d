using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// A throw-in, corner or goal kick of the opponents: there is nothing to kick or to win, but the user may choose whom he steers when the ball comes. A
/// click gives the player under it, and the switch key the next one, beginning near the ball.
/// </summary>
internal sealed class TheirRestart(PlayerInputManager hands) : HandsPart(hands)
{
    private bool IsOn => Game is { IsMatch: true, IsPaused: false } game && InputEnabled && !OpenPlay && Player != null
        && (game.IsThrowIn || game.IsKickIn || State == GameState.Corner) && Ball?.Owner is { ParentTeam.IsPlayerControlled: false };

    /// <summary>Called in the frame of a press that can do nothing else.</summary>
    /// <returns>Whether it has given the user another player.</returns>
    public bool Choose()
    {
        if (!IsOn || Meant() is not { } man || man == Player) return false;
        Switching.Choose(man);
        return true;
    }

    private SoccerPlayer? Meant()
    {
        if (Keys.IsPressed(ControlAction.Pass)) return NextFromBall();
        foreach (Touch touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began && Hands.IsSwipe && !World.Ui.Covers(touch.Position))
                return Pointing.MateUnder(touch.Position) ?? Pointing.NearestMate(touch.Position);
        return null;
    }

    /// <summary>The visible player who is the next one farther away from the ball than the user's own, and after the last one the nearest.</summary>
    private SoccerPlayer? NextFromBall()
    {
        float mine = FromBall(Player!);
        return Player!.ParentTeam!.Players.OfType<SoccerPlayer>()
            .Where(man => man != Player && man.Type == FieldObjectType.FieldPlayer && Eyes?.Sees(man.Position) != false)
            .OrderBy(man => FromBall(man) < mine).ThenBy(FromBall).FirstOrDefault();
    }

    private float FromBall(SoccerPlayer man) => Vector3.Distance(man.Position, Ball!.Position);
}
