using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>His step in every frame of play: runs at whoever or whatever he is after, and shoots first time.</summary>
public partial class SoccerPlayer
{
    /// <summary>Whoever has just received the ball cannot be tackled for this long.</summary>
    public const float TackleTimeout = 0.3f;
    public const float FocusTimeout = 0.2f;
    private const float FirstTimeShotPower = 0.8f;
    private const float ChasePace = 16, FarthestAhead = 0.6f, AtHisFoot = 3.4f, LongestLeg = 5;
    /// <summary>Who taps beside the carrier wants the ball as much as who holds: he stays at him for so many seconds.</summary>
    private const float Beside = 7, StaysAtHim = 0.7f;

    /// <summary>Seconds since he got the ball: for the first ones nobody may take it off him.</summary>
    private float cannotTackleTime;
    private float focusTimer;
    private Vector3 lastPosWithBall;
    /// <summary>A pass has reached him that has not touched the grass.</summary>
    private bool canDoOneTimeShot;

    /// <summary>How far and for how long a tackle carries him before the contact.</summary>
    public float TackleAnimDistance { get; private set; } = 1;
    public float TackleAnimTime { get; private set; }
    public float SlideAnimDistance { get; private set; } = 1;
    public float SlideAnimTime { get; private set; }

    public virtual void Tick(float dt)
    {
        ITeamGame? game = ParentTeam?.Game;
        if (game is { IsPlaying: false }) return;
        if (cannotTackleTime < TackleTimeout) cannotTackleTime += dt;
        if (IsPasee && Pitch.Ball.Instance is { IsMoving: false } ball && ball.CanCatch(this)) IsPasee = false;
        if (FocusTarget != null && !RunAtTarget(dt, game?.GameSettings.AllowSprint ?? false)) return;
        if (IsPlayerControlled) CountDistance(game);
        else if (canDoOneTimeShot && HasBall && Controller.CanShoot) ShootFirstTime(game?.GameSettings.AllowShooting ?? true);
    }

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
            Vector3 target = man == null ? WhereItWillBe((Ball)FocusTarget!) : FindsHisWay ? WhereToMeet(man) : man.PlaceIn(TackleAnimTime);
            if (MovePlayerTo(target, allowSprint) && man != null && !Controller.IsBeaten
                && (FindsHisWay ? IsWorthATackle(man) : IsInReach(target)))
            {
                Tackle(man, isTimed: FindsHisWay);
                return false;
            }
            if (IsPlayerControlled && man != null) KeepTrying(man);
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

    /// <summary>He runs at his heels: no foot gets past him to the ball.</summary>
    private bool IsBehind(SoccerPlayer man)
    {
        const float atHisHeels = 0.6f, runs = 4;
        return man.Controller.RealAvgSpeed > runs && Vector3.Dot((man.Position - Position).Flat().Normalized(), man.Object.Forward) > atHisHeels;
    }

    /// <summary>A rolling ball is met, not followed.</summary>
    private Vector3 WhereItWillBe(Ball ball) => ball.IsMoving ? ball.Movement.WhereToMeet(Position, ChasePace) : ball.Position;

    /// <summary>
    /// Whether a tackle would get the ball now: not from behind, not off a man who cannot be tackled yet, nor where the foot comes too late,
    /// unless the ball is at his foot already. He turns to it as he lunges.
    /// </summary>
    internal bool IsWorthATackle(SoccerPlayer man)
    {
        if (Controller.IsBeaten) return false;
        if (man.Ball is not { } ball) return true;
        if (IsBehind(man)) return false;
        Vector3 soon = Soon(man, ball);
        bool reaches = Tackling.DistanceOverGround(ball) < AtHisFoot || (soon - Position).Flat().Length() < TackleAnimDistance + Core.TackleDist / 2;
        if (!man.CanBeTackled || !reaches) return false;
        Controller.LookAt(soon);
        return true;
    }

    /// <summary>How far he comes in so many seconds if he runs on, and where he is then.</summary>
    internal Vector3 WayIn(float seconds) => Object.Forward * (Controller.RealAvgSpeed * seconds);
    internal Vector3 PlaceIn(float seconds) => Position + WayIn(seconds);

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
        if (IsLocked) return;
        if (IsWorthATackle(man)) Tackle(man, isTimed: true); else KeepTrying(man);
    }

    private double triedAt = double.NegativeInfinity;

    /// <summary>Held beside or behind the carrier, where no foot gets at the ball, the key still shows: a shoulder, or a leg put out.</summary>
    private void KeepTrying(SoccerPlayer man)
    {
        const float again = 0.6f;
        if (Time.Now - triedAt < again) return;
        triedAt = Time.Now;
        StretchALeg(man);
    }

    /// <summary>
    /// The user has pressed beside the carrier, and sees a leg at once: a tackle if there is a ball to win, else a foot held out on the run.
    /// </summary>
    public void StretchALeg(SoccerPlayer man)
    {
        if (IsLocked || man.Ball is not { } ball || Tackling.DistanceOverGround(ball) > LongestLeg) return;
        if (IsWorthATackle(man)) Tackle(man, isTimed: true);
        else if (!Controller.Barge(man)) Controller.KnocksBall(ball.Position - Position);
    }

    /// <summary>Where the ball at his feet will be when the foot comes.</summary>
    private Vector3 Soon(SoccerPlayer man, Ball ball) => ball.Position + man.WayIn(TackleAnimTime);

    private void EndFocus()
    {
        ToggleFocusTarget(false);
        FocusTarget = null;
    }

    private void ShootFirstTime(bool allowed)
    {
        canDoOneTimeShot = false;
        if (!allowed || !LikesToShootFirstTime || Stadium.Instance is not { } stadium) return;
        FieldSide side = ParentTeam!.FieldSide;
        Vector3 goal = stadium.Branka((int)side.Other()).BrankarSpot with { Y = Controller.DefaultY };
        if (RegionByPos is not { IsValid: true } here || !IsInGoalRange(here, side) || Vector3.Dot(goal - Position, Object.Forward) <= 0) return;
        ShootFirstTime(goal);
    }

    /// <summary>Else he takes the ball down.</summary>
    protected virtual bool LikesToShootFirstTime => true;

    protected virtual void ShootFirstTime(Vector3 goal)
    {
        SetShotPower(FirstTimeShotPower);
        ShootBall(goal);
    }

    private void CountDistance(ITeamGame? game)
    {
        if (!HasBall) return;
        Vector3 at = Position;
        game?.RanWithBall(Vector3.Distance(at, lastPosWithBall));
        lastPosWithBall = at;
    }
}
