using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Match;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>From the title screen to the first kick.</summary>
public class WayTests
{
    /// <summary>Title, quick match, play, and one press to skip everything before the whistle, at any moment.</summary>
    /// <param name="watches">Seconds of the walk-out that he watches. After 6, the line-ups appear.</param>
    [Theory, InlineData(0.1f), InlineData(2f), InlineData(5.4f), InlineData(5.6f), InlineData(5.8f), InlineData(6f), InlineData(8f)]
    public void A_returning_player_kicks_off_after_four_presses(float watches)
    {
        string folder = Folders.New();
        Assert.True(ProfileMaker.Prepare(Worlds.New(folder: folder), "basics-done"));
        Assert.True(ProgressManager.Instance.SaveDirty());
        World world = Worlds.New(folder: folder);
        GameScenes.Register(world);
        world.Scenes.Load(Core.SceneSplash);
        for (int press = 0; press < 4; press++)
        {
            if (press < 3) world.Run(2);
            else
            {
                Assert.True(world.RunUntil(() => Game.Instance is { IsReady: true }, 10));
                world.Run(watches);
            }
            world.Strike(Key.Space, after: 0);
        }
        Assert.True(world.RunUntil(() => Game.Instance is { IsPlaying: true, LockedByKickoff: false }, 5));
    }
}
