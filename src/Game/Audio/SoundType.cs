namespace Corvane.Dravolin.Audio;

/// <summary>What a sound stands for; the scene's table says which recordings it has.</summary>
public enum SoundType
{
    Unknown,
    Kick,
    GoalCheer,
    OpenTopLeftMenu,
    CloseTopLeftMenu,
    BackButton,
    ButtonClick,
    PlayClick,
    TrophyRoom,
    RewardStart,
    RewardTap,
    RewardEnd,
    WhistleShort,
    WhistleShortLong,
    RewardStart2,
    RewardStart3,
    TrophyComplete,
    LevelUpArrows,
    LevelUpShield,
    CareerXpProgress,
    PratciseCheckpoint,
    CareerOpenNode,
    PratciseSuccess,
    PratciseCheckpointFail,
    CupFinished,
    AchievementClaim,
}
