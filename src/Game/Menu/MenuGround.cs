using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>The background of all menu screens.</summary>
internal sealed class MenuGround : Component
{
    private const float WashStrength = 0.35f;

    private readonly Image picture = new Wallpaper(Backgrounds.Azure);
    private readonly Plate wash = new(new Face(Theme.White)) { Fill = 0, Alpha = 0 };

    protected override void Awake() => World.Ui.Add(new Canvas(WindowLayers.Background) { Children = { picture, wash } }, this);

    /// <summary>Set this to false for screens that fill the whole window, to save drawing time.</summary>
    public bool IsSeen { set => picture.Visible = value; }

    /// <summary>Tints the background. Null fades the colour out.</summary>
    public void Wash(Colour? colour)
    {
        if (colour is { } tint) wash.Tint = tint;
        wash.Animate(Change.Alpha, wash.Alpha, colour == null ? 0 : WashStrength, Theme.Standard);
    }
}
