namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// Thousands of distant people. Their voices merge into a noise with the frequencies of speech, in which single pitches stand out for a moment.
/// </summary>
internal static class Mass
{
    /// <summary>Pitch in hertz, and loudness.</summary>
    private static readonly (float Pitch, float Loud)[] Colour =
        [(110, 0.5f), (210, 0.85f), (370, 1), (600, 0.8f), (930, 0.5f), (1450, 0.28f), (2300, 0.13f)];

    private const float Wide = 1.1f, Level = 0.05f;
    private const float Flickers = 5; // how often a pitch comes and goes, per second
    private const float Depth = 0.55f; // how strongly
    private const int WarmUp = 8000, Control = 64;

    /// <param name="pitch">Higher for excited people.</param>
    /// <param name="lively">Loudness over time. Constant in a loop.</param>
    public static void Add(Wave wave, float gain, float pitch, Func<float, float> lively, Random random)
    {
        var noise = new float[wave.Length];
        foreach (float[] ear in wave.Channels)
        {
            for (int i = 0; i < noise.Length; i++) noise[i] = random.NextSingle() * 2 - 1;
            foreach ((float at, float loud) in Colour) AddBand(ear, noise, at * pitch, gain * loud * Level / MathF.Sqrt(at / 370), lively, random);
        }
    }

    /// <summary>Starts a little early, with the end of the sound, so that a loop has no seam.</summary>
    private static void AddBand(float[] ear, float[] noise, float pitch, float gain, Func<float, float> lively, Random random)
    {
        var swell = new float[Math.Max(2, (int)(ear.Length * Flickers / Wave.Rate))];
        for (int i = 0; i < swell.Length; i++) swell[i] = 1 - Depth * random.NextSingle();
        Filter first = default, band = default; // two filters in a row, otherwise high frequencies would hiss
        float loud = 0, step = 0;
        for (int i = -WarmUp; i < ear.Length; i++)
        {
            float x = band.Band(first.Band(noise[i < 0 ? i + ear.Length : i], pitch, Wide), pitch, Wide);
            if (i < 0) continue;
            if (i % Control == 0)
            {
                float now = At(i), next = At(i + Control);
                (loud, step) = (now, (next - now) / Control);
            }
            ear[i] += x * loud;
            loud += step;
        }

        float At(int i)
        {
            float along = i / (float)ear.Length, place = along * swell.Length;
            int k = (int)place;
            return gain * lively(Math.Min(1, along)) * float.Lerp(swell[k % swell.Length], swell[(k + 1) % swell.Length], place - k);
        }
    }
}
