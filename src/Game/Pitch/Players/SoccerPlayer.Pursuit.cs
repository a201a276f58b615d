namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Whom or what he runs at by himself, and when he puts his foot in.</summary>
public partial class SoccerPlayer
{
    public const float FocusTimeout = 0.2f;
    private const float ChasePace = 16, FarthestAhead = 0.6f, AtHisFoot = 3.4f, LongestLeg = 5;
    /// <summary>Who taps beside the carrier wants the ball as much as who holds: he stays at him for so many seconds.</summary>
    private const float Beside = 7, StaysAtHim = 0.7f;

    /// <summary>Seconds for which he has been after him.</summary>
    private float focusTimer;

    /// <summary>How far and for how long a tackle carries him before the contact.</summary>
    public float TackleAnimDistance { get; private set; } = 1;
    public float TackleAnimTime { get; private set; }
    public float SlideAnimDistance { get; private set; } = 1;
    public float SlideAnimTime { get; private set; }

    internal SoccerPlayer? TackleTarget { get; set; }

    /// <summary>The player or the ball that he runs at by himself.</summary>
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

    /// <summary>Shows or hides the marks of his target.</summary>
    public void ToggleFocusTarget(bool t)
    {
        if (FocusTarget == null) return;
        Game?.TackleLine?.Show(t);
        if (FocusTarget is Ball ball) ball.IsFocused(t);
        else if (FocusTarget is BallOwner man && !(man.Type == FieldObjectType.Goalkeeper && man.BallInHands))
            man.Controller.Indicators?.SetIsTacklee(t);
    }

    /// <summary>Goalkeepers keep an eye on theirs.</summary>
    public override void ClearFocus()
    {
        if (Type != FieldObjectType.Goalkeeper) EndFocus();
    }

    private void EndFocus()
    {
        ToggleFocusTarget(false);
        FocusTarget = null;
    }

    /// <summary>The first one counts until the tackle is over.</summary>
    public void SetTackleTarget(SoccerPlayer? t) => TackleTarget ??= t;

    // ---------------------------------------------------------------- the way there

    /// <summary>Where hands cannot steer him he runs to where he meets the carrier, and waits for the right moment.</summary>
    public bool FindsHisWay { get; set; }

    /// <returns>Whether he is free to do something else in this frame.</returns>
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
            bool isShutOut = man != null && IsPlayerControlled && IsShutOut(man);
            Vector3 target = man == null ? WhereItWillBe((Ball)FocusTarget!) : isShutOut ? RoundHim(man) : FindsHisWay ? WhereToMeet(man)
                : man.PlaceIn(TackleAnimTime);
            if (MovePlayerTo(target, allowSprint) && man != null && MayTackleAgain
                && (FindsHisWay ? IsWorthATackle(man) : IsInReach(target)))
            {
                Tackle(man, isTimed: FindsHisWay);
                return false;
            }
            if (IsPlayerControlled && man != null) KeepTrying(man, isTimed: FindsHisWay);
            if (FocusTarget == null) return false; // that was a tackle
        }
        bool beside = IsPlayerControlled && man != null && Tackling.DistanceOverGround(man) < Beside;
        if (focusTimer < (beside ? StaysAtHim : FocusTimeout)) return true;
        // From here on he runs by himself. A direction is given reversed, as from a stick.
        MovePlayerTowards(-(FocusTarget!.Position - Position).Normalized(), allowSprint);
        EndFocus();
        return false;
    }

    /// <summary>Whoever runs to where the carrier is stays behind him: here their ways meet.</summary>
    internal Vector3 WhereToMeet(SoccerPlayer man) =>
        BesideHim(man, Math.Clamp(Vector3.Distance(Position, man.Position) / ChasePace, TackleAnimTime, FarthestAhead));

    /// <summary>Behind somebody who runs with the ball his body is before every foot: whoever catches up with him comes to his side.</summary>
    /// <param name="after">Seconds.</param>
    internal Vector3 BesideHim(SoccerPlayer man, float after)
    {
        const float shoulder = 2.6f, runs = 4, past = 0.6f;
        Vector3 way = Position - man.Position;
        if (Vector3.Dot(way, man.Object.Forward) > 0 || man.Controller.RealAvgSpeed < runs) return man.PlaceIn(after);
        return man.PlaceIn(MathF.Max(after, past)) + man.Object.Right * MathF.CopySign(shoulder, Vector3.Dot(way, man.Object.Right));
    }

    /// <summary>The carrier has turned his back to him, and the ball is on its other side.</summary>
    private bool IsShutOut(SoccerPlayer man)
    {
        const float near = 5, behind = 0.3f; // units, cosine
        if (man.Ball is not { } ball) return false;
        Vector3 way = (man.Position - Position).Flat(), hides = (ball.Position - man.Position).Flat();
        return way.Length() < near && Vector3.Dot(way.Normalized(), hides.Normalized()) > behind;
    }

    /// <summary>To the ball, past the shoulder that is nearer.</summary>
    private Vector3 RoundHim(SoccerPlayer man)
    {
        const float shoulder = 2;
        Vector3 hides = (man.Ball!.Position - man.Position).Flat().Normalized(), aside = new(-hides.Z, 0, hides.X);
        return man.Ball.Position + man.WayIn(TackleAnimTime) + aside * MathF.CopySign(shoulder, Vector3.Dot(Position - man.Position, aside));
    }

    /// <summary>He runs at his heels: no foot gets past him to the ball.</summary>
    private bool IsBehind(SoccerPlayer man)
    {
        const float atHisHeels = 0.6f, runs = 4;
        return man.Controller.RealAvgSpeed > runs && Vector3.Dot((man.Position - Position).Flat().Normalized(), man.Object.Forward) > atHisHeels;
    }

    /// <summary>A rolling ball is met, not followed.</summary>
    private Vector3 WhereItWillBe(Ball ball) => ball.IsMoving ? ball.Movement.WhereToMeet(Position, ChasePace) : ball.Position;

    // ---------------------------------------------------------------- the tackle

    /// <summary>
    /// Whether a tackle would get the ball now: not from behind, not off a man who cannot be tackled yet, nor where the foot comes too late,
    /// unless the ball is at his foot already. He turns to it as he lunges.
    /// </summary>
    internal bool IsWorthATackle(SoccerPlayer man)
    {
        if (!MayTackleAgain) return false;
        if (man.Ball is not { } ball) return true;
        if (IsBehind(man)) return false;
        Vector3 soon = Soon(man, ball);
        bool reaches = Tackling.DistanceOverGround(ball) < AtHisFoot || (soon - Position).Flat().Length() < TackleAnimDistance + Core.TackleDist / 2;
        if (!man.CanBeTackled || !reaches) return false;
        Controller.LookAt(soon);
        return true;
    }

    /// <summary>His leg is back from the last one, and he from whoever has beaten him.</summary>
    private bool MayTackleAgain => Controller is { CanTackle: true, IsBeaten: false };

    private bool IsInReach(Vector3 target)
    {
        float distance = Vector3.Distance(Position, target), speed = Controller.RealAvgSpeed;
        if (distance <= 0 || TackleAnimTime <= 0) return false;
        return speed > 0 ? distance / speed < TackleAnimTime : distance < TackleAnimDistance;
    }

    /// <summary>
    /// The user has steered his man there or chosen the moment: he sees where the ball is. Who runs after a carrier by himself guesses, as
    /// everybody does.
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

    private double triedAt = double.NegativeInfinity, besideHim = double.NegativeInfinity, cameBeside;

    /// <summary>
    /// Held beside or behind the carrier, where no foot gets at the ball, the key still shows: a shoulder, or a leg put out. Who holds on
    /// beside him lunges for it in the end, though he may miss.
    /// </summary>
    private void KeepTrying(SoccerPlayer man, bool isTimed)
    {
        const float again = 0.6f, inEarnest = 1.2f; // seconds
        if (Time.Now - besideHim > again || Tackling.DistanceOverGround(man) > LongestLeg) cameBeside = Time.Now;
        besideHim = Time.Now;
        if (Time.Now - cameBeside > inEarnest && MayTackleAgain && man.CanBeTackled && !IsBehind(man))
        {
            cameBeside = Time.Now;
            Tackle(man, isTimed: true);
            return;
        }
        if (Time.Now - triedAt < again) return;
        triedAt = Time.Now;
        StretchALeg(man, isTimed);
    }

    /// <summary>
    /// The user has pressed beside the carrier, and sees a leg at once: a tackle if there is a ball to win, else a foot held out on the run.
    /// </summary>
    /// <returns>Whether he can do either.</returns>
    public bool StretchALeg(SoccerPlayer man, bool isTimed = true)
    {
        if (IsLocked || man.Ball is not { } ball || Tackling.DistanceOverGround(ball) > LongestLeg) return false;
        if (IsWorthATackle(man)) Tackle(man, isTimed);
        else if (!Controller.Barge(man)) Controller.KnocksBall(ball.Position - Position);
        return true;
    }

    /// <summary>Where the ball at his feet will be when the foot comes.</summary>
    private Vector3 Soon(SoccerPlayer man, Ball ball) => ball.Position + man.WayIn(TackleAnimTime);
}
