using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Shots that beat him: he throws himself at them with all he has, and does not get there.</summary>
public sealed partial class NewBrankarController
{
    /// <summary>Units that he reaches without a step.</summary>
    private const float Arms = 3;

    private bool IsBeatenBy(float aside, float flight) =>
        reading.IsBeaten(aside, flight) || (Game is { IsMatch: true } && (Leap.IsOutOfReach(FocusPointRaw.Y) || aside > Arms + TopPace * flight));

    private void DiveInVain(float timeToImpact)
    {
        const float sees = 0.05f; // seconds
        ProceduralAnimation clip = GetAnimationByHash(failedJump)!;
        float hidden = MathF.Min(reading.Hidden, timeToImpact - clip.EventTime / FastestDive);
        InVain.Dive dive = inVain.At(FocusPointRaw, timeToImpact - MathF.Max(sees, hidden));
        float passes = clip.EventTime * dive.Stretched;
        Prepare(clip, 0);
        proceduralDistance = dive.Flies / MathF.Max(0.1f, MathF.Abs(clip.XCurve!.At(passes)));
        Hurry(passes / dive.Takes);
        Animator!.SetFloat(JumpHeight, dive.Height);
        focusPoint = SeenFromTheSide(focusPoint);
        JumpAfter(timeToImpact - dive.Takes, clip, timeToImpact);
    }

    /// <summary>
    /// Who flies straight at the lens, or away from it, is seen as a ball of arms and legs. So he throws himself after a ball that passes on the
    /// near side, towards his goal, and comes to meet one on the far side: there he is one long line.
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
