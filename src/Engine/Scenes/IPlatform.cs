namespace Corvane.Engine.Scenes;

/// <summary>What the game asks of the machine below it.</summary>
public interface IPlatform
{
    DateTime UtcNow { get; }
    /// <summary>Where the player's progress lives.</summary>
    string DataFolder { get; }
    /// <summary>Two letters, such as "en".</summary>
    string Language { get; }
    string Version { get; }
    /// <summary>In the browser: an https address, or a page of the content folder.</summary>
    /// <returns>False: there is nothing on this machine that could show it.</returns>
    bool OpenAddress(string address);
    /// <summary>A word to a player who looks at something else; where the system has no place for it, nothing happens.</summary>
    void Notify(string title, string message) { }
    /// <summary>While somebody plays, the screen does not go dark by itself.</summary>
    void KeepAwake(bool awake) { }
}

/// <summary>For tests and runs without a window: a clock that one sets, a folder that one names.</summary>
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
