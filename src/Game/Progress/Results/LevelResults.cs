namespace Corvane.Dravolin.Progress.Results;

/// <summary>What a level has changed, for the result window: stars before and after or, in the career, experience.</summary>
/// <param name="Points">Points added in the daily ranking.</param>
public readonly record struct LevelOutcome(int From, int To, int Points = 0);

/// <summary>Records the results of levels in the progress of their mode.</summary>
public static class LevelResults
{
    private const int AllStars = 3;

    /// <summary>The level selected in <see cref="GameInfo"/>.</summary>
    public static BaseCareerDefinition? CurrentLevel => GameInfo.Instance.GameType switch
    {
        GameType.Pratcise => Database.Career?.GetLevelDataById(GameInfo.Instance.PratciseId),
        GameType.DailyChallenge => Database.DailyChallenges?.GetLevelDataById(GameInfo.Instance.PratciseId),
        var type => CupRules.Of(type)?.Level(GameInfo.Instance.PratciseId),
    };

    /// <summary>Where the match of a level starts.</summary>
    internal static MatchOpening OpeningOf(int matchId) =>
        Database.Pratcises?.GetPratciseMatchById(matchId) is { } m ? new(m.StartTime, m.HomeScore, m.AwayScore, m.GameTimeMult) : default;

    /// <param name="points">Points for the rank reached: 80, 160 or 240 unless the level has its own.</param>
    public static LevelOutcome Record(bool win, int points) => CurrentLevel switch
    {
        CareerDefinition level => win ? RecordCareer(level, IRewards.Current) : default,
        DailyChallengeDefinition level => RecordDaily(level, win, points, IRewards.Current),
        CupDefinition level => RecordCup(level, win, points, IRewards.Current),
        _ => default,
    };

    public static bool IsLevelCompleted => CurrentLevel switch
    {
        CareerDefinition level => IsCompleted(ProgressManager.Instance.Get<CareerProgress>(), level.Id),
        DailyChallengeDefinition level => IsCompleted(ProgressManager.Instance.Get<DailyChallengeProgress>(), level.Id),
        CupDefinition level => IsCompleted(CupRules.Of(GameInfo.Instance.GameType)!.Progress, level.Id),
        _ => false,
    };

    private static bool IsCompleted<T>(GameModeProgress<T> mode, int level) where T : BaseCareerProgressItem =>
        mode.GetProgressById(level, out T? node) && node!.Completed;

    // ---------------------------------------------------------------- career

    internal static LevelOutcome RecordCareer(CareerDefinition level, IRewards rewards)
    {
        int before = Leveling.Instance.CurrentXp;
        if (!ProgressManager.Instance.Get<CareerProgress>().CompleteNode(level.Id, out int[] opened)) return default;
        Pay(level, rewards);
        PassLearned(opened);
        GameInfo info = GameInfo.Instance;
        (info.CareerAnim, info.NextNodeId) = (true, level.NextNodeId);
        return new(before, Leveling.Instance.CurrentXp);
    }

    private static void Pay(CareerDefinition level, IRewards rewards)
    {
        if (ProgressManager.Instance.Get<CareerProgress>().HasWonAll(level.PratciseType))
            rewards.AchievementUpdate(CareerProgress.FamilyAchievement(level.PratciseType));
        if (level.Type == CareerNodeType.Pratcise) Leveling.Instance.AddXp();
    }

    /// <summary>Records a win in the practice screen. It also counts on the career map, if the level is already open there.</summary>
    public static void RecordDrill(int id)
    {
        DrillBook.Won(id);
        if (Database.Career?.GetCareerByPratcise(id) is { } level) RecordCareer(level, IRewards.Current);
    }

    /// <summary>Skips career levels that the player has already won in practice, and continues after them.</summary>
    /// <param name="opened">Nodes of the career map that were just opened.</param>
    /// <returns>These nodes and all that were opened after them.</returns>
    public static int[] PassLearned(int[] opened)
    {
        List<int> all = [.. opened];
        for (int i = 0; i < all.Count; i++)
        {
            if (Database.Career?.GetLevelDataById(all[i]) is not { } level || !DrillBook.Knows(level.PratciseId)
                || !ProgressManager.Instance.Get<CareerProgress>().CompleteNode(level.Id, out int[] next)) continue;
            Pay(level, IRewards.Current);
            all.AddRange(next);
        }
        return [.. all];
    }

    // ---------------------------------------------------------------- daily challenges

    private static LevelOutcome RecordDaily(DailyChallengeDefinition level, bool win, int points, IRewards rewards)
    {
        DailyChallengeProgress daily = ProgressManager.Instance.Get<DailyChallengeProgress>();
        if (!daily.GetProgressById(level.Id, out DailyChallengeCycleItem? item) || !item!.Open) return default;
        bool again = item.Completed;
        if (again && win)
        {
            rewards.AchievementUpdate(Core.AchievementDailyChallengeReplayLevelId);
            rewards.AchievementUpdate(Core.AchievementGeneralDailyChallengeReplayId);
        }
        int had = item.MaxScore, best = daily.Save!.DoubleRewards ? had / 2 : had;
        int stars = again ? BaseChallengeDefinition.GetRankByScore(level, best) : 0;
        if (!win) points = BaseChallengeDefinition.GetBaseFailReward(); // a reward for trying
        bool firstTime = daily.Book(level.Id, win, points);
        if (firstTime) GameInfo.Instance.CareerAnim = true;
        if ((firstTime || points > best) && daily.CycleIsComplete)
        {
            if (daily.IsFullPointCycle) rewards.AchievementUpdate(Core.AchievementDailyChallengeFullCycleId);
            rewards.UpdateDailyQuest(Core.QuestDailyChallengesCycle, 0, 0);
        }
        if (firstTime && daily.Save.Cycle!.GetIndexByItem(level.Id) == 0)
            rewards.AchievementUpdate(Core.AchievementGeneralDailyChallengeConsecutiveId);
        return new(stars, BaseChallengeDefinition.GetRankByScore(level, points), item.MaxScore - had);
    }

    // ---------------------------------------------------------------- cups

    private static LevelOutcome RecordCup(CupDefinition level, bool win, int points, IRewards rewards)
    {
        CupProgress cup = CupRules.Of(GameInfo.Instance.GameType)!.Progress;
        cup.SetClient(new CupClient(cup.Rules, rewards));
        int stars = cup.TotalStars;
        cup.CompleteProgress(level, cup.MyTeam, win, points, out int before);
        cup.SetClient(null);
        if (stars < cup.MaxStars && cup.TotalStars >= cup.MaxStars) rewards.AchievementUpdate(cup.Rules.Awards.AllStars);
        int reached = BaseChallengeDefinition.GetRankByScore(level, points);
        if (win && reached == AllStars) rewards.UpdateDailyQuest(Core.QuestMaxNode, DailyQuestsProgress.GetNodePoolIndex(cup.Rules.Type));
        return new(before, reached);
    }

    private sealed class CupClient(CupRules rules, IRewards rewards) : IProgressCallbackClient
    {
        public void AfterCompleteProgress(BaseChallengeDefinition dDef, GameType type) { }

        public void AfterOpenAlreadyComplete(GameType type) => rewards.AchievementUpdate(rules.Awards.LevelAgain);

        public void AfterContinueProgress(GameType type)
        {
            World.Current.Preferences.SetInt(HandOff.FinishedKey, rules.QualifyFinished);
            rewards.AchievementUpdate(rules.Awards.Qualify);
        }
    }
}
