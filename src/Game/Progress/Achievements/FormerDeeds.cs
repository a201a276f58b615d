namespace Corvane.Dravolin.Progress.Achievements;

/// <summary>
/// Credits what the player did before achievements existed, as far as it can be read from the saved progress. Most of it can't be done a second time.
/// </summary>
internal static class FormerDeeds
{
    public static void Tell(IRewards rewards)
    {
        CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
        rewards.AchievementReached(Core.AchievementBasicsReachLevelId, Leveling.Instance.ClaimedLevel);
        Tell(Core.AchievementBasicsPickClubId, career.HasChosenClub);
        foreach (TrophyDefinition trophy in Database.Trophies?.AllTrophies ?? []) Tell(trophy.AchievementId, career.IsTrophyClaimed(trophy.ID));
        foreach (BasicsPracticeType family in Enum.GetValues<BasicsPracticeType>())
            Tell(CareerProgress.FamilyAchievement(family), career.HasWonAll(family));
        Tell(Core.AchievementSeasonEnterId, ChosenTeam.By(Core.SelectedSeasonTeamIDKey) > 0);

        TournamentProgress tournament = ProgressManager.Instance.Get<TournamentProgress>();
        int nation = ChosenTeam.By(Core.SelectedTournamentTeamIDKey);
        rewards.AchievementReached(Core.AchievementTournamentGoalsId, tournament.PlayerGoalsScored(nation));
        Tell(Core.AchievementTournamentCleanSheetId, tournament.PlayerCleanSheet(nation));

        DailyChallengeProgress daily = ProgressManager.Instance.Get<DailyChallengeProgress>();
        Tell(Core.AchievementDailyChallengeProfileId, daily.HasName);
        for (int division = daily.Save?.Ladder?.CurrentDivision ?? 0; division > 0; division--)
            Tell(DailyChallengeProgress.DivisionAchievement(division), true);
        foreach (DailyChallengeSpecialDefinition special in Database.DailyChallenges?.AllSpecialModes ?? [])
            Tell(special.AchievementId, career.IsSpecialModeOpen(special.ModeType));

        foreach (CupRules rules in CupRules.All)
        {
            CupProgress cup = rules.Progress;
            Tell(rules.Awards.PickTeam, cup.MyTeam > 0);
            Tell(rules.Awards.Qualify, cup.IsQualified);
            Tell(rules.Awards.AllStars, cup.TotalStars >= cup.MaxStars);
        }

        void Tell(int achievement, bool isDone)
        {
            if (isDone) rewards.AchievementReached(achievement, 1);
        }
    }
}
