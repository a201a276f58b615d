using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>Keeps the screen on. With a gamepad nobody touches keys or mouse, and after some minutes the system would darken it.</summary>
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

    /// <summary>GNOME only listens to a program of its own.</summary>
    private static string OnLinux() =>
        Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP")?.Contains("GNOME", StringComparison.Ordinal) == true
            ? "gnome-session-inhibit --inhibit idle cat"
            : "systemd-inhibit --what=idle --who=Dravolin --why=Football cat";

    /// <summary>It holds the screen until "cat" has read to the end: that comes with <see cref="LetGo"/>, or when the game ends in any way.</summary>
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
