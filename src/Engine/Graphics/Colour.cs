using System.Numerics;

namespace Corvane.Engine.Graphics;

/// <summary>Red, green, blue, alpha from 0 to 1.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    /// <summary>"#FFD60A" or "#FFD60A80".</summary>
    public static Colour Hex(string hex)
    {
        uint v = Convert.ToUInt32(hex.TrimStart('#'), 16);
        if (hex.TrimStart('#').Length == 6) v = v << 8 | 0xFF;
        return new Colour((v >> 24) / 255f, (v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f);
    }

    /// <summary>Brightness as the eye sees it, from 0 to 1.</summary>
    public float Lightness => 0.299f * R + 0.587f * G + 0.114f * B;
    /// <summary>Saturation, from 0 for grey to 1.</summary>
    public float Fullness => MathF.Max(R, MathF.Max(G, B)) - MathF.Min(R, MathF.Min(G, B));
    public Colour Fade(float alpha) => this with { A = A * alpha };
    public Colour Mix(Colour other, float share) =>
        new(R + (other.R - R) * share, G + (other.G - G) * share, B + (other.B - B) * share, A + (other.A - A) * share);
    public Vector4 Vector => new(R, G, B, A);

    /// <summary>Four bytes in the order red, green, blue, alpha.</summary>
    public uint Packed => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;
    private static uint Byte(float v) => (uint)(Math.Clamp(v, 0, 1) * 255 + 0.5f);
}
