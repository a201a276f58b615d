using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Audio;

/// <summary>Plays sounds: one main clip that can loop and fade, and any number of one-shot sounds on top.</summary>
public sealed class AudioSource : Component
{
    private int voice = -1;
    private double endsAt;
    private float volume = 1, pan;
    private readonly int[] shots = [-1, -1, -1, -1, -1, -1, -1, -1];
    private int lastShot;

    public string? Clip { get; set; }
    public bool Loop { get; set; }
    public float Pitch { get; set; } = 1;

    public float Volume
    {
        get => volume;
        set
        {
            if (volume == value) return;
            volume = Math.Clamp(value, 0, 1);
            if (voice >= 0) Audio.Mixer?.SetVolume(voice, volume, pan);
        }
    }

    /// <summary>-1 left, 1 right.</summary>
    public float Pan
    {
        get => pan;
        set
        {
            pan = value;
            if (voice >= 0) Audio.Mixer?.SetVolume(voice, volume, pan);
        }
    }

    /// <summary>Depends on the clip's length, so it is the same with and without a sound card.</summary>
    public bool IsPlaying => Clip != null && (Loop && endsAt > 0 || Time.UnscaledNow < endsAt);

    /// <param name="from">Start position in seconds, for loops.</param>
    public void Play(double from = 0)
    {
        Audio.Mixer?.Stop(voice);
        voice = -1;
        if (Clip == null) return;
        endsAt = Time.UnscaledNow + Audio.LengthOf(Clip);
        voice = Audio.Play(Clip, volume, pan, Pitch, Loop, from);
    }

    /// <param name="at">Position in the world. Null: heard equally from everywhere.</param>
    public void PlayOneShot(string clip, float scale = 1, float pitch = 1, Vector3? at = null)
    {
        if (Audio.Mixer == null) return;
        (float arrives, float side) = at is { } place ? Audio.Hear(place) : (1, pan);
        lastShot = (lastShot + 1) % shots.Length;
        shots[lastShot] = Audio.Play(clip, volume * scale * arrives, side, Pitch * pitch, false);
    }

    /// <summary>Stops the clip and the latest one-shot sounds.</summary>
    public void Stop()
    {
        Audio.Mixer?.Stop(voice);
        foreach (int shot in shots) Audio.Mixer?.Stop(shot);
        (voice, endsAt) = (-1, 0);
    }

    public void SetPaused(bool paused) => Audio.Mixer?.SetPaused(voice, paused);

    protected internal override void OnDisabled() => Stop();
}
