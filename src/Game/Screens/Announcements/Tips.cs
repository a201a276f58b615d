using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Screens.Announcements;

/// <summary>A different tip about playing each time, worded for the current input device.</summary>
internal static class Tips
{
    private const string CounterKey = "tipsTold", DefenceKey = "tipOnDefenceTold";

    private static readonly string[]
        ForButtons = ["tip_score", "tip_shoot", "tip_corner", "tip_ring", "tip_win", "tip_air", "tip_breath", "tip_special", "tip_switch",
            "tip_pass"],
        ForMouse = ["tip_score", "tip_mouse_run", "tip_drag", "tip_ring", "tip_click", "tip_press", "tip_breath", "tip_mouse_trick"],
        ForFingers = ["tip_score", "tip_drag", "tip_ring", "tip_click", "tip_press", "tip_breath"];

    public static string Next(World world)
    {
        string[] tips = !Swipes(world) ? ForButtons : world.Input.IsByTouch ? ForFingers : ForMouse;
        int told = world.Preferences.GetInt(CounterKey, 0);
        world.Preferences.SetInt(CounterKey, told + 1);
        return Say(world, tips[told % tips.Length]);
    }

    /// <summary>Explains defending before the first league match, because opponents in the basics hardly pass.</summary>
    /// <returns>Null if it has already been shown.</returns>
    public static string? BeforeFirstLeague(World world, GameType game)
    {
        if (game is not (GameType.RealCareer or GameType.Season) || world.Preferences.GetInt(DefenceKey, 0) > 0) return null;
        world.Preferences.SetInt(DefenceKey, 1);
        return Say(world, Swipes(world) ? "tip_press" : "tip_defend");
    }

    /// <summary>How to do a trick, as part of a sentence.</summary>
    public static string OfTrick(World world) => Say(world, Swipes(world) && !world.Input.IsByTouch ? "trick_by_mouse" : "trick_by_key");

    private static bool Swipes(World world) => PlayerSettings.OnlyPoints(world.Input) && PlayerSettings.Swipe;

    private static string Say(World world, string tip)
    {
        bool points = PlayerSettings.OnlyPoints(world.Input);
        var keys = new ControlKeys(world.Input);
        return string.Format(Loc.Get(tip),
            Name(ControlAction.Pass, "control_pass"), Name(ControlAction.Shoot, "control_shoot"), Name(ControlAction.Special, "control_sprint"),
            Name(ControlAction.Shoot, "control_tackle"), Name(ControlAction.Pass, "control_switch")); // their names in defence

        // Touch buttons are labelled with words, keys with their letter.
        string Name(ControlAction action, string word) => points ? Loc.Get(word) : keys.CapOf(action);
    }
}
