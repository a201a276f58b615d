using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Ui;

/// <summary>Shows a part of a child that is larger than itself. It scrolls by dragging, with the wheel, or to the focused item.</summary>
public class ScrollView : Widget
{
    private const float Friction = 4, WheelStep = 160;
    /// <summary>How quickly it scrolls to a target.</summary>
    private const float Pull = 14;

    private Vector2 position;
    private Vector2? goal;

    public ScrollView() => IsUpright = true;

    public bool Horizontal { get; init; }
    public bool Vertical { get; init; } = true;
    /// <summary>Canvas units per second. After a drag it slows down gradually.</summary>
    public Vector2 Velocity { get; set; }
    /// <summary>The item that gets the focus when keys enter from outside. Null: the closest one.</summary>
    public Func<Widget?>? Entrance { get; init; }

    // ---------------------------------------------------------------- there is more

    private const float BarWidth = 8, BarInset = 6, ShortestBar = 60, LongestFade = 64;
    private static readonly Face BarFace = new(Colour.White.Fade(0.5f)) { Radius = BarWidth / 2 };

    protected override void DrawOver(Brush brush)
    {
        if (Horizontal || Range.Y <= 1) return;
        float way = Frame.Height - 2 * BarInset, length = MathF.Max(ShortestBar, way * Frame.Height / (Frame.Height + Range.Y));
        float top = Frame.Y + BarInset + (way - length) * position.Y / Range.Y;
        brush.Plate(new Rect(Frame.Right - BarWidth - BarInset, top, BarWidth, length), BarFace, Colour.White);
    }

    /// <summary>Fades at edges where the list continues, but not at its ends.</summary>
    protected override Vector2 ClipFade =>
        Horizontal ? default : Vector2.Min(new Vector2(position.Y, Range.Y - position.Y), new Vector2(LongestFade));

    protected override bool ClipsChildren => true;

    /// <summary>Only clips in the scrolling direction. Across it, the frame around the focused item may extend beyond the view.</summary>
    protected override Rect ClipArea
    {
        get
        {
            float x = Horizontal ? 0 : UiRoot.FocusReach, y = Vertical ? 0 : UiRoot.FocusReach;
            return new Rect(Frame.X - x, Frame.Y - y, Frame.Width + 2 * x, Frame.Height + 2 * y);
        }
    }

    protected internal override bool TakesPointer => true;

    /// <summary>If a list contains nothing to press, the keys scroll it.</summary>
    protected internal override bool TakesFocus => Range != Vector2.Zero && !HasFocusable(Content!);

    private static bool HasFocusable(Widget below)
    {
        foreach (Widget child in below.Children)
            if (child.Visible && (child.TakesFocus || HasFocusable(child))) return true;
        return false;
    }

    protected internal override bool OnArrow(int x, int y)
    {
        Vector2 before = position;
        Position += new Vector2(Horizontal ? x : 0, Vertical ? y : 0) * WheelStep;
        return position != before;
    }

    private Widget? Content => Children.Count > 0 ? Children[0] : null;
    public Vector2 Range => Content is { } c ? Vector2.Max(Vector2.Zero, c.Frame.Size - Frame.Size) : Vector2.Zero;

    /// <summary>Length of the hidden part on the left and at the top.</summary>
    public Vector2 Position
    {
        get => position;
        set
        {
            Vector2 to = Vector2.Clamp(value, Vector2.Zero, Range);
            if (to == position) return;
            position = to;
            if (Content is { } content) content.Offset = -position;
            OnMoved();
        }
    }

    protected virtual void OnMoved() { }

    /// <summary>Also works if the content was only added a moment ago.</summary>
    public void ScrollToCenter(Widget item)
    {
        Canvas?.Root?.Layout();
        (Velocity, goal) = (Vector2.Zero, null);
        Position = CentreOf(item);
    }

    /// <summary>The scroll position that centres an item, within the limits.</summary>
    protected Vector2 CentreOf(Widget item) => Content is not { } content ? position
        : Vector2.Clamp(item.Frame.Center - new Vector2(content.Frame.X, content.Frame.Y) - Frame.Size / 2, Vector2.Zero, Range);

    /// <summary>The keys have selected an item in the list.</summary>
    protected internal virtual void Reveal(Widget inside) => GlideTo(inside);

    public virtual void GlideTo(Widget item) => GlideTo(CentreOf(item));

    /// <summary>Scrolls smoothly, unless the list isn't visible.</summary>
    public void GlideTo(Vector2 place)
    {
        Velocity = Vector2.Zero;
        if (Canvas?.Root is not { } root) Position = place;
        else
        {
            goal = place;
            root.Glides(this);
        }
    }

    public bool IsGliding => goal != null || Velocity != Vector2.Zero;

    protected internal override Vector2 MeasureContent(float maxWidth) =>
        base.MeasureContent(Horizontal ? float.PositiveInfinity : maxWidth);

    protected override void ArrangeContent()
    {
        if (Content is not { } content) return;
        Vector2 size = content.Measure(Horizontal ? float.PositiveInfinity : Frame.Width) + content.Margin;
        content.Arrange(new Rect(Frame.X, Frame.Y,
            Horizontal ? MathF.Max(size.X, Frame.Width) : Frame.Width, Vertical ? MathF.Max(size.Y, Frame.Height) : Frame.Height),
            Horizontal ? 0 : Auto, Vertical ? 0 : Auto);
        Position = position;
    }

    internal bool Wants(Vector2 drag) =>
        Horizontal && Range.X > 0 && MathF.Abs(drag.X) > MathF.Abs(drag.Y) || Vertical && Range.Y > 0 && MathF.Abs(drag.Y) >= MathF.Abs(drag.X);

    /// <summary>Scrolls smoothly in the longer direction. Several notches add up.</summary>
    protected internal virtual void Wheel(float steps)
    {
        Vector2 way = Vertical && Range.Y >= Range.X ? Vector2.UnitY : Vector2.UnitX;
        GlideTo(Vector2.Clamp((goal ?? position) - way * steps * WheelStep, Vector2.Zero, Range));
    }

    protected internal override void OnPointerDown(Vector2 point) => Stop();

    /// <summary>Any press inside stops scrolling, so that the target stays under the pointer.</summary>
    internal void Stop() => (Velocity, goal) = (Vector2.Zero, null);

    /// <summary>Where it would stop by itself after being released.</summary>
    protected Vector2 RunsOutAt => position - Velocity / Friction;

    /// <summary>Called in every frame of a drag, so a finger that rests before the release leaves no speed.</summary>
    protected internal override void OnPointerDrag(Vector2 point, Vector2 move)
    {
        Vector2 way = new(Horizontal ? move.X : 0, Vertical ? move.Y : 0);
        Position -= way;
        float dt = Canvas?.Root?.World.Time.UnscaledDeltaTime ?? 0;
        if (dt > 0) Velocity = Vector2.Lerp(Velocity, way / dt, 0.4f);
    }

    internal void Glide(float dt)
    {
        if (goal is { } place)
        {
            Vector2 before = position;
            Position = Vector2.Lerp(position, place, 1 - MathF.Exp(-Pull * dt));
            if (Vector2.DistanceSquared(position, place) < 1 || position == before) (Position, goal) = (place, null);
            return;
        }
        if (Velocity.LengthSquared() < 25) { Velocity = Vector2.Zero; return; }
        Vector2 last = position;
        Position -= Velocity * dt;
        Velocity = position == last ? Vector2.Zero : Velocity * MathF.Exp(-Friction * dt);
    }
}
