/*
 * Starts every level found beside the tests, checks that it waits for a tap, begins it with Space
 * and then leaves it alone for a minute.
 */
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Content;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Every level there is: its file alone brings it into these tests.</summary>
public class LevelTests
{
    private const float Frame = 1 / 60f;

    public static TheoryData<string> Levels => [.. LevelEntry.Names(ContentFolder.Beside)];

    [Theory, MemberData(nameof(Levels))]
    public void Begins_and_never_gets_stuck(string level)
    {
        World world = Worlds.New(3);
        GameScenes.Register(world);
        LevelEntry.Start(world, level);
        Run(world, 3);
        PratciseGame game = PratciseGame.Instance!;
        Assert.True(game.IsReady && game.WaitForTap);
        Press(world, Key.Space);
        Assert.True(game.IsPlaying && !game.WaitForTap);
        Run(world, 60);
        // Frozen time is allowed only while the hand is active, as it shows the player what to do.
        Assert.True(world.Time.Scale > 0 || game.Screens.Hand.IsActive, "time stands still and nothing says what to do");
    }

    private static void Run(World world, float seconds)
    {
        // Counts the steps themselves, not the world's clock, so the loop also ends when a level
        // has set the time scale to zero.
        for (float t = 0; t < seconds; t += Frame) world.Step(Frame);
    }

    private static void Press(World world, Key key)
    {
        world.Input.SetKey(key, true);
        Run(world, 0.05f);
        world.Input.SetKey(key, false);
        Run(world, 0.05f);
    }
}
