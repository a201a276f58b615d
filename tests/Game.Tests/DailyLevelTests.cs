using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class DailyLevelTests
{
    /// <summary>Else the last gate of a second try would be a run of two seconds, and three stars.</summary>
    [Theory]
    [InlineData("daily-passing-ring")]
    [InlineData("daily-cone-gates")]
    public void After_a_failure_the_pieces_begin_anew_with_the_clock(string level)
    {
        World world = Worlds.New(3);
        GameScenes.Register(world);
        LevelEntry.Start(world, level);
        world.Run(2);
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space, after: 0.2f);
        for (int i = 1; i < game.NumObjectives; i++) game.PratciseSuccess(i, checkpoint: true);
        Assert.Equal(game.NumObjectives - 1, game.ActualObjectives);
        game.Data!.Fail();
        world.Run(1);
        world.Strike(Key.Space, after: 0.2f);
        Assert.False(game.WaitForTap);
        Assert.Equal(0, game.ActualObjectives);
        Assert.Equal(LevelResult.None, game.Result);
    }

    /// <summary>The lesson for fingers stops the time until he slides. Swiping is the setting of every new player, also of one with keys.</summary>
    [Theory]
    [InlineData("good", false)]
    [InlineData("good", true)]
    [InlineData("swiper", true)]
    public void Guarding_the_middle_goes_on_whatever_hands_play(string player, bool beginsByFinger)
    {
        World world = Worlds.New(1);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(true);
        LevelEntry.Start(world, "daily-protect");
        if (beginsByFinger)
        {
            world.Run(2);
            world.Input.SetFinger(0, world.Input.ScreenSize / 2, true);
            world.Run(0.1f);
            world.Input.SetFinger(0, world.Input.ScreenSize / 2, false);
            world.Run(0.1f);
        }
        world.Create("player").Add(LevelBot.OfSkill(player));
        for (int i = 0; i < 120 && PratciseGame.Instance is not { Result: not LevelResult.None }; i++) world.Run(1);
        Assert.Equal(LevelResult.Success, PratciseGame.Instance!.Result);
    }
}
