using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>From one phase of the match to the next, and what stops play and lets it go on.</summary>
public sealed partial class Game
{
    /// <summary>The first tap of this period has come.</summary>
    public bool GameIsRunning { get; private set; }
    /// <summary>A kick-off is being played: pass and shoot buttons wait.</summary>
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

    /// <summary>Without the entrance of that state: things simply go on.</summary>
    internal void GoOnIn(GameState state) => State = state;

    // ---------------------------------------------------------------- before the match

    public void MatchPreviewFinished(bool tap)
    {
        if (State != GameState.MatchPreview) return;
        // Also when the line-ups ended by themselves: somebody may still be stretching.
        foreach (Team team in BothTeams)
        {
            team.StopVybeh();
            team.ResetAllPlayers();
        }
        SwitchState(GameState.Kickoff);
    }

    /// <summary>Behind the line-ups everybody takes his place.</summary>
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

    // ---------------------------------------------------------------- play runs or rests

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
        if (!IsPaused) Clock.StartPlaying(); // kicked in the very frame of a pause: the clock goes on with the match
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

    /// <summary>Takes a ball out of play and lays it somewhere.</summary>
    internal void SetupBallForSpecialMode(Vector3 position)
    {
        if (Ball.IsMoving) Ball.Stop();
        if (Ball.Owner is { } holder) holder.GiveBall(null);
        else Ball.Parent = null;
        Ball.Position = position;
    }

    // ---------------------------------------------------------------- the user's hands

    /// <summary>At a penalty everybody sees who acts.</summary>
    protected override bool GetsMarker(SoccerPlayer player) => State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending);

    /// <summary>Buttons and gestures for what is to be done now.</summary>
    internal void SwitchControls() => Controls?.SwitchByState(State, ControlledPlayer?.HasBall ?? false);

    internal void HideControls()
    {
        if (Controls is { } controls) controls.InputEnabled = false;
    }

    /// <summary>The bar at the top and the controls.</summary>
    internal void ToggleGameUi(bool on)
    {
        Screens.ToggleGameUi(on);
        if (Controls is { } controls) controls.InputEnabled = on;
    }
}
