namespace Corvane.Dravolin.Foundation;

/// <summary>Keys of the stored preferences. They must never change, because saved games use them.</summary>
public static partial class Core
{
    // Chosen teams
    public const string SelectedSeasonTeamIDKey = "selectedSeasonTeamID";
    public const string SelectedTournamentTeamIDKey = "selectedTournamentTeamID";
    public const string SelectedCareerTeamIDKey = "selectedCareerTeamID";
    public const string SelectedCopaTeamIDKey = "selectedCopaTeamID";
    public const string SelectedLoCTeamIDKey = "selectedLoCTeamID";
    public const string SelectedEuroTeamIDKey = "selectedEuroTeamID";
    public const string SelectedQatarTeamIDKey = "selectedQatarTeamID";
    public const string SelectedRealCareerTeamIDKey = "selectedRealCareerTeamID";

    // Format versions of the progress files
    public const string TournamentVersionKey = "tournamentVersion";
    public const string SeasonVersionKey = "seasonVersion";
    public const string RealCareerVersionKey = "realCareerVersion";
    public const string AchievementsVersionKey = "achievementsVersion";
    public const string CareerVersionKey = "careerVersion";
    public const string TeamCustomizationVersionKey = "teamCustomizationVersion";
    public const string CosmeticsVersionKey = "cosmeticsVersion";

    // Settings of the player. Numbers: 1 is on.
    public const string SoundToggleKey = "app_sounds";
    public const string MusicToggleKey = "musicVolume";
    public const string SwipeToggleKey = "swipe";
    public const string GameTimeKey = "gameTime";
    public const string HandsKey = "hands"; // a value of Hands
    public const string DeviceKey = "device"; // a value of InputSource
    public const string SettingsSwipeNotifyKey = "settingsSwipeNotify";

    // Levels, rewards and timeouts
    public const string TournamentDrawNumKey = "tournamentDrawNum";
    public const string MaxFinishedPracticeIDKey = "maxPracticeFinishedID";
    public const string PracticeRewardIDKey = "practiceReward";
    public const string MaxFinishedCareerIDKey = "maxCareerFinishedID";
    public const string CareerRewardIDKey = "careerReward";
    public const string DailyChallengeCycleTimeoutKey = "dailyChallengeCycleTimeout";
    public const string DailyQuestTimeoutKey = "dailyQuestTimeout";
    public const string LevelUpXPCurrent = "xpCurrent";
    public const string LevelUpXPClaimed = "xpClaimed";
    public const string PratciseToMenuCategory = "pratciseToMenuCategory";

    // Starts, versions and notices
    public const string RateDialogSubmittedKey = "rateDialogSubmitted";
    public const string ShowRateDialogKey = "showRateDialog";
    public const string SessionsStartedSinceRate = "sessionsStarted";
    public const string AdPopupKey = "adPopupStage";
    public const string FirstRunKey = "firstRun";
    public const string LastInstalledVersionKey = "lastInstalledVersion";
    public const string DeviceUniqueIdentifierKey = "deviceUniqueIdentifier";
    public const string CrossPromoCounter = "crossPromoCounter";
    public const string CrossPromoSessions = "crossPromoSessions";
    public const string CrossPromoNotifIndex = "crossPromoNotifIndex";
    public const string CrossPromoThisSession = "crossPromoThisSession";
    public const string CrossPromoClickCounter = "crossPromoClickCounter";

    // Tutorials
    public const string RealCareerTutorialCurrent = "realCareerTutorialCurrent";
    public const string RealCareerTutorialFinished = "realCareerTutorialFinished";
    public const string MainMenuTutorialEvents = "mainMenuTutorialEvents";
    public const string MainMenuTutorialQuickMatch = "mainMenuTutorialQuickMatch";
    public const string MainMenuTutorialAchievements = "mainMenuTutorialAchievements";
    public const string MainMenuTutorialDailyQuests = "mainMenuTutorialDailyQuests";
    public const string MainMenuTutorialPractice = "mainMenuTutorialPractice";
    public const string MainMenuTutorialShop = "mainMenuTutorialShop";
    public const string MainMenuTutorialTrophyroom = "mainMenuTutorialTrophyroom";
    /// <summary>Followed by a trophy's number. The value is when it was won.</summary>
    public const string TrophyWonKey = "trophyWon";

    // Slot of the encrypted store
    public const string CryptoPrefsSaveIndexKey = "qv2020DataSaveIndex";
}
