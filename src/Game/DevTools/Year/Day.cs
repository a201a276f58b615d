using Corvane.Dravolin.DevTools.Bots.Evening;

namespace Corvane.Dravolin.DevTools.Year;

/// <summary>What an evening has brought.</summary>
/// <param name="met">Everything that the player has ever seen: competitions, levels, leagues, trophies, kits that can only be won.</param>
internal sealed class Day(HashSet<string> met, DateTime now)
{
    private readonly DateTime begin = now;
    private readonly int metBefore = met.Count, stagesBefore = Stages, giftsBefore = GiftsSoFar, purse = Currency.Instance.Coins;
    private int belongings = EveningDiary.Belongings();
    private DateTime gained = now;

    private static int Stages => ProgressManager.Instance.Get<AchievementProgress>().FinishedStages;

    private static int GiftsSoFar => ProgressManager.Instance.Get<DailyQuestsProgress>().AllRewards.Count(step => step.IsClaimed);

    public int Matches { get; set; }
    public int Wins { get; set; }
    public int Coins { get; private set; }
    /// <summary>The club's league. 0: no club.</summary>
    public int League { get; private set; }
    /// <summary>Number of things seen for the first time.</summary>
    public int New { get; private set; }
    /// <summary>Finished stages of achievements.</summary>
    public int Awards { get; private set; }
    /// <summary>Gifts from the ladder of quests.</summary>
    public int Gifts { get; private set; }
    public List<(string What, int Price, TimeSpan At)> Bought { get; } = [];
    /// <summary>The longest time without progress: no new coins, stars, levels or quests.</summary>
    public TimeSpan InVain { get; private set; }
    /// <summary>Nothing new, no gift and nothing bought.</summary>
    public bool IsDull => New + Gifts + Bought.Count == 0;
    /// <summary>No progress of any kind.</summary>
    public bool IsEmpty => IsDull && Awards == 0;

    public void Meets(string what) => met.Add(what);

    public void Buys(string what, int price, DateTime now) => Bought.Add((what, price, now - begin));

    /// <summary>Call this after each game.</summary>
    public void Look(DateTime now)
    {
        CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
        foreach (TrophyDefinition trophy in Database.Trophies!.AllTrophies)
            if (career.IsTrophyClaimed(trophy.ID)) Meets($"trophy {trophy.ID}");
        foreach (CosmeticDefinition kit in Database.Shop!.AllExclusives)
            if (CosmeticsProgress.Instance.IsPurchased(kit.ID)) Meets($"kit {kit.Name}");
        (int coinsBefore, int before) = (Coins, belongings);
        Coins = Currency.Instance.Coins - purse + Bought.Sum(b => b.Price);
        League = ProgressManager.Instance.Get<RealCareerProgress>().Save?.MyLeagueId ?? 0;
        (belongings, New, Awards) = (EveningDiary.Belongings(), met.Count - metBefore, Stages - stagesBefore);
        Gifts = GiftsSoFar - giftsBefore;
        if (Coins > coinsBefore || belongings > before) gained = now;
        else if (now - gained > InVain) InVain = now - gained;
    }
}
