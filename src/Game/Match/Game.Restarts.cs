using System.Numerics;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>
/// What throw-ins, corners and goal kicks have in common. All run alike: the whistle stops play, a wipe covers the pitch, behind it everybody
/// is placed, and when it has gone the taker may play the ball.
/// </summary>
public sealed partial class Game
{
    private const float UsualElevation = 25;

    private enum Restart
    {
        None,
        /// <summary>Called; whoever takes it is on his way there.</summary>
        ThrowInAhead, GoalKickAhead,
        /// <summary>He stands with the ball.</summary>
        ThrowIn, GoalKick,
    }

    /// <summary>How a ball that went out comes back. Corners and penalties are states of their own.</summary>
    private Restart restart;
    /// <summary>The pitch is seen again: throw-in, corner or penalty may be taken.</summary>
    private bool mayBeTaken;
    private bool waitingForAI;
    private float computerTimer;
    private FieldSide standardSide;
    private SoccerPlayer? standardTaker;
    private float shootingArrowX, shootingArrowY = UsualElevation;

    public FieldSide StandardSide => standardSide;
    public bool IsStandardTaker(SoccerPlayer player) => standardTaker is { } taker && taker == player;

    public bool CanShootSetPiece => mayBeTaken
        || !(IsThrowIn || State is GameState.Corner or GameState.PenaltyAttacking or GameState.PenaltyDefending);

    /// <summary>Fingers swipe at the place itself; keys and sticks turn an arrow.</summary>
    private bool AimsWithArrow => !PlayerSettings.Swipe || !PlayerSettings.OnlyPoints(Input);

    private void WaitForComputer(SoccerPlayer? taker)
    {
        if (taker?.ParentTeam is { IsPlayerControlled: false }) (waitingForAI, computerTimer) = (true, 0);
    }

    /// <summary>A corner or penalty, after a moment. A run-up that the end of an earlier movement has cut short begins again.</summary>
    /// <returns>Whether the run-up begins now.</returns>
    private bool ComputerKicks()
    {
        if (!waitingForAI && CanShootSetPiece && standardTaker is { IsLocked: false, HasBall: true } idle) WaitForComputer(idle);
        if (!waitingForAI) return false;
        computerTimer += Time.DeltaTime;
        if (computerTimer < Core.AIPenaltyTimeout) return false;
        waitingForAI = false;
        standardTaker?.ShootBall();
        return true;
    }

    private void StopPlay()
    {
        SetPlaying(false);
        Stats.ResetPassFlag();
        Clock.PausePlaying();
        foreach (Team team in BothTeams) team.StopAllPlayers(force: false, includeGoalkeeper: true);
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
            case GameState.Corner:
                cornerIsInTheAir = true;
                SwitchToPlayCamera();
                break;
            case GameState.BrankarKickIn:
                Controls?.ResetSwipeClampType();
                if (ControlledPlayer is { } keeper && keeper.ParentTeam!.GetClosestPlayer(Ball.Target, keeper) is { } receiver)
                {
                    SwitchControlledPlayer(receiver, ignoreTimer: true, force: false);
                    receiver.Controller.LockOnBall(true);
                    receiver.MovePlayerTo(Ball.Target, true);
                }
                SwitchToPlayCamera();
                break;
        }
        if (IsThrowIn) SwitchToPlayCamera();
        ValidateOwnerChange();
        State = newState; // without the entrance of that state: play simply goes on
        TurnLight(0);
        PlayerNames.NamesEnabled = true;
        PenaltyArrow.ResetConstraints();
        PenaltyArrow.Hide();
        (restart, goalkeeperHasBall) = (Restart.None, false);
        Screens.ToggleGameUi(true);
        CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        if (Controls is { } controls)
        {
            controls.InputEnabled = true;
            controls.LockJoystick(false);
            SwitchControls();
        }
        PowerBooster.SetMode(PowerBoosterMode.Open);
        standardTaker = null;
        StartPlaying();
    }

    // ---------------------------------------------------------------- the aiming arrow

    public Vector2 ShootingAngle => new(shootingArrowX, shootingArrowY);
    public SceneObject? ShootingArrow => PenaltyArrow.Object;

    public void UpdateShootingArrow(float x, float y)
    {
        if (State == GameState.Corner) x = cornerSide == 1 ? -x : x;
        else if (State is not (GameState.PenaltyAttacking or GameState.FreeKick or GameState.BrankarKickIn) && !IsThrowIn) return;
        float step = Time.DeltaTime * Core.ShootingArrowMovementSpeed;
        SetShootingArrow(shootingArrowX + x * step, shootingArrowY + y * step, false);
    }

    public void SetShootingArrow(float x, float y, bool noClamp)
    {
        (shootingArrowX, shootingArrowY) = noClamp ? (x, y) : (PenaltyArrow.ClampX(x), PenaltyArrow.ClampY(y));
        PenaltyArrow.SetValues(shootingArrowX, shootingArrowY);
    }
}
