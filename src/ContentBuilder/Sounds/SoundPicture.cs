using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>A sound to look at: its loudness over time, and below it which pitches it holds, 50 Hz to 16 kHz, octaves equally high.</summary>
public static class SoundPicture
{
    private const int Window = 2048, Wide = 1200, High = 480, Wave = 90, Left = 46, Title = 18;
    private const float Lowest = 50, Highest = 16000, Floor = -96;

    public static void Draw(float[] x, string title, string path, float from = 0)
    {
        using var picture = new SKBitmap(Wide + Left, High + Wave + Title, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(picture);
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(400).Data));
        using var font = new SKFont(face, 12);
        using var ink = new SKPaint { Color = SKColors.White };
        canvas.Clear(new SKColor(14, 14, 22));
        Span<uint> pixels = MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
        canvas.DrawText(title, Left, 13, SKTextAlign.Left, font, ink);
        float seconds = x.Length / (float)Sounds.Wave.Rate;
        var power = new float[Window / 2];
        for (int column = 0; column < Wide; column++)
        {
            int middle = (int)((long)x.Length * column / Wide);
            Spectrum(x, middle - Window / 2, power);
            for (int row = 0; row < High; row++)
            {
                float frequency = Lowest * MathF.Pow(Highest / Lowest, 1 - row / (float)High);
                float bin = frequency * Window / Sounds.Wave.Rate;
                int i = Math.Min((int)bin, power.Length - 2);
                float level = power[i] + (power[i + 1] - power[i]) * (bin - i);
                pixels[(Title + Wave + row) * picture.Width + Left + column] = (uint)Glow((10 * MathF.Log10(level + 1e-12f) - Floor) / -Floor);
            }
            float most = 0, sum = 0;
            int end = Math.Min(x.Length, (int)((long)x.Length * (column + 1) / Wide) + 1);
            for (int i = middle; i < end; i++) (most, sum) = (MathF.Max(most, MathF.Abs(x[i])), sum + x[i] * x[i]);
            float loudness = MathF.Sqrt(sum / Math.Max(1, end - middle));
            for (int y = 0; y < Wave; y++)
            {
                float height = MathF.Abs(y - Wave / 2) * 2f / Wave;
                if (height > most) continue;
                SKColor colour = height <= loudness ? new SKColor(255, 190, 70) : new SKColor(70, 90, 140);
                pixels[(Title + y) * picture.Width + Left + column] = (uint)colour;
            }
        }
        foreach (int frequency in (ReadOnlySpan<int>)[100, 200, 500, 1000, 2000, 4000, 8000])
        {
            float down = 1 - MathF.Log(frequency / Lowest) / MathF.Log(Highest / Lowest);
            canvas.DrawText(frequency.ToString(), 4, Title + Wave + High * down + 4, SKTextAlign.Left, font, ink);
        }
        for (int i = 0; i < 12; i++)
        {
            string time = FormattableString.Invariant($"{from + seconds * i / 12:0.##}");
            canvas.DrawText(time, Left + Wide * i / 12, Title + Wave + High - 4, SKTextAlign.Left, font, ink);
        }
        canvas.Flush();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(path, png.ToArray());
    }

    private static SKColor Glow(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return new SKColor((byte)(255 * Math.Clamp(share * 2 - 0.5f, 0, 1)), (byte)(255 * Math.Clamp(share * 2.4f - 1.4f, 0, 1)),
            (byte)(255 * (share < 0.4f ? share * 1.5f : Math.Clamp(1 - share, 0.05f, 0.6f) + Math.Clamp(share * 6 - 5, 0, 1) * 0.4f)));
    }

    /// <summary>Power at each multiple of Rate / Window around a moment; a full sine is 1.</summary>
    public static void Spectrum(float[] x, int start, float[] power)
    {
        int n = power.Length * 2;
        var z = new Complex[n];
        for (int i = 0; i < n; i++)
            if (start + i >= 0 && start + i < x.Length) z[i] = x[start + i] * (0.5 - 0.5 * Math.Cos(Math.Tau * i / n));
        Transform(z);
        for (int i = 0; i < power.Length; i++) power[i] = (float)(z[i].Magnitude * z[i].Magnitude * 16 / ((double)n * n));
    }

    private static readonly Complex[] Turns = [.. Enumerable.Range(0, 4096).Select(i => Complex.FromPolarCoordinates(1, -Math.Tau * i / 4096))];

    private static void Transform(Complex[] z)
    {
        int n = z.Length;
        for (int i = 1, j = 0; i < n; i++)
        {
            int bit = n >> 1;
            for (; (j & bit) != 0; bit >>= 1) j ^= bit;
            j ^= bit;
            if (i < j) (z[i], z[j]) = (z[j], z[i]);
        }
        for (int length = 2; length <= n; length <<= 1)
        {
            for (int i = 0; i < n; i += length)
            {
                for (int k = 0; k < length / 2; k++)
                {
                    Complex a = z[i + k], b = z[i + k + length / 2] * Turns[k * (4096 / length)];
                    (z[i + k], z[i + k + length / 2]) = (a + b, a - b);
                }
            }
        }
    }
}
