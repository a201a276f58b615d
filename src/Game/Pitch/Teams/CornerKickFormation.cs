namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>Points on the pitch, taken in order.</summary>
public class TeamPositionsBase(params Vector3[] positions)
{
    public int Count => positions.Length;

    /// <summary>Null if the list has no such point.</summary>
    public virtual Vector3? PositionByIndex(int index) => (uint)index < (uint)positions.Length ? positions[index] : null;
}

/// <summary>Where a team stands at a corner. Laid out for a corner at the right goal line (+x) and the bottom touch line (−z).</summary>
public sealed class CornerKickFormation(params Vector3[] positions) : TeamPositionsBase(positions)
{
    /// <summary>
    /// In squad order: full backs at the posts, centre backs in front of the goal, midfielders at the edge of the area, one striker upfield.
    /// </summary>
    public static readonly CornerKickFormation Defense = new(
        new(93.5f, 0, -10.5f), new(90, 0, -6), new(90, 0, 4), new(96, 0, 10), new(86, 0, -16),
        new(82, 0, -3), new(83, 0, 9), new(78, 0, 20), new(73, 0, -4), new(20, 0, 0));

    /// <summary>
    /// Nine points, because the last player takes the corner. Two players stay back, behind the striker who waits for a counter-attack, and the tall
    /// ones meet the ball in front of the goal.
    /// </summary>
    public static readonly CornerKickFormation Attack = new(
        new(12, 0, 9), new(87, 0, 8), new(87, 0, -3), new(5, 0, -9), new(80, 0, -24),
        new(66, 0, 14), new(62, 0, -8), new(84, 0, 17), new(91, 0, 1));
}
