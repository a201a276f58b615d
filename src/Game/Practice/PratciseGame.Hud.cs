/*
 * Decides which counters the top bar shows, supplies the level's title and instructions, and keeps
 * the hint bubble, pause window and tutorial hand in step. One window, Screens.ResultUi, serves
 * both the pause and the end of a level, so hint, pause and resume check its state first. Lost
 * focus takes the same route as a pause click.
 */
using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.Practice;

/// <summary>Hints and pause.</summary>
public sealed partial class PratciseGame
{
    /// <summary>
    /// An unranked level reads Data.Layout here, so Data must be set first, as CreateLevel does.
    /// </summary>
    private void ShowTop()
    {
        bool ranked = ChallengeDef != null, goals = Has(LevelChallengeTypeFlag.Goals);
        // Objectives and goals both display referee.Reached, so goals win: a ranked level with
        // both flags shows "3", not "3/5".
        Screens.HorneUI.SetCanvases(
            showsObjectives: !ranked || (Has(LevelChallengeTypeFlag.Objectives) && !goals),
            showsGoals: goals,
            showsAttempts: !ranked || Has(LevelChallengeTypeFlag.Attempts),
            showsTime: Has(LevelChallengeTypeFlag.Time) || (!ranked && (Data!.Layout.Trial.Shows & LevelChallengeTypeFlag.Time) != 0),
            showsScore: Has(LevelChallengeTypeFlag.Score),
            showsStars: ranked);
        Screens.HorneUI.Show();

        bool Has(LevelChallengeTypeFlag flag) => ChallengeDef?.HasType(flag) ?? false;
    }

    public string Title => CareerDef?.LocalizedTitle is { Length: > 0 } title ? title : Def?.Title ?? "";

    /// <summary>The long instructions of the mode that started the level. Only one mode has its own text for players who swipe.</summary>
    public string LongDescription
    {
        get
        {
            bool forSwipes = IsSwipe && GameType == GameType.Qatar;
            return (forSwipes ? CareerDef?.LocalizedLongDescriptionSwipe : CareerDef?.LocalizedLongDescription) ?? "";
        }
    }

    public void SetupHintBubble(string text, Can can) => HintBubble.Setup(Title, text, can);

    /// <summary>Opens and closes the instructions during play.</summary>
    public void HintClicked()
    {
        if (!Screens.ResultUi.IsHidden || WaitForTap) return;
        // Has to run before Clicked, which changes whether the bubble is hidden; the hint is set
        // again only on opening.
        if (HintBubble.IsHidden) (Data as LevelFrame)?.SetHint(); // the player may have switched to other controls
        HintBubble.Clicked();
        Answers.LetGo();
    }

    private void CloseHint()
    {
        HintBubble.Hide();
        Answers.LetGo();
    }

    // ---------------------------------------------------------------- pause

    public override void PauseClicked()
    {
        if (!IsReady || !Screens.ResultUi.IsHidden) return;
        HintBubble.Hide();
        base.PauseClicked();
        Screens.TutorialHand.Paused = IsPaused;
    }

    protected override void ShowPauseUi()
    {
        if (!IsPaused || !Screens.ResultUi.IsHidden) return;
        Screens.ToggleGameUi(false);
        Screens.ResultUi.SetValues(this, ResultData, won: false, paused: true);
        Screens.ResultUi.Show();
    }

    public override void ResumeClicked()
    {
        // Closes the window only in pause mode, so the result of a finished level stays open.
        if (Screens.ResultUi is { IsHidden: false, PauseMode: true })
        {
            Screens.ResultUi.Hide();
            Screens.ToggleGameUi(true);
        }
        base.ResumeClicked();
        Answers.LookAgain();
        Screens.TutorialHand.Paused = false;
    }

    protected override void OnFocus(bool focused)
    {
        // Regaining focus does nothing here, so the pause lasts until the game is resumed.
        if (!focused) PauseClicked();
    }
}
