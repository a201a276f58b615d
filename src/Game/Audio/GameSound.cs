namespace Corvane.Dravolin.Audio;

/// <summary>The recordings of one cue, or of something that happens on the pitch.</summary>
public sealed class GameSound
{
    /// <summary>Its own dice: a match must go the same way whether somebody listens or not.</summary>
    private static readonly RandomSource Dice = new(1);

    public SoundType Type { get; init; }
    public bool Mute { get; init; }
    public float VolumeMod { get; init; } = 1;
    /// <summary>How much higher or lower it may sound, so that it is never quite the same twice.</summary>
    public float Spread { get; init; }
    public string[] Clips { get; init; } = [];

    public string? GetRandomClip() => Clips.Length == 0 ? null : Dice.Pick(Clips);
    public string? GetClip(int index) => index >= 0 && index < Clips.Length ? Clips[index] : null;
    public float GetRandomPitch() => Spread == 0 ? 1 : Dice.Range(1 - Spread, 1 + Spread);
}
