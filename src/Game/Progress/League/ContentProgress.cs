namespace Corvane.Dravolin.Progress.League;

/// <summary>Progress of a mode that counts what the players of its teams do.</summary>
public abstract class ContentProgress : IGameModeProgress
{
    /// <summary>Null: nobody counts for that team.</summary>
    public virtual TeamStats? GetStatsForTeam(int teamId) => null;

    /// <summary>Empty numbers for all who play for the team.</summary>
    internal static TeamStats NewStats(int teamId, GameType type)
    {
        var stats = new TeamStats(teamId, type);
        foreach (TeamPlayerDefinition player in Database.Players?.GetPlayersByTeamId(teamId) ?? []) stats.AddPlayer(player.PlayerId);
        return stats;
    }
}
