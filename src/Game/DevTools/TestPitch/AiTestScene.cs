using Corvane.Dravolin.Match;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>Opens the test pitch.</summary>
public static class AiTestScene
{
    /// <param name="generation">1, 2, or 3: a single player with the ball.</param>
    public static void Open(World world, int home, int away, int generation = 2)
    {
        world.Scenes.Register(Core.SceneMainTest, "test pitch", _ =>
        {
            Cast cast = Generations.Of(generation);
            var play = new PlayScene(world, "test pitch");
            play.Root.Add(new AiTest
            {
                Scene = play, Cast = cast, RegionFactory = play.Regions, PlayerCanControl = true,
                Teams = [cast.Team(world, TeamSide.Home), cast.Team(world, TeamSide.Away)],
                TestPlayer = generation == 3 ? Generations.Dribbler : null,
            });
        });
        GameScenes.SetupQuickMatch(world, home, away, cpuVsCpu: true);
        world.Scenes.Load(Core.SceneMainTest);
    }
}
