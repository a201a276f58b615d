namespace Corvane.Dravolin.Progress;

/// <summary>Goals and assists of a match.</summary>
public sealed class MatchStats
{
    public sealed class PlayerMatchStats
    {
        public int Goals, Assists, OwnGoals;
    }

    /// <param name="For">The side that gets the goal, also for an own goal. The player alone doesn't tell, because a team may play against
    /// itself.</param>
    public readonly record struct Goal(int PlayerId, bool OwnGoal, int Minute, TeamSide For);

    private readonly Dictionary<int, PlayerMatchStats> playerStats = [];
    private readonly List<Goal> scorers = [];

    public IReadOnlyDictionary<int, PlayerMatchStats> Players => playerStats;
    /// <summary>In the order of the goals.</summary>
    public IReadOnlyList<Goal> Scorers => scorers;

    public PlayerMatchStats StatsFor(int playerId)
    {
        if (!playerStats.TryGetValue(playerId, out PlayerMatchStats? stats)) playerStats[playerId] = stats = new PlayerMatchStats();
        return stats;
    }

    public void AddGoal(Goal goal)
    {
        PlayerMatchStats stats = StatsFor(goal.PlayerId);
        if (goal.OwnGoal) stats.OwnGoals++; else stats.Goals++;
        scorers.Add(goal);
    }

    public void AddAssist(int playerId) => StatsFor(playerId).Assists++;

    /// <summary>All goals and assists, one by one, in the form in which an unfinished match is saved.</summary>
    internal IEnumerable<(int Player, UnfinishedMatch.Deed What, int Minute)> Deeds
    {
        get
        {
            foreach (Goal goal in scorers)
                yield return (goal.PlayerId, goal.OwnGoal ? UnfinishedMatch.Deed.OwnGoal : UnfinishedMatch.Deed.Goal, goal.Minute);
            foreach ((int player, PlayerMatchStats match) in playerStats)
                for (int i = 0; i < match.Assists; i++) yield return (player, UnfinishedMatch.Deed.Assist, 0);
        }
    }

    /// <param name="his">The side that the player belongs to.</param>
    internal void Add(int player, UnfinishedMatch.Deed what, int minute, TeamSide his)
    {
        bool isOwn = what == UnfinishedMatch.Deed.OwnGoal;
        if (what == UnfinishedMatch.Deed.Assist) AddAssist(player);
        else AddGoal(new(player, isOwn, minute, isOwn == (his == TeamSide.Home) ? TeamSide.Away : TeamSide.Home));
    }

    public int GetGoals(int playerId, TeamSide his) => scorers.Count(goal => goal.PlayerId == playerId && goal.For == his && !goal.OwnGoal);

    // ---------------------------------------------------------------- updating a competition's statistics

    /// <summary>Adds goals and assists to the team's statistics. The match itself is counted elsewhere. Returns false if nothing changed.</summary>
    public bool ApplyTo(TeamStats teamStats)
    {
        bool changed = false;
        foreach ((int id, PlayerMatchStats match) in playerStats)
        {
            if (teamStats.GetStatsForPlayer(id) is not { } record) continue;
            record.AddMatchStats(match.Goals, match.Assists, match.OwnGoals, addMatchPlayed: false);
            changed = true;
        }
        return changed;
    }

    /// <summary>Adds one player's goals and assists, and rates him. His match must already be counted.</summary>
    public bool ApplyCareerStatsTo(
        TeamStats teamStats, int playerId, PlayerRolePosition role, Ending matchResult, int teamGA, int teamGF, int gkSaves, out float rating)
    {
        rating = 0;
        PlayerMatchStats match = StatsFor(playerId);
        if (teamStats.GetStatsForPlayer(playerId) is not { } record) return false;
        record.AddMatchStats(match.Goals, match.Assists, match.OwnGoals, addMatchPlayed: false);
        rating = record.AddRating(role, matchResult, teamGA, teamGF, match.Assists, match.Goals, gkSaves);
        return true;
    }
}
