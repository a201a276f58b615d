namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Whom or what he chases on his own, and when he tackles.</summary>
public partial class SoccerPlayer
{
    /// <summary>Seconds that he chases his target after a tap.</summary>
    public const float FocusTimeout = 0.2f;
    private const float ChaseFromBeside = 0.7f; // the same for a tap beside the carrier, which means as much as holding the key
    private const float Beside = 7; // units
    private const float ChasePace = 16; // units a second
    private const float FarthestAhead = 0.6f; // seconds
    private const float AtHisFoot = 3.4f; // a ball this close can be won (units)
    private const float LongestLeg = 5; // a lunge reaches this far

    /// <summary>Seconds that he has been chasing his target.</summary>
    private float focusTimer;

    /// <summary>How far, and for how long, a tackle carries him before the contact.</summary>
    public float TackleAnimDistance { get; private set; } = 1;
    public float TackleAnimTime { get; private set; }
    public float SlideAnimDistance { get; private set; } = 1;
    public float SlideAnimTime { get; private set; }

    internal SoccerPlayer? TackleTarget { get; set; }

    /// <summary>The player or ball that he chases on his own.</summary>
    public FieldObject? FocusTarget { get; private set; }

    public void SetFocusTarget(FieldObject? f, bool indicators)
    {
        if (f == null) return;
        ToggleFocusTarget(false);
        FocusTarget = f;
        focusTimer = 0;
        if (!indicators) return;
        Game?.TackleLine?.Setup(Object, f.Object);
        ToggleFocusTarget(true);
    }

    /// <summary>Shows or hides the marks on his target.</summary>
    public void ToggleFocusTarget(bool t)
    {
        if (FocusTarget == null) return;
        Game?.TackleLine?.Show(t);
        if (FocusTarget is Ball ball) ball.IsFocused(t);
        else if (FocusTarget is BallOwner man && !(man.Type == FieldObjectType.Goalkeeper && man.BallInHands))
            man.Controller.Indicators?.SetIsTacklee(t);
    }

    /// <summary>Goalkeepers keep their target.</summary>
    public override void ClearFocus()
    {
        if (Type != FieldObjectType.Goalkeeper) EndFocus();
    }

    private void EndFocus()
    {
        ToggleFocusTarget(false);
        FocusTarget = null;
    }

    /// <summary>Keeps the first target until the tackle is over.</summary>
    public void SetTackleTarget(SoccerPlayer? t) => TackleTarget ??= t;

    // ---------------------------------------------------------------- the way there

    /// <summary>For controls that can't steer him: he runs to where he will meet the carrier, and picks the moment to tackle.</summary>
    public bool FindsHisWay { get; set; }

    /// <summary>The user only holds the key, and he runs straight at this carrier. Everybody sees that coming.</summary>
    internal bool StormsAt(SoccerPlayer man) => !FindsHisWay && ReferenceEquals(FocusTarget, man);

    /// <returns>Whether he may do something else in this frame.</returns>
    private bool RunAtTarget(float dt, bool allowSprint)
    {
        var man = FocusTarget as SoccerPlayer;
        if (man != null ? !man.HasBall : FocusTarget is Ball { HasOwner: true })
        {
            EndFocus();
            return false;
        }
        focusTimer += dt;
        if (!IsLocked)
        {
            Vector3 target = man == null ? WhereHeTakes((Ball)FocusTarget!) : !IsPlayerControlled ? man.PlaceIn(TackleAnimTime)
                : IsShutOut(man) ? RoundHim(man) : WhereToCutOff(man);
            bool runs = MovePlayerTo(target, allowSprint);
            if (man != null && (IsPlayerControlled ? IsWorthATackle(man, isTimed: FindsHisWay) : runs && MayTackleAgain && IsInReach(target)))
            {
                Tackle(man, isTimed: FindsHisWay);
                return false;
            }
            if (IsPlayerControlled && man != null) KeepTrying(man, isTimed: FindsHisWay);
            if (FocusTarget == null) return false; // he has just tackled
        }
        bool beside = IsPlayerControlled && man != null && Tackling.DistanceOverGround(man) < Beside;
        if (focusTimer < (beside ? ChaseFromBeside : FocusTimeout)) return true;
        // From now on he keeps running. Directions are given reversed, as from a stick.
        MovePlayerTowards(-(FocusTarget!.Position - Position).Normalized(), allowSprint);
        EndFocus();
        return false;
    }

    /// <summary>Where he can intercept the carrier. Running to where the carrier is now would leave him behind.</summary>
    internal Vector3 WhereToMeet(SoccerPlayer man) =>
        BesideHim(man, Math.Clamp(Vector3.Distance(Position, man.Position) / ChasePace, TackleAnimTime, FarthestAhead));

    /// <summary>In a match he gets between the carrier and his own goal first, to the nearest place there that he reaches in time.</summary>
    private Vector3 WhereToCutOff(SoccerPlayer man)
    {
        const float goalSide = 1, near = 4, far = 10; // units
        const float step = 0.15f, farthestAhead = 1.3f; // seconds
        float away = Vector3.Distance(Position, man.Position);
        if (away < near || Game is not { IsMatch: true } || ParentTeam?.Branka is not { } goal) return WhereToMeet(man);
        float room = goalSide * Mathx.InverseLerp(near, far, away);
        for (float after = TackleAnimTime; ; after += step)
        {
            Vector3 there = man.PlaceIn(after);
            there += (goal.BrankarSpot - there).Flat().Normalized() * room;
            if (after > farthestAhead || Vector3.Distance(Position, there) < after * ChasePace) return there;
        }
    }

    /// <summary>A place beside a running carrier: behind him, his body is in the way of every foot.</summary>
    /// <param name="after">Seconds from now.</param>
    internal Vector3 BesideHim(SoccerPlayer man, float after)
    {
        const float shoulder = 2.6f; // units beside him
        const float runs = 4; // a slower carrier can be reached from anywhere (units a second)
        const float past = 0.6f; // seconds to look ahead, at least
        Vector3 way = Position - man.Position;
        if (Vector3.Dot(way, man.Object.Forward) > 0 || man.Controller.RealAvgSpeed < runs) return man.PlaceIn(after);
        return man.PlaceIn(MathF.Max(after, past)) + man.Object.Right * MathF.CopySign(shoulder, Vector3.Dot(way, man.Object.Right));
    }

    /// <summary>The carrier has turned his back and shields the ball.</summary>
    private bool IsShutOut(SoccerPlayer man)
    {
        const float near = 5; // units
        const float behind = 0.3f; // cosine: from here on the ball is behind the carrier
        if (man.Ball is not { } ball) return false;
        Vector3 way = (man.Position - Position).Flat(), hides = (ball.Position - man.Position).Flat();
        return way.Length() < near && Vector3.Dot(way.Normalized(), hides.Normalized()) > behind;
    }

    /// <summary>The way to the ball, past the closer shoulder.</summary>
    private Vector3 RoundHim(SoccerPlayer man)
    {
        const float shoulder = 2;
        Vector3 hides = (man.Ball!.Position - man.Position).Flat().Normalized(), aside = new(-hides.Z, 0, hides.X);
        return man.Ball.Position + man.WayIn(TackleAnimTime) + aside * MathF.CopySign(shoulder, Vector3.Dot(Position - man.Position, aside));
    }

    /// <summary>He is right behind a running carrier, where no foot gets past to the ball.</summary>
    private bool IsBehind(SoccerPlayer man)
    {
        const float atHisHeels = 0.6f; // cosine
        const float runs = 4; // units a second
        return man.Controller.RealAvgSpeed > runs && Vector3.Dot((man.Position - Position).Flat().Normalized(), man.Object.Forward) > atHisHeels;
    }

    /// <summary>Where he can have a free ball first. He needs a moment to turn there, or he would run along beside it.</summary>
    internal Vector3 WhereHeTakes(Ball ball)
    {
        const float turnsRound = 0.2f; // seconds
        return ball.IsMoving ? ball.Movement.WhereToMeet(PlaceIn(turnsRound)) : ball.Position;
    }

    // ---------------------------------------------------------------- the tackle

    /// <summary>
    /// Whether a tackle would win the ball now. It wouldn't from behind, against a player who can't be tackled yet, or if the foot came too late,
    /// unless the ball is already at his foot. Also turns him towards the ball.
    /// </summary>
    internal bool IsWorthATackle(SoccerPlayer man, bool isTimed = true)
    {
        if (!MayTackleAgain) return false;
        if (man.Ball is not { } ball) return true;
        if (IsBehind(man)) return false;
        Vector3 soon = BallAtContact(man, ball);
        bool reaches = Tackling.DistanceOverGround(ball) < AtHisFoot || (soon - Position).Flat().Length() < TackleAnimDistance + Core.TackleDist / 2;
        if (!Tackling.MayTackle(man, isTimed) || !reaches) return false;
        Controller.LookAt(soon);
        return true;
    }

    /// <summary>He has recovered from his last tackle and from being beaten.</summary>
    private bool MayTackleAgain => Controller is { CanTackle: true, IsBeaten: false };

    private bool IsInReach(Vector3 target)
    {
        float distance = Vector3.Distance(Position, target), speed = Controller.RealAvgSpeed;
        if (distance <= 0 || TackleAnimTime <= 0) return false;
        return speed > 0 ? distance / speed < TackleAnimTime : distance < TackleAnimDistance;
    }

    /// <summary>
    /// The user steered him there or chose the moment, so he sees where the ball is and reaches farther. A player who chases on his own guesses, like
    /// everybody else.
    /// </summary>
    internal bool TimesHisTackle { get; private set; }

    private void Tackle(SoccerPlayer man, bool isTimed)
    {
        EndFocus();
        TimesHisTackle = isTimed;
        if (man.Type == FieldObjectType.Goalkeeper && man.BallInHands) return;
        SetTackleTarget(man);
        TacklePlayer(false);
    }

    public void TackleInPassing(SoccerPlayer man)
    {
        if (!IsLocked && !TackleIfItIsWorthIt(man)) KeepTrying(man, isTimed: true);
    }

    public bool TackleIfItIsWorthIt(SoccerPlayer man)
    {
        if (IsLocked || !IsWorthATackle(man)) return false;
        Tackle(man, isTimed: true);
        return true;
    }

    private double wantedBall = double.NegativeInfinity;
    /// <summary>Called every frame while the user holds to win the ball.</summary>
    internal void WantBall() => wantedBall = Time.Now;
    /// <summary>The user holds to win the ball, so his player's foot is ready for a ball that an opponent kicks past him.</summary>
    internal bool HasFootReady => IsPlayerControlled && Time.Now - wantedBall < 0.1f && Controller.CanUpdateMovement; // seconds

    private double triedAt = double.NegativeInfinity, besideHim = double.NegativeInfinity, cameBeside;

    /// <summary>
    /// The key is held beside or behind the carrier, where no tackle can win the ball. The user must still see an answer: a leg put out, and a barge.
    /// After a while the player lunges for the ball anyway, though he may miss.
    /// </summary>
    private void KeepTrying(SoccerPlayer man, bool isTimed)
    {
        const float again = 0.6f; // seconds after which he starts anew
        const float inEarnest = 0.1f; // seconds beside the carrier after which he lunges
        if (Time.Now - besideHim > again || Tackling.DistanceOverGround(man) > LongestLeg) cameBeside = Time.Now;
        besideHim = Time.Now;
        if (Time.Now - cameBeside > inEarnest && MayTackleAgain && !IsBehind(man))
        {
            cameBeside = Time.Now;
            Tackle(man, isTimed);
            return;
        }
        if (Time.Now - triedAt > again && Nudge(man)) triedAt = Time.Now;
    }

    /// <summary>
    /// Answers a press beside the carrier at once: with a tackle if it can win the ball, otherwise with a barge or a foot held out on the run.
    /// </summary>
    /// <returns>Whether the ball is close enough for that.</returns>
    public bool StretchALeg(SoccerPlayer man, bool isTimed = true)
    {
        if (!CanTouchBallOf(man) || !IsWorthATackle(man, isTimed)) return Nudge(man);
        Tackle(man, isTimed);
        return true;
    }

    /// <returns>Whether the ball is close enough for that.</returns>
    private bool Nudge(SoccerPlayer man)
    {
        if (!CanTouchBallOf(man)) return false;
        Controller.Barge(man);
        Controller.KnocksBall(man.Ball!.Position - Position);
        return true;
    }

    private bool CanTouchBallOf(SoccerPlayer man) => !IsLocked && man.Ball is { } ball && Tackling.DistanceOverGround(ball) <= LongestLeg;

    /// <summary>Where the ball at the carrier's feet will be when the foot gets there.</summary>
    private Vector3 BallAtContact(SoccerPlayer man, Ball ball) => ball.Position + man.WayIn(TackleAnimTime);
}
