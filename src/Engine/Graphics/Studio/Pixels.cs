using System.Numerics;

namespace Corvane.Engine.Graphics.Studio;

/// <summary>A picture in memory: red, green, blue and alpha, with rows from the top.</summary>
public sealed class Pixels(int width, int height, byte[] rgba)
{
    public Pixels(int width, int height) : this(width, height, new byte[width * height * 4]) { }

    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Rgba { get; } = rgba;

    /// <summary>Interpolates between the four closest pixels. Coordinates go from 0 to 1, from the upper left.</summary>
    public Vector4 At(float u, float v)
    {
        float x = Math.Clamp(u * Width - 0.5f, 0, Width - 1.001f), y = Math.Clamp(v * Height - 0.5f, 0, Height - 1.001f);
        int i = (int)x, j = (int)y;
        return Vector4.Lerp(Vector4.Lerp(At(i, j), At(i + 1, j), x - i),
            Vector4.Lerp(At(i, j + 1), At(i + 1, j + 1), x - i), y - j);
    }

    private Vector4 At(int x, int y)
    {
        int i = (Math.Min(y, Height - 1) * Width + Math.Min(x, Width - 1)) * 4;
        return new Vector4(Rgba[i], Rgba[i + 1], Rgba[i + 2], Rgba[i + 3]) / 255;
    }
}
