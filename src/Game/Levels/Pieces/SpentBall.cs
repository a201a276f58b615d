using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Tells early what will become of a free ball, so that nobody has to wait until it lies still.</summary>
internal static class SpentBall
{
    /// <summary>Units a second.</summary>
    private const float Creeps = 1.5f;
    /// <summary>Distance from the middle of the goal. If the ball passes closer to a post, users want to see it.</summary>
    private const float ClearlyWide = 2 * PitchMeasures.GoalHalfWidth;

    /// <summary>The ball won't get anywhere any more: it has stopped, or somebody has it.</summary>
    public static bool IsSpent(this Ball ball) =>
        !ball.IsMoving || (ball.HriskoHit && ball.Movement.Body.Velocity.Length() < Creeps);

    /// <summary>The ball has come down and is moving away from a field that it should reach.</summary>
    public static bool HasPassed(this Ball ball, PratciseCheckpoint field) => ball.HriskoHit && field.Depth(ball.Position) < 0
        && Vector3.Dot((field.Position - ball.Position).Flat(), ball.Movement.Body.Velocity.Flat()) < 0;

    /// <summary>Why a shot can no longer be a goal, or null while it still can.</summary>
    public static string? WhyNoGoal(this Ball ball)
    {
        if (ball.IsSpent()) return MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength - 1 ? Why.Wide : Why.Blocked;
        if (!ball.HriskoHit) return null;
        Vector3 way = ball.Movement.Body.Velocity;
        float left = PitchMeasures.HalfLength - ball.Position.X;
        float beside = way.X > 0 ? MathF.Abs(ball.Position.Z + way.Z / way.X * left) : 0;
        bool isSlow = way.X / ball.Movement.DragKoef < left;
        if (beside > ClearlyWide || (isSlow && beside > PitchMeasures.GoalHalfWidth)) return Why.Wide;
        if (!isSlow) return null;
        return way.X < 0 ? Why.Bounced : Why.Blocked; // it came back off the wall or the bar
    }
}
