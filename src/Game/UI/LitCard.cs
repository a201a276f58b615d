using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A card that is one large button, and gets brighter while it is pointed at.</summary>
internal abstract class LitCard : Button
{
    private readonly Face light;
    private readonly Beams? beams;

    /// <param name="light">Drawn over the card while it is pointed at.</param>
    protected LitCard(Face light, Beams? beams = null) => (this.light, this.beams, IsUpright, StandsBeforeFocus) = (light, beams, true, true);

    /// <summary>Drawn behind the content.</summary>
    protected Face Face { get; set; } = null!;

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, Face, Colour.White);
        beams?.Draw(brush, Frame);
        if (IsHovered && !IsPressed) brush.Plate(Frame, light, Colour.White);
    }
}
