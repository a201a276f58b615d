/*
 * Checks the two numbers that grow before the player's eyes: the coin counter, stepped frame by
 * frame through one second, and the split of experience points into a level and the points inside
 * it.
 */
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class CounterTests
{
    private readonly World world = new(platform: new HeadlessPlatform { DataFolder = Folders.New() });

    [Fact]
    public void Coins_are_counted_from_the_old_balance_to_the_new_one()
    {
        Currency.Instance.UpdateByValue(1200);
        var counter = world.Create<CurrencyText>("coins");
        Currency.Instance.UpdateByValue(-500);
        // The balance has already changed, but the counter must still show 1200 until frames pass.
        counter.UpdateCurrencyAnim(-500);
        Assert.Equal(1200, counter.Shown);
        var seen = new List<int>();
        for (int i = 0; i < 60; i++)
        {
            world.Step(1 / 60f);
            seen.Add(counter.Shown);
        }
        Assert.Equal(700, counter.Shown);
        // A value in between proves that the counter runs and doesn't jump from 1200 to 700.
        Assert.Contains(seen, v => v is > 800 and < 1100);
        Assert.Equal("1,234,567", CurrencyText.ConvertCoinsToText(1234567));
    }

    [Theory]
    [InlineData(0, 1, 0, 0)]
    [InlineData(3, 2, 0, 3)] // exactly between two levels: none of the next, or all of the last
    [InlineData(8, 4, 0, 5)]
    [InlineData(11, 4, 3, 3)]
    [InlineData(99, 4, 87, 87)]
    public void Points_count_up_through_the_levels(int xp, int level, int inside, int insideFull)
    {
        // Level 3 needs nothing, so 3 + 5 = 8 points lead straight to level 4, and the full view
        // still shows the 5 of level 2. Level 4 is the last: with 99 points its own 4 are taken
        // off too, which leaves 99 - 12 = 87.
        var ladder = new LevelingSettings { Levels = [Row(1, 3), Row(2, 5), Row(3, 0), Row(4, 4)] };
        Assert.Equal((level, inside, insideFull), (ladder.GetLevel(xp), ladder.GetCurrentLevelXp(xp, false), ladder.GetCurrentLevelXp(xp, true)));

        static LevelInfo Row(int level, int xp) => new() { LevelNum = level, XpNeeded = xp, ShieldPath = "", RewardPath = "", RewardKey = "" };
    }
}
