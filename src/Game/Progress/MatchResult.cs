namespace Corvane.Dravolin.Progress;

/// <summary>A finished match, as its competition records it.</summary>
public sealed record MatchResult
{
    public required MatchSide Home { get; init; }
    public required MatchSide Away { get; init; }
    public required bool UserIsHome { get; init; }
    /// <summary>Penalties scored in the shoot-out, if there was one. The winner's goals then include one extra goal.</summary>
    public (int Home, int Away)? Shootout { get; init; }
    /// <summary>The weather: 1 sun, 2 rain, 3 snow.</summary>
    public int Weather { get; init; }
    /// <summary>Goals and assists of every player.</summary>
    public MatchStats Players { get; init; } = new();

    public MatchSide Mine => UserIsHome ? Home : Away;
    public MatchSide Theirs => UserIsHome ? Away : Home;
    /// <summary>After a second leg, the winner of a shoot-out may have fewer goals in this match.</summary>
    public bool Won => Shootout is { } kicks ? UserIsHome == kicks.Home > kicks.Away : Mine.Goals > Theirs.Goals;
    public bool Lost => Shootout == null ? Mine.Goals < Theirs.Goals : !Won;

    /// <summary>Shoot-out result in the tournament's format: 1 the user won, 2 the user lost, 0 there was none.</summary>
    public int ForcedWinner => Shootout == null ? 0 : Won ? 1 : 2;

    /// <summary>Adds the match, goals and assists to the statistics of all players. Returns false if none of the teams has statistics.</summary>
    /// <param name="statsOf">Finds the competition's statistics of a team by its id.</param>
    public bool SavePlayerStats(Func<int, TeamStats?> statsOf)
    {
        bool changed = false;
        foreach (MatchSide side in (MatchSide[])[Home, Away])
        {
            if (statsOf(side.TeamId) is not { } stats) continue;
            stats.AddMatchPlayedFor(side.Players.Select(p => p.Id));
            Players.ApplyTo(stats);
            changed = true;
        }
        return changed;
    }

    /// <summary>
    /// Like <see cref="SavePlayerStats"/>, with a rating for each player. The man of the match is the best player of a team that didn't lose; 0 if
    /// there is none.
    /// </summary>
    public (int Id, float Rating) SaveCareerPlayerStats(Func<int, TeamStats?> statsOf)
    {
        (int Id, float Rating) manOfTheMatch = default;
        foreach ((MatchSide side, MatchSide other) in ((MatchSide, MatchSide)[])[(Home, Away), (Away, Home)])
        {
            if (statsOf(side.TeamId) is not { } stats) continue;
            stats.AddMatchPlayedFor(side.Players.Select(p => p.Id));
            Ending result = Ending.Of(side.Goals, other.Goals);
            foreach (PlayedBy player in side.Players)
            {
                bool isRated = Players.ApplyCareerStatsTo(
                    stats, player.Id, player.Role, result, other.Goals, side.Goals, side.Saves, out float rating);
                bool isBetter = rating > manOfTheMatch.Rating || (rating == manOfTheMatch.Rating && side == Mine);
                if (isRated && isBetter && result != Ending.Lost) manOfTheMatch = (player.Id, rating);
            }
        }
        return manOfTheMatch;
    }
}

/// <param name="Saves">Shots that the goalkeeper caught or parried.</param>
public sealed record MatchSide(int TeamId, int Goals, int Saves, IReadOnlyList<PlayedBy> Players);

/// <summary>A player who was on the pitch, and his position.</summary>
public readonly record struct PlayedBy(int Id, PlayerRolePosition Role);
