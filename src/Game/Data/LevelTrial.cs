using System.Text.Json;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Data;

/// <summary>
/// How a level is scored: limits, and ranks for its stars. It stands in the level's own file, and counts wherever a
/// competition says nothing else.
/// </summary>
public sealed record LevelTrial
{
    /// <summary>Unknown: a plain drill, so many successes in so many attempts.</summary>
    public LevelChallengeType Type { get; init; }
    internal bool IsRanked => Type != LevelChallengeType.Unknown;
    public LevelChallengeTypeFlag Shows { get; init; }
    public int Objectives { get; set; } = 3;
    public int Attempts { get; set; } = 10;
    /// <summary>Thresholds of one, two and three stars.</summary>
    public int[] Ranks { get; set; } = [];
    /// <summary>Those for fingers that swipe, where these reach less or more; none: the same.</summary>
    public int[] SwipeRanks { get; set; } = [];

    /// <summary>Of a file in Levels, whose other parts only the pitch understands. Null: none, or the level's own check complains.</summary>
    internal static LevelTrial? Read(ContentFolder folder, string level)
    {
        string file = $"Levels/{level}.json";
        if (!folder.Exists(file)) return null;
        try
        {
            return folder.ReadJson(file).TryGetProperty("trial", out JsonElement trial) ? trial.Deserialize(GameJson.Default.LevelTrial) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
