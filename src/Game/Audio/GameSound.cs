using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Audio;

/// <summary>The recordings of one cue.</summary>
public sealed class GameSound
{
    /// <summary>Its own dice: a match must go the same way whether somebody listens or not.</summary>
    private static readonly RandomSource Dice = new(1);

    public SoundType Type { get; init; }
    public bool Muted { get; init; }
    public float VolumeMod { get; init; } = 1;
    public string[] Clips { get; init; } = [];

    public string? GetRandomClip() => Clips.Length == 0 ? null : Dice.Pick(Clips);
    public string? GetClip(int index) => index >= 0 && index < Clips.Length ? Clips[index] : null;
}
