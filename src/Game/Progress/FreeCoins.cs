namespace Corvane.Dravolin.Progress;

/// <summary>Five gifts of coins, each larger than the last. They start over an hour after the last one was taken.</summary>
public sealed class FreeCoins
{
    private const string TimerKey = "rewardedAdCycleTimer", StageKey = "rewardedAdCycleStage";

    private static readonly int[] Gifts = [100, 200, 300, 400, 500];
    private static readonly TimeSpan Cycle = TimeSpan.FromHours(1);

    private DateTime endsAt;

    public FreeCoins()
    {
        endsAt = GameData.GetTime(TimerKey, out DateTime kept) ? kept : Now;
        Stage = GameData.GetInt(StageKey, out int stage) ? Math.Clamp(stage, 0, Gifts.Length) : 0;
        BeginAnewWhenDue();
    }

    private static DateTime Now => World.Current.Platform.UtcNow;

    public static IReadOnlyList<int> All => Gifts;
    /// <summary>Number of gifts taken.</summary>
    public int Stage { get; private set; }
    /// <summary>Never more than an hour, even if the clock was set back.</summary>
    public TimeSpan TimeLeft => Stage == 0 ? TimeSpan.Zero : TimeSpan.FromTicks(Math.Clamp((endsAt - Now).Ticks, 0, Cycle.Ticks));

    /// <returns>True if the first gift has become available again.</returns>
    public bool BeginAnewWhenDue()
    {
        if (Stage == 0 || TimeLeft > TimeSpan.Zero) return false;
        Stage = 0;
        Keep();
        return true;
    }

    /// <returns>The coins paid. 0 if all gifts are taken.</returns>
    public int Take()
    {
        if (Stage >= Gifts.Length || !Currency.Instance.Save()) return 0;
        int coins = Gifts[Stage++];
        endsAt = Now + Cycle;
        Keep();
        Currency.Instance.UpdateByValue(coins);
        IRewards.Current.UpdateDailyQuest(Core.QuestFreeCoinLadder, 0, 0);
        return coins;
    }

    private void Keep()
    {
        GameData.SetTime(TimerKey, endsAt);
        GameData.SetInt(StageKey, Stage);
    }
}
