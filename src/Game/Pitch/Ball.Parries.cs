namespace Corvane.Dravolin.Pitch;

/// <summary>Hard shots that the goalkeeper reaches but can't hold: he pushes them round the post, over the bar or back into play.</summary>
public partial class Ball
{
    // Speeds are in units a second, distances in units.
    private const float KeeperMiddle = 2; // height of his chest
    private const float SafeReach = 2.5f; // farther from his chest he only gets his fingertips to the ball
    private const float HoldableSpeed = 34; // he holds anything slower
    private const float HardSpeed = 48; // anything faster he holds only if it comes straight at him
    private const float Straight = 1; // how far to his side still counts as straight at him

    private const float AfterParry = 0.5f; // seconds in which he can't touch the ball again
    private const float HoldsNextShotFor = 2.5f; // seconds: the rebound is often shot from close by, and he holds that one

    private const float PaceLeft = 14; // speed of a parried ball
    // A shot parried far in front of the line keeps more of its speed, or it would stop there for him to pick up.
    private const float GlanceShare = 0.5f; // at most this share of its speed
    private const float SecondsToLine = 0.5f; // and only as much as takes it to the line in this time
    private const float ReboundLift = 5; // upward speed
    private const float MostPush = 33; // the most speed he can add sideways or upwards

    // Seen from the touch line, a ball that just misses the frame seems to lie in the net, so he pushes it well clear.
    private const float PastTheFrame = 3;
    private const float StaysInPlay = 0.1f; // share of the parries that he could have pushed out, for attackers who follow up
    private const float BackIntoPlay = 0.35f; // how fast those come back from the goal at most, as a share of PaceLeft

    private double parriedAt = double.NegativeInfinity;

    /// <summary>The goalkeeper whose hands the ball is about to reach.</summary>
    private SoccerPlayer? awaits;

    /// <summary>
    /// A ball within the keeper's reach is his, but the clip has his hands a step or two farther along its way. It flies on to them first.
    /// </summary>
    private void FlyToHandsOf(SoccerPlayer? keeper)
    {
        float time = keeper != null && IsMoving && !HasOwner ? UntilHandsOf(keeper) : 0, step = Time.FixedDeltaTime;
        awaits = time > step ? keeper : null;
        if (awaits != null) return;
        if (time > 0) Position += body.Velocity * time;
        ComeTo(keeper);
    }

    /// <returns>Seconds, or 0 if the ball need not wait for the hands.</returns>
    private float UntilHandsOf(SoccerPlayer keeper)
    {
        const float soon = 0.07f; // seconds
        const float beforeLine = 1; // units
        if (keeper.Body is not { } hands) return 0;
        Vector3 pace = body.Velocity, way = keeper.Object.ToWorld(hands.BetweenHandsOfClips()) - Position;
        float time = Vector3.Dot(way, pace) / MathF.Max(pace.LengthSquared(), 1);
        return time is > 0 and < soon && PitchMeasures.HalfLength - MathF.Abs(Position.X + pace.X * time) > beforeLine ? time : 0;
    }

    /// <summary>Only shots can be too hard; crosses never are.</summary>
    private bool IsTooHardToHold(SoccerPlayer keeper)
    {
        float speed = body.Velocity.Length();
        bool isOnTheLine = MathF.Abs(Position.X) > PitchMeasures.HalfLength - PitchMeasures.BallRadius; // a parry from here would count as a goal
        bool isWarned = Time.Now - parriedAt < HoldsNextShotFor;
        if (IsPassed || speed <= HoldableSpeed || isOnTheLine || isWarned) return false;
        Vector3 reach = Position - keeper.Position - Vector3.UnitY * KeeperMiddle;
        reach.X = 0;
        return reach.Length() > SafeReach || (speed > HardSpeed && MathF.Abs(reach.Z) > Straight)
            || keeper.Controller is IBrankarController { CanOnlyParry: true };
    }

    private void Parry(SoccerPlayer keeper)
    {
        parriedAt = Time.Now;
        float toLine = MathF.Max(1, PitchMeasures.HalfLength - MathF.Abs(Position.X));
        float pace = MathF.Max(PaceLeft, MathF.Min(toLine / SecondsToLine, body.Velocity.Length() * GlanceShare)), time = toLine / pace;
        // The ball goes on beyond his gloves, never back across his body.
        float beyond = Position.Z - keeper.Position.Z, outwards = MathF.Sign(Position.X);
        float side = MathF.CopySign(1, MathF.Abs(beyond) > Straight ? beyond : Position.Z);
        float aside = (PitchMeasures.GoalHalfWidth + PastTheFrame - side * Position.Z) / time;
        float up = (PitchMeasures.GoalHeight + PastTheFrame - Position.Y) / time - FootballMath.BallGravity.Y * time / 2;
        if (MathF.Min(aside, up) > MostPush || Random.Value < StaysInPlay)
            body.Velocity = new Vector3(-outwards * PaceLeft * Random.Range(0, BackIntoPlay), ReboundLift, side * PaceLeft);
        else if (aside < up) body.Velocity = new Vector3(outwards * pace, ReboundLift, side * aside);
        else body.Velocity = new Vector3(outwards * pace, up, side * ReboundLift);
        Deflect(keeper);
    }

    /// <summary>
    /// A goalkeeper gets his fingertips to the ball, but can't keep it out. It goes in more slowly, and clearly higher or lower than before.
    /// </summary>
    internal void Brush(SoccerPlayer keeper)
    {
        if (IsAsGoodAsIn || Brushed(Position, body.Velocity) is not { } pace) return;
        body.Velocity = pace;
        keeper.Controller.KnocksBall(pace);
        Get<BallSounds>()?.Brush();
    }

    /// <summary>The velocity of a shot after fingertips have touched it there. Null if it doesn't go in anyway.</summary>
    internal static Vector3? Brushed(Vector3 at, Vector3 pace)
    {
        const float paceLeft = 0.7f; // share of its speed
        const float longest = 0.45f; // seconds to the line: a weak shot keeps its speed
        const float turns = 0.3f, least = 1.2f; // units up or down for each unit to the line, and at least
        const float inside = 2.5f * PitchMeasures.BallRadius; // units from the frame
        const float highest = PitchMeasures.GoalHeight - inside, widest = PitchMeasures.GoalHalfWidth - inside;
        float time = (PitchMeasures.HalfLength - MathF.Abs(at.X)) / MathF.Max(1, MathF.Abs(pace.X));
        Vector3 there = at + (pace + FootballMath.BallGravity * (time / 2)) * time;
        bool goesIn = pace.X * at.X > 0 && MathF.Abs(there.Z) < PitchMeasures.GoalHalfWidth && there.Y < PitchMeasures.GoalHeight;
        if (!goesIn || time <= 0) return null;
        float by = MathF.Max(least, turns * MathF.Abs(there.X - at.X));
        there.Y = there.Y + least < highest ? MathF.Min(highest, there.Y + by) : MathF.Max(inside, highest - 2 * by);
        there.Z = Math.Clamp(there.Z, -widest, widest);
        time = MathF.Min(time / paceLeft, MathF.Max(time, longest));
        return (there - at) / time - FootballMath.BallGravity * (time / 2);
    }
}
