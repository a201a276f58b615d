using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club;

/// <summary>Explains the club career in a few lines.</summary>
internal sealed class RealCareerAboutUI : GameWindow
{
    private const float Breadth = 900;

    private static readonly Face Ground = Theme.Panel(Theme.White, 32).Raised(30, 60, 0.45f);

    private static readonly (Texture Sign, Colour Colour, string Words)[] Lines =
    [
        (Icons.Up, Theme.Success, "about_up"), (Icons.Down, Theme.Coral, "about_down"),
        (Icons.Target, Theme.Azure, "about_goals"), (Icons.Coin, Theme.SunEdge, "about_coins"),
        (Icons.Shirt, Theme.Royal, "about_strength"),
    ];

    /// <summary>Called when the player closes it.</summary>
    public Action? Closed { get; set; }

    protected override Canvas Build()
    {
        var lines = new Column(30)
        {
            Left = 64, Right = 64, Top = 52, Bottom = 60, Align = Align.Stretch,
            Children = { new Text(Loc.Get("about_title"), Theme.Display(62), Theme.Ink) { MaxWidth = Breadth - 128 } },
        };
        foreach ((Texture sign, Colour colour, string words) in Lines)
            lines.Children.Add(new Row(28)
            {
                Children =
                {
                    new Plate(Theme.Disc(colour)) { Width = 76, Height = 76, Children = { Widgets.Icon(sign, 38) } },
                    new Text(Loc.Get(words), Theme.Body(33, 650), Theme.BodyOnWhite) { Grow = 1, Wraps = true },
                },
            });
        lines.Children.Add(new PlateButton("got it", Loc.Get("label_gotit"), Theme.SunButton, 50) { Top = 14, Height = 100, Clicked = Hide });
        return new Canvas(WindowLayers.Popup)
        {
            TakesKeys = true, Solid = true, Back = Hide,
            Children = { Dialog.Shade(Hide), new Plate(Ground) { Width = Breadth, Solid = true, Comes = From.Small, Children = { lines } } },
        };
    }

    public override void Hide()
    {
        bool wasUp = !IsHidden;
        base.Hide();
        if (wasUp) Closed?.Invoke();
    }
}
