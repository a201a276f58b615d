using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>
/// All footballers and their places in teams. The places of a team are in squad order: the goalkeeper first, then the positions of the formation.
/// </summary>
public sealed class PlayerDatabase
{
    /// <summary>The order in which free shirt numbers are suggested.</summary>
    private static readonly int[] SlotJerseys = [1, 2, 3, 4, 6, 11, 5, 8, 7, 9, 10];

    [JsonInclude, JsonPropertyName("players"), JsonRequired] internal PlayerDefinition[] Persons { get; init; } = [];
    [JsonInclude, JsonPropertyName("playersToTeams"), JsonRequired] internal TeamPlayerDefinition[] PlayersToTeams { get; init; } = [];

    private Dictionary<int, int>? places;

    [JsonIgnore] public IEnumerable<PlayerDefinition> Players => Persons;
    [JsonIgnore] public IEnumerable<TeamPlayerDefinition> TeamPlayers => PlayersToTeams;
    [JsonIgnore] public int MaxPlayedID => Math.Max(0, Persons.Select(p => p.ID).DefaultIfEmpty().Max());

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

    public bool UpdateExistingPlayer(PlayerDefinition playerDef)
    {
        int place = PlaceOf(playerDef.ID);
        if (place >= 0) Persons[place] = playerDef;
        return place >= 0;
    }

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

    public int GetTeamPlayersCount(int teamId) => PlayersToTeams.Count(e => e.TeamId == teamId);

    public TeamPlayerDefinition? GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0)
    {
        foreach (TeamPlayerDefinition entry in PlayersToTeams)
            if (entry.PlayerId == id && (entry.TeamId == teamId || alternativeTeamId > 0 && entry.TeamId == alternativeTeamId))
                return Link(entry);
        return null;
    }

    public int GetFreeJersey(int teamId)
    {
        HashSet<int> taken = [.. PlayersToTeams.Where(e => e.TeamId == teamId && e.JerseyNumber > 0).Select(e => e.JerseyNumber)];
        foreach (int number in SlotJerseys)
            if (!taken.Contains(number)) return number;
        for (int number = 12; number < 99; number++)
            if (!taken.Contains(number)) return number;
        return 99;
    }

    // ---------------------------------------------------------------- captains

    public TeamPlayerDefinition? GetDefaultTeamCaptain(int teamId) => GetPlayersByTeamId(teamId).FirstOrDefault(e => e.IsCaptain);

    // ---------------------------------------------------------------- persons without a team

    /// <summary>For 0, all players without a club. Otherwise players of that nationality without a national team.</summary>
    public IEnumerable<int> OrphanedPlayers(int nationality)
    {
        TeamType type = nationality == 0 ? TeamType.Club : TeamType.Nation;
        HashSet<int> taken = nationality < 0 ? [] : [.. PlayersToTeams
            .Where(e => e.TeamId > 0 && Database.Teams?.GetTeamById(e.TeamId)?.Type == type).Select(e => e.PlayerId)];
        return Persons.Where(p => (nationality == 0 || p.Nationality == nationality) && !taken.Contains(p.ID)).Select(p => p.ID);
    }

    public int GetRandomOrphanedPlayer(int nationality) =>
        OrphanedPlayers(nationality).ToList() is { Count: > 0 } all ? World.Current.Random.Pick(all) : 0;

    public int GetOrphanedPlayer(int nationality) => OrphanedPlayers(nationality).FirstOrDefault(id => id > 0);

    public IEnumerable<TeamDefinition?> GetPlayerTeams(int id) =>
        GetPlayerTeamIDs(id, includeEmpty: false).Select(e => Database.Teams?.GetTeamById(e.TeamId));

    public IEnumerable<TeamPlayerDefinition> GetPlayerTeamIDs(int id, bool includeEmpty) =>
        PlayersToTeams.Where(e => e.PlayerId == id && (includeEmpty || e.TeamId > 0));
}
