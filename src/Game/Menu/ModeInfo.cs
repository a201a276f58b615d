namespace Corvane.Dravolin.Menu;

/// <summary>What the menu knows of a mode beside its screen. A new mode is a row here and a screen in `GameScenes.Modes`.</summary>
/// <param name="Game">What its matches and levels are played as.</param>
/// <param name="Title">The key of its name.</param>
public sealed record ModeInfo(GameModeType Mode, GameType Game, string Title)
{
    /// <summary>The numbers under which its end waits to be celebrated.</summary>
    public int[] Ends { get; private init; } = [];
    /// <summary>Who may play in it.</summary>
    public TeamType Teams { get; private init; } = TeamType.Club;
    public TeamTypeFlag Region { get; private init; } = TeamTypeFlag.Europe;

    private static readonly ModeInfo Unknown = new(GameModeType.Unknown, GameType.Unknown, "menu_quickmatch");

    private static readonly ModeInfo[] All =
    [
        new(GameModeType.QuickMatch, GameType.QuickMatch, "menu_quickmatch"),
        new(GameModeType.Career_Basics, GameType.Pratcise, "gamemode_basics") { Ends = [Core.TypePratcise] },
        new(GameModeType.DailyChallenges, GameType.DailyChallenge, "gamemode_challenges"),
        new(GameModeType.Season, GameType.Season, "menu_season") { Ends = [Core.TypeSeason] },
        new(GameModeType.Tournament, GameType.Tournament, "menu_tournament") { Ends = [Core.TypeTournament], Teams = TeamType.Nation },
        OfCup(GameModeType.Copa, "gamemode_copa", CupRules.Copa, TeamType.Nation, TeamTypeFlag.Copa),
        OfCup(GameModeType.Euro, "gamemode_euro", CupRules.Euro, TeamType.Nation, TeamTypeFlag.Euro),
        OfCup(GameModeType.LOC, "gamemode_loc", CupRules.LoC, TeamType.Club, TeamTypeFlag.LoC),
        OfCup(GameModeType.Qatar, "gamemode_qatar", CupRules.Qatar, TeamType.Nation, TeamTypeFlag.Qatar),
        new(GameModeType.RealCareer, GameType.RealCareer, "label_career") { Ends = [Core.TypeRealCareer] },
    ];

    private static ModeInfo OfCup(GameModeType mode, string title, CupRules rules, TeamType teams, TeamTypeFlag region) =>
        new(mode, rules.Type, title) { Ends = [rules.QualifyFinished, rules.PlayoffFinished], Teams = teams, Region = region };

    public static ModeInfo Of(GameModeType mode) => Array.Find(All, m => m.Mode == mode) ?? Unknown;

    /// <summary>The mode in which this is played.</summary>
    public static GameModeType PlayedAs(GameType game) => Array.Find(All, m => m.Game == game)?.Mode ?? GameModeType.Unknown;

    /// <param name="end">One of the Core.Type numbers.</param>
    public static GameModeType EndedWith(int end) => Array.Find(All, m => m.Ends.Contains(end))?.Mode ?? GameModeType.Unknown;
}
