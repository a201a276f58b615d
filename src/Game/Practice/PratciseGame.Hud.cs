using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.Practice;

/// <summary>Hints and pause.</summary>
public sealed partial class PratciseGame
{
    private void ShowTop()
    {
        bool ranked = ChallengeDef != null, goals = Has(LevelChallengeTypeFlag.Goals);
        Screens.Top.SetCanvases(
            showsObjectives: !ranked || (Has(LevelChallengeTypeFlag.Objectives) && !goals),
            showsGoals: goals,
            showsAttempts: !ranked || Has(LevelChallengeTypeFlag.Attempts),
            showsTime: Has(LevelChallengeTypeFlag.Time),
            showsScore: Has(LevelChallengeTypeFlag.Score),
            showsStars: ranked);
        Screens.Top.Show();

        bool Has(LevelChallengeTypeFlag flag) => ChallengeDef?.HasType(flag) ?? false;
    }

    public string Title => CareerDef?.LocalizedTitle is { Length: > 0 } title ? title : Def?.Title ?? "";

    /// <summary>The long instructions of the mode that has started the level. Only one of them speaks to swiping hands in other words.</summary>
    public string LongDescription
    {
        get
        {
            bool forSwipes = IsSwipe && GameType == GameType.Qatar;
            return (forSwipes ? CareerDef?.LocalizedLongDescriptionSwipe : CareerDef?.LocalizedLongDescription) ?? "";
        }
    }

    public void SetupHintBubble(string text, Can can) => HintBubble.Setup(Title, text, can);

    /// <summary>Opens the instructions during play, and closes them.</summary>
    public void HintClicked()
    {
        if (!Screens.Result.IsHidden || WaitForTap) return;
        HintBubble.Clicked();
    }

    // ---------------------------------------------------------------- pause

    public override void PauseClicked()
    {
        if (!IsReady || !Screens.Result.IsHidden) return;
        HintBubble.Hide();
        base.PauseClicked();
        Screens.Hand.Paused = IsPaused;
    }

    protected override void ShowPauseUi()
    {
        if (!IsPaused || !Screens.Result.IsHidden) return;
        Screens.ToggleGameUi(false);
        Screens.Result.SetValues(this, ResultData, won: false, paused: true);
        Screens.Result.Show();
    }

    public override void ResumeClicked()
    {
        if (Screens.Result is { IsHidden: false, IsPause: true })
        {
            Screens.Result.Hide();
            Screens.ToggleGameUi(true);
        }
        base.ResumeClicked();
        Screens.Hand.Paused = false;
    }

    protected override void OnFocus(bool focused)
    {
        if (!focused) PauseClicked();
    }
}
