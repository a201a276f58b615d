namespace Corvane.Dravolin.Progress.Cups;

/// <summary>Everything in which the four cups differ.</summary>
public sealed record CupRules
{
    private static readonly DefaultTeamGroups NoGroups = new();

    public required GameType Type { get; init; }
    /// <summary>Finds the player's progress in this cup.</summary>
    public required Func<CupProgress> Run { private get; init; }
    public CupProgress Progress => Run();
    public required int Version { get; init; }
    public required string SaveFile { get; init; }
    public required string IndexKey { get; init; }
    /// <summary>The preference that stores the player's team.</summary>
    public required string TeamKey { get; init; }
    public required string MatchLostKey { get; init; }
    /// <summary>The preference that stores the team that won last.</summary>
    public required string LastWinnerKey { get; init; }
    public required CupAwards Awards { get; init; }
    /// <summary>Numbers that tell the menu that the qualification or the cup is over.</summary>
    public required int QualifyFinished { get; init; }
    public required int PlayoffFinished { get; init; }

    /// <summary>Level ids: first those up to the qualification, then the group matches, the knock-out matches and the trophy.</summary>
    public required int[] Ladder { get; init; }
    public required int StarsToQualify { get; init; }
    public required int[] GroupMatches { get; init; }
    public required int[] PlayoffMatches { get; init; }
    public required int Trophy { get; init; }
    /// <summary>Saved games have this many places for levels, even if some stay empty.</summary>
    public int LadderSlots { get => field > 0 ? field : Ladder.Length; init; }

    public required Func<CupDatabase?> LevelsFile { private get; init; }
    public required Func<DefaultTeamGroups?> GroupsFile { private get; init; }
    public IEnumerable<CupDefinition> Levels => LevelsFile()?.AllLevels ?? [];
    public CupDefinition? Level(int id) => LevelsFile()?.GetLevelDataById(id);
    public DefaultTeamGroups Groups => GroupsFile() ?? NoGroups;

    /// <summary>Turns the group tables, best team first, into the first ties. The winners of neighbouring ties meet in the next round.</summary>
    public required Func<SeasonProgressTeam[][], (int Home, int Away)[]> FirstRound { get; init; }
    /// <summary>Every later round is drawn again.</summary>
    public bool DrawsEachRound { get; init; }
    /// <summary>The groups are played unseen, and the player's team has won its group. All rounds except the final have two legs.</summary>
    public bool StartsWithKnockout => GroupMatches.Length == 0;

    public int NumMatchSlots => GroupMatches.Length + PlayoffMatches.Length + 1;
    public bool IsSecondLeg(int slot) => StartsWithKnockout && slot % 2 == 1 && slot < PlayoffMatches.Length - 1;
    public bool IsFirstLeg(int slot) => StartsWithKnockout && slot % 2 == 0 && slot < PlayoffMatches.Length - 1;

    // ---------------------------------------------------------------- the four cups

    public static readonly CupRules Copa = new()
    {
        Type = GameType.Copa, Run = static () => ProgressManager.Instance.Get<CopaProgress>(),
        Version = 2, SaveFile = Core.CopaSaveFileName, IndexKey = Core.CopaProgressIndexKey,
        TeamKey = Core.SelectedCopaTeamIDKey, MatchLostKey = HandOff.CopaMatchLostKey,
        LastWinnerKey = "copaPreviousTeam", Awards = CupAwards.Copa,
        QualifyFinished = Core.TypeCopaQualify, PlayoffFinished = Core.TypeCopaPlayoff,
        Ladder = [1, 7, 19, 20, 9, 23, 22, 18, 21, 10], StarsToQualify = Core.CopaRequiredStarsToQualify,
        GroupMatches = [11, 12, 13, 14, 15], PlayoffMatches = [16, 17, Core.CopaFinalLevelId], Trophy = Core.CopaTrophyId,
        LevelsFile = () => Database.Copa, GroupsFile = () => Database.CopaGroups, FirstRound = CupDraw.Copa,
    };

    public static readonly CupRules Euro = new()
    {
        Type = GameType.Euro, Run = static () => ProgressManager.Instance.Get<EuroProgress>(),
        Version = 3, SaveFile = Core.EuroSaveFileName, IndexKey = Core.EuroProgressIndexKey,
        TeamKey = Core.SelectedEuroTeamIDKey, MatchLostKey = HandOff.EuroMatchLostKey,
        LastWinnerKey = "euroPreviousTeam", Awards = CupAwards.Euro,
        QualifyFinished = Core.TypeEuroQualify, PlayoffFinished = Core.TypeEuroPlayoff,
        Ladder = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10], StarsToQualify = Core.EuroRequiredStarsToQualify,
        GroupMatches = [11, 12, 13], PlayoffMatches = [14, 15, 16, 17], Trophy = Core.EuroTrophyId,
        LevelsFile = () => Database.Euro, GroupsFile = () => Database.EuroGroups, FirstRound = CupDraw.Euro,
    };

    public static readonly CupRules LoC = new()
    {
        Type = GameType.LoC, Run = static () => ProgressManager.Instance.Get<LoCProgress>(),
        Version = 5, SaveFile = Core.LocSaveFileName, IndexKey = Core.LocProgressIndexKey,
        TeamKey = Core.SelectedLoCTeamIDKey, MatchLostKey = HandOff.LoCMatchLostKey,
        LastWinnerKey = "locPreviousTeam", Awards = CupAwards.LoC,
        QualifyFinished = Core.TypeLoCQualify, PlayoffFinished = Core.TypeLoCPlayoff,
        Ladder = [1, 2, 3, 4, 5, 6, 7, 8], LadderSlots = 10, StarsToQualify = Core.LoCRequiredStarsToQualify,
        GroupMatches = [], PlayoffMatches = [9, 10, 11, 12, 13, 14, 15], Trophy = Core.LoCTrophyId,
        LevelsFile = () => Database.LoC, GroupsFile = () => Database.LoCGroups, FirstRound = CupDraw.LoC, DrawsEachRound = true,
    };

    public static readonly CupRules Qatar = new()
    {
        Type = GameType.Qatar, Run = static () => ProgressManager.Instance.Get<QatarProgress>(),
        Version = 3, SaveFile = Core.QatarSaveFileName, IndexKey = Core.QuatarProgressIndexKey,
        TeamKey = Core.SelectedQatarTeamIDKey, MatchLostKey = HandOff.QatarMatchLostKey,
        LastWinnerKey = "qatarPreviousTeam", Awards = CupAwards.Qatar,
        QualifyFinished = Core.TypeQatarQualify, PlayoffFinished = Core.TypeQatarPlayoff,
        Ladder = [1, 2, 3, 4, 5, 6, 7, 8], StarsToQualify = Core.QatarRequiredStarsToQualify,
        GroupMatches = [9, 10, 11], PlayoffMatches = [12, 13, 14, 15], Trophy = Core.QatarTrophyId,
        LevelsFile = () => Database.Qatar, GroupsFile = () => Database.QatarGroups, FirstRound = CupDraw.Qatar,
    };

    /// <summary>Saved quests refer to a cup by its index here, so add new ones at the end.</summary>
    public static readonly CupRules[] All = [Copa, Euro, LoC, Qatar];

    /// <summary>Null if the game type isn't a cup.</summary>
    public static CupRules? Of(GameType type) => Array.Find(All, c => c.Type == type);
}
