using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Progress.League;

public sealed class SeasonScheduleSave : IVersionedRecord
{
    internal const int Format = 2;

    [JsonInclude] public SeasonScheduler? Scheduler { get; internal set; }
    /// <summary>The player's own matches, one for each round. Results of other matches only count in the table.</summary>
    [JsonInclude] internal SeasonScheduleGame?[]? Games { get; set; }
    public int Version { get; set; }

    public int NumGames => Games?.Length ?? 0;
    [JsonIgnore] public IEnumerable<SeasonScheduleGame> AllGames => (Games ?? []).OfType<SeasonScheduleGame>();
    public SeasonScheduleGame? GetGameByRound(int round) => round >= 1 && round <= NumGames ? Games![round - 1] : null;
    public bool SeasonEnded() => GetGameByRound(NumGames)?.WasPlayed ?? false;
}

/// <summary>The fixtures of the league. Recording the player's result also plays the other matches.</summary>
public sealed class SeasonSchedule : IGameModeProgressNoKit
{
    private SeasonScheduleSave? save;

    protected override string SaveFileName => Core.SeasonScheduleSaveFileName;
    protected override string ProgressIndexKey => Core.SeasonScheduleProgressIndexKey;

    public SeasonScheduleSave? Save => save;
    public SeasonScheduler? Scheduler => save?.Scheduler;
    protected override object? Record => save;
    public override int CurrentVersion => SeasonScheduleSave.Format;

    public bool SeasonEnded() => save?.SeasonEnded() ?? false;

    /// <summary>The player's next match. Null after the last one.</summary>
    public SeasonScheduleGame? NextGame => save?.AllGames.FirstOrDefault(g => !g.WasPlayed);

    public Fixture? Next(int club) => NextGame is not { } game ? null
        : new(game.HomeTeamId, game.AwayTeamId, club, string.Format(Loc.Get("match_num"), game.Round), info => info.SetSeasonGame(game.Round));

    public void Create(int numClubs, int numMutualMatches, IEnumerable<TeamDefinition> clubs, int myClubId)
    {
        var scheduler = new SeasonScheduler(numClubs, numMutualMatches < 2 ? 1 : 2);
        scheduler.SetTeams(clubs);
        save = new SeasonScheduleSave
        {
            Scheduler = scheduler,
            Games = [.. Enumerable.Range(1, scheduler.NumRounds).Select(round => scheduler.GetGameForRound(myClubId, round))],
            Version = CurrentVersion,
        };
    }

    /// <summary>
    /// Records the player's result and plays the other matches up to his next one. Table and schedule change together or not at all.
    /// </summary>
    /// <param name="homeScore">The player's goals or, with <paramref name="keepSides"/>, those of the home team.</param>
    public bool ContinueProgress(int round, int myTeam, int homeScore, int awayScore, bool keepSides)
    {
        if (save?.GetGameByRound(round) is not { WasPlayed: false } game || !game.Has(myTeam)) return false;
        SeasonProgress table = ProgressManager.Instance.Get<SeasonProgress>();
        if (!table.LoadProgress(false) || table.GetTeamById(game.HomeTeamId) == null || table.GetTeamById(game.AwayTeamId) == null) return false;

        if (keepSides || myTeam == game.HomeTeamId) game.SetScore(homeScore, awayScore);
        else game.SetScore(awayScore, homeScore);
        table.OldOrder = [.. table.Save!.Teams.Select(t => t.ClubId)];
        table.ApplyGameResult(game, false);
        SeasonScheduleGame? next = save.GetGameByRound(round + 1);
        PlayOthers(table, game, next, myTeam);
        if (next == null) HandOver(table.SeasonWon(myTeam));
        SaveProgress();
        table.SaveProgress();
        return true;
    }

    /// <summary>Plays all matches of the league between two matches of the player.</summary>
    internal void PlayOthers(SeasonProgress table, SeasonScheduleGame? from, SeasonScheduleGame? to, int myTeam)
    {
        if (Scheduler == null) return;
        foreach (SeasonScheduleGame game in Scheduler.GetAllGamesUntil(from, to, myTeam)) table.AutoPlayGame(game);
        table.Save?.Sort();
    }

    /// <summary>Tells the menu to celebrate the next time it opens.</summary>
    private static void HandOver(bool won)
    {
        World.Current.Preferences.SetInt(HandOff.FinishedKey, Core.TypeSeason);
        if (won) HandOff.Reward(Core.TypeSeason);
    }

    // ---------------------------------------------------------------- loading

    /// <summary>
    /// Table and schedule are saved together, but a damaged file may have been replaced by one that is a match older. The other file tells what is
    /// missing.
    /// </summary>
    protected override void OnSaveFileLoadSuccess()
    {
        if (save is not { NumGames: > 1 } || GetGame(1) is not { } first || GetGame(2) is not { } second) return;
        int me = second.Has(first.HomeTeamId) ? first.HomeTeamId : first.AwayTeamId, played = save.AllGames.Count(g => g.WasPlayed);
        SeasonProgress table = ProgressManager.Instance.Get<SeasonProgress>();
        SeasonProgressTeam? row = table.GetTeamById(me);
        if (row == null || row.NumMatches == played) return;

        if (row.NumMatches == played + 1 && NextGame is { } missing)
        {
            int Goals(bool mine) => save.AllGames.Where(g => g.WasPlayed).Sum(g => g.HomeTeamId == me == mine ? g.HomeScore : g.AwayScore);
            (int my, int their) = (row.GoalsForward - Goals(true), row.GoalsAgainst - Goals(false));
            if (missing.HomeTeamId == me) missing.SetScore(my, their);
            else missing.SetScore(their, my);
        }
        else if (row.NumMatches == played - 1 && GetGame(played) is { } last)
        {
            table.ApplyGameResult(last, false);
            PlayOthers(table, last, GetGame(played + 1), me);
            table.SaveProgress();
        }
        else return;
        SaveProgress();
    }

    private SeasonScheduleGame? GetGame(int round) => save?.GetGameByRound(round);

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);
}
