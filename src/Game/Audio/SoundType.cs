namespace Corvane.Dravolin.Audio;

/// <summary>Sound cues. <see cref="Cues"/> says which recordings belong to each.</summary>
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
