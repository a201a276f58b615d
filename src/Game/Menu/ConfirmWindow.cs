using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>Questions that the menu can ask.</summary>
public enum ConfirmWindowContext
{
    Season = 1, Tournament, QuitGame, CopaTeam, LoCTeam, EuroTeam, Customization,
    QatarTeam = 10, SaveGameFail, CareerVersion, QuitUnsaved, SaveFolderFail, LoadGameFail, NewerVersion, Damaged,
}

/// <summary>
/// Asks a question in the middle of a sequence:
/// <code>
/// yield return Menu.ConfirmWindow.Ask(ConfirmWindowContext.Season);
/// if (Menu.ConfirmWindow.IsConfirmed) StartAnew();
/// </code>
/// The last answer is the safe one: it is yellow, on the right, and also given by Escape.
/// </summary>
public sealed class ConfirmWindow : GameWindow
{
    /// <summary>Seconds until Escape answers. Who strikes it twice to get out would otherwise never see the question.</summary>
    private const float ReadingTime = 0.35f;

    private Group stage = null!;
    /// <summary>What a click outside the window does: the same as Escape, unless that would quit the game.</summary>
    private Action? besides;

    /// <summary>The player has confirmed the action that the question warned about.</summary>
    public bool IsConfirmed { get; private set; }
    public bool IsUp { get; private set; }

    protected override Canvas Build() => new(WindowLayers.Question)
    {
        TakesKeys = true, Solid = true, Children = { Dialog.Shade(() => besides?.Invoke()), (stage = new Group { Fill = 0 }) },
    };

    /// <param name="Sentence">May contain {0} for the folder with the saved progress.</param>
    /// <param name="Answers">The last one is the safe one.</param>
    private sealed record Question(string Title, string Sentence, Texture Sign, Colour Colour, params string[] Answers)
    {
        /// <summary>Key of the cup's name, if the title says which cup starts over.</summary>
        public string? Cup { get; init; }
        public string Heading => Cup == null ? Loc.Get(Title) : string.Format(Loc.Get(Title), Loc.Get("label_restart"), Loc.Get(Cup));
    }

    private const string Yes = "label_yes", No = "label_no";

    private static readonly Dictionary<ConfirmWindowContext, Question> Questions = new()
    {
        [ConfirmWindowContext.QuitGame] = new("quit_title", "quit_confirm", Icons.Ball, Theme.Azure, Yes, No),
        [ConfirmWindowContext.QuitUnsaved] = new("quit_title", "quit_unsaved", Icons.Info, Theme.Failure, Yes, No),
        [ConfirmWindowContext.Season] = new("season_quit", "season_quit_confirm", Icons.Table, Theme.Sky, Yes, No),
        [ConfirmWindowContext.Tournament] = new("tournament_quit", "tournament_quit_confirm", Icons.Bracket, Colour.Hex("#FF8A1F"), Yes, No),
        [ConfirmWindowContext.Customization] = new("label_default", "customization_default_desc", Icons.Shirt, Theme.Coral, Yes, No),
        [ConfirmWindowContext.SaveGameFail] =
            new("savefail_title", "savefail_desc", Icons.Info, Theme.Failure, "pratcise_retry", "label_keepplaying"),
        [ConfirmWindowContext.SaveFolderFail] =
            new("savefail_title", "savefail_folder", Icons.Info, Theme.Failure, "pratcise_retry", "label_keepplaying"),
        [ConfirmWindowContext.LoadGameFail] = new("loadfail_title", "loadfail_desc", Icons.Lock, Theme.Failure, "pratcise_retry", "button_leave"),
        [ConfirmWindowContext.NewerVersion] = new("newer_title", "newer_desc", Icons.Clock, Theme.Azure, "label_startnew", "button_leave"),
        [ConfirmWindowContext.Damaged] = new("damaged_title", "damaged_desc", Icons.Info, Theme.Failure, "label_continue"),
        [ConfirmWindowContext.CareerVersion] =
            new("career_version_update", "career_version_restart", Icons.Crown, Colour.Hex("#7A3CFF"), "label_startnew", "label_continue"),
        [ConfirmWindowContext.CopaTeam] = Cup("gamemode_copa", "#12B76A"),
        [ConfirmWindowContext.EuroTeam] = Cup("gamemode_euro", "#2E7BFF"),
        [ConfirmWindowContext.LoCTeam] = Cup("gamemode_loc", "#7A3CFF"),
        [ConfirmWindowContext.QatarTeam] = Cup("gamemode_qatar", "#C42450"),
    };

    private static Question Cup(string name, string colour) =>
        new("copa_restart_title", "copa_restart_desc", Icons.Trophy, Colour.Hex(colour), "label_continue", "label_back") { Cup = name };

    public Wait Ask(ConfirmWindowContext context)
    {
        Question question = Questions[context];
        string[] answers = [.. question.Answers.Select(a => Loc.Get(a))];
        string sentence = string.Format(Loc.Get(question.Sentence), World.Platform.DataFolder);
        return Wait.For(Ask(question.Sign, question.Colour, question.Heading, sentence, answers));
    }

    /// <summary>Finished when the player has answered and the window has closed.</summary>
    public Wait Ask(string title, string sentence, params string[] answers) => Wait.For(Ask(Icons.Info, Theme.Azure, title, sentence, answers));

    private IEnumerator<Wait> Ask(Texture sign, Colour colour, string title, string sentence, string[] answers)
    {
        while (IsUp) yield return Wait.Frame; // one question at a time
        IsUp = true;
        int safe = answers.Length - 1;
        var buttons = answers.Select((text, i) => new PlateButton("answer" + i, text, i == safe ? Theme.SunButton : Theme.WhiteButton, 40)
        {
            Clicked = () => Give(confirms: i != safe),
        });
        stage.Children.Clear();
        stage.Children.Add(new Dialog(Dialog.Title(title), Dialog.Sentence(sentence), [.. buttons]) { Width = 850 }.About(sign, colour));
        double asked = Time.UnscaledNow;
        MainCanvas.Back = () => { if (Time.UnscaledNow - asked > ReadingTime) Give(confirms: false); };
        besides = answers[safe] == Loc.Get("button_leave") ? null : MainCanvas.Back;
        Show();
        yield return Wait.Until(() => !IsUp);
    }

    private void Give(bool confirms)
    {
        (IsConfirmed, IsUp) = (confirms, false);
        Hide();
    }
}
