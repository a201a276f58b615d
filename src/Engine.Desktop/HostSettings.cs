namespace Corvane.Engine.Desktop;

/// <summary>How to show a world. The defaults are for normal players.</summary>
public sealed record HostSettings
{
    public string Title { get; init; } = "";
    /// <summary>The window's icon, from the content. Null: the system's default.</summary>
    public string? Icon { get; init; }
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    public bool Sound { get; init; } = true;
    /// <summary>Seconds of game time per real second.</summary>
    public float Speed { get; init; } = 1;
    /// <summary>Each frame is exactly 1/60 s of game time, without waiting. Makes pictures and measurements reproducible.</summary>
    public bool Reproducible { get; init; }
    /// <summary>The game runs in real time, but only in whole frames, so that input can be recorded.</summary>
    public bool WholeFrames { get; init; }
    /// <summary>Pictures to take, by game time in seconds.</summary>
    public IReadOnlyList<Shot> Shots { get; init; } = [];
    /// <summary>Prepares the world. Runs in the background while the window opens.</summary>
    public Action? Begin { get; init; }
    /// <summary>Ends after this many frames; 0 for never.</summary>
    public long Frames { get; init; }
    /// <summary>Ends after this many seconds of game time; 0 for never.</summary>
    public double Seconds { get; init; }
    /// <summary>Called before every step, for written or recorded input.</summary>
    public Action? BeforeStep { get; init; }
    /// <summary>Ends when this returns true.</summary>
    public Func<bool>? Until { get; init; }
}

public sealed record Shot(string File, double Seconds);

/// <summary>Covers all frames of a run except the first few, which load data.</summary>
public sealed record FrameStatistics(long Frames, double SimSeconds, double WallSeconds, double MedianMs, double P99Ms, double BytesPerFrame)
{
    public required MemoryLog Memory { get; init; }
}

/// <summary>No window can be opened here. The message says what to do.</summary>
public sealed class NoWindowException(string message) : Exception(message);
