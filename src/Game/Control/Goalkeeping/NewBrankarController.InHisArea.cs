using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>What comes into his area: he runs to it, awaits it in his goal, or throws himself at the carrier's feet.</summary>
public sealed partial class NewBrankarController
{
    private const float RunOutReach = 11, HasGonePast = 4, RunAtBall = 5, StoopsFor = 1.2f, AtHands = 2.8f, Stands = 4;

    public void AddTarget()
    {
        if (Player.IsDummy || hasFocus || hasFocusPoint || !PlayRuns || IsPenaltyMode || Player.HasBall || MateHasBall) return;
        hasFocus = true;
        Errand.HadTarget = false;
    }

    public void RemoveTarget()
    {
        if (!hasFocus || IsLevelPenalty) return;
        hasFocus = false;
        if (Player.HasBall)
        {
            StopCharacter(true);
            Errand.HadTarget = true;
            return; // he looks for somebody to play it to, wherever he got it
        }
        if (Player.IsPlayerControlled || CheckBasePosition()) return;
        Errand.HadTarget = true;
    }

    protected override void FaceDanger()
    {
        if (Ball == null) return;
        Haste = 1;
        if (Ball.Owner is not { } carrier)
        {
            defenseTarget = Ball;
            runsBack &= Ball is { WasReflected: false, HriskoHit: false };
            (Vector3, float)? overHim = runsBack ? comingOut.UnderTheBar(Ball) : comingOut.OverTheirHeads(Ball);
            if (runsBack && overHim == null) LeapsAfterIt(Ball);
            else if (overHim is var (high, after))
            {
                isFocused = false;
                if (GetAnimationByHash(jumpCatch) is { } jump && after < jump.EventTime) TakeFromTheAir(jump, high, after);
                else RunTo(high);
            }
            else if (comingOut.For(Ball))
            {
                isFocused = false;
                RunTo(WhereHeMeets(Ball));
            }
            else StandAt(guard.PlaceAgainst(WhereItComesDown, comesDown: true));
            return;
        }
        defenseTarget = carrier;
        if (comingOut.At(carrier)) Intervene(carrier);
        else StandAt(guard.PlaceAgainst(Ball.Position));
    }

    /// <summary>He has run back, and it is there before him.</summary>
    private void LeapsAfterIt(Ball ball)
    {
        runsBack = false;
        if (stadium?.Branka((int)Side).PredictTrajectory(ball.Position, ball.Movement.Body.Velocity) is { IsGoal: true } shot)
            SetFocusPoint(shot.HitPos, shot.Time, shot.IsGoal, shot.CezBranu);
    }

    private void StandAt(Vector3 place)
    {
        isFocused = guard.IsNear(place);
        guard.GoTo(place);
    }

    private Vector3 WhereItComesDown => Ball!.Movement.InAir ? Ball.Target : Ball.Position;

    /// <summary>
    /// A ball that rolls past him he does not follow: he cuts it off, at the latest on his line. One that lies there he has to reach, too.
    /// </summary>
    private Vector3 WhereHeMeets(Ball ball)
    {
        Vector3 point = ball.Movement.WhereToMeet(Position, RunningPace);
        float last = MathF.Max(CatchersLine, MathF.Abs(ball.Position.X) - StoopsFor);
        return point with { X = Math.Clamp(point.X, -last, last) };
    }

    private void RunTo(Vector3 point)
    {
        Vector3 way = point - Position;
        bool sprint = way.LengthSquared() > RunAtBall * RunAtBall && Vector3.Dot(Transform.Forward, way.Normalized()) > 0.6f;
        MovePlayerTo(point, sprint, false);
    }

    /// <summary>
    /// Throws himself at the carrier's feet, unless his place between the posts is worth more. But nobody looks on while somebody stands before
    /// his hands with the ball.
    /// </summary>
    private void Intervene(BallOwner carrier)
    {
        isFocused = false;
        Errand.End();
        bool behindHome = Side == FieldSide.Left ? Position.X < basePosition.X : Position.X > basePosition.X;
        Vector3 ahead = Transform.Forward.Flat().Normalized();
        float toHomeLine = MathF.Abs(ahead.X) < 0.01f ? -1 : (basePosition.X - Position.X) / ahead.X;
        bool isAtHisHands = Game is { IsMatch: true } && carrier.Controller.RealAvgSpeed < Stands
            && (Ball!.Position - Position).Flat().Length() < AtHands;
        if (!isAtHisHands && (behindHome || toHomeLine is > 0 and < RunOutReach))
        {
            turnBeforeZakrok = Vector3.Dot(ahead, (carrier.Position - Position).Flat()) < 0;
            return;
        }
        if (!IsInVybehFull) DoVybeh(1);
    }

    // ---------------------------------------------------------------- run-out

    /// <summary>Seconds until his hands close.</summary>
    internal float RunOutTakes => GetAnimationByHash(runOutCatch)?.EventTime ?? 0;

    private void DoVybeh(int num)
    {
        if (!PlayRuns) return;
        beaten = false;
        Animator!.SetInteger(RunOutNum, num);
        Animator.SetTrigger(RunOut);
    }

    /// <summary>His hands are at the carrier's feet, unless the carrier was quicker.</summary>
    private void Zakrok()
    {
        if (Player.HasBall || Ball == null) return;
        StopCharacter(true);
        isDown = true;
        if (!beaten) Grab();
    }

    /// <summary>Nobody runs through a goalkeeper who lies in front of him.</summary>
    private void GuardWhileDown()
    {
        if (!isDown || !IsInVybehFull || beaten || Player.HasBall || Ball == null) return;
        if (Ball.HasOwner) Grab();
        // It has gone past: up again, as fast as he can.
        if (Game is { IsMatch: true } && !Player.HasBall && Vector3.Distance(Ball.Position, Position) > HasGonePast) Hurry(FastestDive);
    }

    private void Grab()
    {
        if (!PlayRuns || !smother.HandsAreThere) return;
        if (Ball!.Owner is { } carrier)
        {
            if (carrier.ParentTeam == Player.ParentTeam || !carrier.CanBeTackled || IsBeaten) return; // who has robbed him has time to shoot
            carrier.GiveBall(null);
            carrier.Controller.Stagger(false, (carrier.Position - Position).Flat());
        }
        Player.GiveBall(Ball, toHands: Ball.MayBeHeldBy(Player));
    }
}
