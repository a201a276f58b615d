namespace Corvane.Dravolin.Pitch;

/// <summary>Layer numbers. A mask is made of 1 &lt;&lt; layer.</summary>
public static class Layers
{
    public const int Default = 0, Ground = 1, Ball = 2, Player = 3, GoalkeeperHands = 4, Goal = 5, BehindGoal = 6, TouchLine = 7,
        PenaltyArea = 8, GoalFrame = 9, Obstacle = 10, Net = 11, Checkpoint = 12;
}
