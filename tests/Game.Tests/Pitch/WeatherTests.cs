using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class WeatherTests
{
    private readonly World world = new();

    [Fact]
    public void The_time_of_day_and_of_the_year_decides_how_high_the_sun_is_and_when_floodlights_replace_it()
    {
        Mood noon = At(6, 13), evening = At(6, 18), night = At(6, 22), winter = At(12, 18);
        Assert.True(evening.Height < 0.75f * noon.Height, $"the sun is {evening.Height} high in the evening, and {noon.Height} at noon");
        Assert.True(evening.Sky > 2 * night.Sky, "the sky is darker at night");
        Assert.Equal(night, winter);
        Assert.NotEqual(At(6, 13, WeatherType.Rain), At(6, 22, WeatherType.Rain));
        Assert.Equal(At(6, 13, practice: true), At(6, 22, practice: true));
    }

    [Theory]
    [InlineData(WeatherType.Snow, false, true)]
    [InlineData(WeatherType.Snow, true, false)]
    [InlineData(WeatherType.Rain, false, false)]
    [InlineData(WeatherType.Sunny, false, false)]
    public void Only_in_the_snow_are_there_lamps_along_the_stands(WeatherType type, bool practice, bool shines)
    {
        At(6, 22, type, practice);
        for (int i = 0; i < 300; i++) world.Step(0.0133f);
        Assert.Equal(shines, world.Stage.Renderers.Any(r => r is { Visible: true, Object.Name: "garland" }));
    }

    /// <summary>Nobody has to choose it: some achievements are won in rain or snow.</summary>
    [Fact]
    public void Every_kind_of_weather_comes_about_as_often_as_the_others_except_snow_in_the_desert()
    {
        const int days = 3000;
        int[] usual = new int[4], desert = new int[4];
        for (int day = 0; day < days; day++)
        {
            usual[Weather.Draw(world.Random, GameType.QuickMatch)]++;
            desert[Weather.Draw(world.Random, GameType.Qatar)]++;
        }
        Assert.All(usual[1..], times => Assert.InRange(times, 0.3 * days, 0.37 * days));
        Assert.Equal(0, desert[(int)WeatherType.Snow]);
    }

    private Mood At(int month, int hour, WeatherType type = WeatherType.Sunny, bool practice = false)
    {
        ((HeadlessPlatform)world.Platform).UtcNow = new DateTime(2026, month, 15, hour, 0, 0, DateTimeKind.Local).ToUniversalTime();
        Material lawn = Lawn.Make();
        Weather weather = world.Create("weather").Add(new Weather
        {
            Lawn = lawn, Shade = Lawn.MakeShade(lawn), Crowd = new CrowdLook(StadiumLook.Druhy), Glow = new("unlit"),
            LieOnRoofs = _ => { }, ShowBeams = _ => { },
        });
        weather.SetWeather(type, practice);
        return new(weather.Towards.Y, world.Stage.Sky.Horizon.Lightness);
    }

    private readonly record struct Mood(float Height, float Sky);
}
