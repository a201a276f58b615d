using Corvane.Engine.Input;

namespace Corvane.Dravolin.Foundation;

/// <summary>
/// Where the user's hands are, learnt from how he runs: with the arrows, with W A S D, or with the right mouse button because he only has a mouse.
/// Apart: he runs with the arrows and plays with J K L.
/// </summary>
public enum Hands { Unknown, OnArrows, OnLetters, OnMouse, Apart }

/// <summary>What the user has chosen in the settings or shown by playing. Always read from the preferences.</summary>
public static class PlayerSettings
{
    /// <summary>Sounds were switched on or off.</summary>
    public static event Action<bool>? SoundSettingToggled;

    public static bool Sounds => IsOn(Core.SoundToggleKey);
    public static bool Music => IsOn(Core.MusicToggleKey);
    /// <summary>Mouse and touch use gestures. Otherwise they use buttons on the screen.</summary>
    public static bool Swipe => IsOn(Core.SwipeToggleKey);

    /// <summary>Learnt in play, and remembered between sessions.</summary>
    public static Hands Hands
    {
        get => (Hands)World.Current.Preferences.GetInt(Core.HandsKey, 0);
        set { if (value != Hands) World.Current.Preferences.SetInt(Core.HandsKey, (int)value); }
    }

    /// <summary>What the user played with last time. Before his first press, hints show its buttons.</summary>
    public static InputSource Device
    {
        get => (InputSource)World.Current.Preferences.GetInt(Core.DeviceKey, 0);
        set => World.Current.Preferences.SetInt(Core.DeviceKey, (int)value);
    }

    /// <summary>Hints don't name keys: the user plays by touch, with buttons on the screen, or with a mouse and has never run with keys.</summary>
    public static bool OnlyPoints(InputState input) =>
        input.IsByTouch || (input.LastSource == InputSource.Mouse && (!Swipe || Hands is Hands.Unknown or Hands.OnMouse));

    /// <summary>
    /// Whether the prompt to continue names a key. A user who hasn't touched anything yet probably has a keyboard, unless he chose buttons on the
    /// screen or played by mouse alone the last time.
    /// </summary>
    public static bool GoesOnByKey(InputState input) =>
        input.LastSource is InputSource.Keyboard or InputSource.Gamepad || (input.LastSource == InputSource.None && Swipe && Hands != Hands.OnMouse);

    public static void ToggleSounds(bool on)
    {
        if (on == Sounds) return;
        Set(Core.SoundToggleKey, on);
        SoundSettingToggled?.Invoke(on);
    }

    public static void SetMusic(bool on) => Set(Core.MusicToggleKey, on);
    public static void SetSwipe(bool on) => Set(Core.SwipeToggleKey, on);

    private static bool IsOn(string key) => World.Current.Preferences.GetInt(key, 1) == 1;

    /// <summary>Saved at once, so that a muted game stays muted even if it crashes.</summary>
    private static void Set(string key, bool on)
    {
        World.Current.Preferences.SetInt(key, on ? 1 : 0);
        World.Current.Vault.Save();
    }
}
