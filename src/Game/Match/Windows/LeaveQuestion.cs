using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Over a pause: whoever would lose something by leaving hears it first.</summary>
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

    /// <param name="means">Key of what becomes of all that was reached.</param>
    public void Ask(string means)
    {
        whatLeavingMeans.Value = Loc.Get(means);
        canvas.Open();
    }

    /// <summary>The pause has ended another way, say by the pad's Start.</summary>
    public void Close() => canvas.Close();
}
