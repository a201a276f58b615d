using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Shop;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;
using Type = Corvane.Dravolin.Data.RealCareerCosmeticDefinitionType;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>Kits for home and away hang in one wardrobe.</summary>
internal enum RealCareerMyTeamCustomizationType { None, Logos, HomeKits, AwayKits, GoalieKits, Balls }

/// <summary>The five looks of the club, and behind each of them all that there are.</summary>
internal sealed class RealCareerMyTeamCustomizationUI : Group
{
    private const int CosmeticsInRow = 6;
    private const float Gap = 28, TabsHeight = 92;

    private static readonly (RealCareerMyTeamCustomizationType Look, Type Kind, string Title)[] Looks =
    [
        (RealCareerMyTeamCustomizationType.HomeKits, Type.PlayerKits, "home_kit"),
        (RealCareerMyTeamCustomizationType.AwayKits, Type.PlayerKits, "away_kit"),
        (RealCareerMyTeamCustomizationType.GoalieKits, Type.GoalieKits, "goalie_kit2"),
        (RealCareerMyTeamCustomizationType.Logos, Type.Logos, "label_logo"),
        (RealCareerMyTeamCustomizationType.Balls, Type.Balls, "label_ball"),
    ];

    private readonly RealCareerMyTeamUI myTeam;
    private readonly ShopConfirmWindow confirmWindow;
    private readonly Tabs categories = new([.. Looks.Select(l => Loc.Get(l.Title))]) { Left = 0, Top = 0, Height = 72, Shrinks = true };
    private readonly ListView<RealCareerCosmeticDefinition[], CosmeticRow> grid;
    private RealCareerCosmetic? looked;

    public RealCareerMyTeamCustomizationUI(RealCareerMyTeamUI myTeam, SceneObject place)
    {
        (this.myTeam, Fill) = (myTeam, 0);
        confirmWindow = place.AddChild("confirm").Add<ShopConfirmWindow>();
        categories.Changed = i => Open(Looks[i].Look);
        grid = new(RealCareerCosmetic.Step, () => new CosmeticRow(this), (row, items, _) => row.Show(items))
        {
            Left = -12, Right = -12, Top = TabsHeight - RealCareerCosmetic.Apart / 2, Bottom = -40,
        };
    }

    private static RealCareerProgress Career => ProgressManager.Instance.Get<RealCareerProgress>();

    /// <summary>The kind that is open; none: all five are seen.</summary>
    public RealCareerMyTeamCustomizationType CurrentCustomizationType { get; private set; }
    public bool IsOpen => CurrentCustomizationType != RealCareerMyTeamCustomizationType.None;
    private Type Kind => Looks.First(l => l.Look == CurrentCustomizationType).Kind;
    public bool IsForHome => CurrentCustomizationType != RealCareerMyTeamCustomizationType.AwayKits;

    public void Close() => SetOpen(RealCareerMyTeamCustomizationType.None);

    /// <summary>The menu remembers it as a layer over the club's screen.</summary>
    private void SetOpen(RealCareerMyTeamCustomizationType look)
    {
        CurrentCustomizationType = look;
        MainMenu.Instance!.Here = MainMenu.Instance.Here with { Layer = (int)look };
    }

    public void Open(RealCareerMyTeamCustomizationType look)
    {
        bool isNew = !IsOpen;
        SetOpen(look);
        categories.Choose(Array.FindIndex(Looks, l => l.Look == look));
        if (isNew) myTeam.ShowPage();
        else Refresh();
    }

    // ---------------------------------------------------------------- what is seen

    public void Refresh()
    {
        Children.Clear();
        looked = null;
        if (!IsOpen)
        {
            Children.Add(Slots());
            return;
        }
        Children.Add(categories);
        Children.Add(grid);
        grid.Items = [.. Sorted().Chunk(CosmeticsInRow)];
        grid.Position = Vector2.Zero;
        grid.Enter();
        myTeam.TryOn(Career.Used(Kind, IsForHome));
        if (Canvas?.Root is not { } root) return;
        root.Layout();
        root.Focus = root.Find($"{Kind}{Career.Used(Kind, IsForHome)?.ID}"); // the keys begin at what is in use
    }

    /// <summary>The club's own, then what is owned, then what can be bought, and at the end what is only won.</summary>
    private IEnumerable<RealCareerCosmeticDefinition> Sorted() => Database.RealCareerCosmetics!.AllCosmeticsByType(Kind)
        .OrderBy(item => !item.UseDefault).ThenBy(item => !Career.IsOwned(item)).ThenBy(item => item.IsFromDailyQuests).ThenBy(item => item.Price);

    private Column Slots() => new(Gap)
    {
        Fill = 0, Align = Align.Stretch, Comes = From.Below.OneByOne,
        Children =
        {
            new Row(Gap) { Grow = 1.07f, Align = Align.Stretch, Children = { Slot(0), Slot(1), Slot(2) } },
            new Row(Gap) { Grow = 1, Align = Align.Stretch, Children = { Slot(3), Slot(4) } },
        },
    };

    private RealCareerMyTeamButton Slot(int index)
    {
        (RealCareerMyTeamCustomizationType look, Type kind, string title) = Looks[index];
        RealCareerCosmeticDefinition? used = Career.Used(kind, look != RealCareerMyTeamCustomizationType.AwayKits);
        return new(look, title, used == null ? null : CosmeticPicture.Of(used, RealCareerMyTeamUI.Club))
        {
            Grow = 1, IsMain = index == 0, Clicked = () => Open(look),
        };
    }

    /// <summary>Each frame: whatever the mouse or the keys point at is tried on.</summary>
    public void Look()
    {
        if (!IsOpen || confirmWindow.IsUp || Canvas?.Root is not { } root) return;
        RealCareerCosmetic? pointed = root.ShowsFocus ? root.Focus as RealCareerCosmetic : Hovered;
        if (pointed == null || pointed == looked) return;
        looked = pointed;
        myTeam.TryOn(pointed.Item);
    }

    internal RealCareerCosmetic? Hovered { get; set; }
    /// <summary>It is his, and not worn yet: that is the next thing to press.</summary>
    internal RealCareerCosmeticDefinition? JustBought { get; private set; }

    // ---------------------------------------------------------------- what can be done

    public void CosmeticButtonClicked(RealCareerCosmetic card)
    {
        RealCareerCosmeticDefinition item = card.Item!;
        if (!Career.IsOwned(item))
        {
            MainMenu.Instance!.Run(BuyCosmetic(card, item));
            return;
        }
        if (Career.Used(item.Type, IsForHome) == item) return;
        Career.Use(item, IsForHome);
        if (item == JustBought) JustBought = null;
        grid.Refresh();
        myTeam.TryOn(item);
    }

    private IEnumerator<Wait> BuyCosmetic(RealCareerCosmetic card, RealCareerCosmeticDefinition item)
    {
        MainMenu menu = MainMenu.Instance!;
        string? where = Career.IsTooHigh(item) ? string.Format(Loc.Get("label_league_x"), item.LeagueUnlock)
            : item.IsFromDailyQuests ? Loc.Get("menu_dailyquests") : null;
        if (where == null && !menu.UseCoins(item.Price, checkOnly: true)) yield break; // no coins would help with what is locked
        string? why = where == null ? null : $"{Loc.Get("label_unlockin")} {where}";
        bool isPlayerKit = item.Type == Type.PlayerKits;
        string kind = Loc.Get(isPlayerKit ? "player_kit" : Looks.First(l => l.Kind == item.Type).Title);
        string name = (isPlayerKit ? Database.Shop?.GetKitById(item.ID)?.Name : null) ?? kind;
        var picture = new Image(CosmeticPicture.Of(item, RealCareerMyTeamUI.Club)) { Width = 400, Height = 400 };
        RealCareerCosmeticDefinition[] all = [.. Sorted().OrderBy(i => i.ID)];
        string which = isPlayerKit ? kind : $"{Array.IndexOf(all, item) + 1} / {all.Length}"; // only kits of players have names
        yield return item.Kit is { } jersey ? confirmWindow.Ask(name, which, jersey, item.Price, why, keeps: !isPlayerKit)
            : confirmWindow.Ask(name, which, picture, item.Price, why);
        if (!confirmWindow.IsConfirmed || !menu.UseCoins(item.Price, checkOnly: true) || !Career.BuyCosmetic(item)) yield break;
        yield return confirmWindow.HasGone;
        JustBought = item;
        menu.TopLeftMenu.UpdateCurrency(-item.Price);
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        grid.Refresh();
        Burst.At(card, Theme.Mint);
        if (Canvas?.Root is { } root) root.Focus = card;
    }

    private sealed class CosmeticRow : Row
    {
        public CosmeticRow(RealCareerMyTeamCustomizationUI grid) : base(RealCareerCosmetic.Between)
        {
            (Padding, Align) = (new Vector2(12, 0), Align.Center); // above and below it the frame of the focus has room
            for (int i = 0; i < CosmeticsInRow; i++) Children.Add(new RealCareerCosmetic(grid));
        }

        public void Show(RealCareerCosmeticDefinition[] items)
        {
            for (int i = 0; i < CosmeticsInRow; i++) ((RealCareerCosmetic)Children[i]).Show(items.ElementAtOrDefault(i));
        }
    }
}
