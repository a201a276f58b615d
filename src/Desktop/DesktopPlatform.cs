using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>The player's own machine.</summary>
/// <param name="folder">Where progress is kept; none: the usual place of the system.</param>
/// <param name="begin">Runs that must repeat do not look at the calendar: for them it is this day, and then as late as they have played.</param>
internal sealed class DesktopPlatform(string? folder, DateTime? begin) : IPlatform
{
#pragma warning disable RS0030 // the one place that reads the real clock
    public DateTime UtcNow => begin?.AddSeconds(World.Current?.Time.UnscaledNow ?? 0) ?? DateTime.UtcNow;
#pragma warning restore RS0030
    public string DataFolder { get; } = DataFolderFor(folder);
    public string Language => (Environment.GetEnvironmentVariable("LANG") is { Length: >= 2 } lang && !lang.StartsWith('C')
        ? lang[..2] : CultureInfo.InstalledUICulture.TwoLetterISOLanguageName is { Length: 2 } two && two != "iv" ? two : "en").ToLowerInvariant();
    public string Version => Assembly.GetEntryAssembly()?.GetName().Version?.ToString() ?? "1.0.0.0";

    public static string DataFolderFor(string? folder) => folder
        ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.Create), "Dravolin");

    public void OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Scheme != Uri.UriSchemeHttps) return;
        Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
    }

    /// <summary>Linux desktops have a program for it.</summary>
    public void Notify(string title, string message)
    {
        if (!OperatingSystem.IsLinux() || begin != null) return;
        try
        {
            Process.Start("notify-send", ["--app-name=Dravolin", "--", title, message])?.Dispose();
        }
        catch (System.ComponentModel.Win32Exception) { } // not installed
    }
}
