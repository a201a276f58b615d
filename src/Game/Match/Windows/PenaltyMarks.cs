using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>One team's row of marks in a shoot-out.</summary>
internal sealed class PenaltyMarks : Plate
{
    private static readonly Face Open = Theme.Disc(Colour.White.Fade(0.22f)), Scored = Theme.Disc(Theme.Success), Missed = Theme.Disc(Theme.Failure);

    private readonly Plate[] discs = new Plate[PenaltyAttempts.Regular];
    private readonly Image[] signs = new Image[PenaltyAttempts.Regular];
    private readonly bool?[] shown = new bool?[PenaltyAttempts.Regular];

    public PenaltyMarks() : base(Theme.Plate(Theme.Ink.Fade(0.8f), 10))
    {
        (Width, Height) = (221, 46);
        var row = new Row(9);
        for (int i = 0; i < discs.Length; i++)
        {
            signs[i] = Widgets.Icon(Icons.Check, 18);
            signs[i].Visible = false;
            discs[i] = new Plate(Open) { Width = 31, Height = 31, Children = { signs[i] } };
            row.Children.Add(discs[i]);
        }
        Children.Add(row);
    }

    public void Show(ReadOnlySpan<bool?> marks, int due)
    {
        for (int i = 0; i < shown.Length; i++)
        {
            discs[i].Visible = i < due;
            if (shown[i] == marks[i]) continue;
            shown[i] = marks[i];
            discs[i].Face = marks[i] is not { } success ? Open : success ? Scored : Missed;
            signs[i].Visible = marks[i] != null;
            if (marks[i] is not { } scored) continue;
            signs[i].Texture = scored ? Icons.Check : Icons.Cross;
            discs[i].Animate(Change.Scale, 1.7f, 1, Theme.Standard, Ease.Pop);
        }
    }
}
