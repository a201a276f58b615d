using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Passes, shots, tackles and tricks. Each starts a clip. The clip raises an event when the foot meets the ball, and the player object then
/// plays the ball.
/// </summary>
public partial class NewPlayerController
{
    public override bool CanPass => Player.CanPass;
    public override bool CanShoot => Player.CanShoot;
    public override bool CanTackle => !IsTackling && Player.CanTackle;
    public override bool CanBeTackled => Player.CanBeTackled;

    /// <summary>A new action must not be ended by the stop that was meant for the last one.</summary>
    protected internal void ClearStops()
    {
        Animator?.ResetTrigger(ForceStopId);
        Animator?.ResetTrigger(StopId);
        Animator?.SetBool(WaitForTurn, false); // the clip of a kick includes the turn
    }

    /// <summary>True while the clip of an action plays, or a transition to or from it.</summary>
    protected virtual bool IsActing => !IsInIdleBallAction || !IsInIdleNoBallAction || IsActionTransition || IsInRoh;

    private float lockedWithoutAction;

    /// <summary>An action that was cut short never reaches the event that unlocks the player, so this does it after a moment.</summary>
    private void UnlockIfForgotten()
    {
        lockedWithoutAction = Player.IsLocked && !IsActing ? lockedWithoutAction + Time.DeltaTime : 0;
        if (lockedWithoutAction < 0.3f) return; // seconds
        Tricks.StopTrick();
        Player.SafeUnlock();
        Ball?.Unlock(Player);
    }

    // ---------------------------------------------------------------- events of the clips

    public virtual void OnClipEvent(string name, int value)
    {
        switch (name)
        {
            case "PassingBall":
                Player.FinishPassing();
                break;
            case "Pass":
                StopCharacter(true);
                Player.FinishPassing();
                break;
            case "ShootingDoneEvent" or "DoPenaltyKick":
                Player.FinishShooting();
                break;
            case "Shoot":
                if (Player.HasBall) StopCharacter(true);
                Player.FinishShooting();
                if (Ball is { HasOwner: true }) Ball.GiveTo(null); // never for a ball in flight: it would stop
                break;
            case "PenaltyDoneEvent":
                PenaltyDoneEvent();
                break;
            case "RohDone":
                Animator!.SetFloat(RunUpSpeed, 0);
                break;
            case "Throw" or "ThrowinDoneEvent":
                Player.FinishThrowing();
                Show(Gesture.Thrown);
                break;
            case "GK_KickInShoot":
                Player.FinishGoalKeeperKickin();
                break;
            case "Tackle" or "TackleDoneEvent":
                Player.FinishTackling(false);
                break;
            case "SlideTackle" or "SlideDoneEvent":
                Player.FinishTackling(true);
                break;
            case "Trick":
                Tricks.CountTrick();
                break;
            case "TrickDoneEvent":
                if (!Player.IsReleasing) Player.Lock(false);
                Tricks.StopTrick();
                break;
            case "StoppingDone":
                Strides.HasStopped();
                break;
        }
    }

    protected virtual void PenaltyDoneEvent() => Player.FinishShooting();
}
