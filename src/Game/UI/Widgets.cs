using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Short functions for widgets that many screens need.</summary>
public static class Widgets
{
    private static readonly Face OwnEdge = new(Theme.Sun);

    public static Image Icon(Texture icon, float size, Colour? colour = null) =>
        new(icon) { Width = size, Height = size, Tint = colour ?? Colour.White };

    /// <summary>A text with an arrow, for something that opens when pressed.</summary>
    public static Row Door(Text words) => new(14) { Children = { words, Icon(Icons.Right, 26, Theme.White.Fade(0.7f)) } };

    /// <summary>The yellow edge that marks the row of the player's own team in a list.</summary>
    public static Plate OwnMark() => new(OwnEdge) { Left = 0, Top = 0, Bottom = 0, Width = 12 };

    /// <summary>Gives several texts the same size, at which the longest one fits.</summary>
    public static void FitAlike(TextStyle style, float room, params ReadOnlySpan<Text> texts)
    {
        float widest = room;
        foreach (Text text in texts)
        {
            text.Style = style;
            widest = MathF.Max(widest, text.PreferredWidth);
        }
        foreach (Text text in texts) text.Style = style.Sized(style.Size * room / widest);
    }
}
