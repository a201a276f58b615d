namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>Which family of controllers and AI a team uses.</summary>
public enum TeamGeneration { Unknown, First, Second }

/// <summary>Role in the formation.</summary>
public enum TeamPositionType
{
    /// <summary>No role. In a search: any role.</summary>
    UFO,
    Goalkeeper,
    Defender,
    Midfielder,
    Attacker,
}

public enum TeamPositionSide
{
    /// <summary>In a search: any side.</summary>
    Unknown,
    Left,
    Center,
    Right,
}

public static class Roles
{
    /// <summary>The same role as competition records name it.</summary>
    public static PlayerRolePosition Role(this TeamPositionType type) => type switch
    {
        TeamPositionType.Goalkeeper => PlayerRolePosition.Goalkeeper,
        TeamPositionType.Defender => PlayerRolePosition.Defender,
        TeamPositionType.Midfielder => PlayerRolePosition.Midfielder,
        TeamPositionType.Attacker => PlayerRolePosition.Attacker,
        _ => PlayerRolePosition.None,
    };
}
