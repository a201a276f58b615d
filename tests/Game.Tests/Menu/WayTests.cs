using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Match;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>From the title to the first kick.</summary>
public class WayTests : SavedGame
{
    /// <summary>Title, quick match, play, and one press for all that comes before the whistle.</summary>
    [Fact]
    public void Whoever_has_played_before_kicks_after_four_presses()
    {
        Assert.True(ProfileMaker.Prepare(Restart(), "basics-done"));
        Assert.True(ProgressManager.Instance.SaveDirty());
        World world = Restart();
        GameScenes.Register(world);
        world.Scenes.Load(Core.SceneSplash);
        for (int press = 0; press < 4; press++)
        {
            world.Run(2);
            world.Strike(Key.Space, after: 0);
        }
        Assert.True(world.RunUntil(() => Game.Instance is { IsPlaying: true, LockedByKickoff: false }, 5));
    }
}
