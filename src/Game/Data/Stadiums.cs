using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

public sealed class StadiumDefinition : BaseDatabaseDefinition
{
    /// <summary>Number of the stadium's scene.</summary>
    [JsonRequired] public int SceneId { get; init; }
}

public sealed class StadiumDatabase : BaseLevelDatabase<StadiumDefinition>;
