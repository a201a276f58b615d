/*
 * Counts goals, assists and own goals by player id, with StatsFor as the shared way to each entry.
 */
namespace Corvane.Dravolin.Match;

/// <summary>Who scored in this match, and who made it possible.</summary>
public sealed class MatchStats
{
    public sealed class PlayerMatchStats
    {
        public int Goals, Assists, OwnGoals;
    }

    private readonly Dictionary<int, PlayerMatchStats> playerStats = [];

    public IReadOnlyDictionary<int, PlayerMatchStats> Players => playerStats;

    /// <summary>
    /// Stores a zeroed entry for an unknown id, so even GetGoals can add a player to Players.
    /// </summary>
    public PlayerMatchStats StatsFor(int playerId)
    {
        if (!playerStats.TryGetValue(playerId, out PlayerMatchStats? stats)) playerStats[playerId] = stats = new PlayerMatchStats();
        return stats;
    }

    /// <summary>
    /// An own goal raises only OwnGoals, so GetGoals leaves it out.
    /// </summary>
    public void AddGoal(int playerId, bool wasOwnGoal)
    {
        PlayerMatchStats stats = StatsFor(playerId);
        if (wasOwnGoal) stats.OwnGoals++; else stats.Goals++;
    }

    public void AddAssist(int playerId) => StatsFor(playerId).Assists++;
    public int GetGoals(int playerId) => StatsFor(playerId).Goals;
}
