using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control;

/// <summary>Which controls there are now, and what they may do.</summary>
public sealed partial class PlayerInputManager
{
    public void SwitchByState(GameState s, bool hasBall)
    {
        bool open = s == GameState.Match, save = s == GameState.PenaltyDefending;
        bool kick = s is GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick;
        SetupControls(open, open || kick, open, save, save, true, true, false, false, true);
        if (hasBall || kick || (s == GameState.BrankarKickIn && ball?.Owner is { IsPlayerControlled: true })) ShootButton.SetHasBall(true);
    }

    public void SetupControls(bool pass, bool shoot, bool special, bool jumpLeft, bool jumpRight, bool move, bool swipeSlide,
        bool forceSwipeSlide, bool forceSwipeFocus, bool trick)
    {
        (canPass, canShoot, canSpecial, canJumpLeft, canJumpRight, canTrick) = (pass, shoot, special, jumpLeft, jumpRight, trick);
        canFocusBall = (shoot && move) || forceSwipeFocus;
        canSwipeSlide = forceSwipeSlide || (swipeSlide && special);
        Show(PassButton, pass && !IsSwipe);
        Show(ShootButton, shoot && !IsSwipe);
        Show(SpecialButton, special && !IsSwipe);
        Show(SwipeSpecialButton, special && IsSwipe);
        Show(JumpLeftButton, jumpLeft && !IsSwipe);
        Show(JumpRightButton, jumpRight && !IsSwipe);
        Joystick.Wanted = move;
        if (!IsSwipe && !move && Joystick.JoystickEvent) Joystick.DoOnPointerUp(force: true);
    }

    private static void Show(ControlButton button, bool on) => button.Object.SetActive(on);

    private void PlayerSwitched(SoccerPlayer? o)
    {
        if (match?.State != GameState.Match) return;
        bool outfield = o?.Type != FieldObjectType.Goalkeeper;
        Show(SpecialButton, outfield && !IsSwipe);
        Show(SwipeSpecialButton, outfield && IsSwipe);
    }

    public void CanPressButtons(bool active) => canPass = canShoot = canSpecial = canJumpLeft = canJumpRight = active;
    public void LockJoystick(bool a) => Joystick.Lock(a);

    /// <summary>Cap on the power of every shot of the user.</summary>
    public void SetShootMaxPower(float p) => shootMaxPower = Mathx.Clamp01(p);
    public void ResetShootMaxPower() => shootMaxPower = 1;

    // ---------------------------------------------------------------- may he now

    private bool GameIsPlaying => practice != null ? practice.IsPlaying
        : match == null || match.IsPlaying || match.IsThrowIn
            || match.State is GameState.PenaltyAttacking or GameState.PenaltyDefending or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn;

    private bool CanMove => Player is { CanMove: true, IsFocusing: false };
    private bool AllowSprint => match?.GameSettings?.AllowSprint ?? AllowSprintDefault;

    private bool CanPressShootButton => InputEnabled && canShoot && (practice?.CanShoot ?? true) && (match == null || (!match.LockedByKickoff && match.State switch
    {
        GameState.Match or GameState.BrankarKickIn => true,
        GameState.PenaltyAttacking => match.CanShootPenalty,
        GameState.Corner => match.CanShootCorner,
        GameState.FreeKick => match.CanShootFreeKick,
        _ => false,
    }));

    private bool CanPressPassButton => canPass && match is not { LockedByKickoff: true };

    private bool HasBall
    {
        get
        {
            if (Player is not { } player) return false;
            if (player.HasBall) return true;
            if (match?.State is GameState.PenaltyAttacking or GameState.Corner or GameState.FreeKick or GameState.BrankarKickIn)
                return match.IsStandardTaker(player);
            return practice?.Mode is PratciseGameMode.Corner or PratciseGameMode.PenaltyAttacking or PratciseGameMode.FreeKick
                && CurrentController!.CanShoot;
        }
    }

    private bool SteersOutfield => CurrentController?.Type == FieldObjectType.FieldPlayer;
    private bool CanTackle => SteersOutfield && ball?.Owner is { } owner && owner.ParentTeam != Player!.ParentTeam && CurrentController!.CanTackle;
    private bool CanSlide => SteersOutfield && ball != null && (ball.Owner is not { } owner || owner.ParentTeam != Player!.ParentTeam) && CurrentController!.CanTackle;

    private bool IsPenaltyDefend => InputEnabled && (match?.State == GameState.PenaltyDefending || practice?.Mode == PratciseGameMode.PenaltyDefending);
    private bool UserHasBall => ball?.Owner is { IsPlayerControlled: true };
    private bool CanThrowIn => InputEnabled && match is { IsThrowIn: true } && UserHasBall;
    private bool IsCorner => InputEnabled && UserHasBall && (match is { State: GameState.Corner, CanShootCorner: true } || practice?.Mode == PratciseGameMode.Corner);
    private bool IsKickIn => match?.State is GameState.PenaltyAttacking or GameState.BrankarKickIn
        || practice?.Mode == PratciseGameMode.PenaltyAttacking
        || (practice?.Mode == PratciseGameMode.FreeKick && CurrentController?.Type == FieldObjectType.Goalkeeper);

    /// <summary>A match that is really being played, or no match at all.</summary>
    private bool OpenPlay => match == null || (match.State == GameState.Match && match.IsPlaying);
    private bool BallFlies => ball is { HasOwner: false, IsMoving: true, HriskoHit: false };
}
