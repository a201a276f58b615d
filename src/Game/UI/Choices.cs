/*
 * Provides controls for picking a value: a switch, a stepper, a tab and a slider. The switch and
 * the tab choose their plate from their state on each draw, but recolour their signs only when
 * told of a change. In the stepper, the arrow buttons, the arrow keys and a press all end in Step,
 * which moves the index, updates the text and then reports the choice. The slider derives its
 * whole picture from Share.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>An on/off switch: a knob with a tick or a cross.</summary>
public sealed class ToggleSwitch : Toggle
{
    private const float Gap = 8, KnobWidth = 84;

    private static readonly Face On = Theme.Plate(Theme.Done, 16), Off = Theme.Plate(Theme.Locked, 16);

    private readonly Plate knob;
    private readonly Image sign;

    public ToggleSwitch(string name, bool isOn)
    {
        (Name, Width, Height, IsOn) = (name, 180, 84, isOn);
        sign = Widgets.Icon(Icons.Check, 32);
        knob = new Plate(Theme.Plate(Theme.White, 11)) { Left = Gap, Top = Gap, Width = KnobWidth, Height = Height - 2 * Gap, Children = { sign } };
        Children.Add(knob);
        Follow(0);
    }

    private void Follow(float seconds)
    {
        (sign.Texture, sign.Tint) = IsOn ? (Icons.Check, Theme.Done) : (Icons.Cross, Theme.Locked);
        // Left already keeps the knob Gap from the edge, so its offset is 0 when off and 180 - 84
        // - 16 = 80 when on, which leaves the same gap on the right. The constructor passes 0
        // seconds to place it without a slide.
        knob.Animate(Change.X, knob.Offset.X, IsOn ? Width - KnobWidth - 2 * Gap : 0, seconds);
    }

    protected override void OnClick()
    {
        // Goes first, because Follow reads IsOn and must see the state after the click.
        base.OnClick();
        Follow(Theme.Small);
    }

    protected override void Draw(Brush brush) => brush.Plate(Frame, IsOn ? On : Off, Colour.White);
}

/// <summary>
/// A choice with an arrow on each side. For the keyboard it is a single control: left and right change the choice, and pressing it moves on.
/// </summary>
public abstract class SteppedPlate(Face face) : Plate(face)
{
    private Button? back, on;

    /// <summary>Call this after setting the name.</summary>
    protected void AddArrows(float width)
    {
        Children.Add(back = NewArrow(Icons.Left), on = NewArrow(Icons.Right));
        (back.Name, back.Left, back.Width, back.Clicked) = (Name + " back", 0, width, () => Step(-1));
        (on.Name, on.Right, on.Width, on.Clicked) = (Name + " on", 0, width, () => Step(1));
    }

    /// <summary>An arrow that the keyboard skips.</summary>
    protected virtual Button NewArrow(Texture sign) => new Arrow(sign);

    /// <summary>
    /// Set this only after AddArrows: both arrows are null until then, and the setter would throw.
    /// </summary>
    protected bool ShowsArrows { set => back!.Visible = on!.Visible = value; }

    public abstract void Step(int by);

    protected override bool TakesFocus => true;

    protected override bool OnArrow(int x, int y)
    {
        // Up and down are reported as not handled, without a sound or a step.
        if (x == 0) return false;
        PlayClick();
        Step(x);
        return true;
    }

    protected override void OnSubmit() => OnArrow(1, 0);

    private sealed class Arrow : Button
    {
        public Arrow(Texture sign)
        {
            (Top, Bottom) = (0, 0);
            Children.Add(Widgets.Icon(sign, 32, Theme.Sun));
        }

        protected override bool TakesFocus => false;
    }
}

/// <summary>A choice between several texts.</summary>
public sealed class Stepper : SteppedPlate
{
    private const float ArrowWidth = 76;

    private static readonly Face Ground = Theme.Plate(Theme.Night, 18);

    private readonly string[] options;
    private readonly Text value;
    private int chosen;

    /// <summary>
    /// There must be at least one option, and chosen must be a valid index, because its text is
    /// read at once. The name is set before AddArrows, which builds the arrows' names from it.
    /// </summary>
    public Stepper(string name, string[] options, int chosen = 0) : base(Ground)
    {
        (Name, Width, Height, this.options, this.chosen) = (name, 420, 104, options, chosen);
        value = new Text(options[chosen], Theme.Display(38)) { Left = ArrowWidth, Right = ArrowWidth, Align = Align.Center };
        Children.Add(value);
        AddArrows(ArrowWidth);
    }

    public Action<int>? Changed { get; set; }
    public int Chosen => chosen;

    /// <summary>Wraps around at the end.</summary>
    public override void Step(int by)
    {
        // Adding the length keeps a step back from going negative: with 4 options, index 0 and by
        // = -1 give 3 % 4 = 3, while index 3 and by = 1 give 8 % 4 = 0. This holds as long as by
        // isn't below -options.Length.
        chosen = (chosen + by + options.Length) % options.Length;
        value.Value = options[chosen];
        value.Animate(Change.X, 40 * Math.Sign(by), 0, Theme.Small);
        // Comes last, so that a handler already finds the new Chosen. With a single option it is
        // raised although the index stays the same.
        Changed?.Invoke(chosen);
    }
}

/// <summary>A tab that selects what a screen shows. The selected one is white.</summary>
public sealed class Tab : Button
{
    private static readonly Face Active = Theme.Plate(Theme.White, 14), Idle = Theme.Plate(Theme.Ink.Fade(0.5f), 14);

    private const float SignSize = 32, Gap = 16;

    private readonly Text word;
    private readonly Image? sign;
    /// <summary>
    /// The width needed besides the word: by default 2 * 34 + 4 = 72 without a sign, and 2 * 34 +
    /// 32 + 16 = 116 with one. Measuring adds it and arranging subtracts it, so it must match the
    /// margins set in the constructor.
    /// </summary>
    private readonly float beside;
    private bool isActive;

    /// <param name="inset">Space on each side. Use less for several tabs in a narrow column.</param>
    /// <param name="sign">Icon before the text.</param>
    public Tab(string name, string text, float size = 34, float inset = 34, Texture? sign = null)
    {
        (Name, Height, beside) = (name, 72, 2 * inset + (sign == null ? 4 : SignSize + Gap));
        word = new Text(text, Theme.Display(size)) { Align = Align.Center };
        if (sign == null) (word.Left, word.Right) = (inset, inset + 4);
        else this.sign = Widgets.Icon(sign, SignSize);
        Children.Add(this.sign == null ? word : new Row(Gap) { Left = inset, Right = inset, Children = { this.sign, word } });
    }

    protected override Vector2 MeasureContent(float maxWidth) => new(word.PreferredWidth + beside, 0);

    /// <summary>Shrinks long texts to fit.</summary>
    protected override void ArrangeContent()
    {
        word.MaxWidth = Frame.Width - beside;
        base.ArrangeContent();
    }

    public bool IsActive
    {
        get => isActive;
        set
        {
            isActive = value;
            word.Colour = value ? Theme.Ink : Theme.White;
            sign?.Tint = word.Colour;
        }
    }

    protected override void Draw(Brush brush) => brush.Plate(Frame, isActive ? Active : Idle, Colour.White);
}

/// <summary>A slider with a white knob.</summary>
public class KnobSlider : Slider
{
    private static readonly Face Trough = Theme.Plate(Theme.Ink, 8), Filled = Theme.Filling(6);
    private static readonly Face Knob = Theme.Plate(Theme.White, 10).Raised(6, 14);

    public KnobSlider(string name, float value)
    {
        (Name, Width, Height) = (name, 640, 84);
        SetSilently(value);
    }

    protected override void Draw(Brush brush)
    {
        // The centre of the knob, which stays EndRoom away from both ends while Share goes from 0
        // to 1.
        float y = Frame.Center.Y, x = Frame.X + EndRoom + (Frame.Width - 2 * EndRoom) * Share;
        brush.Plate(new Rect(Frame.X, y - 14, Frame.Width, 28), Trough, Colour.White);
        // Ends 4 units to the right of the knob's centre. The knob hides that end, because it is
        // 44 wide and drawn last.
        brush.Plate(new Rect(Frame.X + 4, y - 10, x - Frame.X, 20), Filled, Colour.White);
        Vector2 size = new Vector2(44, 64) * (IsDragged ? 1.1f : 1);
        brush.Plate(new Rect(x - size.X / 2, y - size.Y / 2, size.X, size.Y), Knob, Colour.White);
    }
}
