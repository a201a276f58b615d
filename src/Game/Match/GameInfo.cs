using Corvane.Dravolin.Core;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>
/// How the next match or level is to be played: written by a menu, read by the match, and on the way back the other
/// way round. The only thing that menus and matches share besides the stored hand-off keys.
/// </summary>
public sealed class GameInfo : Component
{
    private static GameInfo? instance;

    public static GameInfo Instance
    {
        get
        {
            if (instance.Alive() is { } known && known.World == World.Current) return known;
            return World.Current.First<GameInfo>() ?? World.Current.Create<GameInfo>("__GameInfo");
        }
    }

    // What is played.
    public GameType GameType { get; private set; }
    public SpecialMode SpecialMode { get; private set; }
    public int Round { get; private set; }
    public int Stage { get; private set; }
    public int PratciseId { get; private set; }
    private int type;

    // Who plays. "IsPc" says that the user plays this side.
    public int HomeTeamId { get; private set; } = 133;
    public bool HomeTeamIsPc { get; private set; } = true;
    public KitType HomeTeamKitType { get; private set; } = KitType.Home;
    public int HomeTeamKitId { get; private set; }
    public int AwayTeamId { get; private set; } = 32;
    public bool AwayTeamIsPc { get; private set; }
    public KitType AwayTeamKitType { get; private set; } = KitType.Away;
    public int AwayTeamKitId { get; private set; }

    // Where and how long.
    /// <summary>0 or less: the stadiums take turns.</summary>
    public int StadiumID { get; private set; } = 1;
    /// <summary>0: drawn at random; n: weather n − 1.</summary>
    public int WeatherID { get; private set; }
    /// <summary>1 to 5.</summary>
    public int MatchLength { get; private set; } = 1;

    // Handed back to the menu.
    public int NextNodeId { get; set; }
    public bool CareerAnim { get; set; }
    public bool IsMatchLost { get; set; }
    public bool NodeUpdate { get; set; }
    public bool WasQualified { get; set; }
    public int NewStars { get; set; }
    public int OldStars { get; set; }
    public bool IsLevelsDebug { get; set; }
    public bool GoToShop { get; set; }
    public int CoinsToAdd { get; set; }

    /// <summary>1 for a quick match between clubs, 0 between nations.</summary>
    public int GetTeamType => type;

    protected override void Awake()
    {
        if (instance.Alive()?.World != World) instance = this;
        World.KeepAcrossScenes(Object);
    }

    /// <summary>Before every new set-up. What a menu still has to show stays.</summary>
    public void ResetGame()
    {
        GameType = GameType.Unknown;
        SpecialMode = SpecialMode.None;
        Round = Stage = HomeTeamId = AwayTeamId = PratciseId = NextNodeId = type = 0;
        HomeTeamKitId = AwayTeamKitId = StadiumID = WeatherID = MatchLength = 0;
        CareerAnim = false;
        (HomeTeamIsPc, AwayTeamIsPc) = (true, false);
        (HomeTeamKitType, AwayTeamKitType) = (KitType.Home, KitType.Away);
    }

    public void SetQuickMatchGame(bool isClub)
    {
        GameType = GameType.QuickMatch;
        type = isClub ? 1 : 0;
    }

    public void SetSeasonGame(int round)
    {
        if (round <= 0) return;
        Round = round;
        GameType = GameType.Season;
    }

    public void SetTournamentGame(int stage, int round)
    {
        if (stage < 0 || round < 0) return;
        (Stage, Round) = (stage, round);
        GameType = GameType.Tournament;
    }

    public void SetCareerGame(int round)
    {
        if (round <= 0) return;
        Round = round;
        GameType = GameType.RealCareer;
        MatchLength = 2;
    }

    public void SetPratciseGame(int id)
    {
        PratciseId = NextNodeId = id;
        GameType = GameType.Pratcise;
        CareerAnim = false;
    }

    public void SetChallengeGame(int id, SpecialMode mode)
    {
        PratciseId = id;
        GameType = GameType.DailyChallenge;
        SpecialMode = mode;
        CareerAnim = false;
    }

    public void SetLevelsDebugGame(int id)
    {
        PratciseId = id;
        GameType = GameType.DailyChallenge;
        IsLevelsDebug = true;
    }

    public void SetCopaGame(int id, int round = 0, int stage = 0) => SetCupGame(GameType.Copa, id, round, stage);
    public void SetEuroGame(int id, int round = 0, int stage = 0) => SetCupGame(GameType.Euro, id, round, stage);
    public void SetQatarGame(int id, int round = 0, int stage = 0) => SetCupGame(GameType.Qatar, id, round, stage);
    /// <summary>This cup plays in legs and has no rounds.</summary>
    public void SetLoCGame(int id, int stage = 0) => SetCupGame(GameType.LoC, id, Round, stage);

    private void SetCupGame(GameType cup, int id, int round, int stage)
    {
        (PratciseId, Round, Stage) = (id, round, stage);
        CareerAnim = IsMatchLost = NodeUpdate = false;
        GameType = cup;
    }

    public void SetHomeTeamId(int id, bool isPc, KitType kitType, int kitId) =>
        (HomeTeamId, HomeTeamIsPc, HomeTeamKitType, HomeTeamKitId) = (id, isPc, kitType, kitId);

    public void SetAwayTeamId(int id, bool isPc, KitType kitType, int kitId) =>
        (AwayTeamId, AwayTeamIsPc, AwayTeamKitType, AwayTeamKitId) = (id, isPc, kitType, kitId);

    /// <summary>A club career keeps its own match length.</summary>
    public void SetGameParams(int stadiumID, int weatherID, int matchLength, SpecialMode specialMode)
    {
        (StadiumID, WeatherID, SpecialMode) = (stadiumID, weatherID, specialMode);
        if (GameType != GameType.RealCareer) MatchLength = matchLength;
    }
}
