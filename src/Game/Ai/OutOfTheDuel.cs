using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>After he has won a duel, a player first takes the ball to where nobody is, and only then looks up.</summary>
internal sealed class OutOfTheDuel(AiTestPlayer man) : PlayerThought(man)
{
    private const float Steps = 9;
    /// <summary>Degrees between the directions he considers.</summary>
    private const int Turn = 30;

    /// <summary>Chosen once for each duel.</summary>
    private Vector3? direction;

    /// <summary>Where to run with the ball now, or null if he may decide freely.</summary>
    public Vector3? WayOut()
    {
        if (!Controller.RunsClear) return direction = null;
        direction ??= FreestDirection();
        return Spot + direction * Steps;
    }

    private Vector3 FreestDirection()
    {
        // What a direction is worth, in units of room.
        const float free = 12; // more room than this is no better
        const float onwards = 4; // for running forward
        const float straight = 5; // for not turning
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
