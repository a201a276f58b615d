using Corvane.Dravolin.Match;
using Corvane.Dravolin.Practice.Windows;

namespace Corvane.Dravolin.Practice;

/// <summary>Creates everything that a level needs before its stadium is loaded.</summary>
public static class PracticeScene
{
    /// <param name="scripts">Finds the rules by the name in the level's file.</param>
    /// <param name="celebrates">Shows the rewards of a won lesson before the next one.</param>
    public static PratciseGame Build(World world, Func<string, LevelScript?> scripts, Func<World, IEnumerator<Wait>> celebrates)
    {
        var play = new PlayScene(world, "practice");
        return play.Root.Add(new PratciseGame
        {
            Scene = play,
            RegionFactory = play.Regions,
            Screens = world.Create<PracticeScreens>("screens"),
            Scripts = scripts,
            Celebrates = celebrates,
        });
    }
}
