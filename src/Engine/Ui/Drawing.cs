using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>
/// A picture made of paths, painted at the size at which it is seen, so that it is sharp in every window.
/// The name must be its own: two drawings of one name are one picture.
/// </summary>
public sealed record Drawing(string Name, float Width, float Height, IReadOnlyList<Stroke> Strokes) : Texture("drawing:" + Name)
{
    public bool Equals(Drawing? other) => other?.Path == Path;
    public override int GetHashCode() => Path.GetHashCode();
}

/// <summary>One path of a <see cref="Drawing"/>, in the words of SVG path data.</summary>
public sealed record Stroke(string Path)
{
    public Colour? Fill { get; init; }
    public ColourField? Field { get; init; }
    /// <summary>Line along the path, half of it inside.</summary>
    public float LineWidth { get; init; }
    public Colour Line { get; init; }
    /// <summary>Overlaps count as holes; off: everything that the path surrounds is filled.</summary>
    public bool EvenOdd { get; init; } = true;
    /// <summary>Moves and scales the path.</summary>
    public Matrix3x2 Place { get; init; } = Matrix3x2.Identity;
    /// <summary>Blurs the path, in units of the drawing.</summary>
    public float Blur { get; init; }
}

/// <summary>Colours that change over a surface: along a line, or outwards from a point when <paramref name="Round"/>.</summary>
public sealed record ColourField(Vector2 From, Vector2 To, bool Round, params (float At, Colour Colour)[] Stops);

/// <summary>Letters as a picture, for the scene.</summary>
/// <param name="Shadow">The same letters a little wider and lower; clear for none.</param>
public sealed record Lettering(string Letters, TextStyle Style, Colour Colour, Colour Shadow) : Texture("letters:" + Letters)
{
    /// <summary>How large the picture has to be for letters of this height: it is square, whatever is written on it.</summary>
    public float SideFor(float height)
    {
        var layout = new TextLayout();
        layout.Set(Letters, Style);
        return height * MathF.Max(1, layout.Size.X / layout.Size.Y);
    }
}
