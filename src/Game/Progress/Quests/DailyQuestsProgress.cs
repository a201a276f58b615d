namespace Corvane.Dravolin.Progress.Quests;

/// <summary>The result of claiming a quest.</summary>
/// <param name="Step">The reward step completed by this quest, if any.</param>
/// <param name="StepCoins">Coins for that step, in addition to <paramref name="Coins"/>.</param>
public readonly record struct QuestClaim(int Coins, DailyQuestRewardProgressItem? Step, int StepCoins);

/// <summary>
/// Three small quests a day, and a ladder of reward steps that finished quests count towards. The day ends at midnight, local time. The quests are
/// replaced the next time the player looks at them, once he has claimed all coins.
/// </summary>
public sealed class DailyQuestsProgress : IGameModeProgressNoKit, IRewards
{
    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    private DailyQuestsProgressSave? save;

    protected override string SaveFileName => Core.DailyQuestsSaveFileName;
    protected override string ProgressIndexKey => Core.DailyQuestsProgressIndexKey;
    protected override object? Record => save;
    public DailyQuestsProgressSave? Save => save;

    private static DateTime Now => World.Current.Platform.UtcNow;

    public IEnumerable<DailyQuestProgressItem> AvailableQuests => save?.Progress.Values ?? Enumerable.Empty<DailyQuestProgressItem>();
    public IEnumerable<DailyQuestRewardProgressItem> AllRewards => save?.RewardProgress.Values ?? Enumerable.Empty<DailyQuestRewardProgressItem>();
    /// <summary>The reward step that finished quests currently count towards. Null if all steps are done.</summary>
    public DailyQuestRewardProgressItem? ActiveReward => AllRewards.FirstOrDefault(r => !r.IsClaimed);
    public bool AllQuestsClaimed => AvailableQuests.All(q => q.IsClaimed);
    /// <summary>Number of quests with coins to claim.</summary>
    public int Waiting => AvailableQuests.Count(q => q.IsClaimable);
    /// <summary>Quests finished since the match began and not paid yet. Cleared when a match starts.</summary>
    public List<DailyQuestProgressItem> News { get; } = [];
    /// <summary>Finished quests that the player hasn't been told about yet.</summary>
    public Queue<DailyQuestProgressItem> Untold { get; } = [];
    /// <summary>New quests are due. Finished ones stay past midnight until their coins are claimed, so that nothing earned is lost.</summary>
    public bool IsOver => TimeLeft <= TimeSpan.Zero && Waiting == 0;

    // ---------------------------------------------------------------- loading

    /// <summary>Starts with new reward steps and the first three quests.</summary>
    public override void Create()
    {
        save = new DailyQuestsProgressSave();
        CreateRewards();
        CreateQuests();
    }

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);

    protected override void OnSaveFileLoadSuccess()
    {
        if (GameData.GetTime(Core.DailyQuestTimeoutKey, out DateTime timeout)) save!.Timeout = timeout;
        else SetTimeout(NewCycleTimeout());
        if (CreateRewards()) SaveProgress();
    }

    /// <summary>Adds reward steps that are new in the content. Existing ones stay as they are.</summary>
    private bool CreateRewards()
    {
        int before = save!.RewardProgress.Count;
        foreach (DailyQuestRewardDefinition reward in Database.DailyQuests?.AllRewards ?? [])
            save.RewardProgress.TryAdd(reward.Id, new DailyQuestRewardProgressItem
            {
                Id = reward.Id, Type = reward.Type, MaxProgress = reward.Quests, KitId = reward.KitId,
            });
        return save.RewardProgress.Count > before;
    }

    // ---------------------------------------------------------------- the day

    /// <summary>Time until there are new quests. Zero or negative when they are due.</summary>
    public TimeSpan TimeLeft
    {
        get
        {
            if (save == null) return Day;
            TimeSpan left = save.Timeout - Now;
            if (left <= Day) return left;
            SetTimeout(save.Timeout - Math.Floor(left / Day) * Day); // the clock was set back
            return save.Timeout - Now;
        }
    }

    /// <summary>The next midnight in the player's time zone.</summary>
    private static DateTime NewCycleTimeout()
    {
        TimeSpan sinceMidnight = Now.ToLocalTime().TimeOfDay;
        return Now + Day - TimeSpan.FromSeconds(Math.Floor(sinceMidnight.TotalSeconds));
    }

    private void SetTimeout(DateTime timeout)
    {
        save!.Timeout = timeout;
        GameData.SetTime(Core.DailyQuestTimeoutKey, timeout);
    }

    /// <summary>Picks three new quests, different from each other and from the current ones. The reward steps stay.</summary>
    public void CreateQuests()
    {
        if (save == null) return;
        QuestDraw draw = new([.. AvailableQuests.Select(q => q.Id)]);
        save.Progress.Clear();
        for (int difficulty = 0; difficulty < Core.DailyQuestPrices.Length; difficulty++)
            if (draw.GetRandomQuest(difficulty) is { } quest) save.Progress.Add(difficulty, quest);
        if (SaveProgress()) SetTimeout(NewCycleTimeout());
    }

    /// <summary>Replaces quests that the content no longer offers.</summary>
    public void ReplaceInactive()
    {
        foreach (DailyQuestProgressItem item in AvailableQuests.ToArray())
        {
            if (item.IsClaimed || Database.DailyQuests?.GetQuestDefinition(item.Id, activeOnly: true) != null) continue;
            if (new QuestDraw([.. AvailableQuests.Select(q => q.Id)]).GetRandomQuest(item.Difficulty) is not { } other) continue;
            save!.Progress[item.Difficulty] = other;
            SaveProgress();
        }
    }

    // ---------------------------------------------------------------- what the player does

    public void UpdateDailyQuest(int id, int first, int second, float value)
    {
        foreach ((_, DailyQuestProgressItem item) in save?.Progress ?? [])
        {
            if (item.Id != id || item.Completed || !Matches(item, first, second)) continue;
            item.CurrentProgressF += id == Core.QuestDistance ? value : 0;
            item.CurrentProgress = id == Core.QuestDistance ? (int)item.CurrentProgressF : item.CurrentProgress + 1;
            item.Completed = item.CurrentProgress >= item.MaxProgress;
            if (!item.Completed)
            {
                SaveWithNext();
                continue;
            }
            News.Add(item);
            Untold.Enqueue(item);
            SaveProgress();
        }
    }

    private static bool Matches(DailyQuestProgressItem item, int first, int second) => item.Id switch
    {
        Core.QuestMaxNode or Core.QuestEditPlayers => first == item.VariableOne,
        Core.QuestQuickMatchGame => first == item.VariableOne && second == item.VariableTwo,
        Core.QuestSingleMatchGoals => first >= item.VariableOne && second == item.VariableTwo,
        _ => true,
    };

    // ---------------------------------------------------------------- coins

    public static int CoinsFor(DailyQuestProgressItem quest) => Core.DailyQuestPrices[quest.Difficulty];

    /// <summary>Coins for a reward step. They grow from step to step; a step with a kit sets them back by one.</summary>
    public int CoinsFor(DailyQuestRewardProgressItem reward)
    {
        int coinSteps = 0;
        foreach (DailyQuestRewardProgressItem step in AllRewards)
        {
            bool pays = step.Type == DailyQuestRewardType.Coins;
            if (step == reward) return pays ? 100 + 50 * coinSteps : 0;
            coinSteps += pays ? 1 : -1;
        }
        return 0;
    }

    /// <summary>
    /// Pays a finished quest and counts it towards the current reward step, which is also given if this completes it. Everything is saved together.
    /// Null if there is nothing to claim, or if nothing can be saved now.
    /// </summary>
    public QuestClaim? Claim(DailyQuestProgressItem quest)
    {
        if (!quest.IsClaimable || !AvailableQuests.Contains(quest) || !Currency.Instance.Save()) return null;
        quest.IsClaimed = true;
        var claim = new QuestClaim(CoinsFor(quest), null, 0);
        if (ActiveReward is { } step)
        {
            step.Completed = ++step.CurrentProgress >= step.MaxProgress;
            if (step.Completed) claim = claim with { Step = step, StepCoins = Give(step) };
        }
        SaveProgress();
        Currency.Instance.UpdateByValue(claim.Coins + claim.StepCoins);
        return claim;
    }

    private int Give(DailyQuestRewardProgressItem step)
    {
        step.IsClaimed = true;
        if (step.Type == DailyQuestRewardType.Kit) CosmeticsProgress.Instance.SetCosmetic(step.KitId);
        return CoinsFor(step);
    }

    /// <summary>The number of a cup in daily quests: its index in <see cref="CupRules.All"/>, or -1 if it isn't a cup.</summary>
    public static int GetNodePoolIndex(GameType type) => Array.FindIndex(CupRules.All, c => c.Type == type);
}
