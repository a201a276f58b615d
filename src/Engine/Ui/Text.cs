using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>Words on the screen.</summary>
public class Text : Widget
{
    /// <summary>A word that is too long shrinks to at least this share of its size. If that isn't enough, it is broken.</summary>
    private const float SmallestShrink = 0.7f;
    /// <summary>Minimum size of text in a small window.</summary>
    private const float LeastInSmallWindow = 26;

    private readonly TextLayout layout = new();
    private string value;
    private TextStyle style;
    private TextStyle? grown, setStyle;
    private bool stale = true, wraps;
    private float setWidth = float.PositiveInfinity, setAlign;

    public Text(string value, TextStyle style, Colour? colour = null)
    {
        (this.value, this.style) = (value, style);
        Colour = colour ?? Colour.White;
    }

    public string Value
    {
        get => value;
        set
        {
            if (this.value == value) return;
            this.value = value;
            Refresh();
        }
    }

    public TextStyle Style
    {
        get => style;
        set
        {
            if (style == value) return;
            (style, grown) = (value, null);
            Refresh();
        }
    }

    public Colour Colour { get; set; }
    public Align Align { get; set; } = Align.Start;
    /// <summary>Breaks the text into lines that fit the width. Otherwise, a text that is too long gets smaller.</summary>
    public bool Wraps { get => wraps; set { wraps = value; Refresh(); } }

    /// <summary>Width of the text on a single line.</summary>
    public float PreferredWidth => Natural(float.PositiveInfinity).X;

    /// <summary>Current size of its lines, even if they extend beyond the widget.</summary>
    public float WrittenHeight => layout.Size.Y;
    public float WrittenWidth => layout.Size.X;

    /// <summary>0 left, 1 right.</summary>
    internal float AlignShare => Align switch { Align.Center => 0.5f, Align.End => 1, _ => 0 };

    private void Refresh()
    {
        // If the size stays the same, no layout is needed. This makes clocks with equal digits cheap.
        Vector2 before = layout.Size;
        stale = true;
        if (Canvas == null) return;
        if (!float.IsNaN(Width) && !wraps) ArrangeContent();
        else if (Natural(setWidth) != before) Invalidate();
    }

    private TextStyle Shown => style.Size < LeastInSmallWindow && Canvas?.Root is { IsSmallWindow: true }
        ? grown ??= style.Sized(LeastInSmallWindow) : style;

    private Vector2 Natural(float maxWidth)
    {
        TextStyle shown = Shown;
        if (stale || maxWidth != setWidth || setAlign != AlignShare || setStyle != shown)
        {
            Write(shown, maxWidth);
            (stale, setWidth, setAlign, setStyle) = (false, maxWidth, AlignShare, shown);
        }
        return layout.Size;
    }

    /// <summary>Breaks the text for this width. If a single word is too long, the whole text gets smaller.</summary>
    private void Write(TextStyle wanted, float room)
    {
        layout.Set(value, wanted, room, AlignShare);
        if (layout.Size.X > room + 1 && room > 0) layout.Set(value, wanted.Sized(wanted.Size * room / layout.Size.X), room, AlignShare);
    }

    /// <summary>With a <see cref="Widget.MaxWidth"/>, it asks for no more than that and gets smaller.</summary>
    protected internal override Vector2 MeasureContent(float maxWidth)
    {
        if (wraps) return Natural(maxWidth);
        Vector2 size = Natural(float.PositiveInfinity);
        if (Shrinks) return size;
        return new Vector2(MathF.Min(size.X, MaxWidth), size.X <= maxWidth + 0.5f ? size.Y : MathF.Max(size.Y, Squeeze(maxWidth)));
    }

    protected override void ArrangeContent()
    {
        if (wraps)
        {
            Natural(Frame.Width + 0.5f); // a rounding error must not break a line that just fits
            return;
        }
        Squeeze(Frame.Width);
    }

    /// <summary>Tries one line first, then several if the text would get too small. Returns the height.</summary>
    private float Squeeze(float room)
    {
        float natural = Natural(float.PositiveInfinity).X;
        if (natural <= room + 0.5f || room <= 0) return layout.Size.Y;
        float shrink = room / natural;
        bool breaks = shrink < SmallestShrink && value.Contains(' ');
        TextStyle smaller = Shown.Sized(Shown.Size * MathF.Max(shrink, breaks ? SmallestShrink : 0));
        Write(smaller, breaks ? room : float.PositiveInfinity);
        stale = true; // the next measurement starts with the full size again
        return layout.Size.Y;
    }

    protected override void Draw(Brush brush)
    {
        if (value.Length == 0) return;
        Vector2 room = Frame.Size - layout.Size;
        brush.Text(layout, new Vector2(Frame.X + room.X * AlignShare, Frame.Y + room.Y / 2), Colour);
    }
}
