using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>What a free ball will come to can be told before it lies still: nobody waits for the rest.</summary>
internal static class LooseBall
{
    /// <summary>Units a second.</summary>
    private const float Creeps = 1.5f;
    /// <summary>From the middle of the goal: nearer to a post one wants to see it.</summary>
    private const float ClearlyWide = 2 * PitchMeasures.GoalHalfWidth;

    /// <summary>It gets nowhere any more: it lies, or somebody has it.</summary>
    public static bool IsSpent(this Ball ball) =>
        !ball.IsMoving || (ball.HriskoHit && ball.Movement.Body.Velocity.Length() < Creeps);

    /// <summary>On the grass, and too slow or not in the direction to get into the right goal.</summary>
    public static bool MissesTheGoal(this Ball ball)
    {
        if (ball.HasOwner || !ball.HriskoHit) return false;
        Vector3 way = ball.Movement.Body.Velocity;
        float left = PitchMeasures.HalfLength - ball.Position.X;
        return way.X / ball.Movement.DragKoef < left || MathF.Abs(ball.Position.Z + way.Z / way.X * left) > ClearlyWide;
    }
}
