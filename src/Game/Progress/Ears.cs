namespace Corvane.Dravolin.Progress;

/// <summary>Reports everything to several listeners.</summary>
internal sealed class Ears(params IRewards[] all) : IRewards
{
    public void AchievementUpdate(int id, float by)
    {
        foreach (IRewards ear in all) ear.AchievementUpdate(id, by);
    }

    public void AchievementReached(int id, int steps)
    {
        foreach (IRewards ear in all) ear.AchievementReached(id, steps);
    }

    public void AchievementStageReset(int id)
    {
        foreach (IRewards ear in all) ear.AchievementStageReset(id);
    }

    public void UpdateDailyQuest(int id, int first, int second, float value)
    {
        foreach (IRewards ear in all) ear.UpdateDailyQuest(id, first, second, value);
    }
}
