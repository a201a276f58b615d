using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>One of the hub's big doors: a leaned tile in its own colour, and somebody or something that steps out of it.</summary>
public sealed class HubDoor : Button
{
    private const float Radius = 30, Rises = 96;

    /// <summary>A V of light, as on the title.</summary>
    private static readonly Face Stripe = new(Gradient.Down((0, Colour.White.Fade(0.16f)), (1, Colour.White.Fade(0.06f)))) { Lean = 0.32f }, StripeBack = Stripe with { Lean = -0.32f };
    private static readonly Face Glow = Theme.Plate(Colour.White.Fade(0.1f), Radius);

    private readonly Face ground, foot;
    private readonly Text caption, title;
    private readonly Group badgePlace = new() { Right = -14, Top = -16 };

    /// <param name="figure">Behind the words, cut off by nothing above: it rises out of the door.</param>
    public HubDoor(string name, string titleKey, DoorLook look, Widget figure, float size)
    {
        (Name, Look) = (name, look);
        ground = Theme.Plate(Gradient.Down((0, look.Light), (1, look.Dark)), Radius).Raised(22, 44, 0.4f);
        foot = Theme.Plate(Gradient.Down((0, look.Dark.Fade(0)), (0.5f, look.Dark.Fade(0)), (0.74f, look.Dark.Fade(0.9f)), (1, look.Dark)), Radius);
        (figure.Left, figure.Right, figure.Top, figure.Bottom) = (0, 0, -Rises, 0);
        caption = new Text("", Theme.Body(size * 0.16f + 18, 700), look.Ink) { Left = 0 };
        title = new Translations.LocalizedUIText(titleKey, Theme.Display(size), look.Ink) { Left = 0, Right = 0 };
        Children.Add(figure);
        Children.Add(new Foot(foot));
        Children.Add(new Column(2) { Left = 44, Right = 70, Bottom = 40, Align = Align.Stretch, Children = { caption, title } });
        Children.Add(badgePlace);
    }

    public DoorLook Look { get; }
    public string Caption { set => caption.Value = value; }

    /// <summary>What waits behind the door: a number, "New"; empty for nothing.</summary>
    public string Mark
    {
        set
        {
            badgePlace.Children.Clear();
            if (value.Length > 0) badgePlace.Children.Add(Signs.Badge(value));
        }
    }

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, ground, Colour.White);
        float broad = Frame.Width * 0.14f, from = Frame.Center.X - Frame.Height * 0.16f;
        brush.Plate(new Rect(from - broad, Frame.Y, broad, Frame.Height), StripeBack, Colour.White);
        brush.Plate(new Rect(from + Frame.Height * 0.32f, Frame.Y, broad * 0.7f, Frame.Height), Stripe, Colour.White);
        if (IsHovered && !IsPressed) brush.Plate(Frame, Glow, Colour.White);
    }

    /// <summary>The door's own colour rises over whoever stands in it, so that the words are read.</summary>
    private sealed class Foot(Face face) : Widget
    {
        protected override void Draw(Brush brush) => brush.Plate(Parent!.Frame, face, Colour.White);
    }
}

/// <param name="Ink">Of the words on it.</param>
public sealed record DoorLook(Colour Light, Colour Dark, Colour Ink)
{
    public static readonly DoorLook
        Sun = new(Colour.Hex("#FFDF3D"), Colour.Hex("#FFB000"), Theme.Ink),
        Violet = new(Colour.Hex("#9B5BFF"), Colour.Hex("#5A1FD0"), Colour.White),
        Green = new(Colour.Hex("#2EE59D"), Colour.Hex("#0B8F56"), Colour.White),
        Red = new(Colour.Hex("#FF6B7A"), Colour.Hex("#D81F38"), Colour.White);
}
