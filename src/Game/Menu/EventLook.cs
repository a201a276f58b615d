using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>A competition's poster: its text, its picture and its colours.</summary>
public sealed record EventLook(string Sentence, Texture Picture, Texture Sign, string Light, string Dark)
{
    internal Gradient Ground { get; } = Gradient.Down((0, Colour.Hex(Light)), (1, Colour.Hex(Dark)));

    /// <summary>The picture is a player, shown down to his knees. A cup is shown whole.</summary>
    internal bool IsFigure => Picture.Path.StartsWith("Posters/", StringComparison.Ordinal);
}
