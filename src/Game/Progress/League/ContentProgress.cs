namespace Corvane.Dravolin.Progress.League;

/// <summary>Progress of a mode that counts what the players of its teams do.</summary>
public abstract class ContentProgress : IGameModeProgress
{
    /// <summary>Null: nobody counts for that team.</summary>
    public virtual TeamStats? GetStatsForTeam(int teamId) => null;

    /// <summary>One of the teams is no more: these few matches end without it, and the player picks a team for new ones.</summary>
    /// <param name="key">The preference that names his.</param>
    protected static void EndUnlessKnown(IEnumerable<int> teams, string key)
    {
        if (Database.Teams is { } known && teams.Any(id => id > 0 && known.GetTeamById(id) == null)) GameData.SetInt(key, 0);
    }

    /// <summary>Empty numbers for all who play for the team.</summary>
    internal static TeamStats NewStats(int teamId, GameType type)
    {
        var stats = new TeamStats(teamId, type);
        foreach (TeamPlayerDefinition player in Database.Players?.GetPlayersByTeamId(teamId) ?? []) stats.AddPlayer(player.PlayerId);
        return stats;
    }
}
