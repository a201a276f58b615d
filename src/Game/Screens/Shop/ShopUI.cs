using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Shop;

/// <summary>Kits for coins, each dearer than the one before, and at the end those that are only won.</summary>
public sealed class ShopUI : MenuWindow
{
    /// <summary>The second: so long he looks at what he has bought before he is asked whether he wants to play in it.</summary>
    private const float FootHeight = 60, Enjoys = 0.7f;
    /// <summary>The preference with the coins that he had when he last looked.</summary>
    private const string SeenKey = "shopSeenWith";

    private static readonly Texture Ground = Backgrounds.Make("shop", "#14267A", "#0A154C", "#00071F");

    private readonly Carousel row = new() { Left = 0, Right = 0, Top = Theme.BelowBar - 18, Bottom = FootHeight + 28 };
    private ShopConfirmWindow confirmWindow = null!;
    private RewardedAdCycle? rewardedAdCycle;

    protected internal override bool HasOwnGround => true;
    protected internal override Texture Backdrop => Ground;

    /// <summary>Coins for watching films, where there are any.</summary>
    protected internal override Widget? BarExtras => IAdFactory.Instance == null ? null
        : field ??= new PlateButton("free-coins", Signs.Coin)
        {
            Clicked = () => (rewardedAdCycle ??= Object.AddChild("free coins").Add<RewardedAdCycle>()).Show(),
        };

    /// <summary>1: since he last looked his coins have become enough for another kit.</summary>
    public static int Waiting => Database.Shop!.AllCosmetics.Any(kit => kit.Price <= Currency.Instance.Coins
        && kit.Price > World.Current.Preferences.GetInt(SeenKey) && !CosmeticsProgress.Instance.IsPurchased(kit.ID)) ? 1 : 0;

    private IEnumerable<CosmeticProduct> Products => row.Items.Cast<CosmeticProduct>();

    protected override Canvas Build()
    {
        confirmWindow = Object.AddChild("confirm").Add<ShopConfirmWindow>();
        foreach (CosmeticDefinition kit in Database.Shop!.AllCosmetics.Concat(Database.Shop.AllExclusives))
        {
            var product = new CosmeticProduct(kit);
            product.Clicked = () => Menu.Run(BuyCosmeticProduct(product));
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

    /// <summary>At the kit that is asked for, or else at the first.</summary>
    public override void Open(Spot spot)
    {
        UpdateKits();
        Show();
        int at = Products.ToList().FindIndex(p => p.Kit.ID == spot.Id);
        row.Choose(Math.Max(0, at), atOnce: true);
        World.Ui.Focus = row.Items[row.Chosen];
    }

    private void UpdateKits()
    {
        foreach (CosmeticProduct product in Products) product.SetState();
    }

    private IEnumerator<Wait> BuyCosmeticProduct(CosmeticProduct product)
    {
        CosmeticDefinition kit = product.Kit;
        Menu.Here = Menu.Here with { Id = kit.ID }; // whoever is led away from it comes back to it
        if (product.IsOwned)
        {
            if (Wear(kit)) product.PlayPurchasedAnimation(); else yield return Wait.For(LetPlayIn(kit));
            World.Ui.Focus = product;
            yield break;
        }
        if (kit.Price == 0)
        {
            Menu.Detour(new Spot(MenuContext.DailyQuests)); // there it is earned
            yield break;
        }
        if (!Menu.UseCoins(kit.Price, checkOnly: true)) yield break;
        yield return confirmWindow.Ask(kit.Name, Loc.Get("alternative_kit"), kit.Kit, kit.Price);
        World.Ui.Focus = product; // the keys go on there, also after a press with the mouse
        if (!confirmWindow.IsConfirmed || !Menu.UseCoins(kit.Price, checkOnly: true) || !CosmeticsProgress.Instance.Buy(kit)) yield break;
        bool isWorn = Wear(kit);
        yield return confirmWindow.HasGone;
        Menu.TopLeftMenu.UpdateCurrency(-kit.Price);
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        UpdateKits();
        product.PlayPurchasedAnimation();
        if (isWorn) yield break;
        yield return Wait.RealSeconds(Enjoys);
        if (!IsHidden && !World.Ui.IsBlocked) yield return Wait.For(LetPlayIn(kit)); // else he has gone on meanwhile
    }

    /// <summary>Whoever owns one wants to be seen in it.</summary>
    private IEnumerator<Wait> LetPlayIn(CosmeticDefinition kit)
    {
        yield return confirmWindow.Ask(kit.Name, Loc.Get("alternative_kit"), kit.Kit, 0, why: Loc.Get("kit_wearing"), offer: "pratcise_play");
        if (confirmWindow.IsConfirmed) Menu.Detour(new Spot(GameModeType.QuickMatch, kit.ID));
    }

    /// <summary>In the mode from which he has come for it.</summary>
    /// <returns>False: he has come from none, and is told where kits are worn.</returns>
    private bool Wear(CosmeticDefinition kit)
    {
        if (Menu.Here.Mode is GameModeType.Unknown or GameModeType.RealCareer) return false;
        MainMenu.ChooseKitWindowSetKit(Menu.Here.Mode, KitType.Alternative, kit.ID);
        AudioManager.Instance?.Play(Cues.Notice);
        return true;
    }

    public override void Hide()
    {
        if (!IsHidden) World.Preferences.SetInt(SeenKey, Currency.Instance.Coins);
        base.Hide();
        confirmWindow.Hide();
    }
}
