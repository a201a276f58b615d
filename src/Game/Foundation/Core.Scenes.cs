namespace Corvane.Dravolin.Foundation;

/// <summary>Numbers of scenes, of the follow camera's modes and of the match cameras.</summary>
public static partial class Core
{
    public const int
        SceneMainMenu = 1,
        SceneMain = 2,
        SceneMainBg = 3,
        SceneMatchDay = 4,
        SceneCrowd = 5,
        SceneMainMenuRewardScreen = 6,
        ScenePratcise = 7,
        SceneStadionKingdom = 8,
        SceneTrophyRoom = 9,
        SceneLevelUp = 10,
        SceneStadionDruhy = 11,
        SceneCrowdDruhy = 12,
        SceneDivisionUp = 13,
        SceneSplash = 14,
        SceneMainTest = 15,
        SceneTouchTest = 15;

    public const int
        SubSceneTournament = 14,
        SubSceneCareerBasics = 0,
        SubSceneCareerDailyChallenge = 0,
        SubSceneCareerCopa = 0,
        SubSceneCareerLoC = 0,
        SubSceneQuickMatch = 0,
        SubSceneCareerEuro = 0,
        SubSceneCareerQatar = 0;

    // What a match stores under the key "finished". These aren't values of GameType.
    public const int
        TypeTournament = 1,
        TypeSeason = 3,
        TypePratcise = 4,
        TypeCopaQualify = 5,
        TypeCopaPlayoff = 6,
        TypeLoCQualify = 7,
        TypeLoCPlayoff = 8,
        TypeEuroQualify = 9,
        TypeEuroPlayoff = 10,
        TypeSwipeUpdate = 11,
        TypeRealCareer = 12,
        TypeQatarQualify = 13,
        TypeQatarPlayoff = 14;

    public const int
        CameraModeDefault = 2,
        CameraModeFulltime = 3,
        CameraModeMatchKickoff = 7,
        CameraModeMatchPreview = 8,
        CameraModeMatchGoalHome = 10,
        CameraModeMatchGoalAway = 11,
        CameraModeMatchPreviewInit = 12,
        CameraModePenaltyHome = 13,
        CameraModePenaltyAway = 14,
        CameraModeDefaultNoTiltNoFocus = 15,
        CameraModeCorner = 16,
        CameraModeDefaultNoTilt = 17,
        CameraModeFreeKick = 18,
        CameraModeDefaultNoTiltWithOffset = 20,
        CameraModeTrophyCelebration = 21,
        CameraModeHigherNoTiltWithOffset = 22,
        CameraModeGoalkeeperKickIn = 23,
        CameraModeBehindToRight = 24,
        CameraModeBehindToLeft = 25;

    public const int
        VirtualCameraGoalInitLeft = 0,
        VirtualCameraGoalStartLeft = 1,
        VirtualCameraGoalLeft = 2,
        VirtualCameraGoalInitRight = 3,
        VirtualCameraGoalStartRight = 4,
        VirtualCameraGoalRight = 5,
        VirtualCameraOwnGoalLeft = 6,
        VirtualCameraOwnGoalRight = 7,
        VirtualCameraMatch = 8,
        VirtualCameraKickOff = 9,
        VirtualCamera_GK_KickOff_Left = 10,
        VirtualCamera_GK_KickOff_Right = 11,
        VirtualCamera_NearGoalLeft = 12,
        VirtualCamera_NearGoalRight = 13,
        VirtualCamera_5kaLeft = 14,
        VirtualCamera_5kaRight = 15,
        VirtualCamera_PenaltyLeft = 16,
        VirtualCamera_PenaltyRight = 17,
        VirtualCamera_CornerTopLeft = 18,
        VirtualCamera_CornerTopRight = 19,
        VirtualCamera_CornerBottomLeft = 20,
        VirtualCamera_CornerBottomRight = 21,
        VirtualCamera_ThrowinBottom = 22,
        VirtualCamera_ThrowinTop = 23,
        VirtualCamera_Trophy = 24;
}
