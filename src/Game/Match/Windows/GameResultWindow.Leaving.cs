using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Out of the pause and back to the menu. Where that would save a lost match, the player is asked first.</summary>
public sealed partial class GameResultWindow
{
    private Canvas? question;

    private void LeaveClicked()
    {
        if (game is not { IsLostByLeaving: true }) QuitClicked(false);
        else (question ??= World.Ui.Add(AskFirst(), this)).Open();
    }

    private Canvas AskFirst()
    {
        PlateButton leave = new("answer0", Loc.Get("button_leave"), Theme.WhiteButton, 40) { Clicked = () => QuitClicked(false) };
        PlateButton stay = new("answer1", Loc.Get("label_keepplaying"), Theme.SunButton, 40) { Clicked = Stay };
        Dialog dialog = new(Dialog.Title(Loc.Get("leave_title")), Dialog.Sentence(Loc.Get("leave_lost")), leave, stay) { Width = 850 };
        return new Canvas(WindowLayers.Question)
        {
            TakesKeys = true, Solid = true, Back = Stay, Children = { Dialog.Shade(), dialog.About(Icons.Whistle, Theme.Failure) },
        };
    }

    private void Stay() => question!.Close();
}
