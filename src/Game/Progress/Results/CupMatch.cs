using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Progress.Results;

internal sealed class CupMatch(GameInfo info, CupProgress cup) : ICompetition
{
    private readonly CupMatchProgressNode? match =
        cup.GetProgressById(info.PratciseId, out CupProgressNode? node) && node is CupMatchProgressNode { Open: true } open ? open : null;

    private readonly int slot = cup.Save?.GetMatchIndex(info.PratciseId) ?? -1;

    private CupMatchProgressNode? Before => cup.Rules.IsSecondLeg(slot) ? cup.Save?.GetMatch(slot - 1) : null;

    public MatchOpening Opening => LevelResults.OpeningOf(cup.Rules.Level(info.PratciseId)?.MatchId ?? 0);

    public bool IsFinal => match != null && info.PratciseId == cup.Rules.PlayoffMatches[^1];

    public (int Home, int Away)? FirstLeg =>
        Before is not { } leg ? null : info.HomeTeamIsPc ? (leg.MyScore, leg.TheirScore) : (leg.TheirScore, leg.MyScore);

    public bool NeedsWinner(int homeGoals, int awayGoals) =>
        match is { Stage: CupMatchStage.PlayOff } && !cup.Rules.IsFirstLeg(slot)
        && (FirstLeg is { } first ? homeGoals + first.Home == awayGoals + first.Away : homeGoals == awayGoals);

    public bool MustBeWon => match is { Stage: CupMatchStage.Group };

    public bool IsForFun => match is { Completed: true };

    /// <summary>The first leg is done whatever its result. Every other match must be won, and can be repeated until it is.</summary>
    private bool IsDone(MatchResult result)
    {
        if (cup.Rules.IsFirstLeg(slot)) return true;
        return result.Shootout != null || Before is not { } first ? result.Won
            : result.Mine.Goals + first.MyScore > result.Theirs.Goals + first.TheirScore;
    }

    public MatchOutcome Record(MatchResult result)
    {
        if (match == null) return default;
        bool firstTime = !match.Completed;
        // A match once won stays won, even if it is lost when played again for fun. Group results can't change once the knock-out has been drawn from
        // them.
        bool isDrawn = match.Stage == CupMatchStage.Group && cup.IsInPlayoff;
        if (firstTime || (result.Won && !isDrawn)) match.SetScore(result.Mine.Goals, result.Theirs.Goals, result.Shootout != null);
        if (firstTime && IsDone(result)) Complete(match);
        info.IsMatchLost = !match.Completed;
        if (firstTime && result.Lost) World.Current.Preferences.SetInt(cup.Rules.MatchLostKey, 1);
        if (firstTime) Reward(result, IRewards.Current);
        cup.SaveProgress();
        return new(WonTrophy: IsFinal && firstTime && match.Completed);
    }

    private void Complete(CupMatchProgressNode done)
    {
        info.CareerAnim = done.Completed = true;
        foreach (int _ in cup.ContinueProgress(done.LevelId)) { } // each step opens a node
        if (done.Stage == CupMatchStage.Group && !cup.IsInPlayoff && cup.GroupStageIsDone) cup.ProceedToPlayoff(cup.MyTeam);
        else if (done.Stage == CupMatchStage.PlayOff && cup.PlayoffStageIsDone)
        {
            World.Current.Preferences.SetInt(HandOff.FinishedKey, cup.Rules.PlayoffFinished);
            RewardTheWinner(IRewards.Current);
        }
    }

    private void Reward(MatchResult result, IRewards rewards)
    {
        CupAwards awards = cup.Rules.Awards;
        if (result.Mine.Goals >= awards.Feast.Goals) rewards.AchievementUpdate(awards.Feast.Achievement);
        if (!result.Won)
        {
            rewards.AchievementStageReset(awards.WinsInARow);
            return;
        }
        rewards.AchievementUpdate(awards.WinsInARow);
        if (result.Theirs.Goals == 0) rewards.AchievementUpdate(awards.CleanSheet);
        if (result.Shootout != null) rewards.AchievementUpdate(awards.Shootout);
        if (info.MatchLength != 1) rewards.AchievementUpdate(awards.LongMatch);
    }

    private void RewardTheWinner(IRewards rewards)
    {
        PreferenceStore notes = World.Current.Preferences;
        if (notes.GetInt(cup.Rules.LastWinnerKey) != cup.MyTeam) rewards.AchievementUpdate(cup.Rules.Awards.OtherTeam);
        notes.SetInt(cup.Rules.LastWinnerKey, cup.MyTeam);
    }
}
