using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>One position of a formation, laid out for the team that defends the right (+x) goal. For the left team, x and z are negated.</summary>
public sealed class TeamFormationPosition
{
    [JsonRequired] public TeamPositionType Type { get; init; }
    [JsonRequired] public TeamPositionSide Side { get; init; }
    [JsonRequired] public Vector3 DefendingPosition { get; init; }
    [JsonRequired] public Vector3 DefaultPosition { get; init; }
    [JsonRequired] public Vector3 AttackingPosition { get; init; }

    /// <summary>The role as line-ups name it.</summary>
    [JsonIgnore] public PlayerRole Role => new(Type.Role(), (PlayerRoleSide)Side);
}

/// <summary>
/// Eleven positions in the order of <see cref="PlayerRole.Squad"/>: the player listed as left back plays there. The last one takes kick-offs and
/// corners.
/// </summary>
public sealed class AITeamFormation
{
    [JsonInclude, JsonPropertyName("positions"), JsonRequired] internal TeamFormationPosition?[] Places { get; init; } = [];

    [JsonIgnore] public int NumPositions => Places.Length;
    [JsonIgnore] public IEnumerable<TeamFormationPosition> Positions => Places.OfType<TeamFormationPosition>();

    public TeamFormationPosition? Position(int index) => (uint)index < (uint)Places.Length ? Places[index] : null;

    /// <summary>The first place that fits; <see cref="TeamPositionType.UFO"/> and <see cref="TeamPositionSide.Unknown"/> fit all.</summary>
    public TeamFormationPosition? FindPosition(TeamPositionType type, TeamPositionSide side) =>
        Positions.FirstOrDefault(p => (type == TeamPositionType.UFO || p.Type == type)
            && (side == TeamPositionSide.Unknown || p.Side == side));

    /// <summary>Half of the teams play with three strikers, so that matches differ.</summary>
    public static AITeamFormation Of(int teamId) => Load(teamId % 2 == 0 ? "4-4-2" : "4-3-3");

    /// <summary>Reads a file from the folder Formations, for example "4-4-2".</summary>
    public static AITeamFormation Load(string name)
    {
        if (Known.Value.TryGetValue(name, out AITeamFormation? known)) return known;
        return Known.Value[name] = new ContentReader(World.Current.Content).Read("Formations/" + name, FormationJson.Default.AITeamFormation)
            ?? throw new InvalidDataException($"there is no sound formation '{name}'");
    }

    /// <summary>Each formation is read only once.</summary>
    private static readonly OnePerWorld<Dictionary<string, AITeamFormation>> Known = new(static () => []);
}

[JsonSourceGenerationOptions(JsonSerializerDefaults.Strict, PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    GenerationMode = JsonSourceGenerationMode.Metadata,
    ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, Converters = [typeof(WordJson), typeof(VectorJson)])]
[JsonSerializable(typeof(AITeamFormation))]
internal sealed partial class FormationJson : JsonSerializerContext;
