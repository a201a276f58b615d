namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// A way of speaking. <see cref="Vowels"/> are used from first to last, or chosen at random for each <see cref="Syllable"/>. Pitches are in hertz,
/// times in seconds.
/// </summary>
public sealed record Speech(string Vowels, float Low, float High, float Shortest, float Longest)
{
    /// <summary>0: everything in one breath.</summary>
    public float Syllable { get; init; }
    /// <summary>How far the pitch rises after the start, and where it ends, relative to the start.</summary>
    public float Lift { get; init; } = 1.05f;
    public float End { get; init; } = 0.92f;
    public float Breath { get; init; } = 0.05f;
    /// <summary>Roughness of the voice.</summary>
    public float Rough { get; init; }
    /// <summary>Strength of the upper resonances. Loud voices sound brighter.</summary>
    public float Bright { get; init; } = 1;
    public float Attack { get; init; } = 0.05f;
    public float Release { get; init; } = 0.2f;
}

/// <summary>A single voice: the throat's pulses and breath, shaped by the moving mouth.</summary>
public sealed class Throat
{
    private const int Control = 64; // samples between two updates of pitch and mouth

    private readonly Speech how;
    private readonly Random random;
    private readonly float pitch, seconds, size, lift, end;

    // Values that change with every sample.
    private Filter one, two, three, four, air, hiss, tilt;
    private float phase, step, loud, loudStep, waver;
    private uint dice;

    // The current syllable, which moves from one vowel to another.
    private float syllable, syllableLength, stress = 1;
    private (float F1, float F2, float F3) from, to, now;

    private Throat(Speech how, Random random, float pitch, float seconds)
    {
        (this.how, this.random) = (how, random);
        bool high = random.Next(4) == 0; // women and children
        if (pitch == 0) pitch = Between(how.Low, how.High) * (high ? 1.6f : 1);
        else if (high) pitch *= 2;
        if (seconds == 0) seconds = Between(how.Shortest, how.Longest);
        (this.pitch, this.seconds) = (pitch, seconds);
        size = (high ? 1.17f : 1) * Between(0.93f, 1.08f);
        lift = how.Lift * Between(0.95f, 1.08f);
        end = how.End * Between(0.92f, 1.08f);
        phase = random.NextSingle();
        dice = (uint)random.Next();
        syllableLength = how.Syllable > 0 ? how.Syllable * Between(0.7f, 1.3f) : seconds;
        from = now = Mouth(how.Vowels[0]);
        to = Mouth(how.Vowels[how.Syllable > 0 ? random.Next(how.Vowels.Length) : ^1]);
    }

    public static float[] Say(Speech how, Random random, float pitch = 0, float seconds = 0)
    {
        var voice = new Throat(how, random, pitch, seconds);
        var sound = new float[(int)(voice.seconds * Wave.Rate)];
        for (int i = 0; i < sound.Length; i++)
        {
            if (i % Control == 0) voice.Steer(i / (float)Wave.Rate);
            sound[i] = voice.Next();
        }
        return sound;
    }

    private float Between(float a, float b) => a + (b - a) * random.NextSingle();

    /// <summary>Chooses the next mouth shape, pitch and loudness.</summary>
    private void Steer(float t)
    {
        float share = t / seconds;
        if (how.Syllable > 0 && t >= syllable + syllableLength)
        {
            syllable += syllableLength;
            syllableLength = how.Syllable * Between(0.6f, 1.5f);
            (from, to) = (to, Mouth(how.Vowels[random.Next(how.Vowels.Length)]));
            stress = Between(0.5f, 1);
        }
        float spoken = Math.Clamp((t - syllable) / syllableLength, 0, 1);
        now = Lerp(from, to, how.Syllable > 0 ? Math.Min(1, spoken * 3) : spoken);
        waver += (random.NextSingle() - 0.5f) * 0.006f - waver * 0.05f;
        float crack = how.Rough > 0 ? 1 + how.Rough * (random.NextSingle() - 0.5f) : 1;
        float bend = share < 0.25f ? float.Lerp(1, lift, share * 4) : float.Lerp(lift, end, (share - 0.25f) / 0.75f);
        step = pitch * bend * (stress < 0.7f ? 0.94f : 1) * (1 + waver) * crack / Wave.Rate;
        float wish = Math.Min(1, t / how.Attack) * Math.Min(1, (seconds - t) / how.Release) * stress;
        if (how.Syllable > 0) wish *= 0.15f + 0.85f * MathF.Sqrt(MathF.Sin(MathF.PI * Math.Clamp(spoken * 0.94f + 0.03f, 0, 1)));
        loudStep = (wish * (how.Rough > 0 ? 0.7f + 0.3f * crack : 1) - loud) / Control;
    }

    private float Next()
    {
        loud += loudStep;
        phase += step;
        phase -= MathF.Floor(phase);
        // The vocal cords open slowly and close suddenly.
        float pulse = phase < 0.65f ? phase * phase * 2.4f - 0.22f : -0.22f;
        dice = dice * 1664525 + 1013904223;
        float noise = (int)dice * (1f / int.MaxValue);
        float x = tilt.Low(pulse, 900 + 2600 * how.Bright) + noise * how.Breath * (phase < 0.65f ? 1 : 0.3f);
        // Adjacent resonances have opposite signs. Otherwise they would cancel out between them.
        float y = one.Band(x, now.F1 * size, 0.22f) - 0.6f * two.Band(x, now.F2 * size, 0.16f)
            + how.Bright * (0.5f * three.Band(x, now.F3 * size, 0.14f) - 0.35f * four.Band(x, 3600 * size, 0.16f));
        // Breath noise, mostly between two vowels.
        return (air.High(y, 110) + hiss.High(noise, 3500) * how.Breath * (loud < 0.5f ? 0.5f : 0.2f)) * loud;
    }

    private static (float, float, float) Lerp((float F1, float F2, float F3) a, (float F1, float F2, float F3) b, float share) =>
        (float.Lerp(a.F1, b.F1, share), float.Lerp(a.F2, b.F2, share), float.Lerp(a.F3, b.F3, share));

    /// <summary>The three lowest resonances in hertz.</summary>
    private static (float, float, float) Mouth(char vowel) => vowel switch
    {
        'a' => (760, 1230, 2600), 'o' => (500, 880, 2500), 'u' => (340, 760, 2350), 'e' => (530, 1800, 2550), 'i' => (310, 2150, 2900),
        _ => (520, 1420, 2500),
    };
}
