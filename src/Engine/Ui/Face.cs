using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>Colours along a line from 0 to 1, downwards or to the right. Two stops at the same position make a hard edge.</summary>
public sealed class Gradient(bool toRight, params (float At, Colour Colour)[] stops)
{
    public bool ToRight { get; } = toRight;
    public (float At, Colour Colour)[] Stops { get; } = stops;
    /// <summary>Completely hides what is behind it.</summary>
    public bool IsOpaque { get; } = Array.TrueForAll(stops, static s => s.Colour.A >= 1);

    public static Gradient Down(params (float, Colour)[] stops) => new(false, stops);
    public static Gradient Across(params (float, Colour)[] stops) => new(true, stops);
    public static implicit operator Gradient(Colour colour) => new(false, (0, colour));

    public Colour At(float t)
    {
        if (t <= Stops[0].At) return Stops[0].Colour;
        for (int i = 1; i < Stops.Length; i++)
        {
            (float at, Colour colour) = Stops[i];
            if (t > at) continue;
            (float before, Colour from) = Stops[i - 1];
            return at <= before ? colour : from.Mix(colour, (t - before) / (at - before));
        }
        return Stops[^1].Colour;
    }
}

/// <summary>The look of a plate: a rounded rectangle, optionally slanted, with a raised edge and a shadow.</summary>
public sealed record Face(Gradient Fill)
{
    public float Radius { get; init; }
    /// <summary>How far the top is shifted to the right, as a share of the height.</summary>
    public float Lean { get; init; }
    /// <summary>Thickness of a button: the same shape again, this much lower.</summary>
    public float EdgeDepth { get; init; }
    public Gradient? Edge { get; init; }
    /// <summary>Width of the line along the inside of the border.</summary>
    public float RimWidth { get; init; }
    public Gradient? Rim { get; init; }
    public float ShadowDrop { get; init; }
    public float ShadowBlur { get; init; }
    public Gradient? Shadow { get; init; }
}
