using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>The area for a screen's content: below the top bar, inside the margins, and not too wide.</summary>
public sealed class ContentRoom : Group
{
    public ContentRoom() => (Left, Right, Top, Bottom, MaxWidth) =
        (Theme.MarginX, Theme.MarginX, Theme.BelowBar, Theme.MarginBottom, Theme.WidestContent);
}
