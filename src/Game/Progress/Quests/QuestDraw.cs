namespace Corvane.Dravolin.Progress.Quests;

/// <summary>Draws quests that can be done today, preferring those that weren't given before.</summary>
/// <param name="given">Ids of quests to avoid.</param>
internal sealed class QuestDraw(List<int> given)
{
    /// <summary>Separate random numbers, so that drawing quests doesn't change the matches that follow.</summary>
    private readonly RandomSource random = new(World.Current.Random.Apart().Bits() ^ (ulong)World.Current.Platform.UtcNow.Ticks);

    public DailyQuestProgressItem? GetRandomQuest(int difficulty)
    {
        DailyQuestDefinition[] all = [.. Database.DailyQuests?.AllQuests.Where(q => q.Fits(difficulty) && CanBeDone(q.Id)) ?? []];
        if (all.Length == 0) return null;
        DailyQuestDefinition[] fresh = [.. all.Where(q => !given.Contains(q.Id))];
        DailyQuestDefinition quest = random.Pick(fresh.Length > 0 ? fresh : all);
        given.Add(quest.Id);
        return NewProgressItem(quest, difficulty);
    }

    private bool CanBeDone(int id) => id switch
    {
        Core.QuestFreeCoinLadder => false,
        Core.QuestEditPlayers => given.Count > 0, // the very first quest should be one to play on the pitch
        Core.QuestDailyChallengesCycle => !ProgressManager.Instance.Get<DailyChallengeProgress>().CycleIsComplete,
        Core.QuestSingleMatchGoals => CupsWithAMatch.Length > 0,
        Core.QuestPenaltyGoals or Core.QuestPenaltyDefend => DrillBook.MayShootOut,
        _ => true,
    };

    /// <summary>Cups with a match to play, as numbers used in quests.</summary>
    private static int[] CupsWithAMatch =>
        [.. CupRules.All.Where(c => c.Progress.HasMatchToPlay).Select(c => DailyQuestsProgress.GetNodePoolIndex(c.Type))];

    private DailyQuestProgressItem NewProgressItem(DailyQuestDefinition quest, int difficulty)
    {
        int target = quest.ValueAt(difficulty), first = 0, second = 0;
        switch (quest.Id)
        {
            case Core.QuestMaxNode:
                first = random.Range(0, CupRules.All.Length);
                break;
            case Core.QuestQuickMatchGame:
                (first, second) = (random.Range(1, Core.CustomizationWeathers), random.Range(1, Core.CustomizationLocations + 1));
                break;
            case Core.QuestEditPlayers:
                (target, first) = (random.Range(2, 6), random.Pick(Database.Teams!.Teams).ID);
                break;
            case Core.QuestSingleMatchGoals:
                (first, second, target) = (target, random.Pick(CupsWithAMatch), 1);
                break;
        }
        return new DailyQuestProgressItem
        {
            Id = quest.Id, MaxProgress = target, Difficulty = difficulty, VariableOne = first, VariableTwo = second,
        };
    }
}
