using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Balls in the penalty area: the goalkeeper runs to them, waits in his goal, or throws himself at the carrier's feet.</summary>
public sealed partial class NewBrankarController
{
    // Units.
    private const float RunOutReach = 11; // from the carrier's feet back to his place in goal
    private const float HasGonePast = 4;
    private const float SprintsFrom = 5;
    private const float StoopsFor = 1.2f;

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
            return; // from here he looks for somebody to pass to, wherever he got the ball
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
            if (runsBack && overHim == null) DiveAfter(Ball);
            else if (overHim is var (high, after))
            {
                isFocused = false;
                if (GetAnimationByHash(jumpCatch) is { } jump && after < TakesOffBefore(jump, high)) TakeFromTheAir(jump, high, after);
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

    /// <summary>Seconds before the catch. If it is too far away for his jump, he takes another step first and jumps faster.</summary>
    private float TakesOffBefore(ProceduralAnimation jump, Vector3 ball)
    {
        const float afterAStep = 0.75f; // share of the time
        return (ball - Position).Flat().Length() < jump.MaxDistance ? jump.EventTime : jump.EventTime * afterAStep;
    }

    /// <summary>He has run back for a ball over his head, but it gets there before him: he dives for it.</summary>
    private void DiveAfter(Ball ball)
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
    /// Where he meets a rolling ball: he cuts it off, at the latest on his line. If the ball lies farther back, he has to go there.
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
        bool sprint = way.LengthSquared() > SprintsFrom * SprintsFrom && Vector3.Dot(Transform.Forward, way.Normalized()) > 0.6f;
        MovePlayerTo(point, sprint, false);
    }

    /// <summary>
    /// Throws himself at the carrier's feet, unless that would take him too far from his place in goal. He always does if the carrier only
    /// stands there.
    /// </summary>
    private void Intervene(BallOwner carrier)
    {
        isFocused = false;
        Errand.End();
        bool behindHome = Side == FieldSide.Left ? Position.X < basePosition.X : Position.X > basePosition.X;
        Vector3 ahead = Transform.Forward.Flat().Normalized();
        float toHomeLine = MathF.Abs(ahead.X) < 0.01f ? -1 : (basePosition.X - Position.X) / ahead.X;
        if (!comingOut.StandsBeforeHim(carrier) && (behindHome || toHomeLine is > 0 and < RunOutReach))
        {
            turnBeforeZakrok = Vector3.Dot(ahead, (carrier.Position - Position).Flat()) < 0;
            return;
        }
        if (!IsInVybehFull) DoVybeh(1);
    }

    // ---------------------------------------------------------------- at the carrier's feet

    /// <summary>Seconds from the start of this dive until his hands close.</summary>
    internal float RunOutTakes => GetAnimationByHash(runOutCatch)?.EventTime ?? 0;

    private void DoVybeh(int num)
    {
        if (!PlayRuns) return;
        beaten = false;
        Animator!.SetInteger(RunOutNum, num);
        Animator.SetTrigger(RunOut);
    }

    /// <summary>His hands have reached the carrier's feet. He takes the ball, unless the carrier was quicker.</summary>
    private void Zakrok()
    {
        if (Player.HasBall || Ball == null) return;
        StopCharacter(true);
        isDown = true;
        if (!beaten) Grab();
    }

    /// <summary>While he lies there, nobody can run through him with the ball. Nobody takes it out of his hands either when he picks it up.</summary>
    private void GuardWhileDown()
    {
        const float quickly = 1.6f; // factor of the clip's pace
        if (actionState == pickUp && Ball is { HasOwner: true } && !Player.HasBall) Grab();
        if (!isDown || !IsInVybehFull || beaten || Player.HasBall || Ball == null) return;
        if (Ball.HasOwner) Grab();
        // The ball has gone past him: get up as fast as possible.
        if (Game is { IsMatch: true } && !Player.HasBall && Vector3.Distance(Ball.Position, Position) > HasGonePast) Hurry(quickly);
    }

    private void Grab()
    {
        if (!PlayRuns || !smother.HandsAreThere) return;
        if (Ball!.Owner is { } carrier)
        {
            if (carrier.ParentTeam == Player.ParentTeam || !carrier.CanBeTackled || IsBeaten) return; // who has just beaten him has time to shoot
            carrier.GiveBall(null);
            carrier.Controller.Stagger(false, (carrier.Position - Position).Flat());
        }
        Player.GiveBall(Ball, toHands: Ball.MayBeHeldBy(Player));
    }
}
