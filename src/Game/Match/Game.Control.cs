using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>Whom the user steers, and everything that stops the match for him: pause, back key, lost focus.</summary>
public sealed partial class Game
{
    /// <summary>What the pause has hidden and the play after it needs again.</summary>
    private bool barWasShown, controlsWereOn;
    /// <summary>Asked for during a wipe: it comes right after it.</summary>
    private bool pauseIsDue;

    // ---------------------------------------------------------------- the controlled player

    /// <summary>At a penalty everybody sees who acts.</summary>
    protected override bool GetsMarker(SoccerPlayer player) => State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending);

    private void OnBallOwnerChanged(BallOwner? owner)
    {
        if (lastPlay == LastPlay.OnItsWay && owner != null) (lastPlay, heldFor) = (LastPlay.Arrived, 0);
        if (owner is not SoccerPlayer player)
        {
            goalkeeperHasBall = false;
            EnemyPlayerSelector.SetAnchor(null);
            return;
        }
        if (State == GameState.MatchPreview) return;
        FollowTheBall(player);
    }

    private void OnCameraChanged(CameraMode mode, int index)
    {
        PlayerSelector.Show(index == Core.CameraModeDefault);
        EnemyPlayerSelector.Show(index == Core.CameraModeDefault);
    }

    public void SetupPlayer(SoccerPlayer player, int teamId, TeamPlayerDefinition? entry)
    {
        if (entry != null) PlayerNames.RegisterPlayer(entry);
    }

    public void ShowKeeperCountdown(int? seconds) => (PlayerNames.TimerEnable, PlayerNames.BrankarTimer) = (seconds != null, seconds ?? 0);

    /// <summary>Buttons and gestures for what is to be done now.</summary>
    private void SwitchControls() => Controls?.SwitchByState(State, ControlledPlayer?.HasBall ?? false);

    // ---------------------------------------------------------------- pause

    /// <summary>Something lies over the match anyway: a pause needs no window of its own.</summary>
    private bool OtherScreenIsUp => (!Screens.Result.IsHidden && !Screens.Result.IsPause) || matchDay is { IsHidden: false }
        || Screens.Transition.IsAnimating || waitingForTapFinal;

    private bool PauseScreenIsUp => !Screens.Result.IsHidden && Screens.Result.IsPause;

    /// <summary>A pause that nobody sees would only freeze what lies over the match.</summary>
    public override void PauseClicked()
    {
        pauseIsDue = !IsPaused && Screens.Transition.IsAnimating;
        if (!IsPaused && OtherScreenIsUp) return;
        if (!IsPaused) Sounds?.PlayRandomSoundOfType(SoundType.ButtonClick);
        base.PauseClicked();
    }

    protected override void PauseTimeUi()
    {
        if (!isPlaying) return;
        if (IsPaused) Clock.PausePlaying(); else Clock.StartPlaying();
    }

    protected override void ShowPauseUi()
    {
        Screens.Hand.Paused = IsPaused; // it would lie over the pause screen
        if (!IsPaused || OtherScreenIsUp) return;
        (barWasShown, controlsWereOn) = (!Screens.Score.IsHidden, Controls is { InputEnabled: true });
        ToggleGameUi(false);
        Stats.AddPossessionOnPause();
        Screens.Result.SetScore(Score.HomeScore, Score.AwayScore, 0, 0, false, false, false);
        NameScorers();
        Screens.Result.SetNext(null);
        Screens.Result.SetValues(pause: true);
        Screens.Result.Show();
        Screens.GoalScorer.Hide();
    }

    public override void ResumeClicked()
    {
        if (PauseScreenIsUp)
        {
            Stats.StartLogging();
            Screens.Result.Hide();
            if (isGoal && afterTap != null) Screens.GoalScorer.ShowCanvas();
            if (barWasShown) Screens.ToggleGameUi(true);
            if (controlsWereOn && Controls is { } controls) controls.InputEnabled = true; // whatever came on meanwhile stays on
            Sounds?.PlayRandomSoundOfType(SoundType.ButtonClick);
        }
        base.ResumeClicked();
    }

    public override void DeviceBackClicked()
    {
        if (State == GameState.MatchPreview)
        {
            if (matchDay is { } window && !IsPaused && window.Tap()) MatchPreviewFinished(tap: true);
        }
        else base.DeviceBackClicked();
    }

    protected override void OnFocus(bool focused)
    {
        if (ReplayManager is { ReplayActive: true }) return; // it stands still anyway
        if (!focused) IsPaused = true;
        else if (!PauseScreenIsUp) IsPaused = false;
    }

    /// <summary>The bar at the top and the controls.</summary>
    private void ToggleGameUi(bool on)
    {
        Screens.ToggleGameUi(on);
        if (Controls is { } controls) controls.InputEnabled = on;
    }
}
