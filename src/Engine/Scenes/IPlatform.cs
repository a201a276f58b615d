namespace Corvane.Engine.Scenes;

/// <summary>What the game needs from the machine.</summary>
public interface IPlatform
{
    DateTime UtcNow { get; }
    /// <summary>Folder for the player's progress.</summary>
    string DataFolder { get; }
    /// <summary>Two letters, such as "en".</summary>
    string Language { get; }
    string Version { get; }
    /// <summary>Opens an https address or a page of the content folder in the browser.</summary>
    /// <returns>False if the machine has no way to show it.</returns>
    bool OpenAddress(string address);
    /// <summary>Notifies a player who is using another window. Does nothing if the system doesn't support it.</summary>
    void Notify(string title, string message) { }
    /// <summary>Prevents the screen from turning off during play.</summary>
    void KeepAwake(bool awake) { }
    /// <summary>Makes the window fill the screen, or gives it its old size back.</summary>
    void ToggleFullScreen() { }
}

/// <summary>For tests and runs without a window: the caller sets the clock and the folder.</summary>
public sealed class HeadlessPlatform : IPlatform
{
    public DateTime UtcNow { get; set; } = new(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);
    public string DataFolder { get; set; } = Path.Combine(Path.GetTempPath(), "dravolin-" + Environment.ProcessId);
    public string Language { get; set; } = "en";
    public string Version { get; set; } = "1.0.0.0";
    public bool IsKeptAwake { get; private set; }
    public bool OpenAddress(string address) => true;
    public void KeepAwake(bool awake) => IsKeptAwake = awake;
}
