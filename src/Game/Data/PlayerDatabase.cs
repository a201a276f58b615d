using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>
/// All footballers and their places in teams. The places of a team are in squad order: the goalkeeper first, then the positions of the formation.
/// </summary>
public sealed class PlayerDatabase
{
    [JsonInclude, JsonPropertyName("players"), JsonRequired] internal PlayerDefinition[] Persons { get; init; } = [];
    [JsonInclude, JsonPropertyName("playersToTeams"), JsonRequired] internal TeamPlayerDefinition[] PlayersToTeams { get; init; } = [];

    private Dictionary<int, int>? places;

    // ---------------------------------------------------------------- persons

    private int PlaceOf(int id)
    {
        if (places == null)
        {
            places = new Dictionary<int, int>(Persons.Length);
            for (int i = 0; i < Persons.Length; i++) places.TryAdd(Persons[i].ID, i);
        }
        return places.GetValueOrDefault(id, -1);
    }

    public PlayerDefinition? GetPlayerById(int id) => PlaceOf(id) is var place and >= 0 ? Persons[place] : null;

    // ---------------------------------------------------------------- squads

    private TeamPlayerDefinition? Link(TeamPlayerDefinition entry)
    {
        if (GetPlayerById(entry.PlayerId) is not { } person) return null;
        entry.SetRefPlayer(person);
        return entry;
    }

    /// <summary>The squad in order, or in reverse. Skips places whose footballer is unknown.</summary>
    public IEnumerable<TeamPlayerDefinition> GetPlayersByTeamId(int teamId, bool reverse = false)
    {
        for (int i = 0; i < PlayersToTeams.Length; i++)
        {
            TeamPlayerDefinition entry = PlayersToTeams[reverse ? PlayersToTeams.Length - 1 - i : i];
            if (entry.TeamId == teamId && Link(entry) is { } linked) yield return linked;
        }
    }

    /// <summary><paramref name="playerPos"/> counts from 1. 0 or less chooses one of the first eleven at random.</summary>
    public TeamPlayerDefinition? GetPlayerByTeamId(int teamId, int playerPos)
    {
        int any = World.Current.Random.Range(0, 11);
        return GetPlayersByTeamId(teamId).ElementAtOrDefault(playerPos > 0 ? playerPos - 1 : any);
    }

    public TeamPlayerDefinition? GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0)
    {
        foreach (TeamPlayerDefinition entry in PlayersToTeams)
            if (entry.PlayerId == id && (entry.TeamId == teamId || alternativeTeamId > 0 && entry.TeamId == alternativeTeamId))
                return Link(entry);
        return null;
    }

    // ---------------------------------------------------------------- captains

    public TeamPlayerDefinition? GetDefaultTeamCaptain(int teamId) => GetPlayersByTeamId(teamId).FirstOrDefault(e => e.IsCaptain);

    // ---------------------------------------------------------------- persons without a team

    public IEnumerable<TeamPlayerDefinition> GetPlayerTeamIDs(int id) => PlayersToTeams.Where(e => e.PlayerId == id && e.TeamId > 0);
}
