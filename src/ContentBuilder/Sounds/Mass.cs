namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// Thousands far away. Their voices run together into a noise with the colour of speech, in which now this and now that pitch stands out.
/// </summary>
internal static class Mass
{
    /// <summary>Hertz, and how loud.</summary>
    private static readonly (float Pitch, float Loud)[] Colour =
        [(110, 0.5f), (210, 0.85f), (370, 1), (600, 0.8f), (930, 0.5f), (1450, 0.28f), (2300, 0.13f)];

    private const float Wide = 1.1f, Level = 0.05f;
    /// <summary>How often a second a pitch comes and goes, and how much.</summary>
    private const float Flickers = 5, Depth = 0.55f;
    private const int WarmUp = 8000, Control = 64;

    /// <param name="pitch">Excited people are higher.</param>
    /// <param name="lively">How loud they are at each part of the way; a loop has no such course.</param>
    public static void Add(Wave wave, float gain, float pitch, Func<float, float> lively, Random random)
    {
        var noise = new float[wave.Length];
        foreach (float[] ear in wave.Channels)
        {
            for (int i = 0; i < noise.Length; i++) noise[i] = random.NextSingle() * 2 - 1;
            foreach ((float at, float loud) in Colour) AddBand(ear, noise, at * pitch, gain * loud * Level / MathF.Sqrt(at / 370), lively, random);
        }
    }

    /// <summary>Begins a little before the beginning, out of the end: so a loop has no seam.</summary>
    private static void AddBand(float[] ear, float[] noise, float pitch, float gain, Func<float, float> lively, Random random)
    {
        var swell = new float[Math.Max(2, (int)(ear.Length * Flickers / Wave.Rate))];
        for (int i = 0; i < swell.Length; i++) swell[i] = 1 - Depth * random.NextSingle();
        Filter first = default, band = default; // one after the other, or what is high would hiss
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
