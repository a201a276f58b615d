using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI.Maps;

/// <summary>
/// A map of nodes and lines, larger than the window. It can be dragged, scrolled and navigated with the arrow keys. Its size is fixed, and it is
/// centred if the window is larger.
/// </summary>
public sealed class MapView : ScrollView
{
    private const float TapReach = 12;
    /// <summary>Cosine of 60 degrees: nodes farther to the side aren't in the direction of the pressed key.</summary>
    private const float Ahead = 0.5f;

    private readonly Group lines = new(), nodes = new();
    private float dragged;

    public MapView(Vector2 board)
    {
        (Fill, Horizontal, Vertical) = (0, true, board.Y > UiRoot.ReferenceHeight);
        Group ground = new() { Width = board.X, Height = board.Y, Children = { lines, nodes } };
        lines.Fill = nodes.Fill = 0;
        Children.Add(new Centred(this) { Children = { ground } });
    }

    /// <summary>A layer below the nodes that moves with them.</summary>
    public Group Ground => lines;

    /// <summary>Width covered on the right, where selected nodes must not be hidden.</summary>
    public float CoveredRight { get; set; }
    public float CoveredTop { get; set; }
    /// <summary>Called for a press on the map itself, not for dragging.</summary>
    public Action? Tapped { get; set; }
    public bool IsHeld { get; private set; }
    /// <summary>Turns the page, if the map has pages.</summary>
    public Action<int>? Leafed { get; init; }

    public void Add(MapNode node) => nodes.Children.Add(node);
    public void Add(MapLine line) => lines.Children.Add(line);

    public void Clear()
    {
        nodes.Children.Clear();
        lines.Children.Clear();
    }

    /// <summary>How far the map must move to centre this node in the uncovered part.</summary>
    private Vector2 PlaceFor(Widget node)
    {
        Rect table = Children[0].Frame;
        Vector2 onTable = MiddleOf(node) - new Vector2(table.X, table.Y);
        Vector2 middle = new Vector2(Frame.Width - CoveredRight, Frame.Height + CoveredTop) / 2;
        return Vector2.Clamp(onTable - middle, Vector2.Zero, Range);
    }

    private static Vector2 MiddleOf(Widget node) =>
        node.Frame.Center + (node is MapNode { SeenWith: { } x } one ? new Vector2(x - one.At.X, 0) : default);

    /// <summary>Draws this node in front of all others.</summary>
    public void Raise(MapNode node)
    {
        nodes.Children.Remove(node);
        nodes.Children.Add(node);
    }

    public bool Shows(Widget node) => node.Frame.X - Position.X > Frame.X && node.Frame.Right - Position.X < Frame.Right - CoveredRight / 2;

    public void ScrollInstantFocus(Widget node)
    {
        Canvas?.Root?.Layout();
        Velocity = Vector2.Zero;
        Position = PlaceFor(node);
    }

    public override void GlideTo(Widget node)
    {
        Canvas?.Root?.Layout();
        GlideTo(PlaceFor(node));
    }

    /// <summary>Scrolls to a node selected with the arrow keys.</summary>
    protected override void Reveal(Widget inside) => GlideTo(PlaceFor(inside));

    protected override Widget? FocusBeside(int x, int y) => Canvas?.Root?.Focus is MapNode here ? Beside(here, x, y) : null;

    /// <summary>The arrow keys follow the lines: picks the connected node that is most in this direction.</summary>
    public MapNode? Beside(MapNode here, int x, int y)
    {
        float Leads(MapNode there) => Vector2.Dot(Vector2.Normalize(there.At - here.At), new Vector2(x, y));
        return nodes.Children.Cast<MapNode>().Where(there => IsJoined(here, there) && Leads(there) > Ahead).MaxBy(Leads);
    }

    private bool IsJoined(MapNode a, MapNode b) => a != b && lines.Children.OfType<MapLine>().Any(line => line.Joins(a.At, b.At));

    /// <summary>Q and E, or the shoulder buttons, move one page, to the node closest to its centre.</summary>
    protected override bool OnTurn(int way)
    {
        if (Range.X <= 0 || Canvas?.Root is not { } root || nodes.Children.Count == 0 && Leafed == null) return false;
        PlayClick();
        if (Leafed != null)
        {
            Leafed(way);
            return true;
        }
        float open = Frame.Width - CoveredRight, wanted = Frame.X + Position.X + open * (0.5f + way);
        MapNode nearest = nodes.Children.Cast<MapNode>().MinBy(n => MathF.Abs(n.Frame.Center.X - wanted))!;
        root.Focus = nearest;
        GlideTo(PlaceFor(nearest));
        nearest.Reached?.Invoke(); // as with the arrow keys
        return true;
    }

    protected override void Wheel(float steps)
    {
        if (Leafed == null) base.Wheel(steps);
        else if (!IsGliding) Leafed(-MathF.Sign(steps)); // one page at a time, however far the wheel turned
    }

    protected override void OnMoved()
    {
        if (!Vertical) return;
        FadeBelowTopBar(nodes, from: -40, over: 40); // the next node is seen approaching
        FadeBelowTopBar(lines, from: 0, over: 60);
    }

    /// <param name="from">Distance below the bar's edge at which widgets start to appear.</param>
    private void FadeBelowTopBar(Group all, float from, float over)
    {
        float edge = CoveredTop + Position.Y + Frame.Y + from;
        for (int i = 0; i < all.Children.Count; i++) all.Children[i].Alpha = Math.Clamp((all.Children[i].Frame.Y - edge) / over, 0, 1);
    }

    /// <summary>Waits until the map has stopped moving.</summary>
    public Wait Rest() => Wait.Until(() => !IsGliding);

    protected override void OnPointerDown(Vector2 point)
    {
        base.OnPointerDown(point);
        (IsHeld, dragged) = (true, 0);
    }

    protected override void OnPointerDrag(Vector2 point, Vector2 move)
    {
        base.OnPointerDrag(point, move);
        dragged += move.Length();
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        base.OnPointerUp(point, inside);
        IsHeld = false;
        if (inside && dragged < TapReach) Tapped?.Invoke();
    }
}
