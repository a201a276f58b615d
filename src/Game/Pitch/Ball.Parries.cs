using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch;

/// <summary>Hard shots that a keeper only just reaches: he turns them past the post, over the bar or back into play.</summary>
public partial class Ball
{
    /// <summary>From his middle to the ball: beyond this he has only his fingers on it.</summary>
    private const float SafeReach = 2.5f;
    private const float HoldableSpeed = 34;
    /// <summary>The hardest he only holds if they come straight at him.</summary>
    private const float HardSpeed = 48, Straight = 1.5f;
    private const float AfterParry = 0.5f;
    /// <summary>Seconds: whoever gets the ball that he has turned aside shoots again from near. That one he holds.</summary>
    private const float Follows = 2.5f;
    /// <summary>
    /// The pace that his hands leave to the ball, and the most they can give it sideways or upwards. Far before his line a shot glances
    /// off with more, up to a part of its own: else it would lie there for him to pick up.
    /// </summary>
    private const float PaceLeft = 14, Glances = 0.5f, SecondsToLine = 0.5f, ReboundLift = 5, MostPush = 33;
    /// <summary>Well clear of it: seen from the side line a ball that just misses the frame seems to lie in the net.</summary>
    private const float PastTheFrame = 3;
    /// <summary>
    /// Of the balls that he could turn past the frame, so many stay in play: aside, and back before the goal at most so much of that, where
    /// whoever follows up is rewarded.
    /// </summary>
    private const float Spilled = 0.35f, IntoPlay = 0.35f;
    private const float KeeperMiddle = 2;

    private double parriedAt = double.NegativeInfinity;

    /// <summary>The goalkeeper who will have touched it in a moment.</summary>
    private SoccerPlayer? awaits;

    /// <summary>Within his reach it is his. But his hands are a step or two farther on its way: there it stops or turns, not before them.</summary>
    private void FlyToHandsOf(SoccerPlayer? keeper)
    {
        float time = keeper != null && IsMoving && !HasOwner ? UntilHandsOf(keeper) : 0, step = Time.FixedDeltaTime;
        awaits = time > step ? keeper : null;
        if (awaits != null) return;
        if (time > 0) Position += body.Velocity * time;
        ComeTo(keeper);
    }

    /// <returns>Seconds; 0 when it need not wait for them.</returns>
    private float UntilHandsOf(SoccerPlayer keeper)
    {
        const float soon = 0.07f, beforeLine = 1; // seconds, units
        if (keeper.Object.Get<Animator>() is not { Body: { } hands }) return 0;
        Vector3 pace = body.Velocity, way = keeper.Object.ToWorld(hands.BetweenHandsOfClips()) - Position;
        float time = Vector3.Dot(way, pace) / MathF.Max(pace.LengthSquared(), 1);
        return time is > 0 and < soon && PitchMeasures.HalfLength - MathF.Abs(Position.X + pace.X * time) > beforeLine ? time : 0;
    }

    /// <summary>Shots are; a cross is not.</summary>
    private bool IsTooHardToHold(SoccerPlayer keeper)
    {
        float speed = body.Velocity.Length();
        bool isOnTheLine = MathF.Abs(Position.X) > PitchMeasures.HalfLength - PitchMeasures.BallRadius; // turned aside there it would be in
        bool isWarned = Time.Now - parriedAt < Follows;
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
        float pace = MathF.Max(PaceLeft, MathF.Min(toLine / SecondsToLine, body.Velocity.Length() * Glances)), time = toLine / pace;
        float outwards = MathF.Sign(Position.X), side = MathF.CopySign(1, Position.Z);
        float aside = (PitchMeasures.GoalHalfWidth + PastTheFrame - MathF.Abs(Position.Z)) / time;
        float up = (PitchMeasures.GoalHeight + PastTheFrame - Position.Y) / time - FootballMath.BallGravity.Y * time / 2;
        if (MathF.Min(aside, up) > MostPush || Random.Value < Spilled)
            body.Velocity = new Vector3(-outwards * PaceLeft * Random.Range(0, IntoPlay), ReboundLift, side * PaceLeft);
        else if (aside < up) body.Velocity = new Vector3(outwards * pace, ReboundLift, side * aside);
        else body.Velocity = new Vector3(outwards * pace, up, side * ReboundLift);
        Deflect(keeper);
    }
}
