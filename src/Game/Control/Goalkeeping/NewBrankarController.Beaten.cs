using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Shots that beat the goalkeeper: he dives and doesn't get there, or has no time to dive.</summary>
public sealed partial class NewBrankarController
{
    private const float ReachWithoutStep = 3; // units

    private bool IsBeatenBy(float aside, float flight) => reading.IsBeaten(aside, flight)
        || (Game is { IsMatch: true } && (Leap.IsOutOfReach(FocusPointRaw.Y) || aside > ReachWithoutStep + TopPace * flight));

    private void DiveInVain(float timeToImpact)
    {
        const float reaction = 0.17f; // seconds
        const float leastFlight = 0.27f; // seconds: after a shorter one the ball would be in the net before he is in the air
        if (timeToImpact < leastFlight)
        {
            WatchItPass(timeToImpact);
            return;
        }
        ProceduralAnimation clip = GetAnimationByHash(failedJump)!;
        float hidden = MathF.Min(reading.Hidden, timeToImpact - clip.EventTime / FastestDive);
        Vector3 pace = Ball!.Movement.Body.Velocity + FootballMath.BallGravity * timeToImpact;
        InVain.Dive dive = inVain.At(FocusPointRaw, pace, timeToImpact - MathF.Max(reaction, hidden));
        float passes = clip.EventTime * dive.Stretched;
        Prepare(clip, 0);
        proceduralDistance = dive.Flies / MathF.Max(0.1f, MathF.Abs(clip.XCurve!.At(passes)));
        Hurry(passes / dive.Takes);
        Animator!.SetFloat(JumpHeight, dive.Height);
        focusPoint = Position + dive.Side * (focusPoint - Position).Flat().Length();
        JumpAfter(timeToImpact + dive.After - dive.Takes, clip, timeToImpact);
    }

    /// <summary>The shot is so fast that he can only throw out an arm and a leg. Then he turns and looks after the ball.</summary>
    private void WatchItPass(float timeToImpact)
    {
        const float startled = 0.06f, reaches = 0.17f, turnsAfter = 0.1f; // seconds
        const float tooShort = 0.8f; // units
        Animator!.Body.ThrowOut(FocusPointRaw - (FocusPointRaw - Position).Flat().Normalized() * tooShort, reaches, startled);
        Run(After(timeToImpact + turnsAfter, () =>
        {
            hasFocusPoint = false;
            if (!IsAnimating) Obzretie(IsRight);
        }));
    }
}
