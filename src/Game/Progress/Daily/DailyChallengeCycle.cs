using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Daily;

/// <summary>A level of the present cycle.</summary>
public sealed class DailyChallengeCycleItem : BaseCareerProgressItem
{
    [JsonConstructor]
    internal DailyChallengeCycleItem() { }
    public DailyChallengeCycleItem(int levelId) : base(levelId) { }

    /// <summary>Best points booked, doubled where the cycle doubles.</summary>
    [JsonInclude] public int MaxScore { get; private set; }
    public void SetScore(int score) => MaxScore = score;
}

/// <summary>Five levels, won one after the other, and a special match for who leads then.</summary>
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

    /// <param name="numItems">0: as many as before.</param>
    public void Clear(int numItems)
    {
        SpecialMode = null;
        Slots = new DailyChallengeCycleItem?[numItems > 0 ? numItems : Slots.Length];
    }

    /// <summary>The first one is open at once. False when it is already there or there is no room.</summary>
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
