namespace Corvane.Dravolin.Data;

/// <summary>A player renamed or renumbered by the user.</summary>
public sealed class TeamCustomizationPlayer
{
    public int Id { get; set; }
    public string FirstName { get; set; } = "";
    public string LastName { get; set; } = "";
    public int JerseyNumber { get; set; }
    public int TeamId { get; set; }
}

/// <summary>A team renamed by the user, or led by another captain.</summary>
public sealed class TeamCustomizationTeam
{
    public int Id { get; set; }
    /// <summary>0: the usual one.</summary>
    public int CaptainId { get; set; }
    public string? TeamName { get; set; }
    public string? TeamAbbreviation { get; set; }
}

/// <summary>The user's own names, numbers and captains. They stand beside the registries and never change them.</summary>
public sealed class TeamCustomizationProgress
{
    public static TeamCustomizationProgress Instance => field ??= new TeamCustomizationProgress();

    /// <summary>Player edits count in every mode.</summary>
    public bool GetPlayerById(int playerId, out TeamCustomizationPlayer? item, bool isRealCareer)
    {
        item = null;
        return false;
    }

    /// <summary>Team edits count in the club career only.</summary>
    public bool GetTeamById(int teamId, out TeamCustomizationTeam? item, bool isRealCareer)
    {
        item = null;
        return false;
    }
}
