using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A white panel at the right edge with details of the selected thing, and what can be done with it.</summary>
public sealed class SidePanel : Plate
{
    public const float Breadth = 510;
    private const float SlideTime = 0.33f; // seconds
    private const float Hidden = 40; // width beyond the edge of the screen

    private static readonly Face Ground = Theme.Panel(Theme.White, 36).Raised(0, 60, 0.4f);

    public SidePanel() : base(Ground)
    {
        // Its other three corners are outside the window.
        (Right, Bottom, Top, Width, Solid, Visible) = (-Hidden, -Hidden, Theme.BelowBar, Breadth + Hidden, true, false);
    }

    public bool IsOpen { get; private set; }
    /// <summary>Where each arrow key leads from the panel. Null for whatever is there on the screen.</summary>
    public Func<int, int, Widget?>? Leads { get; init; }

    protected override Widget? FocusBeside(int x, int y) => Leads?.Invoke(x, y);

    /// <summary>Shows new content. Slides in if the panel was closed.</summary>
    public void Open(Widget content)
    {
        Children.Clear();
        Children.Add(new Group { Left = 0, Top = 0, Right = Hidden, Bottom = Hidden, Children = { content } });
        if (IsOpen)
        {
            content.Animate(Change.Alpha, 0, 1, Theme.Small);
            return;
        }
        (IsOpen, Visible) = (true, true);
        this.Animate(Change.X, Width, 0, SlideTime);
    }

    public void Close()
    {
        if (!IsOpen && !Visible) return;
        IsOpen = false;
        this.Animate(Change.X, Offset.X, Width, SlideTime * 0.7f, Ease.In, then: () => Visible = IsOpen);
    }
}
