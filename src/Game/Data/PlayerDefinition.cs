using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

public sealed record PlayerDefinitionName(string FirstName, string LastName, int Nationality);

/// <summary>A footballer. His teams are in <see cref="TeamPlayerDefinition"/>.</summary>
public sealed class PlayerDefinition
{
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    /// <summary>Below 1, he has no look of his own and uses his team's.</summary>
    public int FaceId { get; init; }
    [JsonInclude, JsonPropertyName("defName"), JsonRequired] internal PlayerDefinitionName? DefName { get; init; }

    [JsonConstructor]
    internal PlayerDefinition() { }
    public PlayerDefinition(int id, PlayerDefinitionName? name, int faceId) => (ID, DefName, FaceId) = (id, name, faceId);

    [JsonIgnore] public string FirstName => DefName?.FirstName ?? "";
    [JsonIgnore] public string LastName => DefName?.LastName ?? "";
    [JsonIgnore] public int Nationality => DefName?.Nationality ?? 0;
}

/// <summary>A footballer's place in a team.</summary>
public sealed class TeamPlayerDefinition
{
    private PlayerDefinition? person;

    [JsonInclude, JsonRequired] public int PlayerId { get; internal set; }
    [JsonInclude, JsonRequired] public int TeamId { get; internal set; }
    [JsonInclude] public int JerseyNumber { get; internal set; } = 9;
    [JsonInclude] public bool IsCaptain { get; internal set; }

    [JsonConstructor]
    internal TeamPlayerDefinition() { }
    public TeamPlayerDefinition(int playerId, int teamId, int jerseyNumber, bool captain) =>
        (PlayerId, TeamId, JerseyNumber, IsCaptain) = (playerId, teamId, jerseyNumber, captain);

    public void SetRefPlayer(PlayerDefinition? p) => person = p;

    [JsonIgnore] public int FaceId => person?.FaceId ?? 0;
    [JsonIgnore] public string FirstName => person?.FirstName ?? "";
    [JsonIgnore] public string LastName => person?.LastName ?? "";
    [JsonIgnore] public int Nationality => person?.Nationality ?? 0;

    /// <summary>True if something changed.</summary>
    public bool Update(int teamId, int jerseyNumber, bool captain)
    {
        if ((TeamId, JerseyNumber, IsCaptain) == (teamId, jerseyNumber, captain)) return false;
        (TeamId, JerseyNumber, IsCaptain) = (teamId, jerseyNumber, captain);
        return true;
    }
}
