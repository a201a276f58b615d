using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Audio;

/// <summary>A single sound that something on the pitch has made.</summary>
public readonly record struct PitchSound(string Clip, float Volume, float Pitch, Vector3 At);

/// <summary>Plays a scene's sounds by cue. The last one created is the one that speaks.</summary>
public sealed class AudioManager : Component
{
    private static readonly Sole<AudioManager> One = new();

    /// <summary>C, D, E, G, A, C: one thing reached after another sounds like a tune that climbs, and then plays about at the top.</summary>
    private static readonly float[] Climb = [1, 1.122f, 1.26f, 1.498f, 1.682f, 2, 1.682f, 1.498f, 1.26f, 1.498f, 1.682f];
    private const int FirstOfRound = 5;

    /// <summary>When each kind of sound was last played.</summary>
    private readonly double[] timeoutMap = new double[Enum.GetValues<SoundType>().Length];
    private AudioSource source = null!;
    private bool wasPaused, useSounds;
    private GameSound? latest;
    private double latestAt;
    /// <summary>Checkpoints heard since the last whistle.</summary>
    private int reached;

    /// <summary>Silences the whole scene.</summary>
    public bool MuteSounds { get; set; }
    public float VolumeMod { get; set; } = 1;
    /// <summary>Least real seconds between two plays of one cue.</summary>
    public float PlayTimeout { get; set; } = 0.1f;
    public GameSound[] Sounds { get; set; } = Cues.All;

    public static AudioManager? Instance => One.Value ?? World.Current.First<AudioManager>();

    /// <summary>For the replay's film, which keeps sounds too.</summary>
    public event Action<PitchSound>? HeardOnPitch;

    public bool IsPlaying => source.IsPlaying;
    /// <summary>On the clock of real time.</summary>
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

    /// <summary>As a single shot it sounds over the others; otherwise it takes the place of what is playing.</summary>
    /// <param name="strength">How hard it was, 0 to 1.</param>
    /// <param name="at">Where in the world; none: it belongs to no place.</param>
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

    /// <summary>Something without a cue of its own. Ten things that fall at the same moment are heard as one.</summary>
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

    /// <summary>Somebody looks at the past.</summary>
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
