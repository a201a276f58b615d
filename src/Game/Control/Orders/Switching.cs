using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Whom the user steers. He changes his man by a press; else the game gives him, without a hop of the ring that no eye could follow, the
/// one who has or gets the ball, or who can win it.
/// </summary>
internal sealed class Switching(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds: who gets to a free ball so much sooner is the user's man, unless an opponent is there clearly before him.</summary>
    private const float ClearlySooner = 0.35f;
    /// <summary>The same while the ball lies beside the man he steers: nobody is taken out of a duel for less.</summary>
    private const float MuchSooner = 0.9f;
    /// <summary>Farther from their carrier nobody helps, nor behind his back from beyond the second distance.</summary>
    private const float TooFar = 24, LeftBehind = 12;
    /// <summary>So much shorter another one's way must be.</summary>
    private const float WorthASwitch = 10;
    /// <summary>Seconds for which the user may still catch up by himself, and in which his own press means the same switch.</summary>
    private const float MayCatchUp = 0.7f, Glimpse = 0.08f, SameSwitch = 0.35f;
    /// <summary>Seconds after a kick of theirs.</summary>
    private const float SeesItGo = 0.35f;
    /// <summary>Seconds: who is outside the picture, but will have the ball so soon, comes into it with the ball.</summary>
    private const float ShowsHim = 1.6f;
    /// <summary>Seconds for which the user keeps whom he chose or was given.</summary>
    private const float Rest = 0.8f, ReboundRest = 0.15f;
    /// <summary>
    /// Seconds for which the ring stays where it came, whoever brought it there: no eye follows two changes in one moment. Only who has a
    /// rebound at his feet so soon gets it earlier.
    /// </summary>
    private const float Calm = 0.7f, AllButHis = 0.3f;
    /// <summary>
    /// Who holds to win the ball means whoever wins it first. So near the carrier he is in the duel, and stays the one; else for so many seconds.
    /// </summary>
    private const float AtHim = 6, StaysOnHim = 1;

    private float uselessFor;
    private SoccerPlayer? lastCarrier;
    private bool hisPass;
    private double handedOver = double.NegativeInfinity, switched = double.NegativeInfinity;
    /// <summary>Whom he had before this one: a ring that hops there and back has been nowhere.</summary>
    private AbstractController? before;
    private const float ThereAndBack = 1.5f;
    /// <summary>Whom he gave up by his own press, and against whom: that man is not forced on him again.</summary>
    private SoccerPlayer? givenUp, givenUpAgainst;
    /// <summary>Whom he has had since he began to press, and whom the last press gave him; so many seconds later he begins anew.</summary>
    private readonly List<SoccerPlayer> round = [];
    private SoccerPlayer? chosen;
    private double chosenAt;
    private const float RoundLasts = 0.9f;

    /// <summary>No goalkeeper: nobody takes the ball off him.</summary>
    private SoccerPlayer? Carrier => Ball?.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man ? man : null;

    /// <summary>The user steers somebody, whoever has brought that about.</summary>
    /// <param name="insteadOf">Nobody: it is the first one.</param>
    public void Begin(AbstractController? insteadOf)
    {
        if (insteadOf != null) (before, handedOver) = (insteadOf, Time.Now);
        (givenUp, hisPass, Awaited) = (null, false, null);
    }

    // ---------------------------------------------------------------- by his own press

    /// <summary>
    /// The next best man to win the ball or to stop them: who stands between it and the goal before anybody who only runs after it, and
    /// whom the user sees before all others. Each further press means one whom he has not had yet.
    /// </summary>
    public void ChangePlayer()
    {
        if (Player is not { ParentTeam: { } team } me || Ball == null || Awaited != null || Time.Now - handedOver < SameSwitch) return;
        SoccerPlayer? carrier = Situation.TheyHaveBall ? Carrier : null;
        if (chosen != me || Time.Now - chosenAt > RoundLasts) round.Clear();
        SoccerPlayer? next = NextInRound(carrier, me);
        if (next == null && carrier != null && team.Players.Length > 2) return; // nobody can do more than he
        SwitchTo(chosen = next ?? team.Players[0]);
        (chosenAt, handedOver) = (Time.Now, double.NegativeInfinity); // this one he chose himself: the next press means the next man
        Steering.MeansTheNewMan();
        (givenUp, givenUpAgainst) = (carrier == null ? null : me, carrier);
        round.Add(me);
    }

    private SoccerPlayer? NextInRound(SoccerPlayer? carrier, SoccerPlayer me)
    {
        SoccerPlayer? winner = carrier == null ? Placement.WinnerOfFreeBall(me.ParentTeam!) : null;
        if (winner != null && winner != me && Placement.IsSeen(winner.Position)) return winner;
        (SoccerPlayer? next, SoccerPlayer? again) = (null, null);
        (float least, float leastAgain) = (float.MaxValue, float.MaxValue);
        foreach (SoccerPlayer? mate in me.ParentTeam!.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == me) continue;
            if (carrier != null && !Placement.MayHelp(mate, carrier, me)) continue;
            float way = Placement.WayAsSeen(mate, carrier);
            if (round.Contains(mate))
            {
                if (way < leastAgain) (again, leastAgain) = (mate, way);
            }
            else if (way < least) (next, least) = (mate, way);
        }
        if (least < Placement.AfterTheOthers || least <= leastAgain) return next;
        round.Clear(); // he has had all who are of use
        return again;
    }

    public void SwitchTo(SoccerPlayer? to)
    {
        Kicks.DropQueues();
        if (to == null) return;
        switched = Time.Now;
        Game?.SwitchControlledPlayer(to, false, false);
    }

    // ---------------------------------------------------------------- by the game

    /// <summary>A ball is on its way to him that flies out of the picture. Until it shows him, the user keeps whom he sees.</summary>
    public SoccerPlayer? Awaited { get; private set; }
    private double awaitedSince;
    private bool isPassed;
    private const float LongestWait = 1.5f;
    /// <summary>Seconds in which an opponent's foot may still stop a pass at once: the ring goes with the ball, not before it.</summary>
    private const float Leaves = 0.12f;

    public void HandOver(SoccerPlayer to, bool isPassed)
    {
        if (to.Type == FieldObjectType.Goalkeeper && Game is { IsMatch: true }) return; // he is the user's as soon as he has it
        (Awaited, awaitedSince, this.isPassed) = (to, Time.Now, isPassed);
        if (!IsAwaiting) GiveAwaited();
    }

    private bool IsAwaiting => Awaited is { } next && Player is { Type: FieldObjectType.FieldPlayer } me && Game is { IsMatch: true }
        && Eyes is { } eyes && Ball is { HasOwner: false } && !IsBlocked && (isPassed && Time.Now - awaitedSince < Leaves
            || Time.Now - awaitedSince < LongestWait && eyes.Sees(me.Position) && !eyes.Sees(next.Position));

    private bool IsTheirKick => Ball is { HasOwner: false, PreviousOwner.ParentTeam: { } last } && last != Player?.ParentTeam;

    private bool IsBlocked => isPassed && Time.Now - awaitedSince < 2 * Leaves && Ball is { WasReflected: true } && Game is { IsMatch: true };

    /// <summary>In every frame.</summary>
    public void WatchAwaited()
    {
        if (Awaited == null || IsAwaiting) return;
        if (Ball is { HasOwner: true } || IsBlocked || (isPassed && IsTheirKick)) Awaited = null; // somebody else was quicker
        else GiveAwaited();
    }

    private void GiveAwaited()
    {
        SoccerPlayer? next = Awaited;
        Awaited = null;
        bool goesToIt = isPassed || Player is { Type: FieldObjectType.Goalkeeper };
        Game?.SwitchControlledPlayer(next, false, false);
        if (goesToIt && Ball is { HasOwner: false } ball) next?.RunToBall(ball.HriskoHit ? ball.Position : ball.Target, AllowSprint);
    }

    /// <summary>
    /// In every frame of a match: when an opponent gets the ball far from the user's man, or has left him behind, somebody
    /// takes over who stands better.
    /// </summary>
    /// <param name="isSeen">Nobody steers a man whom he does not see: then there is no time to lose.</param>
    public void KeepUseful(bool isSeen)
    {
        LooseBall.TakeWhatIsHis();
        if (Awaited != null || SendsKeeperHome() || WatchesHisShot || (isSeen && HasJustLeft)) return;
        if (SinceChange >= ReboundRest && FirstAtFreeBall() is { } first && SinceChange >= RestBefore(first))
        {
            SwitchTo(first);
            first.RunToBall(LooseBall.WhereItGoes, AllowSprint); // the stick still means the man before him
            return;
        }
        if (Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false, ParentTeam: { HasBall: false } team } me)
        {
            (uselessFor, lastCarrier) = (0, null);
            return;
        }
        SoccerPlayer? carrier = Carrier;
        if (Chase.IsOn && HandsOverTheChase(carrier, me)) return;
        bool helps = isSeen && (carrier != null
            ? Vector3.Distance(me.Position, carrier.Position) < (Placement.IsBehind(me, carrier) ? LeftBehind : TooFar)
            : !LooseBall.Flies || Vector3.Distance(me.Position, Ball!.Target) < TooFar);
        bool justReceived = carrier != null && carrier != lastCarrier;
        uselessFor = helps ? 0 : justReceived ? MayCatchUp : uselessFor + Time.DeltaTime;
        lastCarrier = carrier ?? lastCarrier;
        if (helps || uselessFor < (isSeen ? MayCatchUp : Glimpse) || Time.Now - switched < Rest || SinceChange < Calm) return;
        uselessFor = 0;
        if (Better(carrier, me, isSeen ? WorthASwitch : 0) is not { } best) return;
        if (carrier == null && LooseBall.TimeToBall(me) < MathF.Min(ShowsHim, LooseBall.TimeToBall(best))) return;
        SwitchTo(best);
    }

    /// <summary>A stick that is still held must not lead the goalkeeper out of his goal once the ball is away.</summary>
    private bool SendsKeeperHome()
    {
        if (Player is not { Type: FieldObjectType.Goalkeeper, HasBall: false, IsLocked: false } keeper) return false;
        SwitchTo(Placement.BestAgainst(Carrier, keeper, float.NegativeInfinity, except: null));
        return true;
    }

    /// <summary>Until somebody touches it he who shot stays the user's man: the eye is on the ball, and a rebound is mostly his.</summary>
    private bool WatchesHisShot =>
        Ball is { HasOwner: false, WasReflected: false, IsPassed: false } && Ball.PreviousOwner == Player && Ball.Speed > LooseBall.ChasePace;

    private double SinceChange => Time.Now - Math.Max(switched, handedOver);

    /// <summary>A shot that comes back is for whoever stands there, and that is mostly he who shot.</summary>
    private float RestBefore(SoccerPlayer first) =>
        first.Controller == before ? ThereAndBack
        : Ball is not { WasReflected: true } ? Rest
        : LooseBall.TimeToBall(first) < AllButHis ? ReboundRest : Calm;

    /// <summary>Who of the user's side gets to a ball that may be theirs, if that is not the man he steers.</summary>
    private SoccerPlayer? FirstAtFreeBall()
    {
        if (Ball is not { HasOwner: false } || Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false, ParentTeam: { } team } me)
            return null;
        if (AwaitsPass(me)) return null;
        float mine = LooseBall.TimeAtBest(me);
        return Placement.WinnerOfFreeBall(team) is { } first && first != me && (Eyes?.Sees(first.Position) != false || !Eyes.Sees(me.Position))
            && LooseBall.TimeToBall(first) < mine - (StaysBeside(me) ? MuchSooner : ClearlySooner) ? first : null;
    }

    /// <summary>Their ball has hardly left the foot: a ring that is away before the eye has seen it go is lost.</summary>
    private bool HasJustLeft => IsTheirKick && Ball is { WasReflected: false, SinceKick: < SeesItGo };

    private bool StaysBeside(SoccerPlayer me)
    {
        const float aMoment = 0.3f;
        return Vector3.Distance(me.Position, Ball!.Position + Ball.Movement.Body.Velocity * aMoment) < Placement.InTheDuel;
    }

    /// <summary>It was played to him, and until it is well past him it is his, however he is steered.</summary>
    private bool AwaitsPass(SoccerPlayer me) =>
        hisPass = CurrentController!.IsLockedOnBall || (hisPass && Vector3.Distance(me.Position, Ball!.Position) < TapsInPlay.ReceiverReach);

    /// <summary>After each of their passes the hold goes on with whoever can be at the new man first.</summary>
    private bool HandsOverTheChase(SoccerPlayer? carrier, SoccerPlayer me)
    {
        if (carrier == null && Ball?.PreviousOwner?.ParentTeam == me.ParentTeam) return false;
        Vector3 goal = carrier?.Position ?? LooseBall.WhereItGoes;
        float far = Vector3.Distance(me.Position, goal);
        if (far < AtHim
            || (carrier != null && Placement.Way(me, carrier) < Placement.InTheDuel) || SinceChange < Calm) return false;
        bool stays = SinceChange < StaysOnHim && (carrier == null || carrier == lastCarrier); // else a pass has just left him behind
        if (Better(carrier, me, stays ? WorthASwitch : Placement.ClearlyNearer) is not { } winner) return false;
        if (far < LeftBehind && Vector3.Distance(winner.Position, goal) > far) return false; // no eye leaves the nearer man
        if (carrier == null && LooseBall.TimeToBall(me) < LooseBall.TimeToBall(winner)) return false;
        SwitchTo(winner);
        if (carrier == null) winner.RunToBall(LooseBall.WhereItGoes, AllowSprint);
        return true;
    }

    private SoccerPlayer? Better(SoccerPlayer? carrier, SoccerPlayer me, float gain) =>
        Placement.BestAgainst(carrier, me, gain, except: carrier == givenUpAgainst && gain > 0 ? givenUp : null);
}
