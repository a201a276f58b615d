namespace Corvane.Dravolin.Control.Orders;

/// <summary>Judges how much the opponents stand in the way of a pass.</summary>
internal static class Opposition
{
    // A blocked or marked receiver counts as this many units farther away, so that another one in about the same direction is preferred.
    private const float BlockedCost = 12, MarkedCost = 12;
    private const float LegReach = 3.5f; // units: an opponent this near to the line of the pass may reach the ball
    private const float MarkedWithin = 7; // units

    /// <summary>Units that the opponents add to the distance of a receiver: for standing in the way of the pass, and for marking him.</summary>
    public static float Costs(Team opponents, SoccerPlayer passer, SoccerPlayer mate, Vector3 way, float distance) =>
        BlockedCost * InTheWay(opponents, passer.Position, way, distance) + MarkedCost * (1 - Freedom(opponents, mate));

    /// <summary>An opponent stands right in front of the passer. No pass gets past him in this direction.</summary>
    public static bool Blocks(Team opponents, Vector3 from, Vector3 way, float length)
    {
        const float rightInFront = 4, bodyWidth = 1.3f; // units
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && Beside(man, from, way, length) is { Along: > 0 and < rightInFront, Off: < bodyWidth }) return true;
        return false;
    }

    /// <returns>1 if an opponent stands on the line of the pass, down to 0 if no opponent can reach it.</returns>
    public static float InTheWay(Team opponents, Vector3 from, Vector3 way, float length)
    {
        float nearest = LegReach;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && Beside(man, from, way, length) is { Along: > 0 } place && place.Along < length)
                nearest = MathF.Min(nearest, place.Off);
        return 1 - nearest / LegReach;
    }

    /// <returns>0 with an opponent at his feet, up to 1 if nobody marks him.</returns>
    public static float Freedom(Team opponents, SoccerPlayer man)
    {
        float room = MarkedWithin;
        foreach (SoccerPlayer? enemy in opponents.Players)
            if (enemy != null) room = MathF.Min(room, Vector3.Distance(enemy.Position, man.Position));
        return room / MarkedWithin;
    }

    /// <summary>Where an opponent stands relative to the line of a pass: how far along it, and how far beside it.</summary>
    public static (float Along, float Off) Beside(SoccerPlayer man, Vector3 from, Vector3 way, float length)
    {
        Vector3 there = (man.Position - from).Flat();
        float along = Vector3.Dot(there, way) / length;
        return (along, (there - way * (along / length)).Length());
    }
}
