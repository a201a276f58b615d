namespace Corvane.Dravolin.Progress.Quests;

/// <summary>Draws quests that can be done today, as long as there are any none of which was given before.</summary>
/// <param name="given">Numbers of the quests that must not come again.</param>
internal sealed class QuestDraw(List<int> given)
{
    /// <summary>Its own numbers: a match must not depend on whether quests were drawn before it.</summary>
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
        Core.QuestEditPlayers => given.Count > 0, // the first quest of all is one for the pitch
        Core.QuestDailyChallengesCycle => !ProgressManager.Instance.Get<DailyChallengeProgress>().CycleIsComplete,
        Core.QuestSingleMatchGoals => CupsWithAMatch.Length > 0,
        Core.QuestPenaltyGoals or Core.QuestPenaltyDefend => DrillBook.MayShootOut,
        _ => true,
    };

    /// <summary>Places in the quests' own list of cups.</summary>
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
                int club = ChosenTeam.By(Core.SelectedRealCareerTeamIDKey); // it has an editor of its own, to which no quest leads
                (target, first) = (random.Range(2, 6), random.Pick([.. Database.Teams!.Teams.Where(t => t.ID != club)]).ID);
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
