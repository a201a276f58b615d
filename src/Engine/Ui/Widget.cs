using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>
/// A piece of the interface. Screens are trees of these, written as they look. Unset measures are
/// <see cref="Auto"/>: a widget without Left and Right stands in the middle of its parent, with both it stretches
/// between them, without a width it is as wide as its content; the same holds from top to bottom.
/// </summary>
public abstract partial class Widget
{
    public const float Auto = float.NaN;

    private float left = Auto, right = Auto, top = Auto, bottom = Auto, width = Auto, height = Auto, grow;
    private float widest = float.PositiveInfinity;
    private bool visible = true;

    protected Widget() => Children = new WidgetList(this);

    /// <summary>By it a test presses a button and a tutorial points at it.</summary>
    public string Name { get; set; } = "";
    public WidgetList Children { get; }
    public Widget? Parent { get; internal set; }
    public Canvas? Canvas { get; internal set; }

    // ---------------------------------------------------------------- place

    public float Left { get => left; set => Set(ref left, value); }
    public float Right { get => right; set => Set(ref right, value); }
    public float Top { get => top; set => Set(ref top, value); }
    public float Bottom { get => bottom; set => Set(ref bottom, value); }
    public float Width { get => width; set => Set(ref width, value); }
    public float Height { get => height; set => Set(ref height, value); }
    /// <summary>Share of the spare room in a <see cref="Row"/> or <see cref="Column"/>.</summary>
    public float Grow { get => grow; set => Set(ref grow, value); }
    /// <summary>A stretched widget wider than this stays in the middle.</summary>
    public float MaxWidth { get => widest; set => Set(ref widest, value); }

    /// <summary>Becomes smaller as a whole when it wants more room than there is, or than <see cref="MaxWidth"/>.</summary>
    public bool Shrinks { get; init; }

    /// <summary>All four sides at this distance from the parent's.</summary>
    public float Fill { set => Left = Right = Top = Bottom = value; }

    /// <summary>Hidden widgets take no room and no presses.</summary>
    public bool Visible
    {
        get => visible;
        set
        {
            if (visible == value) return;
            visible = value;
            Invalidate();
        }
    }

    /// <summary>Seen at all, with all parents and the canvas.</summary>
    public bool IsShown => Canvas is { IsOpen: true } && ShownBelowCanvas;

    private bool ShownBelowCanvas
    {
        get
        {
            for (Widget? w = this; w != null; w = w.Parent)
                if (!w.visible) return false;
            return true;
        }
    }

    /// <summary>Its way in when the canvas opens, and out when it closes. Without one it is simply there.</summary>
    public From? Comes { get; init; }

    /// <summary>The child that is seen first when they come one by one: of a long row some lie out of sight.</summary>
    protected internal virtual int FirstInSight => 0;

    // ---------------------------------------------------------------- what may change every frame without a new layout

    /// <summary>Opacity of this widget and all below it.</summary>
    public float Alpha { get; set; } = 1;
    public Vector2 Offset { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
    /// <summary>Degrees, clockwise.</summary>
    public float Rotation { get; set; }
    /// <summary>The point that scale and rotation leave where it is; 0..1 of the size.</summary>
    public Vector2 Pivot { get; set; } = new(0.5f, 0.5f);

    private bool IsMoved => Offset != Vector2.Zero || Scale != Vector2.One || Rotation != 0;

    private Matrix3x2 Transform
    {
        get
        {
            Vector2 pivot = new Vector2(Frame.X, Frame.Y) + Frame.Size * Pivot;
            return Matrix3x2.CreateScale(Scale, pivot) * Matrix3x2.CreateRotation(Rotation * (MathF.PI / 180), pivot)
                * Matrix3x2.CreateTranslation(Offset);
        }
    }

    // ---------------------------------------------------------------- layout

    /// <summary>Where the last layout has put it, before <see cref="Offset"/>, <see cref="Scale"/> and <see cref="Rotation"/>.</summary>
    public Rect Frame { get; private set; }

    /// <summary>Something has changed that moves other widgets too.</summary>
    public void Invalidate()
    {
        if (Canvas != null) Canvas.NeedsLayout = true;
    }

    private void Set(ref float field, float value)
    {
        if (field.Equals(value)) return;
        field = value;
        Invalidate();
    }

    /// <summary>Room that the content wants when it may be this wide.</summary>
    protected internal virtual Vector2 MeasureContent(float maxWidth)
    {
        Vector2 size = default;
        foreach (Widget child in Children.All)
            if (child.visible) size = Vector2.Max(size, child.Measure(maxWidth) + child.Margin);
        return size;
    }

    /// <summary>Places the children inside <see cref="Frame"/>.</summary>
    protected virtual void ArrangeContent()
    {
        foreach (Widget child in Children.All)
            if (child.visible) child.Arrange(Frame);
    }

    internal Vector2 Margin => new(Or0(left) + Or0(right), Or0(top) + Or0(bottom));

    protected static float Or0(float value) => float.IsNaN(value) ? 0 : value;

    internal Vector2 Measure(float maxWidth)
    {
        if (!float.IsNaN(width) && !float.IsNaN(height)) return new Vector2(width, height);
        Vector2 content = MeasureContent(float.IsNaN(width) ? MathF.Min(maxWidth - Margin.X, widest) : width);
        return new Vector2(float.IsNaN(width) ? content.X : width, float.IsNaN(height) ? content.Y : height);
    }

    /// <param name="alignX">Where it stands when neither side is set: 0 left, 0.5 middle, 1 right; Auto: stretched.</param>
    internal void Arrange(Rect room, float alignX = 0.5f, float alignY = 0.5f)
    {
        bool stretchX = float.IsNaN(width) && (float.IsNaN(alignX) || !float.IsNaN(left) && !float.IsNaN(right));
        bool stretchY = float.IsNaN(height) && (float.IsNaN(alignY) || !float.IsNaN(top) && !float.IsNaN(bottom));
        float w = MathF.Min(widest, room.Width - Margin.X), h = room.Height - Margin.Y;
        if (!stretchX || !stretchY)
        {
            Vector2 size = !float.IsNaN(width) && !float.IsNaN(height) ? new(width, height)
                : MeasureIn(stretchX ? w : float.NaN, room.Width);
            if (!stretchX) w = size.X;
            if (!stretchY) h = size.Y;
        }
        if (Shrinks) Scale = new Vector2(MathF.Min(1, MathF.Min(widest, room.Width - Margin.X) / MathF.Max(w, 1)));
        float x = Along(room.X, room.Width, left, right, w, alignX), y = Along(room.Y, room.Height, top, bottom, h, alignY);
        Place(new Rect(x, y, w, h));

        static float Along(float start, float length, float near, float far, float size, float align)
        {
            if (!float.IsNaN(near) && float.IsNaN(far)) return start + near;
            if (float.IsNaN(near) && !float.IsNaN(far)) return start + length - far - size;
            float from = start + Or0(near), room = length - Or0(near) - Or0(far);
            return from + (room - size) * (float.IsNaN(align) ? 0.5f : align);
        }
    }

    private Vector2 MeasureIn(float stretchedWidth, float maxWidth)
    {
        if (float.IsNaN(stretchedWidth)) return Measure(maxWidth);
        return new Vector2(stretchedWidth, float.IsNaN(height) ? MeasureContent(stretchedWidth).Y : height);
    }

    private void Place(Rect frame)
    {
        Frame = frame;
        ArrangeContent();
    }

    // ---------------------------------------------------------------- drawing

    /// <summary>Seconds, also while the game is paused: for what moves by itself. 0 on no screen.</summary>
    protected double Now => Canvas?.Root?.World.Time.UnscaledNow ?? 0;

    /// <summary>Draws this widget alone, below its children.</summary>
    protected virtual void Draw(Brush brush) { }

    /// <summary>Draws over its children.</summary>
    protected virtual void DrawOver(Brush brush) { }

    /// <summary>Children that reach beyond the frame are cut off there, for the eye and for presses.</summary>
    protected virtual bool ClipsChildren => false;
    protected virtual Rect ClipArea => Frame;
    /// <summary>Height above and below over which children fade instead of being cut off.</summary>
    protected virtual Vector2 ClipFade => default;

    /// <summary>Off: it lies out of sight, with all that reaches beyond its frame.</summary>
    protected virtual bool Paints(Widget child) => true;

    public void Paint(Brush brush)
    {
        if (!visible || Alpha <= 0) return;
        float alphaBefore = brush.Alpha;
        Matrix3x2 placeBefore = brush.Transform;
        brush.Alpha *= MathF.Min(Alpha, 1);
        if (IsMoved) brush.Transform = Transform * placeBefore;
        Draw(brush);
        if (StandsBeforeFocus && Canvas?.Root is { ShowsFocus: true } root && root.Focus == this) root.PaintFocus(brush, this, Frame);
        if (ClipsChildren) brush.PushClip(ClipArea);
        foreach (Widget child in Children.All)
            if (Paints(child)) child.Paint(brush);
        if (ClipsChildren) brush.PopClip(ClipFade);
        DrawOver(brush);
        brush.Transform = placeBefore;
        brush.Alpha = alphaBefore;
    }
}

/// <summary>Places its children by their own sides.</summary>
public class Group : Widget
{
    /// <summary>Takes the presses that none of its children wants, so that nothing behind reacts.</summary>
    public bool Solid { get; set; }
    protected internal override bool TakesPointer => Solid;
}

/// <summary>The children of a widget, lowest first.</summary>
public sealed class WidgetList(Widget owner) : IReadOnlyList<Widget>
{
    private readonly List<Widget> widgets = [];

    public int Count => widgets.Count;
    public Widget this[int index] => widgets[index];
    /// <summary>For layout and painting, which may not be disturbed by a widget that changes its own surroundings.</summary>
    internal ReadOnlySpan<Widget> All => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(widgets);

    public void Add(Widget child) => Insert(widgets.Count, child);

    /// <summary>Puts it behind all children from this place on.</summary>
    public void Insert(int index, Widget child)
    {
        child.Parent?.Children.Remove(child);
        widgets.Insert(Math.Min(index, widgets.Count), child);
        child.Parent = owner;
        Join(child, owner as Canvas ?? owner.Canvas);
        owner.Invalidate();
    }

    public void Remove(Widget child)
    {
        if (!widgets.Remove(child)) return;
        child.Parent = null;
        Join(child, null);
        owner.Invalidate();
    }

    public void Clear()
    {
        while (widgets.Count > 0) Remove(widgets[^1]);
    }

    private static void Join(Widget widget, Canvas? canvas)
    {
        widget.Canvas = canvas;
        foreach (Widget child in widget.Children.All) Join(child, canvas);
    }

    public List<Widget>.Enumerator GetEnumerator() => widgets.GetEnumerator();
    IEnumerator<Widget> IEnumerable<Widget>.GetEnumerator() => GetEnumerator();
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();
}
