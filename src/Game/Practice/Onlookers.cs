using Corvane.Dravolin.Audio;
using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Practice;

/// <summary>People who watch the training. They are never seen, only heard: a murmur, and applause at the end.</summary>
internal sealed class Onlookers : Component
{
    private AudioSource hands = null!;

    protected override void Awake()
    {
        Object.Add(new Ambience { Clip = Cues.Crowd, Loudness = 0.34f });
        hands = Object.AddChild("hands").Add<AudioSource>();
    }

    /// <summary>Applause for a won level, quieter than at a cup final.</summary>
    public void Applaud()
    {
        const float loudness = 0.45f;
        GameSound applause = Cues.Applause;
        if (PlayerSettings.Sounds && applause.GetRandomClip() is { } clip)
            hands.PlayOneShot(clip, applause.VolumeMod * loudness, applause.GetRandomPitch());
    }
}
