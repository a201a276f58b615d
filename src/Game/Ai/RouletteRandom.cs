namespace Corvane.Dravolin.Ai;

/// <summary>
/// Picks one of several numbers, each with its own chance. A round is <see cref="Clear"/>, <see cref="AddItem"/> for every number that can be picked
/// now, <see cref="AfterClear"/>, then the picks. A lowered chance stays lowered as long as its number is added again.
/// </summary>
public sealed class RouletteRandom(RandomSource random, int defaultValue = 0)
{
    private readonly List<Slot> slots = new(11);
    private int range, lastItem;

    private struct Slot
    {
        public int Id, Chance, Default;
        public bool Fresh;
    }

    public void Clear()
    {
        for (int i = 0; i < slots.Count; i++) slots[i] = slots[i] with { Fresh = false };
        range = 0;
        lastItem = defaultValue;
    }

    public void AddItem(int id, int defaultChance = 10)
    {
        lastItem = id;
        int i = Find(id);
        if (i < 0)
        {
            slots.Add(new Slot { Id = id, Chance = defaultChance, Default = defaultChance, Fresh = true });
            range += defaultChance;
        }
        else if (!slots[i].Fresh) slots[i] = slots[i] with { Default = defaultChance, Fresh = true };
    }

    /// <summary>Forgets numbers that were not added again.</summary>
    public void AfterClear()
    {
        for (int i = slots.Count - 1; i >= 0; i--)
            if (!slots[i].Fresh) slots.RemoveAt(i);
        UpdateRange();
    }

    /// <summary>The default value if nothing has a chance. A single number is always picked.</summary>
    public int GetRandomItem()
    {
        if (slots.Count == 1) return lastItem;
        if (range <= 0) return defaultValue;
        int left = random.Range(1, range + 1);
        for (int i = 0; i < slots.Count; i++)
        {
            if (slots[i].Chance <= 0) continue;
            left -= slots[i].Chance;
            if (left <= 0) return slots[i].Id;
        }
        return defaultValue;
    }

    /// <summary>Makes a number that has just come less likely to come again.</summary>
    public void ApplyOffset(int id)
    {
        int i = Find(id);
        if (i < 0) return;
        if (slots[i].Chance == slots[i].Default)
            for (int k = 0; k < slots.Count; k++) slots[k] = slots[k] with { Chance = slots[k].Default };
        slots[i] = slots[i] with { Chance = Math.Max(0, slots[i].Chance - 5) };
        UpdateRange();
    }

    private void UpdateRange()
    {
        range = 0;
        for (int i = 0; i < slots.Count; i++) range += slots[i].Chance;
    }

    private int Find(int id)
    {
        for (int i = 0; i < slots.Count; i++)
            if (slots[i].Id == id) return i;
        return -1;
    }
}
