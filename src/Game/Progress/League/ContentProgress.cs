namespace Corvane.Dravolin.Progress.League;

/// <summary>Progress of a mode that keeps statistics of its players.</summary>
public abstract class ContentProgress : IGameModeProgress
{
    /// <summary>Null if the team has no statistics.</summary>
    public virtual TeamStats? GetStatsForTeam(int teamId) => null;

    /// <summary>If one of the teams no longer exists, abandons the competition: the player chooses a team for a new one.</summary>
    /// <param name="key">The preference that stores the player's team.</param>
    protected static void EndUnlessKnown(IEnumerable<int> teams, string key)
    {
        if (Database.Teams is { } known && teams.Any(id => id > 0 && known.GetTeamById(id) == null)) GameData.SetInt(key, 0);
    }

    /// <summary>Empty statistics for all players of the team.</summary>
    internal static TeamStats NewStats(int teamId, GameType type)
    {
        var stats = new TeamStats(teamId, type);
        foreach (TeamPlayerDefinition player in Database.Players?.GetPlayersByTeamId(teamId) ?? []) stats.AddPlayer(player.PlayerId);
        return stats;
    }
}
