using System.Numerics;

namespace Corvane.Dravolin.ContentBuilder.Sounds;

/// <summary>Finds the frequencies in a moment of a sound.</summary>
public static class Spectrum
{
    /// <summary>
    /// Writes the power at each multiple of the sample rate divided by twice the length of <paramref name="power"/>. A full sine wave has 1.
    /// </summary>
    public static void At(float[] x, int start, float[] power)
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
