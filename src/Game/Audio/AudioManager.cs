using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Audio;

/// <summary>A single sound from the pitch.</summary>
public readonly record struct PitchSound(string Clip, float Volume, float Pitch, Vector3 At);

/// <summary>Plays a scene's sounds by cue. The most recently created instance is the active one.</summary>
public sealed class AudioManager : Component
{
    private static readonly Sole<AudioManager> One = new();

    /// <summary>
    /// Pitches of successive checkpoints: the notes C, D, E, G, A, C. They sound like a rising tune, which then continues around the top.
    /// </summary>
    private static readonly float[] Climb = [1, 1.122f, 1.26f, 1.498f, 1.682f, 2, 1.682f, 1.498f, 1.26f, 1.498f, 1.682f];
    private const int FirstOfRound = 5;

    /// <summary>When each type of sound was last played.</summary>
    private readonly double[] timeoutMap = new double[Enum.GetValues<SoundType>().Length];
    private AudioSource source = null!;
    private bool wasPaused, useSounds;
    private GameSound? latest;
    private double latestAt;
    /// <summary>Checkpoints reached since the last whistle.</summary>
    private int reached;

    /// <summary>Mutes the whole scene.</summary>
    public bool MuteSounds { get; set; }
    public float VolumeMod { get; set; } = 1;
    /// <summary>Minimum seconds between two plays of the same cue, in real time.</summary>
    public float PlayTimeout { get; set; } = 0.1f;
    public GameSound[] Sounds { get; set; } = Cues.All;

    public static AudioManager? Instance => One.Value ?? World.Current.First<AudioManager>();

    /// <summary>For replays, which record sounds too.</summary>
    public event Action<PitchSound>? HeardOnPitch;

    public bool IsPlaying => source.IsPlaying;
    /// <summary>In real time.</summary>
    public double FanfareEnds { get; private set; }

    protected override void Awake()
    {
        One.Value = this;
        source = Get<AudioSource>() ?? Object.Add<AudioSource>();
        useSounds = PlayerSettings.Sounds;
    }

    protected override void OnEnabled() => PlayerSettings.SoundSettingToggled += ToggleSounds;
    protected override void OnDisabled() => PlayerSettings.SoundSettingToggled -= ToggleSounds;

    public void ToggleSounds(bool on) => useSounds = on;

    /// <summary>One-shot sounds play on top of others. Otherwise the sound replaces the current one.</summary>
    /// <param name="strength">Strength of the impact, from 0 to 1.</param>
    /// <param name="at">Position in the world. Null: heard equally from everywhere.</param>
    public void PlayRandomSoundOfType(SoundType type, bool oneShot = true, float strength = 1, Vector3? at = null)
    {
        if (IsSilent(type)) return;
        if (PlayTimeout > 0 && Time.UnscaledNow - timeoutMap[(int)type] < PlayTimeout) return;
        wasPaused = false;
        if (Find(type) is not { Mute: false } sound) return;
        if (sound.GetRandomClip() is { } clip)
        {
            if (Cues.IsFanfare(type)) FanfareEnds = Time.UnscaledNow + Audio.LengthOf(clip);
            if (oneShot) PlayShot(clip, VolumeMod * sound.VolumeMod * strength, PitchOf(sound), at);
            else
            {
                source.Clip = clip;
                source.Play();
            }
        }
        timeoutMap[(int)type] = Time.UnscaledNow;
    }

    private float PitchOf(GameSound sound)
    {
        if (sound.Type == SoundType.WhistleShort) reached = 0;
        if (sound.Type != SoundType.PratciseCheckpoint) return sound.GetRandomPitch();
        if (reached == Climb.Length) reached = FirstOfRound;
        return Climb[reached++];
    }

    public void PlaySoundOfType(SoundType type, int index)
    {
        if (!IsSilent(type) && Find(type) is { Mute: false } sound && sound.GetClip(index) is { } clip)
            source.PlayOneShot(clip, VolumeMod * sound.VolumeMod);
    }

    /// <summary>Plays a sound that has no cue. If ten things fall at once, only one is heard.</summary>
    public void Play(GameSound sound, float strength = 1, Vector3? at = null)
    {
        const double moment = 0.03;
        if (MuteSounds || !useSounds || (sound == latest && Time.UnscaledNow - latestAt < moment)) return;
        (latest, latestAt) = (sound, Time.UnscaledNow);
        if (sound.GetRandomClip() is { } clip) PlayShot(clip, VolumeMod * sound.VolumeMod * strength, sound.GetRandomPitch(), at);
    }

    private void PlayShot(string clip, float volume, float pitch, Vector3? at)
    {
        source.PlayOneShot(clip, volume, pitch, at);
        if (at is { } place) HeardOnPitch?.Invoke(new PitchSound(clip, volume, pitch, place));
    }

    /// <summary>Plays a recorded sound in a replay.</summary>
    public void Repeat(in PitchSound sound)
    {
        if (!MuteSounds && useSounds) source.PlayOneShot(sound.Clip, sound.Volume, sound.Pitch, sound.At);
    }

    private bool IsSilent(SoundType type) => MuteSounds || !useSounds || type == SoundType.Unknown || Sounds.Length == 0;

    private GameSound? Find(SoundType type)
    {
        foreach (GameSound sound in Sounds)
            if (sound.Type == type) return sound;
        return null;
    }

    public void Stop()
    {
        if (!MuteSounds) source.Stop();
    }

    public void Pause(bool pause)
    {
        if (MuteSounds || (pause ? !source.IsPlaying : !wasPaused)) return;
        source.SetPaused(pause);
        wasPaused = pause;
    }
}
