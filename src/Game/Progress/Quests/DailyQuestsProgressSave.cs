using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Quests;

/// <summary>One of the day's three tasks.</summary>
public sealed class DailyQuestProgressItem
{
    public int Id { get; init; }
    public int CurrentProgress { get; set; }
    /// <summary>With the part of a step that metres leave over; stays 0 where steps are whole.</summary>
    public double CurrentProgressF { get; set; }
    public int MaxProgress { get; init; }
    /// <summary>Nothing counts any more.</summary>
    public bool Completed { get; set; }
    /// <summary>Its coins are paid.</summary>
    [JsonPropertyName("claimed")] public bool IsClaimed { get; set; }
    /// <summary>Always false: the stored format has it.</summary>
    [JsonPropertyName("seen")] public bool WasSeen { get; init; }
    /// <summary>0 easy to 2 hard; also its key in the save.</summary>
    public int Difficulty { get; init; }
    /// <summary>What the task names: a cup, a sky, a team, a number of goals.</summary>
    public int VariableOne { get; init; }
    /// <summary>A stadium or a cup.</summary>
    public int VariableTwo { get; init; }

    [JsonIgnore] public bool IsClaimable => Completed && !IsClaimed;
}

/// <summary>A step of the ladder. Its terms stay as they were when it was begun, whatever the content says later.</summary>
public sealed class DailyQuestRewardProgressItem
{
    public int Id { get; init; }
    public int CurrentProgress { get; set; }
    public int MaxProgress { get; init; }
    public bool Completed { get; set; }
    [JsonPropertyName("claimed")] public bool IsClaimed { get; set; }
    [JsonPropertyName("seen")] public bool WasSeen { get; init; }
    public int KitId { get; init; }
    public DailyQuestRewardType Type { get; init; }
}

/// <summary>Both maps are read in the order in which they were filled: easy before hard, the ladder from its foot.</summary>
public sealed class DailyQuestsProgressSave
{
    public Dictionary<int, DailyQuestProgressItem> Progress { get; init; } = [];
    public Dictionary<int, DailyQuestRewardProgressItem> RewardProgress { get; init; } = [];

    /// <summary>End of the day for which the quests were given, in UTC. A preference keeps it.</summary>
    [JsonIgnore] public DateTime Timeout { get; internal set; }
}
