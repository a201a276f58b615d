using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>
/// A question with its answers. The safe answer comes last: it is yellow, on the right, and also given by Escape. Place the dialog over a
/// <see cref="Shade"/>, and close both with the answer, so that nobody answers twice.
/// </summary>
public sealed class Dialog : Plate
{
    private const float AnswerHeight = 96;

    private static readonly Face Ground = Theme.Panel(Theme.White, 32).Raised(30, 60, 0.45f);

    private readonly Text title;

    public Dialog(Text title, Text sentence, params PlateButton[] answers) : base(Ground)
    {
        (this.title, Width, Comes, Solid) = (title, 760, From.Small, true);
        (title.Wraps, sentence.Wraps, sentence.Top, sentence.Bottom) = (true, true, 20, 40);
        var row = new Row(30) { Padding = new Vector2(12, 0), Height = AnswerHeight };
        foreach (PlateButton answer in answers)
        {
            (answer.Grow, answer.Height) = (1, AnswerHeight);
            row.Children.Add(answer);
        }
        Children.Add(new Column { Left = 48, Right = 48, Top = 44, Bottom = 60, Align = Align.Stretch, Children = { title, sentence, row } });
    }

    /// <summary>Adds an icon at the upper right corner.</summary>
    public Dialog About(Texture sign, Colour colour)
    {
        title.Right = 100; // keeps the text clear of the icon
        Face disc = Theme.Disc(colour).Raised(6, 16, 0.35f) with { RimWidth = 7, Rim = Theme.White };
        Children.Add(new Plate(disc) { Right = 36, Top = -42, Width = 108, Height = 108, Children = { Widgets.Icon(sign, 52) } });
        return this;
    }

    public static Text Title(string text = "") => new(text, Theme.Display(54), Theme.Ink);
    public static Text Sentence(string text = "") => new(text, Theme.Body(30, 500), Theme.BodyOnWhite);

    /// <param name="beside">Called when the user clicks outside the dialog. Null if he has to answer.</param>
    public static Widget Shade(Action? beside = null) => new Veil(beside);

    private sealed class Veil : Plate
    {
        private readonly Action? pressed;

        public Veil(Action? pressed) : base(new Face(Theme.Ink.Fade(0.6f))) =>
            (this.pressed, Fill, Comes, Solid) = (pressed, 0, From.Here, pressed != null);

        protected override void OnPointerUp(Vector2 point, bool inside)
        {
            if (inside) pressed?.Invoke();
        }
    }
}
