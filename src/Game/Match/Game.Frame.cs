using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Match;

/// <summary>One frame of the match. The order matters: the first thing that applies ends the frame.</summary>
public sealed partial class Game
{
    protected override void Update()
    {
        Clock.Advance(Time.UnscaledDeltaTime);
        CamBallTarget.Position = Ball.Owner?.Position ?? Ball.Position;
        if (IsKickIn && Ball.Owner is { } kicker) GoalKicks.Follow(kicker);
        if (Ceremony.WaitsForTap && !IsPaused)
        {
            if (TapOnPitch() || Input.IsPressed(Key.Escape)) Ceremony.End();
            return;
        }
        if (PausesByKey() || IsPaused) return;
        Report.KeepNowAndThen();
        if (Whistle.IsMatchFinishing)
        {
            Whistle.UpdateMatchFinishing();
            return;
        }
        switch (State)
        {
            case GameState.MatchPreview:
                NextTap.KeepForLater(); // players who skip the line-ups want to start at once
                if (TapOnPitch() && WalkOut.Tap()) MatchPreviewFinished(tap: true);
                return;
            case GameState.Kickoff:
                if (!NextTap.KeepForLater()) return;
                Screens.TapToPlay.Hide();
                CameraFollow.HurryFlight();
                return;
            case GameState.Unknown: return;
            case GameState.PenaltyAttacking or GameState.PenaltyDefending: Shootout.UpdateGameStatePenalty(); return;
            case GameState.Corner: Corners.UpdateGameStateCorner(); return;
        }

        if (IsPlaying)
        {
            UpdatePlayerInfo(TeamA, TeamB);
            TeamA.TeamAI?.Tick(Time.DeltaTime);
            TeamB.TeamAI?.Tick(Time.DeltaTime);
        }
        if (IsPlaying && Clock.ShouldFinish && LastPlay.Update()) Whistle.UpdateCanGameFinish();
        else if (KeepersBall.IsPlayedAlone) KeepersBall.UpdateGKKickOff();
        else if (IsPlaying) UpdatePlay();
        else
        {
            SetPiece.RunFree();
            if (IsThrowIn) ThrowIns.UpdateThrowinAI(); else NextTap.UpdateWaitForTap();
        }
    }

    private void UpdatePlay()
    {
        ShotAdvice.Update();
        if (ControlledPlayer is { } me) Controls?.KeepUseful(isSeen: VirtualCameraDirector.LeavesKickOff || Camera.Sees(me.Position));
        if (KeepersBall.IsOnItsWayOut)
        {
            GoalKicks.FilmPlayAgain();
            bool playedOn = Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } || (!Ball.HasOwner && Ball.HriskoHit);
            if (!playedOn) return;
            PlayCamera.FilmMiddle();
            KeepersBall.IsOnItsWayOut = false;
        }
        if (Corners.IsInTheAir)
        {
            Corners.UpdateInTheAir();
            return;
        }
        PlayCamera.Follow();
    }
}
