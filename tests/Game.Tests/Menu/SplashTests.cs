using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class SplashTests
{
    /// <summary>Until the first lesson is won the game begins on the pitch, also when it was closed at the title before.</summary>
    [Theory]
    [InlineData(0, false, Core.ScenePratcise), InlineData(1, false, Core.ScenePratcise), InlineData(1, true, Core.SceneMainMenu)]
    public void The_first_press_leads_into_the_game_and_the_start_is_counted(int startsBefore, bool wonFirst, int scene)
    {
        var world = new World(platform: new HeadlessPlatform { DataFolder = Folders.New() });
        GameScenes.Register(world);
        GameData.SetInt(Core.SessionsStartedSinceRate, startsBefore);
        if (wonFirst) Assert.True(Get<CareerProgress>().CompleteNode(1));
        int arrivals = 0;
        world.Scenes.Register(scene, "where to", _ => arrivals++);
        GameScenes.Start(world);
        for (int i = 0; i < 5; i++) world.Step(0.016f);
        Assert.Equal("Space", world.Ui.Canvases.SelectMany(c => c.Texts()).First(t => t.IsShown && t.Value != "Dravolin").Value);

        for (int i = 0; i < 60; i++)
        {
            world.Input.SetKey(Key.Space, i % 2 == 0);
            world.Step(0.016f);
        }

        Assert.Equal(1, arrivals);
        Assert.True(GameData.GetInt(Core.SessionsStartedSinceRate, out int starts));
        Assert.Equal(startsBefore + 1, starts);
    }

    [Fact]
    public void Its_music_has_died_away_when_the_next_scene_comes()
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        world.Scenes.Register(Core.ScenePratcise, "where to", _ => { });
        GameScenes.Start(world);
        world.Run(1);
        AudioSource music = world.First<AudioMusic>()!.Object.Get<AudioSource>()!;
        Assert.True(music.Volume > 0.4f);

        float last = 1;
        world.Input.SetKey(Key.Space, true);
        Assert.True(world.RunUntil(() => music.Destroyed, 2, () => last = music.Volume));
        Assert.InRange(last, 0, 0.05f);
    }
}
