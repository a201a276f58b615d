using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>A round button for the thumb, with one face for play with the ball, one without, and perhaps one for throw-ins.</summary>
internal sealed class ThumbButton : Widget
{
    internal readonly record struct Sign(Texture Icon, string Key, string Name)
    {
        /// <summary>Key of a second word: held, the button does something else.</summary>
        public string Also { get; init; } = "";

        public static implicit operator Sign((Texture Icon, string Key, string Name) s) => new(s.Icon, s.Key, s.Name);
    }

    public static readonly Face
        Sun = Disc("#FFE44D", "#FFC400", "#C98F00"), White = Disc("#FFFFFF", "#DCE6FF", "#98A9DE"), Azure = Disc("#3F6DFF", "#1B4DFF", "#0D2FB0");

    private static Face Disc(string top, string foot, string edge) =>
        Theme.Disc(Gradient.Down((0, Colour.Hex(top)), (1, Colour.Hex(foot)))).Raised(22, 34) with
        {
            EdgeDepth = 9, Edge = Colour.Hex(edge), RimWidth = 7, Rim = Colour.White.Fade(0.28f),
        };

    private static readonly Face
        Ring = Theme.Disc(Colour.White.Fade(0)) with { RimWidth = 5, Rim = Colour.White.Fade(0.85f) },
        PressedRing = Theme.Disc(Colour.White.Fade(0)) with { RimWidth = 9, Rim = Theme.Sun };

    private const float Travel = 7, PressTime = 0.05f;

    private readonly ControlButton control;
    private readonly Face face, pressed;
    private readonly Label withBall, without, rarely;
    private readonly Outline outline = new();

    public bool IsDown { get; private set; }

    public ThumbButton(ControlButton control, Face face, float size, Sign withBall, Sign without, Sign? rarely)
    {
        (this.control, this.face, pressed, Name) = (control, face, face with { EdgeDepth = face.EdgeDepth - Travel }, "thumb " + control.Object.Name);
        Width = Height = size;
        Colour ink = face == Azure ? Theme.White : Theme.Ink;
        Children.Add(this.withBall = new Label(withBall, size, ink));
        Children.Add(this.without = new Label(without, size, ink));
        Children.Add(this.rarely = new Label(rarely ?? withBall, size, ink));
        Visible = false;
    }

    private sealed class Label : Column
    {
        private readonly Image icon;
        private readonly Colour ink;

        public Label(Sign sign, float size, Colour ink) : base(4)
        {
            this.ink = ink;
            Children.Add(icon = Widgets.Icon(sign.Icon, size * (sign.Also.Length > 0 ? 0.3f : 0.42f), ink));
            Children.Add(Word(sign.Key, sign.Name));
            if (sign.Also.Length > 0) Children.Add(Word(sign.Also, ""));

            Text Word(string key, string name) => new(Loc.Get(key, name), Theme.Display(size * 0.155f), ink);
        }

        /// <summary>Without a disc the icon is white; large, or with its words, it would cover the man.</summary>
        public void Follow(bool isOutline)
        {
            icon.Tint = isOutline ? Colour.White : ink;
            icon.Scale = new Vector2(isOutline ? 0.7f : 1);
            for (int i = 1; i < Children.Count; i++) Children[i].Alpha = isOutline ? 0 : 1;
        }
    }

    /// <param name="isRare">A throw-in, or a level of tricks.</param>
    public void Follow(bool touches, bool isRare)
    {
        Visible = touches && control.Visible;
        withBall.Visible = control.HasBall && !isRare;
        rarely.Visible = control.HasBall && isRare;
        without.Visible = !control.HasBall;
        if (!Visible) return;
        outline.Follow(control.World, Frame);
        foreach (Label label in (ReadOnlySpan<Label>)[withBall, without, rarely]) label.Follow(outline.IsAlone);
    }

    protected override bool TakesPointer => true;
    protected override bool Touches(Vector2 point) => Vector2.Distance(point, Frame.Center) <= Frame.Width / 2 + 8;

    protected override void OnPointerDown(Vector2 point)
    {
        IsDown = true;
        this.Animate(Change.Y, 0, Travel, PressTime);
        control.PointerEnter();
        control.PointerDown();
    }

    protected override void OnPointerEnter()
    {
        if (IsDown) control.PointerEnter();
    }

    protected override void OnPointerExit()
    {
        if (IsDown) control.PointerExit();
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (!IsDown) return;
        IsDown = false;
        this.Animate(Change.Y, Offset.Y, 0, PressTime);
        control.PointerUp();
        if (inside) control.Click();
        control.PointerExit();
    }

    protected override void Draw(Brush brush) =>
        brush.Plate(Frame, outline.IsAlone ? IsDown ? PressedRing : Ring : IsDown ? pressed : face, Colour.White);
}
