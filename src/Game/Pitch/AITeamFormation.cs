using System.Numerics;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// One place of a formation, laid out for the team that defends the right (+x) goal; the left team gets it with x and z negated.
/// </summary>
public sealed class TeamFormationPosition
{
    public TeamPositionType Type { get; set; }
    public TeamPositionSide Side { get; set; }
    public Vector3 DefendingPosition { get; set; }
    public Vector3 AttackingPosition { get; set; }
    public Vector3 DefaultPosition { get; set; }

    public void SetDefendingPosition(Vector3 p) => DefendingPosition = p;
    public void SetAttackingPosition(Vector3 p) => AttackingPosition = p;
    public void SetDefaultPosition(Vector3 p) => DefaultPosition = p;
}

/// <summary>Eleven places, one of them the goalkeeper's. The last one takes kick-offs and corners.</summary>
public sealed class AITeamFormation(string name, params TeamFormationPosition?[]? positions)
{
    private readonly TeamFormationPosition?[] positions = positions ?? [];

    public string Name { get; } = name;
    public int NumPositions => positions.Length;

    public TeamFormationPosition? Position(int index) => (uint)index < (uint)positions.Length ? positions[index] : null;

    /// <summary>The first place that fits; <see cref="TeamPositionType.UFO"/> and <see cref="TeamPositionSide.Unknown"/> fit all.</summary>
    public TeamFormationPosition? FindPosition(TeamPositionType type, TeamPositionSide side) =>
        Positions.FirstOrDefault(p => (type == TeamPositionType.UFO || p.Type == type)
            && (side == TeamPositionSide.Unknown || p.Side == side));

    public IEnumerable<TeamFormationPosition> Positions => positions.OfType<TeamFormationPosition>();
}
