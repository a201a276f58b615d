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
        InVain.Dive dive = inVain.At(FocusPointRaw, timeToImpact - MathF.Max(reaction, hidden));
        float passes = clip.EventTime * dive.Stretched;
        Prepare(clip, 0);
        proceduralDistance = dive.Flies / MathF.Max(0.1f, MathF.Abs(clip.XCurve!.At(passes)));
        Hurry(passes / dive.Takes);
        Animator!.SetFloat(JumpHeight, dive.Height);
        focusPoint = SeenFromTheSide(focusPoint);
        JumpAfter(timeToImpact - dive.Takes, clip, timeToImpact);
    }

    /// <summary>
    /// Turns a dive that would lead straight towards the camera or away from it, where only a bundle of arms and legs would be seen. He dives back
    /// towards his goal for a ball on the near side, and forward for one on the far side, so that one sees his whole length.
    /// </summary>
    private Vector3 SeenFromTheSide(Vector3 place)
    {
        const float fromLens = 45, mostTurn = 75; // degrees
        Vector3 way = (place - Position).Flat(), across = AcrossThePicture;
        float away = Mathx.DeltaAngle(Mathx.YawOf(across) - 90, Mathx.YawOf(way)), near = MathF.Abs(away) > 90 ? 180 : 0;
        float off = Mathx.DeltaAngle(near, away), wanted = -MathF.Sign(Position.X) * fromLens;
        if (MathF.Abs(off) >= fromLens) return place;
        if (MathF.Abs(wanted - off) > mostTurn) wanted = -wanted;
        return Position + Vector3.Transform(way, Mathx.Turn(wanted - off));
    }

    private Vector3 AcrossThePicture => MainStand.Across(Position.X);
}
