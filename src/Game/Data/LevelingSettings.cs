using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>One level of experience.</summary>
public sealed class LevelInfo
{
    [JsonRequired] public int LevelNum { get; init; }
    /// <summary>Points needed to pass this level. A level that needs none doesn't count.</summary>
    [JsonRequired] public int XpNeeded { get; init; }
    [JsonInclude, JsonPropertyName("shieldSprite"), JsonRequired] internal string ShieldPath { get; init; } = "";
    [JsonInclude, JsonPropertyName("rewardSprite"), JsonRequired] internal string RewardPath { get; init; } = "";
    /// <summary>Text of the reward, with {0} for the coins.</summary>
    [JsonRequired] public string RewardKey { get; init; } = "";
    public int Coins { get; init; }

    [JsonIgnore] public Texture Sprite => field ??= new Texture(ShieldPath);
    [JsonIgnore] public Texture RewardSprite => field ??= new Texture(RewardPath);
}

/// <summary>All experience levels. The last entry is the highest.</summary>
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

    /// <summary>Total reward for the levels after one and up to another.</summary>
    public int CoinsFor(int from, int to) => Levels.Where(l => l.LevelNum > from && l.LevelNum <= to).Sum(l => l.Coins);

    public LevelInfo? GetLevelInfo(int levelNum) => Array.Find(Levels, l => l.LevelNum == levelNum);
    public Texture? GetSprite(int level) => GetLevelInfo(level)?.Sprite;
    public Texture? GetRewardSprite(int level) => GetLevelInfo(level)?.RewardSprite;
    public string? GetRewardKey(int level) => GetLevelInfo(level)?.RewardKey;

    /// <summary>Points within the current level. Exactly between two levels: full if <paramref name="up"/>, otherwise 0.</summary>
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
