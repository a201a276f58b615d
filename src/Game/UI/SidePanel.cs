using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>White, at the right edge: what is known of the thing that was chosen, and what can be done with it.</summary>
public sealed class SidePanel : Plate
{
    public const float Breadth = 510;
    private const float Slides = 0.33f, Hidden = 40;

    private static readonly Face Ground = Theme.Panel(Theme.White, 36).Raised(0, 60, 0.4f);

    public SidePanel() : base(Ground)
    {
        // Its other three corners lie beyond the edges of the window.
        (Right, Bottom, Top, Width, Solid, Visible) = (-Hidden, -Hidden, Theme.BelowBar, Breadth + Hidden, true, false);
    }

    public bool IsOpen { get; private set; }
    /// <summary>The keys leave it for what it tells of.</summary>
    public Func<Widget?>? Subject { get; set; }

    protected override Widget? FocusBeside(int x, int y) => x < 0 ? Subject?.Invoke() : null;

    /// <summary>Shows this instead of what was there; slides in when it was closed.</summary>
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
        this.Animate(Change.X, Width, 0, Slides);
    }

    public void Close()
    {
        if (!IsOpen && !Visible) return;
        IsOpen = false;
        this.Animate(Change.X, Offset.X, Width, Slides * 0.7f, Ease.In, then: () => Visible = IsOpen);
    }
}
