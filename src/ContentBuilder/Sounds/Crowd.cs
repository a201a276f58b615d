namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>
/// Thousands of people as thousands of short voices. <see cref="Swell"/> lists how loud and excited they are along the way:
/// more voices, higher and more open.
/// </summary>
public sealed record Crowd(string Name, float Seconds, float[] Swell)
{
    /// <summary>Voices a second at full excitement.</summary>
    public float People { get; init; } = 170;
    public float Pitch { get; init; } = 1;
    /// <summary>Pitch at the end of each cry, as a share of its beginning: a sigh falls.</summary>
    public float Bend { get; init; } = 0.94f;
    /// <summary>0 "oh", 1 "ah".</summary>
    public float Open { get; init; } = 0.7f;
    public float Claps { get; init; } = 40;
    public float Air { get; init; } = 0.5f;
    public bool Loop { get; init; }
    public float Peak { get; init; } = 0.7f;

    private const int Harmonics = 22;

    public Wave Play()
    {
        var wave = new Wave(Seconds, 2);
        var random = new Random(Name.Sum(c => c * 17));
        int cries = (int)(People * Seconds), claps = (int)(Claps * Seconds);
        for (int i = 0; i < cries; i++)
        {
            float at = random.NextSingle(), excited = Excitement(at);
            if (random.NextSingle() > 0.25f + 0.75f * excited) continue;
            Cry(wave, at, excited, random);
        }
        for (int i = 0; i < claps; i++)
        {
            float at = random.NextSingle(), excited = Excitement(at);
            if (random.NextSingle() < excited) Clap(wave, at, excited, random);
        }
        Breath(wave, random);
        Room.Add(wave, 1.1f, Loop, size: 1.7f);
        if (!Loop) wave.Soften(0.05f, 0.4f);
        return wave.Master(Peak, drive: 1.2f);
    }

    private float Excitement(float share)
    {
        float x = share * (Swell.Length - 1);
        int i = Math.Min((int)x, Swell.Length - 2);
        return Swell.Length == 1 ? Swell[0] : float.Lerp(Swell[i], Swell[i + 1], x - i);
    }

    private void Cry(Wave wave, float at, float excited, Random random)
    {
        float length = 0.25f + random.NextSingle() * (0.5f + 0.7f * excited), near = MathF.Pow(random.NextSingle(), 3);
        float pitch = (130 + 120 * random.NextSingle() + (random.Next(4) == 0 ? 130 : 0)) * (1 + 0.5f * excited) * Pitch;
        float open = Math.Clamp(Open + (random.NextSingle() - 0.5f) * 0.5f, 0, 1), turn = random.NextSingle();
        Span<float> loud = stackalloc float[Harmonics];
        int harmonics = Math.Min(Harmonics, (int)(3300 / pitch));
        for (int h = 0; h < harmonics; h++) loud[h] = Vowel(pitch * (h + 1), open) / MathF.Pow(h + 1, 0.55f);
        float gain = (0.15f + near) * (0.3f + excited), left = MathF.Cos(turn * MathF.PI / 2),
            right = MathF.Sin(turn * MathF.PI / 2);
        int start = (int)(at * wave.Length), count = (int)(length * Wave.Rate);
        float phase = random.NextSingle();
        float rough = 4 + random.NextSingle() * 4, step = 0, shape = 0;
        for (int i = 0; i < count; i++)
        {
            int to = start + i;
            if (to >= wave.Length)
            {
                if (!Loop) break;
                to -= wave.Length;
            }
            float share = i / (float)count, t = i / (float)Wave.Rate;
            if (i % 64 == 0)
            {
                step = pitch * MathF.Pow(Bend, share) * (1 + 0.012f * MathF.Sin(MathF.Tau * rough * t)) / Wave.Rate;
                shape = MathF.Sin(MathF.PI * MathF.Sqrt(share));
            }
            phase += step;
            // Sines of all harmonics by one recurrence.
            phase -= MathF.Floor(phase);
            (float sine, float cosine) = MathF.SinCos(phase * MathF.Tau);
            float twice = 2 * cosine, before = 0, x = 0;
            for (int h = 0; h < harmonics; h++)
            {
                x += sine * loud[h];
                (before, sine) = (sine, twice * sine - before);
            }
            wave.Channels[0][to] += x * shape * gain * left;
            wave.Channels[1][to] += x * shape * gain * right;
        }
    }

    /// <summary>How a throat colours a tone: two formants that move as the mouth opens, and a weaker third.</summary>
    private static float Vowel(float frequency, float open)
    {
        float f1 = float.Lerp(430, 780, open), f2 = float.Lerp(800, 1250, open);
        return Bump(frequency, f1, 130) + 0.55f * Bump(frequency, f2, 170) + 0.16f * Bump(frequency, 2600, 350) + 0.02f;
        static float Bump(float x, float middle, float width) => 1 / (1 + (x - middle) * (x - middle) / (width * width));
    }

    private void Clap(Wave wave, float at, float excited, Random random)
    {
        int start = (int)(at * wave.Length);
        float tone = 900 + random.NextSingle() * 900,
            gain = (0.2f + MathF.Pow(random.NextSingle(), 4) * 2) * excited * 1.4f, turn = random.NextSingle();
        Filter band = default;
        for (int i = 0; i < 1300; i++)
        {
            int to = start + i;
            if (to >= wave.Length)
            {
                if (!Loop) break;
                to -= wave.Length;
            }
            float x = band.Band(random.NextSingle() * 2 - 1, tone, 0.7f) * MathF.Exp(-i / 260f) * gain;
            wave.Channels[0][to] += x * (1 - turn);
            wave.Channels[1][to] += x * turn;
        }
    }

    /// <summary>The far people, who can no longer be told apart.</summary>
    private void Breath(Wave wave, Random random)
    {
        foreach (float[] c in wave.Channels)
        {
            Filter low = default, high = default;
            float pink = 0;
            // at the seam the end fades into the beginning
            int lead = Loop ? Wave.Rate / 2 : 0;
            var noise = new float[c.Length + lead];
            for (int i = 0; i < noise.Length; i++)
            {
                pink = pink * 0.86f + (random.NextSingle() * 2 - 1) * 0.5f;
                noise[i] = high.High(low.Low(pink, 1500), 240);
            }
            for (int i = 0; i < c.Length; i++)
            {
                float x = noise[i + lead];
                if (c.Length - i <= lead)
                {
                    float share = (c.Length - i) / (float)lead;
                    x = x * MathF.Sqrt(share) + noise[lead - (c.Length - i)] * MathF.Sqrt(1 - share);
                }
                c[i] += x * Air * (0.3f + Excitement(i / (float)c.Length)) * 6;
            }
        }
    }
}
