namespace Corvane.Dravolin.Progress;

/// <summary>The player's experience points. They are first earned, and then claimed when the menu celebrates them.</summary>
public sealed class Leveling
{
    private static readonly OnePerWorld<Leveling> One = new(static () => new Leveling());

    public static Leveling Instance => One.Value;

    private Leveling()
    {
        CurrentXp = GameData.GetInt(Core.LevelUpXPCurrent, out int current) ? current : 0;
        ClaimedXp = GameData.GetInt(Core.LevelUpXPClaimed, out int claimed) ? claimed : 0;
    }

    public LevelingSettings? Settings => Database.Leveling;
    public int CurrentXp { get; private set; }
    public int ClaimedXp { get; private set; }
    /// <summary>1 if there are no settings.</summary>
    public int CurrentLevel => Settings?.GetLevel(CurrentXp) ?? 1;
    public int ClaimedLevel => Settings?.GetLevel(ClaimedXp) ?? 1;
    public bool HasUnclaimedXP => ClaimedXp < CurrentXp;
    /// <summary>There is a new level that hasn't been celebrated yet.</summary>
    public bool HasNewLevel => ClaimedLevel < CurrentLevel;

    public void AddXp() => GameData.SetInt(Core.LevelUpXPCurrent, ++CurrentXp);

    /// <summary>Claims all points and pays the coins for new levels. Both are saved together.</summary>
    /// <returns>The coins paid.</returns>
    public int ClaimXp()
    {
        int coins = Settings?.CoinsFor(ClaimedLevel, CurrentLevel) ?? 0;
        ClaimedXp = CurrentXp;
        GameData.SetInt(Core.LevelUpXPClaimed, ClaimedXp);
        IRewards.Current.AchievementReached(Core.AchievementBasicsReachLevelId, ClaimedLevel);
        if (coins > 0) Currency.Instance.UpdateByValue(coins);
        return coins;
    }
}
