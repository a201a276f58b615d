/*
 * Replaces a played match with random numbers and reports it to the game's own bookkeeping. Play
 * expects GameInfo to be set up already. It draws both scores from the player's Habits and the
 * opponents' ease, settles a shootout if the competition needs a winner, and then tells deeds,
 * result, form and quests. The goals are drawn first because everything after them depends on the
 * final score.
 */
using Corvane.Dravolin.Match;

namespace Corvane.Dravolin.DevTools.Year;

/// <summary>A match that isn't played: its goals are random. Achievements, quests and the competition count it like any other.</summary>
internal static class DrawnMatch
{
    /// <summary>
    /// Looked up on each use, since every simulated player has a world of his own and a stored
    /// source would belong to an earlier one.
    /// </summary>
    private static RandomSource Random => World.Current.Random;
    private static GameInfo Info => GameInfo.Instance;

    /// <summary>Plays the match that is set up.</summary>
    /// <returns>True if he has won.</returns>
    public static bool Play(Habits his)
    {
        ICompetition competition = Competitions.Of(Info);
        int ease = competition.OpponentsEase ?? Form.OpponentsEase;
        MatchOpening opening = competition.Opening;
        bool isHome = Info.HomeTeamIsPc;
        ((double, double) scores, (double, double) concedes) = Info.GameType == GameType.RealCareer ? his.InClub : his.Goals;
        // Some competitions start from a score other than 0:0, so the drawn goals are added to the
        // opening ones.
        int my = (isHome ? opening.HomeGoals : opening.AwayGoals) + Goals(Habits.At(ease, scores));
        int their = (isHome ? opening.AwayGoals : opening.HomeGoals) + Goals(Habits.At(ease, concedes));
        // NeedsWinner expects home goals first, hence the swap. The even draw below then gives one
        // side the deciding goal.
        bool shootout = isHome ? competition.NeedsWinner(my, their) : competition.NeedsWinner(their, my);
        if (shootout && Random.Value < 0.5f) my++;
        else if (shootout) their++;

        TellDeeds(his, my);
        MatchResult result = Result(my, their, shootout);
        competition.Record(result);
        // Form learns only from matches where it set the opponents' ease itself. A 2:2 that had to
        // be won counts as -1, not as 0.
        if (competition.OpponentsEase == null) Form.Learn(my == their && competition.MustBeWon ? -1 : my - their);
        // A negative index means that this type of game has no pool of quests for goals.
        if (my > 0 && DailyQuestsProgress.GetNodePoolIndex(Info.GameType) is >= 0 and var pool)
            IRewards.Current.UpdateDailyQuest(Core.QuestSingleMatchGoals, my, pool);
        if (result.Won && their == 0) IRewards.Current.UpdateDailyQuest(Core.QuestCleanSheetMatches);
        return result.Won;
    }

    private static int Goals(double usual)
    {
        // Draws from a Poisson distribution by multiplying random numbers until the product is no
        // longer above e^-usual. For 0.7 the limit is about 0.497: draws of 0.8 and 0.5 give 0.8,
        // then 0.4, so one goal. The count starts at -1 because the last factor doesn't score. The
        // average must be above zero, or the loop wouldn't run at all.
        int goals = -1;
        for (double left = Math.Exp(-usual), chance = 1; chance > left; goals++) chance *= Random.Value;
        return goals;
    }

    private static void TellDeeds(Habits his, int goals)
    {
        Tell(Deed.Goal, goals);
        Tell(Deed.GoalIn(Info.GameType), goals);
        Tell(Deed.Pass, his.Does.Passes);
        Tell(Deed.Tackle, his.Does.Tackles);
        Tell(Deed.SlideTackle, his.Does.Slides);
        Tell(Deed.Trick, his.Does.Tricks);
        Tell(Deed.ThrowIn, 0.8);
        Tell(Deed.Corner, 0.8);
        if (Info.GameType != GameType.Pratcise) Deed.Metres.Tell(his.Does.Metres);
    }

    private static void Tell(Deed deed, double times)
    {
        // The random part rounds up or down so that the average is right: 0.8 with a draw of 0.1
        // tells nothing, with 0.3 it tells once. Whole numbers stay as they are.
        for (double left = times + Random.Value; left >= 1; left--) deed.Tell();
    }

    private static MatchResult Result(int my, int their, bool shootout)
    {
        (int home, int away) = Info.HomeTeamIsPc ? (my, their) : (their, my);
        var result = new MatchResult
        {
            Home = Side(Info.HomeTeamId, home),
            Away = Side(Info.AwayTeamId, away),
            UserIsHome = Info.HomeTeamIsPc,
            Shootout = shootout ? (home, away) : null,
            Weather = Random.Range(1, 4),
        };
        AddGoals(result.Home, TeamSide.Home);
        AddGoals(result.Away, TeamSide.Away);
        return result;

        void AddGoals(MatchSide side, TeamSide which)
        {
            // Counts from the end of the line-up, where Side puts the attackers. A team without
            // players keeps its goals but gets no scorers.
            for (int i = 0; i < side.Goals && side.Players.Count > 0; i++)
                result.Players.AddGoal(new(side.Players[^Random.Range(1, 5)].Id, OwnGoal: false, 45, which));
        }

        static MatchSide Side(int team, int goals) => new(team, goals, 2, [.. Database.Players!.GetPlayersByTeamId(team).Take(11)
            .Select((p, i) => new PlayedBy(p.PlayerId, i == 0 ? PlayerRolePosition.Goalkeeper : i < 5 ? PlayerRolePosition.Defender
                : i < 8 ? PlayerRolePosition.Midfielder : PlayerRolePosition.Attacker))]);
    }
}
