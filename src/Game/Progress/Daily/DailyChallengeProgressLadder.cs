using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Daily;

/// <summary>One of the eleven players in the ranking.</summary>
public sealed class DailyChallengeProgressLadderItem
{
    private const int UsualThreshold = 50;

    [JsonConstructor]
    internal DailyChallengeProgressLadderItem() { }
    public DailyChallengeProgressLadderItem(string name, int aiThreshold, bool isPc) => (PlayerName, AiThreshold, IsPc) = (name, aiThreshold, isPc);
    internal DailyChallengeProgressLadderItem(string name, bool isPc) : this(name, isPc ? 0 : UsualThreshold, isPc) { }

    [JsonInclude] public string PlayerName { get; private set; } = "";
    [JsonInclude] public int Points { get; private set; }
    /// <summary>This is the user.</summary>
    [JsonInclude] public bool IsPc { get; private set; }
    /// <summary>Skill of a rival, up to 100.</summary>
    [JsonInclude] public int AiThreshold { get; private set; }
    [JsonInclude] public int CycleNum { get; private set; }
    /// <summary>Levels won in this cycle.</summary>
    [JsonInclude] public int RoundNum { get; private set; }

    internal DailyChallengeProgressLadderItem Copy() => (DailyChallengeProgressLadderItem)MemberwiseClone();

    public void AddPoints(int points, bool incRound)
    {
        Points += points;
        if (incRound) RoundNum++;
    }

    /// <summary>Replaces the points of a level that was played again.</summary>
    public void ResetPoints(int oldPoints, int newPoints) => Points = Math.Max(0, Points - oldPoints) + newPoints;

    public void ResetRound() => RoundNum = 0;

    /// <summary>Lets a rival play a level, with a random result.</summary>
    public void PlayRandom(BaseChallengeDefinition level, bool incRound, bool atLeastOneStar)
    {
        if (IsPc) return;
        int skill = Math.Clamp(AiThreshold, 0, 100);
        int rank = Draw() <= skill ? 2
            : Draw() <= Math.Min(skill, 90) + 10 ? 1
            : atLeastOneStar || Draw() <= Math.Min(skill + 20, 100) ? 0 : -1;
        AddPoints(rank < 0 ? 0 : BaseChallengeDefinition.GetRankScore(level, rank), incRound);

        static int Draw() => World.Current.Random.Range(0, 101);
    }
}

/// <summary>Most points first. With equal points, the user comes first.</summary>
public sealed class DailyChallengeProgressLadderItemComparer : IComparer<DailyChallengeProgressLadderItem?>
{
    public int Compare(DailyChallengeProgressLadderItem? x, DailyChallengeProgressLadderItem? y)
    {
        if (x == null || y == null) return (x == null).CompareTo(y == null);
        if (x.Points != y.Points) return y.Points.CompareTo(x.Points);
        if (x.IsPc || y.IsPc) return y.IsPc.CompareTo(x.IsPc);
        return Utils.CompareNames(x.PlayerName, y.PlayerName);
    }
}

/// <summary>The ranking: the player and ten rivals in one of five divisions.</summary>
public sealed class DailyChallengeProgressLadder
{
    /// <summary>Divisions are counted from 0.</summary>
    public const int MaxDivision = 4;

    [JsonConstructor]
    internal DailyChallengeProgressLadder() { }
    public DailyChallengeProgressLadder(int numItems) => Slots = new DailyChallengeProgressLadderItem?[Math.Max(0, numItems)];

    [JsonInclude, JsonPropertyName("items")] internal DailyChallengeProgressLadderItem?[] Slots { get; set; } = [];
    [JsonInclude] public int CurrentDivision { get; private set; }

    public int NextDivision() => CurrentDivision = Math.Clamp(CurrentDivision + 1, 0, MaxDivision);

    public int NumItems => Slots.Length;
    [JsonIgnore] public IEnumerable<DailyChallengeProgressLadderItem> Items => Slots.OfType<DailyChallengeProgressLadderItem>();
    public DailyChallengeProgressLadderItem? GetItem(int index) => index >= 0 && index < Slots.Length ? Slots[index] : null;
    public DailyChallengeProgressLadderItem? GetPcPlayer() => Items.FirstOrDefault(i => i.IsPc);
    public bool HasPlayer(string name) => Items.Any(i => i.PlayerName == name);

    public void AddPlayer(string name, bool isPc)
    {
        int free = Array.IndexOf(Slots, null);
        if (free >= 0) Slots[free] = new DailyChallengeProgressLadderItem(name, isPc);
    }

    /// <summary>Picks unused names. If there are none left, uses numbered ones.</summary>
    public void AddPlayers(int count, bool isPc)
    {
        string[] free = [.. (Database.LadderNames?.Names ?? []).Where(n => !HasPlayer(n)).Distinct()];
        Utils.Reshuffle(free);
        for (int i = 0; i < count; i++) AddPlayer(i < free.Length ? free[i] : $"Player {i + 1}", isPc);
    }

    public void ResetRounds()
    {
        foreach (DailyChallengeProgressLadderItem item in Items) item.ResetRound();
    }

    public void Clear() => Array.Clear(Slots);

    /// <summary>Removes the leader; all others move up.</summary>
    public DailyChallengeProgressLadderItem? PromoteFirst()
    {
        if (Slots.Length == 0) return null;
        DailyChallengeProgressLadderItem? first = Slots[0];
        Array.Copy(Slots, 1, Slots, 0, Slots.Length - 1);
        Slots[^1] = null;
        return first;
    }

    public void Sort() => Array.Sort(Slots, new DailyChallengeProgressLadderItemComparer());
}
