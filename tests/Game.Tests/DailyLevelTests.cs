using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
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
        Run(2);
        PratciseGame game = PratciseGame.Instance!;
        Tap();
        for (int i = 1; i < game.NumObjectives; i++) game.PratciseSuccess(i, checkpoint: true);
        Assert.Equal(game.NumObjectives - 1, game.ActualObjectives);
        game.Data!.Fail();
        Run(1);
        Tap();
        Assert.False(game.WaitForTap);
        Assert.Equal(0, game.ActualObjectives);
        Assert.Equal(LevelResult.None, game.Result);

        void Tap()
        {
            world.Input.SetKey(Corvane.Engine.Input.Key.Space, true);
            Run(0.1f);
            world.Input.SetKey(Corvane.Engine.Input.Key.Space, false);
            Run(0.2f);
        }

        void Run(float seconds)
        {
            for (float t = 0; t < seconds; t += 1 / 60f) world.Step(1 / 60f);
        }
    }
}
