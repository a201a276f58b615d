/*
 * Adds echoes to a Wave in place, channel by channel. Add sends the dry sound through parallel
 * Combs, which repeat it, and then through a chain of Passes, which blur the repeats; AddStands
 * uses a few single echoes instead of the Combs. Slightly different delays in each channel make
 * the result sound wide.
 */
namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Reverb: many short echoes that fade.</summary>
public static class Room
{
    /// <summary>
    /// Seconds. The delays are unequal so that their repeats rarely coincide and ring as one pitch.
    /// </summary>
    private static readonly float[] Combs = [0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0497f, 0.0531f],
        Passes = [0.0050f, 0.0017f, 0.0077f];

    private const int Tail = 4 * Wave.Rate;

    /// <param name="wrap">Continues the tail at the beginning, so that a loop has no seam.</param>
    public static void Add(Wave wave, float amount, bool wrap, float size = 1)
    {
        for (int c = 0; c < wave.Channels.Length; c++)
        {
            float[] dry = wave.Channels[c], wet = new float[dry.Length];
            foreach (float delay in Combs) Comb(dry, wet, (int)((delay + c * 0.0007f) * size * Wave.Rate), wrap);
            foreach (float delay in Passes) wet = Pass(wet, (int)((delay + c * 0.0003f) * Wave.Rate), wrap);
            // Dividing by the number of Combs keeps the strength independent of how many there
            // are.
            for (int i = 0; i < dry.Length; i++) dry[i] += wet[i] * amount / Combs.Length;
        }
    }

    /// <summary>Echoes from the stands around a pitch: seconds and loudness.</summary>
    private static readonly (float Late, float Loud)[] FromStands = [(0.083f, 1), (0.131f, 0.75f), (0.187f, 0.6f), (0.262f, 0.4f)];

    /// <summary>Echo in the open air: late, dull, and from the opposite side.</summary>
    public static void AddStands(Wave wave, float amount)
    {
        for (int c = 0; c < wave.Channels.Length; c++)
        {
            float[] dry = wave.Channels[c], back = new float[dry.Length];
            // Echoes that would land after the end are dropped; the wave doesn't grow.
            foreach ((float late, float loud) in FromStands)
                for (int i = 0, delay = (int)((late + c * 0.013f) * Wave.Rate); i + delay < dry.Length; i++) back[i + delay] += dry[i] * loud;
            foreach (float delay in Passes) back = Pass(back, (int)((delay * 3 + c * 0.0011f) * Wave.Rate), wrap: false);
            Filter dull = default;
            // The echoes are complete before dry changes, so they don't feed on themselves.
            for (int i = 0; i < dry.Length; i++) dry[i] += dull.Low(back[i], 1900) * amount;
        }
    }

    private static void Comb(float[] dry, float[] wet, int delay, bool wrap)
    {
        var line = new float[delay];
        float dull = 0;
        int at = 0;
        // With wrap, round 0 only fills the delay line from the last four seconds. Round 1 keeps
        // that line and position, so the loop begins with its own tail.
        for (int round = wrap ? 0 : 1; round < 2; round++)
            // In the second round, only the tail of the first is still audible.
            for (int i = round == 0 ? Math.Max(0, dry.Length - Tail) : 0; i < dry.Length; i++)
            {
                float old = line[at];
                dull += (old - dull) * 0.55f;
                // Each pass returns 80% of the dulled echo; at 1 or more it would not fade.
                line[at] = dry[i] + dull * 0.80f;
                if (++at == delay) at = 0;
                if (round == 1) wet[i] += old;
            }
    }

    private static float[] Pass(float[] x, int delay, bool wrap)
    {
        var y = new float[x.Length];
        var line = new float[delay];
        int at = 0;
        for (int round = wrap ? 0 : 1; round < 2; round++)
            for (int i = round == 0 ? Math.Max(0, x.Length - Tail) : 0; i < x.Length; i++)
            {
                float old = line[at], now = x[i] + old * 0.6f;
                line[at] = now;
                if (++at == delay) at = 0;
                // Subtracting the same 0.6 that is fed back leaves the balance of frequencies as
                // it was and only spreads them in time.
                y[i] = old - now * 0.6f;
            }
        return y;
    }
}
