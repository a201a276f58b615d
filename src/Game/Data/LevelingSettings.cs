using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>One level of experience.</summary>
public sealed class LevelInfo
{
    [JsonRequired] public int LevelNum { get; init; }
    /// <summary>Points to pass it; a level that needs none does not count.</summary>
    [JsonRequired] public int XpNeeded { get; init; }
    [JsonInclude, JsonPropertyName("shieldSprite"), JsonRequired] internal string ShieldPath { get; init; } = "";
    [JsonInclude, JsonPropertyName("rewardSprite"), JsonRequired] internal string RewardPath { get; init; } = "";
    /// <summary>Text of what it brings; {0} in it: the coins.</summary>
    [JsonRequired] public string RewardKey { get; init; } = "";
    public int Coins { get; init; }

    [JsonIgnore] public Texture Sprite => field ??= new Texture(ShieldPath);
    [JsonIgnore] public Texture RewardSprite => field ??= new Texture(RewardPath);
}

/// <summary>The ladder of experience. Its last row is the top.</summary>
public sealed class LevelingSettings
{
    [JsonInclude, JsonRequired] internal LevelInfo[] Levels { get; init; } = [];

    [JsonIgnore] public int MaxLevel => Levels.Length;

    public int GetLevel(int xp) => GetLevelInfoByXp(xp)?.LevelNum ?? 0;

    public LevelInfo? GetLevelInfoByXp(int xp)
    {
        int sum = 0;
        foreach (LevelInfo level in Levels)
            if (level.XpNeeded > 0 && xp < (sum += level.XpNeeded)) return level;
        return Levels.LastOrDefault();
    }

    /// <summary>Of all levels after one and up to another.</summary>
    public int CoinsFor(int from, int to) => Levels.Where(l => l.LevelNum > from && l.LevelNum <= to).Sum(l => l.Coins);

    public LevelInfo? GetLevelInfo(int levelNum) => Array.Find(Levels, l => l.LevelNum == levelNum);
    public Texture? GetSprite(int level) => GetLevelInfo(level)?.Sprite;
    public Texture? GetRewardSprite(int level) => GetLevelInfo(level)?.RewardSprite;
    public string? GetRewardKey(int level) => GetLevelInfo(level)?.RewardKey;

    /// <summary>Points inside the level. Exactly on the border: full with <paramref name="up"/>, otherwise none of the next.</summary>
    public int GetCurrentLevelXp(int xp, bool up)
    {
        if (Levels.Length == 0) return 0;
        foreach (LevelInfo level in Levels)
        {
            if (level.XpNeeded <= 0) continue;
            if (xp < level.XpNeeded || up && xp == level.XpNeeded) break;
            xp -= level.XpNeeded;
        }
        return xp;
    }
}
