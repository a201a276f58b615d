namespace Corvane.Dravolin.Control.Orders;

/// <summary>What opponents do to a pass on its way to a man.</summary>
internal static class Opposition
{
    /// <summary>Of two who may be meant it is rather the one whom the ball reaches: an opponent right on the way counts as so many units.</summary>
    private const float ShutOff = 12, LegsReach = 3.5f;
    /// <summary>And rather the one who is free: an opponent at his side counts as so many units, one so far away as none.</summary>
    private const float Marked = 12, AtHisSide = 7;

    /// <summary>Units by which a man is of less use: the ball does not reach him, or he is covered.</summary>
    public static float Costs(Team opponents, SoccerPlayer passer, SoccerPlayer mate, Vector3 way, float distance) =>
        ShutOff * InTheWay(opponents, passer.Position, way, distance) + Marked * (1 - RoomOf(opponents, mate) / AtHisSide);

    /// <summary>An opponent at the passer's feet, right before the ball: nothing gets past him that way.</summary>
    public static bool Blocks(Team opponents, Vector3 from, Vector3 way, float length)
    {
        const float atHisFeet = 4, shoulders = 1.3f;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && Beside(man, from, way, length) is { Along: > 0 and < atHisFeet, Off: < shoulders }) return true;
        return false;
    }

    /// <returns>1 for an opponent in the middle of the way, 0 when they are all farther from it than a leg reaches.</returns>
    public static float InTheWay(Team opponents, Vector3 from, Vector3 way, float length)
    {
        float nearest = LegsReach;
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && Beside(man, from, way, length) is { Along: > 0 } place && place.Along < length)
                nearest = MathF.Min(nearest, place.Off);
        return 1 - nearest / LegsReach;
    }

    /// <summary>Units to the nearest opponent; more than the longest that counts is no better.</summary>
    private static float RoomOf(Team opponents, SoccerPlayer man)
    {
        float room = AtHisSide;
        foreach (SoccerPlayer? enemy in opponents.Players)
            if (enemy != null) room = MathF.Min(room, Vector3.Distance(enemy.Position, man.Position));
        return room;
    }

    /// <summary>Where he stands beside a way: how far along it, and how far off.</summary>
    private static (float Along, float Off) Beside(SoccerPlayer man, Vector3 from, Vector3 way, float length)
    {
        Vector3 there = (man.Position - from).Flat();
        float along = Vector3.Dot(there, way) / length;
        return (along, (there - way * (along / length)).Length());
    }
}
