using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>A ball that nobody has: who gets it first, and how the user's man gets it though he is steered only roughly at it.</summary>
internal sealed class LooseBall(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds that a turn takes.</summary>
    public const float TurnsRound = 0.2f;
    /// <summary>No thumb is exact: who would run past the ball at so little is meant to take it.</summary>
    private const float MeantFor = 4.5f, FromAfar = 20;
    /// <summary>Cosine: and no push is bent farther than that.</summary>
    private const float MostBend = 0.75f;
    /// <summary>Seconds: who has it so soon, and before any opponent, takes it first, and then goes where the stick leads.</summary>
    private const float AsGoodAsHis = 0.9f;
    /// <summary>Whoever has just lost a duel needs at least so many seconds to the ball.</summary>
    public const float FindsHisFeet = 1;
    /// <summary>The user's man takes a ball that a team-mate could have at most so many seconds sooner.</summary>
    private const float AlmostFirst = 0.15f;

    /// <summary>Still on the way on which it was sent.</summary>
    public bool Flies => Ball is { HasOwner: false, IsBallMovingToTarget: true };
    public Vector3 WhereItGoes => Flies ? Ball!.Target : Ball!.Position;

    /// <summary>
    /// So many seconds before a team-mate's ball arrives, pass and shoot are
    /// already meant for it; a loose one others may get first.
    /// </summary>
    private const float Early = 0.6f, EarlyForLooseBall = 0.55f, EarlyForOneLeftToHim = 1.2f;
    private const float AtHisFeet = 3.2f;

    /// <summary>
    /// A ball that nobody has will be his: one that was played to him, or else
    /// one that is near, a team-mate's pass or a loose one.
    /// </summary>
    public bool Arrives
    {
        get
        {
            if (!OpenPlay || Ball is not { HasOwner: false }) return false;
            if (HandingOver.To != null) return true; // he has passed, and is about to be the man who gets it
            if (!SteersOutfield) return false;
            if (CurrentController!.IsLockedOnBall) return true;
            Vector3 way = (Player!.Position - Ball.Position).Flat(), here = way.Normalized();
            if (way.Length() < AtHisFeet) return true; // slipped off his foot in a duel it runs before him, and still is his to play
            bool isPass = IsPassedToHim;
            float runs = CurrentController!.RealAvgSpeed * (isPass ? 1 : -Vector3.Dot(Player.Object.Forward, here));
            float early = isPass ? Early : IsLeftToHim ? EarlyForOneLeftToHim : EarlyForLooseBall;
            bool comesSoon = way.Length() < (Vector3.Dot(Ball.Movement.Body.Velocity, here) + runs) * early;
            return (comesSoon && (isPass || !IsForThem)) || IsHis;
        }
    }

    /// <summary>It lies there in a lesson, and nobody else is as near: whoever runs up to it and presses wants to play it, not to win it.</summary>
    private bool IsLeftToHim => Game is { IsMatch: false } && !Ball!.IsMovingAI && TimeToBall(Player!) < FirstOf(OtherTeam(Player!.ParentTeam)).After;

    /// <summary>A mate's ball comes to him, or a loose one that no opponent gets before him.</summary>
    public bool IsSurelyHis => IsForNextTouch && (IsPassedToHim ? !IsForThem : IsHis);

    /// <summary>Loose, and he is there before anybody else: whatever is pressed now is for what he does with it.</summary>
    private bool IsHis => IsMatchPlay && Ball is { HriskoHit: true } and not { IsPassed: true, WasReflected: false }
        && BallsWay.After(Player!) is var after && after < Soon && after + Clearly < BallsWay.UntilTheirs;
    /// <summary>Seconds: as soon as that, and by so many before any opponent.</summary>
    private const float Soon = 0.7f, Clearly = 0.3f;

    /// <summary>What comes towards him may still fly over his head, or to the opponent beside him.</summary>
    private bool IsForThem => IsMatchPlay && FirstOf(OtherTeam(Player!.ParentTeam)).After < TimeToBall(Player) - Contested;
    /// <summary>Seconds: where an opponent is only so little sooner, the user still hopes to play it.</summary>
    private const float Contested = 0.15f;

    /// <summary>Seconds: he runs unevenly, and a ball that seems to miss him for a moment comes all the same.</summary>
    private const float SeemsToMiss = 0.25f;
    private double arrived = double.NegativeInfinity;

    /// <summary>What was pressed for it is still meant.</summary>
    public bool StillArrives => Ball is { HasOwner: false } && (Time.Now - arrived < SeemsToMiss || Arrives);

    /// <summary>It was on its way to him until this moment, whoever has it now.</summary>
    public bool HasJustCome => Time.Now - arrived < SeemsToMiss;

    /// <summary>What is pressed now is meant for it; nobody is told so while it flies to an opponent.</summary>
    public bool IsForNextTouch => (Arrives || (StillArrives && !IsForThem)) && !TheyTakeIt;
    /// <summary>It comes from one of them, and one of them is at it before him.</summary>
    private bool TheyTakeIt => IsMatchPlay && Ball is { HasOwner: false, PreviousOwner: { } last } && last.ParentTeam != Player!.ParentTeam
        && BallsWay.UntilTheirs < BallsWay.After(Player);

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        if (Arrives) arrived = Time.Now;
    }

    public bool IsTheirKick => Ball is { HasOwner: false, PreviousOwner.ParentTeam: { } last } && last != Player?.ParentTeam;

    /// <summary>What his goalkeeper has only parried is anybody's.</summary>
    public bool IsPassedToHim =>
        Ball is { IsMoving: true, IsPassed: true, PreviousOwner: { } passer } && passer.ParentTeam == Player?.ParentTeam && passer != Player;

    /// <summary>For this ball, while nobody leads him: if he comes too late to where it lands, to where it bounces on to.</summary>
    public Vector3 WhereHeRuns(SoccerPlayer man) => Ball!.Movement.WhereToMeet(man.Position, Errand.RunningPace);

    /// <summary>How the stick would be pushed by somebody who sees exactly where he meets the ball.</summary>
    public Vector2 MeantPush(Vector2 axes)
    {
        if (!OpenPlay || !SteersOutfield || Ball is not { HasOwner: false }) return axes;
        Vector3 way = (Ball.Movement.WhereToMeet(Player!.Position) - Player.Position).Flat();
        float far = way.Length(), along = Vector3.Dot(way, StickView.OnPitch(World, new Vector3(axes, 0)));
        bool isMeant = far < FromAfar && along > far * MostBend && far * far - along * along < MeantFor * MeantFor;
        return isMeant ? StickView.Towards(World, way) * axes.Length() : axes;
    }

    /// <summary>
    /// Nobody has to steer to the ball at his feet, nor can he run past it; and while the stick rests he goes for any that he may get, as everybody
    /// would.
    /// </summary>
    public void TakeWhatIsHis()
    {
        if (Ball is not { HasOwner: false } || !InputEnabled || !OpenPlay) return;
        if (Player is not { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team,
            Controller: { IsLockedOnBall: false, CanUpdateMovement: true } } me) return;
        if (Ball.PreviousOwner?.ParentTeam != team && Steering.LeadsAwayFrom(WhereHeRuns(me))) return;
        float mine = TimeToBall(me);
        // Whoever has already pressed for what comes next wants it, however the stick aims that.
        (float far, float late) = Steering.IsPushed && !ShootPress.IsMeant ? (AsGoodAsHis, 0) : (WorthTheWay, MayBeLate);
        if (mine < far && mine < FirstOf(OtherTeam(team)).After + late && mine < FirstOf(team).After + AlmostFirst)
            me.RunToBall(WhereItGoes, AllowSprint);
    }

    /// <summary>Seconds: so far he runs by himself for a ball, and so much sooner an opponent may be there.</summary>
    private const float WorthTheWay = 2, MayBeLate = 0.4f;

    /// <summary>Who of a team gets there first, and after how many seconds. Nobody runs after his own kick.</summary>
    public (SoccerPlayer? Man, float After) FirstOf(Team? team)
    {
        SoccerPlayer? kicker = Ball!.Speed > AbstractController.SprintPace ? Ball.PreviousOwner as SoccerPlayer : null;
        (SoccerPlayer? first, float least) = (null, float.MaxValue);
        foreach (SoccerPlayer? man in team?.Players ?? [])
            if (man is { Type: FieldObjectType.FieldPlayer } && man != kicker && TimeToBall(man) is var time && time < least)
                (first, least) = (man, time);
        return (first, least);
    }

    public float TimeToBall(SoccerPlayer man)
    {
        if (!man.Controller.ReachesForBall) return MathF.Max(FindsHisFeet, Ball!.Movement.Meet(man.Position).After);
        float asHeStands = Ball!.Movement.Meet(man.Position).After;
        if (asHeStands < TurnsRound) return asHeStands; // it comes to his feet before he could run past it
        return Ball.Movement.Meet(man.PlaceIn(TurnsRound)).After;
    }
}
