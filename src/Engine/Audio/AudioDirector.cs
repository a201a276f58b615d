using Corvane.Engine.Scenes;

namespace Corvane.Engine.Audio;

/// <summary>Makes sounds audible. Without one the game runs silently and in the same way.</summary>
public interface IAudioDevice
{
    /// <summary>Starts a sound; the answer names this playing of it.</summary>
    int Play(string clip, float volume, float pitch, bool loop);
    void SetVolume(int voice, float volume);
    void Stop(int voice);
    void SetPaused(int voice, bool paused);
}

/// <summary>Knows the device and lets the sources of destroyed objects fall silent.</summary>
public sealed class AudioDirector(World world)
{
    private readonly Dictionary<string, float> lengths = [];

    public World World { get; } = world;
    public IAudioDevice? Device { get; set; }

    /// <summary>Seconds; clips are described by "Sounds/lengths" of the content. Unknown ones last a second.</summary>
    public float LengthOf(string clip) => lengths.GetValueOrDefault(clip, 1);
    public void SetLength(string clip, float seconds) => lengths[clip] = seconds;

    internal void Step() { }
}
