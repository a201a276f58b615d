using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>Notified of the player's choice when the window has closed.</summary>
public interface IAdPopupWindowClient
{
    void AdPopupHideCallback(bool goToShop);
}

/// <summary>Offers the way to the shop. Currently unused, because the game has no ads.</summary>
public sealed class AdPopup : GameWindow
{
    private IAdPopupWindowClient? client;

    public bool IsUp { get; private set; }

    protected override Canvas Build() => new(WindowLayers.Popup)
    {
        TakesKeys = true, Solid = true, Back = () => Answer(false),
        Children =
        {
            Dialog.Shade(() => Answer(false)),
            new Dialog(Dialog.Title(Loc.Get("label_free_coins")), Dialog.Sentence(Loc.Get("menu_tutorial_5")),
                new PlateButton("cancel", Loc.Get("label_back"), Theme.WhiteButton, 40) { Clicked = () => Answer(false) },
                new PlateButton("shop", Loc.Get("menu_shop"), Theme.SunButton, 40) { Clicked = () => Answer(true) }),
        },
    };

    public void Setup(IAdPopupWindowClient asks)
    {
        (client, IsUp) = (asks, true);
        Show();
    }

    private void Answer(bool goToShop)
    {
        if (!IsUp) return;
        IsUp = false;
        Hide();
        IAdPopupWindowClient? asked = client;
        client = null;
        asked?.AdPopupHideCallback(goToShop);
    }
}
