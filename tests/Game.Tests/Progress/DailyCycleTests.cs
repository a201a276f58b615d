using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Menu;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Daily challenges, the ranking, and changes of the clock.</summary>
public class DailyCycleTests
{
    [Fact]
    public void Winning_cycles_leads_to_the_last_division()
    {
        Worlds.New(9);
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        daily.Begin("Ada");
        Assert.Equal([2, 3, 13, 9, 15], daily.Save!.Cycle!.Items.Select(i => i.LevelId));
        int cycles = 0;
        for (; daily.Save.Ladder!.CurrentDivision < 4; cycles++)
        {
            Assert.True(cycles < 60);
            Assert.Equal(11, daily.Save.Ladder.Items.Count());
            while (Simulator.PlayDailyLevel()) { }
            Assert.True(daily.CycleIsComplete && daily.IsFullPointCycle);
            bool leads = daily.Save.Ladder.GetItem(0)!.IsPc;
            Assert.Equal(leads, daily.Save.Cycle.SpecialMode!.Open);
            int division = daily.Save.Ladder.CurrentDivision;
            Assert.Equal(leads ? division + 1 : null, daily.PromotedTo);
            CycleEnd end = daily.EndCycle(doubleRewardsNext: cycles % 2 == 0)!;
            Assert.Equal((leads, division, leads ? division + 1 : division), (end.DivisionUp, end.From, end.To));
            Assert.Equal(leads, end.Trophy != null);
        }
        Assert.InRange(cycles, 4, 20);
    }

    /// <summary>The clock is set forwards and backwards, with restarts in between.</summary>
    [Fact]
    public void Changing_the_clock_wins_no_cycle_twice()
    {
        var platform = new HeadlessPlatform { DataFolder = Folders.New() };
        var world = new World(platform: platform);
        Get<DailyChallengeProgress>().Begin("Ada");
        while (Simulator.PlayDailyLevel()) { }
        int points = Get<DailyChallengeProgress>().Save!.Ladder!.GetPcPlayer()!.Points;
        (double, bool, bool)[] cases = [(23, false, true), (24.5, true, true), (48.1, true, false), (-72, false, true)];
        foreach ((double hours, bool isUp, bool doubles) in cases)
        {
            platform.UtcNow += TimeSpan.FromHours(hours);
            world.Close();
            world = new World(platform: platform);
            DailyChallengeProgress daily = Get<DailyChallengeProgress>();
            int cycle = daily.Save!.CycleNum;
            Assert.Equal(isUp, daily.IsTimeUp(out bool doubled));
            if (isUp)
            {
                Assert.Equal(doubles, doubled);
                daily.EndCycle(doubled);
                Assert.Equal((cycle + 1, false), (daily.Save.CycleNum, daily.IsTimeUp(out _)));
                Assert.DoesNotContain(daily.Save.Cycle!.Items, i => i.Completed);
            }
            daily.Save.ValidTimeSpan(out TimeSpan left);
            Assert.InRange(left.TotalHours, 0, 24);
            platform.UtcNow -= TimeSpan.FromHours(isUp ? 0 : hours);
        }
        Assert.True(points > 0);
    }

    /// <summary>The achievement is "Win the first daily challenge some days in a row".</summary>
    [Fact]
    public void Missing_a_day_ends_the_streak_every_time()
    {
        var platform = new HeadlessPlatform { DataFolder = Folders.New() };
        _ = new World(platform: platform);
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        AchievementDefinition streak = Database.Achievements!.GetAchievementDefinition(Core.AchievementGeneralDailyChallengeConsecutiveId)!;
        daily.Begin("Ada");
        Simulator.PlayDailyLevel();
        foreach ((int hours, int days) in ((int, int)[])[(25, 2), (49, 1), (49, 1), (25, 2)])
        {
            platform.UtcNow += TimeSpan.FromHours(hours);
            Assert.True(daily.IsTimeUp(out bool isInTime));
            daily.EndCycle(isInTime);
            Simulator.PlayDailyLevel();
            Assert.Equal(days, Get<AchievementProgress>().StepsOf(streak));
        }
    }

    /// <summary>The ranking shows everybody after the same number of levels, also if nobody has moved up since the last cycle.</summary>
    [Fact]
    public void Rivals_play_each_level_of_each_cycle()
    {
        Worlds.New();
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        daily.Begin("Ada");
        foreach (int wins in (int[])[5, 3, 5])
        {
            for (int won = 0; won <= wins; won++)
            {
                Assert.All(daily.Standing, player => Assert.Equal(won, player.RoundNum));
                if (won < wins) daily.Book(daily.Save!.Cycle!.GetItemByIndex(won)!.LevelId, win: true, 80); // not enough to lead
            }
            Assert.False(daily.EndCycle(doubleRewardsNext: false)!.DivisionUp);
        }
    }

    [Fact]
    public void A_repeated_level_only_counts_the_difference()
    {
        Worlds.New();
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        daily.Begin("Ada");
        int first = daily.Save!.Cycle!.GetItemByIndex(0)!.LevelId;
        DailyChallengeProgressLadderItem me = daily.Save.Ladder!.GetPcPlayer()!;
        Assert.False(daily.Book(first, false, 0));
        Assert.Equal((0, 0), (me.Points, me.RoundNum));
        Assert.True(daily.Book(first, true, 80));
        Assert.False(daily.Book(first, true, 240));
        Assert.False(daily.Book(first, true, 160));
        Assert.Equal((240, 1), (me.Points, me.RoundNum));
        Assert.True(daily.Save.Cycle.GetItemByIndex(1)!.Open);
    }

    /// <summary>Neither after another failure nor where points are doubled.</summary>
    [Fact]
    public void Points_for_trying_do_not_count_twice()
    {
        Worlds.New();
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        daily.Begin("Ada");
        daily.Save!.DoubleRewards = true;
        GameInfo.Instance.SetChallengeGame(daily.Save.Cycle!.GetItemByIndex(0)!.LevelId, SpecialMode.None);
        int[] added = [.. new[] { false, false, true }.Select(win => LevelResults.Record(win, 80).Points)];
        Assert.Equal([10, 0, 150], added);
        Assert.Equal(160, daily.Save.Ladder!.GetPcPlayer()!.Points);
    }

    /// <summary>The day's special match stays until it is won, also after a restart.</summary>
    [Fact]
    public void The_special_match_is_played_until_it_is_won()
    {
        var player = new Visitor(profile: "daily-won") { Result = static game => game == 1 ? (0, 1) : (1, 0) };
        player.PlayUntil(static () => Special.Completed, GameModeType.DailyChallenges, sitting: 4, most: 20);
        Assert.Equal(2, player.Games);
        player.Start();
        Assert.True(Special.Completed);
    }

    private static DailyChallengeCycleItem Special => Get<DailyChallengeProgress>().Save!.Cycle!.SpecialMode!;

    [Theory]
    [InlineData("daily-running", "More points"), InlineData("daily-won", "Silver")]
    public void The_ring_shows_what_comes_tomorrow(string profile, string gain)
    {
        var player = new Visitor(profile: profile);
        player.Open(GameModeType.DailyChallenges);
        Assert.Contains(gain, player.World.Words());
    }
}
