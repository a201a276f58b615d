using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Keeps the screen on. With a gamepad, keys and mouse aren't used, so the system would turn it off after some minutes.</summary>
public static partial class Wakefulness
{
    private const uint Continuous = 0x80000000, DisplayRequired = 2;

    private static Process? keeper;

    public static void Keep(bool awake)
    {
        if (OperatingSystem.IsWindows()) _ = SetThreadExecutionState(awake ? Continuous | DisplayRequired : Continuous);
        else if (!awake) LetGo();
        else if (keeper == null) Start(OperatingSystem.IsMacOS() ? "caffeinate -d cat" : OnLinux());
    }

    /// <summary>GNOME only accepts this from its own program.</summary>
    private static string OnLinux() =>
        Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP")?.Contains("GNOME", StringComparison.Ordinal) == true
            ? "gnome-session-inhibit --inhibit idle cat"
            : "systemd-inhibit --what=idle --who=Dravolin --why=Football cat";

    /// <summary>The command keeps the screen on until "cat" ends: after <see cref="LetGo"/>, or when the game ends in any way.</summary>
    private static void Start(string command)
    {
        string[] words = command.Split(' ');
        var start = new ProcessStartInfo(words[0], words[1..]) { RedirectStandardInput = true, RedirectStandardError = true };
        try
        {
            keeper = Process.Start(start);
        }
        catch (Win32Exception) { } // not installed
    }

    private static void LetGo()
    {
        keeper?.StandardInput.Close();
        keeper?.Dispose();
        keeper = null;
    }

    [LibraryImport("kernel32")]
    private static partial uint SetThreadExecutionState(uint state);
}
