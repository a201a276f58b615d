using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>One side's row of marks in a shoot-out.</summary>
public sealed class PenaltyAttempts
{
    public const int Regular = 5;

    private static readonly Face Open = Theme.Disc(Colour.White.Fade(0.22f)), Scored = Theme.Disc(Theme.Success), Missed = Theme.Disc(Theme.Failure);

    private readonly Plate[] discs = new Plate[Regular];
    private readonly Image[] signs = new Image[Regular];

    /// <summary>The row as it is seen.</summary>
    public Widget View { get; }
    public int CurrentAttempt { get; private set; }
    public bool IsMaxAttempt => CurrentAttempt == Regular;

    public PenaltyAttempts()
    {
        var row = new Row(12);
        for (int i = 0; i < Regular; i++)
        {
            signs[i] = Widgets.Icon(Icons.Check, 22);
            discs[i] = new Plate(Open) { Width = 38, Height = 38, Children = { signs[i] } };
            row.Children.Add(discs[i]);
        }
        View = new Plate(Theme.Plate(Theme.Ink.Fade(0.8f), 10)) { Width = 278, Height = 56, Children = { row } };
        ClearAttempts();
    }

    /// <summary>Beyond the regular kicks only the count goes on.</summary>
    public void AddAttempt(bool success) => SetAttempt(CurrentAttempt++, success);

    public void SetAttempt(int index, bool success)
    {
        if (index is < 0 or >= Regular) return;
        discs[index].Face = success ? Scored : Missed;
        signs[index].Texture = success ? Icons.Check : Icons.Cross;
        signs[index].Visible = true;
        discs[index].Animate(Change.Scale, 1.7f, 1, Theme.Standard, Ease.Pop);
    }

    public void ClearAttempts()
    {
        CurrentAttempt = 0;
        for (int i = 0; i < Regular; i++)
        {
            discs[i].Face = Open;
            signs[i].Visible = false;
        }
    }
}
