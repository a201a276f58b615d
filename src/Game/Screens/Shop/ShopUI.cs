using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.QuickMatch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Shop;

/// <summary>Kits for coins, each dearer than the one before, and at the end those that are only won.</summary>
public sealed class ShopUI : MenuWindow
{
    private const float FootHeight = 60;

    private static readonly Texture Ground = Backgrounds.Make("shop", "#14267A", "#0A154C", "#00071F");

    private readonly Carousel row = new() { Left = 0, Right = 0, Top = Theme.BelowBar - 18, Bottom = FootHeight + 28, Comes = From.Right };
    private ShopConfirmWindow confirmWindow = null!;
    private RewardedAdCycle? freeCoins;

    protected internal override bool HasOwnGround => true;
    protected internal override Texture Backdrop => Ground;

    /// <summary>Coins for watching films, where there are any.</summary>
    protected internal override Widget? BarExtras => IAdFactory.Instance == null ? null
        : field ??= new PlateButton("free-coins", Signs.Coin)
        {
            Clicked = () => (freeCoins ??= Object.AddChild("free coins").Add<RewardedAdCycle>()).Show(),
        };

    private IEnumerable<CosmeticProduct> Products => row.Items.Cast<CosmeticProduct>();

    protected override Canvas Build()
    {
        confirmWindow = Object.AddChild("confirm").Add<ShopConfirmWindow>();
        foreach (CosmeticDefinition kit in Database.Shop!.AllCosmetics.Concat(Database.Shop.AllExclusives))
        {
            var product = new CosmeticProduct(kit);
            product.Clicked = () => Menu.Run(Offer(product));
            row.Items.Add(product);
        }
        row.Changed = at =>
        {
            if (World.Ui.Focus is CosmeticProduct) World.Ui.Focus = row.Items[at]; // also when the wheel or a finger has chosen
        };
        return new(WindowLayers.Screen)
        {
            Children = { new Wallpaper(Ground), row, new CarouselFoot(row) { Bottom = 18, Comes = From.Here } },
        };
    }

    /// <summary>At the kit that is asked for, or else at the next one to be bought.</summary>
    public override void Open(Spot spot)
    {
        Refresh();
        Show();
        int at = Products.ToList().FindIndex(p => spot.Id > 0 ? p.Kit.ID == spot.Id : !p.IsOwned);
        row.Choose(Math.Max(0, at), atOnce: true);
        World.Ui.Focus = row.Items[row.Chosen];
    }

    private void Refresh()
    {
        GameModeType mode = DressedMode;
        (KitType type, int kitId) = (default, 0);
        if (mode == GameModeType.QuickMatch) (type, kitId) = QuickMatchNew.Upcoming(Menu.GetModeByType<QuickMatchNew>(mode)).Kit;
        else MainMenu.GetCurrentModeKit(mode, out _, out type, out kitId);
        string where = Loc.Get(ModeInfo.Of(mode).Title);
        foreach (CosmeticProduct product in Products) product.Refresh(type == KitType.Alternative && kitId == product.Kit.ID ? where : null);
    }

    /// <summary>Whose team gets on what he takes here. His club's career has a wardrobe of its own.</summary>
    private GameModeType DressedMode =>
        Menu.Here.Mode is GameModeType.Unknown or GameModeType.RealCareer ? GameModeType.QuickMatch : Menu.Here.Mode;

    private IEnumerator<Wait> Offer(CosmeticProduct product)
    {
        CosmeticDefinition kit = product.Kit;
        if (product.IsOwned)
        {
            LayOut(kit);
            Refresh();
            product.PlayPurchasedAnimation();
            yield break;
        }
        if (kit.Price == 0)
        {
            bool isOpen = Menu.Here.Mode == GameModeType.Unknown && ProgressManager.Instance.Get<CareerProgress>().LastTrophyIsClaimed;
            if (isOpen) Menu.Detour(new Spot(MenuContext.DailyQuests)); // there it is earned
            yield break;
        }
        if (!Menu.UseCoins(kit.Price, checkOnly: true)) yield break;
        yield return confirmWindow.Ask(kit.Name, Loc.Get("alternative_kit"), kit.Kit, kit.Price);
        if (!confirmWindow.IsConfirmed || !Menu.UseCoins(kit.Price, checkOnly: true) || !CosmeticsProgress.Instance.Buy(kit)) yield break;
        Menu.TopLeftMenu.UpdateCurrency(-kit.Price);
        LayOut(kit);
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        Refresh();
        product.PlayPurchasedAnimation();
    }

    /// <summary>He wears it in his next match.</summary>
    private void LayOut(CosmeticDefinition kit)
    {
        if (DressedMode is not GameModeType.QuickMatch and var mode)
            MainMenu.ChooseKitWindowSetKit(mode, KitType.Alternative, kit.ID); // he has come for it
        else CosmeticsProgress.Instance.Unworn = kit.ID;
    }

    public override void Hide()
    {
        base.Hide();
        confirmWindow.Hide();
    }
}
