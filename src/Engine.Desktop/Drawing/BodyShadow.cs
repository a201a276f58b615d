using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A soft dark blot: cheap, and all that a body needs to stand on the ground.</summary>
internal static class BodyShadow
{
    private const int Size = 64;

    public static readonly Material Look = new("unlit") { Blend = Blend.Alpha, Texture = new PixelTexture("body shadow", Size, Size) { Paint = Paint } };

    private static byte[] Paint()
    {
        var pixels = new byte[Size * Size * 4];
        for (int i = 0; i < Size * Size; i++)
        {
            float x = i % Size / (Size / 2f - 0.5f) - 1, y = i / Size / (Size / 2f - 0.5f) - 1;
            float t = Math.Clamp(1 - MathF.Sqrt(x * x + y * y), 0, 1);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2]) = (0, 18, 10);
            pixels[i * 4 + 3] = (byte)(t * t * (3 - 2 * t) * 165);
        }
        return pixels;
    }
}
