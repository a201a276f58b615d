namespace Corvane.Dravolin.Audio;

/// <summary>Which recordings belong to which cue, the same in all scenes; and the sounds that have a place of their own.</summary>
public static class Cues
{
    public const string Crowd = "crowd", CrowdSwell = "crowd-swell", Sigh = "sigh", Applause = "applause";
    public const string Net = "net", Post = "post", Bounce = "bounce", Slide = "slide", Catch = "catch", Coin = "coin";
    public const string MenuMusic = "menu", MatchDayMusic = "matchday", TrophyMusic = "trophy";

    public static readonly GameSound[] All =
    [
        Cue(SoundType.Kick, 0.8f, "kick1", "kick2", "kick3"),
        Cue(SoundType.GoalCheer, 1, "cheer"),
        Cue(SoundType.OpenTopLeftMenu, 0.7f, "open"),
        Cue(SoundType.CloseTopLeftMenu, 0.7f, "close"),
        Cue(SoundType.BackButton, 0.8f, "back"),
        Cue(SoundType.ButtonClick, 0.8f, "click"),
        Cue(SoundType.PlayClick, 0.9f, "play"),
        Cue(SoundType.TrophyRoom, 0.9f, "trophy-room"),
        Cue(SoundType.RewardStart, 0.9f, "reward-start"),
        Cue(SoundType.RewardTap, 0.8f, "reward-tap"),
        Cue(SoundType.RewardEnd, 0.8f, "reward-end"),
        Cue(SoundType.WhistleShort, 0.6f, "whistle-short"),
        Cue(SoundType.WhistleShortLong, 0.6f, "whistle-end"),
        Cue(SoundType.RewardStart2, 0.9f, "reward-reveal"),
        Cue(SoundType.RewardStart3, 0.8f, "reward-sparkle"),
        Cue(SoundType.TrophyComplete, 1, "trophy-complete"),
        Cue(SoundType.LevelUpArrows, 0.7f, "arrows"),
        Cue(SoundType.LevelUpShield, 0.9f, "shield"),
        Cue(SoundType.CareerXpProgress, 0.5f, "progress"),
        Cue(SoundType.PratciseCheckpoint, 0.8f, "checkpoint"),
        Cue(SoundType.CareerOpenNode, 0.8f, "node"),
        Cue(SoundType.PratciseSuccess, 0.9f, "success"),
        Cue(SoundType.PratciseCheckpointFail, 0.8f, "checkpoint-fail"),
        Cue(SoundType.CupFinished, 1, "cup-finished"),
        Cue(SoundType.AchievementClaim, 0.8f, "claim"),
    ];

    private static GameSound Cue(SoundType type, float volume, params string[] clips) => new() { Type = type, VolumeMod = volume, Clips = clips };
}
