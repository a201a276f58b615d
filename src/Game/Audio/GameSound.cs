using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Audio;

/// <summary>The recordings of one cue.</summary>
public sealed class GameSound
{
    public SoundType Type { get; init; }
    public bool Muted { get; init; }
    public float VolumeMod { get; init; } = 1;
    public string[] Clips { get; init; } = [];

    public string? GetRandomClip() => Clips.Length == 0 ? null : World.Current.Random.Pick(Clips);
    public string? GetClip(int index) => index >= 0 && index < Clips.Length ? Clips[index] : null;
}
