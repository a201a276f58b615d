namespace Corvane.Dravolin.Data;

/// <summary>A position in the line-up.</summary>
public sealed record PlayerRole(PlayerRolePosition Position, PlayerRoleSide Side)
{
    /// <summary>The eleven positions in squad order.</summary>
    public static readonly IReadOnlyList<PlayerRole> Squad =
    [
        new(PlayerRolePosition.Goalkeeper, PlayerRoleSide.None),
        new(PlayerRolePosition.Defender, PlayerRoleSide.Left), new(PlayerRolePosition.Defender, PlayerRoleSide.Center),
        new(PlayerRolePosition.Defender, PlayerRoleSide.Center), new(PlayerRolePosition.Defender, PlayerRoleSide.Right),
        new(PlayerRolePosition.Midfielder, PlayerRoleSide.Left), new(PlayerRolePosition.Midfielder, PlayerRoleSide.Center),
        new(PlayerRolePosition.Midfielder, PlayerRoleSide.Center), new(PlayerRolePosition.Midfielder, PlayerRoleSide.Right),
        new(PlayerRolePosition.Attacker, PlayerRoleSide.Center), new(PlayerRolePosition.Attacker, PlayerRoleSide.Center),
    ];

    /// <summary>For example "GK" or "DL".</summary>
    public override string ToString() => Position == PlayerRolePosition.Goalkeeper ? "GK" : Position switch
    {
        PlayerRolePosition.Defender => "D", PlayerRolePosition.Midfielder => "M", PlayerRolePosition.Attacker => "F", _ => "",
    } + Side switch
    {
        PlayerRoleSide.Left => "L", PlayerRoleSide.Center => "C", PlayerRoleSide.Right => "R", _ => "",
    };
}
