using Corvane.Engine.Input;

namespace Corvane.Dravolin.Foundation;

/// <summary>
/// How the player's hands lie, learnt from how he runs: with the arrows, with W A S D, or with the right mouse button because he has only a
/// mouse. Apart: he runs with the arrows and plays with J K L.
/// </summary>
public enum Hands { Unknown, OnArrows, OnLetters, OnMouse, Apart }

/// <summary>What the player has chosen in the settings or shown by playing. Read afresh at every use.</summary>
public static class PlayerSettings
{
    /// <summary>Sounds have been switched on or off.</summary>
    public static event Action<bool>? SoundSettingToggled;

    public static bool Sounds => IsOn(Core.SoundToggleKey);
    public static bool Music => IsOn(Core.MusicToggleKey);
    /// <summary>Mouse and touch swipe and tap; otherwise they use the buttons on the screen.</summary>
    public static bool Swipe => IsOn(Core.SwipeToggleKey);

    /// <summary>Learnt in play, and known again the next day.</summary>
    public static Hands Hands
    {
        get => (Hands)World.Current.Preferences.GetInt(Core.HandsKey, 0);
        set { if (value != Hands) World.Current.Preferences.SetInt(Core.HandsKey, (int)value); }
    }

    /// <summary>Hints name no keys: the player uses a finger, buttons on the screen, or a mouse and has never run with keys.</summary>
    public static bool OnlyPoints(InputState input) =>
        input.IsByTouch || (input.LastSource == InputSource.Mouse && (!Swipe || Hands is Hands.Unknown or Hands.OnMouse));

    /// <summary>
    /// Whether the prompt to go on names a key. Somebody who has touched nothing yet is taken to have a keyboard, unless he wants buttons
    /// on the screen.
    /// </summary>
    public static bool GoesOnByKey(InputState input) =>
        input.LastSource is InputSource.Keyboard or InputSource.Gamepad || (input.LastSource == InputSource.None && Swipe);

    public static void ToggleSounds(bool on)
    {
        if (on == Sounds) return;
        Set(Core.SoundToggleKey, on);
        SoundSettingToggled?.Invoke(on);
    }

    public static void SetMusic(bool on) => Set(Core.MusicToggleKey, on);
    public static void SetSwipe(bool on) => Set(Core.SwipeToggleKey, on);

    private static bool IsOn(string key) => World.Current.Preferences.GetInt(key, 1) == 1;

    /// <summary>Saved at once: who has silenced the game does not want to hear it again, however it ended.</summary>
    private static void Set(string key, bool on)
    {
        World.Current.Preferences.SetInt(key, on ? 1 : 0);
        World.Current.Vault.Save();
    }
}
