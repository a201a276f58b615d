namespace Corvane.Dravolin.Audio;

/// <summary>The recordings of each cue, the same in all scenes, and sounds that come from a place on the pitch.</summary>
public static class Cues
{
    public const string MenuMusic = "menu", MatchDayMusic = "matchday", TrophyMusic = "trophy";

    // The ball and the players' contact with it.
    public static readonly GameSound Boot = Pitch("boot", 5, 0.8f), Touch = Pitch("touch", 7, 1), Bounce = Pitch("bounce", 5, 1),
        Net = Pitch("net", 4, 0.9f), Post = Pitch("post", 3, 1), Catch = Pitch("catch", 4, 0.9f),
        Head = Pitch("head", 3, 0.8f), Slide = Pitch("slide", 4, 0.5f), Tackle = Pitch("tackle", 4, 0.8f);

    // Players' bodies, and objects on a training ground.
    public static readonly GameSound Step = Pitch("step", 8, 0.3f), Fall = Pitch("fall", 4, 0.7f), Shoulder = Pitch("shoulder", 4, 0.4f),
        Knock = Pitch("knock", 5, 0.7f), Burst = Pitch("burst", 2, 0.8f);

    // Menu sounds that have no cue. The second star sounds a third higher than the first.
    public static readonly GameSound Notice = new() { VolumeMod = 0.5f, Clips = ["notice"] },
        Move = new() { VolumeMod = 0.35f, Spread = 0.03f, Clips = Takes("move", 3) },
        Refused = new() { VolumeMod = 0.6f, Clips = ["refused"] };
    public static readonly GameSound[] Stars = [.. Takes("star", 3).Select(star => new GameSound { VolumeMod = 0.55f, Clips = [star] })];

    // Loops and music.
    public const string Crowd = "crowd", CrowdSwell = "crowd-swell", Rain = "rain";
    public static readonly string[] Songs = Takes("chant", 5);
    public static readonly GameSound Roar = Stands("roar", 2, 0.85f), Groan = Stands("groan", 2, 0.8f), Ooh = Stands("ooh", 3, 1),
        Applause = Stands("applause", 2, 0.8f), Boo = Stands("boo", 1, 0.6f), Fans = Stands("fans", 16, 0.5f, spread: 0.1f);

    public static readonly GameSound[] All =
    [
        Pitch("kick", 6, 1, SoundType.Kick),
        Cue(SoundType.GoalCheer, 0.6f, Takes("cheer", 2)),
        Cue(SoundType.OpenTopLeftMenu, 0.7f, "open"),
        Cue(SoundType.CloseTopLeftMenu, 0.7f, "close"),
        Cue(SoundType.BackButton, 0.8f, "back"),
        Cue(SoundType.ButtonClick, 0.8f, Takes("click", 4)),
        Cue(SoundType.PlayClick, 0.9f, "play"),
        Cue(SoundType.TrophyRoom, 0.4f, "trophy-room"),
        Cue(SoundType.RewardStart, 0.62f, "reward-start"),
        Cue(SoundType.RewardTap, 0.8f, "reward-tap"),
        Cue(SoundType.RewardEnd, 0.6f, "reward-end"),
        Cue(SoundType.WhistleShort, 0.55f, Takes("whistle-short", 4)),
        Cue(SoundType.WhistleShortLong, 0.55f, Takes("whistle-end", 2)),
        Cue(SoundType.RewardStart2, 0.62f, "reward-reveal"),
        Cue(SoundType.RewardStart3, 0.8f, "reward-sparkle"),
        Cue(SoundType.TrophyComplete, 0.7f, "trophy-complete"),
        Cue(SoundType.LevelUpArrows, 0.7f, "arrows"),
        Cue(SoundType.LevelUpShield, 0.9f, "shield"),
        Cue(SoundType.CareerXpProgress, 0.5f, "progress"),
        Cue(SoundType.PratciseCheckpoint, 0.6f, "checkpoint"),
        Cue(SoundType.CareerOpenNode, 0.55f, "node"),
        Cue(SoundType.PratciseSuccess, 0.6f, "success"),
        Cue(SoundType.PratciseCheckpointFail, 0.8f, "checkpoint-fail"),
        Cue(SoundType.CupFinished, 0.6f, "cup-finished"),
        Cue(SoundType.AchievementClaim, 0.65f, "claim"),
    ];

    /// <summary>Short pieces of music. Background music gets quieter while they play.</summary>
    public static bool IsFanfare(SoundType type) => type is SoundType.RewardStart or SoundType.RewardStart2 or SoundType.RewardEnd
        or SoundType.TrophyComplete or SoundType.CupFinished or SoundType.LevelUpShield;

    private static readonly GameSound[] WithoutACue =
    [
        Boot, Touch, Bounce, Net, Post, Catch, Slide, Head, Tackle, Step, Fall, Shoulder, Knock, Burst, Notice, Move, Refused,
        Roar, Groan, Ooh, Applause, Boo, Fans, .. Stars,
    ];

    /// <summary>Names of all recordings.</summary>
    public static IEnumerable<string> Recordings =>
        [Crowd, CrowdSwell, Rain, MenuMusic, MatchDayMusic, TrophyMusic, .. Songs, .. All.Concat(WithoutACue).SelectMany(sound => sound.Clips)];

    private static GameSound Cue(SoundType type, float volume, params string[] clips) => new() { Type = type, VolumeMod = volume, Clips = clips };

    private static GameSound Pitch(string name, int takes, float volume, SoundType type = SoundType.Unknown) =>
        new() { Type = type, VolumeMod = volume, Spread = 0.05f, Clips = Takes(name, takes) };

    private static GameSound Stands(string name, int takes, float volume, float spread = 0.04f) =>
        new() { VolumeMod = volume, Spread = spread, Clips = Takes(name, takes) };

    private static string[] Takes(string name, int takes) => takes == 1 ? [name] : [.. Enumerable.Range(1, takes).Select(i => name + i)];
}
