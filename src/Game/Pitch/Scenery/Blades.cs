using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Seamless picture of grass from above: single blades over tufts, and tufts over larger patches.</summary>
internal static class Blades
{
    private const int Size = 1024, Half = 128;

    /// <summary>Red holds the brightness of the blades.</summary>
    public static readonly PixelTexture Picture = new("lawn:blades", Size, Size) { IsGrain = true, Paint = Paint };

    private static byte[] Paint()
    {
        var pixels = new byte[Size * Size * 4];
        var random = new RandomSource(5);
        Add(Half, 0, 0, 4); // start at medium brightness
        Add(0, 12, 10, 5);
        Add(0, 20, 18, 27);
        Add(0, 44, 44, 91);
        Grow();
        for (int i = 3; i < pixels.Length; i += 4) pixels[i] = 255;
        return pixels;

        // Random soft hills, this many along each side.
        void Add(int level, int light, int hill, int hills)
        {
            var grid = new float[hills * hills];
            for (int i = 0; i < grid.Length; i++) grid[i] = random.Value - 0.5f;
            var row = new float[hills + 1];
            for (int y = 0; y < Size; y++)
            {
                float fy = y * hills / (float)Size;
                int above = (int)fy * hills, below = ((int)fy + 1) % hills * hills;
                for (int x = 0; x <= hills; x++) row[x] = Mathx.Lerp(grid[above + x % hills], grid[below + x % hills], fy - (int)fy);
                for (int x = 0; x < Size; x++)
                {
                    float fx = x * hills / (float)Size, value = Mathx.Lerp(row[(int)fx], row[(int)fx + 1], fx - (int)fx);
                    int i = (y * Size + x) * 4;
                    pixels[i] = (byte)(pixels[i] + level + value * light * 2);
                    pixels[i + 1] = (byte)(pixels[i + 1] + level + value * hill * 2);
                }
            }
        }

        // The blades lean roughly in one direction, as the mower left them: dark at the root, light at the tip.
        void Grow()
        {
            for (int blade = 0; blade < Size * Size / 11; blade++)
            {
                var at = new Vector2(random.Value, random.Value) * Size;
                var way = new Vector2((random.Value - 0.5f) * 0.9f, 1);
                int length = 12 + (int)(random.Value * 16), tone = (int)((random.Value - 0.5f) * 120);
                for (int i = 0; i < length; i++, at += way)
                {
                    int k = (((int)at.Y & (Size - 1)) * Size + ((int)at.X & (Size - 1))) * 4;
                    int ground = pixels[k + 1]; // without the blades that are already there
                    pixels[k] = (byte)Math.Clamp(ground + tone + (int)((i * 2 - length) * 2.2f), 0, 255);
                }
            }
        }
    }
}
