using Corvane.Engine.Scenes;

namespace Corvane.Engine.Audio;

/// <summary>A place for sounds: one clip of its own that can loop and fade, and any number of single shots over it.</summary>
public sealed class AudioSource : Component
{
    private int voice = -1;
    private double endsAt;
    private float volume = 1;

    public string? Clip { get; set; }
    public bool Loop { get; set; }
    public float Pitch { get; set; } = 1;

    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Clamp(value, 0, 1);
            if (voice >= 0) Audio.Device?.SetVolume(voice, volume);
        }
    }

    /// <summary>Follows the clip's length, so that it is the same with and without a sound card.</summary>
    public bool IsPlaying => Clip != null && (Loop && endsAt > 0 || Time.UnscaledNow < endsAt);

    public void Play()
    {
        Stop();
        if (Clip == null) return;
        endsAt = Time.UnscaledNow + Audio.LengthOf(Clip);
        voice = Audio.Device?.Play(Clip, volume, Pitch, Loop) ?? -1;
    }

    public void PlayOneShot(string clip, float scale = 1) => Audio.Device?.Play(clip, volume * scale, Pitch, false);

    public void Stop()
    {
        if (voice >= 0) Audio.Device?.Stop(voice);
        (voice, endsAt) = (-1, 0);
    }

    public void SetPaused(bool paused)
    {
        if (voice >= 0) Audio.Device?.SetPaused(voice, paused);
    }

    protected internal override void OnDisabled() => Stop();
}
