using System.Numerics;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Menu;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>The menu, controlled with keys and a finger.</summary>
public abstract class OpenedMenu
{
    protected World world = Worlds.New();

    protected static MainMenu Menu => MainMenu.Instance!;

    protected void Run(float seconds) => world.Run(seconds);

    protected void Until(string what, Func<bool> done, float seconds) =>
        Assert.True(world.RunUntil(done, seconds), $"{what}: {Menu?.Here} {world.Ui.Focus?.Name}");

    protected void Press(Key key) => world.Strike(key, after: 0.4f);

    protected void Click(string name)
    {
        Assert.True(world.Ui.Find(name) != null, $"there is no {name} at {Menu?.Here}");
        Vector2 pixel = world.Ui.ToPixel(world.Ui.Find(name)!.Seen.Center);
        world.Input.SetFinger(0, pixel, true);
        Run(0.05f);
        world.Input.SetFinger(0, pixel, false);
        Run(0.4f);
    }

    /// <param name="profile">Name of prepared progress. Null: a new player.</param>
    protected void OpenMenu(string? profile = null)
    {
        GameScenes.Register(world);
        world.Scenes.Load(Core.SceneMainMenu);
        Until("the menu stands", () => MainMenu.Instance is { IsReady: true }, 5);
        if (profile != null) Assert.True(ProfileMaker.Prepare(world, profile));
    }

    protected void LeaveInPause(bool byPad)
    {
        for (int i = 0; i < 10 && world.Ui.Find("quit") == null; i++) world.Strike(byPad ? Key.PadStart : Key.Escape, after: 1);
        if (!byPad) Click("quit");
        else
        {
            Press(Key.PadLeft);
            Press(Key.PadA);
        }
    }
}
