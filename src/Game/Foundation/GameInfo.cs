namespace Corvane.Dravolin.Foundation;

/// <summary>
/// Tells the next match or level what to play, and the menu how it ended. Apart from a few preferences, nothing else connects them. The defaults are
/// for a match that is started without the menu.
/// </summary>
public sealed class GameInfo : Component
{
    private static readonly Sole<GameInfo> One = new();

    public static GameInfo Instance => One.Value ?? World.Current.First<GameInfo>() ?? World.Current.Create<GameInfo>("__GameInfo");

    // ---------------------------------------------------------------- the match

    public GameType GameType { get; private set; }
    public SpecialMode SpecialMode { get; private set; }
    /// <summary>Round of a season, tournament or career, or of a cup's knock-out stage.</summary>
    public int Round { get; private set; }
    public int Stage { get; private set; }
    public int HomeTeamId { get; private set; } = 133;
    /// <summary>The user plays the home team.</summary>
    public bool HomeTeamIsPc { get; private set; } = true;
    public int AwayTeamId { get; private set; } = 32;
    public bool AwayTeamIsPc { get; private set; }
    /// <summary>False if the computer plays both teams.</summary>
    public bool HasUser => HomeTeamIsPc || AwayTeamIsPc;
    public KitType HomeTeamKitType { get; private set; } = KitType.Home;
    public KitType AwayTeamKitType { get; private set; } = KitType.Away;
    public int HomeTeamKitId { get; private set; }
    public int AwayTeamKitId { get; private set; }
    /// <summary>The level's id.</summary>
    public int PratciseId { get; private set; }
    /// <summary>A drill from the practice screen, to which the menu then returns. 0: none.</summary>
    public int DrillId { get; set; }
    /// <summary>Quick match: 1 for clubs, 0 for nations.</summary>
    public int GetTeamType { get; private set; }
    public int StadiumID { get; private set; } = 1;
    /// <summary>0 for random weather, otherwise the weather's number plus one.</summary>
    public int WeatherID { get; private set; }
    /// <summary>The weather of the next match, counted from 1. 0: not decided yet.</summary>
    public int Forecast { get; set; }
    /// <summary>From 1 to 5.</summary>
    public int MatchLength { get; private set; } = 1;

    // ---------------------------------------------------------------- handed back to the menu

    /// <summary>The node that the career map moves to next.</summary>
    public int NextNodeId { get; set; }
    public bool CareerAnim { get; set; }
    public bool IsMatchLost { get; set; }
    public bool NodeUpdate { get; set; }
    public bool WasQualified { get; set; }
    public int NewStars { get; set; }
    public int OldStars { get; set; }
    public bool IsLevelsDebug { get; set; }
    public bool GoToShop { get; set; }
    /// <summary>How much weaker the user's opponents are, in matches started from the menu.</summary>
    public int OpponentsEase { get; set; }
    /// <summary>Coins that the menu's counter still has to add.</summary>
    public int CoinsToAdd { get; set; }

    protected override void Awake()
    {
        One.Value ??= this;
        World.KeepAcrossScenes(Object);
    }

    // ---------------------------------------------------------------- setting up

    /// <summary>Results stay, because the menu may still need them.</summary>
    public void ResetGame()
    {
        GameType = GameType.Unknown;
        SpecialMode = SpecialMode.None;
        Round = Stage = HomeTeamId = AwayTeamId = PratciseId = DrillId = NextNodeId = GetTeamType = 0;
        OpponentsEase = Forecast = HomeTeamKitId = AwayTeamKitId = StadiumID = WeatherID = MatchLength = 0;
        CareerAnim = AwayTeamIsPc = false;
        HomeTeamIsPc = true;
        (HomeTeamKitType, AwayTeamKitType) = (KitType.Home, KitType.Away);
    }

    public void SetQuickMatchGame(bool isClub) => (GameType, GetTeamType) = (GameType.QuickMatch, isClub ? 1 : 0);

    public void SetSeasonGame(int round)
    {
        if (round > 0) (GameType, Round) = (GameType.Season, round);
    }

    public void SetTournamentGame(int stage, int round)
    {
        if (stage >= 0 && round >= 0) (GameType, Stage, Round) = (GameType.Tournament, stage, round);
    }

    public void SetCareerGame(int round)
    {
        if (round > 0) (GameType, Round, MatchLength) = (GameType.RealCareer, round, 2);
    }

    public void SetPratciseGame(int id) => (GameType, PratciseId, NextNodeId, CareerAnim) = (GameType.Pratcise, id, id, false);

    public void SetChallengeGame(int id, SpecialMode mode) =>
        (GameType, PratciseId, SpecialMode, CareerAnim) = (GameType.DailyChallenge, id, mode, false);

    public void SetLevelsDebugGame(int id) => (GameType, PratciseId, IsLevelsDebug) = (GameType.DailyChallenge, id, true);

    public void SetCopaGame(int id, int round = 0, int stage = 0) => SetCupGame(GameType.Copa, id, round, stage);
    public void SetEuroGame(int id, int round = 0, int stage = 0) => SetCupGame(GameType.Euro, id, round, stage);
    public void SetQatarGame(int id, int round = 0, int stage = 0) => SetCupGame(GameType.Qatar, id, round, stage);
    public void SetLoCGame(int id, int stage = 0) => SetCupGame(GameType.LoC, id, Round, stage);

    public void SetCupGame(GameType cup, int id, int round = 0, int stage = 0)
    {
        (GameType, PratciseId, Round, Stage) = (cup, id, round, stage);
        CareerAnim = IsMatchLost = NodeUpdate = false;
    }

    public void SetHomeTeamId(int id, bool isPc, KitType kitType, int kitId) =>
        (HomeTeamId, HomeTeamIsPc, HomeTeamKitType, HomeTeamKitId) = (id, isPc, kitType, kitId);

    public void SetAwayTeamId(int id, bool isPc, KitType kitType, int kitId) =>
        (AwayTeamId, AwayTeamIsPc, AwayTeamKitType, AwayTeamKitId) = (id, isPc, kitType, kitId);

    /// <summary>The teams of a competition's next match, set before their kits are chosen.</summary>
    /// <param name="mine">The user's team, one of the two.</param>
    public void SetTeams(int home, int away, int mine)
    {
        SetHomeTeamId(home, home == mine, KitType.Home, 0);
        SetAwayTeamId(away, away == mine, KitType.Away, 0);
    }

    public void SetGameParams(int stadiumID, int weatherID, int matchLength, SpecialMode specialMode)
    {
        (StadiumID, WeatherID, SpecialMode) = (stadiumID, weatherID, specialMode);
        if (GameType != GameType.RealCareer) MatchLength = matchLength; // the club career has its own setting
    }
}
