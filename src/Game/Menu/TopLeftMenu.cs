using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// The bar over every screen: back, home and the title at the left; coins at the right, and before them what the screen
/// itself puts there. At the hub only the coins stay.
/// </summary>
public sealed class TopLeftMenu : GameWindow
{
    private const float Hidden = -160, Slides = 0.25f;
    /// <summary>Up to the border between a list of teams and the chosen one.</summary>
    private const float LongestHeader = 530, ShortestHeader = 120;

    private readonly Text headerText = new("", Theme.Display(64)) { Name = AchievementPopup.Title, Left = 20, MaxWidth = LongestHeader };
    private readonly Group extras = new();
    /// <summary>Something waits for the player behind another door of the hub.</summary>
    private readonly Group mark = new() { Right = -14, Top = -16, Visible = false, Children = { Signs.Badge("!") } };
    /// <summary>Nothing can be saved for now.</summary>
    private readonly PlateButton unsaved = new("unsaved", "!", new ButtonLook(Theme.Plate(Theme.Failure, 18), Theme.White), 64)
    {
        Width = 88, Height = 88, Visible = false, Clicked = static () => MainMenu.Instance?.Run(MainMenu.Instance.AskToSaveAgain()),
    };
    /// <summary>Out of the game, at the hub. Only for a mouse: keys and gamepad have one that leads back, and from there out.</summary>
    private readonly PlateButton leave = new("leave", Icons.Cross)
    {
        Visible = false, Clicked = static () => MainMenu.Instance?.ShowQuitConfirmWindow(),
    };
    private Row left = null!, right = null!;
    private CurrencyText currencyText = null!;
    private bool showHeader, toldNews;

    protected override Canvas Build()
    {
        currencyText = Object.Add<CurrencyText>();
        return new(WindowLayers.TopBar)
        {
            SharesKeys = true,
            Children =
            {
                (left = new Row(20)
                {
                    Left = Theme.MarginX, Top = Theme.MarginTop, Height = 88, Visible = false,
                    Children =
                    {
                        new PlateButton("back", Icons.Back) { Clicked = () => World.Ui.GoBack() },
                        new PlateButton("home", Icons.Home) { Clicked = static () => MainMenu.Instance?.Current?.HomeClicked(), Children = { mark } },
                        headerText,
                    },
                }),
                (right = new Row(20)
                {
                    Name = AchievementPopup.BesideTitle, Right = Theme.MarginX, Top = Theme.MarginTop, Height = 88,
                    Children = { unsaved, extras, currencyText.Root, leave },
                }),
            },
        };
    }

    protected override void Update()
    {
        unsaved.Visible = World.Vault.HasFailed;
        leave.Visible = !showHeader && Input.LastSource == InputSource.Mouse;
        if (toldNews == AchievementPopup.Instance.IsSeen) return;
        toldNews = !toldNews;
        HomeButtonMark(); // its coins wait behind the home button
    }

    public override void Show()
    {
        base.Show();
        GameInfo info = GameInfo.Instance;
        currencyText.UpdateCurrency(info.CoinsToAdd);
        currencyText.UpdateCurrencyAnim(info.CoinsToAdd); // what the last match has paid is counted up before the player's eyes
        HomeButtonMark();
        info.CoinsToAdd = 0;
    }

    protected override void LateUpdate()
    {
        if (showHeader) MakeRoom();
    }

    /// <summary>What a screen puts into the bar comes and goes: a long title becomes smaller beside it.</summary>
    private void MakeRoom()
    {
        const float between = 24;
        headerText.MaxWidth = Math.Clamp(right.Frame.X - headerText.Frame.X - between, ShortestHeader, LongestHeader);
    }

    /// <summary>The balance has changed by this much, by the button that was pressed last.</summary>
    public void UpdateCurrency(int change)
    {
        currencyText.UpdateCurrencyAnim(change);
        if (change > 0) CoinFlight.Send(World.Ui.PressedAt, currencyText.Root);
        HomeButtonMark(); // what has paid may have been the last
    }

    /// <summary>Something waits behind the home button.</summary>
    private void HomeButtonMark() => mark.Visible = MainMenu.Instance?.SomethingWaitsElsewhere == true;

    public void HeaderActive(string title, Widget? ofTheScreen = null)
    {
        headerText.Value = title;
        HomeButtonMark();
        extras.Children.Clear();
        if (ofTheScreen != null)
        {
            extras.Children.Add(ofTheScreen);
            Loc.Refresh(ofTheScreen);
        }
        Slide(true);
        headerText.MaxWidth = LongestHeader;
        World.Ui.Layout(); // a title is never seen in the size of the last one
        MakeRoom();
    }

    public void HideHeader()
    {
        extras.Children.Clear();
        Slide(false);
    }

    private void Slide(bool show)
    {
        if (show == showHeader) return;
        showHeader = show;
        if (show) left.Visible = true;
        float from = left.Offset.Y == 0 && show ? Hidden : left.Offset.Y;
        left.Animate(Change.Y, from, show ? 0 : Hidden, Slides, then: () => left.Visible = showHeader);
    }
}
