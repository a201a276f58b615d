using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Progress.Results;

/// <summary>Whoever keeps achievements and daily quests. Matches, levels and menus tell what happened; without a keeper nobody listens.</summary>
public interface IRewards
{
    void Achievement(int id, float by = 1) { }
    /// <summary>A streak has ended.</summary>
    void ResetAchievement(int id) { }
    void Quest(int id, int first = -1, int second = -1, float value = 1) { }

    /// <summary>Ask once and keep it: it is looked for among all objects.</summary>
    static IRewards Current => World.Current.First<IRewards>() ?? Nobody;

    /// <summary>Hears nothing.</summary>
    static readonly IRewards Nobody = new NoRewards();

    private sealed class NoRewards : IRewards;
}
