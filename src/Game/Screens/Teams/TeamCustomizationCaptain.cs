using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>The captain's badge. It can be dragged along the rows, or moved with up and down, and snaps to the nearest player.</summary>
public sealed class TeamCustomizationCaptain : Button
{
    public const float Size = 84;
    private const float Held = 1.2f;

    private static readonly Face Badge = Theme.Disc(Gradient.Down((0, Colour.Hex("#FFE44D")), (0.55f, Theme.Sun), (1, Colour.Hex("#FFC400"))))
        .Raised(16, 24, 0.45f) with { EdgeDepth = 8, Edge = Theme.SunEdge };

    private readonly int places;
    private bool dragging;

    public TeamCustomizationCaptain(int places)
    {
        (Name, Width, Height, IsUpright, this.places) = ("captain", Size, Size, true, places);
        Children.Add(new Text("C", Theme.Name(46, 900), Theme.Ink), Widgets.Icon(Icons.Up, 24), Widgets.Icon(Icons.Down, 24));
        (Children[1].Top, Children[2].Bottom) = (-32, -42);
    }

    public int Current { get; private set; }

    /// <summary>Distance between two rows.</summary>
    public float Step
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            SetCurrentCaptain(Current);
        }
    }

    /// <summary>Called while it is dragged and when it is released. The arguments are the nearest row, and whether it is still held.</summary>
    public Action<int, bool>? Moved { get; set; }

    private int Nearest => Math.Clamp((int)MathF.Ceiling(Offset.Y / Step - 0.5f), 0, places - 1); // in the middle between two, the upper one

    public void SetCurrentCaptain(int index, bool atOnce = true)
    {
        Current = Math.Clamp(index, 0, places - 1);
        this.Animate(Change.Y, atOnce ? Current * Step : Offset.Y, Current * Step, atOnce ? 0 : Theme.Standard);
    }

    protected override void OnPointerDown(Vector2 point)
    {
        dragging = true;
        this.StopMotion();
        this.Animate(Change.Scale, Scale.X, Held, Theme.Small);
        Moved?.Invoke(Nearest, true);
    }

    protected override void OnPointerDrag(Vector2 point, Vector2 move)
    {
        if (!dragging) return;
        Offset = Offset with { Y = Math.Clamp(Offset.Y + move.Y, 0, (places - 1) * Step) };
        Moved?.Invoke(Nearest, true);
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (!dragging) return;
        dragging = false;
        this.Animate(Change.Scale, Scale.X, 1, Theme.Small);
        SetCurrentCaptain(Nearest, atOnce: false);
        Moved?.Invoke(Current, false);
    }

    protected override void OnTouched() { }

    protected override bool OnArrow(int x, int y)
    {
        int to = Current + y;
        if (y == 0 || to < 0 || to >= places) return false;
        SetCurrentCaptain(to, atOnce: false);
        Moved?.Invoke(to, false);
        return true;
    }

    protected override void Draw(Brush brush) => brush.Plate(Frame, Badge, Colour.White);
}
