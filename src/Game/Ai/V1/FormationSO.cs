namespace Corvane.Dravolin.Ai.V1;

/// <summary>A position in a formation, as cells of the grid, for the team that defends the left goal.</summary>
/// <param name="AttackRegionIndex">Where he belongs while his team attacks.</param>
/// <param name="DefenseRegionIndex">Where he belongs while it defends.</param>
/// <param name="MoveStartIndex">Together with the next one, the corners of his own area.</param>
public sealed record FormationPosition(int AttackRegionIndex, int DefenseRegionIndex, int MoveStartIndex, int MoveEndIndex, PlayerRole Role);

/// <summary>A formation as the first generation needs it, converted from a present-day one.</summary>
public sealed class FormationSO(FormationPosition[] positions)
{
    // Cells that belong to his area around the way from one place to the other.
    private const int Back = 3;
    private const int Ahead = 5;
    private const int ForwardsAhead = 14; // forwards go up to the goal
    private const int Aside = 5;

    /// <summary>The goalkeeper first, then in the order of the squad.</summary>
    public FormationPosition[] Positions => positions;

    public FormationPosition? GetPositionByRole(PlayerRolePosition position, PlayerRoleSide side) =>
        Array.Find(positions, p => p.Role.Position == position && p.Role.Side == side);

    public static FormationSO From(AITeamFormation formation, RegionFactory grid) =>
        new([.. formation.Positions.OrderBy(p => p.Type != TeamPositionType.Goalkeeper).Select(p => From(p, grid))]);

    private static FormationPosition From(TeamFormationPosition place, RegionFactory grid)
    {
        (int X, int Y) back = Cell(place.DefendingPosition), front = Cell(place.AttackingPosition);
        (int X, int Y) least = (Math.Min(back.X, front.X), Math.Min(back.Y, front.Y)), most = (Math.Max(back.X, front.X), Math.Max(back.Y, front.Y));
        int ahead = place.Type == TeamPositionType.Attacker ? ForwardsAhead : Ahead;
        bool keeper = place.Type == TeamPositionType.Goalkeeper;
        return new FormationPosition(Index(front, 0, 0), Index(back, 0, 0),
            keeper ? Index(back, 0, 0) : Index(least, -Back, -Aside), keeper ? Index(back, 0, 0) : Index(most, ahead, Aside),
            new PlayerRole(place.Type.Role(), keeper ? PlayerRoleSide.Center : (PlayerRoleSide)place.Side));

        // Formations are laid out for the right half, so the left team's are turned round.
        (int, int) Cell(Vector3 p) => ((int)((-p.X - grid.FieldStart.X) / grid.RegionWidth), (int)((-p.Z - grid.FieldStart.Z) / grid.RegionHeight));

        int Index((int X, int Y) cell, int dx, int dy) => grid.PosToIndex(
            Math.Clamp(cell.X + dx, 0, grid.NumRegionsX - 1), Math.Clamp(cell.Y + dy, 0, grid.NumRegionsY - 1));
    }
}
