using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Progress.Results;

internal sealed class TournamentMatch(GameInfo info) : ICompetition
{
    private readonly int team = Competitions.MyTeam(GameType.Tournament);
    private readonly TournamentProgress progress = ProgressManager.Instance.Get<TournamentProgress>();

    private TournamentProgressMatch? Tie => progress.GetMatch(info.Round, team, cannotBePlayed: true);

    public bool IsFinal => Tie is { HasTwoMatches: false };

    public (int Home, int Away)? FirstLeg
    {
        get
        {
            if (Tie is not { FirstGame: { } leg } tie) return null;
            return tie.FirstTeamID == info.HomeTeamId ? (leg.HomeGoals, leg.AwayGoals) : (leg.AwayGoals, leg.HomeGoals);
        }
    }

    public bool NeedsWinner(int homeGoals, int awayGoals) =>
        FirstLeg is { } first ? homeGoals + first.Home == awayGoals + first.Away : IsFinal && homeGoals == awayGoals;

    public MatchOutcome Record(MatchResult result)
    {
        if (!progress.ContinueProgress(info.Round, team, result.Mine.Goals, result.Theirs.Goals, keepSides: false, result.ForcedWinner))
            return default;
        if (result.SavePlayerStats(progress.GetStatsForTeam)) progress.SaveProgress();
        if (!result.Won)
        {
            World.Current.Preferences.SetInt(HandOff.TournamentMatchLostKey, 1);
            return default;
        }
        IRewards rewards = IRewards.Current;
        rewards.Achievement(result.UserIsHome ? Core.AchievementTournamentWinHomeId : Core.AchievementTournamentWinAwayId);
        if (result.Theirs.Goals == 0) rewards.Achievement(Core.AchievementTournamentCleanSheetId);
        TournamentProgressMatch? final = progress.MatchesPerStage(TournamentProgressSave.Final).FirstOrDefault();
        if (final is not { WasPlayed: true } || final.WinnerID != team) return default;
        rewards.Achievement(Core.AchievementTournamentWinFinalsId);
        return new(WonTrophy: true);
    }
}
