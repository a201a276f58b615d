using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The coach's instructions in the corner, where they hide neither ball nor goal.</summary>
public sealed class LessonWords : GameWindow
{
    private readonly Text title = new("", Theme.Display(52), Theme.Ink) { Wraps = true }, words = new("", Theme.Body(34), Theme.Ink) { Wraps = true };

    protected override Canvas Build() => new(WindowLayers.Prompt)
    {
        Children =
        {
            new Plate(Theme.Panel(Theme.White).Raised(22, 60, 0.4f))
            {
                Left = Theme.MarginX, Bottom = Theme.MarginBottom, Comes = From.Small,
                Children =
                {
                    new Column(14) { Left = 44, Right = 44, Top = 36, Bottom = 40, MaxWidth = 470, Align = Align.Start, Children = { title, words } },
                },
            },
        },
    };

    public void Say(string heading, string text)
    {
        (title.Value, words.Value) = (heading, text);
        Show();
    }
}
