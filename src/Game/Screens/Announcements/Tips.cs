using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>One sentence on how to play, in the words of the hand in use; each time the next one.</summary>
internal static class Tips
{
    private const string CounterKey = "tipsTold";

    private static readonly string[]
        ForButtons = ["tip_shoot", "tip_corner", "tip_ring", "tip_win", "tip_air", "tip_breath", "tip_special", "tip_switch", "tip_pass"],
        ForMouse = ["tip_mouse_run", "tip_drag", "tip_ring", "tip_click", "tip_press", "tip_breath", "tip_mouse_trick"],
        ForFingers = ["tip_drag", "tip_ring", "tip_click", "tip_press", "tip_breath"];

    public static string Next(World world)
    {
        bool points = PlayerSettings.OnlyPoints(world.Input), swipes = points && PlayerSettings.Swipe;
        string[] tips = !swipes ? ForButtons : world.Input.IsByTouch ? ForFingers : ForMouse;
        int told = world.Preferences.GetInt(CounterKey, 0);
        world.Preferences.SetInt(CounterKey, told + 1);
        var keys = new ControlKeys(world.Input);
        return string.Format(Loc.Get(tips[told % tips.Length]),
            Name(ControlAction.Pass, "control_pass"), Name(ControlAction.Shoot, "control_shoot"), Name(ControlAction.Special, "control_sprint"),
            Name(ControlAction.Shoot, "control_tackle"), Name(ControlAction.Pass, "control_switch")); // so they are called without the ball

        // Buttons on the screen have words, keys have caps.
        string Name(ControlAction action, string word) => points ? Loc.Get(word) : keys.CapOf(action);
    }
}
