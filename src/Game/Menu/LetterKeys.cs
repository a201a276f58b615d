using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>An on-screen keyboard for players with only a mouse or a touch screen. It appears above or below the text field being edited.</summary>
public sealed class LetterKeys : GameWindow
{
    private const float Size = 64, Between = 8, Border = 18, Away = 30;
    private const int Columns = 14;
    private static readonly string[] Rows = ["1234567890-'", "ABCDEFGHIJKLM", "NOPQRSTUVWXYZ"];
    private static readonly Drawing SpaceBar = new("space-bar", 48, 48, [new Stroke("M6 20H12V30H36V20H42V36H6Z") { Fill = Colour.White }]);

    private readonly Column rows = new(Between);
    private readonly Plate desk = new(Theme.Panel(Theme.Ink.Fade(0.8f), 24))
    {
        Width = Columns * (Size + Between) + 2 * Border, Height = Rows.Length * (Size + Between) + 2 * Border,
    };

    private InputField? Written => PlayerSettings.OnlyPoints(Input) ? World.Ui.Written : null;

    protected override Canvas Build()
    {
        foreach (string letters in Rows)
        {
            var row = new Row(Between);
            foreach (char letter in letters)
                row.Children.Add(new LetterKey("letter " + letter, Theme.WhiteButton)
                {
                    Clicked = () => Written?.Press(letter), Children = { new Text($"{letter}", Theme.Name(32, 800), Theme.Ink) },
                });
            rows.Children.Add(row);
        }
        rows.Children[0].Children.Add(Key("delete letter", Icons.Back, field => field.PressBackspace()));
        rows.Children[0].Children.Add(Key("written", Icons.Check, field => field.End()));
        rows.Children[2].Children.Add(Key("letter space", SpaceBar, field => field.Press(' ')));
        desk.Children.Add(rows);
        return new Canvas(WindowLayers.Popup) { Children = { desk } };
    }

    private LetterKey Key(string name, Texture icon, Action<InputField> does) => new(name, Theme.WhiteButton)
    {
        Clicked = () =>
        {
            if (Written is { } field) does(field);
        },
        Children = { Widgets.Icon(icon, 32, Theme.Azure) },
    };

    protected override void Update()
    {
        if (Written is not { } field)
        {
            if (!IsHidden) Hide();
            return;
        }
        if (!IsHidden) return;
        bool isHigh = field.Seen.Center.Y < World.Ui.Size.Y * 0.55f;
        (desk.Top, desk.Bottom) = isHigh ? (Widget.Auto, Away) : (Away, Widget.Auto);
        Show();
    }

    /// <summary>Pressing it doesn't end the editing.</summary>
    private sealed class LetterKey : PlateButton
    {
        public LetterKey(string name, ButtonLook look) : base(name, look) => (Width, Height) = (Size, Size);

        protected override bool TakesFocus => false;

        protected override void OnPointerDown(Vector2 point)
        {
            if (Canvas?.Root is { Written: { } field } root) root.Focus = field;
            base.OnPointerDown(point);
        }
    }
}
