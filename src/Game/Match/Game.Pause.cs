using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>Everything that stops the match for the user: pause, back key, lost focus, and leaving.</summary>
public sealed partial class Game
{
    /// <summary>What was visible before the pause and must be shown again after it.</summary>
    private bool barWasShown, controlsWereOn;

    public bool SkipAfterMatchAd { get; set; }

    /// <summary>Another screen already covers the match, so a pause needs no window of its own.</summary>
    private bool OtherScreenIsUp => (!Screens.Result.IsHidden && !Screens.Result.IsPause) || WalkOut.ShowsLineUps
        || (Wipe.IsOn && IsOver) || Ceremony.WaitsForTap;

    private bool PauseScreenIsUp => !Screens.Result.IsHidden && Screens.Result.IsPause;

    /// <summary>Ignored while another screen covers the match: a pause would only freeze that screen.</summary>
    public override void PauseClicked()
    {
        if (!IsPaused && OtherScreenIsUp) return;
        if (!IsPaused) Sounds?.PlayRandomSoundOfType(SoundType.ButtonClick);
        base.PauseClicked();
    }

    protected override void PauseTimeUi()
    {
        if (!BallIsInPlay) return;
        if (IsPaused) Clock.PausePlaying(); else Clock.StartPlaying();
    }

    protected override void ShowPauseUi()
    {
        Screens.Hand.Paused = IsPaused; // or the hand would cover the pause screen
        if (!IsPaused || OtherScreenIsUp) return;
        (barWasShown, controlsWereOn) = (!Screens.Score.IsHidden, Controls is { InputEnabled: true });
        ToggleGameUi(false);
        Stats.AddPossessionOnPause();
        (int home, int away) = IsPratciseShootout ? Score.Kicks : (Score.HomeScore, Score.AwayScore);
        Screens.Result.SetScore(home, away, 0, 0, false, wasPratcise: IsPratciseShootout, false);
        Scoreboards.NameScorers();
        Screens.Result.SetNext(null, tellsCoins: false);
        Screens.Result.SetValues(pause: true);
        if (IsPenaltyShootout && !IsPratciseShootout) Screens.Result.Words.SetDecider("match_penalties", Score.Kicks);
        Screens.Result.Show();
        Screens.GoalScorer.Hide();
    }

    public override void ResumeClicked()
    {
        if (PauseScreenIsUp)
        {
            Stats.StartLogging();
            Screens.Result.Hide();
            if (GoalScene.IsOn && NextTap.IsAwaited) Screens.GoalScorer.ShowCanvas();
            if (barWasShown) Screens.ToggleGameUi(true);
            if (controlsWereOn && Controls is { } controls) controls.InputEnabled = true; // controls that were switched on meanwhile stay on
            Sounds?.PlayRandomSoundOfType(SoundType.ButtonClick);
        }
        base.ResumeClicked();
    }

    public override void DeviceBackClicked()
    {
        if (State == GameState.MatchPreview)
        {
            if (!IsPaused && WalkOut.Tap()) MatchPreviewFinished(tap: true);
        }
        else base.DeviceBackClicked();
    }

    protected override void OnFocus(bool focused)
    {
        if (ReplayManager is { ReplayActive: true }) return; // a replay is paused already
        if (!focused) IsPaused = true;
        else if (!PauseScreenIsUp) IsPaused = false;
    }

    // ---------------------------------------------------------------- leaving

    public string? LeavingMeans => Report.LeavingMeans;

    public override void QuitClicked(bool finished)
    {
        if (!finished) Report.Keep();
        base.QuitClicked(finished);
    }

    /// <summary>The game window is closed during a match.</summary>
    protected override void OnQuit()
    {
        if (IsReady) Report.Keep();
    }

    protected override void BeforeLoadingMenu(bool finished)
    {
        Screens.TapToPlay.Hide();
        Screens.Result.Hide();
        foreach (Team team in BothTeams) team.ForceStopAllPlayers();
    }
}
