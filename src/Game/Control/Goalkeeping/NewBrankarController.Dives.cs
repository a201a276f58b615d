using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Answers to shots: a dive is chosen by where the ball will pass him, stretched to reach it, and begun so that hands and
/// ball arrive together. Where he misreads the shot the error shows as the wrong dive.
/// </summary>
public sealed partial class NewBrankarController
{
    /// <summary>Seconds: a ball that is there sooner he answers at the kick, with a hand and a leg. So long they stay out before he dives after them.</summary>
    private const float HasTime = 0.45f, IntoDive = 0.14f;

    /// <summary>How much faster than usual he can throw himself at a shot from near.</summary>
    private const float FastestDive = 1.6f;
    /// <summary>For a ball far from him he sets off earlier and flies longer, where a shot gives him the time.</summary>
    private const float SlowestDive = 0.7f, FarReach = 7, NearReach = 2;
    /// <summary>Seconds of flight from which on he can push off harder, and with all he has; and how much farther he flies then.</summary>
    private const float SeesItCome = 0.6f, PushesOff = 0.8f, FullStretch = 1.2f;
    /// <summary>
    /// Units a second that legs can throw him: 6.6 m/s with time to spare, 7.9 m/s
    /// at most. What he cannot reach so, he does not reach.
    /// </summary>
    private const float EasyPace = 12.5f, TopPace = 15;

    /// <summary>Share of the goal's height.</summary>
    private const float OverHisHead = 0.6f;

    public void RaiseHitChance(float by) => reading.RaiseHitChance(by);
    public float Lapses { get => reading.Lapses; set => reading.Lapses = value; }

    private ProceduralAnimation? procedural;
    private float proceduralDistance = 1, baseScale = 1, leapsUp;
    private bool mirrored, isJumping, turnToFocus;
    /// <summary>He reads the shot but comes too late: the ball is past his hands.</summary>
    private bool beaten;
    /// <summary>He lies at a carrier's feet.</summary>
    private bool isDown;
    /// <summary>A shot comes down behind him.</summary>
    private bool runsBack;
    private Vector3 focusPoint;

    public bool CanOnlyParry { get; private set; }
    public Vector3 FocusPointRaw { get; private set; }
    public void SetFocusPointRaw(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu) => FocusPointRaw = point;

    public void SetFocusPoint(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu, bool canMiss = true)
    {
        if (Ball is { WasReflected: true }) ForgetShot();
        if (!isGoal && (!cezBranu || Game == null)) return;
        if (canMiss && Ball is { HasOwner: true }) return;
        if (!IsWithinPenalty(Position) || (Ball != null && Vector3.DistanceSquared(Ball.Position, Position) < 4)) return;
        if (cezBranu) RemoveTarget();
        if (IsInVybehFull && canMiss && !IsGettingUp) MeetShotFromNear((point - Position).Flat().Length(), timeToGoal);
        if (isJumping || (!IsGettingUp && (IsInJumpFull || IsInVybehFull))) return;
        if (!canMiss) ResetRotation();
        runsBack = canMiss && RunsBackFor(point.Y);
        if (runsBack) return;
        hasFocusPoint = cezBranu;
        if (Errand.HasTarget) Errand.End();
        FocusPointRaw = point;
        focusPoint = point with { Y = DefaultY };
        HandleJumpAnimation(isGoal, (focusPoint - Position).Flat().Length(), timeToGoal, canMiss);
        Game?.KeeperAnswersShot();
    }

    /// <summary>No leap gets there, but he has time to go where it comes down.</summary>
    private bool RunsBackFor(float height) =>
        Game is { IsMatch: true, State: GameState.Match } && Leap.IsOutOfReach(height) && comingOut.UnderTheBar(Ball!) is var (at, after)
        && !reading.IsBeaten((at - Position).Flat().Length(), after);

    /// <summary>Somebody has turned it aside before he threw himself at it: it is another shot now, or none.</summary>
    private void ForgetShot()
    {
        if (!isJumping) return;
        isJumping = hasFocusPoint = false;
        Hurry(1);
    }

    /// <summary>He has thrown himself at the shooter's feet: whoever shoots past him has the better chance than who shoots at him.</summary>
    private void MeetShotFromNear(float aside, float flight)
    {
        const float armsLength = 7; // nearer than this no shot can pass far from him: it is its direction that beats him
        const float overHim = 2.2f; // a ball that is lifted over him passes at least as far from his hands
        float past = aside * MathF.Max(1, armsLength / Vector3.Distance(Ball!.Position, Position));
        beaten = reading.LosesDuel(Ball.Movement.IsLob ? MathF.Max(past, overHim) : past, flight);
        CatchWith(SmotherCollider, false);
    }

    /// <summary>There he expects the ball. Left and right of a dive are as the shooter sees them.</summary>
    private bool IsRight
    {
        get
        {
            Vector3 ahead = Game is { IsMatch: true, State: GameState.Match } && Ball != null ? (Ball.Position - Position).Flat()
                : new Vector3(Side == FieldSide.Left ? 1 : -1, 0, 0);
            return Vector3.Dot(FocusPointRaw - Position, new Vector3(-ahead.Z, 0, ahead.X)) > 0;
        }
    }

    private Vector2 Mouth => stadium?.Branka((int)Side) is { } goal
        ? new Vector2(goal.Width, goal.Height)
        : new Vector2(PitchMeasures.GoalHalfWidth * 2, PitchMeasures.GoalHeight);

    /// <param name="aside">How far from him the ball passes.</param>
    private void HandleJumpAnimation(bool isGoal, float aside, float timeToImpact, bool canMiss)
    {
        answers++;
        if (!isGoal && IsFarOff(aside))
        {
            if (IsPenaltyMode) Obzretie(IsRight);
        }
        else if (IsPenaltyMode) AnswerPenalty(aside, timeToImpact, canMiss);
        else AnswerShot(aside, timeToImpact, canMiss && IsBeatenBy(aside, timeToImpact));
    }

    /// <summary>Nobody throws himself after a ball that misses his goal by metres: he watches it go.</summary>
    private bool IsFarOff(float aside) =>
        aside > (!IsPenaltyMode && Game is { IsMatch: true } ? FarReach + NearReach : Mouth.X) || FocusPointRaw.Y > Mouth.Y * 1.5f;

    private void AnswerPenalty(float aside, float timeToImpact, bool canMiss)
    {
        beaten = false;
        (bool miss, bool wrongWay) = canMiss ? reading.GuessPenalty() : (false, false);
        CanOnlyParry = ShotReading.CanOnlyParry(aside, FocusPointRaw.Y, timeToImpact);
        if (GetAnimationByHash(GetJumpAnimationByParams(aside, FocusPointRaw.Y, miss, wrongWay, Mouth)) is not { } dive) return;
        Prepare(dive, wrongWay ? dive.MaxDistance : MathF.Min(aside, dive.MaxDistance)); // away from the ball, also from one in the middle
        // Who guesses right in a shoot-out has a chance at the hardest kick, too.
        bool hurries = Game is { IsPenaltyShootout: true } && canMiss && !miss && !wrongWay;
        Hurry(hurries ? PaceToCatch(dive, timeToImpact, Leap.Pace(leapsUp)) : 1);
        JumpAnimation(dive.TypeParam, IsRight != wrongWay, turn: true);
    }

    private void AnswerShot(float aside, float timeToImpact, bool isBeaten)
    {
        beaten = isBeaten;
        CanOnlyParry = ShotReading.CanOnlyParry(aside, FocusPointRaw.Y, timeToImpact);
        int clip = beaten && !IsOverHim ? FocusPointRaw.Y > LeapsForHigh && aside > LeapsForFar ? mediumCatch : groundCatch
            : GetJumpAnimationByParams(aside, FocusPointRaw.Y, miss: false, wrongWay: false, Mouth);
        if (GetAnimationByHash(clip) is { } dive) Dive(dive, aside, timeToImpact);
    }

    private void Dive(ProceduralAnimation dive, float aside, float timeToImpact)
    {
        bool inMatch = Game is { IsMatch: true }, isSoon = timeToImpact < HasTime && !IsOverHim;
        float longest = LongestFlight(dive, timeToImpact), reach = MathF.Min(aside, longest);
        if (inMatch) reach *= comingOut.FreeWay(focusPoint);
        if (beaten) reach = MathF.Min(reach, TooShortFor(aside));
        float calm = beaten ? 1 : EasiestPace(dive, reach) * Leap.Pace(LeapIn(dive)), pace = 1;
        if (beaten && !IsOverHim) timeToImpact += dive.EventTime / calm * TooLate.At(aside);
        float wait = timeToImpact - dive.EventTime / calm;
        if (isSoon && wait < IntoDive) Animator!.Body.ThrowOut(FocusPointRaw, IntoDive);
        if (inMatch)
        {
            wait = MathF.Max(wait, StaysOnHisFeet(dive, reach, timeToImpact));
            pace = PaceToCatch(dive, timeToImpact - MathF.Max(wait, 0), calm);
            reach = MathF.Min(reach, TopPace * dive.EventTime / pace);
        }
        Prepare(dive, reach);
        Hurry(pace);
        if (inMatch && !beaten && wait > 0 && !IsGettingUp) StepTowards(focusPoint, aside - longest);
        if (wait > 0) Run(JumpLater(wait, dive.TypeParam, IsRight));
        else JumpAnimation(dive.TypeParam, IsRight, turn: true);
    }

    private static float PaceToCatch(ProceduralAnimation dive, float within, float calm) =>
        Math.Clamp(dive.EventTime / MathF.Max(within, 0.01f), calm, FastestDive);

    /// <summary>How far he has to come off the grass besides.</summary>
    private float LeapIn(ProceduralAnimation dive) => !beaten && (dive.StateHash == masterCatch || dive.StateHash == jumpCatch)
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

    /// <param name="aside">From him to the ball, along the goal line.</param>
    /// <param name="miss">He guesses the height wrong: down for a high ball, up for a low one.</param>
    /// <param name="mouth">Width and height of the goal.</param>
    internal static int GetJumpAnimationByParams(float aside, float height, bool miss, bool wrongWay, Vector2 mouth)
    {
        float high = height / mouth.Y;
        if (miss) return high > 0.5f ? groundCatch : masterCatch;
        if (aside > mouth.X / 8) return high > 0.4f ? masterCatch : high > 0.25f ? mediumCatch : groundCatch;
        if (high > OverHisHead) return wrongWay ? groundCatch : jumpCatch;
        if (high > 0.25f) return wrongWay ? groundCatch : easyCatch;
        return wrongWay ? masterCatch : pickUp;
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

    /// <summary>He looks after a ball that misses.</summary>
    private void Obzretie(bool right)
    {
        Mirror(right);
        Animator!.SetTrigger(LookBack);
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
        if (Game is { IsMatch: false } && right == IsRight)
        {
            SetFocusPoint(FocusPointRaw, 0, true, true, canMiss: false); // in a lesson the right side is right: he sees to the height
            return;
        }
        if (GetAnimationByHash(MathF.Abs(zDot) > 0.5f ? masterCatch : groundCatch) is not { } record) return;
        Prepare(record, record.MaxDistance);
        beaten = false;
        StopCharacter(true);
        JumpAnimation(record.TypeParam, right, turn: false);
    }
}
