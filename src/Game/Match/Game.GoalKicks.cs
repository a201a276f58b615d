using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match;

/// <summary>A goalkeeper plays the ball: off the ground after it went out, or out of his hands.</summary>
public sealed partial class Game
{
    private const float GoalKeeperTimeoutAI = 1, GoalKeeperTimeout = 4;
    /// <summary>Degrees.</summary>
    private const float RunUpAside = 35;

    private SoccerPlayer? goalKickTaker;
    private bool goalkeeperHasBall, nobodySteersKeeper;
    /// <summary>After a moment, or a tap, he plays the ball by himself.</summary>
    private bool KeeperPlaysAlone => goalkeeperHasBall && nobodySteersKeeper;
    private float goalkeeperTime;

    public bool IsKickIn => restart == Restart.GoalKick;
    public bool WasGoalkeeperKickIn { get; private set; }

    public void GoalkeeperKickin(SoccerPlayer? keeper)
    {
        if (restart == Restart.GoalKickAhead || keeper is null || IsPenaltyShootout || !isPlaying) return;
        StopPlay();
        (goalKickTaker, restart) = (keeper, Restart.GoalKickAhead);
        WipeToRestart("game_goalkick", keeper.ParentTeam, PlaceGoalKick, AllowGoalKick);
    }

    private void PlaceGoalKick()
    {
        restart = Restart.None;
        if (isMatchFinishing) return;
        PlaceBall(Ball.Position);
        restart = Restart.GoalKick;
        if (goalKickTaker is not { } keeper || Stad is not { } stadium) return;
        goalKickTaker = null;

        Team own = keeper.ParentTeam!, others = Opponents(own);
        int side = (int)own.FieldSide;
        own.ResetAllPlayers();
        others.ResetAllPlayers(true, others.FieldSide == FieldSide.Left ? 0.72f : 0.28f);
        keeper.GiveBall(Ball);
        (keeper.Controller as IBrankarController)?.KickinFromGround();
        Ball.LieAt(stadium.KickinPositionBall(side));
        if (!keeper.IsDummy)
        {
            keeper.SetPosition(stadium.KickinPositionGoalie(side), useDefaultY: true);
            keeper.SetAngle(stadium.Side(side).KickinPositionGoalie.Yaw);
        }
        foreach (Team team in BothTeams) team.LookAt(Ball.Position, skipGk: true);
        if (own.IsPlayerControlled) PrepareUserGoalKick(keeper, side);
    }

    private void AllowGoalKick()
    {
        if (IsKickIn) SetGoalKeeperHasBall();
    }

    private void PrepareUserGoalKick(SoccerPlayer keeper, int side)
    {
        SwitchControlledPlayer(keeper, ignoreTimer: true, force: true);
        keeper.Controller.EnableArrow(false);
        keeper.Controller.Indicators?.Hide();
        PenaltyArrow.SetLength(1.65f);
        PenaltyArrow.SetConstraintsX(-26.5f, 26.5f);
        PenaltyArrow.Setup(Ball.Position, side == (int)FieldSide.Left ? 0 : 180);
        SetShootingArrow(0, UsualElevation, false);
        if (AimsWithArrow) PenaltyArrow.Show(); else Controls?.SetSwipeClampType(SwipeClampType.DownUp);
        keeper.Controller.ForceStopAnimations();
        // Straight behind the ball he would hide it.
        keeper.SetPosition(Ball.Position + Vector3.Transform(keeper.Position - Ball.Position, Mathx.Turn(RunUpAside)), useDefaultY: true);
        keeper.Controller.LookAt(Ball.Position);
        standardTaker = keeper;
        SwitchState(GameState.BrankarKickIn);
    }

    private void EnterGoalKick()
    {
        PowerBooster.SetMode(PowerBoosterMode.GoalKick);
        Controls?.SwitchByState(GameState.Corner, true);
        PlayerNames.TimerEnable = PlayerNames.NamesEnabled = false;
        PlayerSelector.Show(false);
        bool right = ControlledPlayer?.ParentTeam?.FieldSide == FieldSide.Right;
        if (GameInfo.Instance.SpecialMode == SpecialMode.NoGoalies)
        {
            PenaltyArrow.Hide();
            VirtualCameraDirector.SwitchCamera(right ? Core.VirtualCamera_GK_KickOff_Right : Core.VirtualCamera_GK_KickOff_Left);
            return;
        }
        int camera = right ? Core.VirtualCamera_5kaRight : Core.VirtualCamera_5kaLeft;
        VirtualCameraDirector.SetvCamFollow(camera, ControlledPlayer?.Object);
        VirtualCameraDirector.vCameras[camera].SetAngle(right ? -90 : 90);
        VirtualCameraDirector.SwitchCamera(camera);
    }

    public void KickInTaken()
    {
        if (IsKickIn) restart = Restart.None;
    }

    /// <summary>The user's keeper runs up: the camera follows the ball up the pitch until it is played on.</summary>
    public void KickInStarted()
    {
        WasGoalkeeperKickIn = true;
        if (ControlledPlayer?.ParentTeam is { } team) KeeperKicksOut(team.FieldSide);
    }

    /// <summary>Only a goal kick that was aimed from behind is filmed from there. In full play a swing round the goal would lose the ball.</summary>
    public void KeeperKicksOut(FieldSide side)
    {
        if (State != GameState.BrankarKickIn) return;
        VirtualCameraDirector.SwitchCamera(side == FieldSide.Right ? Core.VirtualCamera_GK_KickOff_Right : Core.VirtualCamera_GK_KickOff_Left);
    }

    public void KeeperHasKicked() => StartClock();

    public void HideShootingArrow() => PenaltyArrow.Hide();

    public void BrankarKickinFinish() => StopStandard(GameState.Match);

    // ---------------------------------------------------------------- a goalkeeper has the ball

    /// <summary>Once for each time that a goalkeeper holds it.</summary>
    public void SetGoalKeeperHasBall()
    {
        if (goalkeeperHasBall) return;
        nobodySteersKeeper = Ball.Owner is { } holder && holder != ControlledPlayer;
        (goalkeeperHasBall, goalkeeperTime) = (true, 0);
        if (State is GameState.PenaltyAttacking or GameState.PenaltyDefending) PenaltySaved();
    }

    /// <summary>A keeper whom nobody steers plays the ball after a moment.</summary>
    private void UpdateKeeperRestart()
    {
        if (Ball.Owner is not SoccerPlayer { Type: FieldObjectType.Goalkeeper } keeper)
        {
            goalkeeperHasBall = false;
            return;
        }
        if (!keeper.IsDummy && !keeper.Controller.IsReady) return;
        goalkeeperTime += Time.DeltaTime;
        Team own = keeper.ParentTeam!;
        bool ready = !own.IsPlayerControlled || own.Players[0] is { IsDummy: true }
            ? goalkeeperTime >= GoalKeeperTimeoutAI : goalkeeperTime >= GoalKeeperTimeout || TapOnPitch();
        if (!ready) return;

        ValidateOwnerChange();
        goalkeeperHasBall = false;
        bool byHimself = keeper != ControlledPlayer, fromGround = IsKickIn;
        if (fromGround) StartPlaying();
        if (!byHimself) return;
        WasGoalkeeperKickIn = true;
        if (!fromGround && keeper is { BallInHands: true, IsDummy: false } && keeper.ThrowToFreeMate()) return;
        keeper.ShootBall(KeepersTarget(own, keeper, fromGround), fromGround);
        KeeperKicksOut(own.FieldSide);
    }

    private Vector3 KeepersTarget(Team own, SoccerPlayer keeper, bool fromGround)
    {
        if (fromGround && Random.Range(0, 5) > 1 && keeper.ShortGoalKick() is { } near) return near;
        if (keeper.LongGoalKick() is { } far) return far;
        float x = fromGround ? Random.Range(0f, 15f) : Random.Range(-10f, 10f) + 20;
        return new Vector3(own.FieldSide == FieldSide.Right ? x : -x, 0, 0);
    }
}
