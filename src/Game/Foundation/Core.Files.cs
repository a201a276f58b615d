namespace Corvane.Dravolin.Foundation;

/// <summary>Names of the progress files, and the preference keys that store each one's current slot.</summary>
public static partial class Core
{
    public const string ProgressSaveBackupFormat = "{0}-{1}";
    public const int ProgressSaveMaxBackupCount = 1;

    /// <summary>Releases before this version used the old save format.</summary>
    public const int SaveFormatUpdateReleaseVersion = 1010000;

    public const string SeasonSaveFileName = "seasonProgress";
    public const string SeasonScheduleSaveFileName = "seasonSchedule";
    public const string RealCareerSaveFileName = "realCareerProgress";
    public const string RealCareerScheduleSaveFileName = "realCareerSchedule";
    public const string TournamentSaveFileName = "tournamentProgress";
    public const string CareerSaveFileName = "careerProgress";
    public const string DailyChallengeSaveFileName = "dailyChallengeProgress";
    public const string CopaSaveFileName = "copaProgress";
    public const string LocSaveFileName = "locProgress";
    public const string EuroSaveFileName = "euroProgress";
    public const string QatarSaveFileName = "qatarProgress";
    public const string AchievementSaveFileName = "achievementProgress";
    public const string TeamCustomizationSaveFileName = "teamCustomizationProgress";
    public const string DailyQuestsSaveFileName = "dailyQuestsProgress";
    public const string CosmeticsSaveFileName = "cosmeticsProgress";

    public const string SeasonProgressIndexKey = "seasonProgressIndex";
    public const string SeasonScheduleProgressIndexKey = "seasonScheduleProgressIndex";
    public const string RealCareerProgressIndexKey = "realCareerProgressIndex";
    public const string RealCareerScheduleProgressIndexKey = "realCareerScheduleProgressIndex";
    public const string TournamentProgressIndexKey = "tournamentProgressIndex";
    public const string CareerProgressIndexKey = "careerProgressIndex";
    public const string DailyChallengeProgressIndexKey = "dailyChallengeProgressIndex";
    public const string CopaProgressIndexKey = "copaProgressIndex";
    public const string LocProgressIndexKey = "locProgressIndex";
    public const string EuroProgressIndexKey = "euroProgressIndex";
    public const string QuatarProgressIndexKey = "qatarProgressIndex";
    public const string AchievementProgressIndexKey = "achievementProgressIndex";
    public const string TeamCustomizationProgressIndexKey = "teamCustomizationProgressIndex";
    public const string DailyQuestsProgressIndexKey = "dailyQuestsProgressIndex";
    public const string CosmeticsProgressIndexKey = "cosmeticsProgressIndex";

    public static string ProgressSaveNameFormat => Path.Combine(DataPath, "{0}.save");
}
