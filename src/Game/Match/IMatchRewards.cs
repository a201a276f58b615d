namespace Corvane.Dravolin.Match;

/// <summary>Whoever keeps achievements and daily quests. The match tells what happened; without a keeper nobody listens.</summary>
public interface IMatchRewards
{
    void Achievement(int id, float by = 1) { }
    /// <summary>A streak has ended.</summary>
    void ResetAchievement(int id) { }
    void Quest(int id, int first = -1, int second = -1, float value = 1) { }
}

internal sealed class NoRewards : IMatchRewards;
