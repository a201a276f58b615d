using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A plate, and the colour that reads on it.</summary>
public sealed record ButtonLook(Face Face, Colour Ink)
{
    /// <summary>Nearly all of the edge disappears under the finger.</summary>
    internal Face Pressed { get; } = Face with { EdgeDepth = Face.EdgeDepth - PlateButton.Travel, Edge = Face.EdgeDepth > PlateButton.Travel ? Face.Edge : null };
}

/// <summary>A leaned plate on an edge that gives way under the finger. Disabled it looks locked.</summary>
public class PlateButton : Button
{
    internal const float Travel = 8;
    private const float HoverScale = 1.02f;

    private static readonly Face Glow = Theme.Plate(Colour.White.Fade(0.08f), 18);
    private static readonly Face Shine = Theme.Plate(Gradient.Across((0, Colour.White.Fade(0)), (0.5f, Colour.White.Fade(0.6f)), (1, Colour.White.Fade(0))), 2);
    /// <summary>The yellow button reminds of itself now and then; seconds.</summary>
    private const float ShineEvery = 5, ShineLasts = 0.7f;
    private const float ShineWidth = 90;

    private readonly ButtonLook look;
    private readonly Text? word;
    private readonly Image? sign;

    /// <summary>With a word, and perhaps a sign after it.</summary>
    public PlateButton(string name, string text, ButtonLook look, float size = 46, Texture? icon = null)
    {
        (Name, Height, this.look) = (name, 104, look);
        var content = new Row(20) { Justify = Align.Center, Padding = new Vector2(56, 0), Fill = 0, Children = { (word = Widgets.Display(text, size)) } };
        if (icon != null) content.Children.Add(sign = Widgets.Icon(icon, 40));
        Children.Add(content);
        OnEnabledChanged();
    }

    /// <summary>A square with one sign.</summary>
    public PlateButton(string name, Texture icon, ButtonLook? look = null)
    {
        (Name, Width, Height, this.look) = (name, 88, 88, look ?? Theme.DarkButton);
        Children.Add(sign = Widgets.Icon(icon, 40));
        OnEnabledChanged();
    }

    private ButtonLook Look => Enabled ? look : Theme.LockedButton;

    public string Text { set => word!.Value = value; }
    public Texture Icon { set => sign!.Texture = value; }

    protected override void OnEnabledChanged()
    {
        if (word != null) word.Colour = Look.Ink;
        if (sign != null) sign.Tint = Look.Ink;
    }

    // ---------------------------------------------------------------- what the hand feels

    protected override void OnPointerEnter()
    {
        base.OnPointerEnter();
        if (Enabled) this.Animate(Change.Scale, Scale.X, HoverScale, Theme.Press);
    }

    protected override void OnPointerExit()
    {
        base.OnPointerExit();
        this.Animate(Change.Scale, Scale.X, 1, Theme.Press);
    }

    protected override void OnPointerDown(Vector2 point)
    {
        base.OnPointerDown(point);
        if (IsPressed) this.Animate(Change.Y, Offset.Y, Travel, Theme.Press);
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        this.Animate(Change.Y, Offset.Y, 0, Theme.Press);
        base.OnPointerUp(point, inside);
    }

    protected override void OnSubmit()
    {
        if (Enabled) this.Animate(Change.Y, Travel, 0, Theme.Small);
        base.OnSubmit();
    }

    protected override Rect Outline => Seen with { Height = Seen.Height + Look.Face.EdgeDepth };

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, IsPressed ? Look.Pressed : Look.Face, Colour.White);
        if (IsPressed || !Enabled) return;
        if (IsHovered) brush.Plate(Frame, Glow, Colour.White);
        else if (look == Theme.SunButton && Canvas?.Root is { } root) DrawShine(brush, (float)(root.World.Time.UnscaledNow % ShineEvery) / ShineLasts);
    }

    private void DrawShine(Brush brush, float way)
    {
        if (way >= 1) return;
        var at = new Rect(Frame.X + way * (Frame.Width - ShineWidth), Frame.Y, ShineWidth, Frame.Height);
        brush.Plate(at, Shine, Colour.White.Fade(MathF.Sin(way * MathF.PI)));
    }
}
