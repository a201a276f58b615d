using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A leaned plate on an edge that gives way under the finger.</summary>
public class PlateButton(Face face) : Button
{
    private const float Travel = 8;

    private readonly Face pressed = face with { EdgeDepth = face.EdgeDepth - Travel, Edge = face.EdgeDepth > Travel ? face.Edge : null };
    private readonly Row content = new(20) { Justify = Align.Center, Padding = new Vector2(56, 0), Left = 0, Right = 0, Top = 0, Bottom = 0 };

    public Face Face { get; } = face;

    /// <summary>A button with a word, and a sign beside it.</summary>
    public static PlateButton Of(string name, string text, Face face, float size = 46, Texture? icon = null)
    {
        Colour ink = face == Theme.AzureButton ? Theme.White : face == Theme.LockedButton ? Theme.LockedText : Theme.Ink;
        var button = new PlateButton(face) { Name = name, Height = 104 };
        button.content.Children.Add(Widgets.Display(text, size, ink));
        if (icon != null) button.content.Children.Add(Widgets.Icon(icon, 40, ink));
        button.Children.Add(button.content);
        return button;
    }

    /// <summary>A dark square with one sign.</summary>
    public static PlateButton Icon(string name, Texture icon, float darkness = 0.62f)
    {
        var button = new PlateButton(Theme.Plate(Theme.Ink.Fade(darkness), 18)) { Name = name, Width = 88, Height = 88 };
        button.Children.Add(Widgets.Icon(icon, 40));
        return button;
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

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, IsPressed ? pressed : Face, Colour.White);
        if (IsHovered && !IsPressed) brush.Plate(Frame, Glow, Colour.White);
    }

    private static readonly Face Glow = Theme.Plate(Colour.White.Fade(0.08f), 18);
}
