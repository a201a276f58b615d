using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>A round touch button with different icons for play with and without the ball, and sometimes for throw-ins.</summary>
internal sealed class ThumbButton : Widget
{
    internal readonly record struct Sign(Texture Icon, string Key, string Name)
    {
        /// <summary>Key of a second text, if holding the button does something else.</summary>
        public string Also { get; init; } = "";

        public static implicit operator Sign((Texture Icon, string Key, string Name) s) => new(s.Icon, s.Key, s.Name);
    }

    /// <summary>Transparent like the stick, so that players below stay visible.</summary>
    private static readonly Face
        Glass = Theme.Disc(Theme.Ink.Fade(0.42f)) with { RimWidth = 5, Rim = Colour.White.Fade(0.6f) },
        Pressed = Theme.Disc(Theme.Azure.Fade(0.85f)) with { RimWidth = 5, Rim = Colour.White };

    /// <summary>The button shrinks when pressed, because the thumb hides everything else.</summary>
    private const float PressedScale = 0.94f, PressTime = 0.05f;
    /// <summary>Touches this far outside the button still count.</summary>
    private const float TouchMargin = 14;

    private readonly ControlButton control;
    private readonly Label withBall, without, rarely;

    public bool IsDown { get; private set; }

    public ThumbButton(ControlButton control, float size, Sign withBall, Sign without, Sign? rarely)
    {
        (this.control, Name) = (control, "thumb " + control.Object.Name);
        Width = Height = size;
        Children.Add(this.withBall = new Label(withBall, size));
        Children.Add(this.without = new Label(without, size));
        Children.Add(this.rarely = new Label(rarely ?? withBall, size));
        Visible = false;
    }

    private sealed class Label : Column
    {
        public Label(Sign sign, float size) : base(4)
        {
            Children.Add(Widgets.Icon(sign.Icon, size * (sign.Also.Length > 0 ? 0.3f : 0.42f), Theme.White));
            Children.Add(Word(sign.Key, sign.Name));
            if (sign.Also.Length > 0) Children.Add(Word(sign.Also, ""));

            Text Word(string key, string name) => new(Loc.Get(key, name), Theme.Display(size * 0.165f), Theme.White);
        }
    }

    /// <param name="isRare">At a throw-in, or in a level about tricks.</param>
    public void Follow(bool touches, bool isRare)
    {
        Visible = touches && control.Visible;
        withBall.Visible = control.HasBall && !isRare;
        rarely.Visible = control.HasBall && isRare;
        without.Visible = !control.HasBall;
    }

    protected override bool TakesPointer => true;
    protected override bool Touches(Vector2 point) => Vector2.Distance(point, Frame.Center) <= Frame.Width / 2 + TouchMargin;

    protected override void OnPointerDown(Vector2 point)
    {
        IsDown = true;
        this.Animate(Change.Scale, 1, PressedScale, PressTime);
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
        this.Animate(Change.Scale, Scale.X, 1, PressTime);
        control.PointerUp();
        if (inside) control.Click();
        control.PointerExit();
    }

    protected override void Draw(Brush brush) => brush.Plate(Frame, IsDown ? Pressed : Glass, Colour.White);
}
