using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.QuickMatch;

/// <summary>Two teams of one's choice; and before the matches of all other modes the preview.</summary>
public sealed class QuickMatchNew : GameMode
{
    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        Children = { new PlateButton("play", Loc.Get("menu_quickmatch"), Theme.SunButton, icon: Icons.Play) { Clicked = () => Menu.PlayClicked() } },
    };
}
