using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Whom the user steers: whoever of his men is soonest on the ball's way, and while he steers that one there or fights for the ball with him it
/// stays so. A press gives the next one in the same order.
/// </summary>
internal sealed class Switching(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>
    /// Seconds for which the ring stays where it came, whoever brought it there, and before it goes back: no eye follows two changes in one
    /// moment.
    /// </summary>
    private const float Calm = 0.75f, ThereAndBack = 1;
    /// <summary>Seconds for which the game leaves him whom he has chosen, or has got to win the ball with.</summary>
    private const float Stays = 1.25f;
    /// <summary>
    /// And for which it does so with whom he steers while they pass it round, wherever that goes: only for a ball that another one wins the ring is
    /// sooner there.
    /// </summary>
    private const float StaysWhileTheyPass = 2;
    /// <summary>
    /// Seconds: who is on the ball's way so much sooner is the user's man, and so much more if the user has chosen the one whom he has, or steers
    /// him there.
    /// </summary>
    private const float Sooner = 0.45f, SoonerThanHis = 0.7f;
    /// <summary>
    /// And so much if he has chosen him by a press, or while he holds on to win it: however they pass, he chases with one man until that one has
    /// clearly lost the race.
    /// </summary>
    private const float LostTheRace = 1.5f;
    /// <summary>Seconds without a break for which that must be so: a carrier turns here and there, and the ring is not to follow each turn.</summary>
    private const float IsSure = 0.1f;
    /// <summary>
    /// Seconds that a finger needs: a press so soon after the game has changed the man was decided before. Who has got the best one by that had
    /// asked for him.
    /// </summary>
    private const float Reaction = 0.25f, SlowReaction = 0.5f;

    /// <summary>Seconds for which somebody else has clearly been sooner.</summary>
    private float laterFor;
    /// <summary>When the user last got another man, and whom he steered until then.</summary>
    private double changed = double.NegativeInfinity;
    private AbstractController? before;

    /// <summary>Whom he has had since he began to press, and whom the last press gave him; so many seconds later he begins anew.</summary>
    private readonly List<SoccerPlayer> round = [];
    private SoccerPlayer? chosen;
    private double chosenAt;
    private const float RoundLasts = 0.9f;
    /// <summary>When a press left him the man whom he had, as the best one: whoever asks again means it.</summary>
    private double kept = double.NegativeInfinity;
    /// <summary>When the ring last answered such a press by coming to the same man, whatever the reason.</summary>
    private double shown = double.NegativeInfinity;
    /// <summary>How often that was so in a row, and how often for somebody who only wants another man, whoever it is.</summary>
    private int refused;
    private const int Insists = 2;
    /// <summary>
    /// Seconds by which somebody counts as later whom he has had in this round, who has to get up first, or who is out of the picture.
    /// </summary>
    private const float HasBeenHis = 1.4f, OutOfSight = 10;
    /// <summary>
    /// And by which whoever only runs after the ball does, for a press asks for somebody who stands in its way; so many seconds after it has gone
    /// a man may still be of use.
    /// </summary>
    private const float RunsAfterIt = 4, CanStillHelp = 1.5f;
    /// <summary>By so many he counts as sooner who stands beside it: there the eye is, though the carrier has just got past him.</summary>
    private const float SeenBesideIt = 0.8f;

    /// <summary>The user steers somebody, whoever has brought that about.</summary>
    /// <param name="insteadOf">Nobody: it is the first one.</param>
    public void Begin(AbstractController? insteadOf)
    {
        if (insteadOf != null) (before, changed) = (insteadOf, Time.Now);
        HandingOver.CallOff();
        (laterFor, chosen, kept, shown) = (0, null, double.NegativeInfinity, double.NegativeInfinity);
    }

    /// <summary>By itself, and no finger can have known it yet.</summary>
    public bool HasJustBroughtHim => chosen != Player && Time.Now - changed < Reaction;

    // ---------------------------------------------------------------- by his own press

    /// <summary>
    /// The next man on the ball's way, also if his own one is the first there. Each further press means one whom he has not had yet; whom he does
    /// not see, or who is of no use, he never gets: then the ring shows him once more whom he has.
    /// </summary>
    public void ChangePlayer()
    {
        if (Player is not { ParentTeam: { } team } me || Ball == null || HandingOver.To != null) return;
        if (FirstAtOurs(me, team) is { } first)
        {
            if (first == me) KeepHim(); else Choose(first);
            return;
        }
        bool isDecidedBefore = chosen != me && Time.Now - changed < (HasTheBestMan ? SlowReaction : Reaction);
        if (!isDecidedBefore && (NearestToFreeBall(me, team) ?? NextAfter(me, team)) is { } next) Choose(next); else KeepHim();
    }

    /// <returns>Who gets a free ball before any opponent does, or hardly later: nobody wants a third man meanwhile.</returns>
    private SoccerPlayer? FirstAtOurs(SoccerPlayer me, Team team)
    {
        const float hardly = 0.2f; // seconds
        if (!IsMatchPlay || Ball is not { HasOwner: false }) return null;
        SoccerPlayer first = First(team) is { } other && Needs(other) < Needs(me) ? other : me;
        return BallsWay.After(first) < BallsWay.UntilTheirs + hardly ? first : null;
    }

    /// <summary>
    /// They may be sooner there; but the eye is where it lies or comes down, and a press means the man whom it sees there, and nobody far off. Who
    /// stands nearest himself gets the other one only beside a ball that lies between the two.
    /// </summary>
    private SoccerPlayer? NearestToFreeBall(SoccerPlayer me, Team team)
    {
        const float atIt = 16, farthest = 25;
        if (!IsMatchPlay || Ball is not { HasOwner: false } ball) return null;
        Vector3 place = LooseBall.WhereItGoes;
        if (team.GetClosestPlayer(place, me) is not { } other || BallsWay.IsFelled(other)) return null;
        float his = Vector3.Distance(other.Position, place), mine = Vector3.Distance(me.Position, place);
        bool liesBetween = ball.Speed < AbstractController.SprintPace && MathF.Max(his, mine) < atIt;
        return liesBetween || his < MathF.Min(mine, farthest) ? other : null;
    }

    private SoccerPlayer? NextAfter(SoccerPlayer me, Team team)
    {
        bool wantsYetAnother = chosen == me && Time.Now - chosenAt <= RoundLasts;
        if (!wantsYetAnother) round.Clear();
        if (Time.Now - kept > RoundLasts) refused = 0;
        round.Add(me);
        if (First(team, isSeen: true) is not { } next || !IsWorthIt(me, next, wantsYetAnother))
        {
            (kept, refused) = (Time.Now, refused + 1);
            return null;
        }
        if (round.Contains(next)) round.RemoveAll(man => man != me); // he has had all who are of use, and begins anew
        return next;
    }

    /// <summary>
    /// Nobody wants to be later at the play instead, unless his man lies on the ground or he asks once more; nor behind it instead of before it,
    /// unless he insists. A man on its way is of use if he is soon there; and who goes on asking gets whoever is at the carrier's heels.
    /// </summary>
    private bool IsWorthIt(SoccerPlayer me, SoccerPlayer next, bool wantsYetAnother)
    {
        bool isBehind = RunsAfter(next, next.ParentTeam!), wasBehind = RunsAfter(me, me.ParentTeam!);
        bool goesBehind = isBehind && !wasBehind && !IsInTheDuel(next);
        float soon = wasBehind ? BallsWay.Never : 2; // seconds: whoever only runs after it has all the time to wait for it with somebody else
        if (BallsWay.IsFelled(me) || refused >= (goesBehind ? Insists : 1)) return BallsWay.After(next) <= BallsWay.Never + CanStillHelp;
        return !goesBehind && (Needs(next) < Needs(me) || (BallsWay.After(next) < soon && !isBehind) || (wantsYetAnother && IsInTheDuel(next)));
    }

    /// <summary>The press was heard, though he keeps whom he has, or his man cannot do it yet.</summary>
    public void ShowHim() => Player?.Controller.Indicators?.Come();

    /// <summary>The same to a press for another man.</summary>
    public void KeepHim()
    {
        shown = Time.Now;
        Player?.Controller.Indicators?.Stay();
    }

    /// <summary>By a press, or by a click on him.</summary>
    public void Choose(SoccerPlayer man)
    {
        SwitchTo(man);
        (chosen, chosenAt) = (man, Time.Now);
        HeldStick.End();
    }

    /// <summary>Who of them is first on the ball's way, but for those whom he has had; whom the user sees comes before all others.</summary>
    /// <param name="isSeen">Only of those whom the picture shows now, or will as soon as a ball comes down.</param>
    private SoccerPlayer? First(Team team, bool isSeen = false)
    {
        (SoccerPlayer? first, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? man in team.Players)
        {
            if (man is not { Type: FieldObjectType.FieldPlayer } || man == Player) continue;
            bool isUnderIt = isSeen && IsUnderIt(man);
            if (isSeen && !isUnderIt && Eyes?.Sees(man.Position) == false) continue;
            bool hadHim = Time.Now - chosenAt < RoundLasts && round.Contains(man);
            float after = Needs(man, isSeen) + (hadHim ? HasBeenHis : 0) + (isUnderIt || IsSeenSoon(man) ? 0 : OutOfSight)
                + (!isSeen ? 0 : BallsWay.IsFelled(man) ? HasBeenHis : RunsAfter(man, team) ? RunsAfterIt : IsInTheDuel(man) && !hadHim ? -SeenBesideIt : 0);
            if (after < least) (first, least) = (man, after);
        }
        return first;
    }

    /// <summary>
    /// Seconds, and some for the distance: what becomes of the ball nobody knows for sure, and the eye looks for the man who is near it.
    /// </summary>
    /// <param name="isSeen">He has asked for him.</param>
    private float Needs(SoccerPlayer man, bool isSeen = false) =>
        BallsWay.After(man) + (isSeen || Chase.IsOn ? PerUnitInSight : PerUnit) * Vector3.Distance(man.Position, BallsWay.In(BallsWay.UntilTheirs));
    /// <summary>
    /// Who holds to win it wants to be beside the carrier, and not to wait on his way behind a nearer mate; and who presses for another man means one
    /// near the ball.
    /// </summary>
    private const float PerUnit = 0.05f, PerUnitInSight = 0.1f;

    /// <summary>They are there before him, and go on towards his goal; who is at the carrier's shoulder is still in it.</summary>
    private bool RunsAfter(SoccerPlayer man, Team team)
    {
        const float beside = 8, shoulder = 3, aStep = 1.5f;
        Vector3 ball = LooseBall.WhereItGoes;
        return Game is { IsMatch: true } && BallsWay.After(man) >= BallsWay.UntilTheirs
            && (man.Position.X - ball.X) * team.FieldSide.Attack() > (Vector3.Distance(man.Position, ball) < beside ? shoulder : aStep);
    }

    /// <summary>Nobody else comes sooner on the ball's way.</summary>
    public bool HasTheBestMan => Player is { ParentTeam: { } team } me && First(team) is var next && (next == null || Needs(me) <= Needs(next));

    /// <summary>Units: the picture follows the ball, and whoever is so near to it will be seen.</summary>
    private const float InPicture = 25;

    private bool IsSeenSoon(SoccerPlayer man)
    {
        const float soon = 0.7f;
        return Eyes?.Sees(man.Position) != false || Vector3.Distance(man.Position, BallsWay.In(soon)) < InPicture;
    }

    /// <summary>It flies to about there: who asks for somebody meanwhile means him.</summary>
    private bool IsUnderIt(SoccerPlayer man) => LooseBall.Flies && Vector3.Distance(man.Position, LooseBall.WhereItGoes) < InPicture;

    /// <summary>
    /// A tackle or slide that is pressed as the ring jumps was decided for the man who had it: he does it, if he stands near enough.
    /// </summary>
    public void BackToWhomHeMeant()
    {
        bool isTheirs = (Ball!.Owner ?? Ball.PreviousOwner)?.ParentTeam != Player!.ParentTeam;
        if (!IsMatchPlay || !isTheirs || chosen == Player || Time.Now - changed > Reaction) return;
        if (before is not { Type: FieldObjectType.FieldPlayer, CanTackle: true, IsBeaten: false, GetPlayerComponent: SoccerPlayer him }
            || !IsInTheDuel(him)) return;
        if (!Ball.HasOwner && BallsWay.After(Player) <= BallsWay.After(him)) return; // free, it is for whoever is there first
        SwitchTo(him);
        HeldStick.End();
    }

    /// <summary>
    /// His man slides or lies there, and can do nothing that is pressed: whoever is sooner at the ball does it. Else, also if he has it there, one
    /// sees that it was heard.
    /// </summary>
    /// <param name="isPress">A push only leads him.</param>
    /// <returns>Whether it is for another man now.</returns>
    public bool LeaveWhoLies(bool isPress = true)
    {
        if (Player is not { ParentTeam: { } team } me || !(me.Controller.IsOnTheGround || (me.IsLocked && !HasBall))) return false;
        if (isPress && !HasBall && IsMatchPlay && BallsWay.IsFelled(me) && First(team, isSeen: true) is { } next && Needs(next) < Needs(me))
        {
            Choose(next);
            return true;
        }
        ShowHim();
        return false;
    }

    public void SwitchTo(SoccerPlayer? to)
    {
        Kicks.DropQueues();
        if (to == null) return;
        Game?.SwitchControlledPlayer(to, false, false);
    }

    // ---------------------------------------------------------------- by the game

    /// <summary>In every frame of a match: the user is whoever of his men is soonest on the ball's way.</summary>
    /// <param name="isSeen">Nobody steers a man whom he does not see: then there is no time to lose.</param>
    public void KeepUseful(bool isSeen)
    {
        LooseBall.TakeWhatIsHis();
        if (HandingOver.To != null || SendsKeeperHome() || WatchesHisShot) return;
        isSeen |= chosen == Player && HasJustChanged; // under a long ball: the picture comes to him with it
        if (Player is not { Type: FieldObjectType.FieldPlayer, IsLocked: false, ParentTeam: { } team } me || Ball!.Owner?.ParentTeam == team) return;
        SoccerPlayer? next = First(team);
        laterFor = next != null && IsLate(me, next, isSeen) ? laterFor + Time.DeltaTime : 0;
        if (laterFor < IsSure || (isSeen && (HasJustLeft || HasJustChanged || (HasJustFollowed && !WinsIt(next!))))) return;
        if ((next!.Controller == before && Time.Now - changed < ThereAndBack) || (isSeen && WouldBeFarther(me, next))) return;
        SwitchTo(next);
        if (Ball is { HasOwner: false }) next.RunToBall(LooseBall.WhereItGoes, AllowSprint); // the stick still means the man before him
    }

    private bool HasJustChanged => Time.Now - changed < (chosen == Player || Chase.IsOn ? Stays : Calm);

    /// <summary>Who has got another man by every pass of theirs no longer knows whom he steers.</summary>
    private bool HasJustFollowed => !Chase.IsOn && chosen != Player && Time.Now - changed < (Steering.IsPushed ? StaysWhileTheyPass : Stays);

    private bool WinsIt(SoccerPlayer man) => Ball is { HasOwner: false } && BallsWay.After(man) < BallsWay.UntilTheirs;

    /// <summary>He has asked for another man and kept his own: nobody understands why the ring goes to one who is farther off after all.</summary>
    private bool WouldBeFarther(SoccerPlayer me, SoccerPlayer next) => Time.Now - shown < Stays
        && Vector3.Distance(next.Position, Ball!.Position) > Vector3.Distance(me.Position, Ball.Position);

    private bool IsLate(SoccerPlayer me, SoccerPlayer next, bool isSeen)
    {
        if (isSeen && (Eyes?.Sees(next.Position) == false || (IsInTheDuel(me) && !LeavesHimBehind(me, next)))) return false;
        // It was played to him, whoever stands on its way: only another one may save it from them.
        if (IsOurPass) return BallsWay.After(me) > BallsWay.UntilTheirs && BallsWay.After(next) < BallsWay.UntilTheirs;
        // Neither comes to it at all, say to a shot at their goal: then no other man is of more use.
        if (isSeen && BallsWay.After(next) >= BallsWay.Never) return false;
        return Needs(next) + (!isSeen ? Sooner : Chase.IsOn || chosen == me ? LostTheRace : IsHis(me) ? SoonerThanHis : Sooner) < Needs(me);
    }

    private bool IsOurPass =>
        Ball is { HasOwner: false, IsPassed: true, WasReflected: false, PreviousOwner: { } last } && last.ParentTeam == Player!.ParentTeam;

    /// <summary>Whoever has come so near to it means to win it with his own foot, unless he has been brought down.</summary>
    private bool IsInTheDuel(SoccerPlayer me)
    {
        const float near = 8;
        return !BallsWay.IsFelled(me) && Vector3.Distance(me.Position, Ball!.Position) < near;
    }

    /// <summary>It has bounced off somebody and is still near him, but runs on to this one, and to no opponent before.</summary>
    private bool LeavesHimBehind(SoccerPlayer me, SoccerPlayer next)
    {
        const float muchSooner = 1;
        float after = BallsWay.After(next);
        return Ball is { HasOwner: false, WasReflected: true } && after + muchSooner < BallsWay.After(me) && after < BallsWay.UntilTheirs;
    }

    /// <summary>A stick that is still held must not lead the goalkeeper out of his goal once the ball is away.</summary>
    private bool SendsKeeperHome()
    {
        if (Player is not { Type: FieldObjectType.Goalkeeper, HasBall: false, IsLocked: false } keeper) return false;
        SwitchTo(First(keeper.ParentTeam!));
        return true;
    }

    /// <summary>Until somebody touches it he who shot stays the user's man: the eye is on the ball, and a rebound is mostly his.</summary>
    private bool WatchesHisShot =>
        Ball is { HasOwner: false, WasReflected: false, IsPassed: false } && Ball.PreviousOwner == Player
        && Ball.Speed > AbstractController.SprintPace;

    /// <summary>Their ball has hardly left the foot: a ring that is away before the eye has seen it go is lost.</summary>
    private bool HasJustLeft
    {
        get
        {
            const float seesItGo = 0.2f;
            return LooseBall.IsTheirKick && Ball is { WasReflected: false, SinceKick: < seesItGo };
        }
    }

    /// <summary>
    /// Chosen, just given to him, steered there, or so near already that the eye is on him: between two men beside a carrier no ring is to go to
    /// and fro.
    /// </summary>
    private bool IsHis(SoccerPlayer me)
    {
        const float beside = 16;
        Vector3 ball = Ball!.HasOwner ? Ball.Position : LooseBall.WhereItGoes;
        return chosen == me || Time.Now - changed < Stays || Vector3.Distance(me.Position, ball) < beside
            || (Steering.IsPushed && !Steering.LeadsAwayFrom(ball));
    }
}
