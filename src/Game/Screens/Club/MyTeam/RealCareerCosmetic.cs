using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>A cosmetic item of the club: in use, owned, for sale or locked.</summary>
internal sealed class RealCareerCosmetic : LitCard
{
    public const float Between = 20, Apart = 20, Step = High + Apart;
    private const float Wide = 210, High = 298, FootHeight = 74, Radius = 22;

    private static readonly Face
        Used = Ground("#3BF0A4", "#0F9A5F"), Free = Ground("#4C86FF", "#1B3FC4"), OutOfReach = Ground("#24347A", "#141F5A"),
        UsedFoot = Foot(Theme.Done), OwnedFoot = Foot(Theme.White), NewFoot = Foot(Theme.Sun), SaleFoot = Foot(Theme.Night),
        Light = new(Colour.White.Fade(0.08f)) { Radius = Radius };

    private readonly RealCareerMyTeamCustomizationUI grid;
    private readonly Image picture = new() { Left = 0, Right = 0, Top = 0, Bottom = 0 };
    private readonly Clip frame = new() { Left = 0, Right = 0, Top = 0, Bottom = FootHeight };
    private readonly Image locker = Widgets.Icon(Icons.Lock, 30, Theme.Haze);
    private readonly Plate foot = new(SaleFoot) { Left = 0, Right = 0, Bottom = 0, Height = FootHeight };

    private static Face Ground(string above, string below) =>
        Theme.Panel(Gradient.Down((0, Colour.Hex(above)), (1, Colour.Hex(below))), Radius).Raised(12, 24, 0.3f);
    private static Face Foot(Colour colour) => Theme.Panel(colour, Radius - 4);

    public RealCareerCosmetic(RealCareerMyTeamCustomizationUI grid) : base(Light)
    {
        (this.grid, Width, Height) = (grid, Wide, High);
        frame.Children.Add(picture);
        Children.Add(frame, foot);
        (locker.Right, locker.Top) = (16, 16);
        Children.Add(locker);
        Clicked = () => grid.CosmeticButtonClicked(this);
    }

    public RealCareerCosmeticDefinition? Item { get; private set; }

    /// <param name="item">Null for an empty place at the end of a row.</param>
    public void Show(RealCareerCosmeticDefinition? item)
    {
        Item = item;
        if (!(Visible = item != null)) return;
        RealCareerProgress career = ProgressManager.Instance.Get<RealCareerProgress>();
        bool isThing = item!.Type is RealCareerCosmeticDefinitionType.Logos or RealCareerCosmeticDefinitionType.Balls;
        bool isOwned = career.IsOwned(item), isHome = career.Used(item.Type) == item, isAway = career.Used(item.Type, home: false) == item;
        bool isLocked = !isOwned && (career.IsTooHigh(item) || item.IsFromDailyQuests), isUsed = isOwned && (isHome || isAway);
        Name = $"{item.Type}{item.ID}";
        (picture.Texture, picture.Alpha) = (CosmeticPicture.Of(item, RealCareerMyTeamUI.Club), isLocked ? 0.4f : 1);
        (picture.Left, picture.Right, picture.Top, picture.Bottom) = isThing ? (22, 22, 22, 22) : (-20, -20, 8, -22);
        Face = isUsed ? Used : isLocked ? OutOfReach : Free;
        foot.Face = isUsed ? UsedFoot : item == grid.JustBought ? NewFoot : isOwned ? OwnedFoot : SaleFoot;
        locker.Visible = isLocked && !item.IsFromDailyQuests;
        foot.Children.Clear();
        string use = item.Type != RealCareerCosmeticDefinitionType.PlayerKits ? "label_inuse" : isHome ? "match_home" : "match_away";
        foot.Children.Add(isUsed ? Words(use, Theme.White, Icons.Check)
            : isOwned ? Words("label_use", Theme.Ink)
            : item.IsFromDailyQuests ? Words("pratcise_locked", Theme.Haze, Icons.Lock) : Price(item.Price, isLocked));
        if (item == grid.JustBought && !isUsed) foot.Children[0].Swing(Change.Scale, 1, 1.25f, 0.9f); // it isn't in use yet
    }

    private static Row Words(string key, Colour ink, Texture? sign = null)
    {
        var row = new Row(10) { Children = { new Text(Loc.Get(key), Theme.Name(28, 900), ink) { MaxWidth = sign == null ? Wide - 24 : Wide - 64 } } };
        if (sign != null) row.Children.Insert(0, Widgets.Icon(sign, 28, ink));
        return row;
    }

    private static Row Price(int price, bool isLocked)
    {
        bool isTooDear = isLocked || Currency.Instance.Coins < price;
        var coins = new Text(CurrencyText.ConvertCoinsToText(price), Theme.Figures(31), isTooDear ? Theme.Haze : Theme.White);
        return new Row(10) { Children = { Widgets.Icon(Signs.Coin, 36), coins } };
    }

    protected override void OnTouched()
    {
        base.OnTouched();
        if (IsHovered) grid.Hovered = this;
    }
}
