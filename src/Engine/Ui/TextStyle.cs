namespace Corvane.Engine.Ui;

/// <summary>How letters look. Sizes in canvas units, the rest as shares of the size.</summary>
public sealed record TextStyle(float Size, int Weight = 500)
{
    /// <summary>Width of the letters; display type is narrower.</summary>
    public float Condense { get; init; } = 1;
    /// <summary>Degrees to the right.</summary>
    public float Lean { get; init; }
    public float Tracking { get; init; }
    /// <summary>Added to every space.</summary>
    public float WordGap { get; init; }
    public float LineHeight { get; init; } = 1.2f;
    public bool Capitals { get; init; }
    /// <summary>All digits equally wide, so that counting numbers do not dance.</summary>
    public bool Tabular { get; init; }

    public TextStyle Sized(float size) => this with { Size = size };
}
