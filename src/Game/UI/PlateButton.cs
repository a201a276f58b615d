using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A plate, and a text colour that is readable on it.</summary>
public sealed record ButtonLook(Face Face, Colour Ink)
{
    /// <summary>Most of the edge disappears when the button is pressed.</summary>
    internal Face Pressed { get; } = Face with
    {
        EdgeDepth = Face.EdgeDepth - PlateButton.Travel, Edge = Face.EdgeDepth > PlateButton.Travel ? Face.Edge : null,
    };
}

/// <summary>A slanted button with an edge that gives way when pressed. It looks locked when disabled.</summary>
public class PlateButton : Button
{
    internal const float Travel = 8;
    private const float UsualHeight = 104, SquareSize = 88, CaptionHeight = 52, CaptionReach = CaptionHeight + 20;
    /// <summary>Seconds between two reflections that draw attention to the yellow button.</summary>
    private const float ShineEvery = 5;
    private const float Padding = 56, LeastPadding = 28, Gap = 20, SignSize = 40, CapHeight = 52, CapPadding = 16;

    private static readonly Face Glow = Theme.Plate(Colour.White.Fade(0.08f), 18),
        CaptionPlate = Theme.Plate(Theme.Ink, 12).Raised(8, 16) with { RimWidth = 3, Rim = Theme.Haze };

    private readonly ButtonLook look;
    private readonly Text? word;
    private readonly Image? sign;
    /// <summary>Names the key that presses it.</summary>
    private Text? key;
    private Plate? cap;
    /// <summary>Explains an icon without text. Shown beside the button while it is pointed at or selected.</summary>
    private readonly Plate? caption;

    /// <summary>Creates an empty button; add its content as children.</summary>
    public PlateButton(string name, ButtonLook look) => (Name, this.look, IsMain) = (name, look, look == Theme.SunButton);

    /// <summary>A button with a text, and optionally an icon after it.</summary>
    public PlateButton(string name, string text, ButtonLook look, float size = 46, Texture? icon = null) : this(name, look)
    {
        word = new Text(text, Theme.Display(size), look.Ink) { Align = Align.Center };
        var content = new Row(Gap) { Justify = Align.Center, Padding = new Vector2(LeastPadding, 0), Fill = 0, Children = { word } };
        if (icon != null) content.Children.Add(sign = Widgets.Icon(icon, SignSize, look.Ink));
        Children.Add(content);
    }

    /// <summary>A dark square button with one icon.</summary>
    /// <param name="meaning">Key of the text that explains the icon. Null if everybody knows it.</param>
    public PlateButton(string name, Texture icon, string? meaning = null) : this(name, Theme.DarkButton)
    {
        (Width, Height) = (SquareSize, SquareSize);
        Children.Add(sign = Widgets.Icon(icon, SignSize, look.Ink));
        if (meaning == null) return;
        Children.Add(caption = new Plate(CaptionPlate)
        {
            Height = CaptionHeight, Visible = false,
            Children = { new Text(Loc.Get(meaning), Theme.Name(26)) { Left = 24, Right = 24 } },
        });
    }

    private ButtonLook Look => Enabled ? look : look == Theme.DarkButton ? Theme.SpentButton : Theme.LockedButton;

    public string Text { set => word!.Value = value; }
    public Texture Icon { set => sign!.Texture = value; }

    /// <summary>Names the key that presses it, for players with keys and while it is selected. Call this in every frame.</summary>
    public void NameKey(InputState hands)
    {
        if (cap == null)
        {
            key = new Text("", new TextStyle(30, 800), Theme.Ink) { Left = CapPadding, Right = CapPadding };
            word!.Parent!.Children.Insert(0, cap = Signs.KeyCap(key, CapHeight));
        }
        cap.Visible = PlayerSettings.GoesOnByKey(hands) && Canvas?.Root?.Focus == this;
        key!.Value = hands.LastSource == InputSource.Gamepad ? "A" : Loc.Get("key_space");
    }

    protected override void OnEnabledChanged()
    {
        if (word != null) word.Colour = Look.Ink;
        if (sign != null) sign.Tint = Look.Ink;
    }

    protected override Vector2 MeasureContent(float maxWidth)
    {
        if (word == null) return Vector2.Max(base.MeasureContent(maxWidth), new Vector2(0, UsualHeight));
        return new Vector2(MathF.Min(MaxWidth, word.PreferredWidth + 2 * Padding + (sign == null ? 0 : Gap + SignSize)), UsualHeight);
    }

    /// <summary>If the text is too long, the icon is hidden first, and then the text shrinks.</summary>
    protected override void ArrangeContent()
    {
        if (word != null)
        {
            float room = Frame.Width - 2 * LeastPadding - (cap is { Visible: true } ? key!.PreferredWidth + 2 * CapPadding + Gap : 0), beside = room - Gap - SignSize;
            if (sign != null) sign.Visible = word.PreferredWidth <= beside;
            word.MaxWidth = sign is { Visible: true } ? beside : room;
        }
        base.ArrangeContent();
    }

    protected override void OnTouched()
    {
        base.OnTouched();
        this.Animate(Change.Y, Offset.Y, IsPressed ? Travel : 0, Feel);
    }

    protected override void GiveWay() => this.Animate(Change.Y, Travel, 0, 2 * Feel);

    protected override void OnAimed(bool isIt)
    {
        if (caption == null) return;
        caption.Visible = isIt;
        bool isAtFoot = Canvas is { } canvas && Seen.Center.Y > canvas.Frame.Height / 2; // no room below the button
        (caption.Top, caption.Bottom) = isAtFoot ? (-CaptionReach, Auto) : (Auto, -CaptionReach);
    }

    /// <summary>Its edge can be pressed too.</summary>
    protected override bool Touches(Vector2 point) => (Frame with { Height = Frame.Height + Look.Face.EdgeDepth }).Contains(point);

    protected override Rect Outline => Seen with { Height = Seen.Height + Look.Face.EdgeDepth };

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, IsPressed ? Look.Pressed : Look.Face, Colour.White);
        if (IsPressed || !Enabled) return;
        if (IsHovered) brush.Plate(Frame, Glow, Colour.White);
        else if (look == Theme.SunButton) Shine.Draw(brush, this, ShineEvery);
    }
}
