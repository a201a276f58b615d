using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress;

/// <summary>Statistics of a team's players in one competition. Part of its saved progress.</summary>
public sealed class TeamStats
{
    [JsonInclude, JsonPropertyName("teamId")] public int TeamId { get; internal set; }
    [JsonInclude, JsonPropertyName("gameType")] public GameType Type { get; internal set; }
    [JsonInclude, JsonPropertyName("playerStats")] internal Dictionary<int, PlayerStats>? Players { get; set; }

    [JsonConstructor]
    internal TeamStats() { }
    public TeamStats(int teamId) => TeamId = teamId;
    public TeamStats(int teamId, GameType type) : this(teamId) => (Type, Players) = (type, new Dictionary<int, PlayerStats>(11));

    public void AddPlayer(int playerId) => (Players ??= []).Add(playerId, new PlayerStats(playerId));
    public PlayerStats? GetStatsForPlayer(int id) => Players?.GetValueOrDefault(id);

    /// <summary>Another team takes over these statistics, player by player.</summary>
    internal (int Man, int Heir)[] HandOver(int team)
    {
        Players ??= [];
        (int Man, int Heir)[] men = [.. Players.Keys.Zip(Database.Players!.GetPlayersByTeamId(team).Select(p => p.PlayerId))];
        Dictionary<int, PlayerStats> theirs = [];
        foreach ((int man, int heir) in men)
        {
            theirs.Add(heir, Players[man]);
            theirs[heir].PlayerId = heir;
        }
        (TeamId, Players) = (team, theirs);
        return men;
    }

    public void AddMatchPlayedFor(IEnumerable<int>? ids)
    {
        foreach (int id in ids ?? []) GetStatsForPlayer(id)?.AddMatchPlayed();
    }
}
