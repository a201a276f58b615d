namespace Corvane.Engine.Ui;

/// <summary>The look of letters. The size is in canvas units, everything else is relative to it.</summary>
public sealed record TextStyle(float Size, int Weight = 500)
{
    /// <summary>Horizontal scale of the letters. Narrower for headlines.</summary>
    public float Condense { get; init; } = 1;
    /// <summary>Degrees to the right.</summary>
    public float Lean { get; init; }
    public float Tracking { get; init; }
    /// <summary>Added to every space.</summary>
    public float WordGap { get; init; }
    public float LineHeight { get; init; } = 1.2f;
    public bool Capitals { get; init; }
    /// <summary>Gives all digits the same width, so that changing numbers don't move.</summary>
    public bool Tabular { get; init; }

    public TextStyle Sized(float size) => this with { Size = size };
}
