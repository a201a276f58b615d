using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>
/// An element of the interface. Screens are trees of widgets. Sizes that aren't set are <see cref="Auto"/>: without Left and Right, a widget is
/// centred in its parent; with both, it is stretched between them; without a width, it is as wide as its content. The same applies vertically.
/// </summary>
public abstract partial class Widget
{
    public const float Auto = float.NaN;

    private float left = Auto, right = Auto, top = Auto, bottom = Auto, width = Auto, height = Auto, grow;
    private float widest = float.PositiveInfinity;
    private bool visible = true;

    protected Widget() => Children = new WidgetList(this);

    /// <summary>Used by tests to press buttons, and by tutorials to point at them.</summary>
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
    /// <summary>Its share of the remaining space in a <see cref="Row"/> or <see cref="Column"/>.</summary>
    public float Grow { get => grow; set => Set(ref grow, value); }
    /// <summary>Maximum width of a stretched widget, which is then centred.</summary>
    public float MaxWidth { get => widest; set => Set(ref widest, value); }

    /// <summary>Gets smaller as a whole if it needs more space than there is, or than <see cref="MaxWidth"/>.</summary>
    public bool Shrinks { get; init; }

    /// <summary>Sets the distance from all four sides of the parent.</summary>
    public float Fill { set => Left = Right = Top = Bottom = value; }

    /// <summary>Hidden widgets take up no space and receive no presses.</summary>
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

    /// <summary>Visible, including all its parents and the canvas.</summary>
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

    /// <summary>Its animation when the canvas opens, and reversed when it closes. Null: none.</summary>
    public From? Comes { get; init; }

    /// <summary>The first visible child, for animating children one by one. In a long row, some are scrolled out of view.</summary>
    protected internal virtual int FirstInSight => 0;

    // ---------------------------------------------------------------- what may change every frame without a new layout

    /// <summary>Opacity of the widget and its children.</summary>
    public float Alpha { get; set; } = 1;
    public Vector2 Offset { get; set; }
    public Vector2 Scale { get; set; } = Vector2.One;
    /// <summary>Degrees, clockwise.</summary>
    public float Rotation { get; set; }
    /// <summary>The centre of scaling and rotation, from 0 to 1 of the size.</summary>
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

    /// <summary>Its position after the last layout, before <see cref="Offset"/>, <see cref="Scale"/> and <see cref="Rotation"/>.</summary>
    public Rect Frame { get; private set; }

    /// <summary>Call this after a change that affects the layout.</summary>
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

    /// <summary>Size of the content, if it may be this wide.</summary>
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

    /// <param name="alignX">Alignment if neither side is set: 0 left, 0.5 centre, 1 right. Auto: stretched.</param>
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

    /// <summary>Seconds, which also advance while the game is paused. For continuous animations. 0 if it isn't on a screen.</summary>
    protected double Now => Canvas?.Root?.World.Time.UnscaledNow ?? 0;

    /// <summary>Draws only this widget, below its children.</summary>
    protected virtual void Draw(Brush brush) { }

    /// <summary>Draws over its children.</summary>
    protected virtual void DrawOver(Brush brush) { }

    /// <summary>Cuts off children beyond the frame, both for drawing and for presses.</summary>
    protected virtual bool ClipsChildren => false;
    protected virtual Rect ClipArea => Frame;
    /// <summary>Height at the top and bottom where children fade instead of being cut off.</summary>
    protected virtual Vector2 ClipFade => default;

    /// <summary>False if the child is completely out of view, including parts beyond its frame.</summary>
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
    /// <summary>Receives presses that none of its children uses, so that nothing behind it reacts.</summary>
    public bool Solid { get; set; }
    protected internal override bool TakesPointer => Solid;
}

/// <summary>The children of a widget, the lowest first.</summary>
public sealed class WidgetList(Widget owner) : IReadOnlyList<Widget>
{
    private readonly List<Widget> widgets = [];

    public int Count => widgets.Count;
    public Widget this[int index] => widgets[index];
    /// <summary>For layout and drawing, which must continue even if a widget changes the list.</summary>
    internal ReadOnlySpan<Widget> All => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(widgets);

    public void Add(Widget child) => Insert(widgets.Count, child);

    public void Add(params ReadOnlySpan<Widget> all)
    {
        foreach (Widget child in all) Add(child);
    }

    /// <summary>Inserts it below all children from this index on.</summary>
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
