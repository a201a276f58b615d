namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>Which family of controllers and thinking a team uses.</summary>
public enum TeamGeneration { Unknown, First, Second }

/// <summary>Role in the formation.</summary>
public enum TeamPositionType
{
    /// <summary>No role; as a question: any.</summary>
    UFO,
    Goalkeeper,
    Defender,
    Midfielder,
    Attacker,
}

public enum TeamPositionSide
{
    /// <summary>As a question: any.</summary>
    Unknown,
    Left,
    Center,
    Right,
}

public static class Roles
{
    /// <summary>The same, as the records of competitions count it.</summary>
    public static PlayerRolePosition Role(this TeamPositionType type) => type switch
    {
        TeamPositionType.Goalkeeper => PlayerRolePosition.Goalkeeper,
        TeamPositionType.Defender => PlayerRolePosition.Defender,
        TeamPositionType.Midfielder => PlayerRolePosition.Midfielder,
        TeamPositionType.Attacker => PlayerRolePosition.Attacker,
        _ => PlayerRolePosition.None,
    };
}
