using Corvane.Dravolin.Match;
using Corvane.Dravolin.Practice.Windows;

namespace Corvane.Dravolin.Practice;

/// <summary>Puts together everything that a level needs before its stadium is there.</summary>
public static class PracticeScene
{
    /// <param name="scripts">Rules by the name that a level's file gives them.</param>
    public static PratciseGame Build(World world, Func<string, LevelScript?> scripts)
    {
        var play = new PlayScene(world, "practice");
        return play.Root.Add(new PratciseGame
        {
            Scene = play,
            RegionFactory = play.Regions,
            Screens = world.Create<PracticeScreens>("screens"),
            Scripts = scripts,
        });
    }
}
