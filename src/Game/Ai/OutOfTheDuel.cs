using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>After a won duel the winner first takes the ball to where nobody stands, and only then looks up.</summary>
internal sealed class OutOfTheDuel(AiTestPlayer man) : PlayerThought(man)
{
    private const float Steps = 9;
    /// <summary>Degrees between the ways he thinks of.</summary>
    private const int Turn = 30;

    /// <summary>Chosen once for each duel.</summary>
    private Vector3? direction;

    /// <summary>Where he runs with it now; null: as he thinks fit.</summary>
    public Vector3? WayOut()
    {
        if (!Controller.RunsClear) return direction = null;
        direction ??= FreestDirection();
        return Spot + direction * Steps;
    }

    private Vector3 FreestDirection()
    {
        const float free = 12, onwards = 4, straight = 5; // units of room, and what it is worth against them to run ahead and not to turn
        Vector3 ahead = Man.Object.Forward, best = ahead;
        float most = float.MinValue;
        for (int yaw = 0; yaw < 360; yaw += Turn)
        {
            Vector3 there = Mathx.Direction(yaw), place = Spot + there * Steps;
            float worth = MathF.Min(free, Outlook.Room(place)) + there.X * Ahead * onwards + Vector3.Dot(there, ahead) * straight;
            if (worth > most && Stadium.Instance?.IsInsideField(place, out _) == true) (best, most) = (there, worth);
        }
        return best;
    }
}
