using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Quests;

/// <summary>One of the day's three quests.</summary>
public sealed class DailyQuestProgressItem
{
    public int Id { get; init; }
    public int CurrentProgress { get; set; }
    /// <summary>Progress with fractions, for quests that count metres. Otherwise 0.</summary>
    public double CurrentProgressF { get; set; }
    public int MaxProgress { get; init; }
    /// <summary>Finished, so nothing more is counted.</summary>
    public bool Completed { get; set; }
    /// <summary>Its coins have been paid.</summary>
    [JsonPropertyName("claimed")] public bool IsClaimed { get; set; }
    /// <summary>Always false. Only there for the file format.</summary>
    [JsonPropertyName("seen")] public bool WasSeen { get; init; }
    /// <summary>From 0, easy, to 2, hard. Also the quest's key in the save.</summary>
    public int Difficulty { get; init; }
    /// <summary>What the quest is about: a cup, a weather, a team or a number of goals.</summary>
    public int VariableOne { get; init; }
    /// <summary>A stadium or a cup.</summary>
    public int VariableTwo { get; init; }

    [JsonIgnore] public bool IsClaimable => Completed && !IsClaimed;
}

/// <summary>A step of the reward ladder. Its conditions stay as they were when it was created, even if the content changes.</summary>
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

/// <summary>Both dictionaries are read in the order in which they were filled: quests from easy to hard, reward steps from the first on.</summary>
public sealed class DailyQuestsProgressSave
{
    public Dictionary<int, DailyQuestProgressItem> Progress { get; init; } = [];
    public Dictionary<int, DailyQuestRewardProgressItem> RewardProgress { get; init; } = [];

    /// <summary>When the day of these quests ends, in UTC. Stored in a preference.</summary>
    [JsonIgnore] public DateTime Timeout { get; internal set; }
}
