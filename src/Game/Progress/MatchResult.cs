namespace Corvane.Dravolin.Progress;

/// <summary>A match that was played to its end, as its competition takes it over.</summary>
public sealed record MatchResult
{
    public required MatchSide Home { get; init; }
    public required MatchSide Away { get; init; }
    public required bool UserIsHome { get; init; }
    /// <summary>Kicks scored in the shoot-out, if there was one. The goals then hold one more for its winner.</summary>
    public (int Home, int Away)? Shootout { get; init; }
    /// <summary>Number of the sky over the stadium: 1 sun, 2 rain, 3 snow.</summary>
    public int Weather { get; init; }
    /// <summary>Goals and assists of every player.</summary>
    public MatchStats Players { get; init; } = new();

    public MatchSide Mine => UserIsHome ? Home : Away;
    public MatchSide Theirs => UserIsHome ? Away : Home;
    /// <summary>A shoot-out after a second leg may be won by whoever has fewer goals in this match.</summary>
    public bool Won => Shootout is { } kicks ? UserIsHome == kicks.Home > kicks.Away : Mine.Goals > Theirs.Goals;
    public bool Lost => Shootout == null ? Mine.Goals < Theirs.Goals : !Won;

    /// <summary>The user's shoot-out: 1 won, 2 lost, 0 there was none. So the tournament wants it.</summary>
    public int ForcedWinner => Shootout == null ? 0 : Won ? 1 : 2;

    /// <summary>Books a match, goals and assists for everybody who played. False: nobody is on the competition's lists.</summary>
    /// <param name="statsOf">The competition's record of a team, by its id.</param>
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

    /// <summary>The same, with a rating for each player. The best of those who did not lose is the man of the match; 0: none.</summary>
    public bool SaveCareerPlayerStats(Func<int, TeamStats?> statsOf, out (int Id, float Rating) manOfTheMatch)
    {
        bool changed = false;
        manOfTheMatch = default;
        foreach ((MatchSide side, MatchSide other) in ((MatchSide, MatchSide)[])[(Home, Away), (Away, Home)])
        {
            if (statsOf(side.TeamId) is not { } stats) continue;
            stats.AddMatchPlayedFor(side.Players.Select(p => p.Id));
            changed = true;
            Ending result = Ending.Of(side.Goals, other.Goals);
            foreach (PlayedBy player in side.Players)
            {
                bool isRated = Players.ApplyCareerStatsTo(
                    stats, player.Id, player.Role, result, other.Goals, side.Goals, side.Saves, out float rating);
                bool isBetter = rating > manOfTheMatch.Rating || (rating == manOfTheMatch.Rating && side == Mine);
                if (isRated && isBetter && result != Ending.Lost) manOfTheMatch = (player.Id, rating);
            }
        }
        return changed;
    }
}

/// <param name="Saves">Shots that its goalkeeper held or parried.</param>
public sealed record MatchSide(int TeamId, int Goals, int Saves, IReadOnlyList<PlayedBy> Players);

/// <summary>Who was on the pitch, and as what.</summary>
public readonly record struct PlayedBy(int Id, PlayerRolePosition Role);
