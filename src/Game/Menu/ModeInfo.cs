using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Menu;

/// <summary>What the menu knows about a mode besides its screen. To add a mode, add a row here and a screen in `GameScenes.Modes`.</summary>
/// <param name="Game">The game type of its matches and levels.</param>
/// <param name="Title">Key of its name.</param>
public sealed record ModeInfo(GameModeType Mode, GameType Game, string Title)
{
    /// <summary>Numbers that tell the menu to celebrate its end.</summary>
    public int[] Ends { get; private init; } = [];
    /// <summary>Which teams may play in it.</summary>
    public TeamType Teams { get; private init; } = TeamType.Club;
    public TeamTypeFlag Region { get; private init; } = TeamTypeFlag.Europe;
    /// <summary>The mode needs a team. If the player doesn't choose one, he returns to the competitions.</summary>
    public bool NeedsTeam { get; private init; }
    /// <summary>Key of the text that explains the team choice. Null to use the poster's text.</summary>
    public string? ChoiceMeans { get; private init; }
    /// <summary>If a competition is running, first shows its summary, from which a new one can be started.</summary>
    public bool TellsFirst { get; private init; }
    /// <summary>Its poster in the list of competitions. Null if it isn't there.</summary>
    public EventLook? Look { get; private init; }
    public Func<EventNews> News { get; private init; } = static () => default;
    /// <summary>The cities of the two stadiums.</summary>
    public (string First, string Second) Cities { get; private init; } = ("RIO DE JANEIRO", "LONDON");

    private static readonly ModeInfo Unknown = new(GameModeType.Unknown, GameType.Unknown, "menu_quickmatch");

    /// <summary>Competitions are in the order of their list.</summary>
    private static readonly ModeInfo[] All =
    [
        new(GameModeType.QuickMatch, GameType.QuickMatch, "menu_quickmatch"),
        new(GameModeType.Season, GameType.Season, "menu_season")
        {
            Ends = [Core.TypeSeason], NeedsTeam = true, TellsFirst = true, News = EventNews.OfSeason,
            Look = new("event_season", new("Trophies/season"), Icons.Table, "#3F6DFF", "#0B2BB5"),
        },
        new(GameModeType.RealCareer, GameType.RealCareer, "label_career")
        {
            Ends = [Core.TypeRealCareer], NeedsTeam = true, ChoiceMeans = "club_choose_means", News = EventNews.OfClub,
        },
        new(GameModeType.DailyChallenges, GameType.DailyChallenge, "gamemode_challenges")
        {
            News = EventNews.OfDaily, Look = new("event_daily", new("Posters/captain"), Icons.Clock, "#FF6474", "#C4203F"),
        },
        OfCup(GameModeType.Qatar, "gamemode_qatar", CupRules.Qatar, TeamType.Nation, TeamTypeFlag.Qatar) with
        {
            Cities = ("DOHA", "LUSAIL"), Look = new("event_qatar", new("Trophies/qatar"), Icons.Star, "#CC2C57", "#5E1025"),
        },
        OfCup(GameModeType.LOC, "gamemode_loc", CupRules.LoC, TeamType.Club, TeamTypeFlag.LoC) with
        {
            Look = new("event_loc", new("Trophies/loc"), Icons.Star, "#8A4DFF", "#3D14A0"),
        },
        OfCup(GameModeType.Euro, "gamemode_euro", CupRules.Euro, TeamType.Nation, TeamTypeFlag.Euro) with
        {
            Cities = ("ROMA", "LONDON"), Look = new("event_euro", new("Trophies/euro"), Icons.Star, "#3C86FF", "#1238B8"),
        },
        OfCup(GameModeType.Copa, "gamemode_copa", CupRules.Copa, TeamType.Nation, TeamTypeFlag.Copa) with
        {
            Cities = ("BUENOS AIRES", "MEDELLIN"), Look = new("event_copa", new("Trophies/copa"), Icons.Star, "#1BC47D", "#056B45"),
        },
        new(GameModeType.Tournament, GameType.Tournament, "menu_tournament")
        {
            Ends = [Core.TypeTournament], Teams = TeamType.Nation, NeedsTeam = true, TellsFirst = true, News = EventNews.OfTournament,
            Look = new("event_tournament", new("Trophies/tournament"), Icons.Bracket, "#FF9A2E", "#D04A10"),
        },
        new(GameModeType.Career_Basics, GameType.Pratcise, "gamemode_basics")
        {
            Ends = [Core.TypePratcise], ChoiceMeans = "career_choose_means", News = EventNews.OfBasics,
            Look = new("event_basics", new("Posters/talent"), Icons.Target, "#19C4D8", "#0A5C92"),
        },
    ];

    private static ModeInfo OfCup(GameModeType mode, string title, CupRules rules, TeamType teams, TeamTypeFlag region) =>
        new(mode, rules.Type, title)
        {
            Ends = [rules.QualifyFinished, rules.PlayoffFinished], Teams = teams, Region = region, News = () => EventNews.OfCup(rules.Progress),
        };

    /// <summary>All modes in the list of competitions.</summary>
    public static ModeInfo[] Events { get; } = [.. All.Where(m => m.Look != null)];

    public static ModeInfo Of(GameModeType mode) => Array.Find(All, m => m.Mode == mode) ?? Unknown;
    public static ModeInfo Of(GameType game) => Array.Find(All, m => m.Game == game) ?? Unknown;

    /// <summary>The mode that a game type belongs to.</summary>
    public static GameModeType PlayedAs(GameType game) => Of(game).Mode;

    /// <param name="end">One of the Core.Type numbers.</param>
    public static GameModeType EndedWith(int end) => Array.Find(All, m => m.Ends.Contains(end))?.Mode ?? GameModeType.Unknown;
}
