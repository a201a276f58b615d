namespace Corvane.Dravolin.Progress.Results;

public static class Competitions
{
    private static readonly ICompetition League = new LeagueMatch();

    /// <summary>The competition of the match that is set up.</summary>
    public static ICompetition Of(GameInfo info) => info.GameType switch
    {
        GameType.QuickMatch => new FriendlyMatch(info),
        GameType.Season => new SeasonMatch(info),
        GameType.Tournament => new TournamentMatch(info),
        GameType.Pratcise => new CareerMatch(info),
        GameType.DailyChallenge => new SpecialMatch(info),
        _ => LevelResults.CupOf(info.GameType) is { } cup ? new CupMatch(info, cup) : League,
    };

    /// <summary>The cups whose goals daily quests ask for, in the order that the quests number them; -1: not one of them.</summary>
    public static int GetNodePoolIndex(GameType type) => Array.IndexOf(NodeGameModePool, type);

    private static readonly GameType[] NodeGameModePool = [GameType.Copa, GameType.Euro, GameType.LoC, GameType.Qatar];

    // ---------------------------------------------------------------- the player's team

    /// <summary>The preference that names it. Daily challenges are played with the career's; none where one chooses anew each time.</summary>
    public static string? TeamKey(GameType type) => type switch
    {
        GameType.Pratcise or GameType.DailyChallenge => Core.SelectedCareerTeamIDKey,
        GameType.Season => Core.SelectedSeasonTeamIDKey,
        GameType.Tournament => Core.SelectedTournamentTeamIDKey,
        GameType.RealCareer => Core.SelectedRealCareerTeamIDKey,
        _ => Array.Find(CupRules.All, cup => cup.Type == type)?.TeamKey,
    };

    /// <summary>0: none chosen, or somebody has changed the choice by hand.</summary>
    public static int MyTeam(GameType type) => TeamKey(type) is { } key && GameData.GetInt(key, out int team) ? team : 0;

    /// <summary>Whoever remembers what it wears.</summary>
    public static IGameModeProgress? KitKeeper(GameType type) => type switch
    {
        GameType.Pratcise or GameType.DailyChallenge => ProgressManager.Instance.Get<CareerProgress>(),
        GameType.Season => ProgressManager.Instance.Get<SeasonProgress>(),
        GameType.Tournament => ProgressManager.Instance.Get<TournamentProgress>(),
        _ => LevelResults.CupOf(type),
    };

    private sealed class LeagueMatch : ICompetition;
}
