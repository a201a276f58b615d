using System.Numerics;
using System.Runtime.CompilerServices;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>A thin cover of snow: crumbs and crusts, grass that looks out between them, and the prints of boots.</summary>
internal sealed class Snowfall
{
    private readonly RandomSource random = new(9);

    /// <param name="pixels">Red holds blades, and then what is seen of them and of the snow.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // a match waits for it
    public void Cover(byte[] pixels, int size)
    {
        const int Prints = 54;
        float[] deep = new float[size * size];
        Drift(deep, size, 13, 0.3f);
        Drift(deep, size, 37, 0.55f);
        Drift(deep, size, 97, 0.4f);
        Drift(deep, size, 241, 0.22f);
        for (int print = 0; print < Prints; print++) Tread(deep, size);
        const int Aside = 3;
        for (int y = 0; y < size; y++)
            for (int x = 0; x < size; x++)
            {
                int i = y * size + x;
                float here = deep[i], next = deep[((y + Aside) & (size - 1)) * size + ((x + Aside) & (size - 1))];
                float covers = Mathx.Clamp01((here + 0.27f) * 8);
                float snow = 212 + (here - next) * 170, grass = pixels[i * 4] * 0.42f - 40 * Mathx.Clamp01((next + 0.24f) * 5);
                pixels[i * 4] = (byte)Math.Clamp(Mathx.Lerp(grass, snow, covers), 0, 255);
            }
    }

    /// <summary>Soft hills of chance, so many to each side.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Drift(float[] deep, int size, int hills, float high)
    {
        var grid = new float[hills * hills];
        for (int i = 0; i < grid.Length; i++) grid[i] = (random.Value - 0.5f) * 2 * high;
        for (int y = 0; y < size; y++)
        {
            float fy = y * hills / (float)size, down = fy - (int)fy;
            int above = (int)fy * hills, below = ((int)fy + 1) % hills * hills;
            for (int x = 0; x < size; x++)
            {
                float fx = x * hills / (float)size;
                int left = (int)fx, right = (left + 1) % hills;
                deep[y * size + x] += Mathx.Lerp(Mathx.Lerp(grid[above + left], grid[above + right], fx - left),
                    Mathx.Lerp(grid[below + left], grid[below + right], fx - left), down);
            }
        }
    }

    /// <summary>A boot has pressed the snow down, and up at its rim.</summary>
    private void Tread(float[] deep, int size)
    {
        const int Long = 17, Wide = 7, Reach = 26;
        (float sin, float cos) = MathF.SinCos(random.Range(-0.9f, 0.9f)); // most run from goal to goal
        Vector2 along = new(cos, sin), at = new Vector2(random.Value, random.Value) * size;
        for (int y = -Reach; y <= Reach; y++)
            for (int x = -Reach; x <= Reach; x++)
            {
                var place = new Vector2(x, y);
                float away = new Vector2(Vector2.Dot(place, along) / Long, (along.X * y - along.Y * x) / Wide).Length();
                if (away > 1.5f) continue;
                ref float here = ref deep[(((int)at.Y + y) & (size - 1)) * size + (((int)at.X + x) & (size - 1))];
                here = away < 1 ? here - 0.9f * Mathx.Clamp01((1 - away) * 4) : here + 0.25f * (1.5f - away);
            }
    }
}
