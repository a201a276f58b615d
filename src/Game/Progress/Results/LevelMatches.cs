using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Progress.Results;

/// <summary>A match on the career map.</summary>
internal sealed class CareerMatch(GameInfo info) : ICompetition
{
    private readonly CareerDefinition? level = Database.Career?.GetLevelDataById(info.PratciseId);

    public MatchOpening Opening => LevelResults.OpeningOf(Database.Pratcises?.GetPratciseById(level?.PratciseId ?? 0)?.MatchId ?? 0);

    public (string Title, string Words)? Task => level == null ? null
        : (level.LocalizedTitle, level.LocalizedLongDescription is var words and not Loc.NotTranslated ? words : level.LocalizedDescription);

    public bool NeedsWinner(int homeGoals, int awayGoals) => homeGoals == awayGoals;

    public MatchOutcome Record(MatchResult result)
    {
        if (!result.Won || level == null) return default;
        LevelResults.RecordCareer(level, IRewards.Current);
        DrillBook.Won(level.PratciseId);
        return default;
    }
}

/// <summary>The special match at the end of a daily cycle.</summary>
internal sealed class SpecialMatch(GameInfo info) : ICompetition
{
    public MatchOutcome Record(MatchResult result)
    {
        DailyChallengeProgress daily = ProgressManager.Instance.Get<DailyChallengeProgress>();
        if (result.Won && daily.Save?.Cycle?.SpecialMode is { Open: true, Completed: false } item && item.LevelId == info.PratciseId)
        {
            item.Completed = true;
            daily.SaveProgress();
        }
        return default;
    }
}
