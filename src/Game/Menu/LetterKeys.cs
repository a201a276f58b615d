using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>Letters on the screen for who has nothing but a mouse or a finger: they are there while he writes, above or below his line.</summary>
public sealed class LetterKeys : GameWindow
{
    private const float Size = 66, Away = 44;

    private readonly Column rows = new(10);

    private InputField? Written => PlayerSettings.OnlyPoints(Input) ? World.Ui.Written : null;

    protected override Canvas Build()
    {
        foreach (string letters in (string[])["ABCDEFGHIJKLM-", "NOPQRSTUVWXYZ"])
        {
            var row = new Row(8);
            foreach (char letter in letters)
                row.Children.Add(new LetterKey("letter " + letter, Theme.WhiteButton)
                {
                    Clicked = () => Written?.Press(letter), Children = { new Text($"{letter}", Theme.Name(32, 800), Theme.Ink) },
                });
            rows.Children.Add(row);
        }
        rows.Children[^1].Children.Add(new LetterKey("delete letter", Theme.DarkButton)
        {
            Clicked = () => Written?.PressBackspace(), Children = { Widgets.Icon(Icons.Back, 32) },
        });
        return new Canvas(WindowLayers.Popup) { Children = { rows } };
    }

    protected override void Update()
    {
        if (Written is not { } field)
        {
            if (!IsHidden) Hide();
            return;
        }
        if (!IsHidden) return;
        bool isHigh = field.Seen.Center.Y < World.Ui.Size.Y * 0.6f;
        (rows.Top, rows.Bottom) = isHigh ? (Widget.Auto, Away) : (Away, Widget.Auto);
        Show();
    }

    /// <summary>The line is written on while it is pressed.</summary>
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
