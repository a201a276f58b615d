using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Ai;

/// <summary>Whoever has just won the ball takes it away from the man who had it, to where nobody stands; only then he looks up.</summary>
internal sealed class OutOfTheDuel(AiTestPlayer man) : PlayerThought(man)
{
    private const float Lasts = 0.6f, Steps = 9;
    /// <summary>Degrees between the ways he thinks of.</summary>
    private const int Turn = 30;

    private double began = double.NegativeInfinity;
    private Vector3 way;

    public void Begin()
    {
        const float free = 12, onwards = 4, straight = 5; // units of room, and what it is worth against them to run ahead and not to turn
        (began, way) = (Man.World.Time.Now, Man.Object.Forward);
        float most = float.MinValue;
        for (int yaw = 0; yaw < 360; yaw += Turn)
        {
            Vector3 there = Mathx.Direction(yaw), place = Spot + there * Steps;
            float worth = MathF.Min(free, OnTheBall.Room(place)) + there.X * Ahead * onwards + Vector3.Dot(there, Man.Object.Forward) * straight;
            if (worth > most && Stadium.Instance?.IsInsideField(place, out _) == true) (way, most) = (there, worth);
        }
    }

    /// <summary>Where he runs with it now; null: as he thinks fit.</summary>
    public Vector3? Way => HasBall && Man.World.Time.Now - began < Lasts ? Spot + way * Steps : null;
}
