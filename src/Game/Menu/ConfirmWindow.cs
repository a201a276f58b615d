using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>The questions that the menu asks.</summary>
public enum ConfirmWindowContext
{
    Unknown, Season, Tournament, QuitGame, CopaTeam, LoCTeam, EuroTeam, Customization, GDPRConsent, DecryptionApology, QatarTeam, SaveGameFail, CareerVersion,
}

/// <summary>
/// One question, in the middle of a sequence:
/// <code>
/// yield return Menu.ConfirmWindow.Ask(ConfirmWindowContext.Season);
/// if (Menu.ConfirmWindow.IsConfirmed) StartAnew();
/// </code>
/// The last answer is the safe one: yellow, at the right, and what Escape gives.
/// </summary>
public sealed class ConfirmWindow : GameWindow
{
    private Group stage = null!;
    private bool isUp;

    /// <summary>Which answer was given, from the left; the last is the safe one.</summary>
    public int Answer { get; private set; }
    /// <summary>The player wants what the question warned of.</summary>
    public bool IsConfirmed { get; private set; }
    public bool IsUp => isUp;

    protected override Canvas Build() => new(WindowLayers.Question) { TakesKeys = true, Solid = true, Children = { Dialog.Shade(), (stage = new Group { Fill = 0 }) } };

    public Wait Ask(ConfirmWindowContext context)
    {
        (string title, string sentence, string[] answers) = context switch
        {
            ConfirmWindowContext.Season => ("season_quit", "season_quit_confirm", (string[])["label_yes", "label_no"]),
            ConfirmWindowContext.Tournament => ("tournament_quit", "tournament_quit_confirm", ["label_yes", "label_no"]),
            ConfirmWindowContext.QuitGame => ("quit_title", "quit_confirm", ["label_yes", "label_no"]),
            ConfirmWindowContext.Customization => ("label_default", "customization_default_desc", ["label_yes", "label_no"]),
            ConfirmWindowContext.SaveGameFail => ("savefail_title", "savefail_desc", ["pratcise_retry"]),
            ConfirmWindowContext.CareerVersion => ("career_version_update", "career_version_restart", ["label_startnew", "label_continue"]),
            ConfirmWindowContext.CopaTeam or ConfirmWindowContext.LoCTeam or ConfirmWindowContext.EuroTeam or ConfirmWindowContext.QatarTeam =>
                ("label_restart", "copa_restart_desc", ["label_continue", "label_back"]),
            _ => ("label_notice", "", ["label_yes", "label_no"]),
        };
        return Ask(Loc.Get(title), Loc.Get(sentence, ""), [.. answers.Select(a => Loc.Get(a))]);
    }

    /// <summary>Done when the player has answered and the window has gone.</summary>
    public Wait Ask(string title, string sentence, params string[] answers) => Wait.For(Question(title, sentence, answers));

    private IEnumerator<Wait> Question(string title, string sentence, string[] answers)
    {
        while (isUp) yield return Wait.Frame; // one question at a time
        isUp = true;
        int safe = answers.Length - 1;
        var buttons = answers.Select((text, i) => new PlateButton("answer" + i, text, i == safe ? Theme.SunButton : Theme.WhiteButton, 40) { Clicked = () => Give(i, i != safe) });
        stage.Children.Clear();
        stage.Children.Add(new Dialog(Dialog.Title(title), Dialog.Sentence(sentence), [.. buttons]));
        MainCanvas.Back = () => Give(safe, false);
        Show();
        yield return Wait.Until(() => !isUp);
    }

    private void Give(int answer, bool confirms)
    {
        (Answer, IsConfirmed, isUp) = (answer, confirms, false);
        Hide();
    }
}
