using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>Prepares each kick of a shoot-out: positions, camera and controls.</summary>
internal sealed class ShootoutStage(Game game) : MatchPart(game)
{
    // Degrees.
    private const float Elevation = 14; // the usual elevation would hit the bar from the spot; this one goes in at any power
    // Holding a key all the way aims at the corner of the goal, not past it.
    private const float WidestAim = Releases.WidestPenalty;
    private const float LowestAim = 5;
    private const float HighestAim = Releases.HighestPenalty;

    private CrossingMark? crossing;

    private SetPiece SetPiece => Game.SetPiece;

    public void Set()
    {
        crossing ??= Game.World.Create("crossing").Add(new CrossingMark
        {
            Game = Game, IsAiming = () => Game.State == GameState.PenaltyAttacking && SetPiece is { MayBeTaken: true, AimsWithArrow: true },
        });
        foreach (Team team in BothTeams)
        {
            team.Brankar?.Controller.Cry(false);
            team.Brankar?.StopAll();
            team.StopAllPlayers(force: true, includeGoalkeeper: false);
        }
        Game.CameraFollow.BlurEffect(true);
        Game.CameraFollow.SwitchCameraMode(SetPiece.StandardSide == FieldSide.Right ? Core.CameraModePenaltyAway : Core.CameraModePenaltyHome);
        Game.CameraFollow.ForceUpdate();
        if (!Screens.Score.IsPenaltyMode)
        {
            Screens.Score.SetPenaltyMode(true);
            Screens.ToggleGameUi(true);
        }
        foreach (Team team in BothTeams)
        {
            team.PenaltyPosition((int)SetPiece.StandardSide, true);
            WaitBehindCamera(team);
        }
        Game.Surroundings.ShowScreens(true);
        if (SetPiece.StandardTaker is { } taker && Stad is { } stadium) SetupPenalty(taker, stadium);
        Game.Surroundings.SeatSupporters(); // each group behind the goal that its team shoots at
        Game.KeepersBall.Release();
    }

    /// <summary>Moves players away who stand between the penalty area and the camera, where their heads would be in the picture.</summary>
    private void WaitBehindCamera(Team team)
    {
        const float camera = 34;
        float end = SetPiece.StandardSide == FieldSide.Left ? -1 : 1;
        foreach (SoccerPlayer? p in team.Players)
        {
            if (p is { Type: FieldObjectType.FieldPlayer } && p.Position.X * end is > camera and var x)
                p.Position = p.Position with { X = end * (2 * camera - x) };
        }
    }

    private void SetupPenalty(SoccerPlayer taker, Stadium stadium)
    {
        FieldSide end = SetPiece.StandardSide;
        int side = (int)end;
        Team own = taker.ParentTeam!, others = Game.Opponents(own);
        // The other goalkeeper must now be in this goal, whichever half his team defended before.
        if (others.FieldSide != end)
        {
            foreach (Team team in BothTeams)
            {
                team.FieldSide = team.FieldSide.Other();
                team.SetupBrankarByFieldSide();
            }
        }
        Game.Surroundings.TurnLight(end == FieldSide.Right ? -25 : 155);
        Cameras.SwitchCamera(end == FieldSide.Right ? Core.VirtualCamera_PenaltyRight : Core.VirtualCamera_PenaltyLeft);
        Game.SetupBallForSpecialMode(stadium.BallPenaltyPoint(side));
        taker.SetPosition(stadium.PlayerPenaltyPoint(side), useDefaultY: true);
        taker.SetAngle(stadium.Side(side).PlayerPenaltyPoint.Yaw);
        taker.GiveBall(Ball);
        Ball.LieAt(stadium.BallPenaltyPoint(side));
        if (Controls is { } controls) LayControls(controls, own.IsPlayerControlled);
        if (own.IsPlayerControlled)
        {
            Game.SwitchControlledPlayer(taker, ignoreTimer: true, force: true);
            PenaltyArrow arrow = Game.PenaltyArrow;
            arrow.Setup(stadium.BallPenaltyPoint(side), end == FieldSide.Left ? 180 : 0);
            arrow.SetConstraintsX(-WidestAim, WidestAim);
            arrow.SetConstraintsY(LowestAim, HighestAim);
            arrow.Aim(0, Elevation);
            Game.PowerBooster.ResetShotPower(); // or the ring would still show the last kick
            if (SetPiece.AimsWithArrow) arrow.Show();
        }
        else if (others.Brankar is { IsDummy: true }) Watch();
        else Game.SwitchControlledPlayer(others.Brankar, ignoreTimer: true, force: true);
        Game.ControlledPlayer?.Controller.EnableArrow(false);
    }

    /// <summary>The user only watches if a dummy is in the goal, because it can't be controlled.</summary>
    private void Watch()
    {
        Game.HideControls();
        Game.TurnOffControlledPlayer();
        Game.PlayerSelector.SetAnchor(null);
    }

    private void LayControls(PlayerInputManager controls, bool userKicks)
    {
        controls.InputEnabled = true;
        Game.SwitchControls();
        bool arrow = SetPiece.AimsWithArrow;
        if (userKicks) controls.SetupControls(Can.Shoot | Can.AlwaysSwipeSlide | (arrow ? Can.Move : Can.None));
        else controls.SetupControls(Can.Jump | Can.Move | Can.AlwaysSwipeSlide);
        if (userKicks && !arrow) controls.SetSwipeClampType(SwipeClampType.DownUp); else controls.ResetSwipeClampType();
    }
}
