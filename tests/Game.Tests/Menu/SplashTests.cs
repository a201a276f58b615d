/*
 * Checks the title screen: where the first press leads, which button the prompt names and how the
 * music ends. Each test registers the game's scenes, then puts a stub in the place of the scene
 * that should follow, and only then starts the game. The stub's registration has to come second to
 * take effect.
 */
using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class SplashTests
{
    /// <summary>Until the first lesson is won, the game starts on the pitch, also if it was closed at the title screen before.</summary>
    [Theory]
    [InlineData(0, false, Core.ScenePratcise), InlineData(1, false, Core.ScenePratcise), InlineData(1, true, Core.SceneMainMenu)]
    public void The_first_press_starts_the_game_and_counts_the_start(int startsBefore, bool wonFirst, int scene)
    {
        var world = new World(platform: new HeadlessPlatform { DataFolder = Folders.New() });
        GameScenes.Register(world);
        GameData.SetInt(Core.SessionsStartedSinceRate, startsBefore);
        if (wonFirst) Assert.True(Get<CareerProgress>().CompleteNode(1));
        int arrivals = 0;
        world.Scenes.Register(scene, "where to", _ => arrivals++);
        GameScenes.Start(world);
        for (int i = 0; i < 5; i++) world.Step(0.016f);
        Assert.Equal("Space", Prompt(world));

        // Space goes down on even rounds and up on odd ones, which makes 30 presses in about a
        // second. One arrival and one counted start show that the presses after the first are
        // ignored.
        for (int i = 0; i < 60; i++)
        {
            world.Input.SetKey(Key.Space, i % 2 == 0);
            world.Step(0.016f);
        }

        Assert.Equal(1, arrivals);
        Assert.True(GameData.GetInt(Core.SessionsStartedSinceRate, out int starts));
        Assert.Equal(startsBefore + 1, starts);
    }

    /// <summary>
    /// Takes the first visible text that isn't the game's name, and throws if there is none.
    /// </summary>
    private static string Prompt(World world) =>
        world.Ui.Canvases.SelectMany(c => c.Texts()).First(t => t.IsShown && t.Value != "Dravolin").Value;

    [Fact]
    public void The_title_names_the_button_of_the_device_used_last()
    {
        string folder = Folders.New();
        // Both rounds use one folder. The first expects the keyboard's prompt and ends with a
        // press on the pad, so the second, in a new world, must greet him with the pad's button.
        foreach (string prompt in (ReadOnlySpan<string>)["Space", "A"])
        {
            var world = new World(platform: new HeadlessPlatform { DataFolder = folder });
            GameScenes.Register(world);
            world.Scenes.Register(Core.ScenePratcise, "where to", _ => { });
            GameScenes.Start(world);
            world.Run(1);
            Assert.Equal(prompt, Prompt(world));
            world.Strike(Key.PadA, after: 2);
            world.Close();
        }
    }

    [Fact]
    public void The_title_music_has_faded_out_before_the_next_scene()
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        world.Scenes.Register(Core.ScenePratcise, "where to", _ => { });
        GameScenes.Start(world);
        world.Run(1);
        AudioSource music = world.First<AudioMusic>()!.Object.Get<AudioSource>()!;
        Assert.True(music.Volume > 0.4f);

        // Starts at 1, so the range check fails if the volume is never recorded. After that it
        // holds the last volume noted before the source was destroyed.
        float last = 1;
        world.Input.SetKey(Key.Space, true);
        Assert.True(world.RunUntil(() => music.Destroyed, 2, () => last = music.Volume));
        Assert.InRange(last, 0, 0.05f);
    }
}
