using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>What a free ball will come to can be told before it lies still: nobody waits for the rest.</summary>
internal static class SpentBall
{
    /// <summary>Units a second.</summary>
    private const float Creeps = 1.5f;
    /// <summary>From the middle of the goal: nearer to a post one wants to see it.</summary>
    private const float ClearlyWide = 2 * PitchMeasures.GoalHalfWidth;

    /// <summary>It gets nowhere any more: it lies, or somebody has it.</summary>
    public static bool IsSpent(this Ball ball) =>
        !ball.IsMoving || (ball.HriskoHit && ball.Movement.Body.Velocity.Length() < Creeps);

    /// <summary>What to say of a shot that cannot become a goal any more; nothing as long as it can.</summary>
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
        return way.X < 0 ? Why.Bounced : Why.Blocked; // off the wall or the bar
    }
}
