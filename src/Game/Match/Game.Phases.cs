using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>Leads from one phase of the match to the next, and stops and resumes play.</summary>
public sealed partial class Game
{
    /// <summary>The user has started this period with a tap.</summary>
    public bool GameIsRunning { get; private set; }
    /// <summary>A kick-off is being played, so the pass and shoot buttons don't work yet.</summary>
    public bool LockedByKickoff => KickOff.IsBeingPlayed;

    public void SwitchState(GameState newState)
    {
        if (newState == State) return;
        State = newState;
        Surroundings.Follow(newState);
        switch (newState)
        {
            case GameState.Kickoff: KickOff.Enter(); break;
            case GameState.Match: KickOff.Offer(); break;
            case GameState.PenaltyAttacking or GameState.PenaltyDefending: Shootout.Enter(); break;
            case GameState.Corner: Corners.Enter(); break;
            case GameState.BrankarKickIn: GoalKicks.Enter(); break;
        }
    }

    /// <summary>Changes the state without everything that normally happens when it begins.</summary>
    internal void GoOnIn(GameState state) => State = state;

    // ---------------------------------------------------------------- before the match

    public void MatchPreviewFinished(bool tap)
    {
        if (State != GameState.MatchPreview) return;
        // Also needed if the line-ups ended by themselves: some players may still be stretching.
        foreach (Team team in BothTeams)
        {
            team.StopVybeh();
            team.ResetAllPlayers();
        }
        SwitchState(GameState.Kickoff);
    }

    /// <summary>Puts all players in position while the line-ups cover the pitch.</summary>
    public void MatchPreviewResetPlayers()
    {
        foreach (Team team in BothTeams)
        {
            team.StopVybeh();
            team.ResetAllPlayers();
            team.StartPlaying();
        }
        Stad?.FieldEntryBanner?.SetActive(true);
        KickOff.TakePositions();
    }

    public void KickoffCameraFinished()
    {
        if (State == GameState.Kickoff) SwitchState(GameState.Match);
    }

    public void NextHalf() => Run(KickOff.ChangeEnds());

    // ---------------------------------------------------------------- stopping and resuming play

    internal void BeginPeriod()
    {
        GameIsRunning = true;
        Clock.StartPlaying();
        LastPlay.ValidateOwnerChange();
        SetPlaying(true);
    }

    internal void EndPeriod()
    {
        GameIsRunning = false;
        Clock.PausePlaying();
        NextTap.Forget();
        ShowKeeperCountdown(null);
        SetPlaying(false);
    }

    internal void SetPlaying(bool playing)
    {
        if (BallIsInPlay == playing) return;
        BallIsInPlay = playing;
        if (!playing)
        {
            Stats.StopLogging();
            return;
        }
        if (Ball.Owner is { } holder) Stats.UpdatePosession(holder);
        Stats.StartLogging(Ball.PreviousOwner);
    }

    internal void StopPlay()
    {
        SetPlaying(false);
        Stats.ResetPassFlag();
        Clock.PausePlaying();
        foreach (Team team in BothTeams) team.StopAllPlayers(force: false, includeGoalkeeper: true);
    }

    internal void StartPlaying()
    {
        SetPlaying(true);
        Screens.TapToPlay.Hide();
        StartClock();
        foreach (Team team in BothTeams) team.TeamAI?.StartPlaying();
    }

    private void StartClock()
    {
        if (!IsPaused) Clock.StartPlaying(); // the ball may be kicked in the frame of a pause: the clock then starts with the match
    }

    /// <summary>The set piece has been taken.</summary>
    private void StopStandard()
    {
        if (State == GameState.Corner) Corners.HasBeenKicked();
        if (State == GameState.BrankarKickIn) GoalKicks.HandOver();
        if (!GoalKicks.FilmsStrike) PlayCamera.Choose();
        LastPlay.ValidateOwnerChange();
        GoOnIn(GameState.Match);
        Surroundings.TurnLight(0);
        PlayerNames.NamesEnabled = true;
        PenaltyArrow.ResetConstraints();
        PenaltyArrow.Hide();
        SetPiece.End();
        KeepersBall.Release();
        Screens.ToggleGameUi(true);
        CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        if (Controls is { } controls)
        {
            controls.InputEnabled = true;
            controls.LockJoystick(false);
            controls.ResetSwipeClampType();
            SwitchControls();
        }
        PowerBooster.SetMode(PowerBoosterMode.Open);
        StartPlaying();
    }

    /// <summary>Takes the ball out of play and places it somewhere.</summary>
    internal void SetupBallForSpecialMode(Vector3 position)
    {
        if (Ball.IsMoving) Ball.Stop();
        if (Ball.Owner is { } holder) holder.GiveBall(null);
        else Ball.Parent = null;
        Ball.Position = position;
    }

    // ---------------------------------------------------------------- controls

    /// <summary>No marker at penalties: everybody sees who acts.</summary>
    protected override bool GetsMarker(SoccerPlayer player) => State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending);

    /// <summary>Shows the buttons and gestures for the current situation.</summary>
    internal void SwitchControls() => Controls?.SwitchByState(State, ControlledPlayer?.HasBall ?? false);

    internal void HideControls()
    {
        if (Controls is { } controls) controls.InputEnabled = false;
    }

    /// <summary>Shows or hides the bar at the top and the controls.</summary>
    internal void ToggleGameUi(bool on)
    {
        Screens.ToggleGameUi(on);
        if (Controls is { } controls) controls.InputEnabled = on;
    }
}
