using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using Corvane.Engine.Content;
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
    public string Language { get; } = FindLanguage().ToLowerInvariant();
    public string Version => Assembly.GetEntryAssembly()?.GetName().Version?.ToString() ?? "1.0.0.0";

    private static string FindLanguage()
    {
        if (Environment.GetEnvironmentVariable("LANG") is { Length: >= 2 } lang && !lang.StartsWith('C')) return lang[..2];
        string installed = CultureInfo.InstalledUICulture.TwoLetterISOLanguageName;
        return installed.Length == 2 && installed != "iv" ? installed : "en"; // "iv" is no language at all
    }

    public static string DataFolderFor(string? folder) => folder
        ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.Create), "Dravolin");

    public void OpenAddress(string address)
    {
        if (begin != null) return; // nobody is there to read it
        if (ContentFolder.Beside is var content && content.Exists(address)) address = new Uri(content.FullPath(address)).AbsoluteUri;
        else if (!address.StartsWith("https:", StringComparison.Ordinal)) return;
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri)) return;
        try
        {
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception e)
        {
            Console.Error.WriteLine($"{uri} cannot be opened: {e.Message}"); // no browser: no reason to end the game
        }
    }

    /// <summary>Linux desktops have a program for it.</summary>
    public void Notify(string title, string message)
    {
        if (!OperatingSystem.IsLinux() || begin != null) return;
        try
        {
            Process.Start("notify-send", ["--app-name=Dravolin", "--", title, message])?.Dispose();
        }
        catch (Win32Exception) { } // not installed
    }
}
