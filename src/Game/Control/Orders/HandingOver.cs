using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// With a kick the user's man changes to whoever is to get the ball. While it flies out of the picture, and until that shows the new one, the user
/// keeps whom he sees.
/// </summary>
internal sealed class HandingOver(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Whom the user will have in a moment.</summary>
    public SoccerPlayer? To { get; private set; }
    private double since;
    private bool isPassed;
    private const float LongestWait = 1.5f;
    /// <summary>The ring goes with the ball, not before it: so far from the foot one has seen it go, or so many seconds later.</summary>
    private const float HasLeft = 3, Leaves = 0.3f;

    public void Begin(SoccerPlayer to, bool isPassed)
    {
        if (to.ParentTeam is not { IsPlayerControlled: true }) return; // an opponent's pass
        if (to.Type == FieldObjectType.Goalkeeper && Game is { IsMatch: true }) return; // he is the user's as soon as he has it
        (To, since, this.isPassed) = (to, Time.Now, isPassed);
        if (!IsWaiting) Finish();
    }

    private bool IsWaiting
    {
        get
        {
            if (To is not { } next || Player is not { Type: FieldObjectType.FieldPlayer } me || Game is not { IsMatch: true }
                || Eyes is not { } eyes || Ball is not { HasOwner: false } || IsBlocked) return false;
            double waits = Time.Now - since;
            return (isPassed && waits < Leaves && Vector3.Distance(Ball.Position, me.Position) < HasLeft)
                || (waits < LongestWait && eyes.Sees(me.Position) && !eyes.Sees(next.Position));
        }
    }

    public void CallOff() => To = null;

    /// <summary>An opponent's foot has stopped the pass at once.</summary>
    private bool IsBlocked => isPassed && Ball is { WasReflected: true } && Game is { IsMatch: true };

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        if (To == null || IsWaiting) return;
        if (Ball is { HasOwner: true } || IsBlocked || (isPassed && LooseBall.IsTheirKick)) To = null; // somebody else was quicker
        else Finish();
    }

    private void Finish()
    {
        SoccerPlayer? next = To;
        To = null;
        bool goesToIt = isPassed || Player is { Type: FieldObjectType.Goalkeeper };
        Game?.SwitchControlledPlayer(next, false, false);
        if (goesToIt && Ball is { HasOwner: false } ball) next?.RunToBall(ball.HriskoHit ? ball.Position : ball.Target, AllowSprint);
    }
}
