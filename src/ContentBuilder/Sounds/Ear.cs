using System.Runtime.InteropServices;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Listens by measurement: loudness, clipping, where the energy lies, and whether a loop has a seam.</summary>
public static class Ear
{
    private static readonly float[] Bands = [60, 150, 400, 1000, 2500, 6000];

    public static void Report(string folder)
    {
        Console.WriteLine("name               s   peak   rms  clipped  seam   energy % below 60, 150, 400, 1000, 2500, 6000 Hz, above   loudness over time");
        foreach (string path in Directory.GetFiles(folder, "*.wav").Order()) Console.WriteLine(Describe(path));
    }

    private static string Describe(string path)
    {
        byte[] file = File.ReadAllBytes(path);
        int channels = file[22];
        ReadOnlySpan<short> data = MemoryMarshal.Cast<byte, short>(file.AsSpan(44));
        var x = new float[data.Length / channels];
        int clipped = 0;
        float peak = 0;
        for (int i = 0; i < data.Length; i++)
        {
            x[i / channels] += data[i] / 32767f / channels;
            peak = MathF.Max(peak, MathF.Abs(data[i] / 32767f));
            if (Math.Abs((int)data[i]) >= 32767) clipped++;
        }
        var energy = new double[Bands.Length + 1];
        double before = 0;
        for (int b = 0; b <= Bands.Length; b++)
        {
            Filter one = default, two = default;
            double sum = 0;
            foreach (float s in x)
            {
                float y = b < Bands.Length ? two.Low(one.Low(s, Bands[b], 1.41f), Bands[b], 1.41f) : s;
                sum += y * y;
            }
            energy[b] = Math.Max(0, sum - before);
            before = Math.Max(before, sum);
        }
        // The step from the last sample to the first, against the usual step around it.
        float usual = 0;
        for (int i = 1; i < Math.Min(2000, x.Length); i++) usual = MathF.Max(usual, MathF.Abs(x[i] - x[i - 1]));
        float seam = MathF.Abs(x[0] - x[^1]) / MathF.Max(usual, 1e-5f);
        string course = string.Concat(Enumerable.Range(0, 16).Select(part =>
        {
            ReadOnlySpan<float> piece = x.AsSpan(x.Length * part / 16, x.Length / 16);
            float sum = 0;
            foreach (float s in piece) sum += s * s;
            return " .:-=+*#%@"[Math.Clamp((int)(MathF.Sqrt(sum / piece.Length) * 24), 0, 9)];
        }));
        return $"{Path.GetFileNameWithoutExtension(path),-16} {x.Length / (float)Wave.Rate,5:0.00} {peak,5:0.00} {Math.Sqrt(before / x.Length),6:0.000} {clipped,5} {seam,7:0.00}   "
            + string.Join(' ', energy.Select(e => $"{e / before * 100,3:0}")) + $"   [{course}]";
    }
}
