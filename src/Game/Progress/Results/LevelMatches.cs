namespace Corvane.Dravolin.Progress.Results;

/// <summary>Matches that are a node of the career's map.</summary>
internal sealed class CareerMatches : ICompetition
{
    public bool NeedsWinner(int my, int their) => my == their;

    public TrophyDefinition? Record(MatchResult result, IRewards rewards)
    {
        if (result.Won && Database.Career?.GetLevelDataById(GameInfo.Instance.PratciseId) is { } level)
            LevelResults.RecordCareer(level, rewards);
        return null;
    }
}

/// <summary>The prize of a daily cycle.</summary>
internal sealed class SpecialMatches : ICompetition
{
    public bool NeedsWinner(int my, int their) => false;

    public TrophyDefinition? Record(MatchResult result, IRewards rewards)
    {
        DailyChallengeProgress daily = ProgressManager.Instance.Get<DailyChallengeProgress>();
        if (result.Won && daily.Save?.Cycle?.SpecialMode is { Open: true, Completed: false } item && item.LevelId == GameInfo.Instance.PratciseId)
        {
            item.Completed = true;
            daily.SaveProgress();
        }
        return null;
    }
}
