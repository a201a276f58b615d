using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.League;

public sealed class SeasonProgressSave : IKitRecord
{
    internal const int Format = 3;

    [JsonInclude, JsonPropertyName("teams")] internal SeasonProgressTeam?[]? Table { get; set; }
    [JsonInclude] internal TeamStats?[]? Stats { get; set; }
    public int Version { get; set; }
    public KitType KitType { get; set; }
    public int AlternativeKitId { get; set; }

    /// <summary>In the order of the last sorting.</summary>
    [JsonIgnore] public IEnumerable<SeasonProgressTeam> Teams => (Table ?? []).OfType<SeasonProgressTeam>();
    public int Size => Table?.Length ?? 0;

    public SeasonProgressTeam? GetTeamById(int id) => Teams.FirstOrDefault(t => t.ClubId == id);
    public SeasonProgressTeam? GetTeamByIndex(int index) => index >= 0 && index < Size ? Table![index] : null;
    public int GetPosition(int id) => Table == null ? 0 : Array.FindIndex(Table, t => t?.ClubId == id) + 1;
    public int GetWeek(int id) => GetTeamById(id) is { } team ? team.NumMatches + 1 : 0;
    public TeamStats? GetStatsForTeam(int teamId) => Stats?.FirstOrDefault(s => s?.TeamId == teamId);
    public void Sort() => Array.Sort(Table ?? [], SeasonProgressComparer.Default);
}

/// <summary>The league table. The fixtures are in <see cref="SeasonSchedule"/>.</summary>
public sealed class SeasonProgress : ContentProgress
{
    private SeasonProgressSave? save;

    protected override string SaveFileName => Core.SeasonSaveFileName;
    protected override string ProgressIndexKey => Core.SeasonProgressIndexKey;
    protected override string? VersionKey => Core.SeasonVersionKey;

    public SeasonProgressSave? Save => save;
    protected override object? Record => save;
    public override int CurrentVersion => SeasonProgressSave.Format;

    /// <summary>The order of the clubs before the player's last match, until the table has shown how they moved.</summary>
    public int[]? OldOrder { get; set; }

    // ---------------------------------------------------------------- queries

    public SeasonProgressTeam? GetTeamById(int id) => save?.GetTeamById(id);
    public int GetPosition(int id) => save?.GetPosition(id) ?? 0;
    public int GetWeek(int id) => save?.GetWeek(id) ?? 0;
    public bool SeasonWon(int id) => GetPosition(id) == 1;
    public int Size => save?.Size ?? 0;
    public override TeamStats? GetStatsForTeam(int teamId) => save?.GetStatsForTeam(teamId);

    // ---------------------------------------------------------------- playing

    /// <summary>Starts a new season. Create the schedule with the same clubs in the same order.</summary>
    public void Create(int size, IEnumerable<TeamDefinition> t, int myTeam) => save = new SeasonProgressSave
    {
        Table = [.. t.Take(size).Select(team => new SeasonProgressTeam(team.ID))],
        Stats = [NewStats(myTeam, GameType.Season)],
        Version = CurrentVersion,
    };

    /// <summary>Returns false, and counts nothing, if one of the teams isn't in the league.</summary>
    public bool ApplyGameResult(SeasonScheduleGame game, bool sort)
    {
        if (GetTeamById(game.HomeTeamId) is not { } home || GetTeamById(game.AwayTeamId) is not { } away) return false;
        home.ApplyGame(game);
        away.ApplyGame(game);
        if (sort) save!.Sort();
        return true;
    }

    /// <summary>Plays a match unseen. Doesn't sort the table, so sort it once after the last match.</summary>
    public void AutoPlayGame(SeasonScheduleGame game)
    {
        game.AutoPlay();
        ApplyGameResult(game, false);
    }

    // ---------------------------------------------------------------- loading

    protected override void OnSaveFileLoadSuccess() => EndUnlessKnown(save!.Teams.Select(t => t.ClubId), Core.SelectedSeasonTeamIDKey);

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);
}
