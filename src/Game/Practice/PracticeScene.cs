using Corvane.Dravolin.Match;
using Corvane.Dravolin.Practice.Windows;

namespace Corvane.Dravolin.Practice;

/// <summary>Puts together everything that a level needs before its stadium is there.</summary>
public static class PracticeScene
{
    /// <param name="scripts">Rules by the name that a level's file gives them.</param>
    /// <param name="celebrates">Shows what a won lesson has brought, before the next one.</param>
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
