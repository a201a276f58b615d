using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Whom the user steers. He changes his man by a press; else the game gives him, without a hop of the ring that no eye could follow, the
/// one who has or gets the ball, or who can win it.
/// </summary>
internal sealed class Switching(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>
    /// Seconds for which the ring stays where it came, whoever brought it there, and before it goes back: no eye follows two changes in one
    /// moment.
    /// </summary>
    private const float Calm = 0.7f, ThereAndBack = 1.5f;
    /// <summary>Seconds: who gets to a free ball so much sooner is the user's man, unless an opponent is there clearly before him.</summary>
    private const float ClearlySooner = 0.35f;
    /// <summary>
    /// Units of way: whoever has no more can do something about the ball next. A man whom the user has chosen, or steers towards it, stays his
    /// until it is plainly out of reach, though he only runs after them. Another one's way must be so much shorter.
    /// </summary>
    private const float InReach = 12, StillHis = 30, RunsAfterThem = 14, ClearlyShorter = 0.5f;
    /// <summary>Seconds for which the user may still catch up by himself, and for which he may be out of the picture.</summary>
    private const float MayCatchUp = 0.7f, Glimpse = 0.08f;
    /// <summary>Seconds in which his own press means the switch that the game has just made.</summary>
    private const float SameSwitch = 0.35f;

    private float tooLateFor;
    private SoccerPlayer? lastCarrier;
    private bool hisPass;
    private double changed = double.NegativeInfinity;
    private AbstractController? before;

    /// <summary>Whom he has had since he began to press, and whom the last press gave him; so many seconds later he begins anew.</summary>
    private readonly List<SoccerPlayer> round = [];
    private SoccerPlayer? chosen;
    private double chosenAt;
    private const float RoundLasts = 0.9f;
    /// <summary>Whose way is so much longer than that of somebody whom he has had comes after him.</summary>
    private const float MuchFarther = 20;

    /// <summary>No goalkeeper: nobody takes the ball off him.</summary>
    private SoccerPlayer? Carrier => Ball?.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man ? man : null;

    /// <summary>The user steers somebody, whoever has brought that about.</summary>
    /// <param name="insteadOf">Nobody: it is the first one.</param>
    public void Begin(AbstractController? insteadOf)
    {
        if (insteadOf != null) (before, changed) = (insteadOf, Time.Now);
        (hisPass, Awaited) = (false, null);
    }

    // ---------------------------------------------------------------- by his own press

    /// <summary>
    /// The next best man to win the ball or to stop them: who stands between it and the goal before anybody who only runs after it, and
    /// whom the user sees before all others. Each further press means one whom he has not had yet.
    /// </summary>
    public void ChangePlayer()
    {
        if (Player is not { ParentTeam: { } team } me || Ball == null || Awaited != null || (chosen != me && Time.Now - changed < SameSwitch)) return;
        SoccerPlayer? carrier = Situation.TheyHaveBall ? Carrier : null;
        if (chosen != me || Time.Now - chosenAt > RoundLasts) round.Clear();
        SoccerPlayer? next = NextInRound(carrier, me);
        if (next == null && carrier != null && team.Players.Length > 2) return; // nobody can do more than he
        Choose(next ?? team.Players[0]!);
        round.Add(me);
    }

    /// <summary>By a press, or by a click on him.</summary>
    public void Choose(SoccerPlayer man)
    {
        SwitchTo(man);
        (chosen, chosenAt) = (man, Time.Now);
        Steering.MeansTheNewMan();
    }

    private SoccerPlayer? NextInRound(SoccerPlayer? carrier, SoccerPlayer me)
    {
        SoccerPlayer? winner = carrier == null ? Placement.WinnerOfFreeBall(me.ParentTeam!) : null;
        if (winner != null && winner != me && Placement.IsSeenByThen(winner)) return winner;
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
        if (least < MathF.Min(Placement.AfterTheOthers, leastAgain + MuchFarther) || least <= leastAgain) return next;
        round.Clear(); // he has had all who are of use
        return again;
    }

    public void SwitchTo(SoccerPlayer? to)
    {
        Kicks.DropQueues();
        if (to == null) return;
        Game?.SwitchControlledPlayer(to, false, false);
    }

    // ---------------------------------------------------------------- by the game

    /// <summary>A ball is on its way to him that flies out of the picture. Until it shows him, the user keeps whom he sees.</summary>
    public SoccerPlayer? Awaited { get; private set; }
    private double awaitedSince;
    private bool isPassed;
    private const float LongestWait = 1.5f;
    /// <summary>The ring goes with the ball, not before it: so far from the foot one has seen it go, or so many seconds later.</summary>
    private const float HasLeft = 3, Leaves = 0.3f;

    public void HandOver(SoccerPlayer to, bool isPassed)
    {
        if (to.Type == FieldObjectType.Goalkeeper && Game is { IsMatch: true }) return; // he is the user's as soon as he has it
        (Awaited, awaitedSince, this.isPassed) = (to, Time.Now, isPassed);
        if (!IsAwaiting) GiveAwaited();
    }

    private bool IsAwaiting
    {
        get
        {
            if (Awaited is not { } next || Player is not { Type: FieldObjectType.FieldPlayer } me || Game is not { IsMatch: true }
                || Eyes is not { } eyes || Ball is not { HasOwner: false } || IsBlocked) return false;
            double waits = Time.Now - awaitedSince;
            return (isPassed && waits < Leaves && Vector3.Distance(Ball.Position, me.Position) < HasLeft)
                || (waits < LongestWait && eyes.Sees(me.Position) && !eyes.Sees(next.Position));
        }
    }

    private bool IsTheirKick => Ball is { HasOwner: false, PreviousOwner.ParentTeam: { } last } && last != Player?.ParentTeam;

    /// <summary>An opponent's foot has stopped the pass at once.</summary>
    private bool IsBlocked => isPassed && Ball is { WasReflected: true } && Game is { IsMatch: true };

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

    /// <summary>In every frame of a match: somebody takes over who is clearly sooner at a free ball, or stands clearly better.</summary>
    /// <param name="isSeen">Nobody steers a man whom he does not see: then there is no time to lose.</param>
    public void KeepUseful(bool isSeen)
    {
        LooseBall.TakeWhatIsHis();
        if (Awaited != null || SendsKeeperHome() || WatchesHisShot || (isSeen && HasJustLeft)) return;
        if (Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false } me || Time.Now - changed < Calm) return;
        if ((FirstAtFreeBall(me) ?? WhoIsSooner(me, isSeen)) is not { } next) return;
        if (next.Controller == before && Time.Now - changed < ThereAndBack) return;
        SwitchTo(next);
        if (Ball is { HasOwner: false }) next.RunToBall(LooseBall.WhereItGoes, AllowSprint); // the stick still means the man before him
    }

    /// <summary>A stick that is still held must not lead the goalkeeper out of his goal once the ball is away.</summary>
    private bool SendsKeeperHome()
    {
        if (Player is not { Type: FieldObjectType.Goalkeeper, HasBall: false, IsLocked: false } keeper) return false;
        SwitchTo(Placement.Soonest(Carrier, keeper).Man);
        return true;
    }

    /// <summary>Until somebody touches it he who shot stays the user's man: the eye is on the ball, and a rebound is mostly his.</summary>
    private bool WatchesHisShot =>
        Ball is { HasOwner: false, WasReflected: false, IsPassed: false } && Ball.PreviousOwner == Player && Ball.Speed > LooseBall.ChasePace;

    /// <summary>Their ball has hardly left the foot: a ring that is away before the eye has seen it go is lost.</summary>
    private bool HasJustLeft
    {
        get
        {
            const float seesItGo = 0.35f;
            return IsTheirKick && Ball is { WasReflected: false, SinceKick: < seesItGo };
        }
    }

    /// <summary>Who of the user's side gets to a ball that may be theirs, if that is not the man he steers. Nobody is taken out of a duel.</summary>
    private SoccerPlayer? FirstAtFreeBall(SoccerPlayer me)
    {
        if (Ball is not { HasOwner: false } || AwaitsPass(me) || StaysBeside(me)) return null;
        return Placement.WinnerOfFreeBall(me.ParentTeam!) is { } first && first != me
            && (Eyes?.Sees(first.Position) != false || !Eyes.Sees(me.Position))
            && LooseBall.TimeToBall(first) < LooseBall.TimeAtBest(me) - ClearlySooner ? first : null;
    }

    private bool StaysBeside(SoccerPlayer me)
    {
        const float aMoment = 0.3f;
        return Vector3.Distance(me.Position, Ball!.Position + Ball.Movement.Body.Velocity * aMoment) < Placement.InTheDuel;
    }

    /// <summary>It was played to him, and until it is well past him it is his, however he is steered.</summary>
    private bool AwaitsPass(SoccerPlayer me) =>
        hisPass = CurrentController!.IsLockedOnBall || (hisPass && Vector3.Distance(me.Position, Ball!.Position) < TapsInPlay.ReceiverReach);

    /// <summary>Whom a press would give, too, once the user's man has been too late for a while.</summary>
    private SoccerPlayer? WhoIsSooner(SoccerPlayer me, bool isSeen)
    {
        SoccerPlayer? carrier = Carrier;
        bool isNew = carrier != null && carrier != lastCarrier;
        lastCarrier = carrier ?? lastCarrier;
        if (me.ParentTeam!.HasBall) chosen = null;
        float mine = Placement.WayAsSeen(me, carrier);
        // Whoever presses to tackle from there means his own foot, though the carrier is running away from him.
        bool isUponHim = carrier != null && Vector3.Distance(me.Position, carrier.Position) < Placement.InTheDuel;
        if (me.ParentTeam.HasBall || (isSeen && (mine < InReach || isUponHim || (IsHis(me) && IsInReach(me, mine)))))
        {
            tooLateFor = 0;
            return null;
        }
        tooLateFor = isNew && Time.Now - changed > ThereAndBack ? MayCatchUp : tooLateFor + Time.DeltaTime;
        if (tooLateFor < (isSeen ? MayCatchUp : Glimpse)) return null;
        (SoccerPlayer? best, float way) = Placement.Soonest(carrier, me);
        return way < ClearlyShorter * mine && (!isSeen || Eyes?.Sees(best!.Position) != false) ? best : null;
    }

    private bool IsInReach(SoccerPlayer me, float way) => way < StillHis || Vector3.Distance(me.Position, Ball!.Position) < RunsAfterThem;

    /// <summary>Chosen or steered there. Whoever only holds to win the ball means the man who wins it first.</summary>
    private bool IsHis(SoccerPlayer me) =>
        chosen == me || (Steering.IsPushed && !Steering.LeadsAwayFrom(Ball!.HasOwner ? Ball.Position : LooseBall.WhereItGoes));
}
