using System.Collections.Concurrent;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>The instruments of the music. Tones that ring beyond the end continue at the beginning, because music loops.</summary>
public static class Band
{
    /// <param name="Voice">Takes pitch, length and seconds per sample, and returns a function from sample number to sound.</param>
    /// <param name="Ring">Seconds that a tone rings on after its end.</param>
    /// <param name="Distance">How much of it gets reverb.</param>
    private sealed record Instrument(Func<float, float, float, Random, Func<int, float>> Voice, float Ring, float Distance)
    {
        /// <summary>Two players play it, slightly differently, one on each side.</summary>
        public bool IsDouble { get; init; }
    }

    private static readonly Dictionary<string, Instrument> Players = new()
    {
        ["pluck"] = new(Pluck, 0.9f, 0.5f) { IsDouble = true }, ["keys"] = new(Keys, 0.5f, 0.4f), ["pad"] = new(Pad, 0.7f, 0.8f) { IsDouble = true },
        ["bass"] = new(Bass, 0.12f, 0),
        ["lead"] = new(Lead, 0.25f, 0.6f), ["brass"] = new(Brass, 0.2f, 0.6f) { IsDouble = true }, ["bell"] = new(Bell, 1.6f, 0.9f),
        ["kick"] = new(Kick, 0.4f, 0), ["snare"] = new(Snare, 0.3f, 0.35f), ["hat"] = new(Hat, 0.08f, 0.05f),
        ["clap"] = new(Clap, 0.3f, 0.5f), ["tom"] = new(Tom, 0.5f, 0.5f),
    };

    public static bool Plays(string instrument) => Players.ContainsKey(instrument);
    public static float Distance(string instrument) => Players[instrument].Distance;

    /// <param name="loops">Tones that ring beyond the end continue at the beginning.</param>
    public static void Play(Wave into, string instrument, float key, float at, float lasts, float volume, float place, bool loops = true)
    {
        int start = (int)(at * Wave.Rate);
        float[] left = Take(0), right = Players[instrument].IsDouble ? Take(1) : left;
        float toLeft = volume * MathF.Cos((place + 1) * MathF.PI / 4), toRight = volume * MathF.Sin((place + 1) * MathF.PI / 4);
        for (int i = 0, to = start % into.Length; i < left.Length; i++, to++)
        {
            if (to == into.Length && !loops) break;
            if (to == into.Length) to = 0;
            into.Channels[0][to] += left[i] * toLeft;
            into.Channels[1][to] += right[i] * toRight;
        }

        // Drums sound different each time, all other tones are generated once.
        float[] Take(int player) => Drums.Contains(instrument) ? Sound(instrument, key, lasts, (int)(at * 1000))
            : Tones.GetOrAdd((instrument, key, lasts, player), static tone => Sound(tone.Item1, tone.Item2, tone.Item3, tone.Item4 * 1000));
    }

    private static readonly string[] Drums = ["kick", "snare", "hat", "clap", "tom"];
    private static readonly ConcurrentDictionary<(string, float, float, int), float[]> Tones = [];

    private static float[] Sound(string instrument, float key, float lasts, int dice)
    {
        Instrument player = Players[instrument];
        Func<int, float> voice = player.Voice(Pitch.OfKey(key), lasts, 1f / Wave.Rate, new Random(dice + (int)key));
        var sound = new float[(int)((lasts + player.Ring) * Wave.Rate)];
        for (int i = 0; i < sound.Length; i++) sound[i] = voice(i) * Math.Min(1, (sound.Length - i) / 400f);
        return sound;
    }

    private static float Saw(float phase) => 2 * (phase - MathF.Floor(phase)) - 1;
    private static float Sine(float phase) => MathF.Sin(MathF.Tau * phase);

    /// <summary>Rises, holds while the key is pressed, then fades.</summary>
    private static float Hold(float t, float lasts, float rise, float fade) =>
        Math.Min(1, t / rise) * (t < lasts ? 1 : MathF.Exp(-(t - lasts) / fade));

    private static Func<int, float> Pluck(float pitch, float lasts, float dt, Random random)
    {
        var line = new float[(int)(Wave.Rate / pitch)];
        for (int i = 0; i < line.Length; i++) line[i] = random.NextSingle() * 2 - 1;
        for (int round = 0; round < 2; round++) // smooths it, for a soft touch
            for (int i = 0; i < line.Length; i++) line[i] = (line[i] + line[(i + 1) % line.Length]) / 2;
        // The string's length is a whole number of samples, which isn't exactly in tune. So it is played slightly faster or slower.
        float haste = (line.Length + 0.5f) * pitch * dt, share = 0, before = 0, after = 0;
        int at = 0;
        return i =>
        {
            for (share += haste; share >= 1; share--)
            {
                (before, after) = (after, line[at]);
                int next = at + 1 == line.Length ? 0 : at + 1;
                line[at] = (line[at] + line[next]) * 0.4982f;
                at = next;
            }
            return float.Lerp(before, after, share) * 1.3f;
        };
    }

    private static Func<int, float> Keys(float pitch, float lasts, float dt, Random random) => i =>
    {
        float t = i * dt;
        return (Sine(pitch * t + 0.28f * MathF.Exp(-t * 7) * Sine(pitch * 2 * t))
            + 0.22f * Sine(pitch * 4 * t) * MathF.Exp(-t * 12)) * MathF.Exp(-t * 2.2f) * Hold(t, lasts, 0.003f, 0.12f);
    };

    private static Func<int, float> Pad(float pitch, float lasts, float dt, Random random)
    {
        Filter low = default;
        float own = random.NextSingle();
        return i =>
        {
            float t = i * dt, x = 0;
            for (int v = -2; v <= 2; v++) x += Saw(pitch * (1 + v * 0.0035f) * t + v * (0.37f + own));
            return low.Low(x * 0.2f, 900 + 350 * Sine(t * 0.4f)) * Hold(t, lasts, 0.18f, 0.2f);
        };
    }

    private static Func<int, float> Bass(float pitch, float lasts, float dt, Random random)
    {
        Filter low = default;
        pitch /= 4;
        while (pitch < 41) pitch *= 2;
        return i =>
        {
            float t = i * dt;
            return (low.Low(Saw(pitch * t), 260 + 900 * MathF.Exp(-t * 16)) * 0.8f + 0.7f * Sine(pitch * t))
                * MathF.Exp(-t * 1.4f) * Hold(t, lasts * 0.9f, 0.004f, 0.03f);
        };
    }

    private static Func<int, float> Lead(float pitch, float lasts, float dt, Random random)
    {
        Filter low = default;
        return i =>
        {
            float t = i * dt, bend = 0.0035f * Sine(t * 5.3f) * Math.Min(1, t * 4);
            float p = pitch * t + pitch * bend * 0.05f;
            return low.Low(0.55f * Saw(p) + 0.45f * (Sine(p * 0.5f) > 0 ? 1 : -1) * 0.4f + 0.5f * Sine(p), 2100)
                * Hold(t, lasts * 0.92f, 0.012f, 0.07f) * MathF.Exp(-t * 0.9f);
        };
    }

    private static Func<int, float> Brass(float pitch, float lasts, float dt, Random random)
    {
        Filter low = default;
        float own = random.NextSingle();
        return i =>
        {
            float t = i * dt, x = Saw(pitch * t) + Saw(pitch * 1.004f * t + 0.3f + own) + Saw(pitch * 0.997f * t + 0.7f - own);
            return low.Low(x * 0.33f, 500 + 2400 * Math.Min(1, t / 0.06f) * MathF.Exp(-t * 2.4f), 0.9f)
                * Hold(t, lasts * 0.88f, 0.025f, 0.06f);
        };
    }

    private static Func<int, float> Bell(float pitch, float lasts, float dt, Random random) => i =>
    {
        float t = i * dt;
        return (Sine(pitch * t) + 0.5f * Sine(pitch * 2.76f * t) * MathF.Exp(-t * 5)
            + 0.25f * Sine(pitch * 5.4f * t) * MathF.Exp(-t * 11)) * MathF.Exp(-t * 2.6f) * Math.Min(1, t * 900);
    };

    private static Func<int, float> Kick(float pitch, float lasts, float dt, Random random) => i =>
    {
        float t = i * dt;
        return Sine(46 * t + 5.2f * (1 - MathF.Exp(-t * 26)) * 0.42f) * MathF.Exp(-t * 9)
            + 0.25f * (random.NextSingle() - 0.5f) * MathF.Exp(-t * 240);
    };

    private static Func<int, float> Tom(float pitch, float lasts, float dt, Random random) => i =>
    {
        float t = i * dt;
        return Sine(92 * t + 1.1f * (1 - MathF.Exp(-t * 18))) * MathF.Exp(-t * 7.5f)
            + 0.12f * (random.NextSingle() - 0.5f) * MathF.Exp(-t * 60);
    };

    private static Func<int, float> Snare(float pitch, float lasts, float dt, Random random)
    {
        Filter high = default;
        return i =>
        {
            float t = i * dt;
            return 0.5f * Sine(188 * t) * MathF.Exp(-t * 24)
                + 0.55f * high.High(random.NextSingle() * 2 - 1, 1300) * MathF.Exp(-t * 15);
        };
    }

    private static Func<int, float> Hat(float pitch, float lasts, float dt, Random random)
    {
        Filter high = default;
        return i => high.High(random.NextSingle() * 2 - 1, 7500) * MathF.Exp(-i * dt * 55) * 0.6f;
    }

    private static Func<int, float> Clap(float pitch, float lasts, float dt, Random random)
    {
        Filter band = default;
        return i =>
        {
            float t = i * dt, hands = t < 0.030f ? MathF.Exp(-t % 0.010f * 320) : MathF.Exp(-(t - 0.030f) * 17);
            return band.Band(random.NextSingle() * 2 - 1, 1350, 0.9f) * hands * 1.5f;
        };
    }
}
