using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>Shows a <see cref="QuickMatchPlayerModel"/> on a screen. The user can turn him and change his kit.</summary>
public sealed class PlayerModelView : FigureView
{
    private const float Tap = 12;
    internal const float EyeHeight = 3.2f;

    /// <summary>Tint for a kit that isn't owned.</summary>
    private static readonly Colour Locked = new(0.35f, 0.35f, 0.4f);
    private static readonly Drawing Shadow = new("figure-shadow", 240, 60,
        [new Stroke("M20 30A100 18 0 1 1 220 30A100 18 0 1 1 20 30Z") { Fill = Theme.Ink.Fade(0.42f), Blur = 5 }]);

    private readonly QuickMatchPlayerModel model;
    private float moved;

    private readonly PlateButton shop;

    public PlayerModelView(QuickMatchPlayerModel model) : base(model.Figure)
    {
        this.model = model;
        Children.Add(shop = new PlateButton("to shop", Loc.Get("label_toshop"), Theme.SunButton, 38, Icons.Shop)
        {
            Bottom = 56, Width = 330, Height = 96, Visible = false, Clicked = GoToShop,
        });
    }

    /// <summary>Shows the kit there, or the next one that he can get if this one is still far too expensive.</summary>
    private void GoToShop()
    {
        int kit = model.Kits.Worn.Id;
        MainMenu.Instance?.ShopClicked(Database.Shop?.GetKitById(kit)?.Price <= Currency.Instance.Coins ? kit : 0);
    }

    /// <summary>Shows a button to the shop, because he has tried on a kit that is for sale.</summary>
    internal bool LeadsToShop
    {
        get;
        set
        {
            field = value;
            ShowWayToShop();
        }
    }

    /// <summary>Hides that button, because it would cover the list of teams.</summary>
    internal bool IsBesideList
    {
        get;
        set
        {
            field = value;
            ShowWayToShop();
        }
    }

    private void ShowWayToShop() => shop.Visible = LeadsToShop && !IsBesideList;

    /// <summary>In a taller window he gets larger, by up to a quarter.</summary>
    public bool Grows { get; set; }

    protected override void ArrangeContent()
    {
        base.ArrangeContent();
        if (Grows && Canvas is { } canvas)
            (Pivot, Scale) = (new Vector2(0.5f, 1), new Vector2(Theme.Growth(canvas.Frame.Height)));
    }

    protected override bool TakesPointer => true;

    /// <summary>The model only fills the middle of the frame.</summary>
    protected override bool Touches(Vector2 point) => MathF.Abs(point.X - Frame.Center.X) < Frame.Height * 0.2f;

    protected override void OnPointerDown(Vector2 point) => moved = 0;

    protected override void OnPointerDrag(Vector2 point, Vector2 move)
    {
        moved += MathF.Abs(move.X);
        if (moved > Tap) model.Turn(move.X);
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        model.LetGo();
        if (inside && moved <= Tap) model.CycleKitType();
    }

    protected override void Draw(Brush brush)
    {
        float unit = Frame.Height / (High - Low), ground = Frame.Bottom + Low * unit;
        if (Low < 0) brush.Picture(Shadow, new Rect(Frame.Center.X - unit * 1.2f, ground - unit * 0.3f, unit * 2.4f, unit * 0.6f), Colour.White);
        Tint = model.IsOnLockedKit ? Locked : Colour.White;
        base.Draw(brush);
    }

    /// <summary>The pointer's position relative to his eyes, to the viewer's right and up, in his own units. Null when playing with keys.</summary>
    internal Vector2? Pointer
    {
        get
        {
            if (Canvas?.Root is not { } root || root.World.Input is not { LastSource: InputSource.Mouse or InputSource.Touch } input) return null;
            Rect seen = Seen;
            if (seen.Height <= 0) return null; // not laid out yet
            float unit = seen.Height / (High - Low);
            Vector2 from = root.ToCanvas(input.Pointer) - new Vector2(seen.Center.X, seen.Bottom - (EyeHeight - Low) * unit);
            return new Vector2(from.X, -from.Y) / unit;
        }
    }
}
