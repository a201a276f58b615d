using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Out of the pause and back to the menu. Where something would be lost, the player first hears what becomes of the match.</summary>
public sealed partial class GameResultWindow
{
    private readonly Text whatLeavingMeans = Dialog.Sentence();
    private Canvas? question;

    private void LeaveClicked()
    {
        if (game?.LeavingMeans is not { } means) { QuitClicked(false); return; }
        whatLeavingMeans.Value = Loc.Get(means);
        (question ??= World.Ui.Add(AskFirst(), this)).Open();
    }

    private Canvas AskFirst()
    {
        PlateButton leave = new("answer0", Loc.Get("button_leave"), Theme.WhiteButton, 40) { Clicked = () => QuitClicked(false) };
        PlateButton stay = new("answer1", Loc.Get("label_keepplaying"), Theme.SunButton, 40) { Clicked = PlayOn };
        Dialog dialog = new(Dialog.Title(Loc.Get("leave_title")), whatLeavingMeans, leave, stay) { Width = 850 };
        return new Canvas(WindowLayers.Question)
        {
            TakesKeys = true, Solid = true, Back = Stay, Children = { Dialog.Shade(), dialog.About(Icons.Whistle, Theme.Failure) },
        };
    }

    private void Stay() => question!.Close();

    private void PlayOn()
    {
        Stay();
        ResumeClicked();
    }
}
