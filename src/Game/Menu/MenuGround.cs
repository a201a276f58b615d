using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>What lies behind all screens of the menu.</summary>
internal sealed class MenuGround : Component
{
    private const float WashStrength = 0.35f;

    private readonly Image picture = new Wallpaper(Backgrounds.Azure);
    private readonly Plate wash = new(new Face(Theme.White)) { Fill = 0, Alpha = 0 };

    protected override void Awake() => World.Ui.Add(new Canvas(WindowLayers.Background) { Children = { picture, wash } }, this);

    /// <summary>Whoever paints the whole window himself spares the card the work.</summary>
    public bool IsSeen { set => picture.Visible = value; }

    /// <summary>A colour over it; none: it fades away.</summary>
    public void Wash(Colour? colour)
    {
        if (colour is { } tint) wash.Tint = tint;
        wash.Animate(Change.Alpha, wash.Alpha, colour == null ? 0 : WashStrength, Theme.Standard);
    }
}
