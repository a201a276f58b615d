using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The small words of which screens are written.</summary>
public static class Widgets
{
    public static Image Icon(Texture icon, float size, Colour? colour = null) =>
        new(icon) { Width = size, Height = size, Tint = colour ?? Colour.White };

    /// <summary>What leads somewhere when it is pressed says so.</summary>
    public static Row Door(Text words) => new(14) { Children = { words, Icon(Icons.Right, 26, Theme.White.Fade(0.7f)) } };

    /// <summary>Names that face each other have one size: the one at which the longest fits.</summary>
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
