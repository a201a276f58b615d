using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class SplashTests
{
    [Fact]
    public void The_first_press_leads_into_the_game_and_the_start_is_counted()
    {
        var world = new World(platform: new HeadlessPlatform { DataFolder = Folders.New() });
        GameScenes.Register(world);
        int menus = 0;
        world.Scenes.Register(Core.SceneMainMenu, "menu", _ => menus++);
        GameScenes.Start(world);
        for (int i = 0; i < 5; i++) world.Step(0.016f);
        Assert.Equal("Tap to start", world.Ui.Canvases.SelectMany(Texts).First(t => t.IsShown && t.Value != "Dravolin").Value);

        for (int i = 0; i < 60; i++)
        {
            world.Input.SetKey(Key.Space, i % 2 == 0);
            world.Step(0.016f);
        }

        Assert.Equal(1, menus);
        Assert.True(GameData.GetInt(Core.SessionsStartedSinceRate, out int starts));
        Assert.Equal(1, starts);
    }

    private static IEnumerable<Engine.Ui.Text> Texts(Engine.Ui.Widget widget)
    {
        if (widget is Engine.Ui.Text text) yield return text;
        foreach (Engine.Ui.Widget child in widget.Children)
            foreach (Engine.Ui.Text found in Texts(child)) yield return found;
    }
}
