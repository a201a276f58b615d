using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai.V1;

/// <summary>Columns of the grid that the players of a line don't cross, so that a team of the first generation keeps its shape.</summary>
public static class TeamLines
{
    /// <summary>The column of the opponents' last outfield player.</summary>
    public static int OffsideLineX(this Team team) =>
        Furthest(team.Game?.OtherTeam(team), PlayerRolePosition.None, ahead: team.FieldSide == FieldSide.Left) ?? 0;

    /// <summary>In defence, forwards stay ahead of the midfield. −1: no limit.</summary>
    public static int GetFormationLowerY(this Team team, RegionPlayer player, bool isDefending) =>
        isDefending && player.Role.Position == PlayerRolePosition.Attacker
            ? Furthest(team, PlayerRolePosition.Midfielder, ahead: team.FieldSide == FieldSide.Left) ?? -1 : -1;

    /// <summary>Nobody overtakes the line in front of him. −1: no limit.</summary>
    public static int GetFormationUpperY(this Team team, RegionPlayer player, bool isDefending)
    {
        PlayerRolePosition role = player.Role.Position;
        if (role is not (PlayerRolePosition.Defender or PlayerRolePosition.Midfielder)) return -1;
        bool forwards = role == PlayerRolePosition.Midfielder || isDefending;
        return Furthest(team, forwards ? PlayerRolePosition.Attacker : PlayerRolePosition.Midfielder, ahead: team.FieldSide != FieldSide.Left) ?? -1;
    }

    /// <param name="role">None means any outfield player.</param>
    /// <param name="ahead">The highest column instead of the lowest.</param>
    private static int? Furthest(Team? team, PlayerRolePosition role, bool ahead)
    {
        int? found = null;
        foreach (SoccerPlayer? p in team?.Players ?? [])
        {
            if (p is not RegionPlayer { Type: FieldObjectType.FieldPlayer, RegionByPos: { IsValid: true } at } man) continue;
            if (role != PlayerRolePosition.None && man.Role.Position != role) continue;
            found = found is not { } x ? at.X : ahead ? Math.Max(x, at.X) : Math.Min(x, at.X);
        }
        return found;
    }
}
