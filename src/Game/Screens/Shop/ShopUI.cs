using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Shop;

/// <summary>The shop: kits for coins, from cheap to expensive, and at the end those that can only be won.</summary>
public sealed class ShopUI : MenuWindow
{
    private const float FootHeight = 60;
    /// <summary>Seconds to look at something new before the player is asked whether to use it.</summary>
    internal const float LookTime = 0.7f;
    /// <summary>The preference that stores the player's coins at his last visit.</summary>
    private const string SeenKey = "shopSeenWith";

    private static readonly Texture Ground = Backgrounds.Make("shop", "#14267A", "#0A154C", "#00071F");

    private readonly Carousel row = new() { Left = 0, Right = 0, Top = Theme.BelowBar - 18, Bottom = FootHeight + 28 };
    private ShopConfirmWindow confirmWindow = null!;
    private RewardedAdCycle? rewardedAdCycle;

    protected internal override bool HasOwnGround => true;
    protected internal override Texture Backdrop => Ground;

    /// <summary>Free coins for ads, if there are any.</summary>
    protected internal override Widget? BarExtras => IAdFactory.Instance == null ? null
        : field ??= new PlateButton("free-coins", Signs.Coin)
        {
            Clicked = () => (rewardedAdCycle ??= Object.AddChild("free coins").Add<RewardedAdCycle>()).Show(),
        };

    /// <summary>1 if the player can now afford another kit than at his last visit.</summary>
    public static int Waiting => Database.Shop!.AllCosmetics.Any(kit => kit.Price <= Currency.Instance.Coins
        && kit.Price > World.Current.Preferences.GetInt(SeenKey) && !CosmeticsProgress.Instance.IsPurchased(kit.ID)) ? 1 : 0;

    private IEnumerable<CosmeticProduct> Products => row.Items.Cast<CosmeticProduct>();

    protected override Canvas Build()
    {
        confirmWindow = Object.AddChild("confirm").Add<ShopConfirmWindow>();
        var coinsFrom = new Row(16)
        {
            Left = Theme.MarginX, Bottom = 10, Height = FootHeight + 16, Comes = From.Here,
            Children =
            {
                Widgets.Icon(Signs.Coin, 40),
                new LocalizedUIText("coins_from", Theme.Body(24, 600) with { LineHeight = 1.15f })
                {
                    MaxWidth = 540, Wraps = true, Align = Align.Start,
                },
            },
        };
        foreach (CosmeticDefinition kit in Database.Shop!.AllCosmetics.Concat(Database.Shop.AllExclusives))
        {
            var product = new CosmeticProduct(kit);
            product.Clicked = () => Menu.Run(BuyCosmeticProduct(product));
            row.Items.Add(product);
        }
        row.Changed = at =>
        {
            if (World.Ui.Focus is CosmeticProduct) World.Ui.Focus = row.Items[at]; // also after scrolling or dragging
        };
        return new(WindowLayers.Screen)
        {
            Children = { new Wallpaper(Ground), row, new CarouselFoot(row) { Bottom = 18, Comes = From.Here }, coinsFrom },
        };
    }

    /// <summary>Opens at the requested kit, or at the cheapest one that he doesn't own yet.</summary>
    public override void Open(Spot spot)
    {
        UpdateKits();
        Show();
        int kit = spot.Id > 0 ? spot.Id : CosmeticsProgress.Instance.NextKit?.ID ?? 0;
        int at = Products.ToList().FindIndex(p => p.Kit.ID == kit);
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
        Menu.Here = Menu.Here with { Id = kit.ID }; // so that the player returns to this kit
        if (product.IsOwned)
        {
            if (Wear(kit)) product.PlayPurchasedAnimation(); else yield return Wait.For(LetPlayIn(kit));
            World.Ui.Focus = product;
            yield break;
        }
        if (kit.Price == 0)
        {
            Menu.Detour(new Spot(MenuContext.DailyQuests)); // it is won there
            yield break;
        }
        if (!Menu.UseCoins(kit.Price, checkOnly: true)) yield break;
        yield return confirmWindow.Ask(kit.Name, Loc.Get("alternative_kit"), kit.Kit, kit.Price);
        World.Ui.Focus = product; // the keys continue there, even after a click
        if (!confirmWindow.IsConfirmed || !Menu.UseCoins(kit.Price, checkOnly: true) || !CosmeticsProgress.Instance.Buy(kit)) yield break;
        bool isWorn = Wear(kit);
        yield return confirmWindow.HasGone;
        Menu.TopLeftMenu.UpdateCurrency(-kit.Price);
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        UpdateKits();
        product.PlayPurchasedAnimation();
        if (isWorn) yield break;
        yield return Wait.RealSeconds(LookTime);
        if (!IsHidden && !World.Ui.IsBlocked) yield return Wait.For(LetPlayIn(kit)); // otherwise the player has already moved on
    }

    /// <summary>Offers a match in this kit. Nobody expects to return to the shop after it.</summary>
    private IEnumerator<Wait> LetPlayIn(CosmeticDefinition kit)
    {
        yield return confirmWindow.Ask(kit.Name, Loc.Get("alternative_kit"), kit.Kit, 0, why: Loc.Get("kit_wearing"), offer: "pratcise_play");
        if (confirmWindow.IsConfirmed) Menu.GoTo(new Spot(GameModeType.QuickMatch, kit.ID));
    }

    /// <summary>Puts the kit on in the mode that the player came from.</summary>
    /// <returns>False if he came from none. He is then told where kits are worn.</returns>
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
