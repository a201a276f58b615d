using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Audio;

/// <summary>
/// A scene's music: comes and goes softly. Like a radio it plays on while nobody listens, so that a player who returns to the
/// menu every minute does not hear the same first bars each time.
/// </summary>
public sealed class AudioMusic : Component
{
    private AudioSource music = null!;
    private int direction;

    public float TargetVolume { get; set; } = 1;
    /// <summary>Volume a second.</summary>
    public float FadeInSpeed { get; set; } = 1;
    public float FadeOutSpeed { get; set; } = 1;

    public bool IsFading => direction != 0;

    protected override void Awake()
    {
        music = Get<AudioSource>() ?? Object.Add<AudioSource>();
        music.Volume = 0;
    }

    /// <summary>Also turns a running fade-out round, so that music switched off and on again is heard.</summary>
    public void FadeIn()
    {
        if (music.IsPlaying && direction >= 0) return;
        if (!music.IsPlaying) music.Play(from: Time.UnscaledNow);
        direction = 1;
    }

    public void FadeOut()
    {
        if (music.IsPlaying) direction = -1;
    }

    /// <summary>Silent in so many seconds, however loud it is now.</summary>
    public void FadeOut(float within)
    {
        FadeOutSpeed = music.Volume / within;
        FadeOut();
    }

    protected override void Update()
    {
        if (direction > 0)
        {
            music.Volume = Math.Min(TargetVolume, music.Volume + Time.DeltaTime * FadeInSpeed);
            if (music.Volume >= TargetVolume) direction = 0;
        }
        else if (direction < 0)
        {
            music.Volume -= Time.DeltaTime * FadeOutSpeed;
            if (music.Volume > 0) return;
            music.Stop();
            direction = 0;
        }
        else if (music.IsPlaying) MakeRoom();
    }

    /// <summary>A fanfare is not played against other music.</summary>
    private void MakeRoom()
    {
        const float below = 0.35f, down = 3, up = 0.5f;
        bool sounds = AudioManager.Instance is { } manager && Time.UnscaledNow < manager.FanfareEnds;
        music.Volume = Mathx.MoveTowards(music.Volume, TargetVolume * (sounds ? below : 1), Time.UnscaledDeltaTime * (sounds ? down : up));
    }
}
