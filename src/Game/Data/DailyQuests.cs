using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>A small daily task.</summary>
public sealed class DailyQuestDefinition
{
    /// <summary>One of the quest numbers in <see cref="Core"/>.</summary>
    [JsonRequired] public int Id { get; init; }
    /// <summary>From 1 to 3: always an easy, medium or hard quest. 0: any of them.</summary>
    public int ForcedDifficulty { get; set; }
    /// <summary>The amount to reach: one number per difficulty, or a single one if the difficulty is fixed.</summary>
    [JsonRequired] public int[] Values { get; init; } = [];
    /// <summary>Name of its icon.</summary>
    [JsonRequired] public string Icon { get; init; } = "";
    /// <summary>If false, nobody gets this quest any more.</summary>
    public bool IsActive { get; set; } = true;

    [JsonIgnore] public string Title => Loc.Get($"quest_{Id}_title");
    /// <summary>Up to three placeholders are filled in for the day's task.</summary>
    [JsonIgnore] public string LocalizedDescription => Loc.Get($"quest_{Id}_desc");

    public bool Fits(int difficulty) => IsActive && (ForcedDifficulty <= 0 || ForcedDifficulty == difficulty + 1);
    public int ValueAt(int difficulty) => Values[ForcedDifficulty > 0 ? 0 : difficulty];
}

/// <summary>Stored as a number.</summary>
public enum DailyQuestRewardType { None, Coins, Kit }

/// <summary>A step of the ladder of quest rewards.</summary>
/// <param name="Quests">Quests to finish since the previous step.</param>
/// <param name="KitId">A kit that isn't for sale; 0 for coins.</param>
public sealed record DailyQuestRewardDefinition(int Id, DailyQuestRewardType Type, int Quests, int KitId = 0);

public sealed class DailyQuestsDatabase
{
    [JsonInclude, JsonPropertyName("quests"), JsonRequired] internal DailyQuestDefinition[] Quests { get; init; } = [];
    /// <summary>The lowest step first.</summary>
    [JsonInclude, JsonPropertyName("rewards"), JsonRequired] internal DailyQuestRewardDefinition[] Rewards { get; init; } = [];

    [JsonIgnore] public IEnumerable<DailyQuestDefinition> AllQuests => Quests.Where(q => q.IsActive);
    [JsonIgnore] public IEnumerable<DailyQuestRewardDefinition> AllRewards => Rewards;

    public DailyQuestDefinition? GetQuestDefinition(int id, bool activeOnly) => Array.Find(Quests, q => q.Id == id && (q.IsActive || !activeOnly));
}
