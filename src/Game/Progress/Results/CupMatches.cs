using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Progress.Results;

internal sealed class CupMatches<T> : ICompetition where T : CupProgress, new()
{
    private static T Cup => ProgressManager.Instance.Get<T>();

    private static CupMatchProgressNode? Node =>
        Cup.GetProgressById(GameInfo.Instance.PratciseId, out CupProgressNode? node) && node is CupMatchProgressNode { Open: true } match ? match : null;

    private static int SlotOf(CupMatchProgressNode match) => Cup.Save!.GetMatchIndex(match.LevelId);
    private static CupMatchProgressNode? FirstLeg(CupMatchProgressNode match) =>
        Cup.Rules.IsSecondLeg(SlotOf(match)) ? Cup.Save!.GetMatch(SlotOf(match) - 1) : null;

    public bool NeedsWinner(int my, int their)
    {
        if (Node is not { Stage: CupMatchStage.PlayOff } match || Cup.Rules.IsFirstLeg(SlotOf(match))) return false;
        return FirstLeg(match) is { } first ? my + first.MyScore == their + first.TheirScore : my == their;
    }

    /// <summary>First legs are done whatever happened in them; everything else has to be won.</summary>
    private static bool IsDone(CupMatchProgressNode match, MatchResult result)
    {
        if (Cup.Rules.IsFirstLeg(SlotOf(match))) return true;
        if (result.WasShootout || FirstLeg(match) is not { } first) return result.Won;
        return result.My + first.MyScore > result.Their + first.TheirScore;
    }

    public TrophyDefinition? Record(MatchResult result, IRewards rewards)
    {
        if (Node is not { } match) return null;
        GameInfo info = GameInfo.Instance;
        bool firstTime = !match.Completed, isFinal = match.LevelId == Cup.Rules.PlayoffMatches[^1];
        match.SetScore(result.My, result.Their, result.WasShootout);
        if (firstTime && IsDone(match, result))
        {
            info.CareerAnim = match.Completed = true;
            foreach (int _ in Cup.ContinueProgress(match.LevelId)) { }
            if (match.Stage == CupMatchStage.Group && !Cup.IsInPlayoff && Cup.GroupStageIsDone) Cup.ProceedToPlayoff(Cup.MyTeam);
            else if (match.Stage == CupMatchStage.PlayOff && Cup.PlayoffStageIsDone)
                World.Current.Preferences.SetInt(HandOff.FinishedKey, Cup.Rules.PlayoffFinished);
        }
        info.IsMatchLost = !match.Completed;
        if (Cup.Rules.StartsWithKnockout ? result.My < result.Their : !match.Completed) World.Current.Preferences.SetInt(Cup.Rules.MatchLostKey, 1);
        if (firstTime) Reward(result, rewards);
        Cup.SaveProgress();
        return isFinal && firstTime && match.Completed ? Database.Trophies?.GetTrophyByType(Cup.Rules.Type) : null;
    }

    private static void Reward(MatchResult result, IRewards rewards)
    {
        bool euro = Cup.Rules.Type == GameType.Euro;
        if (!euro && Cup.Rules.Type != GameType.Qatar) return;
        if (result.My >= (euro ? 5 : 3)) rewards.Achievement(euro ? Core.AchievementEuroFiveGoalsId : Core.AchievementQatarScoreGoalsId);
        int streak = euro ? Core.AchievementEuroConsecutiveWinsId : Core.AchievementQatarConsecutiveWinsId;
        if (!result.Won)
        {
            rewards.ResetAchievement(streak);
            return;
        }
        rewards.Achievement(streak);
        if (result.Their == 0) rewards.Achievement(euro ? Core.AchievementEuroCleanSheetMatchesId : Core.AchievementQatarCleanSheetMatchesId);
        if (euro && result.WasShootout) rewards.Achievement(Core.AchievementEuroPenaltyWinId);
        if (euro && GameInfo.Instance.MatchLength != 1) rewards.Achievement(Core.AchievementEuroGameLenghtWinId);
    }
}
