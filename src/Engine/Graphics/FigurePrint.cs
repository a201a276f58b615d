using System.Numerics;

namespace Corvane.Engine.Graphics;

/// <summary>Name and number printed on a figure's clothes. Painted on first use. The team shares the rest of the texture.</summary>
public sealed record FigurePrint(string Name, string Number, Colour Ink) : Texture($"print:{Name}:{Number}")
{
    /// <summary>Colour of the number on the chest, if it differs from the one on the back.</summary>
    public Colour InkOnChest { get; init; } = Ink;

    /// <summary>Colour of the number on the shorts, if it differs from the shirt's.</summary>
    public Colour InkOnShorts { get; init; } = Ink;

    public const int Width = 512, Height = 512;

    /// <summary>Where something is printed on the cloth's texture (0 to 1 from the upper left), and which part of the print it shows.</summary>
    public readonly record struct Patch(Vector2 Cloth, Vector2 ClothSize, Vector2 Print, Vector2 PrintSize);

    public static readonly Patch Back = Place(488, 84, 240, 180, 0, 0, 1, 0.74f);
    /// <summary>Share of its height used by the name.</summary>
    public const float NameHigh = 38f / 1024;
    public static readonly Patch Front = Place(148, 156, 112, 80, 0, 0.75f, 0.5f, 0.25f);
    public static readonly Patch Shorts = Place(66, 620, 72, 50, 0.5f, 0.75f, 0.5f, 0.25f);

    private static Patch Place(float x, float y, float width, float height, float u, float v, float w, float h) =>
        new(new Vector2(x, y) / 1024, new Vector2(width, height) / 1024, new Vector2(u, v), new Vector2(w, h));
}
