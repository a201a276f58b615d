using Corvane.Dravolin.DevTools.Bots.Evening;

namespace Corvane.Dravolin.DevTools.Year;

/// <summary>What an evening has brought.</summary>
/// <param name="met">All that he has ever seen: competitions, levels, leagues, trophies, kits that are only won.</param>
internal sealed class Day(HashSet<string> met, DateTime now)
{
    private readonly DateTime begin = now;
    private readonly int metBefore = met.Count, stagesBefore = Stages, purse = Currency.Instance.Coins;
    private int belongings = EveningDiary.Belongings();
    private DateTime gained = now;

    private static int Stages => ProgressManager.Instance.Get<AchievementProgress>().FinishedStages;

    public int Matches { get; set; }
    public int Wins { get; set; }
    public int Coins { get; private set; }
    /// <summary>In which his club plays; 0: he has none.</summary>
    public int League { get; private set; }
    /// <summary>Never seen before.</summary>
    public int New { get; private set; }
    /// <summary>Stages of achievements.</summary>
    public int Awards { get; private set; }
    public List<(string What, int Price, TimeSpan At)> Bought { get; } = [];
    /// <summary>The longest time in which nothing grew: no coins, stars, levels, quests.</summary>
    public TimeSpan InVain { get; private set; }
    /// <summary>Nothing that he did not know or have before.</summary>
    public bool IsDull => New == 0 && Bought.Count == 0;

    public void Meets(string what) => met.Add(what);

    public void Buys(string what, int price, DateTime now) => Bought.Add((what, price, now - begin));

    /// <summary>After each game.</summary>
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
        if (Coins > coinsBefore || belongings > before) gained = now;
        else if (now - gained > InVain) InVain = now - gained;
    }
}
