namespace Corvane.Engine.Desktop;

/// <summary>How a world is shown. The defaults are those of a player at home.</summary>
public sealed record HostSettings
{
    public string Title { get; init; } = "";
    /// <summary>A picture of the content that stands for the window among others; none: the system's own.</summary>
    public string? Icon { get; init; }
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    public bool Sound { get; init; } = true;
    /// <summary>Game time that passes for each second at the wall.</summary>
    public float Speed { get; init; } = 1;
    /// <summary>Every frame lasts exactly 1/60 s of game time and none is waited for: pictures and measurements repeat.</summary>
    public bool Reproducible { get; init; }
    /// <summary>The window keeps the time of the clock, but the game goes on by whole frames: what hands do can be recorded.</summary>
    public bool WholeFrames { get; init; }
    /// <summary>Pictures to take, by seconds of game time.</summary>
    public IReadOnlyList<Shot> Shots { get; init; } = [];
    /// <summary>Puts into the world what it begins with. Not on the thread of the window, which opens in the meantime.</summary>
    public Action? Begin { get; init; }
    /// <summary>Leave after so many frames; 0 for never.</summary>
    public long Frames { get; init; }
    /// <summary>Leave after so many seconds of game time; 0 for never.</summary>
    public double Seconds { get; init; }
    /// <summary>Called before every step, for written or recorded input.</summary>
    public Action? BeforeStep { get; init; }
    /// <summary>Leave when this says so.</summary>
    public Func<bool>? Until { get; init; }
}

public sealed record Shot(string File, double Seconds);

/// <summary>Measured over all frames of a run but the first few, which load things.</summary>
public sealed record FrameStatistics(long Frames, double SimSeconds, double WallSeconds, double MedianMs, double P99Ms, double BytesPerFrame)
{
    public required MemoryLog Memory { get; init; }
}

/// <summary>No window can be opened here. The message tells the cure.</summary>
public sealed class NoWindowException(string message) : Exception(message);
