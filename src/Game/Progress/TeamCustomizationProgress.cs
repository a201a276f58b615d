namespace Corvane.Dravolin.Progress;

/// <summary>The user's own player names, shirt numbers, captains and team names. The original data never changes.</summary>
public sealed class TeamCustomizationProgress : IGameModeProgressNoKit
{
    private const int Format = 2;

    private static readonly OnePerWorld<TeamCustomizationProgress> One = new(Open);

    private TeamCustomizationSave? save = new() { Version = Format };

    public static bool HasInstance => One.Exists;
    public static TeamCustomizationProgress Instance => One.Value;

    private static TeamCustomizationProgress Open()
    {
        var edits = ProgressManager.Instance.Get<TeamCustomizationProgress>();
        edits.LoadProgress(false);
        return edits;
    }

    protected override string SaveFileName => Core.TeamCustomizationSaveFileName;
    protected override string ProgressIndexKey => Core.TeamCustomizationProgressIndexKey;
    protected override string? VersionKey => Core.TeamCustomizationVersionKey;

    public TeamCustomizationSave Save => save!;
    protected override object? Record => save;
    public override int CurrentVersion => Format;

    /// <summary>The team last edited since the game was started. 0 if none.</summary>
    public int LastEditedTeam { get; set; }

    // ---------------------------------------------------------------- queries

    /// <summary>Changes to players apply in every mode.</summary>
    public bool GetPlayerById(int playerId, out TeamCustomizationPlayer? item, bool isRealCareer) =>
        Save.CustomPlayers.TryGetValue(playerId, out item);

    /// <summary>Changes to teams apply in the club career only. Use <see cref="TeamNames"/> instead of calling this.</summary>
    public bool GetTeamById(int teamId, out TeamCustomizationTeam? item, bool isRealCareer)
    {
        item = null;
        return isRealCareer && Save.CustomTeams.TryGetValue(teamId, out item);
    }

    /// <summary>
    /// The player's number and name on shirts and screens: the user's own, or else the original ones. A player who plays for a club and a country has
    /// the same name in both, but separate numbers.
    /// </summary>
    public (int Number, string First, string Last) NameOf(TeamPlayerDefinition player) =>
        GetPlayerById(player.PlayerId, out TeamCustomizationPlayer? own, isRealCareer: false)
            ? (own!.NumberIn(player), own.FirstName, own.LastName)
            : (player.JerseyNumber, player.FirstName, player.LastName);

    /// <summary>For example "P. Postma".</summary>
    public string ShortNameOf(TeamPlayerDefinition player)
    {
        (_, string first, string last) = NameOf(player);
        return first.Length == 0 ? last : $"{first[0]}. {last}";
    }

    /// <summary>The captain chosen by the user, which applies in every mode. 0 for the default one.</summary>
    public int CaptainOf(int teamId) => Save.CustomTeams.TryGetValue(teamId, out TeamCustomizationTeam? own) ? own.CaptainId : 0;

    public bool IsTeamEdited(int teamId) => Save.CustomTeams.ContainsKey(teamId);

    // ---------------------------------------------------------------- editing

    public void SetPlayer(TeamCustomizationPlayer edit) => Save.SetPlayer(edit);

    public void SetTeam(int teamId, int captainId, string? teamName, string? teamAbbreviation) => Save.CustomTeams[teamId] =
        new TeamCustomizationTeam { Id = teamId, CaptainId = captainId, TeamName = teamName, TeamAbbreviation = teamAbbreviation };

    /// <summary>Transfers the user's changes from one team to the team that replaces it, player by player.</summary>
    public void HandOver(int team, int heir, IEnumerable<(int Man, int Heir)> men)
    {
        Dictionary<int, int> follow = men.ToDictionary(m => m.Man, m => m.Heir);
        foreach (TeamCustomizationPlayer own in Save.CustomPlayers.Values.Where(p => follow.ContainsKey(p.Id)).ToArray())
            SetPlayer(new()
            {
                Id = follow[own.Id], TeamId = heir, FirstName = own.FirstName, LastName = own.LastName, JerseyNumber = own.JerseyNumber,
            });
        if (Save.CustomTeams.TryGetValue(team, out TeamCustomizationTeam? name))
            SetTeam(heir, follow.GetValueOrDefault(name.CaptainId), name.TeamName, name.TeamAbbreviation);
        SaveProgress();
    }

    public bool RemovePlayer(int playerId) => Save.CustomPlayers.Remove(playerId);
    public void RemoveTeam(int teamId) => Save.CustomTeams.Remove(teamId);

    public void Clear()
    {
        Save.CustomPlayers.Clear();
        Save.CustomTeams.Clear();
    }

    // ---------------------------------------------------------------- loading

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);

    protected override void OnSaveFileLoadSuccess()
    {
        if (Save.CustomTeamsCheck()) SaveProgress();
    }
}
