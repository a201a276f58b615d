using System.ComponentModel;
using System.Diagnostics;
using System.Reflection;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>The real machine, as the game sees it.</summary>
/// <param name="folder">Where progress is kept; none: the usual place of the system.</param>
/// <param name="begin">For runs that must repeat: the date at which they begin, in place of the real clock.</param>
internal sealed class DesktopPlatform(string? folder, DateTime? begin) : IPlatform
{
#pragma warning disable RS0030 // the one place that reads the real clock
    public DateTime UtcNow => begin?.AddSeconds(World.Current?.Time.UnscaledNow ?? 0) ?? DateTime.UtcNow;
#pragma warning restore RS0030
    public string DataFolder { get; } = DataFolderFor(folder);
    public string Language => SystemLanguage.Code;
    public string Version => Assembly.GetEntryAssembly()?.GetName().Version?.ToString() ?? "1.0.0.0";

    public static string DataFolderFor(string? folder) => folder
        ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData,
            Environment.SpecialFolderOption.DoNotVerify), "Dravolin");

    /// <summary>Milliseconds in which a desktop without a browser reports failure.</summary>
    private const int GivesUp = 700;

    public bool OpenAddress(string address)
    {
        if (begin != null) return true; // nobody is there to read it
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

    /// <summary>Only Linux desktops have a program for it.</summary>
    public void Notify(string title, string message)
    {
        if (!OperatingSystem.IsLinux() || begin != null) return;
        try
        {
            Process.Start("notify-send", ["--app-name=Dravolin", "--", title, message])?.Dispose();
        }
        catch (Win32Exception) { } // not installed
    }

    public void KeepAwake(bool awake)
    {
        if (begin == null) Wakefulness.Keep(awake);
    }
}
