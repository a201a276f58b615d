using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Restarts;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>Reports from the ball, players, stands and windows, passed on to the part of the match that handles them.</summary>
public sealed partial class Game
{
    // ---------------------------------------------------------------- the ball

    /// <summary>A goal or a restart is being prepared, so players can't touch the ball.</summary>
    public bool BallIsLocked => GoalScene.IsOn || SetPiece.Restart != Restart.None || (State == GameState.Corner && Wipe.IsAhead);
    /// <summary>Time is up, and the current situation allows the final whistle.</summary>
    public bool GameShouldFinish => Clock.ShouldFinish && LastPlay.gameCanFinish;

    private void OnBallOwnerChanged(BallOwner? owner)
    {
        if (owner != null) LastPlay.SomebodyHasBall(owner);
        if (owner is not SoccerPlayer player)
        {
            KeepersBall.Release();
            EnemyPlayerSelector.LetGo();
            return;
        }
        if (State != GameState.MatchPreview) FollowTheBall(player);
    }

    /// <param name="scorerTeam">The team that gets the goal.</param>
    /// <param name="ownGoal">The last player to touch the ball defends this goal.</param>
    public void Goal(Team scorerTeam, bool ownGoal)
    {
        if (GoalScene.IsOn) return;
        LastPlay.End();
        if (IsPenaltyShootout) Shootout.Scored(); else GoalScene.Begin(scorerTeam, ownGoal);
    }

    /// <summary>Leads to a corner or a goal kick.</summary>
    /// <param name="b">Which goal line.</param>
    /// <param name="previousOwner">The last player to touch the ball.</param>
    public void BehindGoal(BehindGoal b, BallOwner? previousOwner)
    {
        LastPlay.End();
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        if (IsPenaltyShootout)
        {
            Shootout.HasFailed();
            return;
        }
        SoccerPlayer? keeper = b.Branka.Brankar;
        if (previousOwner?.ParentTeam is { } last && (keeper?.ParentTeam is not { } defenders || defenders == last))
        {
            Corners.Call(last);
            NearLook?.Call(previousOwner, Opponents(last), isCorner: true);
            return;
        }
        bool isMissed = previousOwner?.ParentTeam is { IsPlayerControlled: true } && Ball.IsJustWide && Stats.HasMissed;
        GoalkeeperKickin(keeper);
        if (keeper?.ParentTeam is { } takers) NearLook?.Call(previousOwner, takers, isCorner: false);
        if (isMissed) Screens.Verdict.Say("game_kick_missed", Theme.Ink);
    }

    /// <summary>The ball has crossed a touch line.</summary>
    public void Aut()
    {
        if (!IsPlaying) return;
        LastPlay.End();
        ThrowIns.Call();
    }

    public void BallStopped() => Shootout.BallStopped();

    // ---------------------------------------------------------------- set pieces

    public bool IsThrowIn => SetPiece.Restart == Restart.ThrowIn;
    public bool IsKickIn => SetPiece.Restart == Restart.GoalKick;
    public FieldSide StandardSide => SetPiece.StandardSide;
    public int CornerSide => Corners.CornerSide;
    public bool IsStandardTaker(SoccerPlayer player) => SetPiece.StandardTaker is { } taker && taker == player;
    public bool CanShootSetPiece => SetPiece.MayBeTaken
        || !(IsThrowIn || State is GameState.Corner or GameState.PenaltyAttacking or GameState.PenaltyDefending);

    public Vector2 ShootingAngle => PenaltyArrow.Angle;
    public void HideShootingArrow() => PenaltyArrow.Hide();

    public void UpdateShootingArrow(float x, float y)
    {
        if (State == GameState.Corner || IsThrowIn) MoveLanding(x, y);
        else if (State is GameState.PenaltyAttacking or GameState.FreeKick or GameState.BrankarKickIn) TurnArrow(x, y);
    }

    /// <summary>The ball has left the thrower's hands.</summary>
    public void ThrowStart()
    {
        SetPiece.MayBeTaken = false;
        Stad?.ToggleBanner(true);
        StopStandard();
    }

    /// <summary>The corner has been kicked.</summary>
    public void CornerKickStart()
    {
        SetPiece.MayBeTaken = false;
        StopStandard();
    }

    // ---------------------------------------------------------------- penalties

    public bool IsPenaltyShootout => Shootout.IsOn;
    public bool IsPratciseShootout => ShootoutLesson.IsOn;
    public bool IsPratciseShootoutTutorialAttack => ShootoutLesson.TeachesKick;
    public bool IsPratciseShootoutTutorialDefend => ShootoutLesson.TeachesSave;
    public void PenaltyShootout() => Shootout.Begin();
    public void PenaltyShotStart(bool attacking) => Shootout.HasBeenKicked(attacking);

    // ---------------------------------------------------------------- goalkeepers

    public bool WasGK_KickIn => KeepersBall.IsOnItsWayOut;
    public void GoalkeeperKickin(SoccerPlayer? keeper) => GoalKicks.Call(keeper);
    public void BrankarKickinFinish() => StopStandard();
    public void KeeperHasKicked() => StartClock();
    public void ShowKeeperCountdown(int? seconds) => (PlayerNames.TimerEnable, PlayerNames.BrankarTimer) = (seconds != null, seconds ?? 0);

    /// <summary>Reported once each time a goalkeeper catches the ball.</summary>
    public void SetGoalKeeperHasBall()
    {
        if (KeepersBall.Take() && State is GameState.PenaltyAttacking or GameState.PenaltyDefending) Shootout.Saved();
    }

    public void KickInTaken()
    {
        if (IsKickIn) SetPiece.Restart = Restart.None;
    }

    /// <summary>The user's goalkeeper runs up: the camera follows the ball up the pitch until somebody plays it on.</summary>
    public void KickInStarted()
    {
        KeepersBall.IsOnItsWayOut = true;
        if (ControlledPlayer?.ParentTeam is { } team) KeeperKicksOut(team.FieldSide);
    }

    /// <summary>
    /// Only a goal kick aimed from behind is also filmed from there. In open play, turning the camera round the goal would lose the ball.
    /// </summary>
    public void KeeperKicksOut(FieldSide side)
    {
        if (State == GameState.BrankarKickIn) GoalKicks.FilmFlight(side);
    }

    // ---------------------------------------------------------------- achievements and statistics

    public void SetupPlayer(SoccerPlayer player, int teamId, TeamPlayerDefinition? entry)
    {
        if (entry != null) PlayerNames.RegisterPlayer(entry);
    }

    /// <summary>Counts what the user's players do. Passes and shots, including the opponents', come from the statistics.</summary>
    public void StatUpdated(int side, GameStatType type, bool complete)
    {
        bool isUsers = (side == 0 ? HomeTeam : AwayTeam).IsPlayerControlled;
        bool counts = type switch
        {
            GameStatType.Pass => isUsers && State == GameState.Match,
            GameStatType.Shot => isUsers,
            _ => true,
        };
        if (complete && counts) Deed.Of(type)?.Tell();
    }

    public void TrickShown(TeamSide side) => StatUpdated((int)side, GameStatType.Trick, true);

    public void RanWithBall(float distance)
    {
        float metres = distance * Core.MetersToPixels;
        if (metres > 0.0001f && GameInfo.Instance.GameType != GameType.Pratcise) Deed.Metres.Tell(metres);
    }

    // ---------------------------------------------------------------- stands, cameras, windows

    /// <summary>The stands have filled.</summary>
    public void AssignCrowd(Crowd people)
    {
        Surroundings.Welcome(people);
        Scoreboards.ShowInStadium();
    }

    private void OnCameraChanged(CameraMode mode, int index)
    {
        PlayerSelector.Show(index == Core.CameraModeDefault);
        EnemyPlayerSelector.Show(index == Core.CameraModeDefault && !NextTap.IsAwaited);
    }

    public void TransitionPrePeaked()
    {
        if (!Whistle.IsMatchFinishing) ThrowIns.HoldThrower();
    }

    public void TransitionPeaked() => Wipe.Covers();
    public void TransitionEnded() => Wipe.HasGone();
}
