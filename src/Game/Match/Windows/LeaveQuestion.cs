using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Asks for confirmation in the pause if the user would lose something by leaving.</summary>
internal sealed class LeaveQuestion
{
    private readonly Text whatLeavingMeans = Dialog.Sentence();
    private readonly Canvas canvas;

    /// <param name="title">Key of the question.</param>
    public LeaveQuestion(Component owner, string title, Action leave, Action playOn)
    {
        PlateButton go = new("answer0", Loc.Get("button_leave"), Theme.WhiteButton, 40) { Clicked = leave };
        PlateButton stay = new("answer1", Loc.Get("label_keepplaying"), Theme.SunButton, 40)
        {
            Clicked = () =>
            {
                canvas!.Close();
                playOn();
            },
        };
        Dialog dialog = new(Dialog.Title(Loc.Get(title)), whatLeavingMeans, go, stay) { Width = 850 };
        canvas = owner.World.Ui.Add(new Canvas(WindowLayers.Question)
        {
            TakesKeys = true, Solid = true, Back = () => canvas!.Close(), Visible = false,
            Children = { Dialog.Shade(() => canvas!.Close()), dialog.About(Icons.Whistle, Theme.Failure) },
        }, owner);
    }

    /// <param name="means">Key of the text that says what happens to the progress.</param>
    public void Ask(string means)
    {
        whatLeavingMeans.Value = Loc.Get(means);
        canvas.Open();
    }

    /// <summary>Closes the question when the pause ends some other way, for example with the Start button.</summary>
    public void Close() => canvas.Close();
}
