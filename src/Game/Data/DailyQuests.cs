using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>A small task that may be given for a day.</summary>
public sealed class DailyQuestDefinition
{
    /// <summary>One of the quest numbers of <see cref="Core"/>.</summary>
    [JsonRequired] public int Id { get; init; }
    /// <summary>1 to 3: it is given only as an easy, middling or hard one. 0: as any of them.</summary>
    public int ForcedDifficulty { get; set; }
    /// <summary>How much is asked for: one number for each difficulty, or a single one where that is forced.</summary>
    [JsonRequired] public int[] Values { get; init; } = [];
    /// <summary>Name of its sign.</summary>
    [JsonRequired] public string Icon { get; init; } = "";
    /// <summary>Off: it is given to nobody any more.</summary>
    public bool IsActive { get; set; } = true;

    [JsonIgnore] public string Title => Loc.Get($"quest_{Id}_title");
    /// <summary>With up to three gaps, which follow from the day's task.</summary>
    [JsonIgnore] public string LocalizedDescription => Loc.Get($"quest_{Id}_desc");

    public bool Fits(int difficulty) => IsActive && (ForcedDifficulty <= 0 || ForcedDifficulty == difficulty + 1);
    public int ValueAt(int difficulty) => Values[ForcedDifficulty > 0 ? 0 : difficulty];
}

/// <summary>Stored as a number.</summary>
public enum DailyQuestRewardType { None, Coins, Kit }

/// <summary>A step of the ladder that finished quests lead up.</summary>
/// <param name="Quests">So many quests lead to it from the one before.</param>
/// <param name="KitId">A kit that cannot be bought; 0 for coins.</param>
public sealed record DailyQuestRewardDefinition(int Id, DailyQuestRewardType Type, int Quests, int KitId = 0);

public sealed class DailyQuestsDatabase
{
    [JsonInclude, JsonPropertyName("quests"), JsonRequired] internal DailyQuestDefinition[] Quests { get; init; } = [];
    /// <summary>From the lowest step up.</summary>
    [JsonInclude, JsonPropertyName("rewards"), JsonRequired] internal DailyQuestRewardDefinition[] Rewards { get; init; } = [];

    [JsonIgnore] public IEnumerable<DailyQuestDefinition> AllQuests => Quests.Where(q => q.IsActive);
    [JsonIgnore] public IEnumerable<DailyQuestRewardDefinition> AllRewards => Rewards;

    public DailyQuestDefinition? GetQuestDefinition(int id, bool activeOnly) => Array.Find(Quests, q => q.Id == id && (q.IsActive || !activeOnly));
}
