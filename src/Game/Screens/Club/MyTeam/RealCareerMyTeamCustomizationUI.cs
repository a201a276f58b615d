using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Shop;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;
using Type = Corvane.Dravolin.Data.RealCareerCosmeticDefinitionType;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>Home and away kits share one list.</summary>
internal enum RealCareerMyTeamCustomizationType { None, Logos, HomeKits, AwayKits, GoalieKits, Balls }

/// <summary>The club's five looks (crest, kits, ball), with all alternatives for each.</summary>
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

    /// <summary>The type being changed. None if all five are shown.</summary>
    public RealCareerMyTeamCustomizationType CurrentCustomizationType { get; private set; }
    public bool IsOpen => CurrentCustomizationType != RealCareerMyTeamCustomizationType.None;
    private Type Kind => Looks.First(l => l.Look == CurrentCustomizationType).Kind;
    /// <summary>The type opened last, where the keys continue.</summary>
    private RealCareerMyTeamCustomizationType lastOpen = RealCareerMyTeamCustomizationType.HomeKits;
    public bool IsForHome => CurrentCustomizationType != RealCareerMyTeamCustomizationType.AwayKits;

    public void Close() => SetOpen(RealCareerMyTeamCustomizationType.None);

    /// <summary>The menu stores this as a layer over the club's screen.</summary>
    private void SetOpen(RealCareerMyTeamCustomizationType look)
    {
        CurrentCustomizationType = look;
        MainMenu.Instance!.Here = MainMenu.Instance.Here with { Layer = (int)look };
    }

    public void Open(RealCareerMyTeamCustomizationType look)
    {
        bool isNew = !IsOpen;
        SetOpen(lastOpen = look);
        categories.Choose(Array.FindIndex(Looks, l => l.Look == look));
        if (isNew) myTeam.ShowPage();
        else Refresh();
    }

    // ---------------------------------------------------------------- display

    public void Refresh()
    {
        Children.Clear();
        looked = null;
        if (!IsOpen)
        {
            Children.Add(Slots());
            return;
        }
        Children.Add(categories, grid);
        grid.Items = [.. Sorted().Chunk(CosmeticsInRow)];
        grid.Position = Vector2.Zero;
        grid.Enter();
        myTeam.TryOn(Career.Used(Kind, IsForHome));
        if (Canvas?.Root is not { } root) return;
        root.Layout();
        root.Focus = root.Find($"{Kind}{Career.Used(Kind, IsForHome)?.ID}"); // the keys start at the item in use
    }

    /// <summary>The club's own item first, then owned ones, then those for sale, and finally those that can only be won.</summary>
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
            Grow = 1, IsMain = look == lastOpen, Clicked = () => Open(look),
        };
    }

    /// <summary>Called every frame: tries on whatever the mouse or the keys point at.</summary>
    public void Look()
    {
        if (!IsOpen || Canvas?.Root is not { } root) return;
        if (confirmWindow.IsSeen) Hovered = looked; // when it closes, the mouse may be on another card by chance
        RealCareerCosmetic? pointed = root.ShowsFocus ? root.Focus as RealCareerCosmetic : Hovered;
        if (pointed == null || pointed == looked) return;
        looked = pointed;
        myTeam.TryOn(pointed.Item);
    }

    internal RealCareerCosmetic? Hovered { get; set; }
    /// <summary>Bought but not in use yet, so it is highlighted.</summary>
    internal RealCareerCosmeticDefinition? JustBought { get; private set; }

    // ---------------------------------------------------------------- actions

    public void CosmeticButtonClicked(RealCareerCosmetic card)
    {
        RealCareerCosmeticDefinition item = card.Item!;
        if (!Career.IsOwned(item))
        {
            MainMenu.Instance!.Run(BuyCosmetic(card, item));
            return;
        }
        if (Career.Used(item.Type, IsForHome) == item) return;
        Use(item);
    }

    private void Use(RealCareerCosmeticDefinition item)
    {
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
        if (where == null && !menu.UseCoins(item.Price, checkOnly: true)) yield break; // coins don't help with locked items
        string? why = where == null ? null : $"{Loc.Get("label_unlockin")} {where}";
        bool isPlayerKit = item.Type == Type.PlayerKits;
        string kind = Loc.Get(isPlayerKit ? "player_kit" : Looks.First(l => l.Kind == item.Type).Title);
        string name = (isPlayerKit ? Database.Shop?.GetKitById(item.ID)?.Name : null) ?? kind;
        var picture = new Image(CosmeticPicture.Of(item, RealCareerMyTeamUI.Club)) { Width = 400, Height = 400 };
        RealCareerCosmeticDefinition[] all = [.. Sorted().OrderBy(i => i.ID)];
        string which = isPlayerKit ? kind : $"{Array.IndexOf(all, item) + 1} / {all.Length}"; // only players' kits have names
        yield return Ask(why);
        if (!confirmWindow.IsConfirmed || !menu.UseCoins(item.Price, checkOnly: true) || !Career.BuyCosmetic(item)) yield break;
        yield return confirmWindow.HasGone;
        JustBought = item;
        menu.TopLeftMenu.UpdateCurrency(-item.Price);
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        grid.Refresh();
        Burst.At(card, Theme.Mint);
        if (Canvas?.Root is not { } root) yield break;
        root.Focus = card;
        yield return Wait.RealSeconds(ShopUI.LookTime);
        if (card.Item != item || root.Focus != card) yield break; // the player has already moved on
        yield return Ask(Loc.Get("cosmetic_yours"), "label_use");
        if (confirmWindow.IsConfirmed) Use(item);

        Wait Ask(string? why, string? offer = null) => item.Kit is { } jersey
            ? confirmWindow.Ask(name, which, jersey, item.Price, why, keeps: !isPlayerKit, offer)
            : confirmWindow.Ask(name, which, picture, item.Price, why, offer: offer);
    }

    private sealed class CosmeticRow : Row
    {
        public CosmeticRow(RealCareerMyTeamCustomizationUI grid) : base(RealCareerCosmetic.Between)
        {
            (Padding, Align) = (new Vector2(12, 0), Align.Center); // leaves room for the selection frame
            for (int i = 0; i < CosmeticsInRow; i++) Children.Add(new RealCareerCosmetic(grid));
        }

        public void Show(RealCareerCosmeticDefinition[] items)
        {
            for (int i = 0; i < CosmeticsInRow; i++) ((RealCareerCosmetic)Children[i]).Show(items.ElementAtOrDefault(i));
        }
    }
}
