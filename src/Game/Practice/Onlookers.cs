using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>Somebody always watches the training: a soft murmur from the stands, as long as sounds are wanted.</summary>
internal sealed class Onlookers : Component
{
    private const float Loudness = 0.34f;

    private AudioMusic murmur = null!;
    private AudioSource hands = null!;
    private bool isHeard;

    protected override void Awake()
    {
        Object.Add(new AudioSource { Clip = Cues.Crowd, Loop = true });
        murmur = Object.Add(new AudioMusic { TargetVolume = Loudness });
        hands = Object.AddChild("hands").Add<AudioSource>();
    }

    /// <summary>A level has been won.</summary>
    public void Applaud()
    {
        GameSound applause = Cues.Applause;
        if (PlayerSettings.Sounds && applause.GetRandomClip() is { } clip) hands.PlayOneShot(clip, applause.VolumeMod, applause.GetRandomPitch());
    }

    protected override void Update()
    {
        if (isHeard == PlayerSettings.Sounds) return;
        isHeard = !isHeard;
        if (isHeard) murmur.FadeIn(); else murmur.FadeOut();
    }
}
