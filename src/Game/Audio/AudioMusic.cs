using Corvane.Engine.Audio;

namespace Corvane.Dravolin.Audio;

/// <summary>
/// A scene's music, which fades in and out. It continues silently while it is off, like a radio. So players who often return to the menu don't always
/// hear the same first bars.
/// </summary>
public sealed class AudioMusic : Component
{
    private AudioSource music = null!;
    private int direction;

    public float TargetVolume { get; set; } = 1;
    /// <summary>Change of volume per second.</summary>
    public float FadeInSpeed { get; set; } = 1;
    public float FadeOutSpeed { get; set; } = 1;

    public bool IsFading => direction != 0;

    protected override void Awake()
    {
        music = Get<AudioSource>() ?? Object.Add<AudioSource>();
        music.Volume = 0;
    }

    /// <summary>Also reverses a fade-out, so that music is heard again if it is quickly switched off and on.</summary>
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

    /// <summary>Fades out in this many seconds, however loud it is now.</summary>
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

    /// <summary>Fades down other music while a fanfare plays.</summary>
    private void MakeRoom()
    {
        const float below = 0.35f, down = 3, up = 0.5f;
        bool sounds = AudioManager.Instance is { } manager && Time.UnscaledNow < manager.FanfareEnds;
        music.Volume = Mathx.MoveTowards(music.Volume, TargetVolume * (sounds ? below : 1), Time.UnscaledDeltaTime * (sounds ? down : up));
    }
}
