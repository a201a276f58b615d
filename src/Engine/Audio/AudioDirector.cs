using System.Globalization;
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
    private Dictionary<string, float>? lengths;

    public World World { get; } = world;
    public IAudioDevice? Device { get; set; }

    /// <summary>Seconds, from "Sounds/lengths.txt" of the content. Unknown ones last a second.</summary>
    public float LengthOf(string clip) => (lengths ??= ReadLengths()).GetValueOrDefault(clip, 1);

    private Dictionary<string, float> ReadLengths() => !World.Content.Exists("Sounds/lengths.txt") ? [] :
        World.Content.ReadText("Sounds/lengths.txt").Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split(' '))
            .ToDictionary(words => words[0], words => float.Parse(words[1], CultureInfo.InvariantCulture));

    internal void Step() { }
}
