using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Without the ball the user steers whoever can do something about it: by his own choice, or else by ours.</summary>
public sealed partial class PlayerInputManager
{
    /// <summary>Farther from their carrier nobody helps, nor behind his back from beyond the second distance.</summary>
    private const float TooFar = 24, LeftBehind = 12;
    /// <summary>So much nearer another one must be; who stands behind the carrier counts as farther away.</summary>
    private const float WorthASwitch = 10, BehindCounts = 1.7f;
    /// <summary>Seconds for which the user may still catch up by himself, and in which his own press means the same switch.</summary>
    private const float MayCatchUp = 0.7f, Glimpse = 0.08f, SameSwitch = 0.35f;
    private const float LooksAhead = 0.5f, OutOfSight = 1000;

    private float uselessFor;
    private SoccerPlayer? lastCarrier;
    private double handedOver = double.NegativeInfinity;

    /// <summary>
    /// The man nearest to the ball or to where it flies, without the one he steers and the goalkeeper. Against a carrier the
    /// nearest one who is not merely running after him.
    /// </summary>
    public void ChangePlayer()
    {
        if (Player?.ParentTeam is not { } team || ball == null || Time.Now - handedOver < SameSwitch) return;
        if (ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier && carrier.ParentTeam != team
            && BestAgainst(carrier, team, Player, float.NegativeInfinity) is { } defender)
        {
            SwitchTo(defender);
            return;
        }
        SoccerPlayer? best = null;
        float nearest = float.MaxValue;
        Vector3 place = !ball.HasOwner && ball.IsBallMovingToTarget ? ball.Target : ball.Position;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate == null || mate.Type == FieldObjectType.Goalkeeper || mate == Player) continue;
            float distance = Vector3.DistanceSquared(mate.Position, place);
            if (distance < nearest) (best, nearest) = (mate, distance);
        }
        SwitchTo(best ?? team.Players[0]);
    }

    private void SwitchTo(SoccerPlayer? to)
    {
        DropQueues();
        if (to == null) return;
        game?.SwitchControlledPlayer(to, false, false);
    }

    /// <summary>
    /// In every frame of a match: when an opponent gets the ball far from the user's man, or has left him behind, somebody
    /// takes over who stands better.
    /// </summary>
    /// <param name="isSeen">Nobody steers a man whom he does not see: then there is no time to lose.</param>
    public void KeepUseful(bool isSeen)
    {
        if (Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false, ParentTeam: { HasBall: false } team } me)
        {
            (uselessFor, lastCarrier) = (0, null);
            return;
        }
        var carrier = ball?.Owner as SoccerPlayer;
        bool isFree = carrier is not { Type: FieldObjectType.FieldPlayer };
        bool helps = isSeen && (isFree || Vector3.Distance(me.Position, carrier!.Position) < (IsBehind(me, carrier) ? LeftBehind : TooFar));
        bool justReceived = !isFree && carrier != lastCarrier;
        uselessFor = helps ? 0 : uselessFor + Time.DeltaTime;
        if (!isFree) lastCarrier = carrier;
        if (helps || (!justReceived && uselessFor < (isSeen ? MayCatchUp : Glimpse))) return;
        uselessFor = 0;
        if (isFree) ChangePlayer();
        else if (BestAgainst(carrier!, team, me, isSeen ? WorthASwitch : 0) is { } best)
        {
            handedOver = Time.Now;
            SwitchTo(best);
        }
    }

    private SoccerPlayer? BestAgainst(SoccerPlayer carrier, Team team, SoccerPlayer me, float gain)
    {
        SoccerPlayer? best = null;
        float least = WayToSteer(me, carrier) - gain;
        foreach (SoccerPlayer? mate in team.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == me || WayToSteer(mate, carrier) >= least) continue;
            (best, least) = (mate, WayToSteer(mate, carrier));
        }
        return best;
    }

    /// <summary>Whoever is outside the picture counts as farther away than anybody in it: nobody can steer him.</summary>
    private float WayToSteer(SoccerPlayer man, SoccerPlayer carrier) =>
        Way(man, carrier) + (Eyes?.Sees(man.Position) == false ? OutOfSight : 0);

    private static bool IsBehind(SoccerPlayer man, SoccerPlayer carrier) =>
        (man.Position.X - carrier.Position.X) * carrier.ParentTeam!.FieldSide.Attack() < 0;

    /// <summary>To where the carrier will be in a moment.</summary>
    private static float Way(SoccerPlayer man, SoccerPlayer carrier)
    {
        Vector3 soon = carrier.Position + carrier.Object.Forward * (carrier.Controller.RealAvgSpeed * LooksAhead);
        return Vector3.Distance(man.Position, soon) * (IsBehind(man, carrier) ? BehindCounts : 1);
    }
}
