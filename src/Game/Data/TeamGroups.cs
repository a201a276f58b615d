using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>The groups of a cup, or the leagues of the club career.</summary>
public sealed class DefaultTeamGroups
{
    [JsonInclude, JsonPropertyName("groups"), JsonRequired] internal DefaultTeamGroup?[] AllGroups { get; init; } = [];

    [JsonIgnore] public IEnumerable<DefaultTeamGroup> Groups => AllGroups.OfType<DefaultTeamGroup>();
    public DefaultTeamGroup? this[int index] => index >= 0 && index < AllGroups.Length ? AllGroups[index] : null;
    public DefaultTeamGroup? GetGroupForTeam(int teamId) => teamId <= 0 ? null : Groups.FirstOrDefault(g => g.HasTeam(teamId));
}

public sealed class DefaultTeamGroup
{
    public int GroupNum { get; init; }
    [JsonInclude, JsonRequired] internal int[] TeamIds { get; init; } = [];

    public int this[int index] => index >= 0 && index < TeamIds.Length ? TeamIds[index] : 0;
    [JsonIgnore] public IEnumerable<int> Teams => TeamIds.Where(id => id != 0);
    [JsonIgnore] public int NumTeams => TeamIds.Length;
    public int TeamIndex(int teamId) => Array.IndexOf(TeamIds, teamId);
    public bool HasTeam(int teamId) => TeamIndex(teamId) >= 0;
}
