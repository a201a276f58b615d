using System.Runtime.InteropServices;
using Corvane.Engine.Audio;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>A sound in memory, with one or two channels.</summary>
public sealed class Wave(float seconds, int channels = 1)
{
    public const int Rate = 44100;

    public int Length { get; } = (int)(seconds * Rate);
    public float[][] Channels { get; } = [.. Enumerable.Range(0, channels).Select(_ => new float[(int)(seconds * Rate)])];
    public float[] Samples => Channels[0];

    public void Add(Wave other, float gain)
    {
        if (gain == 0) return;
        for (int c = 0; c < Channels.Length; c++)
        {
            float[] into = Channels[c], from = other.Channels[c];
            for (int i = 0; i < into.Length; i++) into[i] += from[i] * gain;
        }
    }

    /// <summary>
    /// Removes frequencies that no loudspeaker plays, and sets the loudest sample to <paramref name="peak"/>. Loud moments are rounded off instead of
    /// clipped.
    /// </summary>
    public Wave Master(float peak, float drive = 1)
    {
        foreach (float[] c in Channels)
        {
            float mean = c.Average();
            for (int i = 0; i < c.Length; i++) c[i] -= mean;
        }
        float loudest = Channels.Max(c => c.Max(MathF.Abs));
        if (loudest == 0) return this;
        float ceiling = MathF.Tanh(drive);
        foreach (float[] c in Channels)
            for (int i = 0; i < c.Length; i++) c[i] = MathF.Tanh(c[i] / loudest * drive) / ceiling * peak;
        return this;
    }

    /// <summary>Fades in and out quickly, to avoid clicks.</summary>
    public Wave Soften(float from = 0.001f, float to = 0.01f)
    {
        int a = (int)(from * Rate), b = Math.Min(Length, (int)(to * Rate));
        foreach (float[] c in Channels)
        {
            for (int i = 0; i < a; i++) c[i] *= i / (float)a;
            for (int i = 0; i < b; i++) c[^(i + 1)] *= i / (float)b;
        }
        return this;
    }

    /// <summary>NAME, or NAME1, NAME2 and so on if there are several slightly different takes.</summary>
    public static IEnumerable<(string Name, Func<Wave> Play)> Takes(string name, int takes, Func<int, Wave> play) =>
        takes == 1 ? [(name, () => play(0))] : Enumerable.Range(1, takes).Select(take => (name + take, (Func<Wave>)(() => play(take))));

    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        int channels = Channels.Length;
        var data = new short[Length * channels];
        for (int i = 0; i < Length; i++)
            for (int c = 0; c < channels; c++)
                data[i * channels + c] = (short)MathF.Round(Math.Clamp(Channels[c][i], -1, 1) * 32767);
        using FileStream file = File.Create(path);
        file.Write(WaveHeader.Make(channels, Rate, data.Length * sizeof(short)));
        file.Write(MemoryMarshal.AsBytes(data.AsSpan()));
    }
}
