using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>
/// A row of things of which one is chosen. It can be dragged, scrolled, and moved with the arrow keys or the arrows of a <see cref="CarouselFoot"/>.
/// It always stops with the chosen one in the middle, as far as the ends allow.
/// </summary>
public class Carousel : ScrollView
{
    private readonly Row row;

    public Carousel(float gap = 30, float ends = Theme.MarginX)
    {
        (Horizontal, Vertical) = (true, false);
        Children.Add(row = new Cards(this, gap) { Padding = new Vector2(ends, 0), Align = Align.Stretch, Comes = From.Below.OneByOne });
    }

    /// <summary>Only draws the visible part of a long row.</summary>
    private sealed class Cards(Carousel window, float gap) : Row(gap)
    {
        private const float ReachesBeyond = 120;
        private const int BeforeChosen = 2;

        protected override int FirstInSight => Math.Max(0, window.Chosen - BeforeChosen);

        protected override bool Paints(Widget child)
        {
            Rect card = child.Seen, seen = window.Seen;
            return card.Right + ReachesBeyond > seen.X && card.X - ReachesBeyond < seen.Right;
        }
    }

    public WidgetList Items => row.Children;
    public int Chosen { get; private set; }
    private const int Few = 12;
    /// <summary>How many things one page moves. 1 if there are only a few.</summary>
    internal int Page => Items.Count < Few ? 1 : Math.Max(1, (int)(Frame.Width / (Items[1].Frame.X - Items[0].Frame.X)) - 2);
    public Action<int>? Changed { get; set; }
    internal CarouselFoot? Foot { get; set; }

    public void Choose(int index, bool atOnce = false)
    {
        if (Items.Count == 0) return;
        index = Math.Clamp(index, 0, Items.Count - 1);
        bool isNew = index != Chosen;
        Chosen = index;
        Foot?.ShowEnds();
        if (isNew) Changed?.Invoke(index);
        if (atOnce) ScrollToCenter(Items[index]);
        else GlideTo(CentreOf(Items[index]));
    }

    /// <summary>Turns a page, as the arrows below do.</summary>
    protected override bool OnTurn(int way)
    {
        PlayClick();
        Choose(Chosen + way * Page);
        return true;
    }

    protected override void Wheel(float steps) => Choose(Chosen - Math.Sign(steps));

    protected override void Reveal(Widget inside)
    {
        for (int i = 0; i < Items.Count; i++)
            for (Widget? w = inside; w != null; w = w.Parent)
                if (w == Items[i]) Choose(i);
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        float rest = Math.Clamp(RunsOutAt.X, 0, Range.X);
        int nearest = Chosen;
        for (int i = 0; i < Items.Count; i++)
            if (MathF.Abs(CentreOf(Items[i]).X - rest) < MathF.Abs(CentreOf(Items[nearest]).X - rest) - 1) nearest = i;
        Choose(nearest);
    }
}

/// <summary>The controls below a carousel: an arrow on each side, and a bar that shows the position.</summary>
public sealed class CarouselFoot : Widget
{
    private static readonly Face Trough = Theme.Plate(Theme.Ink.Fade(0.5f), 5), Place = Theme.Plate(Theme.White, 5);

    private readonly Carousel carousel;
    private readonly PlateButton back, on;

    public CarouselFoot(Carousel carousel)
    {
        (Width, Height, this.carousel) = (560, 60, carousel);
        back = new SmallArrow("carousel-back", Icons.Left) { Left = 0, Clicked = () => carousel.Choose(carousel.Chosen - carousel.Page) };
        on = new SmallArrow("carousel-on", Icons.Right) { Right = 0, Clicked = () => carousel.Choose(carousel.Chosen + carousel.Page) };
        Children.Add(back);
        Children.Add(new Bar(carousel) { Left = 120, Right = 120, Top = 0, Bottom = 0 });
        Children.Add(on);
        carousel.Foot = this;
    }

    /// <summary>Disables the arrow that leads nowhere.</summary>
    internal void ShowEnds() => (back.Enabled, on.Enabled) = (carousel.Chosen > 0, carousel.Chosen < carousel.Items.Count - 1);

    /// <summary>Updates the arrows, because the content may have changed.</summary>
    protected override void ArrangeContent()
    {
        ShowEnds();
        base.ArrangeContent();
    }

    /// <summary>Pressing or dragging the bar jumps to that part of the row.</summary>
    private sealed class Bar(Carousel carousel) : Widget
    {
        protected override bool TakesPointer => true;

        protected override void OnPointerDown(Vector2 point) => carousel.Choose((int)((point.X - Frame.X) / Frame.Width * carousel.Items.Count));

        protected override void OnPointerDrag(Vector2 point, Vector2 move) => OnPointerDown(point);

        protected override void Draw(Brush brush)
        {
            Rect bar = Frame with { Y = Frame.Center.Y - 5, Height = 10 };
            brush.Plate(bar, Trough, Colour.White);
            float all = MathF.Max(1, carousel.Range.X + carousel.Frame.Width);
            Rect seen = bar with { X = bar.X + bar.Width * carousel.Position.X / all, Width = bar.Width * carousel.Frame.Width / all };
            brush.Plate(seen, Place, Colour.White);
        }
    }

    private sealed class SmallArrow : PlateButton
    {
        private readonly Image sign;

        public SmallArrow(string name, Texture icon) : base(name, Theme.DarkButton)
        {
            (Width, Height) = (96, 60);
            Children.Add(sign = Widgets.Icon(icon, 30));
        }

        protected override void OnEnabledChanged() => sign.Tint = (Enabled ? Theme.DarkButton : Theme.SpentButton).Ink;

        // The arrow keys move through the row itself.
        protected override bool TakesFocus => false;
    }
}
