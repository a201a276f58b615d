/*
 * Prints one line of measurements for each sound and draws a picture of it. Report takes a folder
 * or a single sound and passes each path to Describe, which reads the samples, mixes them to one
 * channel and runs the measuring methods on that mix. Peak and clipping come from Read instead,
 * because mixing would hide them. Files must have a 44-byte header and 16-bit samples; their own
 * sample rate is not read, as times and frequencies assume Wave.Rate.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Measures sounds: loudness, clipping, attack, decay, frequencies, and whether a loop has an audible seam.</summary>
public static class Ear
{
    /// <summary>
    /// Must ascend, since a frequency goes to the first limit above it.
    /// </summary>
    private static readonly float[] Bands = [60, 150, 400, 1000, 2500, 6000];

    /// <param name="what">A folder of sounds, a single sound, or a part of one: "match.wav@12.5-20".</param>
    public static void Report(string what, string pictures)
    {
        Console.WriteLine("name                s  peak   rms  clipped  seam  attack  -20 dB  centre   "
            + $"energy % below {string.Join(", ", Bands)} Hz, above   loudness over time");
        if (Directory.Exists(what))
        {
            string[] files = [.. Directory.GetFiles(what, "*.wav").Order()];
            var lines = new string[files.Length];
            // Each task writes only its own slot, so the lines print in the order of the names
            // whichever finishes first.
            Parallel.For(0, files.Length, i => lines[i] = Describe(files[i], pictures));
            foreach (string line in lines) Console.WriteLine(line);
        }
        else Console.WriteLine(Describe(what, pictures));
    }

    private static string Describe(string path, string pictures)
    {
        float[] x = Read(path, out string name, out float from, out int clipped, out float peak);
        double[] energy = EnergyByPitch(x, out double centre);
        double total = energy.Sum();
        // Compares the step from the last sample to the first with the usual steps around it.
        float usual = 0;
        // Takes the largest step, not the average. A jump of 0.2 at the seam with a largest step
        // of 0.05 gives 4; values up to 1 are no rougher than the beginning itself.
        for (int i = 1; i < Math.Min(2000, x.Length); i++) usual = MathF.Max(usual, MathF.Abs(x[i] - x[i - 1]));
        float seam = MathF.Abs(x[0] - x[^1]) / MathF.Max(usual, 1e-5f);
        (float attack, float decay) = Course(x);
        double rms = Math.Sqrt(x.Sum(s => (double)s * s) / x.Length);
        string measures = FormattableString.Invariant($"{name,-16} {x.Length / (float)Wave.Rate,5:0.00} {peak,5:0.00} {rms,6:0.000} ")
            + FormattableString.Invariant($"{clipped,5} {seam,7:0.00} {attack * 1000,5:0} ms {decay * 1000,5:0} ms {centre,5:0} Hz   ")
            + string.Join(' ', energy.Select(e => $"{e / total * 100,3:0}")) + $"   [{Outline(x)}]";
        // The start is part of the file name, so that parts with different starts don't overwrite
        // each other's pictures.
        SoundPicture.Draw(x, measures, Path.Combine(pictures, from > 0 ? FormattableString.Invariant($"{name}-{from}.png") : name + ".png"), from);
        return measures;
    }

    /// <summary>Reads a sound, or a part of it, and mixes its channels.</summary>
    private static float[] Read(string path, out string name, out float from, out int clipped, out float peak)
    {
        (from, float to, clipped, peak) = (0, 1e6f, 0, 0);
        if (path.LastIndexOf('@') is > 0 and var at)
        {
            string[] part = path[(at + 1)..].Split('-');
            (from, to) = (float.Parse(part[0], CultureInfo.InvariantCulture), float.Parse(part[1], CultureInfo.InvariantCulture));
            path = path[..at];
        }
        name = Path.GetFileNameWithoutExtension(path);
        byte[] file = File.ReadAllBytes(path);
        int channels = file[22];
        ReadOnlySpan<short> data = MemoryMarshal.Cast<byte, short>(file.AsSpan(44));
        // Whole frames are counted before multiplying by the channels, so a part starts on the
        // first channel. The default end of 1e6 seconds needs long, then shrinks to the length of
        // the data.
        int first = Math.Min(data.Length, (int)(from * Wave.Rate) * channels), last = (int)Math.Min(data.Length, (long)(to * Wave.Rate) * channels);
        data = data[first..last];
        var x = new float[data.Length / channels];
        for (int i = 0; i < x.Length * channels; i++)
        {
            // Averages the channels: 32767 on the left and 0 on the right give 0.5 here, but a
            // peak of 1 and one clipped sample.
            x[i / channels] += data[i] / 32767f / channels;
            peak = MathF.Max(peak, MathF.Abs(data[i] / 32767f));
            // Without the cast to int, Math.Abs would throw for -32768, which no short can hold as
            // a positive number.
            if (Math.Abs((int)data[i]) >= 32767) clipped++;
        }
        return x;
    }

    /// <summary>Its loudness over time, as letters.</summary>
    private static string Outline(float[] x) => string.Concat(Enumerable.Range(0, 16).Select(part =>
    {
        ReadOnlySpan<float> piece = x.AsSpan(x.Length * part / 16, x.Length / 16);
        float sum = 0;
        foreach (float s in piece) sum += s * s;
        // Root mean square times 24 picks the letter: 0.1 gives 2, a colon, and everything from
        // 0.375 up gives @.
        return " .:-=+*#%@"[Math.Clamp((int)(MathF.Sqrt(sum / piece.Length) * 24), 0, 9)];
    }));

    private static double[] EnergyByPitch(float[] x, out double centre)
    {
        var energy = new double[Bands.Length + 1];
        var power = new float[2048];
        // The tiny start value keeps the centre of a silent sound at 0 instead of dividing zero by
        // zero.
        double sum = 1e-12, weighted = 0;
        // Limits the work to about 400 spectra for long sounds: 1,000,000 samples are visited
        // every 2,500.
        int step = Math.Max(512, x.Length / 400);
        for (int start = -2048; start < x.Length; start += step)
        {
            Spectrum.At(x, start, power);
            // Skips bin 0, the constant offset, which has no pitch.
            for (int i = 1; i < power.Length; i++)
            {
                float frequency = i * Wave.Rate / 4096f;
                // FindIndex gives -1 from 6000 Hz up, which goes to the extra last slot.
                int band = Array.FindIndex(Bands, b => frequency < b);
                energy[band < 0 ? Bands.Length : band] += power[i];
                sum += power[i];
                weighted += power[i] * frequency;
            }
        }
        centre = weighted / sum;
        return energy;
    }

    /// <summary>Seconds until it is loudest, and from there until a tenth of the loudness is left.</summary>
    private static (float Attack, float Decay) Course(float[] x)
    {
        const int piece = 88; // 2 ms
        var loud = new float[Math.Max(1, x.Length / piece)];
        // Samples after the last full piece are ignored, except in a sound shorter than one piece.
        for (int i = 0; i < loud.Length * piece && i < x.Length; i++) loud[i / piece] = MathF.Max(loud[i / piece], MathF.Abs(x[i]));
        int top = Array.IndexOf(loud, loud.Max()), end = loud.Length - 1;
        while (end > top && loud[end] < loud[top] * 0.1f) end--;
        // The end was searched backwards, so a quiet gap in the middle doesn't end the decay. With
        // top 5 and end 54, the attack is 5 pieces, about 10 ms, and the decay 50 pieces, about
        // 100 ms.
        return (top * piece / (float)Wave.Rate, (end + 1 - top) * piece / (float)Wave.Rate);
    }
}
