using System.Text.Json;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Data;

/// <summary>
/// How a level is scored: its limits, and the ranks for its stars. It is part of the level's own file, and applies unless a competition overrides it.
/// </summary>
public sealed record LevelTrial
{
    /// <summary>Unknown means a plain drill: a number of successes within a number of attempts.</summary>
    public LevelChallengeType Type { get; init; }
    internal bool IsRanked => Type != LevelChallengeType.Unknown;
    public LevelChallengeTypeFlag Shows { get; init; }
    public int Objectives { get; set; } = 3;
    public int Attempts { get; set; } = 10;
    /// <summary>Thresholds for one, two and three stars.</summary>
    public int[] Ranks { get; set; } = [];
    /// <summary>Thresholds for swiping, if that achieves less or more. Empty: the same.</summary>
    public int[] SwipeRanks { get; set; } = [];

    /// <summary>Reads only this part of a file in Levels. Null if it is missing or broken; the check of levels reports that.</summary>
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
