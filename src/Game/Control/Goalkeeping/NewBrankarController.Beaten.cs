using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Shots that beat the goalkeeper: he dives as far as he can, and doesn't get there.</summary>
public sealed partial class NewBrankarController
{
    private const float ReachWithoutStep = 3; // units

    private bool IsBeatenBy(float aside, float flight) => reading.IsBeaten(aside, flight)
        || (Game is { IsMatch: true } && (Leap.IsOutOfReach(FocusPointRaw.Y) || aside > ReachWithoutStep + TopPace * flight));

    private void DiveInVain(float timeToImpact)
    {
        const float reaction = 0.05f; // seconds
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
}
