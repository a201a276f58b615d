using System.Numerics;

namespace Corvane.Engine.Maths;

/// <summary>Random numbers from a seed, the same on every machine (xoshiro256**).</summary>
public sealed class RandomSource
{
    private ulong a, b, c, d;

    public RandomSource(ulong seed) => Seed(seed);

    private void Seed(ulong seed)
    {
        a = Mix(ref seed);
        b = Mix(ref seed);
        c = Mix(ref seed);
        d = Mix(ref seed);
    }

    private static ulong Mix(ref ulong state)
    {
        ulong z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }

    /// <summary>A separate source. Using it doesn't change the numbers of this one.</summary>
    public RandomSource Apart() => new(a ^ BitOperations.RotateLeft(c, 21));

    public ulong Bits()
    {
        ulong result = BitOperations.RotateLeft(b * 5, 7) * 9, t = b << 17;
        c ^= a;
        d ^= b;
        b ^= c;
        a ^= d;
        c ^= t;
        d = BitOperations.RotateLeft(d, 45);
        return result;
    }

    /// <summary>From 0 to 1, excluding 1.</summary>
    public float Value => (Bits() >> 40) * (1f / (1 << 24));

    /// <summary>A whole number from <paramref name="from"/> to <paramref name="to"/>, excluding the latter.</summary>
    public int Range(int from, int to) => to <= from ? from : from + (int)(Bits() % (ulong)((long)to - from));

    /// <summary>Includes both ends.</summary>
    public float Range(float from, float to) => from + (to - from) * ((Bits() >> 40) * (1f / ((1 << 24) - 1)));

    public T Pick<T>(IReadOnlyList<T> from) => from[Range(0, from.Count)];
}
