using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// After a pass or kick the user gets the player who is to receive the ball. If that player is not on the screen yet, the switch waits until he is.
/// </summary>
internal sealed class HandingOver(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>The player to whom the user is about to switch.</summary>
    public SoccerPlayer? To { get; private set; }
    private double since;
    private bool isPassed;
    /// <summary>The user's team has played the ball to him. Otherwise he is only the one where the opponents' ball comes down.</summary>
    public bool IsForOurBall => To != null && !LooseBall.IsTheirKick && !Situation.TheyHaveBall;

    private const float LongestWait = 1.5f; // seconds

    // The ring moves with the ball, not before it: the switch waits until the ball is this far from the passer, or for this long.
    private const float BallHasLeft = 3; // units
    private const float LongestWaitForBall = 0.35f; // seconds

    public void Begin(SoccerPlayer to, bool isPassed)
    {
        if (to.ParentTeam is not { IsPlayerControlled: true }) return; // a pass between opponents
        FirstTime.GoesTo(to);
        if (to.Type == FieldObjectType.Goalkeeper && Game is { IsMatch: true }) return; // the user gets the goalkeeper once he has the ball
        if (LooseBall.IsTheirKick && Player is { } me && me != to && Switching.IsLed(me)) return; // he is on his way there himself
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
            return (isPassed && waits < LongestWaitForBall && (Vector3.Distance(Ball.Position, me.Position) < BallHasLeft || MayBeBlocked(me)))
                || (waits < LongestWait && eyes.Sees(me.Position) && !eyes.Sees(next.Position));
        }
    }

    /// <summary>
    /// The ball still has to get past an opponent beside the passer. If he stops it the duel goes on, and the ring must not have jumped away from it.
    /// </summary>
    private bool MayBeBlocked(SoccerPlayer passer)
    {
        const float beside = 9, leg = 3; // units from the passer, and from the ball's way
        Vector3 ball = Ball!.Position, way = Ball.Movement.Body.Velocity.Flat().Normalized();
        foreach (SoccerPlayer? man in OtherTeam(passer.ParentTeam)?.Players ?? [])
        {
            if (man == null || Vector3.Distance(man.Position, passer.Position) > beside) continue;
            if (Opposition.Beside(man, ball, way, length: 1) is { Along: > 0, Off: < leg }) return true;
        }
        return false;
    }

    public void CallOff() => To = null;

    /// <summary>An opponent has blocked the pass.</summary>
    private bool IsBlocked => isPassed && Ball is { WasReflected: true } && Game is { IsMatch: true };

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (To == null || IsWaiting) return;
        if (Ball is { HasOwner: true } || IsBlocked || (isPassed && LooseBall.IsTheirKick)) To = null; // somebody else got the ball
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
