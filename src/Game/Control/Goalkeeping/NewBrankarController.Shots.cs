using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>Answers to shots: whether he gets there, and which dive he makes. If he misreads a penalty, he makes the wrong one.</summary>
public sealed partial class NewBrankarController
{
    private const float OverHisHead = 0.6f; // share of the goal's height

    public void RaiseHitChance(float by) => reading.RaiseHitChance(by);
    public float Lapses { get => reading.Lapses; set => reading.Lapses = value; }

    /// <summary>The ball will pass his hands, because he dives too late or can't reach it.</summary>
    private bool beaten;
    private bool IsPassed => beaten && hasFocusPoint;
    /// <summary>He has guessed a penalty wrong. His hands go where he expected the ball, not to where it really flies.</summary>
    private bool isWrong;
    /// <summary>He lies at a carrier's feet.</summary>
    private bool isDown;
    /// <summary>He runs back for a shot that comes down behind him.</summary>
    private bool runsBack;
    private Vector3 focusPoint;

    public bool CanOnlyParry { get; private set; }
    public Vector3 FocusPointRaw { get; private set; }
    public void SetFocusPointRaw(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu) => FocusPointRaw = point;

    public void SetFocusPoint(Vector3 point, float timeToGoal, bool isGoal, bool cezBranu, bool canMiss = true)
    {
        if (Ball is { WasReflected: true }) ForgetShot();
        if (!isGoal && (!cezBranu || Game == null)) return;
        if (hasFocusPoint && swing.Beats == true) return; // he dives already
        if (canMiss && Ball is { HasOwner: true }) return;
        if (!IsWithinPenalty(Position) || (Ball != null && Vector3.DistanceSquared(Ball.Position, Position) < 4)) return;
        if (cezBranu) RemoveTarget();
        if (IsInVybehFull && canMiss && !IsGettingUp) MeetShotFromNear((point - Position).Flat().Length(), timeToGoal);
        if (!CanDive) return;
        if (!canMiss) ResetRotation();
        runsBack = canMiss && RunsBackFor(point.Y);
        if (runsBack) return;
        hasFocusPoint = cezBranu;
        if (Errand.HasTarget) Errand.End();
        FocusPointRaw = point;
        focusPoint = point with { Y = DefaultY };
        HandleJumpAnimation(isGoal, (focusPoint - Position).Flat().Length(), timeToGoal, canMiss);
    }

    /// <summary>He isn't busy with another shot.</summary>
    internal bool CanDive => !isJumping && (IsGettingUp || !(IsInJumpFull || IsInVybehFull));

    /// <summary>The shot is too high for any leap, but he has time to run to where it comes down.</summary>
    private bool RunsBackFor(float height) =>
        Game is { IsMatch: true, State: GameState.Match } && Leap.IsOutOfReach(height) && comingOut.UnderTheBar(Ball!) is var (at, after)
        && !reading.IsBeaten((at - Position).Flat().Length(), after);

    /// <summary>Somebody has deflected the ball before he dived. It is a new shot now, or none.</summary>
    private void ForgetShot()
    {
        if (!IsInJumpFull)
        {
            // Otherwise he would turn for the new dive while the old one begins, and throw himself the wrong way.
            Animator?.ResetTrigger(Jump);
            turnToFocus = false;
        }
        if (!isJumping) return;
        isJumping = hasFocusPoint = false;
        Hurry(1);
    }

    /// <summary>A shot while he throws himself at the shooter's feet. One that passes him has the better chance than one straight at him.</summary>
    private void MeetShotFromNear(float aside, float flight)
    {
        const float armsLength = 7; // units: a nearer shot can't pass far from him, so its direction counts
        const float overHim = 2.2f; // units: a lob passes at least this far from his hands
        float past = aside * MathF.Max(1, armsLength / Vector3.Distance(Ball!.Position, Position));
        beaten = reading.LosesDuel(Ball.Movement.IsLob ? MathF.Max(past, overHim) : past, flight);
        CatchWith(SmotherCollider, false);
    }

    /// <summary>The side on which he expects the ball, as the shooter sees it.</summary>
    private bool IsRight
    {
        get
        {
            Vector3 ahead = Game is { IsMatch: true, State: GameState.Match } && !beaten && Ball != null ? (Ball.Position - Position).Flat()
                : new Vector3(Side == FieldSide.Left ? 1 : -1, 0, 0);
            return Vector3.Dot((beaten ? focusPoint : FocusPointRaw) - Position, new Vector3(-ahead.Z, 0, ahead.X)) > 0;
        }
    }

    private Vector2 Mouth => stadium?.Branka((int)Side) is { } goal
        ? new Vector2(goal.Width, goal.Height)
        : new Vector2(PitchMeasures.GoalHalfWidth * 2, PitchMeasures.GoalHeight);

    /// <param name="aside">Distance at which the ball passes him.</param>
    private void HandleJumpAnimation(bool isGoal, float aside, float timeToImpact, bool canMiss)
    {
        answers++;
        if (!isGoal && IsFarOff(aside))
        {
            if (IsPenaltyMode) Obzretie(IsRight);
        }
        else if (IsPenaltyMode) AnswerPenalty(aside, timeToImpact, canMiss);
        else AnswerShot(aside, timeToImpact, canMiss && (swing.Beats ?? IsBeatenBy(aside, timeToImpact)));
    }

    /// <summary>The ball misses the goal by far. He watches it instead of diving.</summary>
    private bool IsFarOff(float aside)
    {
        const float justWide = 2; // units: such a ball may still go in off the post
        if (FocusPointRaw.Y > Mouth.Y * 1.5f) return true;
        if (IsPenaltyMode || Game is not { IsMatch: true }) return aside > Mouth.X;
        if (aside < FarReach + NearReach) return false;
        Vector3 at = Ball!.Position, pace = Ball.Movement.Body.Velocity;
        float untilLine = (MathF.CopySign(PitchMeasures.HalfLength, basePosition.X) - at.X) / pace.X;
        return MathF.Abs(at.Z + pace.Z * untilLine) > PitchMeasures.GoalHalfWidth + justWide;
    }

    private void AnswerPenalty(float aside, float timeToImpact, bool canMiss)
    {
        const float leavesTheMiddle = 1.5f; // pace at which he has left the middle when a ball comes there
        beaten = false;
        (bool miss, bool wrongWay) = canMiss ? reading.GuessPenalty() : (false, false);
        isWrong = miss || wrongWay;
        CanOnlyParry = ShotReading.CanOnlyParry(aside, timeToImpact);
        if (GetAnimationByHash(GetJumpAnimationByParams(aside, FocusPointRaw.Y, miss, wrongWay, Mouth)) is not { } dive) return;
        // The wrong dive goes all the way, even if the ball is central.
        Prepare(dive, wrongWay ? dive.MaxDistance : MathF.Min(aside, dive.MaxDistance));
        // In a shoot-out, a right guess gives him a chance at the best kick too.
        bool hurries = Game is { IsPenaltyShootout: true } && canMiss && !miss && !wrongWay;
        float pace = PaceToCatch(dive, timeToImpact, Leap.Pace(leapsUp));
        Hurry(hurries ? pace : isWrong ? MathF.Min(pace, leavesTheMiddle) : 1);
        JumpAnimation(dive.TypeParam, IsRight != wrongWay, turn: true);
    }

    private void AnswerShot(float aside, float timeToImpact, bool isBeaten)
    {
        (beaten, isWrong) = (isBeaten, false);
        CanOnlyParry = ShotReading.CanOnlyParry(aside, timeToImpact);
        int save = GetJumpAnimationByParams(aside - StepsFor(timeToImpact), FocusPointRaw.Y, miss: false, wrongWay: false, Mouth);
        if (beaten) DiveInVain(timeToImpact);
        else if (GetAnimationByHash(save) is { } dive) Dive(dive, aside, timeToImpact);
    }

    /// <summary>
    /// Units that he steps aside before the ball comes. So he catches a shot near him standing. But he can't jump straight up so far from where he stood.
    /// </summary>
    private float StepsFor(float timeToImpact)
    {
        const float most = 1.9f, pace = 8; // units, and units a second; with more, he would step where he has to dive
        const float reaction = 0.15f; // seconds
        return Game is { IsMatch: true } && FocusPointRaw.Y < OverHisHead * Mouth.Y ? Math.Clamp((timeToImpact - reaction) * pace, 0, most) : 0;
    }

    /// <param name="aside">Distance from him to the ball along the goal line.</param>
    /// <param name="miss">He guesses the height wrong: he goes down for a high ball and up for a low one.</param>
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

    /// <summary>He looks after a ball that misses the goal.</summary>
    private void Obzretie(bool right)
    {
        Mirror(right);
        Animator!.SetTrigger(LookBack);
    }
}
