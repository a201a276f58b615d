using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class EnergyTests
{
    private readonly HeadlessPlatform platform = new() { DataFolder = Folders.New() };

    private World? world;

    private Energy Restart()
    {
        world?.Close();
        world = new World(platform: platform);
        return Energy.Instance;
    }

    [Theory]
    [InlineData(10, 3600, 22, 300)]
    [InlineData(10, 1000, 13, 200)] // progress towards the next unit counts
    [InlineData(0, 172800, 30, 0)]
    [InlineData(29, 299, 29, 1)]
    [InlineData(10, -5000, 10, 5300)] // clock set back: no new units and no error
    [InlineData(35, 9000, 35, 0)]
    public void Energy_refills_while_the_game_is_closed(int before, int secondsAway, int after, int toNext)
    {
        Restart().UpdateByValue(before - 30);
        platform.UtcNow += TimeSpan.FromSeconds(secondsAway);
        Energy energy = Restart();
        energy.IsRefilling(out int next, out _);
        Assert.Equal((after, toNext), (energy.EnergyCount, next));
        energy = Restart();
        energy.IsRefilling(out next, out _);
        Assert.Equal((after, toNext), (energy.EnergyCount, next));
    }

    [Fact]
    public void Refilling_starts_when_a_full_counter_is_used()
    {
        Energy energy = Restart();
        platform.UtcNow += TimeSpan.FromHours(1);
        energy.UpdateByValue(-1);
        Assert.Equal(29, energy.EnergyCount);
        platform.UtcNow += TimeSpan.FromSeconds(299);
        Assert.False(energy.IsRefilling(out int next, out _));
        Assert.Equal(1, next);
        platform.UtcNow += TimeSpan.FromSeconds(1);
        Assert.True(energy.IsRefilling(out _, out int count));
        Assert.Equal((1, 30), (count, energy.EnergyCount));
    }
}
