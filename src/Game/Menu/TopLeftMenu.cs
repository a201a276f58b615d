using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// The bar at the top of all screens: back, home and title on the left, coins on the right with the screen's own widgets before them. In the main
/// menu the left side is empty.
/// </summary>
public sealed class TopLeftMenu : GameWindow
{
    private const float HiddenY = -160;
    private const float SlideTime = 0.25f; // seconds
    // Room for the title. The longest reaches the line between a list of teams and the chosen one.
    private const float LongestHeader = 530;
    private const float ShortestHeader = 120;

    private readonly Text headerText = new("", Theme.Display(64)) { Name = AchievementPopup.Title, Left = 20, MaxWidth = LongestHeader };
    private readonly Group extras = new();
    /// <summary>Something is waiting for the player behind another door of the main menu.</summary>
    private readonly Group mark = new() { Right = -14, Top = -16, Visible = false, Children = { Signs.Badge("!") } };
    /// <summary>Saving doesn't work at the moment.</summary>
    private readonly PlateButton unsaved = new("unsaved", "!", new ButtonLook(Theme.Plate(Theme.Failure, 18), Theme.White), 64)
    {
        Width = 88, Height = 88, Visible = false, Clicked = static () => MainMenu.Instance?.Run(MainMenu.Instance.AskToSaveAgain()),
    };
    /// <summary>Quits the game from the main menu, like the key that it names.</summary>
    private readonly PlateButton leave = new("leave", Icons.Cross, "pratcise_quit")
    {
        Visible = false, Clicked = static () => MainMenu.Instance?.ShowQuitConfirmWindow(),
    };
    private readonly DeviceKey leaveKey = new(40, "Esc", "B") { Cap = { Bottom = -22 } };
    private Row left = null!, right = null!;
    private CurrencyText currencyText = null!;
    private bool showHeader, toldNews;

    protected override Canvas Build()
    {
        leave.Children.Add(leaveKey.Cap);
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
        leaveKey.Follow(Input);
        leaveKey.Cap.Visible &= World.Ui.Focus != leave; // its caption takes the same place
        if (toldNews == AchievementPopup.Instance.IsSeen) return;
        toldNews = !toldNews;
        HomeButtonMark(); // its coins are claimed behind the home button
    }

    public override void Show()
    {
        base.Show();
        GameInfo info = GameInfo.Instance;
        currencyText.UpdateCurrency(info.CoinsToAdd);
        currencyText.UpdateCurrencyAnim(info.CoinsToAdd); // counts up what the last match has paid
        HomeButtonMark();
        info.CoinsToAdd = 0;
    }

    protected override void LateUpdate()
    {
        if (showHeader) MakeRoom();
    }

    /// <summary>Shrinks a long title to make room for the screen's own widgets.</summary>
    private void MakeRoom()
    {
        const float between = 24;
        headerText.MaxWidth = Math.Clamp(right.Frame.X - headerText.Frame.X - between, ShortestHeader, LongestHeader);
    }

    /// <summary>Shows that the balance has changed, with coins flying from the button that was pressed last.</summary>
    public void UpdateCurrency(int change)
    {
        currencyText.UpdateCurrencyAnim(change);
        if (change > 0) CoinFlight.Send(World.Ui.PressedAt, currencyText.Root);
        HomeButtonMark(); // this may have been the last thing to claim
    }

    /// <summary>Marks the home button if something is waiting behind it.</summary>
    private void HomeButtonMark() => mark.Visible = MainMenu.Instance?.SomethingWaitsElsewhere == true;

    public void HeaderActive(string title, Widget? ofTheScreen = null)
    {
        headerText.Value = title;
        leave.Visible = false;
        HomeButtonMark();
        ShowExtras(ofTheScreen);
        Slide(true);
        headerText.MaxWidth = LongestHeader;
        World.Ui.Layout(); // so that the new title never appears in the size of the last one
        MakeRoom();
    }

    public void HideHeader(Widget? ofTheScreen)
    {
        leave.Visible = true;
        ShowExtras(ofTheScreen);
        Slide(false);
    }

    private void ShowExtras(Widget? ofTheScreen)
    {
        extras.Children.Clear();
        if (ofTheScreen == null) return;
        extras.Children.Add(ofTheScreen);
        Loc.Refresh(ofTheScreen);
    }

    private void Slide(bool show)
    {
        if (show == showHeader) return;
        showHeader = show;
        if (show) left.Visible = true;
        float from = left.Offset.Y == 0 && show ? HiddenY : left.Offset.Y;
        left.Animate(Change.Y, from, show ? 0 : HiddenY, SlideTime, then: () => left.Visible = showHeader);
    }
}
