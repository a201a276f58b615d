namespace Corvane.Dravolin.Progress;

/// <summary>A player whose name or number the user has changed.</summary>
public sealed class TeamCustomizationPlayer
{
    public int Id { get; set; }
    public string FirstName { get; set; } = "";
    public string LastName { get; set; } = "";
    public int JerseyNumber { get; set; }
    /// <summary>The team in which the player was first edited. The number is for this team.</summary>
    public int TeamId { get; set; }
    /// <summary>The number in the player's other team. 0 for the original one.</summary>
    public int OtherNumber { get; set; }

    public int NumberIn(TeamPlayerDefinition place) =>
        place.TeamId == TeamId ? JerseyNumber : OtherNumber > 0 ? OtherNumber : place.JerseyNumber;

    public void SetNumber(TeamPlayerDefinition place, int number)
    {
        if (place.TeamId == TeamId) JerseyNumber = number;
        else OtherNumber = number == place.JerseyNumber ? 0 : number;
    }
}

/// <summary>A team whose name or captain the user has changed.</summary>
public sealed class TeamCustomizationTeam
{
    public int Id { get; set; }
    /// <summary>0 for the default one.</summary>
    public int CaptainId { get; set; }
    public string? TeamName { get; set; }
    public string? TeamAbbreviation { get; set; }
}

public sealed class TeamCustomizationSave : IVersionedRecord
{
    public Dictionary<int, TeamCustomizationPlayer> CustomPlayers { get; set; } = [];
    public Dictionary<int, TeamCustomizationTeam> CustomTeams { get; set; } = [];
    public int Version { get; set; }

    public IEnumerable<TeamCustomizationPlayer> GetAllEditedPlayers() => CustomPlayers.Values;

    public void SetPlayer(TeamCustomizationPlayer edit)
    {
        CustomPlayers[edit.Id] = edit;
        MarkTeam(edit.TeamId);
    }

    /// <summary>Lists the team as edited.</summary>
    public void MarkTeam(int teamId) => CustomTeams.TryAdd(teamId, new TeamCustomizationTeam { Id = teamId });

    /// <summary>Older saves have edited players without their teams: adds these teams. Returns true if there were any.</summary>
    public bool CustomTeamsCheck()
    {
        if (CustomTeams.Count > 0) return false;
        foreach (TeamCustomizationPlayer player in CustomPlayers.Values) MarkTeam(player.TeamId);
        return CustomTeams.Count > 0;
    }
}
