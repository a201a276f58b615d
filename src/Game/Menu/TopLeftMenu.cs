using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>The bar over every screen: back, home and the title at the left, coins at the right.</summary>
public sealed class TopLeftMenu : GameWindow
{
    private readonly Text headerText = new("", Theme.Display(64));

    protected override Canvas Build() => new(WindowLayers.TopBar)
    {
        SharesKeys = true,
        Children =
        {
            new Row(20)
            {
                Left = Theme.MarginX, Top = Theme.MarginTop, Height = 88, Comes = From.Above,
                Children =
                {
                    new PlateButton("back", Icons.Back) { Clicked = () => World.Ui.GoBack() },
                    new PlateButton("home", Icons.Home) { Clicked = () => MainMenu.Instance?.ResetWindows() },
                    headerText,
                },
            },
        },
    };

    public void Show(string title)
    {
        headerText.Value = title;
        Show();
    }
}
