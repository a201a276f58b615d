using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>One of the large doors of the main menu: a slanted tile in its own colour, with a player or an object stepping out of it.</summary>
public sealed class MainMenuButton : Button
{
    private const float Radius = 30, UsualHeight = 540;
    private const float AboveDoor = 96; // how far the figure's head is above the upper edge
    private const float Waist = 130, ElbowRoom = 46;
    private const float ShineEvery = 12; // seconds
    /// <summary>A player in a door of normal height is visible down to this height.</summary>
    public const float Chest = 1.46f;

    private static readonly Face Glow = Theme.Plate(Colour.White.Fade(0.1f), Radius);

    private readonly Widget figure;
    private readonly Column words;
    private readonly float besideWords;
    private readonly Face ground, foot;
    private readonly Text caption, title;
    private readonly Group badgePlace = new() { Right = -14, Top = -16 };
    private readonly Beams beams = new();

    /// <param name="figure">Rises out of the door. A <see cref="Juggler"/> gets the right half for himself, others stand behind the text.</param>
    /// <param name="news">Shown beside the juggler, above the text.</param>
    public MainMenuButton(string name, string titleKey, DoorLook look, Widget figure, float size, Widget? news = null)
    {
        (Name, Look, this.figure, StandsBeforeFocus) = (name, look, figure, true);
        ground = Theme.Plate(Gradient.Down((0, look.Light), (1, look.Dark)), Radius).Raised(22, 44, 0.4f);
        foot = Theme.Plate(Gradient.Down((0, look.Dark.Fade(0)), (0.5f, look.Dark.Fade(0)), (0.74f, look.Dark), (1, look.Dark)), Radius);
        bool standsAside = figure is Juggler;
        float elbows = figure is FigureView ? ElbowRoom : 0;
        (figure.Left, figure.Right) = ((standsAside ? 430 : 0) - elbows, (standsAside ? -50 : 0) - elbows);
        (figure.Top, figure.Bottom) = (-AboveDoor, figure is FigureView && !standsAside ? Waist : 10);
        caption = new Text("", Theme.Body(size * 0.19f + 14.5f, 700) with { LineHeight = 1.15f }, look.Ink) { Left = 0, Wraps = true };
        title = new LocalizedUIText(titleKey, Theme.Display(size), look.Ink) { Left = 0, Right = 0 };
        Children.Add(figure);
        Children.Insert(standsAside ? 0 : 1, new Foot(foot));
        besideWords = standsAside ? 300 : 50;
        Children.Add(words = new Column(2) { Bottom = 40, Align = Align.Stretch, Children = { caption, title } });
        Children.Add(badgePlace);
        if (news == null) return;
        (news.Left, news.Top) = (100, 52);
        Children.Add(news);
    }

    public DoorLook Look { get; }
    /// <summary>Called when the door is pointed at or selected, so that the player in it can wave.</summary>
    public Action? Approached { get; init; }
    /// <summary>Delay in seconds before it shines, so that only one door shines at a time.</summary>
    public float ShinesAfter { get; set; }
    public string Caption { set => caption.Value = value; }

    /// <summary>What is waiting behind the door: a number or "New". Empty for nothing.</summary>
    public string Mark
    {
        set
        {
            badgePlace.Children.Clear();
            if (value.Length > 0) badgePlace.Children.Add(Signs.Badge(value));
        }
    }

    protected override void OnPointerEnter()
    {
        base.OnPointerEnter();
        Approached?.Invoke();
    }

    /// <summary>The whole screen takes on the door's colour while it is pressed.</summary>
    protected override void OnTouched()
    {
        base.OnTouched();
        MainMenu.Instance?.Ground.Wash(IsPressed ? Look.Dark : null);
    }

    /// <summary>In a taller door, shows more of the player instead of enlarging him, because he would reach over the sides.</summary>
    protected override void ArrangeContent()
    {
        const float Rest = AboveDoor - Waist;
        float slant = (Frame.Height - UsualHeight) * Theme.Lean / 2; // the foot of a taller door is farther to the left
        (words.Left, words.Right) = (44 - slant, besideWords + slant);
        if (figure is FigureView portrait and not Juggler)
            portrait.Low = portrait.High - (portrait.High - Chest) * MathF.Max(1, (Frame.Height + Rest) / (UsualHeight + Rest));
        base.ArrangeContent();
    }

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, ground, Colour.White);
        beams.Draw(brush, Frame);
        if (IsHovered && !IsPressed) brush.Plate(Frame, Glow, Colour.White);
        else Shine.Draw(brush, this, ShineEvery, ShinesAfter);
    }

    /// <summary>A gradient in the door's colour over the player, which keeps the text readable.</summary>
    private sealed class Foot(Face face) : Widget
    {
        protected override void Draw(Brush brush) => brush.Plate(Parent!.Frame, face, Colour.White);
    }
}

/// <param name="Ink">Colour of the text.</param>
public sealed record DoorLook(Colour Light, Colour Dark, Colour Ink)
{
    public static readonly DoorLook
        Sun = new(Colour.Hex("#FFDF3D"), Colour.Hex("#FFB000"), Theme.Ink),
        Violet = new(Colour.Hex("#9B5BFF"), Colour.Hex("#5A1FD0"), Colour.White),
        Green = new(Colour.Hex("#2EE59D"), Colour.Hex("#0B8F56"), Colour.White),
        Red = new(Colour.Hex("#FF6B7A"), Colour.Hex("#D81F38"), Colour.White);
}
