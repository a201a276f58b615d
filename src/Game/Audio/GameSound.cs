namespace Corvane.Dravolin.Audio;

/// <summary>The recordings of a cue, or of an event on the pitch.</summary>
public sealed class GameSound
{
    /// <summary>Separate from the match's random numbers, because a match must be the same with and without sound.</summary>
    private static readonly RandomSource Dice = new(1);

    public SoundType Type { get; init; }
    public bool Mute { get; init; }
    public float VolumeMod { get; init; } = 1;
    /// <summary>How much the pitch varies, so that it never sounds exactly the same twice.</summary>
    public float Spread { get; init; }
    public string[] Clips { get; init; } = [];

    public string? GetRandomClip() => Clips.Length == 0 ? null : Dice.Pick(Clips);
    public string? GetClip(int index) => index >= 0 && index < Clips.Length ? Clips[index] : null;
    public float GetRandomPitch() => Spread == 0 ? 1 : Dice.Range(1 - Spread, 1 + Spread);
}
