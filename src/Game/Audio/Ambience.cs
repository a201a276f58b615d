using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Audio;

/// <summary>Background sound such as the crowd's murmur or rain. Plays quietly in a loop while sounds are on.</summary>
public sealed class Ambience : Component
{
    private AudioMusic loop = null!;
    private bool isHeard;

    public required string Clip { get; init; }
    public required float Loudness { get; init; }

    protected override void Awake()
    {
        Object.Add(new AudioSource { Clip = Clip, Loop = true });
        loop = Object.Add(new AudioMusic { TargetVolume = Loudness });
    }

    protected override void Update()
    {
        if (isHeard == PlayerSettings.Sounds) return;
        isHeard = !isHeard;
        if (isHeard) loop.FadeIn(); else loop.FadeOut();
    }
}
