using System.Numerics;
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Throw-ins, corners and goal kicks. All run alike: the whistle stops play, a wipe covers the pitch, behind it everybody
/// is placed, and when it has gone the taker may play the ball.
/// </summary>
public sealed partial class Game
{
    private const float GoalKeeperTimeoutAI = 1, GoalKeeperTimeout = 4;
    /// <summary>The thrower stands this far outside the touch line, whoever put the ball out this far inside.</summary>
    private const float ThrowerOutside = 3, CulpritInside = 10;
    private const float UsualElevation = 25;

    private bool isBeforeThrowIn, isThrowIn, isBeforeKickIn, isKickIn, isKickInFromGround;
    private bool canThrow, canShootCorner;
    private bool waitingForAI;
    private float computerTimer;
    private int cornerSide;
    private FieldSide standardSide;
    private SoccerPlayer? standardTaker, thrower, culprit, goalKickTaker;
    private Vector3 outPosition;
    private bool goalkeeperHasBall;
    private float goalkeeperTime;
    private float shootingArrowX, shootingArrowY = UsualElevation;

    public FieldSide StandardSide => standardSide;
    public int CornerSide => cornerSide;
    public bool IsThrowIn => isThrowIn;
    public bool IsKickIn => isKickIn;
    public bool WasGoalkeeperKickIn { get; private set; }
    public bool IsStandardTaker(SoccerPlayer player) => standardTaker is { } taker && taker == player;

    public bool CanShootSetPiece => State switch
    {
        GameState.PenaltyAttacking or GameState.PenaltyDefending => canShootPenalty,
        GameState.Corner => canShootCorner,
        _ => !isThrowIn || canThrow,
    };

    /// <summary>Mouse and touch swipe at the place itself; keys and sticks turn an arrow.</summary>
    private bool AimsWithArrow => !PlayerSettings.Swipe || Input.LastSource is InputSource.Keyboard or InputSource.Gamepad;

    // ---------------------------------------------------------------- the wipe

    public void TransitionPrePeaked()
    {
        if (!waitForTransitionPeak || !isBeforeThrowIn || isMatchFinishing || thrower is null) return;
        thrower.StopAll();
        thrower.Controller.ForceStopAnimations();
    }

    public void TransitionPeaked() => transitionPeaked |= waitForTransitionPeak;

    public void TransitionEnded()
    {
        switch (State)
        {
            case GameState.PenaltyAttacking or GameState.PenaltyDefending:
                canShootPenalty = true;
                if (State == GameState.PenaltyDefending) WaitForComputer(standardTaker);
                return;
            case GameState.Corner:
                canShootCorner = true;
                standardTaker?.Controller.LookAt(Ball.Position);
                WaitForComputer(standardTaker);
                return;
        }
        if (isGoalCelebration)
        {
            ShowGoalInfo();
            (isGoalCelebration, IsWaitingForTap) = (false, true);
        }
        else if (isGoal)
        {
            (IsWaitingForTap, wasGoal, wasOwnGoal, isGoal) = (true, true, false, false);
        }
        else if (isKickIn) SetGoalKeeperHasBall();
        else if (isThrowIn)
        {
            canThrow = true;
            WaitForComputer(Ball.Owner as SoccerPlayer);
        }
    }

    private void WaitForComputer(SoccerPlayer? taker)
    {
        if (taker?.ParentTeam is { IsPlayerControlled: false }) (waitingForAI, computerTimer) = (true, 0);
    }

    private void StopPlay()
    {
        SetPlaying(false);
        Stats.ResetPassFlag();
        Clock.PausePlaying();
        foreach (Team team in BothTeams) team.StopAllPlayers(force: false, includeGoalkeeper: true);
    }

    // ---------------------------------------------------------------- throw-in

    /// <summary>The ball has crossed a touch line.</summary>
    public void Aut()
    {
        if (!IsPlaying) return;
        ResetOwnerChangeWatch();
        StopPlay();
        outPosition = Ball.Position;
        Team throwing = Opponents((Ball.Owner ?? Ball.PreviousOwner)?.ParentTeam ?? TeamA);
        culprit = Ball.Owner as SoccerPlayer;
        culprit?.GiveBall(null);

        float line = Stad?.Field?.Height ?? PitchMeasures.HalfWidth;
        int side = outPosition.Z < 0 ? -1 : 1;
        outPosition.Z = side * (line + ThrowerOutside);
        thrower = throwing.GetClosestPlayer(outPosition);
        if (thrower != null)
        {
            outPosition.Y = thrower.Controller.DefaultY;
            thrower.MoveAndChangeState(outPosition, false);
        }
        culprit?.MoveAndChangeState(outPosition with { Z = side * (line - CulpritInside) }, false);

        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        PowerBooster.SetMode(PowerBoosterMode.ThrowIn);
        Controls?.LockJoystick(true);
        isBeforeThrowIn = true;
        StartTransition();
        Stats.ThrowIn((int)throwing.TeamSide);
    }

    private void PlaceThrowIn()
    {
        Ball.Stop();
        isBeforeThrowIn = false;
        if (isMatchFinishing) return;
        bool bottom = outPosition.Z < 0;
        PlaceBall(outPosition with { Y = Core.BallZeroY });
        if (thrower is { } man)
        {
            Team own = man.ParentTeam!;
            own.EnsureNobodyInAut(man);
            Opponents(own).EnsureNobodyInAut(null);
            man.SetPosition(outPosition, useDefaultY: true);
            foreach (Team team in BothTeams)
                foreach (SoccerPlayer? p in team.Players)
                    if (p is { IsDummy: false } && p != man) p.Controller.LookAt(man.Position);
            man.SetAngle(bottom ? 0 : 180);
            man.GiveBall(Ball, toHands: true);
            man.Controller.ThrowAnim(default, start: true);
            if (own.IsPlayerControlled) PrepareUserThrow(man, bottom);
        }
        if (culprit is { } sinner)
        {
            sinner.StopAll();
            sinner.SetAngle(bottom ? 180 : 0);
        }
        (thrower, culprit, isThrowIn) = (null, null, true);
    }

    private void PrepareUserThrow(SoccerPlayer man, bool bottom)
    {
        SwitchControlledPlayer(man, ignoreTimer: true, force: true);
        Controls?.SwitchByState(GameState.Corner, true);
        man.Controller.EnableArrow(false);
        man.Controller.Indicators?.Hide();
        PenaltyArrow.Setup(man.Position + new Vector3(0, 0, bottom ? 0.2f : -0.2f), man.Object.Yaw - 90);
        SetShootingArrow(0, UsualElevation, false);
        if (!AimsWithArrow)
        {
            CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
            return;
        }
        PenaltyArrow.Show();
        TurnLight(bottom ? 0 : 180);
        CameraFollow.SwitchCameraMode(Core.CameraModeCorner);
        CameraFollow.SetPositionAndRotation(man.Position + new Vector3(0, -20, bottom ? -20 : 20), Camera.Object.Yaw - (bottom ? 0 : 180));
        int camera = bottom ? Core.VirtualCamera_ThrowinBottom : Core.VirtualCamera_ThrowinTop;
        VirtualCameraDirector.SetvCamFollow(camera, man.Object);
        VirtualCameraDirector.vCameras[camera].SetAngle(bottom ? 0 : 180);
        VirtualCameraDirector.SwitchCamera(camera);
    }

    private void UpdateComputerThrow()
    {
        computerTimer += Time.DeltaTime;
        if (computerTimer < Core.AIThrowinTimeout) return;
        ValidateOwnerChange();
        waitingForAI = isThrowIn = false;
        if (Ball.Owner is SoccerPlayer man && man.ParentTeam!.GetClosestPlayer(man.Position, man) is { } receiver)
        {
            receiver.SetIsPasee();
            man.ThrowBall(receiver);
        }
        StartPlaying(startTime: true);
    }

    /// <summary>The user's man has thrown.</summary>
    public void ThrowStart()
    {
        canThrow = false;
        StopStandard(GameState.Match);
    }

    // ---------------------------------------------------------------- over the goal line

    /// <param name="b">Which goal line.</param>
    /// <param name="previousOwner">Who touched the ball last.</param>
    public void BehindGoal(BehindGoal b, BallOwner? previousOwner)
    {
        ResetOwnerChangeWatch();
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        if (IsPenaltyShootout) return; // the kick is settled when the ball lies still
        SoccerPlayer? keeper = b.Branka.Brankar;
        if (previousOwner?.ParentTeam is not { } last || (keeper?.ParentTeam is { } defenders && defenders != last))
        {
            GoalkeeperKickin(keeper);
            return;
        }
        standardSide = last.FieldSide;
        cornerSide = Ball.Position.Z < 0 ? 0 : 1;
        Stats.Corner((int)Opponents(last).TeamSide);
        SwitchState(GameState.Corner);
    }

    private void EnterCorner()
    {
        if (Ball.Owner is SoccerPlayer holder)
        {
            if (holder.Type == FieldObjectType.Goalkeeper) holder.StopMovement(); else holder.Controller.ForceStopAnimations();
        }
        PowerBooster.SetMode(PowerBoosterMode.Corner);
        foreach (Team team in BothTeams) team.StopAllPlayers();
        Clock.PausePlaying();
        Controls?.LockJoystick(true);
        SetPlaying(false);
        Stats.ResetPassFlag();
        StartTransition();
    }

    private void UpdateCorner()
    {
        if (transitionPeaked) PlaceCorner();
        if (!waitingForAI) return;
        computerTimer += Time.DeltaTime;
        if (computerTimer < Core.AIPenaltyTimeout) return;
        waitingForAI = false;
        standardTaker?.ShootBall();
        ValidateOwnerChange();
    }

    private void PlaceCorner()
    {
        waitForTransitionPeak = transitionPeaked = false;
        if (Stad is not { } stadium) return;
        foreach (Team team in BothTeams)
        {
            team.Brankar?.StopAll();
            team.Brankar?.Controller.ResetPosition();
        }
        StadiumCorner corner = stadium.Corner((int)standardSide, cornerSide);
        Vector3 spot = corner.BallPosition.Position;
        PlaceBall(spot);
        Team defending = TeamA.FieldSide == standardSide ? TeamA : TeamB;
        defending.ApplyCornerFormation(stadium.DefenseCornerFormation, spot, false, standardSide, (StadiumCornerSide)cornerSide);
        standardTaker = Opponents(defending).ApplyCornerFormation(stadium.AttackCornerFormation, spot, true, standardSide, (StadiumCornerSide)cornerSide);
        defending.Brankar?.Controller.LookAt(spot);
        if (standardTaker is not { } taker) return;

        taker.GiveBall(Ball);
        Ball.LieAt(spot);
        taker.SetPosition(corner.PlayerPosition.Position, useDefaultY: true);
        taker.SetAngle(corner.PlayerPosition.Yaw);
        bool top = taker.Position.Z > 0;
        VirtualCameraDirector.SwitchCamera(taker.ParentTeam!.FieldSide == FieldSide.Right
            ? top ? Core.VirtualCamera_CornerTopRight : Core.VirtualCamera_CornerBottomRight
            : top ? Core.VirtualCamera_CornerTopLeft : Core.VirtualCamera_CornerBottomLeft);
        if (taker.ParentTeam.IsPlayerControlled)
        {
            SwitchControlledPlayer(taker, ignoreTimer: true, force: true);
            PenaltyArrow.SetConstraintsX(-22.5f, 22.5f);
            float yaw = standardSide == FieldSide.Right ? Core.CornerKickRightAngle : Core.CornerKickLeftAngle;
            PenaltyArrow.Setup(spot, cornerSide == 1 ? -yaw : yaw);
            SetShootingArrow(0, UsualElevation, false);
            if (AimsWithArrow) PenaltyArrow.Show(true, true);
        }
        else SwitchControlledPlayer(defending.GetClosestPlayer(spot), ignoreTimer: true, force: true);
        SwitchControls();
    }

    /// <summary>The corner has been kicked.</summary>
    public void CornerKickStart()
    {
        canShootCorner = false;
        StopStandard(GameState.Match);
    }

    // ---------------------------------------------------------------- goal kick

    public void GoalkeeperKickin(SoccerPlayer? keeper)
    {
        if (isBeforeKickIn || keeper is null || IsPenaltyShootout || !isPlaying) return;
        StopPlay();
        (goalKickTaker, isKickInFromGround, isBeforeKickIn) = (keeper, true, true);
        StartTransition();
    }

    private void PlaceGoalKick()
    {
        isBeforeKickIn = false;
        if (isMatchFinishing) return;
        PlaceBall(Ball.Position);
        isKickIn = true;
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
        keeper.Controller.LookAt(Ball.Position);
        standardTaker = keeper;
        SwitchState(GameState.BrankarKickIn);
    }

    private void EnterGoalKick()
    {
        PowerBooster.SetMode(PowerBoosterMode.GoalKick);
        Controls?.SwitchByState(GameState.Corner, true);
        PlayerNames.TimerEnable = false;
        PlayerSelector.Show(false);
        bool right = controlledPlayer?.ParentTeam?.FieldSide == FieldSide.Right;
        if (GameInfo.Instance.SpecialMode == SpecialMode.NoGoalies)
        {
            PenaltyArrow.Hide();
            VirtualCameraDirector.SwitchCamera(right ? Core.VirtualCamera_GK_KickOff_Right : Core.VirtualCamera_GK_KickOff_Left);
            return;
        }
        int camera = right ? Core.VirtualCamera_5kaRight : Core.VirtualCamera_5kaLeft;
        VirtualCameraDirector.vCameras[camera].SetAngle(right ? -90 : 90);
        VirtualCameraDirector.SwitchCamera(camera);
    }

    public void KickInTaken() => isKickIn = false;

    /// <summary>The user's keeper runs up: the camera follows the ball up the pitch until it is played on.</summary>
    public void KickInStarted()
    {
        WasGoalkeeperKickIn = true;
        if (controlledPlayer?.ParentTeam is { } team) KeeperKicksOut(team.FieldSide);
    }

    public void KeeperKicksOut(FieldSide side) =>
        VirtualCameraDirector.SwitchCamera(side == FieldSide.Right ? Core.VirtualCamera_GK_KickOff_Right : Core.VirtualCamera_GK_KickOff_Left);

    public void KeeperHasKicked() => Clock.StartPlaying();
    public void HideShootingArrow() => PenaltyArrow.Hide();

    public void BrankarKickinFinish() => StopStandard(GameState.Match);

    // ---------------------------------------------------------------- a goalkeeper has the ball

    /// <summary>Once for each time that a goalkeeper holds it.</summary>
    public void SetGoalKeeperHasBall()
    {
        if (goalkeeperHasBall) return;
        IsWaitingForTap = Ball.Owner is { } holder && holder != controlledPlayer;
        (goalkeeperHasBall, goalkeeperTime) = (true, 0);
        if (State is GameState.PenaltyAttacking or GameState.PenaltyDefending) PenaltySaved();
    }

    /// <summary>A keeper whom nobody steers plays the ball after a moment.</summary>
    private void UpdateKeeperRestart()
    {
        if (Ball.Owner is not SoccerPlayer { Type: FieldObjectType.Goalkeeper } keeper)
        {
            IsWaitingForTap = false;
            return;
        }
        if (!keeper.Controller.IsReady) return;
        goalkeeperTime += Time.DeltaTime;
        Team own = keeper.ParentTeam!;
        bool ready = !own.IsPlayerControlled || own.Players[0] is { IsDummy: true }
            ? goalkeeperTime >= GoalKeeperTimeoutAI : goalkeeperTime >= GoalKeeperTimeout || TapOnPitch();
        if (!ready) return;

        ValidateOwnerChange();
        goalkeeperHasBall = false;
        bool byHimself = keeper != controlledPlayer, fromGround = isKickInFromGround;
        IsWaitingForTap = false;
        if (fromGround) StartPlaying(startTime: true);
        isKickInFromGround = false;
        if (!byHimself) return;
        WasGoalkeeperKickIn = true;
        keeper.ShootBall(KeepersTarget(own, fromGround), fromGround);
        VirtualCameraDirector.SwitchCamera(HomeTeam.FieldSide == FieldSide.Right ? Core.VirtualCamera_GK_KickOff_Left : Core.VirtualCamera_GK_KickOff_Right);
    }

    private Vector3 KeepersTarget(Team own, bool fromGround)
    {
        if (fromGround && Random.Range(0, 5) > 1)
        {
            SoccerPlayer? stopper = Array.Find(own.Players, p => p is { Type: FieldObjectType.FieldPlayer, PositionType: TeamPositionType.Defender, SideType: TeamPositionSide.Center });
            if ((stopper ?? own.Players[2]) is { } mate) return mate.Position;
        }
        float x = fromGround ? Random.Range(0f, 15f) : Random.Range(-10f, 10f) + 20;
        return new Vector3(own.FieldSide == FieldSide.Right ? x : -x, 0, 0);
    }

    // ---------------------------------------------------------------- back to play

    private void StopStandard(GameState newState)
    {
        switch (State)
        {
            case GameState.PenaltyAttacking or GameState.PenaltyDefending:
                Controls?.ResetSwipeClampType();
                CameraFollow.BlurEffect(false);
                break;
            case GameState.Corner: SwitchToPlayCamera(); break;
            case GameState.BrankarKickIn:
                Controls?.ResetSwipeClampType();
                if (controlledPlayer is { } keeper && keeper.ParentTeam!.GetClosestPlayer(Ball.Target, keeper) is { } receiver)
                {
                    SwitchControlledPlayer(receiver, ignoreTimer: true, force: false);
                    receiver.Controller.LockOnBall(true);
                    receiver.MovePlayerTo(Ball.Target, true);
                }
                SwitchToPlayCamera();
                break;
        }
        if (isThrowIn) SwitchToPlayCamera();
        ValidateOwnerChange();
        State = newState; // without the entrance of that state: play simply goes on
        TurnLight(0);
        PenaltyArrow.ResetConstraints();
        PenaltyArrow.Hide();
        (isThrowIn, isKickIn, isKickInFromGround, goalkeeperHasBall) = (false, false, false, false);
        Screens.ToggleGameUi(true);
        CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        if (Controls is { } controls)
        {
            controls.InputEnabled = true;
            controls.LockJoystick(false);
            SwitchControls();
            controls.SetupControls(true, true, true, false, false, true, true, true, false, false);
        }
        PowerBooster.SetMode(PowerBoosterMode.Open);
        standardTaker = null;
        StartPlaying(startTime: true);
    }

    // ---------------------------------------------------------------- the aiming arrow

    public Vector2 ShootingAngle => new(shootingArrowX, shootingArrowY);
    public Engine.Scenes.SceneObject? ShootingArrow => PenaltyArrow.Object;

    public void UpdateShootingArrow(float x, float y)
    {
        if (State == GameState.Corner) x = cornerSide == 1 ? -x : x;
        else if (State is not (GameState.PenaltyAttacking or GameState.FreeKick or GameState.BrankarKickIn) && !isThrowIn) return;
        float step = Time.DeltaTime * Core.ShootingArrowMovementSpeed;
        SetShootingArrow(shootingArrowX + x * step, shootingArrowY + y * step, false);
    }

    public void SetShootingArrow(float x, float y, bool noClamp)
    {
        (shootingArrowX, shootingArrowY) = noClamp ? (x, y) : (PenaltyArrow.ClampX(x), PenaltyArrow.ClampY(y));
        PenaltyArrow.SetValues(shootingArrowX, shootingArrowY);
    }
}
