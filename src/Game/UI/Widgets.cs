using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The small words of which screens are written.</summary>
public static class Widgets
{
    public static Image Icon(Texture icon, float size, Colour? colour = null) =>
        new(icon) { Width = size, Height = size, Tint = colour ?? Colour.White };

    public static Text Display(string text, float size, Colour? colour = null) => new(text, Theme.Display(size), colour);

    public static Text Label(string text, float size = 24, Colour? colour = null) => new(text, Theme.Label(size), colour ?? Theme.Haze);
}
