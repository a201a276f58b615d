using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Progress.League;

/// <summary>A table of its own with its own fixtures: everybody plays everybody twice. Groups are called by letters.</summary>
public sealed class SeasonProgressGroup
{
    private readonly int numTeams;
    private readonly List<SeasonProgressTeam> teams = [];

    public SeasonProgressGroup(int groupNum, int numTeams)
    {
        (GroupNum, this.numTeams) = (groupNum, numTeams);
        Scheduler = new SeasonScheduler(numTeams + numTeams % 2, Core.TournamentNumMutualMatches);
        if (IsOddNumberOfTeams) Take(0); // whoever meets the empty place has a day off
    }

    /// <summary>From 1.</summary>
    public int GroupNum { get; }
    public bool IsOddNumberOfTeams => numTeams % 2 == 1;
    public SeasonScheduler Scheduler { get; }
    /// <summary>In the order of the last sorting.</summary>
    public IReadOnlyList<SeasonProgressTeam> Teams => teams;

    /// <summary>False when the group is full.</summary>
    public bool AddTeam(int teamId) => teams.Count < Scheduler.NumTeams && Take(teamId);

    private bool Take(int teamId)
    {
        var row = new SeasonProgressTeam(teamId);
        row.SetGroup(GroupNum);
        teams.Add(row);
        Scheduler.AddTeam(teamId);
        return true;
    }

    public SeasonProgressTeam? GetTeamById(int id) => teams.Find(t => t.ClubId == id);

    /// <summary>One a round, but for his day off.</summary>
    public IEnumerable<SeasonScheduleGame> GamesOf(int teamId) =>
        from round in Enumerable.Range(1, Scheduler.NumRounds)
        let game = Scheduler.GetGameForRound(teamId, round)
        where game is { IsDummy: false }
        select game;

    public void ApplyGame(SeasonScheduleGame game)
    {
        foreach (SeasonProgressTeam team in teams) team.ApplyGame(game);
    }

    public void Sort() => teams.Sort(SeasonProgressComparer.Default);

    public static char GroupNumToName(int num) => (char)('A' - 1 + num);
    public static string GroupNumToFullName(int num) => $"{Loc.Get("tournament_group")} {GroupNumToName(num)}";
}

/// <summary>Groups that play side by side, one of them with the player.</summary>
public sealed class SeasonProgressGroups(int numGroups, int teamsInEach, int myTeam)
{
    private readonly SeasonProgressGroup[] groups =
        [.. Enumerable.Range(1, numGroups).Select(num => new SeasonProgressGroup(num, teamsInEach))];
    private int counter;

    public IReadOnlyList<SeasonProgressGroup> Groups => groups;

    /// <summary>Dealt out like cards.</summary>
    public bool AddTeam(int teamId) => groups[counter++ % groups.Length].AddTeam(teamId);

    /// <summary>
    /// What all the others play, round by round, from one match of the player until his next. Asked from match to match, first with
    /// none before and at last with none after, it lists each game exactly once.
    /// </summary>
    public IEnumerable<SeasonScheduleGame> GetAllGamesUntil(IScheduledGame? fromGame, IScheduledGame? toGame)
    {
        int end = toGame?.Round ?? groups[0].Scheduler.NumRounds + 1;
        for (int round = fromGame?.Round ?? 1; round < end; round++)
            foreach (SeasonProgressGroup group in groups)
                foreach (SeasonScheduleGame game in group.Scheduler.GetGamesPerRound(round))
                    if (!game.IsDummy && !game.Has(myTeam)) yield return game;
    }

    public void AutoPlayGame(SeasonScheduleGame game)
    {
        game.AutoPlay();
        ApplyGame(game);
    }

    public void ApplyGame(SeasonScheduleGame game)
    {
        foreach (SeasonProgressGroup group in groups) group.ApplyGame(game);
    }

    public void Sort()
    {
        foreach (SeasonProgressGroup group in groups) group.Sort();
    }
}
