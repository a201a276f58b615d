/*
 * Shows the controls as a table with two rows of tips below. Build walks through Lines and turns
 * each entry into a striped row, in which Words and Cell give the columns their widths and Caps
 * and Gestures draw keys and mouse movements. Show fills in the version and the privacy question
 * each time the page opens. If the link can't be opened, TellHere takes the answer from the page
 * stored with the game's content.
 */
using System.Text.RegularExpressions;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;
using Group = Corvane.Engine.Ui.Group;

namespace Corvane.Dravolin.Screens;

/// <summary>How to play, on one page: all actions with their keys, buttons and gestures.</summary>
public sealed class Help : MenuWindow
{
    /// <summary>
    /// The mouse column gets what the others leave: 1700 - 510 - 220 - 2 × 232 - 156 = 350.
    /// Widening another column narrows it.
    /// </summary>
    private const float Wide = 1700, WordsWidth = 510, DefenceWidth = 220, KeysWidth = 232, PadWidth = 156,
        MouseWidth = Wide - WordsWidth - DefenceWidth - 2 * KeysWidth - PadWidth;
    private const float LineHeight = 84, Gap = 24;
    /// <summary>In both rows of tips, the left one is longer.</summary>
    private const float Longer = 1.3f;
    /// <summary>Stands for the stick of a gamepad.</summary>
    private const string Stick = "stick";

    /// <summary>Actions with and without the ball, and how to do them with arrow keys, letters, gamepad and mouse.</summary>
    private static readonly (Texture Sign, string Attack, string Defence, string Arrows, string Letters, string Pad,
        (Texture Hand, string Does)[] Mouse)[] Lines =
    [
        (Icons.Sprint, "help_run", "control_run", "← ↑ ↓ →", "W A S D", Stick, [(Icons.MouseRight, "help_mouse_hold")]),
        (Icons.Pass, "control_pass", "control_switch", "S", "K", "A", [(Icons.Click, "help_mouse_click")]),
        (Icons.Shoot, "control_shoot", "control_tackle", "D", "L", "B X", [(Icons.Drag, "help_mouse_drag"), (Icons.Click, "help_mouse_hold")]),
        (Icons.Trick, "help_special", "control_slide", "A", "J", "RT RB", [(Icons.MouseRight, "help_mouse_click"), (Icons.Drag, "help_mouse_drag")]),
    ];

    /// <summary>
    /// Each x yields two small keys, one above the other: 7 gives squares from 7 to 11 across,
    /// starting at heights 15 and 22. The wide key at the bottom is added separately.
    /// </summary>
    private static readonly Drawing Keyboard = new("keyboard", 48, 48,
    [
        new Stroke("M6 11H42A4 4 0 0 1 46 15V33A4 4 0 0 1 42 37H6A4 4 0 0 1 2 33V15A4 4 0 0 1 6 11Z"
            + string.Concat(new[] { 7, 14, 22, 30, 37 }.Select(x => $"M{x} 15V19H{x + 4}V15ZM{x} 22V26H{x + 4}V22Z"))
            + "M14 29V33H34V29Z") { Fill = Colour.White },
    ]);

    private static readonly Face Cap = new(Theme.White) { Radius = 9, EdgeDepth = 4, Edge = Theme.Haze };

    private readonly Text versionText = new("", Theme.Body(26), Theme.White.Fade(0.75f));
    /// <summary>
    /// Stays empty until Show puts the question in.
    /// </summary>
    private readonly Group privacy = new();

    /// <summary>Leads to the practice screen, because trying it out helps most.</summary>
    protected internal override Widget? BarExtras =>
        field ??= new PlateButton("practice", Loc.Get("label_practice"), Theme.WhiteButton, 38, Icons.Ball)
        {
            IsMain = true, Height = 84, Clicked = () => Menu.Detour(new Spot(MenuContext.Pratcise)),
        };

    protected override Canvas Build()
    {
        var rows = new Column { Width = Wide, Align = Align.Stretch };
        rows.Children.Add(Head());
        // A new entry in Lines becomes a row without further code, but the page has a fixed
        // arrangement, so its height needs checking.
        for (int i = 0; i < Lines.Length; i++) rows.Children.Add(Line(i));
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                new Column(Gap)
                {
                    Top = 150, Bottom = 30, Justify = Align.Center, Comes = From.Below.OneByOne,
                    Children =
                    {
                        new Plate(Theme.Panel(Theme.Ink.Fade(0.66f))) { Width = Wide, Children = { rows } },
                        Tips(220, Tip(Icons.MouseRight, "help_mouse", Longer), Tip(Icons.Flag, "help_corner")),
                        Tips(146, Tip(Icons.Bulb, "help_tip", Longer), Tip(Icons.Stick, "help_hands")),
                        new Row(40) { Children = { versionText, privacy } },
                    },
                },
            },
        };
    }

    /// <summary>Headings: own ball, opponents' ball, then the two keyboard layouts, gamepad and mouse.</summary>
    private static Row Head() => new()
    {
        Height = 72, Align = Align.Center,
        Children =
        {
            Words(WordsWidth, 120, Heading("help_with_ball")),
            Words(DefenceWidth, 0, Heading("help_without_ball")),
            Way(1), Way(2),
            Cell(Widgets.Icon(Icons.Stick, 44, Theme.Haze), PadWidth), Cell(Widgets.Icon(Icons.MouseRight, 44, Theme.Haze), MouseWidth),
        },
    };

    /// <summary>
    /// The number tells the two keyboard columns apart: 1 heads the arrow keys layout, 2 the
    /// letters.
    /// </summary>
    private static Group Way(int number) =>
        Cell(new Row(14) { Children = { Widgets.Icon(Keyboard, 56, Theme.Haze), new Text($"{number}", Theme.Figures(32), Theme.Haze) } });

    /// <summary>
    /// The cells must follow the order and widths used in Head, or the headings no longer stand
    /// above their columns.
    /// </summary>
    private static Plate Line(int index)
    {
        (Texture sign, string attack, string defence, string arrows, string letters, string pad, (Texture, string)[] mouse) = Lines[index];
        // Even rows get a faint white ground and odd ones a clear one, which guides the eye across
        // the wide table.
        return new Plate(new Face(Colour.White.Fade(index % 2 == 0 ? 0.05f : 0)))
        {
            Height = LineHeight,
            Children =
            {
                new Row
                {
                    Left = 0, Right = 0, Height = LineHeight,
                    Children =
                    {
                        Words(WordsWidth, 44, new Row(30) { Children = { Widgets.Icon(sign, 46, Theme.Sun), Says(attack, WordsWidth - 170) } }),
                        Words(DefenceWidth, 0, Says(defence, DefenceWidth - 30)),
                        Cell(Caps(arrows)), Cell(Caps(letters)), Cell(Caps(pad), PadWidth), Cell(Gestures(mouse), MouseWidth),
                    },
                },
            },
        };
    }

    private static LocalizedUIText Heading(string key) => new(key, Theme.Body(26, 700), Theme.Haze) { MaxWidth = DefenceWidth - 24 };
    private static LocalizedUIText Says(string key, float room) => new(key, Theme.Body(30, 700) with { LineHeight = 1.1f })
    {
        MaxWidth = room, Wraps = true, Align = Align.Start,
    };

    /// <summary>
    /// For columns of text: the content starts at a fixed indent, so that the lines stand exactly
    /// below each other. It writes Left into the widget it is given.
    /// </summary>
    private static Group Words(float width, float indent, Widget content)
    {
        content.Left = indent;
        return new Group { Width = width, Height = LineHeight, Children = { content } };
    }

    /// <summary>
    /// For columns of keys and icons. It sets no position on the content, and the default width is
    /// that of a keyboard column.
    /// </summary>
    private static Group Cell(Widget content, float width = KeysWidth) => new() { Width = width, Height = LineHeight, Children = { content } };

    private static Row Gestures((Texture Hand, string Does)[] mouse)
    {
        const float icon = 36, gap = 8, between = 20;
        // Divides the column among the gestures and subtracts icon and gap. One gesture leaves 350
        // - 40 - 44 = 266 for its words, two leave 155 - 44 = 111 each.
        float words = (MouseWidth - 2 * between) / mouse.Length - icon - gap;
        var row = new Row(between);
        foreach ((Texture hand, string does) in mouse)
            row.Children.Add(new Row(gap)
            {
                Children = { Widgets.Icon(hand, icon), new LocalizedUIText(does, Theme.Body(26, 700)) { MaxWidth = words } },
            });
        return row;
    }

    /// <summary>
    /// A space separates keys: RT RB becomes two caps, while the word for the stick has no space
    /// and stays one.
    /// </summary>
    private static Row Caps(string keys)
    {
        var row = new Row(8);
        foreach (string key in keys.Split(' ')) row.Children.Add(new Plate(Cap) { Height = 46, Children = { KeyContent(key) } });
        return row;
    }

    /// <summary>
    /// Arrows and the stick are drawn as icons. Any other key is written as it stands, so a new
    /// letter needs no case here.
    /// </summary>
    private static Widget KeyContent(string key) => key switch
    {
        "←" => Sign(Icons.Left), "→" => Sign(Icons.Right), "↑" => Sign(Icons.Up), "↓" => Sign(Icons.Down), Stick => Sign(Icons.Target),
        _ => new Text(key, new TextStyle(26, 800), Theme.Ink) { Left = 14, Right = 14 },
    };

    private static Image Sign(Texture icon) => new(icon) { Width = 24, Height = 24, Left = 10, Right = 10, Tint = Theme.Ink };

    /// <summary>
    /// The tips stretch to the given height and share the page width by their Grow values.
    /// </summary>
    private static Row Tips(float height, params Plate[] tips)
    {
        var row = new Row(Gap) { Width = Wide, Height = height, Align = Align.Stretch };
        foreach (Plate tip in tips) row.Children.Add(tip);
        return row;
    }

    /// <summary>
    /// A share of 1.3 beside the default of 1 makes a tip the wider one in its row. Its text wraps
    /// in the room beside the icon.
    /// </summary>
    private static Plate Tip(Texture icon, string key, float share = 1) => new(Theme.Panel(Theme.White))
    {
        Grow = share,
        Children =
        {
            new Row(28)
            {
                Left = 36, Right = 36,
                Children =
                {
                    Widgets.Icon(icon, 60, Theme.Azure),
                    new LocalizedUIText(key, Theme.Body(27), Theme.BodyOnWhite) { Grow = 1, Wraps = true },
                },
            },
        },
    };

    public override void Show()
    {
        base.Show();
        versionText.Value = $"{Loc.Get("label_version")} {World.Platform.Version}";
        // Show runs at each opening, so the earlier question is removed before the new one is
        // added.
        privacy.Children.Clear();
        privacy.Children.Add(new InfoText(Loc.Get("help_privacy"), Theme.Body(26), Core.PrivacyPolicyUrl)
        {
            Unopened = question => Run(TellHere(question)),
        });
    }

    /// <summary>Shows the answer in the game if there is no browser.</summary>
    private IEnumerator<Wait> TellHere(string question)
    {
        // The same constant that serves as the link is used here as the name of the content to
        // read.
        string page = World.Content.ReadText(Core.PrivacyPolicyUrl);
        // Takes the paragraph marked with the current language. The lazy group stops at the first
        // closing tag, and Singleline lets it run across line breaks. Without a match the group is
        // empty, and so is the answer.
        string paragraph = Regex.Match(page, $"<p lang=\"{Loc.CurrentLanguageLabel}\">(.*?)</p>", RegexOptions.Singleline).Groups[1].Value;
        // Removes the tags first, then turns each run of spaces and line breaks into one space,
        // since the breaks of the page's source mean nothing in the window.
        string answer = Regex.Replace(Regex.Replace(paragraph, "<[^>]*>", ""), @"\s+", " ");
        yield return Menu.ConfirmWindow.Ask(question, answer, Loc.Get("label_back"));
    }
}
