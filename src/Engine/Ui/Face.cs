using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>Colours along a line from 0 to 1, downwards or to the right. Two stops at one place make a hard border.</summary>
public sealed class Gradient(bool toRight, params (float At, Colour Colour)[] stops)
{
    public bool ToRight { get; } = toRight;
    public (float At, Colour Colour)[] Stops { get; } = stops;
    /// <summary>Nothing behind it is seen.</summary>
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

/// <summary>The look of a plate: a rounded rectangle that may lean to the right, stand on an edge and throw a shadow.</summary>
public sealed record Face(Gradient Fill)
{
    public float Radius { get; init; }
    /// <summary>How far the top is pushed to the right, as a share of the height.</summary>
    public float Lean { get; init; }
    /// <summary>The thickness of buttons: the same shape, this much lower.</summary>
    public float EdgeDepth { get; init; }
    public Gradient? Edge { get; init; }
    /// <summary>A line along the inside of the rim.</summary>
    public float RimWidth { get; init; }
    public Gradient? Rim { get; init; }
    public float ShadowDrop { get; init; }
    public float ShadowBlur { get; init; }
    public Gradient? Shadow { get; init; }
}
