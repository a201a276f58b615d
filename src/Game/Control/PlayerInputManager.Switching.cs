using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>Without the ball the user steers whoever can do something about it: by his own choice, or else by ours.</summary>
public sealed partial class PlayerInputManager
{
    /// <summary>Farther from their carrier nobody helps, nor behind his back from beyond the second distance.</summary>
    private const float TooFar = 24, LeftBehind = 12;
    /// <summary>So much shorter another one's way must be.</summary>
    private const float WorthASwitch = 10;
    /// <summary>Seconds for which the user may still catch up by himself, and in which his own press means the same switch.</summary>
    private const float MayCatchUp = 0.7f, Glimpse = 0.08f, SameSwitch = 0.35f;
    private const float OutOfSight = 1000;
    /// <summary>A share of the picture: nearer to its edge a man is cut.</summary>
    private const float Cut = 0.015f;
    /// <summary>No picture has a man and a ball that are farther apart.</summary>
    private const float FitsIn = 60;
    /// <summary>Seconds for which the user keeps whom he chose or was given.</summary>
    private const float Rest = 0.8f, ReboundRest = 0.15f;
    /// <summary>
    /// Who holds to win the ball means whoever wins it first: so much nearer than one who is not in the duel yet, and he stays the one for
    /// so many seconds. In the duel is who has so short a way to the carrier, or stands so near him.
    /// </summary>
    private const float ClearlyNearer = 4, InTheDuel = 8, AtHim = 6, StaysOnHim = 1;

    private float uselessFor;
    private SoccerPlayer? lastCarrier;
    private bool awaitsPass;
    private double handedOver = double.NegativeInfinity, switched = double.NegativeInfinity;

    /// <summary>
    /// The man nearest to the ball or to where it flies, without the one he steers and the goalkeeper. Against a carrier the
    /// nearest one who is not merely running after him.
    /// </summary>
    public void ChangePlayer()
    {
        if (Player is not { ParentTeam: { } team } me || ball == null || Time.Now - handedOver < SameSwitch) return;
        SoccerPlayer? carrier = ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man && man.ParentTeam != team ? man : null;
        SoccerPlayer? next = BestAgainst(carrier, me, float.NegativeInfinity);
        if (next == null && carrier != null && team.Players.Length > 2) return; // nobody can do more than he
        SwitchTo(next ?? team.Players[0]);
        (handedOver, heldOver) = (double.NegativeInfinity, default); // this one he chose himself: the next press means the next man
        (left, leftFor) = (carrier == null ? null : me, carrier);
    }

    /// <summary>Whom he gave up by his own press, and against whom: that man is not forced on him again.</summary>
    private SoccerPlayer? left, leftFor;

    /// <summary>A key, button or finger is down to win the ball from whoever has it, also while they pass.</summary>
    private bool Chases => focusingBall || Time.Frame <= heldToWin + 1;
    /// <summary>The last frame in which key or button was held without the ball.</summary>
    private long heldToWin = -2;

    /// <summary>After each of their passes the hold goes on with whoever can be at the new man first.</summary>
    private bool HandsOverTheChase(SoccerPlayer? carrier, SoccerPlayer me)
    {
        if (ball?.PreviousOwner?.ParentTeam == me.ParentTeam && carrier == null) return false;
        double since = Time.Now - Math.Max(switched, handedOver);
        if (Vector3.Distance(me.Position, carrier?.Position ?? WhereItGoes) < AtHim || (carrier != null && Way(me, carrier) < InTheDuel)
            || since < SameSwitch) return false;
        bool stays = since < StaysOnHim && (carrier == null || carrier == lastCarrier); // else a pass has just left him behind
        if (BestAgainst(carrier, me, stays ? WorthASwitch : ClearlyNearer) is not { } winner) return false;
        SwitchTo(winner);
        if (carrier == null) winner.RunToBall(WhereItGoes, AllowSprint);
        return true;
    }

    private void SwitchTo(SoccerPlayer? to)
    {
        DropQueues();
        if (to == null) return;
        switched = Time.Now;
        game?.SwitchControlledPlayer(to, false, false);
    }

    /// <summary>
    /// In every frame of a match: when an opponent gets the ball far from the user's man, or has left him behind, somebody
    /// takes over who stands better.
    /// </summary>
    /// <param name="isSeen">Nobody steers a man whom he does not see: then there is no time to lose.</param>
    public void KeepUseful(bool isSeen)
    {
        TakeWhatIsHis();
        // A shot that comes back is for whoever stands there, and that is mostly he who shot.
        if (Time.Now - Math.Max(switched, handedOver) >= (ball is { WasReflected: true } ? ReboundRest : Rest) && FirstAtFreeBall() is { } first)
        {
            SwitchTo(first);
            first.RunToBall(WhereItGoes, AllowSprint); // the stick still means the man before him
            return;
        }
        if (Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false, ParentTeam: { HasBall: false } team } me)
        {
            (uselessFor, lastCarrier) = (0, null);
            return;
        }
        SoccerPlayer? carrier = ball?.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man ? man : null;
        if (Chases && HandsOverTheChase(carrier, me)) return;
        bool helps = isSeen && (carrier != null
            ? Vector3.Distance(me.Position, carrier.Position) < (IsBehind(me, carrier) ? LeftBehind : TooFar)
            : !Flies || Vector3.Distance(me.Position, ball!.Target) < TooFar);
        bool justReceived = carrier != null && carrier != lastCarrier;
        uselessFor = helps ? 0 : uselessFor + Time.DeltaTime;
        lastCarrier = carrier ?? lastCarrier;
        if (helps || (!justReceived && uselessFor < (isSeen ? MayCatchUp : Glimpse)) || Time.Now - switched < Rest) return;
        uselessFor = 0;
        if (BestAgainst(carrier, me, isSeen ? WorthASwitch : 0) is not { } best) return;
        SwitchTo(best);
    }

    private bool Flies => ball is { HasOwner: false, IsBallMovingToTarget: true };
    private Vector3 WhereItGoes => Flies ? ball!.Target : ball!.Position;

    /// <param name="carrier">Nobody: who gets the free ball?</param>
    private SoccerPlayer? BestAgainst(SoccerPlayer? carrier, SoccerPlayer me, float gain)
    {
        SoccerPlayer? best = null;
        float least = WayToSteer(me, carrier) - gain;
        foreach (SoccerPlayer? mate in me.ParentTeam!.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == me || (mate == left && carrier == leftFor && gain > 0)) continue;
            if (gain < 0 && carrier != null && !MayHelp(mate, carrier, me)) continue;
            if (WayToSteer(mate, carrier) >= least) continue;
            (best, least) = (mate, WayToSteer(mate, carrier));
        }
        return best;
    }

    /// <summary>
    /// Whoever is outside the picture counts as farther away than anybody in it: nobody can steer him. But who
    /// comes out to meet the carrier is in it with his next steps.
    /// </summary>
    private float WayToSteer(SoccerPlayer man, SoccerPlayer? carrier)
    {
        const float nextSteps = 6;
        if (carrier == null) return Vector3.Distance(man.Position, WhereItGoes) + (IsSeen(man.Position) ? 0 : OutOfSight);
        Vector3 soon = man.Position + (carrier.Position - man.Position).Normalized() * (IsBehind(man, carrier) ? 0 : nextSteps);
        return Way(man, carrier) + (IsSeen(soon) ? 0 : OutOfSight);
    }

    /// <summary>He stands between the carrier and the goal, and the camera can take in both; or he is nearer than the man who runs after him now.</summary>
    private static bool MayHelp(SoccerPlayer man, SoccerPlayer carrier, SoccerPlayer now) =>
        Vector3.Distance(man.Position, carrier.Position) < (IsBehind(man, carrier) ? Vector3.Distance(now.Position, carrier.Position) : FitsIn);

    private bool IsSeen(Vector3 place)
    {
        if (Eyes is not { } eyes) return true;
        Vector3 at = eyes.WorldToViewport(place);
        return at.Z > 0 && MathF.Max(MathF.Abs(at.X - 0.5f), MathF.Abs(at.Y - 0.5f)) < 0.5f - Cut && Vector3.Distance(place, ball!.Position) < FitsIn;
    }

    private static bool IsBehind(SoccerPlayer man, SoccerPlayer carrier) =>
        (man.Position.X - carrier.Position.X) * carrier.ParentTeam!.FieldSide.Attack() < 0;

    /// <summary>
    /// How far he runs until he meets the carrier, who goes on, and from a stand towards the goal: whoever has been passed meets him late.
    /// </summary>
    private static float Way(SoccerPlayer man, SoccerPlayer carrier)
    {
        const float slowest = 7, fastest = 12; // nobody runs away for ever
        float pace = Math.Clamp(carrier.Controller.RealAvgSpeed, slowest, fastest);
        Vector3 onwards = pace > slowest ? carrier.Object.Forward : new Vector3(carrier.ParentTeam!.FieldSide.Attack(), 0, 0);
        Vector3 lead = (carrier.Position - man.Position).Flat();
        float gains = ChasePace * ChasePace - pace * pace, away = Vector3.Dot(lead, onwards) * pace;
        return ChasePace * (away + MathF.Sqrt(away * away + gains * lead.LengthSquared())) / gains;
    }

    /// <summary>Where he will be in a moment.</summary>
    private static Vector3 Soon(SoccerPlayer carrier)
    {
        const float moment = 0.5f;
        return SoccerPlayer.PlaceOf(carrier, moment);
    }
}
