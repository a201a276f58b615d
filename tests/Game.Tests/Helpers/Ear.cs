namespace Corvane.Dravolin.Tests;

/// <summary>Records reported deeds, and passes them on to achievements and quests.</summary>
internal sealed class Ear : IRewards
{
    private readonly List<int> heard = [];
    private IRewards store = IRewards.Nobody;

    /// <summary>Starts listening in the current world.</summary>
    public Ear Listen()
    {
        ProgressManager manager = ProgressManager.Instance;
        (store, manager.Rewards) = (manager.Rewards, this);
        return this;
    }

    public void Forget() => heard.Clear();

    /// <summary>Numbers of the achievements, and how often: "44x2 46".</summary>
    public override string ToString() =>
        string.Join(' ', heard.Order().CountBy(id => id).Select(n => n.Value > 1 ? $"{n.Key}x{n.Value}" : $"{n.Key}"));

    public int this[int achievement] => heard.Count(id => id == achievement);
    public bool Heard(int achievement) => heard.Contains(achievement);

    public void AchievementUpdate(int id, float by)
    {
        if (id > 0) heard.Add(id);
        store.AchievementUpdate(id, by);
    }

    public void AchievementReached(int id, int steps)
    {
        heard.Add(id);
        store.AchievementReached(id, steps);
    }

    public void AchievementStageReset(int id) => store.AchievementStageReset(id);
    public void UpdateDailyQuest(int id, int first, int second, float value) => store.UpdateDailyQuest(id, first, second, value);
}
