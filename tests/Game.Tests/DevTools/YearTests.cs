using Corvane.Dravolin.DevTools.Year;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class YearTests
{
    /// <summary>
    /// Checks prices, gifts and pay together: for half a year, four evenings out of five bring a gift, a purchase or something new.
    /// </summary>
    [Fact]
    public void Most_evenings_bring_something_new()
    {
        const int HalfAYear = 180;
        World world = Worlds.New();
        var clock = (HeadlessPlatform)world.Platform;
        DateTime first = new(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc);
        var player = new YearPlayer(Habits.All[1], clock);
        HashSet<string> met = [];
        int dull = 0;
        for (int day = 0; day < HalfAYear; day++)
        {
            clock.UtcNow = first.AddDays(day);
            if (player.PlayEvening(met).IsDull) dull++;
        }
        Assert.InRange(dull, 0, HalfAYear / 5);
    }
}
