using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Decides which player the user steers: the one who is first on the ball's way. While the user steers his player there, or fights for the ball with
/// him, he keeps him. A press on switch gives the next one in the same order.
/// </summary>
internal sealed class Switching(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds for which the game doesn't switch again by itself. The eye can't follow two switches at once.
    private const float RestAfterSwitch = 0.75f;
    private const float RestBeforeSwitchingBack = 1;
    private const float RestAfterChoice = 1.25f; // after the user has chosen the player, or while he holds to win the ball
    private const float RestWhileTheyPass = 2; // while the user steers and opponents pass to each other, unless another player can win the ball

    // Seconds by which another player must be sooner on the ball's way.
    private const float Sooner = 0.45f;
    private const float SoonerThanSteered = 0.7f; // if the user steers his player there or has just got him
    private const float SoonerThanChosen = 1.5f; // if the user has chosen his player or holds to win the ball: he has to lose the race clearly
    private const float SoonerFor = 0.1f; // seconds without a break: a carrier turns here and there, and the ring must not follow every turn

    private const float Reaction = 0.25f; // seconds that a user needs to react: a press this soon after a switch was decided before it

    /// <summary>Seconds for which another player has clearly been sooner.</summary>
    private float laterFor;

    // When the user last got another player, and whom he steered before.
    private double changed = double.NegativeInfinity;
    private AbstractController? before;

    // Several presses in a row go round the team: the players whom the user has had in this round, and the one whom the last press gave him.
    private readonly List<SoccerPlayer> round = [];
    private SoccerPlayer? chosen;
    private double chosenAt;
    private const float RoundLasts = 0.9f; // seconds after the last press

    /// <summary>When the ring last flashed to show that the player stays the same, whatever the reason.</summary>
    private double shown = double.NegativeInfinity;

    // Seconds that are added to a player's way to the ball when the next one is chosen.
    private const float HadInThisRound = 1.4f; // also for a player who has to get up first
    private const float OutOfSight = 10;
    private const float RunsAfterBall = 4; // a press asks for somebody in the ball's way, not behind it
    private const float BesideCarrier = -0.8f; // the user looks there, even if the carrier has just got past this player

    /// <summary>Called when the user gets another player, for whatever reason.</summary>
    /// <param name="insteadOf">Null for the first player.</param>
    public void Begin(AbstractController? insteadOf)
    {
        if (insteadOf != null) (before, changed) = (insteadOf, Time.Now);
        HandingOver.CallOff();
        (laterFor, chosen, shown) = (0, null, double.NegativeInfinity);
    }

    /// <summary>The game has just switched to this player, too recently for the user to have noticed.</summary>
    public bool HasJustSwitched => chosen != Player && Time.Now - changed < Reaction;

    /// <summary>The user has chosen this player himself.</summary>
    public bool HasChosenHim => chosen != null && chosen == Player;

    // ---------------------------------------------------------------- switching by the user

    /// <summary>
    /// Gives the user another player, whoever he has: the best of the others. Each further press gives the next best, and those whom he has had in
    /// this round come later. Only if there is nobody, the ring comes again to his own.
    /// </summary>
    public void ChangePlayer()
    {
        if (Player is not { ParentTeam: { } team } me || Ball == null) return;
        if (!(chosen == me && Time.Now - chosenAt <= RoundLasts)) round.Clear();
        round.Add(me);
        // The game has just switched, and the user couldn't see that before he pressed: he has what he wanted.
        bool isDecidedBefore = HasJustSwitched && !BallsWay.IsFelled(me);
        if (!isDecidedBefore && (Awaited ?? FirstAtBall(team) ?? First(team, isSeen: true) ?? First(team)) is { } next) Choose(next);
        else KeepPlayer();
    }

    /// <summary>The opponents' long ball comes down to him. The user would get him anyway, once he is in the picture.</summary>
    private SoccerPlayer? Awaited => HandingOver.IsForOurBall ? null : HandingOver.To;

    /// <returns>The player for a free ball: the one who gets it before any opponent or hardly later, or else the one nearest to it.</returns>
    private SoccerPlayer? FirstAtBall(Team team)
    {
        const float hardlyLater = 0.2f; // seconds
        if (!IsMatchPlay || Ball is not { HasOwner: false }) return null;
        SoccerPlayer? man = First(team) is { } first && BallsWay.After(first) < BallsWay.UntilTheirs + hardlyLater ? first : NearestToBall(team);
        return man == null || round.Contains(man) ? null : man;
    }

    /// <summary>Nearest to where a free ball comes down or an opponent takes it: the user looks there, and means somebody whom he sees.</summary>
    private SoccerPlayer? NearestToBall(Team team)
    {
        Vector3 place = LooseBall.Flies ? LooseBall.WhereItGoes : BallsWay.In(BallsWay.UntilTheirs).Flat();
        (SoccerPlayer? nearest, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? man in team.Players)
            if (man is { Type: FieldObjectType.FieldPlayer } && man != Player && !BallsWay.IsFelled(man)
                && Vector3.Distance(man.Position, place) is var far && far < least) (nearest, least) = (man, far);
        return nearest;
    }

    /// <summary>Flashes the ring to show that a press was heard, although the player stays the same or can't obey yet.</summary>
    public void FlashRing()
    {
        Answered = Time.Now;
        Player?.Controller.Indicators?.Flash();
    }

    /// <summary>When the ring last answered a press.</summary>
    public double Answered { get; private set; } = double.NegativeInfinity;

    /// <summary>Answers a press on switch that keeps the player.</summary>
    public void KeepPlayer()
    {
        shown = Answered = Time.Now;
        Player?.Controller.Indicators?.Stay();
    }

    /// <summary>Switches by a press, or by a click on the player.</summary>
    public void Choose(SoccerPlayer man)
    {
        FirstTime.Forget();
        SwitchTo(man);
        (chosen, chosenAt) = (man, Time.Now);
        HeldStick.End();
    }

    /// <summary>The first player on the ball's way, except the user's own. Those whom he has had in this round come later.</summary>
    /// <param name="isSeen">Only players who are visible now, or will be when a high ball comes down to them.</param>
    private SoccerPlayer? First(Team team, bool isSeen = false)
    {
        (SoccerPlayer? first, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? man in team.Players)
        {
            if (man is not { Type: FieldObjectType.FieldPlayer } || man == Player) continue;
            if (!isSeen && NeedsAtLeast(man) >= least) continue;
            bool isUnderIt = isSeen && IsUnderIt(man);
            if (isSeen && !isUnderIt && Eyes?.Sees(man.Position) == false) continue;
            bool hadHim = Time.Now - chosenAt < RoundLasts && round.Contains(man);
            float after = Needs(man, isSeen) + (hadHim ? HadInThisRound : 0) + (isUnderIt || IsSeenSoon(man) ? 0 : OutOfSight)
                + (!isSeen ? 0 : BallsWay.IsFelled(man) ? HadInThisRound : RunsAfter(man, team) ? RunsAfterBall
                    : IsInDuel(man) && !hadHim ? BesideCarrier : 0);
            if (after < least) (first, least) = (man, after);
        }
        return first;
    }

    /// <summary>
    /// Seconds to the ball's way, and some more for the distance to the ball: predictions are uncertain, and the user looks for a player near it.
    /// </summary>
    /// <param name="isSeen">For a press by the user.</param>
    private float Needs(SoccerPlayer man, bool isSeen = false) => BallsWay.After(man) + NeedsAtLeast(man, isSeen);

    /// <summary>The part for the distance. PERF: it is known at once, and shows that most players are too far away.</summary>
    private float NeedsAtLeast(SoccerPlayer man, bool isSeen = false) =>
        (isSeen || Chase.IsOn ? PerUnitNearBall : PerUnit) * Vector3.Distance(man.Position, BallsWay.In(BallsWay.UntilTheirs));
    // Seconds for each unit. More if the user holds to win the ball or presses for another player: then he wants one beside the carrier, and not one
    // who waits farther ahead.
    private const float PerUnit = 0.05f, PerUnitNearBall = 0.1f;

    /// <summary>
    /// The opponents get the ball first and go on towards the goal, with this player behind them. One at the carrier's shoulder isn't.
    /// </summary>
    private bool RunsAfter(SoccerPlayer man, Team team)
    {
        const float beside = 8, behindIfBeside = 3, behind = 1.5f; // units
        Vector3 ball = LooseBall.WhereItGoes;
        return Game is { IsMatch: true } && BallsWay.After(man) >= BallsWay.UntilTheirs
            && (man.Position.X - ball.X) * team.FieldSide.Attack() > (Vector3.Distance(man.Position, ball) < beside ? behindIfBeside : behind);
    }

    /// <summary>Nobody else is sooner on the ball's way.</summary>
    public bool HasTheBestMan => Player is { ParentTeam: { } team } me && First(team) is var next && (next == null || Needs(me) <= Needs(next));

    /// <summary>Units from the ball within which a player will be in the picture, because the camera follows the ball.</summary>
    private const float InPicture = 25;

    private bool IsSeenSoon(SoccerPlayer man)
    {
        const float soon = 0.7f; // seconds
        return Eyes?.Sees(man.Position) != false || Vector3.Distance(man.Position, BallsWay.In(soon)) < InPicture;
    }

    /// <summary>The ball flies to about where this player is. A press meanwhile means him.</summary>
    private bool IsUnderIt(SoccerPlayer man) => LooseBall.Flies && Vector3.Distance(man.Position, LooseBall.WhereItGoes) < InPicture;

    /// <summary>
    /// Gives a tackle or slide to the player for whom it was meant: if the game switched just before the press, that is the one before, if he is
    /// near.
    /// </summary>
    public void BackToMeantPlayer()
    {
        bool isTheirs = (Ball!.Owner ?? Ball.PreviousOwner)?.ParentTeam != Player!.ParentTeam;
        if (!IsMatchPlay || !isTheirs || chosen == Player || Time.Now - changed > Reaction) return;
        if (before is not { Type: FieldObjectType.FieldPlayer, CanTackle: true, IsBeaten: false, GetPlayerComponent: SoccerPlayer him }
            || !IsInDuel(him)) return;
        if (!Ball.HasOwner && BallsWay.After(Player) <= BallsWay.After(him)) return; // a free ball is for the first one there
        SwitchTo(him);
        HeldStick.End();
    }

    /// <summary>
    /// The user's player lies on the ground or is busy, and can't do what is pressed. If somebody else is sooner at the ball, he takes over.
    /// Otherwise the ring flashes to show that the press was heard.
    /// </summary>
    /// <param name="isPress">False for a push of the stick, which never switches.</param>
    /// <returns>Whether the press is for another player now.</returns>
    public bool LeaveFallenPlayer(bool isPress = true)
    {
        if (Player is not { ParentTeam: { } team } me || !(me.Controller.IsOnTheGround || (me.IsLocked && !HasBall))) return false;
        if (isPress && !HasBall && IsMatchPlay && BallsWay.IsFelled(me) && First(team, isSeen: true) is { } next && Needs(next) < Needs(me))
        {
            Choose(next);
            return true;
        }
        FlashRing();
        return false;
    }

    public void SwitchTo(SoccerPlayer? to)
    {
        Kicks.DropQueues();
        if (to == null) return;
        Game?.SwitchControlledPlayer(to, false, false);
    }

    // ---------------------------------------------------------------- switching by the game

    /// <summary>Called in every frame of a match: gives the user the player who is first on the ball's way.</summary>
    /// <param name="isSeen">Whether the user sees his player. If not, there is no time to lose.</param>
    public void KeepUseful(bool isSeen)
    {
        LooseBall.TakeWhatIsHis();
        if (HandingOver.To != null || SendsKeeperHome() || WatchesHisShot) return;
        isSeen |= chosen == Player && HasJustChanged; // the user has chosen him under a long ball: the camera will be there with the ball
        if (Player is not { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team } me || Ball!.Owner?.ParentTeam == team) return;
        if (me.IsLocked && !BallsWay.IsFelled(me)) return; // he still tackles
        if (MateAtCarrier(me) is { } mate)
        {
            SwitchTo(mate);
            return;
        }
        if (isSeen && IsLed(me)) return;
        SoccerPlayer? next = First(team);
        laterFor = next != null && IsLate(me, next, isSeen) ? laterFor + Time.DeltaTime : 0;
        if (laterFor < SoonerFor || (isSeen && (HasJustLeft || HasJustChanged || (HasJustFollowed && !WinsIt(next!))))) return;
        if ((next!.Controller == before && Time.Now - changed < RestBeforeSwitchingBack) || (isSeen && WouldBeFarther(me, next))) return;
        SwitchTo(next);
        if (Ball is { HasOwner: false }) next.RunToBall(LooseBall.WhereItGoes, AllowSprint); // the stick is still pushed for the old player
    }

    /// <summary>
    /// While the user holds to win the ball, the opponents have played it to somebody who is much nearer to another player. Chasing on from far
    /// away would look foolish.
    /// </summary>
    private SoccerPlayer? MateAtCarrier(SoccerPlayer me)
    {
        const float far = 13, nearer = 0.5f; // units to the carrier, and the other player's share of that
        const float seesReceiver = 0.25f; // seconds
        if (!Chase.IsOn || !Situation.TheyHaveBall || Ball!.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier
            || Time.Now - Kicks.OwnerSince < seesReceiver || Time.Now - changed < RestAfterChoice
            || (chosen == me && chosenAt > Kicks.OwnerSince) || Vector3.Distance(me.Position, carrier.Position) is var mine && mine < far) return null;
        return NearestToBall(me.ParentTeam!) is { } next && Vector3.Distance(next.Position, carrier.Position) < mine * nearer
            && BallsWay.After(next) < BallsWay.After(me) ? next : null;
    }

    /// <summary>
    /// The user leads this player right now, by stick, key, button or finger, and he can still get into the ball's way. Another player in his place
    /// would break off what the user is doing, and run off with the keys that were held for this one.
    /// </summary>
    public bool IsLed(SoccerPlayer me)
    {
        const float stillHelps = 2; // seconds to the ball's way
        return IsBusy && !BallsWay.IsFelled(me) && BallsWay.After(me) < stillHelps;
    }

    private bool IsBusy => Steering.IsPushed || Chase.IsOn || Gestures.TouchingScreen || Hands.Buttons.AnyKeyIsDown;

    private bool HasJustChanged => Time.Now - changed < (chosen == Player || Chase.IsOn ? RestAfterChoice : RestAfterSwitch);

    /// <summary>With a switch at every pass of the opponents, the user would no longer know whom he steers.</summary>
    private bool HasJustFollowed => !Chase.IsOn && chosen != Player && Time.Now - changed < (Steering.IsPushed ? RestWhileTheyPass : RestAfterChoice);

    private bool WinsIt(SoccerPlayer man) => Ball is { HasOwner: false } && BallsWay.After(man) < BallsWay.UntilTheirs;

    /// <summary>A press on switch has just kept the user's player. Nobody would understand a switch to somebody farther away now.</summary>
    private bool WouldBeFarther(SoccerPlayer me, SoccerPlayer next) => Time.Now - shown < RestAfterChoice
        && Vector3.Distance(next.Position, Ball!.Position) > Vector3.Distance(me.Position, Ball.Position);

    private bool IsLate(SoccerPlayer me, SoccerPlayer next, bool isSeen)
    {
        if (isSeen && (Eyes?.Sees(next.Position) == false || (IsInDuel(me) && !LeavesHimBehind(me, next)))) return false;
        // A team-mate's pass is for this player, wherever the others stand. Only somebody who can save it from the opponents may take over.
        if (IsOurPass) return BallsWay.After(me) > BallsWay.UntilTheirs && BallsWay.After(next) < BallsWay.UntilTheirs;
        // Nobody who is playing understands why he should steer somebody behind the play now.
        if (isSeen && (IsBusy || chosen == me) && RunsAfter(next, me.ParentTeam!)) return false;
        // If neither gets to the ball, for example at a shot, the other one is of no more use.
        if (isSeen && BallsWay.After(next) >= BallsWay.Never) return false;
        float sooner = !isSeen ? Sooner : Chase.IsOn || chosen == me ? SoonerThanChosen : UserFollows(me) ? SoonerThanSteered : Sooner;
        return Needs(next) + sooner < Needs(me);
    }

    private bool IsOurPass =>
        Ball is { HasOwner: false, IsPassed: true, WasReflected: false, PreviousOwner: { } last } && last.ParentTeam == Player!.ParentTeam;

    /// <summary>The player is near enough to win the ball himself, and hasn't been brought down.</summary>
    private bool IsInDuel(SoccerPlayer me)
    {
        const float near = 8; // units
        return !BallsWay.IsFelled(me) && Vector3.Distance(me.Position, Ball!.Position) < near;
    }

    /// <summary>The ball has bounced away from this player to the other one, who gets it before any opponent.</summary>
    private bool LeavesHimBehind(SoccerPlayer me, SoccerPlayer next)
    {
        const float muchSooner = 1; // seconds
        float after = BallsWay.After(next);
        return Ball is { HasOwner: false, WasReflected: true } && after + muchSooner < BallsWay.After(me) && after < BallsWay.UntilTheirs;
    }

    /// <summary>Switches away from a goalkeeper who has played the ball: a stick that is still pushed must not lead him out of his goal.</summary>
    private bool SendsKeeperHome()
    {
        if (Player is not { Type: FieldObjectType.Goalkeeper, HasBall: false, IsLocked: false } keeper) return false;
        SwitchTo(First(keeper.ParentTeam!));
        return true;
    }

    /// <summary>The user keeps the shooter until somebody touches the ball: he watches that, and a rebound is mostly for the shooter.</summary>
    private bool WatchesHisShot =>
        Ball is { HasOwner: false, WasReflected: false, IsPassed: false } && Ball.PreviousOwner == Player
        && Ball.Speed > AbstractController.SprintPace;

    /// <summary>The opponents have only just kicked the ball. The user has to see that before the ring moves.</summary>
    private bool HasJustLeft
    {
        get
        {
            const float seesKick = 0.2f; // seconds
            return LooseBall.IsTheirKick && Ball is { WasReflected: false, SinceKick: < seesKick };
        }
    }

    /// <summary>
    /// The user cares for this player: he has chosen him, has just got him, steers him to the ball, or watches him near it. Between two players
    /// beside a carrier, the ring must not jump to and fro.
    /// </summary>
    private bool UserFollows(SoccerPlayer me)
    {
        const float beside = 16; // units
        Vector3 ball = Ball!.HasOwner ? Ball.Position : LooseBall.WhereItGoes;
        return chosen == me || Time.Now - changed < RestAfterChoice || Vector3.Distance(me.Position, ball) < beside
            || (Steering.IsPushed && !Steering.LeadsAwayFrom(ball));
    }
}
