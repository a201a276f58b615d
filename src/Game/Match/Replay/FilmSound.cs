using Corvane.Dravolin.Audio;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>The sounds on the pitch during the recording: kicks, gloves, the net.</summary>
internal sealed class FilmSound(Film film)
{
    /// <param name="Picture">Number of the first picture taken after the sound.</param>
    private readonly record struct Heard(int Picture, PitchSound Sound);

    private readonly Queue<Heard> all = [];

    public void Record(PitchSound sound)
    {
        all.Enqueue(new Heard(film.Taken, sound));
        while (all.Peek().Picture < film.First) all.Dequeue();
    }

    /// <param name="pace">Speed of the replay. Slower also sounds deeper, but not fully: at a quarter of the speed, a kick would only rumble.</param>
    public void Play(float from, float to, float pace)
    {
        foreach ((int picture, PitchSound sound) in all)
            if (picture > from && picture <= to) AudioManager.Instance?.Repeat(sound with { Pitch = sound.Pitch * MathF.Sqrt(pace) });
    }
}
