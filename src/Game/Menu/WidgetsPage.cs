/*
 * Builds a gallery of sample widgets under a row of tabs. Each tab's number picks a factory method
 * from an array, and its result becomes the only child of a shared container. Widgets are built
 * anew at each turn, so a switch or slider forgets its setting when its page is left. The tabs and
 * the array are filled in Build, which therefore has to run before a page can be opened or turned.
 */
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>Shows all shared widgets on a few pages, with the longest texts they may have to hold. For developers.</summary>
public sealed class WidgetsPage : MenuWindow
{
    private const string Long = "Разблокировка достижений", Longer = "Bevorstehende Herausforderungen";

    private readonly Group page = new() { Left = Theme.MarginX, Right = Theme.MarginX, Top = 270, Bottom = Theme.MarginBottom };
    private Tabs tabs = null!;
    private Func<Widget>[] pages = [];

    protected override Canvas Build()
    {
        // Turn uses the tab's number as an index here, so the order must match the captions below:
        // number 3, "Carousel", opens Rows. A caption without a factory would make Turn throw.
        pages = [Buttons, Lists, Shares, Rows];
        return new(WindowLayers.Screen)
        {
            Children = { (tabs = new Tabs("Buttons", "Lists", "Shares", "Carousel") { Left = Theme.MarginX, Top = 160, Changed = Turn }), page },
        };
    }

    /// <summary>Opens the page with this number.</summary>
    public override void Open(Spot spot)
    {
        Show();
        tabs.Choose(spot.Id);
        // Fills the page whether or not Choose has raised Changed; a second turn only rebuilds it.
        // It takes the number from the tabs, so that page and marked tab agree.
        Turn(tabs.Chosen);
    }

    private void Turn(int number)
    {
        page.Children.Clear();
        page.Children.Add(pages[number]());
    }

    private static Column Buttons() => new(40)
    {
        Left = 0, Top = 0, Align = Align.Start,
        Children =
        {
            InARow(
                new PlateButton("sun", "Play", Theme.SunButton, icon: Icons.Play),
                new PlateButton("white", Longer, Theme.WhiteButton) { Width = 460 },
                new PlateButton("azure", "Details", Theme.AzureButton),
                new PlateButton("locked", Long, Theme.SunButton) { Enabled = false }),
            InARow(
                new ToggleSwitch("on", true), new ToggleSwitch("off", false),
                new Stepper("stepper", ["Sunny", Long, Longer]), new KnobSlider("slider", 0.6f)),
            InARow(Signs.Badge(3), Signs.Badge("New"), Signs.Bubble("Hold to sprint. Let go to turn."), new TapPlate("Tap to play", "Play")),
            new InfoText("Nothing leaves this computer: see our [privacy policy].", Theme.Body(), Core.PrivacyPolicyUrl),
        },
    };

    private static Row InARow(params ReadOnlySpan<Widget> widgets)
    {
        var row = new Row(40);
        row.Children.Add(widgets);
        return row;
    }

    /// <summary>
    /// Three cases side by side: 200 rows of which 28 (7, 14, up to 196) hold the longer text, a
    /// single row, and none.
    /// </summary>
    private static Row Lists() => new(60)
    {
        Left = 0, Top = 0, Bottom = 0, Align = Align.Stretch,
        Children = { List([.. Enumerable.Range(1, 200).Select(i => i % 7 == 0 ? Longer : $"Row {i}")]), List(["Only one"]), List([]) },
    };

    private static Plate List(string[] words) => new(Theme.Panel(Theme.Ink.Fade(0.62f)))
    {
        Width = 520,
        Children =
        {
            new ListView<string, ListRow>(72, () => new ListRow(), (row, word, index) => row.Show(word, index)) { Fill = 12, Items = words },
        },
    };

    private static Row Shares() => new(60)
    {
        Left = 0, Top = 0,
        Children =
        {
            new Ring(160, Theme.Sun) { Value = 0.07f },
            new Ring(160, Theme.Aqua) { Value = 0.66f },
            new Ring(160, Theme.Mint) { Value = 1, Thickness = 24 },
            new Bar(Theme.Plate(Theme.Ink, 8), Theme.Plate(Theme.Sun, 6)) { Width = 500, Height = 30, Value = 0.6f },
        },
    };

    private static Column Rows()
    {
        var carousel = new Carousel(ends: 0) { Height = 500 };
        for (int i = 0; i < 12; i++)
        {
            // The lambda needs its own copy: all of them would share i, which is 12 after the
            // loop, while the last item is 11.
            int index = i;
            carousel.Items.Add(new PlateButton($"item{i}", $"{i + 1}", Theme.AzureButton) { Width = 330, Clicked = () => carousel.Choose(index) });
        }
        return new Column(40) { Left = 0, Right = 0, Top = 0, Align = Align.Stretch, Children = { carousel, new CarouselFoot(carousel) } };
    }

    private sealed class ListRow : Button
    {
        private static readonly Face Even = new(Colour.White.Fade(0.05f)) { Radius = 8 };

        private readonly Text text = new("", Theme.Body(30)) { Left = 24, Right = 24 };
        private bool isEven;

        public ListRow()
        {
            IsUpright = true;
            Children.Add(text);
        }

        /// <summary>
        /// Sets both text and shade, so a row filled again keeps nothing of its previous entry.
        /// Index 0 is shaded, 1 plain, 2 shaded.
        /// </summary>
        public void Show(string word, int index) => (text.Value, isEven) = (word, index % 2 == 0);

        protected override void Draw(Brush brush)
        {
            if (isEven) brush.Plate(Frame, Even, Colour.White);
        }
    }
}
