using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Shots that beat the goalkeeper: he dives and doesn't get there, or dives too late.</summary>
public sealed partial class NewBrankarController
{
    private const float ReachWithoutStep = 3; // units
    private const float WeakShot = 26; // units a second

    private bool IsBeatenBy(float aside, float flight) => (!IsWeakShot && reading.IsBeaten(aside, flight))
        || (Game is { IsMatch: true } && (Leap.IsOutOfReach(FocusPointRaw.Y) || aside > ReachWithoutStep + TopPace * flight));

    /// <summary>A slow ball only beats him where he can't reach it: nobody would believe another goal.</summary>
    private bool IsWeakShot => Game is { IsMatch: true, State: GameState.Match } && Ball is { HasOwner: false } ball
        && ball.Movement.Body.Velocity.Length() < WeakShot;

    /// <summary>A shot from nearby that will beat him: he dives at the swing.</summary>
    private void WatchSwing()
    {
        const float reaction = 0.1f, beforeKick = 0.08f; // seconds
        if (swing.Read(stadium?.Branka((int)Side)) is not var (shot, after, from, pace) || Leap.IsOutOfReach(shot.HitPos.Y)) return;
        (FocusPointRaw, focusPoint) = (shot.HitPos, shot.HitPos with { Y = DefaultY });
        float aside = (focusPoint - Position).Flat().Length();
        swing.Beats = aside > LongestReach(aside, shot.Time) || IsBeatenBy(aside, shot.Time);
        if (swing.Beats == false) return;
        RemoveTarget();
        hasFocusPoint = beaten = true;
        answers++;
        DiveInVain(after, from, pace, MathF.Max(reaction, after - beforeKick));
    }

    /// <summary>How far away his hands can be after that time, if he only dives after the kick.</summary>
    private float LongestReach(float aside, float time)
    {
        ProceduralAnimation dive = GetAnimationByHash(GetJumpAnimationByParams(aside, FocusPointRaw.Y, miss: false, wrongWay: false, Mouth))!;
        float flies = MathF.Min(aside, LongestFlight(dive, time)) * comingOut.FreeWay(focusPoint);
        return ArmsLength + MathF.Min(flies, TopPace * MathF.Max(time, dive.EventTime / FastestDive));
    }

    /// <summary>A shot that he has seen will beat him. He still waits if somebody may block it.</summary>
    private void DiveInVain(float timeToImpact)
    {
        const float reaction = 0.1f; // seconds
        float hidden = MathF.Min(reading.Hidden(Ball!.Movement.Body.Velocity), timeToImpact - GetAnimationByHash(failedJump)!.EventTime / FastestDive);
        DiveInVain(0, Ball.Position, Ball.Movement.Body.Velocity, MathF.Max(reaction, hidden));
    }

    /// <summary>
    /// Begins the dive in which everybody sees best that the shot beats him. If the ball is past him before that, he stays up and throws out an arm and
    /// a leg.
    /// </summary>
    /// <param name="after">Seconds until the kick.</param>
    /// <param name="from">Where the ball is then.</param>
    /// <param name="pace">And its velocity.</param>
    /// <param name="ready">Seconds until he can begin to dive.</param>
    private void DiveInVain(float after, Vector3 from, Vector3 pace, float ready)
    {
        const float staysOut = 0.3f; // seconds
        StopCharacter(true); // if he still ran, he would dive from another place than planned
        ProceduralAnimation clip = GetAnimationByHash(failedJump)!;
        Branka.Prediction shot = stadium!.Branka((int)Side).PredictTrajectory(from, pace);
        float timeToImpact = after + shot.Time;
        InVain.Dive dive = inVain.At(shot.HitPos, shot.Pace, timeToImpact, ready);
        (FocusPointRaw, touches, hasParried) = (shot.HitPos, dive.Touches, false);
        if (dive.Begins < 0)
        {
            hasFocusPoint = after <= 0; // before the kick he can still wait
            if (hasFocusPoint) ThrowOut(staysOut);
            return;
        }
        Prepare(clip, 0);
        proceduralDistance = dive.Pushes;
        Hurry(dive.Pace);
        Animator!.SetFloat(JumpHeight, dive.Height);
        focusPoint = Position + dive.Side * (focusPoint - Position).Flat().Length();
        JumpAfter(timeToImpact - dive.Begins, clip, timeToImpact);
    }

    /// <summary>He gets his fingertips to the ball that beats him.</summary>
    private bool touches;

    /// <summary>
    /// The ball that beats him comes to his gloves, or passes so near that it covers them in the picture. It still goes in, but clearly another way.
    /// Else it would seem to fly through his hands. Only a weak shot sticks in them.
    /// </summary>
    private void BrushBall()
    {
        const float near = 1.3f, seenNear = 0.8f, atMost = 3.2f; // units
        if (!beaten || hasParried || !(actionState == failedJump || FliesPastHim) || !ShotFlies) return;
        Vector3 way = Transform.ToWorld(Animator!.Body.BetweenHandsOfClips()) - Ball!.Position, pace = Ball.Movement.Body.Velocity;
        bool isThere = Vector3.Dot(way, pace) < pace.LengthSquared() * Time.DeltaTime; // it goes away from them in the next frame
        bool isTouched = way.Length() < (touches ? 2 * near : near) || (way.Length() < atMost && inVain.Seen(way).Length() < seenNear);
        if (!isThere || !isTouched) return;
        if (IsWeakShot && way.Length() < 2 * near) Ball.ComeTo(Player);
        else Ball.Brush(Player);
    }
}
