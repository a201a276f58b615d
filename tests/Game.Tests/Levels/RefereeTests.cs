using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Tests;

public class RefereeTests
{
    /// <summary>Three successes within ten attempts win. Three attempts earn three stars, up to five earn two.</summary>
    /// <param name="attempts">The outcomes so far: + for a success, - for a failure.</param>
    [Theory]
    [InlineData("", 3), InlineData("+", 3), InlineData("-", 2), InlineData("+-", 2)]
    [InlineData("--+", 2), InlineData("---", 1), InlineData("-+-+-", 1)]
    public void The_stars_at_the_top_are_those_that_can_still_be_had(string attempts, int stars)
    {
        var level = new BaseChallengeDefinition();
        level.Take(new LevelTrial { Ranks = [10, 5, 3] });
        var referee = ChallengeReferee.Of(level);
        foreach (char outcome in attempts)
        {
            Assert.Equal(Verdict.NextAttempt, referee.Judge(outcome == '+', 0, checkpoint: false, forced: false).Verdict);
            Assert.InRange(referee.StarsNow(0, 0), stars, 3); // a lost star never comes back
            referee.Attempt++;
        }
        Assert.Equal(stars, referee.StarsNow(0, 0));
        while (referee.Reached < 2) Succeed();
        Assert.Equal(stars, referee.Judge(success: true, 0, checkpoint: false, forced: false).Stars);

        void Succeed()
        {
            referee.Judge(success: true, 0, checkpoint: false, forced: false);
            referee.Attempt++;
        }
    }

    [Fact]
    public void A_star_goes_out_in_the_second_in_which_it_is_lost()
    {
        var level = new BaseChallengeDefinition();
        level.Take(new LevelTrial { Type = LevelChallengeType.Time, Objectives = 0, Ranks = [30, 20, 10] });
        for (float used = 0.25f; used < 30; used += 0.5f)
        {
            var referee = ChallengeReferee.Of(level);
            int seen = referee.StarsNow(30 - used, 0);
            Assert.Equal(seen, referee.Judge(success: true, used, checkpoint: false, forced: false).Stars);
        }
    }

    /// <summary>A player who finishes with too few points may do better in the next attempt.</summary>
    [Fact]
    public void A_course_that_brought_no_star_can_still_be_won()
    {
        var level = new BaseChallengeDefinition();
        level.Take(new LevelTrial { Type = LevelChallengeType.Score, Objectives = 1, Attempts = 3, Ranks = [700, 850, 950] });
        var referee = ChallengeReferee.Of(level);
        Assert.Equal(Verdict.NextAttempt, referee.Judge(success: true, 650, checkpoint: false, forced: false).Verdict);
        referee.Attempt++;
        Assert.Equal(2, referee.Judge(success: true, 900, checkpoint: false, forced: false).Stars);
    }

    [Fact]
    public void Coins_for_a_row_of_drills_are_paid_once()
    {
        Worlds.New();
        PratciseRewardDefinition first = DrillBook.Rewards[0];
        int before = Currency.Instance.Coins;
        Assert.Equal((DrillState.Locked, 0), (DrillBook.StateOf(first), DrillBook.Claim(first)));
        foreach (PratciseDefinition drill in DrillBook.Drills.Take(first.Position).ToArray()) DrillBook.Won(drill.Id);
        Assert.Equal(DrillState.Open, DrillBook.StateOf(first));
        Assert.Equal((first.Coins, 0), (DrillBook.Claim(first), DrillBook.Claim(first)));
        Assert.Equal((DrillState.Done, before + first.Coins), (DrillBook.StateOf(first), Currency.Instance.Coins));
        Assert.Equal(0, DrillBook.RowOf(DrillBook.Drills.First().Id).Coins); // and the row no longer promises them
        Assert.Equal(DrillState.Locked, DrillBook.StateOf(DrillBook.Rewards[1]));
    }
}
