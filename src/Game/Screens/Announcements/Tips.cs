using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>One sentence on how to play, in the words of the hand in use; each time the next one.</summary>
internal static class Tips
{
    private const string CounterKey = "tipsTold", DefenceKey = "tipOnDefenceTold";

    private static readonly string[]
        ForButtons = ["tip_shoot", "tip_corner", "tip_ring", "tip_win", "tip_air", "tip_breath", "tip_special", "tip_switch", "tip_pass"],
        ForMouse = ["tip_mouse_run", "tip_drag", "tip_ring", "tip_click", "tip_press", "tip_breath", "tip_mouse_trick"],
        ForFingers = ["tip_drag", "tip_ring", "tip_click", "tip_press", "tip_breath"];

    public static string Next(World world)
    {
        string[] tips = !Swipes(world) ? ForButtons : world.Input.IsByTouch ? ForFingers : ForMouse;
        int told = world.Preferences.GetInt(CounterKey, 0);
        world.Preferences.SetInt(CounterKey, told + 1);
        return Say(world, tips[told % tips.Length]);
    }

    /// <summary>The basics' opponents hardly pass. Those of a league do: before the first of them one learns how to defend.</summary>
    /// <returns>None: he has heard it.</returns>
    public static string? BeforeFirstLeague(World world, GameType game)
    {
        if (game is not (GameType.RealCareer or GameType.Season) || world.Preferences.GetInt(DefenceKey, 0) > 0) return null;
        world.Preferences.SetInt(DefenceKey, 1);
        return Say(world, Swipes(world) ? "tip_press" : "tip_defend");
    }

    /// <summary>How one does it, inside a sentence.</summary>
    public static string OfTrick(World world) => Say(world, Swipes(world) && !world.Input.IsByTouch ? "trick_by_mouse" : "trick_by_key");

    private static bool Swipes(World world) => PlayerSettings.OnlyPoints(world.Input) && PlayerSettings.Swipe;

    private static string Say(World world, string tip)
    {
        bool points = PlayerSettings.OnlyPoints(world.Input);
        var keys = new ControlKeys(world.Input);
        return string.Format(Loc.Get(tip),
            Name(ControlAction.Pass, "control_pass"), Name(ControlAction.Shoot, "control_shoot"), Name(ControlAction.Special, "control_sprint"),
            Name(ControlAction.Shoot, "control_tackle"), Name(ControlAction.Pass, "control_switch")); // so they are called without the ball

        // Buttons on the screen have words, keys have caps.
        string Name(ControlAction action, string word) => points ? Loc.Get(word) : keys.CapOf(action);
    }
}
