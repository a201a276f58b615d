using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>A ball that nobody has: who gets it first, and how the user's player gets it although he is steered only roughly towards it.</summary>
internal sealed class LooseBall(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds.
    public const float TurnsRound = 0.2f;
    public const float FindsHisFeet = 1; // the least that a player who has just lost a duel needs to the ball
    private const float AsGoodAsHis = 0.9f; // a steered player who has the ball this soon, before any opponent, takes it first
    private const float LeadForMate = 0.15f; // a team-mate may be this much sooner, and the ball is still for the user's player

    // A push that leads past the ball at less than this distance is meant for it.
    private const float MeantWithin = 4.5f; // units
    private const float MeantFrom = 20; // units to the ball: from farther away no push is corrected
    private const float LargestCorrection = 0.75f; // cosine

    /// <summary>The ball is still on the way on which it was sent.</summary>
    public bool Flies => Ball is { HasOwner: false, IsBallMovingToTarget: true };
    public Vector3 WhereItGoes => Flies ? Ball!.Target : Ball!.Position;

    // Seconds before the ball arrives from which pass and shoot are already meant for it.
    private const float EarlyForPass = 0.6f;
    private const float EarlyForLooseBall = 0.55f; // others may get it first
    private const float EarlyForOneLeftToHim = 1.2f;

    private const float AtHisFeet = 3.2f; // units

    /// <summary>The user's player will get the ball: it was played to him, or it is near and nobody else gets it.</summary>
    public bool Arrives
    {
        get
        {
            if (!OpenPlay || Ball is not { HasOwner: false }) return false;
            if (HandingOver.IsForOurBall) return true; // the user is about to get the player who receives the ball
            if (!SteersOutfield) return false;
            if (CurrentController!.IsLockedOnBall) return true;
            Vector3 way = (Player!.Position - Ball.Position).Flat(), here = way.Normalized();
            if (way.Length() < AtHisFeet) return true; // it slipped off his foot in a duel, and he can still play it
            bool isPass = IsPassedToHim;
            float runs = CurrentController!.RealAvgSpeed * (isPass ? 1 : -Vector3.Dot(Player.Object.Forward, here));
            float early = isPass ? EarlyForPass : IsLeftToHim ? EarlyForOneLeftToHim : EarlyForLooseBall;
            bool comesSoon = way.Length() < (Vector3.Dot(Ball.Movement.Body.Velocity, here) + runs) * early;
            return (comesSoon && (isPass || !IsForThem)) || IsHis;
        }
    }

    /// <summary>
    /// In a lesson: the ball lies there, and nobody else is as near. A press on the way to it is for playing it, not for winning it.
    /// </summary>
    public bool IsLeftToHim => Game is { IsMatch: false } && Ball is { HasOwner: false, IsMovingAI: false }
        && TimeToBall(Player!) < FirstOf(OtherTeam(Player!.ParentTeam)).After;

    /// <summary>The player gets a team-mate's pass, or a loose ball, before any opponent.</summary>
    public bool IsSurelyHis => IsForNextTouch && (IsPassedToHim ? !IsForThem : IsHis);

    /// <summary>The ball is loose, and the player is soon there, clearly before any opponent.</summary>
    private bool IsHis => IsMatchPlay && Ball is { HriskoHit: true } and not { IsPassed: true, WasReflected: false }
        && BallsWay.After(Player!) is var after && after < Soon && after + ClearlySooner < BallsWay.UntilTheirs;
    private const float Soon = 0.7f, ClearlySooner = 0.3f; // seconds

    /// <summary>An opponent gets the ball first. If the difference is small, the user still hopes to play it.</summary>
    private bool IsForThem => IsMatchPlay && FirstOf(OtherTeam(Player!.ParentTeam)).After < TimeToBall(Player) - Contested;
    private const float Contested = 0.15f; // seconds

    // The player runs unevenly, so a ball that comes to him may seem to miss him for a moment.
    private const float SeemsToMiss = 0.25f; // seconds
    private double lastArriving = double.NegativeInfinity;

    /// <summary>A press for this ball is still valid.</summary>
    public bool StillArrives => Ball is { HasOwner: false } && (Time.Now - lastArriving < SeemsToMiss || Arrives);

    /// <summary>The ball was on its way to the player until this moment, whoever has it now.</summary>
    public bool HasJustCome => Time.Now - lastArriving < SeemsToMiss;

    /// <summary>A press now is for the player's next touch. Not so while the ball flies to an opponent.</summary>
    public bool IsForNextTouch => (Arrives || (StillArrives && !IsForThem)) && !TheyTakeIt;
    /// <summary>The ball comes from an opponent, and another one gets it before the player does.</summary>
    public bool TheyTakeIt => IsMatchPlay && Ball is { HasOwner: false, PreviousOwner: { } last } && last.ParentTeam != Player!.ParentTeam
        && BallsWay.UntilTheirs < BallsWay.After(Player);

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (Arrives) lastArriving = Time.Now;
    }

    public bool IsTheirKick => Ball is { HasOwner: false, PreviousOwner.ParentTeam: { } last } && last != Player?.ParentTeam;

    /// <summary>A team-mate has passed the ball. A save by the own goalkeeper is no pass.</summary>
    public bool IsPassedToHim =>
        Ball is { IsMoving: true, IsPassed: true, PreviousOwner: { } passer } && passer.ParentTeam == Player?.ParentTeam && passer != Player;

    /// <summary>A team-mate's pass rolls, and the player gets it before everybody else, even if he has to run after it for a while.</summary>
    public bool IsRollingToHim => IsPassedToHim && Ball!.HriskoHit && FirstOf(Player!.ParentTeam) is var (first, after) && first == Player
        && after < FirstOf(OtherTeam(Player.ParentTeam)).After;

    /// <summary>Where the player runs for the ball while nobody steers him: to where it lands, or if he is too late for that, beyond.</summary>
    public Vector3 WhereHeRuns(SoccerPlayer man) => Ball!.Movement.WhereToMeet(man.Position, Errand.RunningPace);

    /// <summary>Corrects a push that leads roughly to the ball, so that the player meets it.</summary>
    public Vector2 MeantPush(Vector2 axes)
    {
        if (!OpenPlay || !SteersOutfield || Ball is not { HasOwner: false }) return axes;
        Vector3 way = (Ball.Movement.WhereToMeet(Player!.Position) - Player.Position).Flat();
        float far = way.Length(), along = Vector3.Dot(way, StickView.OnPitch(World, new Vector3(axes, 0)));
        bool isMeant = far < MeantFrom && along > far * LargestCorrection && far * far - along * along < MeantWithin * MeantWithin;
        return isMeant ? StickView.Towards(World, way) * axes.Length() : axes;
    }

    /// <summary>Sends the player to a ball that he can get. It may be far away while the stick rests, but is very near while it is pushed.</summary>
    public void TakeWhatIsHis()
    {
        if (Ball is not { HasOwner: false } || !InputEnabled || !OpenPlay) return;
        if (Player is not { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team,
            Controller: { IsLockedOnBall: false, CanUpdateMovement: true } } me) return;
        if (FirstTime.IsMeant && IsPassedToHim && !IsForThem)
        {
            me.RunToBall(WhereItGoes, AllowSprint); // what the user has ordered begins with the ball, wherever he led the player before
            return;
        }
        if (Ball.PreviousOwner?.ParentTeam != team && Steering.LeadsAwayFrom(WhereHeRuns(me))) return;
        float mine = TimeToBall(me);
        // After a press for the next touch, the stick only aims that.
        (float far, float late) = Steering.IsPushed && !ShootPress.IsMeant ? (AsGoodAsHis, 0) : (WorthTheWay, MayBeLate);
        if (mine < far && mine < FirstOf(OtherTeam(team)).After + late && mine < FirstOf(team).After + LeadForMate)
            me.RunToBall(WhereItGoes, AllowSprint);
    }

    // Limits for an unsteered player, in seconds.
    private const float WorthTheWay = 2; // to the ball
    private const float MayBeLate = 0.4f; // after an opponent

    /// <summary>The player of a team who gets to the ball first, and after how many seconds. Nobody runs after his own kick.</summary>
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
        if (asHeStands < TurnsRound) return asHeStands; // the ball reaches him before he could run past it
        return Ball.Movement.Meet(man.PlaceIn(TurnsRound)).After;
    }
}
