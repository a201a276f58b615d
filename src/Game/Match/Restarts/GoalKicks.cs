using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>Goal kicks, after the attackers have put the ball behind the goal line.</summary>
internal sealed class GoalKicks(Game game) : MatchPart(game)
{
    private const float WidestAim = 26.5f, ArrowLength = 1.65f;
    private const float RunUpAside = 35; // degrees
    private const float BesideRunUp = 32; // degrees between camera and run-up: from straight behind, the goalkeeper would hide the ball

    // How far up the opponents wait, from their places in defence (0) to those in attack (1). Sometimes they stand right beside the defenders,
    // sometimes they leave them alone.
    private const float OpponentsDeepest = 0.3f, OpponentsHighest = 0.65f;

    /// <summary>The goalkeeper who will take the kick, while the picture changes.</summary>
    private SoccerPlayer? ktoRozohrava;

    private SetPiece SetPiece => Game.SetPiece;

    public void Call(SoccerPlayer? taker)
    {
        if (SetPiece.Restart == Restart.GoalKickAhead || taker is null || Game.IsPenaltyShootout || !Game.BallIsInPlay) return;
        Game.StopPlay();
        (ktoRozohrava, SetPiece.Restart) = (taker, Restart.GoalKickAhead);
        Game.Wipe.ToRestart("game_goalkick", taker.ParentTeam, UpdateTransitionPeakKickIn, Allow);
    }

    /// <summary>While the wipe covers the pitch, puts all players in position.</summary>
    private void UpdateTransitionPeakKickIn()
    {
        SetPiece.Restart = Restart.None;
        if (Game.Whistle.IsMatchFinishing) return;
        Game.SetupBallForSpecialMode(Ball.Position);
        SetPiece.Restart = Restart.GoalKick;
        if (ktoRozohrava is not { } taker || Stad is not { } stadium) return;
        ktoRozohrava = null;

        Team own = taker.ParentTeam!, others = Game.Opponents(own);
        int side = (int)own.FieldSide;
        float up = Random.Range(OpponentsDeepest, OpponentsHighest);
        own.ResetAllPlayers();
        others.ResetAllPlayers(true, others.FieldSide == FieldSide.Left ? up : 1 - up);
        others.StandBeside(own);
        taker.GiveBall(Ball);
        (taker.Controller as IBrankarController)?.KickinFromGround();
        Ball.LieAt(stadium.KickinPositionBall(side));
        if (!taker.IsDummy)
        {
            taker.SetPosition(stadium.KickinPositionGoalie(side), useDefaultY: true);
            taker.SetAngle(stadium.Side(side).KickinPositionGoalie.Yaw);
        }
        foreach (Team team in BothTeams) team.LookAt(Ball.Position, skipGk: true);
        if (own.IsPlayerControlled) PrepareUser(taker, own.FieldSide);
        else if (taker.IsDummy) FilmPlay(); // a dummy doesn't move to the ball
        else FilmFromBehind(taker.Object, own.FieldSide, BesideRunUp);
    }

    private void Allow()
    {
        if (Game.IsKickIn) Game.SetGoalKeeperHasBall();
    }

    private void PrepareUser(SoccerPlayer taker, FieldSide side)
    {
        Game.SwitchControlledPlayer(taker, ignoreTimer: true, force: true);
        taker.Controller.EnableArrow(false);
        taker.Controller.Indicators?.Hide();
        PenaltyArrow arrow = Game.PenaltyArrow;
        arrow.SetLength(ArrowLength);
        arrow.SetConstraintsX(-WidestAim, WidestAim);
        arrow.Setup(Ball.Position, side == FieldSide.Left ? 0 : 180);
        arrow.Aim(0, PenaltyArrow.UsualElevation);
        if (SetPiece.AimsWithArrow) arrow.Show(); else Controls?.SetSwipeClampType(SwipeClampType.DownUp);
        if (!taker.IsDummy) StepBack(taker); // a dummy would never find its way back to the goal
        SetPiece.StandardTaker = taker;
        Game.SwitchState(GameState.BrankarKickIn);
    }

    /// <summary>Moves the taker aside: straight behind the ball he would hide it.</summary>
    private void StepBack(SoccerPlayer taker)
    {
        taker.Controller.ForceStopAnimations();
        taker.SetPosition(Ball.Position + Vector3.Transform(taker.Position - Ball.Position, Mathx.Turn(RunUpAside)), useDefaultY: true);
        taker.Controller.LookAt(Ball.Position);
    }

    /// <summary>Gives the user control of the team-mate closest to where the ball lands.</summary>
    public void HandOver()
    {
        if (Game.ControlledPlayer is not { } taker || taker.ParentTeam!.GetClosestPlayer(Ball.Target, taker) is not { } receiver) return;
        Game.SwitchControlledPlayer(receiver, ignoreTimer: true, force: false);
        receiver.Controller.LockOnBall(true);
        receiver.MovePlayerTo(Ball.Target, true);
    }

    // ---------------------------------------------------------------- cameras

    public void Enter()
    {
        Game.PowerBooster.SetMode(PowerBoosterMode.GoalKick);
        Controls?.SwitchByState(GameState.BrankarKickIn, true);
        Game.PlayerNames.TimerEnable = Game.PlayerNames.NamesEnabled = false;
        Game.PlayerSelector.Show(false);
        FieldSide side = Game.ControlledPlayer?.ParentTeam?.FieldSide ?? FieldSide.Left;
        if (GameInfo.Instance.SpecialMode == SpecialMode.NoGoalies)
        {
            Game.PenaltyArrow.Hide();
            FilmFlight(side);
            return;
        }
        FilmFromBehind(Game.ControlledPlayer?.Object, side);
    }

    /// <param name="aside">Degrees to the taker's left. He kicks with his right foot, which would otherwise hide the ball during the run-up.</param>
    private void FilmFromBehind(SceneObject? taker, FieldSide side, float aside = 0)
    {
        int camera = CameraBehind(side);
        Cameras.SetvCamFollow(camera, taker);
        Cameras.vCameras[camera].SetAngle((side == FieldSide.Right ? -90 : 90) - aside);
        Cameras.SwitchCamera(camera);
    }

    /// <summary>
    /// The kick of the user's goalkeeper is filmed from behind, and his foot should be seen hitting the ball before the camera changes.
    /// </summary>
    public bool FilmsStrike => Game.State == GameState.BrankarKickIn && Game.KeepersBall.IsOnItsWayOut
        && Ball.PreviousOwner is { ParentTeam.FieldSide: var side } && IsFilmedFromBehind(side);

    private bool IsFilmedFromBehind(FieldSide side) =>
        Cameras.vCameras[CameraBehind(side)].Camera is { Running: true } || Cameras.vCameras[CameraOfFlight(side)].Camera is { Running: true };

    /// <summary>After the kick, cuts back to the normal camera. Turning round the goal would lose the ball.</summary>
    public void FilmPlayAgain()
    {
        const float gone = 8; // distance at which the kick has been seen, and the ball is still in the picture
        if (Ball is not { HasOwner: false, PreviousOwner: { ParentTeam.FieldSide: var side } keeper }) return;
        if (Vector3.DistanceSquared(Ball.Position, keeper.Position) < gone * gone) return;
        if (IsFilmedFromBehind(side)) FilmPlay();
    }

    private void FilmPlay()
    {
        Game.PlayCamera.Choose();
        Cameras.Cut();
    }

    /// <summary>The camera behind the user's goalkeeper turns with the arrow.</summary>
    public void Follow(BallOwner taker)
    {
        if (taker.ParentTeam is not { IsPlayerControlled: true, FieldSide: var side }) return;
        const float share = 0.8f; // of the arrow's angle
        Game.PlayCamera.Turn(CameraBehind(side), share * Game.PenaltyArrow.Angle.X + (side == FieldSide.Left ? 90 : 270));
    }

    private static int CameraBehind(FieldSide side) => side == FieldSide.Right ? Core.VirtualCamera_5kaRight : Core.VirtualCamera_5kaLeft;

    /// <summary>Follows the ball up the pitch until somebody plays it on.</summary>
    public void FilmFlight(FieldSide side) => Cameras.SwitchCamera(CameraOfFlight(side));

    private static int CameraOfFlight(FieldSide side) =>
        side == FieldSide.Right ? Core.VirtualCamera_GK_KickOff_Right : Core.VirtualCamera_GK_KickOff_Left;
}
