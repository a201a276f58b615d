using System.ComponentModel;
using System.Diagnostics;
using System.Reflection;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>Gives the game access to the real machine.</summary>
/// <param name="folder">Where progress is stored. Null: the system's usual place.</param>
/// <param name="begin">Start date for reproducible runs, instead of the real clock.</param>
internal sealed class DesktopPlatform(string? folder, DateTime? begin) : IPlatform
{
#pragma warning disable RS0030 // the only place that reads the real clock
    public DateTime UtcNow => begin?.AddSeconds(World.Current?.Time.UnscaledNow ?? 0) ?? DateTime.UtcNow;
#pragma warning restore RS0030
    public string DataFolder { get; } = DataFolderFor(folder);
    public string Language => SystemLanguage.Code;
    public string Version => Assembly.GetEntryAssembly()?.GetName().Version?.ToString() ?? "1.0.0.0";

    public static string DataFolderFor(string? folder) => folder
        ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData,
            Environment.SpecialFolderOption.DoNotVerify), "Dravolin");

    /// <summary>Milliseconds after which a desktop without a browser has reported its error.</summary>
    private const int GivesUp = 700;

    public bool OpenAddress(string address)
    {
        if (begin != null) return true; // in a reproducible run, nobody would read the page
        if (ContentFolder.Beside is var content && content.Exists(address)) address = new Uri(content.FullPath(address)).AbsoluteUri;
        else if (!address.StartsWith("https:", StringComparison.Ordinal)) return false;
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri)) return false;
        try
        {
            using Process? opener = Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true });
            return !OperatingSystem.IsLinux() || opener == null || !opener.WaitForExit(GivesUp) || opener.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    /// <summary>Only Linux desktops have a program for notifications.</summary>
    public void Notify(string title, string message)
    {
        if (!OperatingSystem.IsLinux() || begin != null) return;
        try
        {
            Process.Start("notify-send", ["--app-name=Dravolin", "--", title, message])?.Dispose();
        }
        catch (Win32Exception) { } // not installed
    }

    public void ToggleFullScreen() => DesktopHost.ToggleFullScreen();

    public void KeepAwake(bool awake)
    {
        if (begin == null) Wakefulness.Keep(awake);
    }
}
