using System.Numerics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI.Maps;

/// <summary>
/// A map of nodes and lines, larger than the window: dragged, wheeled, walked over with the arrow keys. Nodes stand on a board
/// of a fixed size; the board stands in the middle when the window has room to spare.
/// </summary>
public sealed class MapView : ScrollView
{
    private const float Glides = 0.5f, TapReach = 12;

    private readonly Group lines = new(), nodes = new();
    private Vector2 from, to;
    private float dragged;
    private double glidesSince = double.NegativeInfinity;

    public MapView(Vector2 board)
    {
        (Fill, Horizontal, Vertical) = (0, true, board.Y > UiRoot.ReferenceHeight);
        Group ground = new() { Width = board.X, Height = board.Y, Children = { lines, nodes } };
        lines.Fill = nodes.Fill = 0;
        Children.Add(new Group { Children = { ground } });
    }

    /// <summary>Under the nodes, moving with them.</summary>
    public Group Ground => lines;

    /// <summary>What covers the map at the right, so that a node in focus is not behind it.</summary>
    public float CoveredRight { get; set; }
    public float CoveredTop { get; set; }
    /// <summary>A press on the map itself, not a drag.</summary>
    public Action? Tapped { get; set; }
    public bool IsHeld { get; private set; }
    public bool IsGliding => Now - glidesSince < Glides;

    public void Add(MapNode node) => nodes.Children.Add(node);
    public void Add(MapLine line) => lines.Children.Add(line);

    public void Clear()
    {
        nodes.Children.Clear();
        lines.Children.Clear();
    }

    private double Now => Canvas?.Root?.World.Time.UnscaledNow ?? 0;

    private Vector2 PlaceFor(Widget node) =>
        Vector2.Clamp(node.Frame.Center - new Vector2(Children[0].Frame.X, Children[0].Frame.Y) - new Vector2(Frame.Width - CoveredRight, Frame.Height + CoveredTop) / 2, Vector2.Zero, Range);

    public void JumpTo(Widget node)
    {
        Canvas?.Root?.Layout();
        (Velocity, glidesSince) = (Vector2.Zero, double.NegativeInfinity);
        Position = PlaceFor(node);
    }

    public void GlideTo(Widget node)
    {
        Canvas?.Root?.Layout();
        GlideTo(PlaceFor(node));
    }

    public void GlideTo(Vector2 position)
    {
        Velocity = Vector2.Zero;
        (from, to, glidesSince) = (Position, Vector2.Clamp(position, Vector2.Zero, Range), Now);
    }

    /// <summary>Once a frame by the screen that shows the map.</summary>
    public void Step()
    {
        if (Vertical) FadeBelowTopBar(nodes);
        if (Vertical) FadeBelowTopBar(lines);
        if (double.IsNegativeInfinity(glidesSince)) return;
        float t = Math.Clamp((float)(Now - glidesSince) / Glides, 0, 1);
        Position = Vector2.Lerp(from, to, t * t * (3 - 2 * t));
        if (t >= 1) glidesSince = double.NegativeInfinity;
    }

    private void FadeBelowTopBar(Group all)
    {
        float edge = CoveredTop + Position.Y + Frame.Y;
        for (int i = 0; i < all.Children.Count; i++)
            all.Children[i].Alpha = Math.Clamp((all.Children[i].Frame.Center.Y - edge) / 70 + 0.4f, 0, 1);
    }

    /// <summary>For a sequence that goes on when the map has come to rest.</summary>
    public Wait Rest() => Wait.Until(() => !IsGliding);

    protected override void OnPointerDown(Vector2 point)
    {
        base.OnPointerDown(point);
        (IsHeld, dragged, glidesSince) = (true, 0, double.NegativeInfinity);
    }

    protected override void OnPointerDrag(Vector2 point, Vector2 move)
    {
        base.OnPointerDrag(point, move);
        (dragged, glidesSince) = (dragged + move.Length(), double.NegativeInfinity);
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        base.OnPointerUp(point, inside);
        IsHeld = false;
        if (inside && dragged < TapReach) Tapped?.Invoke();
    }
}
