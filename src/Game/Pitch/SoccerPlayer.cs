using System.Numerics;

namespace Corvane.Dravolin.Pitch;

public enum PlayerState { Idle = 0, Moving = 1, Passing = 2, Shooting = 3, Tackling = 4 }

/// <summary>A footballer or goalkeeper: what he is doing, where he belongs and whom he is after.</summary>
public partial class SoccerPlayer : BallOwner
{
    public event Action? LocalPlayerChanged;
    public event Action? PlayerStartedPlaying;

    public PlayerState State { get; private set; }

    public float ShotPower { get; private set; }
    public void SetShotPower(float p) => ShotPower = p;
    /// <summary>A pass is on its way to him.</summary>
    public bool IsPasee { get; private set; }
    public void SetIsPasee() => IsPasee = true;
    protected void ClearIsPasee() => IsPasee = false;
    public bool IsSelected { get; private set; }
    public void SetIsSelected(bool s) => IsSelected = s;
    public FieldObject? FocusTarget { get; private set; }
    public bool CanSpecialMove => !IsLocked;
    /// <summary>Where he faces, over the ground.</summary>
    public Vector2 Forward => new(Object.Forward.X, Object.Forward.Z);

    // ---------------------------------------------------------------- set-up

    public void SetupDataPratcise(Team t, int playerNumber) { }
    public virtual void Setup() { }
    public virtual void StartPlaying() { }
    public virtual void OnPlayerStartedPlaying() => PlayerStartedPlaying?.Invoke();

    // ---------------------------------------------------------------- running

    public void ChangeState(PlayerState s) => ChangeState(s, false);
    public virtual void ChangeState(PlayerState s, bool force)
    {
        if (State == s && !force) return;
        State = s;
        LocalPlayerChanged?.Invoke();
    }

    public virtual bool MoveAndChangeState(Vector3 dest, bool allowSprint) => false;
    public virtual void MoveTowardsAndChangeState(Vector3 dir, bool allowSprint) { }
    public bool MovePlayerTo(Vector3 dest, bool allowSprint) => false;
    public bool MovePlayerTowards(Vector3 dir, bool allowSprint) => false;
    public void Stop(bool force = false) { }
    public void StopMovement(bool force = false) { }
    public void StopAll(bool force = false) { }
    public bool Walk() => false;
    /// <summary>Runs out of the tunnel to his place.</summary>
    public void Vybeh(Vector3 entry) { }
    public void VybehFinished() { }
    /// <summary>Walks off to the dressing room.</summary>
    public void DoSatne() { }
    public void SafeUnlock() { }

    // ---------------------------------------------------------------- whom he is after

    public void SetFocusTarget(FieldObject? f, bool indicators) { }
    public void ToggleFocusTarget(bool t) { }
    public void SetTackleTarget(SoccerPlayer? t) { }

    // ---------------------------------------------------------------- actions

    public void PassBall(Vector3 point) { }
    public void PassBall(SoccerPlayer? receiver, bool overridePassPosition, Vector3 point) { }
    public void ThrowBall(Vector3 point) { }
    public void ThrowBall(SoccerPlayer? receiver) { }
    public void ShootBall() { }
    public void ShootBall(float shotPow) { }
    public void ShootBall(Vector3 target) { }
    /// <summary>A goalkeeper's kick out of the hands or off the ground.</summary>
    public void ShootBall(Vector3 target, bool fromGround) { }
    public void SwipeShootBall(Vector3 dir, float angle, float power, float refDistance) { }
    public void BrankarKickinShootBall() { }
    public void BrankarKickinShootBall(bool pass, Vector3 point) { }
    public virtual void TacklePlayer(bool slide) { }
    public void SpecialMove() { }

    /// <summary>A career level decides whether the computer's penalty misses.</summary>
    public void SetMissOverride(bool o) { }
    public void ResetMissOverride() { }

    // ---------------------------------------------------------------- releases, called when an animation reaches its moment

    public void FinishPassing() { }
    public void FinishShooting() { }
    public void ShootFinished(bool fromGround, bool pass) { }
    public void FinishGoalKeeperKickin() { }
    public void FinishThrowing() { }
    public void FinishTackling(bool slide) { }
    public void FinishMoving() => ChangeState(PlayerState.Idle);
    public void SetIsTackled() => Controller.SetIsTackled();
    public bool HandleSwitchTarget() => false;
}
