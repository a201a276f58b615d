using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>How he dives: stretched to reach the ball, and begun so that hands and ball arrive together.</summary>
public sealed partial class NewBrankarController
{
    /// <summary>Seconds: a ball that is there sooner he answers at the kick, with a hand and a leg. So long they stay out before he dives after them.</summary>
    private const float HasTime = 0.45f, IntoDive = 0.14f;

    /// <summary>How much faster than usual he can throw himself at a shot from near.</summary>
    internal const float FastestDive = 1.6f;
    /// <summary>For a ball far from him he sets off earlier and flies longer, where a shot gives him the time.</summary>
    private const float SlowestDive = 0.7f, FarReach = 7, NearReach = 2;
    /// <summary>Seconds of flight from which on he can push off harder, and with all he has; and how much farther he flies then.</summary>
    private const float SeesItCome = 0.6f, PushesOff = 0.8f, FullStretch = 1.2f;
    /// <summary>
    /// Units a second that legs can throw him: 6.6 m/s with time to spare, 7.9 m/s at most. What he cannot reach so, he does not reach.
    /// </summary>
    internal const float EasyPace = 12.5f, TopPace = 15;

    private ProceduralAnimation? procedural;
    private float proceduralDistance = 1, baseScale = 1, leapsUp;
    private bool mirrored, isJumping, turnToFocus;

    private void Dive(ProceduralAnimation dive, float aside, float timeToImpact)
    {
        bool inMatch = Game is { IsMatch: true };
        if (inMatch && In(dive.StateHash, sideways)) (aside, timeToImpact) = MeetItWhereOneSeesHim(aside, timeToImpact, dive.EventTime / FastestDive);
        float longest = LongestFlight(dive, timeToImpact), reach = MathF.Min(aside, longest);
        if (inMatch) reach *= comingOut.FreeWay(focusPoint);
        float calm = EasiestPace(dive, reach) * Leap.Pace(LeapIn(dive)), pace = 1;
        float wait = timeToImpact - dive.EventTime / calm;
        if (inMatch)
        {
            wait = MathF.Max(wait, StaysOnHisFeet(dive, reach, timeToImpact));
            pace = PaceToCatch(dive, timeToImpact - MathF.Max(wait, 0), calm);
            reach = MathF.Min(reach, TopPace * dive.EventTime / pace);
        }
        Prepare(dive, reach);
        Hurry(pace);
        if (inMatch && wait > 0 && !IsGettingUp) StepTowards(focusPoint, aside - longest);
        JumpAfter(wait, dive, timeToImpact);
    }

    /// <summary>
    /// He takes the ball a little sooner or later on its way, so that he does not fly straight at the lens, or away from it: see
    /// <see cref="SeenFromTheSide"/>.
    /// </summary>
    private (float Aside, float Time) MeetItWhereOneSeesHim(float aside, float time, float soonest)
    {
        const float much = 0.12f;
        Vector3 pace = Ball!.Movement.Body.Velocity.Flat(), across = AcrossThePicture;
        float farther = much * aside * MathF.Sign(Vector3.Dot(focusPoint - Position, across) * Vector3.Dot(pace, across));
        Vector3 there = focusPoint + pace.Normalized() * farther;
        float then = time + farther / MathF.Max(pace.Length(), 1);
        if (then < soonest || MathF.Abs(there.X) > DiversLine) return (aside, time);
        focusPoint = there;
        return ((there - Position).Flat().Length(), then);
    }

    private void JumpAfter(float wait, ProceduralAnimation dive, float timeToImpact)
    {
        if (timeToImpact < HasTime && wait < IntoDive) Animator!.Body.ThrowOut(FocusPointRaw, IntoDive);
        if (wait > 0) Run(JumpLater(wait, dive.TypeParam, IsRight));
        else JumpAnimation(dive.TypeParam, IsRight, turn: true);
    }

    private static float PaceToCatch(ProceduralAnimation dive, float within, float calm) =>
        Math.Clamp(dive.EventTime / MathF.Max(within, 0.01f), calm, FastestDive);

    /// <summary>How far he has to come off the grass besides.</summary>
    private float LeapIn(ProceduralAnimation dive) => dive.StateHash == masterCatch || dive.StateHash == jumpCatch
        ? Leap.Needed(FocusPointRaw.Y, jumps: dive.StateHash == jumpCatch) : 0;

    private float LongestFlight(ProceduralAnimation dive, float timeToImpact) =>
        dive.MaxDistance * (Game is { IsMatch: true } ? Mathx.Lerp(1, FullStretch, Mathx.InverseLerp(SeesItCome, PushesOff, timeToImpact)) : 1);

    /// <summary>Times as fast as usual, when there is all the time for it.</summary>
    private float EasiestPace(ProceduralAnimation dive, float reach) => Game is not { IsMatch: true } ? 1
        : MathF.Min(Mathx.Lerp(1, SlowestDive, Mathx.InverseLerp(NearReach, FarReach, reach)), EasyPace * dive.EventTime / MathF.Max(reach, 1));

    /// <summary>A man who stands before the shooter may block it: so long he waits, if he can still get there afterwards.</summary>
    private float StaysOnHisFeet(ProceduralAnimation dive, float reach, float timeToImpact) =>
        MathF.Min(reading.Hidden, timeToImpact - MathF.Max(dive.EventTime / FastestDive, reach / TopPace));

    /// <summary>No dive is so long, but a shot from afar leaves him time for some steps.</summary>
    private void StepTowards(Vector3 place, float far)
    {
        const float isThere = 2; // units: so near to a place he takes himself to be there
        if (far <= 0) return;
        Haste = 1;
        MovePlayerTo(Position + (place - Position).Flat().Normalized() * (far + isThere), false, false);
    }

    /// <summary>From the catch on he falls at his own pace, and aside no faster or slower than he came: nothing stops him in the air.</summary>
    private void FlyOn()
    {
        const float carries = 0.7f;
        float pace = leap.Descent;
        proceduralDistance *= carries * Animator!.Speed / pace;
        Hurry(pace);
    }

    /// <summary>A cross, which he has gone to meet.</summary>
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

    /// <summary>Hands and ball arrive together, however soon the ball comes. Ends with the catch.</summary>
    private void Hurry(float speed) => Animator!.Speed = speed;

    /// <summary>Whoever takes or blocks the ball in the meantime saves him the dive, and so does a shot that has died: he fetches it.</summary>
    private IEnumerator<Wait> JumpLater(float delay, int num, bool right)
    {
        isJumping = true;
        int mine = ++answers;
        bool wasTurned = Ball is { WasReflected: true };
        for (float waited = 0; isJumping && Comes() && waited < delay; waited += Time.DeltaTime) yield return Wait.Frame;
        if (!isJumping || mine != answers) yield break;
        if (Comes()) JumpAnimation(num, right, turn: true);
        else
        {
            Hurry(1);
            hasFocusPoint = false;
        }
        isJumping = false;

        bool Comes() => hasFocusPoint && !ShotHasDied && (wasTurned || Ball is not { WasReflected: true });
    }

    private int answers;

    private void JumpAnimation(int num, bool right, bool turn)
    {
        if (turn) StopCharacter(true);
        turnToFocus = turn;
        hasParried = false;
        Mirror(right);
        if (procedural != null) leap.Begin(leapsUp, procedural, procedural.EventTime / Animator!.Speed);
        Animator!.SetInteger(JumpNum, num);
        Animator.SetTrigger(Jump);
    }

    /// <summary>The clips dive to the shooter's left; mirrored, to his right.</summary>
    private void Mirror(bool right)
    {
        mirrored = right;
        ClearStops();
        Animator!.SetBool(Mirrored, right);
    }

    /// <summary>
    /// Nobody lies there and watches while they play on, nor on the ball, where it is not seen. But he has to come down first, and a man
    /// who gets up has weight.
    /// </summary>
    private void RiseAfterDive()
    {
        const float getsUp = 1.3f; // times his usual pace
        if (!IsGettingUp && Animator!.NormalizedTime(ActionLayer) < Leap.Lies) return;
        if (Animator!.Speed < 1 && !leap.IsUp) Hurry(1);
        float pace = IsGettingUp ? getsUp : FastestDive;
        if (PlayRuns && Player.BallInHands && IsGettingUp) Hurry(pace);
        if (!PlayRuns || Player.HasBall || Ball == null || !In(actionState, sideways) || leap.IsUp) return;
        if (Ball.HasOwner || (BallIsGone && BallLeavesHim)) Hurry(pace);
    }

    // ---------------------------------------------------------------- the user dives

    public void JumpLeft() => JumpOnCommand(right: false);
    public void JumpRight() => JumpOnCommand(right: true);

    private void JumpOnCommand(bool right)
    {
        if (Animator == null || !(IsInIdleFull || IsInStrafing) || IsInJumpFull || Player.HasBall) return;
        if (right == IsRight)
        {
            // The right side is right: he sees to the height.
            SetFocusPoint(Game is { IsMatch: true } ? InReach(FocusPointRaw) : FocusPointRaw, 0, true, true, canMiss: false);
            return;
        }
        if (GetAnimationByHash(MathF.Abs(zDot) > 0.5f ? masterCatch : groundCatch) is not { } record) return;
        Prepare(record, record.MaxDistance);
        beaten = false;
        StopCharacter(true);
        JumpAnimation(record.TypeParam, right, turn: false);
    }

    /// <summary>What goes into the corner beats him all the same: where to, he only sees as it comes.</summary>
    private Vector3 InReach(Vector3 shot)
    {
        const float farthest = 4;
        return shot with { Z = Math.Clamp(shot.Z, Position.Z - farthest, Position.Z + farthest) };
    }
}
