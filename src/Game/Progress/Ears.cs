namespace Corvane.Dravolin.Progress;

/// <summary>Passes on to several what one is told.</summary>
internal sealed class Ears(params IRewards[] all) : IRewards
{
    public void Achievement(int id, float by)
    {
        foreach (IRewards ear in all) ear.Achievement(id, by);
    }

    public void AchievementReached(int id, int steps)
    {
        foreach (IRewards ear in all) ear.AchievementReached(id, steps);
    }

    public void ResetAchievement(int id)
    {
        foreach (IRewards ear in all) ear.ResetAchievement(id);
    }

    public void BasicsDone()
    {
        foreach (IRewards ear in all) ear.BasicsDone();
    }

    public void Quest(int id, int first, int second, float value)
    {
        foreach (IRewards ear in all) ear.Quest(id, first, second, value);
    }
}
