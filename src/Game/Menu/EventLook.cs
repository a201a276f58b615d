using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>A competition's poster: what it is about, its cup or its hero, its colours.</summary>
public sealed record EventLook(string Sentence, Texture Picture, Texture Sign, string Light, string Dark)
{
    internal Gradient Ground { get; } = Gradient.Down((0, Colour.Hex(Light)), (1, Colour.Hex(Dark)));

    /// <summary>A man, seen down to the knees; a cup is seen whole.</summary>
    internal bool IsFigure => Picture.Path.StartsWith("Posters/", StringComparison.Ordinal);
}
