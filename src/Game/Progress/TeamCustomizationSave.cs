namespace Corvane.Dravolin.Progress;

/// <summary>A player whose name or number the user has changed.</summary>
public sealed class TeamCustomizationPlayer
{
    public int Id { get; set; }
    public string FirstName { get; set; } = "";
    public string LastName { get; set; } = "";
    public int JerseyNumber { get; set; }
    /// <summary>The team in which the player was edited.</summary>
    public int TeamId { get; set; }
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
        CustomTeams.TryAdd(edit.TeamId, new TeamCustomizationTeam { Id = edit.TeamId });
    }

    /// <summary>Older saves have edited players without their teams: adds these teams. Returns true if there were any.</summary>
    public bool CustomTeamsCheck()
    {
        if (CustomTeams.Count > 0) return false;
        foreach (TeamCustomizationPlayer player in CustomPlayers.Values)
            CustomTeams.TryAdd(player.TeamId, new TeamCustomizationTeam { Id = player.TeamId });
        return CustomTeams.Count > 0;
    }
}
