using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>What a screen has for itself: below the top bar, inside the margins, and no wider than one likes to look.</summary>
public sealed class ContentRoom : Group
{
    public ContentRoom() => (Left, Right, Top, Bottom, MaxWidth) =
        (Theme.MarginX, Theme.MarginX, Theme.BelowBar, Theme.MarginBottom, Theme.WidestContent);
}
