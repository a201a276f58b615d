/*
 * Renders a sound as a PNG for checking by eye. Draw goes through the picture column by column,
 * writing the waveform and the spectrum straight into the bitmap's memory, and puts the labels on
 * top at the end. Both parts find their pixels with PixelAt, which leaves room for the labels on
 * the left.
 */
using System.Runtime.InteropServices;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Draws a sound: its loudness over time, and below it the frequencies from 50 Hz to 16 kHz, with equal height for each octave.</summary>
public static class SoundPicture
{
    /// <summary>
    /// Sizes in pixels, except Window, which counts samples. The constant Wave hides the class of
    /// that name here, hence Sounds.Wave below.
    /// </summary>
    private const int Window = 2048, Wide = 1200, High = 480, Wave = 90, Left = 46, Title = 18;
    private const float Lowest = 50, Highest = 16000, Floor = -96;

    public static void Draw(float[] x, string title, string path, float from = 0)
    {
        using var picture = new SKBitmap(Wide + Left, High + Wave + Title, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(picture);
        canvas.Clear(new SKColor(14, 14, 22));
        Span<uint> pixels = MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
        var power = new float[Window / 2];
        for (int column = 0; column < Wide; column++)
        {
            // Needs long: samples times columns exceeds an int from about 1.8 million samples.
            int first = (int)((long)x.Length * column / Wide), next = (int)((long)x.Length * (column + 1) / Wide);
            // Starts half a window early, so that the spectrum is centred on the column; the first
            // ones begin before the sound.
            Spectrum.At(x, first - Window / 2, power);
            // Takes one sample more than the column's share, so a sound with fewer samples than
            // columns still has one for each.
            DrawLoudness(x.AsSpan(first, Math.Min(x.Length, next + 1) - first), pixels, column);
            DrawPitches(power, pixels, column);
        }
        Write(canvas, title, from, x.Length / (float)Sounds.Wave.Rate);
        canvas.Flush();
        // GetFullPath gives a bare file name a folder too.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using SKData png = picture.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(path, png.ToArray());
    }

    private static int PixelAt(int column, int row) => row * (Wide + Left) + Left + column;

    /// <summary>The waveform's range, and inside it the loudness.</summary>
    private static void DrawLoudness(ReadOnlySpan<float> piece, Span<uint> pixels, int column)
    {
        float most = 0, sum = 0;
        foreach (float v in piece) (most, sum) = (MathF.Max(most, MathF.Abs(v)), sum + v * v);
        float loudness = MathF.Sqrt(sum / Math.Max(1, piece.Length));
        for (int y = 0; y < Wave; y++)
        {
            // 0 in the middle row and 1 at the top, so the shape is mirrored around the middle.
            float height = MathF.Abs(y - Wave / 2) * 2f / Wave;
            if (height > most) continue;
            pixels[PixelAt(column, Title + y)] = (uint)(height <= loudness ? new SKColor(255, 190, 70) : new SKColor(70, 90, 140));
        }
    }

    private static void DrawPitches(float[] power, Span<uint> pixels, int column)
    {
        for (int row = 0; row < High; row++)
        {
            // Row 0 is 16 kHz. The range spans about 8.3 octaves, so each takes about 58 rows.
            float frequency = Lowest * MathF.Pow(Highest / Lowest, 1 - row / (float)High);
            float bin = frequency * Window / Sounds.Wave.Rate;
            // Stops one before the last bin, because the next line also reads the neighbour.
            int i = Math.Min((int)bin, power.Length - 2);
            float level = power[i] + (power[i + 1] - power[i]) * (bin - i);
            // Maps -96 dB to 0, -48 to 0.5 and 0 dB to 1. The tiny addend avoids the logarithm of
            // zero.
            pixels[PixelAt(column, Title + Wave + row)] = (uint)Glow((10 * MathF.Log10(level + 1e-12f) - Floor) / -Floor);
        }
    }

    /// <summary>Writes the title, the frequencies on the left and the seconds below.</summary>
    private static void Write(SKCanvas canvas, string title, float from, float seconds)
    {
        using SKTypeface face = SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(400).Data));
        using var font = new SKFont(face, 12);
        using var ink = new SKPaint { Color = SKColors.White };
        canvas.DrawText(title, Left, 13, SKTextAlign.Left, font, ink);
        foreach (int frequency in (ReadOnlySpan<int>)[100, 200, 500, 1000, 2000, 4000, 8000])
        {
            // Inverts the formula in DrawPitches, so both must change together: 100 Hz gives 0.88,
            // about 422 rows down.
            float down = 1 - MathF.Log(frequency / Lowest) / MathF.Log(Highest / Lowest);
            canvas.DrawText(frequency.ToString(), 4, Title + Wave + High * down + 4, SKTextAlign.Left, font, ink);
        }
        for (int i = 0; i < 12; i++)
        {
            // Adding from shows times within the whole sound, even for a part.
            string time = FormattableString.Invariant($"{from + seconds * i / 12:0.##}");
            canvas.DrawText(time, Left + Wide * i / 12, Title + Wave + High - 4, SKTextAlign.Left, font, ink);
        }
    }

    private static SKColor Glow(float share)
    {
        share = Math.Clamp(share, 0, 1);
        // Runs from black through blue and red to pale yellow. Red starts at a share of 0.25 and
        // green at about 0.58, while blue peaks at 0.4 and returns a little near the top.
        return new SKColor((byte)(255 * Math.Clamp(share * 2 - 0.5f, 0, 1)), (byte)(255 * Math.Clamp(share * 2.4f - 1.4f, 0, 1)),
            (byte)(255 * (share < 0.4f ? share * 1.5f : Math.Clamp(1 - share, 0.05f, 0.6f) + Math.Clamp(share * 6 - 5, 0, 1) * 0.4f)));
    }
}
