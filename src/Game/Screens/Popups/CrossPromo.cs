using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Popups;

/// <summary>Pictures of other games, starting with a different one each time. Currently unused, because there are no other games.</summary>
/// <param name="pictures">A missing one is skipped.</param>
public sealed class CrossPromo(IReadOnlyList<Texture?> pictures) : GameWindow
{
    private const float PageWidth = 1180, PageHeight = 664;

    private static readonly int[] PromoOrder = [2, 1, 3, 0, 4];

    private readonly Carousel pages = new(40, (UiRoot.ReferenceWidth - PageWidth) / 2) { Left = 0, Right = 0, Height = PageHeight };

    /// <summary>Indexes of the pictures, in the order shown.</summary>
    public int[] Shown { get; } = [.. PromoOrder.Where(i => i < pictures.Count && pictures[i] != null)];
    public int CurrentPage => pages.Chosen;

    protected override Canvas Build()
    {
        foreach (int picture in Shown) pages.Items.Add(new Image(pictures[picture]) { Width = PageWidth, Height = PageHeight });
        var canvas = new Canvas(WindowLayers.Popup)
        {
            TakesKeys = true, Solid = true, Back = Hide,
            Children =
            {
                Dialog.Shade(),
                pages,
                new PlateButton("close", Icons.Cross) { Right = Theme.MarginX, Top = Theme.MarginTop, Clicked = Hide },
            },
        };
        if (Shown.Length > 1)
        {
            canvas.Children.Add(new PlateButton("promo-back", Icons.Left) { Left = Theme.MarginX, Clicked = () => ChangeIndex(false) });
            canvas.Children.Add(new PlateButton("promo-on", Icons.Right) { Right = Theme.MarginX, Clicked = () => ChangeIndex(true) });
            var dots = new Row(25) { Bottom = 100, Height = 30 };
            for (int i = 0; i < Shown.Length; i++) dots.Children.Add(new Dot(pages, i));
            canvas.Children.Add(dots);
        }
        return canvas;
    }

    public override void Show()
    {
        if (Shown.Length == 0) return;
        base.Show();
        pages.Choose(FirstPage(), atOnce: true);
    }

    /// <summary>Stays the same until the game is started again.</summary>
    private int FirstPage()
    {
        GameData.GetInt(Core.CrossPromoClickCounter, out int counter);
        if (GameData.GetInt(Core.CrossPromoThisSession, out int chosen) && chosen != 0) return Math.Max(0, counter - 1) % Shown.Length;
        if (counter >= Shown.Length) counter = 0;
        GameData.SetInt(Core.CrossPromoThisSession, 1);
        GameData.SetInt(Core.CrossPromoClickCounter, counter + 1);
        return counter;
    }

    /// <summary>Wraps around at both ends.</summary>
    public void ChangeIndex(bool increase) => pages.Choose((pages.Chosen + (increase ? 1 : Shown.Length - 1)) % Shown.Length);

    /// <summary>Represents a page and opens it.</summary>
    private sealed class Dot : Button
    {
        private static readonly Face Disc = Theme.Disc(Theme.White);
        private readonly Carousel pages;
        private readonly int page;

        public Dot(Carousel pages, int page)
        {
            (Name, Width, Height, this.pages, this.page) = ($"promo{page + 1}", 30, 30, pages, page);
            Clicked = () => pages.Choose(page);
        }

        protected override void Draw(Brush brush) => brush.Plate(Frame, Disc, Colour.White.Fade(pages.Chosen == page ? 0.5f : 0.1f));
    }
}
