using Corvane.Dravolin.Audio;

namespace Corvane.Dravolin.Match.Replay;

/// <summary>What was heard on the pitch while it was filmed: kicks, gloves, the net.</summary>
internal sealed class FilmSound(Film film)
{
    /// <param name="Picture">Number of the first one that was taken with it.</param>
    private readonly record struct Heard(int Picture, PitchSound Sound);

    private readonly Queue<Heard> all = [];

    public void Record(PitchSound sound)
    {
        all.Enqueue(new Heard(film.Taken, sound));
        while (all.Peek().Picture < film.First) all.Dequeue();
    }

    /// <param name="pace">Of the film: slower is deeper too, but at a quarter of the pace a kick would only be a rumble.</param>
    public void Play(float from, float to, float pace)
    {
        foreach ((int picture, PitchSound sound) in all)
            if (picture > from && picture <= to) AudioManager.Instance?.Repeat(sound with { Pitch = sound.Pitch * MathF.Sqrt(pace) });
    }
}
