using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>How the goalkeeper dives: far enough to reach the ball, and at the right moment for hands and ball to arrive together.</summary>
public sealed partial class NewBrankarController
{
    // A ball that comes sooner than this is answered with a hand and a leg. He dives after them.
    private const float HasTime = 0.45f; // seconds
    private const float IntoDive = 0.14f; // seconds for which they stay out

    // Factors of a dive's usual pace.
    internal const float FastestDive = 1.9f; // for a shot from nearby
    private const float SlowestDive = 0.7f; // for a far ball, if there is time: he sets off earlier and flies longer

    private const float FarReach = 7, NearReach = 2; // units to the ball
    private const float ArmsLength = 2.05f; // units: a ball farther beyond his dive would fly through his hands
    /// <summary>
    /// Units by which a shot may pass farther away than its swing promised. He has waited for it, so he stretches: a dive in vain would come too late.
    /// </summary>
    private const float Strays = 0.6f;

    // With enough time he pushes off harder, and flies farther than the clip.
    private const float PushesHarderFrom = 0.6f, PushesHardestFrom = 0.8f; // seconds until the ball comes
    private const float FullStretch = 1.2f; // factor of the clip's distance

    /// <summary>Units a second in a dive: 6.6 m/s with time to spare, 7.9 m/s at most. He never reaches a ball that would need more.</summary>
    internal const float EasyPace = 12.5f, TopPace = 15;

    private ProceduralAnimation? procedural;
    private float proceduralDistance = 1, baseScale = 1, leapsUp;
    private bool mirrored, isJumping, turnToFocus;

    private void Dive(ProceduralAnimation dive, float aside, float timeToImpact)
    {
        bool inMatch = Game is { IsMatch: true };
        float passes = timeToImpact;
        if (inMatch && In(dive.StateHash, sideways)) (aside, timeToImpact) = MeetWhereSeenFromSide(aside, timeToImpact, dive.EventTime / FastestDive);
        float longest = LongestFlight(dive, timeToImpact), reach = MathF.Min(aside, longest);
        if (inMatch) reach *= comingOut.FreeWay(focusPoint);
        float calm = EasiestPace(dive, reach) * Leap.Pace(LeapIn(dive)), pace = 1;
        float wait = timeToImpact - dive.EventTime / calm;
        if (inMatch)
        {
            wait = MathF.Max(wait, WaitsForBlock(dive, reach, timeToImpact));
            pace = PaceToCatch(dive, timeToImpact - MathF.Max(wait, 0), calm);
            reach = MathF.Min(reach, TopPace * dive.EventTime / pace);
            beaten = aside - reach > ArmsLength + (swing.Beats == false ? Strays : 0);
        }
        if (beaten)
        {
            DiveInVain(passes);
            return;
        }
        Prepare(dive, reach);
        Hurry(pace);
        if (inMatch && wait > 0 && !IsGettingUp) StepTowards(focusPoint, aside - longest);
        JumpAfter(wait, dive, timeToImpact);
    }

    /// <summary>
    /// Meets the ball a little earlier or later on its way, so that the dive doesn't lead straight towards the camera or away from it, where only a
    /// bundle of arms and legs would be seen.
    /// </summary>
    private (float Aside, float Time) MeetWhereSeenFromSide(float aside, float time, float soonest)
    {
        const float shift = 2.5f; // units
        Vector3 pace = Ball!.Movement.Body.Velocity.Flat(), across = MainStand.Across(Position.X);
        float farther = shift * MathF.Sign(Vector3.Dot(focusPoint - Position, across) * Vector3.Dot(pace, across));
        Vector3 there = focusPoint + pace.Normalized() * farther;
        float then = time + farther / MathF.Max(pace.Length(), 1);
        if (then < soonest || MathF.Abs(there.X) > DiversLine) return (aside, time);
        focusPoint = there;
        return ((there - Position).Flat().Length(), then);
    }

    private void JumpAfter(float wait, ProceduralAnimation dive, float timeToImpact)
    {
        if (timeToImpact < HasTime && wait < IntoDive) ThrowOut(IntoDive);
        if (wait > 0) Run(JumpLater(wait, dive.TypeParam, IsRight));
        else JumpAnimation(dive.TypeParam, IsRight, turn: true);
    }

    /// <summary>Answers a shot from nearby at once with a hand and a leg.</summary>
    private void ThrowOut(float seconds)
    {
        const float tooShort = 0.6f; // share of the way to a ball that beats him: his hand must not seem to touch it
        Vector3 reaches = beaten && !touches ? Vector3.Lerp(Position with { Y = FocusPointRaw.Y }, FocusPointRaw, tooShort) : FocusPointRaw;
        Animator!.Body.ThrowOut(reaches, seconds);
    }

    private static float PaceToCatch(ProceduralAnimation dive, float within, float calm) =>
        Math.Clamp(dive.EventTime / MathF.Max(within, 0.01f), calm, FastestDive);

    /// <summary>Extra height that he needs to catch the ball in this dive.</summary>
    private float LeapIn(ProceduralAnimation dive) => dive.StateHash == masterCatch || dive.StateHash == jumpCatch
        ? Leap.Needed(FocusPointRaw.Y, jumps: dive.StateHash == jumpCatch) : 0;

    private float LongestFlight(ProceduralAnimation dive, float timeToImpact) => dive.MaxDistance
        * (Game is { IsMatch: true } ? Mathx.Lerp(1, FullStretch, Mathx.InverseLerp(PushesHarderFrom, PushesHardestFrom, timeToImpact)) : 1);

    /// <summary>The pace of a dive when there is enough time, as a factor of the clip's pace.</summary>
    private float EasiestPace(ProceduralAnimation dive, float reach) => Game is not { IsMatch: true } ? 1
        : MathF.Min(Mathx.Lerp(1, SlowestDive, Mathx.InverseLerp(NearReach, FarReach, reach)), EasyPace * dive.EventTime / MathF.Max(reach, 1));

    /// <summary>
    /// Seconds for which he waits because somebody in front of the shooter may block the ball, if he can still get there afterwards.
    /// </summary>
    private float WaitsForBlock(ProceduralAnimation dive, float reach, float timeToImpact) =>
        MathF.Min(reading.Hidden(Ball!.Movement.Body.Velocity), timeToImpact - MathF.Max(dive.EventTime / FastestDive, reach / TopPace));

    /// <summary>Takes some steps first if the ball is too far away for a dive. Only long shots leave time for that.</summary>
    private void StepTowards(Vector3 place, float far)
    {
        const float arrived = 2; // units: he stops this far before a place to which he runs
        if (far <= 0) return;
        Haste = 1;
        MovePlayerTo(Position + (place - Position).Flat().Normalized() * (far + arrived), false, false);
    }

    /// <summary>After the catch he falls at his own pace, and keeps his speed to the side: nothing stops him in the air.</summary>
    private void FlyOn()
    {
        const float keepsSpeed = 0.7f;
        float pace = leap.Descent;
        proceduralDistance *= keepsSpeed * Animator!.Speed / pace;
        Hurry(pace);
    }

    /// <summary>Catches a cross that he has gone to meet.</summary>
    private void TakeFromTheAir(ProceduralAnimation jump, Vector3 at, float after)
    {
        RemoveTarget();
        (hasFocusPoint, beaten, FocusPointRaw, focusPoint) = (true, false, at, at with { Y = DefaultY });
        Prepare(jump, MathF.Min((focusPoint - Position).Flat().Length(), jump.MaxDistance));
        Hurry(PaceToCatch(jump, after, calm: 1));
        JumpAnimation(jump.TypeParam, IsRight, turn: true);
    }

    private void Prepare(ProceduralAnimation record, float reach)
    {
        (procedural, leapsUp) = (record, LeapIn(record));
        baseScale = record.PositionScale;
        proceduralDistance = record.BaseDistanceUnit > 0 ? reach / record.BaseDistanceUnit : 1;
    }

    /// <summary>Sets the pace of the clip, so that hands and ball arrive together. It ends with the catch.</summary>
    private void Hurry(float speed) => Animator!.Speed = speed;

    /// <summary>
    /// Begins the dive after a delay. It is dropped if somebody takes or blocks the ball meanwhile, or if the shot has lost its pace or is past him.
    /// </summary>
    private IEnumerator<Wait> JumpLater(float delay, int num, bool right)
    {
        isJumping = true;
        int mine = ++answers;
        bool wasDeflected = Ball is { WasReflected: true };
        for (float waited = 0; isJumping && Comes() && waited < delay; waited += Time.DeltaTime) yield return Wait.Frame;
        if (!isJumping || mine != answers) yield break;
        if (Comes()) JumpAnimation(num, right, turn: true);
        else
        {
            Hurry(1);
            hasFocusPoint = false;
        }
        isJumping = false;

        bool Comes() => hasFocusPoint && !ShotHasDied && !(ShotFlies && BallLeavesHim) && (wasDeflected || Ball is not { WasReflected: true });
    }

    private int answers;

    /// <summary>
    /// Until his feet leave the grass he can still stay up. He does if somebody has taken the ball meanwhile, or if it is past him already.
    /// </summary>
    private void ThinkAgain()
    {
        const float takesOff = 0.22f; // share of a dive
        bool isUp = In(actionState, dives) && Animator!.NormalizedTime(ActionLayer) < takesOff;
        if (!isUp || Player.HasBall || Game is not { IsMatch: true, State: GameState.Match } || Ball == null) return;
        if (Ball.HasOwner ? swing.Beats == true : !BallLeavesHim) return;
        leap.End();
        Animator!.SetTrigger(StaysUp);
    }

    private void JumpAnimation(int num, bool right, bool turn)
    {
        if (turn) StopCharacter(true);
        turnToFocus = turn;
        hasParried = false;
        slant = 0;
        Mirror(right);
        if (procedural != null) leap.Begin(leapsUp, procedural, procedural.EventTime / Animator!.Speed);
        Animator!.SetInteger(JumpNum, num);
        Animator.SetTrigger(Jump);
    }

    /// <summary>The clips dive to the shooter's left. Mirrored, they dive to his right.</summary>
    private void Mirror(bool right)
    {
        mirrored = right;
        ClearStops();
        Animator!.SetBool(Mirrored, right);
    }

    /// <summary>
    /// Gets up quickly after a dive: nobody lies there and watches while the others play on, or lies on the ball and hides it. But he has to come
    /// down and roll on first, and getting up must look heavy. After a goal he is in no haste.
    /// </summary>
    private void RiseAfterDive()
    {
        const float quickly = 1.3f, afterGoal = 0.6f; // factors of the clip's pace
        if (!IsGettingUp && Animator!.NormalizedTime(ActionLayer) < Leap.Lies) return;
        if (Animator!.Speed < 1 && !leap.IsUp) Hurry(1);
        if (!PlayRuns && beaten && IsGettingUp) Hurry(afterGoal);
        bool othersPlayOn = PlayRuns && (Ball is { HasOwner: true } || (BallIsGone && BallLeavesHim));
        if (othersPlayOn && !leap.IsUp && (IsGettingUp || In(actionState, sideways))) Hurry(quickly);
    }

    // ---------------------------------------------------------------- dives by the user

    public void JumpLeft() => JumpOnCommand(right: false);
    public void JumpRight() => JumpOnCommand(right: true);

    private void JumpOnCommand(bool right)
    {
        if (Animator == null || !(IsInIdleFull || IsInStrafing) || IsInJumpFull || Player.HasBall) return;
        if (right == IsRight)
        {
            // The user has chosen the right side. The goalkeeper finds the height by himself.
            SetFocusPoint(Game is { IsMatch: true } ? InReach(FocusPointRaw) : FocusPointRaw, 0, true, true, canMiss: false);
            return;
        }
        if (GetAnimationByHash(MathF.Abs(zDot) > 0.5f ? masterCatch : groundCatch) is not { } record) return;
        Prepare(record, record.MaxDistance);
        beaten = false;
        StopCharacter(true);
        JumpAnimation(record.TypeParam, right, turn: false);
    }

    /// <summary>
    /// Limits how far he dives on command. The user only learns the exact place as the ball comes, so a shot into the corner still beats him.
    /// </summary>
    private Vector3 InReach(Vector3 shot)
    {
        const float farthest = 4.7f; // units
        return shot with { Z = Math.Clamp(shot.Z, Position.Z - farthest, Position.Z + farthest) };
    }
}
