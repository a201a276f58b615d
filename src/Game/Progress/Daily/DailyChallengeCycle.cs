using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Daily;

/// <summary>A level of the current cycle.</summary>
public sealed class DailyChallengeCycleItem : BaseCareerProgressItem
{
    [JsonConstructor]
    internal DailyChallengeCycleItem() { }
    public DailyChallengeCycleItem(int levelId) : base(levelId) { }

    /// <summary>The best score, doubled if the cycle has double rewards.</summary>
    [JsonInclude] public int MaxScore { get; private set; }
    public void SetScore(int score) => MaxScore = score;
}

/// <summary>Five levels to win one after another, and a special match for the player if he then leads the ranking.</summary>
public sealed class DailyChallengeCycle
{
    [JsonConstructor]
    internal DailyChallengeCycle() { }
    public DailyChallengeCycle(int numItems) => Clear(numItems);

    [JsonInclude, JsonPropertyName("items")] internal DailyChallengeCycleItem?[] Slots { get; set; } = [];
    [JsonInclude] public DailyChallengeCycleItem? SpecialMode { get; private set; }

    [JsonIgnore] public IEnumerable<DailyChallengeCycleItem> Items => Slots.OfType<DailyChallengeCycleItem>();
    public int NumItems => Slots.Length;
    public DailyChallengeCycleItem? GetItem(int levelId) => Items.FirstOrDefault(i => i.LevelId == levelId);
    public DailyChallengeCycleItem? GetItemByIndex(int index) => index >= 0 && index < Slots.Length ? Slots[index] : null;
    public int GetIndexByItem(int levelId) => Array.FindIndex(Slots, i => i?.LevelId == levelId);

    /// <param name="numItems">0 keeps the number of levels.</param>
    public void Clear(int numItems)
    {
        SpecialMode = null;
        Slots = new DailyChallengeCycleItem?[numItems > 0 ? numItems : Slots.Length];
    }

    /// <summary>Adds a level; the first one is open at once. Returns false if it is already there, or if there is no room.</summary>
    public bool AddItem(int levelId, out DailyChallengeCycleItem? item)
    {
        item = null;
        for (int i = 0; i < Slots.Length; i++)
        {
            if (Slots[i] is { } there && there.LevelId != levelId) continue;
            bool isNew = Slots[i] == null;
            item = Slots[i] ??= new DailyChallengeCycleItem(levelId) { Open = i == 0 };
            return isNew;
        }
        return false;
    }

    public void SetSpecialMode(int levelId) => SpecialMode = new DailyChallengeCycleItem(levelId);
}
