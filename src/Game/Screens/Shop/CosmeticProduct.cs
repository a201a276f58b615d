/*
 * Shows one kit as a shop card and keeps its lower part in step with the player's coins and kits.
 * The constructor builds what stays the same, in colours taken from the kit itself, and leaves the
 * foot empty. SetState fills the foot with a tick, a hint or a price, so it has to run before the
 * card is complete and again after a purchase. ArrangeContent fits the photo to the height of the
 * card.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Shop;

/// <summary>A kit in the shop: a player wearing it, its name, and its price or how to win it.</summary>
internal sealed class CosmeticProduct : LitCard
{
    public const float CardWidth = 336;
    private const float Radius = 30, WordsHigh = 250, FootHeight = 92, UsualHeight = 846, PhotoHeight = 540, PhotoWidth = 478;

    private static readonly Face
        Price = Theme.SunButton.Face, TooDear = Theme.LockedButton.Face,
        Dark = Theme.Panel(Theme.Ink.Fade(0.35f), 18),
        Trough = Theme.Plate(Theme.Ink.Fade(0.5f), 7), Saved = Theme.Plate(Theme.Sun, 4),
        Light = new(Colour.White.Fade(0.06f)) { Radius = Radius }, Flair = Theme.Plate(Theme.Coral, 10).Raised(8, 18, 0.3f),
        Owned = Theme.Disc(Theme.Done).Raised(8, 18, 0.3f);

    private readonly Group foot = new() { Left = 28, Right = 28, Bottom = 40, Height = FootHeight };
    /// <summary>
    /// Null unless the kit is marked as new.
    /// </summary>
    private readonly Widget? flair;
    /// <summary>Below the name. Once the kit is owned, says where to wear it.</summary>
    private readonly LocalizedUIText kind = new("alternative_kit", Theme.Body(26));
    private readonly LocalizedUIText wearing = new("kit_wearing", Theme.Body(26)) { MaxWidth = CardWidth - 40 };
    /// <summary>For the club career, which has its own wardrobe.</summary>
    private readonly LocalizedUIText wearingInClub = new("kit_wearing_club", Theme.Body(26)) { MaxWidth = CardWidth - 40 };
    private readonly Image productLogo;
    /// <summary>
    /// Made once and reused, so that PlayPurchasedAnimation stamps the same plate that SetState
    /// puts in the foot.
    /// </summary>
    private readonly Plate check = new(Owned) { Width = FootHeight, Height = FootHeight, Children = { Widgets.Icon(Icons.Check, 54) } };

    public CosmeticDefinition Kit { get; }
    /// <summary>
    /// Looked up on each read instead of stored, so that SetState notices a purchase.
    /// </summary>
    public bool IsOwned => CosmeticsProgress.Instance.IsPurchased(Kit.ID);

    public CosmeticProduct(CosmeticDefinition kit) : base(Light, new Beams(plateLean: 0))
    {
        (Kit, Name, Width) = (kit, $"kit{kit.ID}", CardWidth);
        Colour colour = Brightest(kit.Kit.Kit), deep = Deep(colour);
        Face = Theme.Panel(GroundOf(kit.Kit.Kit), Radius).Raised(22, 44, 0.45f);
        // Blends the photo into the ground behind the words: clear at the top, closed after 22% of
        // its height, and darkest at the bottom.
        Face veil = Theme.Panel(Gradient.Down((0, colour.Fade(0)), (0.22f, colour.Mix(deep, 0.6f)), (1, deep)), Radius);
        Children.Add(new Clip
        {
            Fill = 0,
            Children =
            {
                (productLogo = new Image(kit.Kit.Worn) { Bottom = WordsHigh - 18 }),
                new Plate(veil) { Left = 0, Right = 0, Bottom = 0, Height = WordsHigh + 54 },
            },
        });
        Children.Add(new Column(10)
        {
            Left = 16, Right = 16, Bottom = 152, Height = 100, Justify = Align.End,
            Children =
            {
                new Text(kit.Name, Theme.Display(50)) { MaxWidth = CardWidth - 40 },
                kind, wearing, wearingInClub,
            },
        });
        Children.Add(foot);
        if (kit.IsNew) Children.Add(flair = new Plate(Flair)
        {
            Right = -12, Top = 26, Height = 56, Children = { new LocalizedUIText("label_new", Theme.Display(34)) { Left = 26, Right = 30 } },
        });
    }

    /// <summary>The kit's most saturated colour, for a colourful row of cards.</summary>
    private static Colour Brightest(KitRecipe kit) => new[] { kit.First, kit.Second, kit.Third ?? kit.Second }.MaxBy(c => c.Fullness);

    /// <summary>
    /// Squaring darkens weak channels more than strong ones, so the colour gets richer as it gets
    /// darker: (1, 0.8, 0) becomes about (0.45, 0.24, 0).
    /// </summary>
    private static Colour Deep(Colour c) => new(c.R * c.R * 0.45f, c.G * c.G * 0.38f, c.B * c.B * 0.5f); // yellow should become amber, not olive

    /// <summary>Background for a player in this kit.</summary>
    internal static Gradient GroundOf(KitRecipe kit)
    {
        Colour colour = Brightest(kit);
        return Gradient.Down((0, colour.Lighter(0.12f)), (0.5f, colour.Darker(0.12f)), (1, Deep(colour)));
    }

    /// <summary>Updates the card, because coins or owned kits may have changed.</summary>
    public void SetState()
    {
        if (flair != null) flair.Visible = !IsOwned;
        (kind.Visible, wearing.Visible) = (!IsOwned, IsOwned);
        wearingInClub.Visible = IsOwned && MainMenu.SelectedTeamID(GameModeType.RealCareer) > 0;
        // The foot holds one widget at a time, so the old one goes first. Ownership is tested
        // before the price, so a kit that was won shows its tick, and a price of 0 never reaches
        // PriceTag, which divides by it.
        foot.Children.Clear();
        foot.Children.Add(IsOwned ? check : Kit.Price == 0 ? Prize() : PriceTag(isTooDear: Currency.Instance.Coins < Kit.Price));
    }

    /// <summary>For kits that can only be won: says how.</summary>
    private static Plate Prize()
    {
        string way = string.Format(Loc.Get("earned_in"), Loc.Get("menu_dailyquests"));
        return new Plate(Dark)
        {
            Fill = 0,
            Children = { new Text(way, Theme.Body(26, 700)) { Left = 10, Right = 10, Wraps = true, Align = Align.Center } },
        };
    }

    /// <param name="isTooDear">Adds a bar that shows how much of the price is saved.</param>
    private Plate PriceTag(bool isTooDear) => new(isTooDear ? TooDear : Price)
    {
        Fill = 0,
        Children =
        {
            new Bar(Trough, Saved)
            {
                // With 300 coins and a price of 1200, the bar is filled to 0.25. While it's
                // visible, the row with the price ends 22 higher to make room for it.
                Left = 22, Right = 30, Bottom = 10, Height = 16, Inset = 3, Visible = isTooDear,
                Value = (float)Currency.Instance.Coins / Kit.Price,
            },
            new Row(14)
            {
                Top = 0, Bottom = isTooDear ? 22 : 0,
                Children =
                {
                    Widgets.Icon(Signs.Coin, 48),
                    new Text(CurrencyText.ConvertCoinsToText(Kit.Price), Theme.Figures(42), isTooDear ? Theme.LockedText : Theme.Ink),
                },
            },
        },
    };

    /// <summary>On a taller card, the player is larger.</summary>
    protected override void ArrangeContent()
    {
        // Never below 1, so a short card keeps the usual photo size. At a height of 1269 the
        // factor is 1269 / 846 = 1.5, and the photo grows to 717 by 810.
        float nearer = MathF.Max(1, Frame.Height / UsualHeight);
        (productLogo.Width, productLogo.Height) = (PhotoWidth * nearer, PhotoHeight * nearer);
        // Comes last, so that the children are arranged with the new photo size.
        base.ArrangeContent();
    }

    /// <summary>
    /// The tick must already be in the foot, so SetState has to run after the purchase and before
    /// this.
    /// </summary>
    public void PlayPurchasedAnimation() => Stamp.Press(check);
}
