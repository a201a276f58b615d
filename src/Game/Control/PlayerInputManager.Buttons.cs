using System.Numerics;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>Pass, shoot and special: the same for thumbs, keys and gamepad. Held, the first two charge the gauge.</summary>
public sealed partial class PlayerInputManager
{
    private const float ThunderKicksShotPower = 0.8f;

    /// <summary>A press that lasts longer was meant as a sprint, even if it was let go before he got going.</summary>
    private const float LongestTap = 0.3f;
    /// <summary>From farther away a slide would only leave him on the ground.</summary>
    private const float SlideReach = 13;

    private bool passDown, shootDown, specialDown;
    private double specialSince;
    /// <summary>Keys that are down because they were pressed here, and not because a menu was left with them.</summary>
    private bool passKey, shootKey, specialKey;

    private void WireButtons()
    {
        Wire(PassButton, PassButtonDown, PassButtonHeld, PassButtonUp, PassButtonClick, HideBooster);
        Wire(ShootButton, ShootButtonDown, ShootButtonHeld, ShootButtonUp, ShootButtonClick, HideBooster);
        Wire(SpecialButton, SpecialButtonDown, SpecialButtonHeld, null, () => SpecialButtonClick(maySlide: true), SpecialButtonExit);
        Wire(SwipeSpecialButton, SpecialButtonDown, SpecialButtonHeld, null, () => SpecialButtonClick(maySlide: false), SpecialButtonExit);
        JumpLeftButton.ClickDelegate = JumpLeftButtonClick;
        JumpRightButton.ClickDelegate = JumpRightButtonClick;
    }

    private static void Wire(ControlButton button, Action down, Action held, Action? up, Action click, Action exit) =>
        (button.DownDelegate, button.HoldDelegate, button.UpDelegate, button.ClickDelegate, button.ExitDelegate) = (down, held, up, click, exit);

    // ---------------------------------------------------------------- keys

    private void ReadKeys()
    {
        if (IsPenaltyDefend)
        {
            if (Keys.IsPressed(ControlAction.Pass)) JumpLeftButtonClick();
            if (Keys.IsPressed(ControlAction.Shoot)) JumpRightButtonClick();
        }
        bool mayPress = InputEnabled && !IsPenaltyDefend && GameIsPlaying && game is not { LockedByKickoff: true };
        Follow(ref shootKey, ControlAction.Shoot, ShootButton, mayPress);
        Follow(ref passKey, ControlAction.Pass, PassButton, mayPress);
        Follow(ref specialKey, ControlAction.Special, SpecialButton, mayPress);
    }

    /// <summary>A key does what its button does. It may be let go at any time, also while play stands still.</summary>
    private void Follow(ref bool down, ControlAction action, ControlButton button, bool mayPress)
    {
        if (down && !Keys.IsHeld(action))
        {
            down = false;
            button.UpDelegate?.Invoke();
            button.ClickDelegate?.Invoke();
        }
        else if (down && mayPress) button.HoldDelegate?.Invoke();
        else if (!down && mayPress && Keys.IsPressed(action))
        {
            down = true;
            button.DownDelegate?.Invoke();
        }
    }

    private void ForgetButtons()
    {
        passDown = shootDown = specialDown = passKey = shootKey = specialKey = false;
        CurrentController?.UpdateSprint(false);
    }

    private void HideBooster() => PowerBooster?.Hide();

    // ---------------------------------------------------------------- shoot

    private void ShootButtonDown()
    {
        if (!GameIsPlaying || CurrentController == null || !CanPressShootButton || !HasBall) return;
        if (CurrentController.CanShoot && !maxPowerMode && !randomPowerMode && PowerBooster != null)
        {
            if (State == GameState.BrankarKickIn) PowerBooster.SetTarget(ball!.Position);
            else PowerBooster.SetTarget(Player);
            PowerBooster.ResetShotPower();
        }
        shootDown = true;
    }

    private void ShootButtonHeld()
    {
        if (CurrentController == null) return;
        if (!CanPressShootButton || !HasBall)
        {
            HideBooster();
            ChaseBall();
            return;
        }
        if (!CurrentController.CanShoot) return;
        float power;
        if (maxPowerMode) power = ThunderKicksShotPower;
        else if (randomPowerMode) power = Random.Value;
        else if (PowerBooster?.UpdateShotPower() == true) power = PowerBooster.ShotPower;
        else return;
        Player!.SetShotPower(MathF.Min(power, shootMaxPower));
        ShootButtonUp();
        ShootButtonClick();
    }

    private void ShootButtonUp()
    {
        if (CurrentController == null || !CanPressShootButton || !CurrentController.CanShoot || maxPowerMode || randomPowerMode) return;
        Player!.SetShotPower(PowerBooster == null ? shootMaxPower : Math.Clamp(PowerBooster.ShotPower, 0, shootMaxPower));
        HideBooster();
    }

    private void ShootButtonClick()
    {
        bool began = shootDown;
        shootDown = false;
        if (!GameIsPlaying || !CanPressShootButton || CurrentController == null) return;
        if (!HasBall)
        {
            if (SteersOutfield && BallFlies && OpenPlay) QueueOneTouchShot(isSwipe: false);
        }
        else if (began)
        {
            if (State == GameState.BrankarKickIn) game!.ControlledPlayer?.BrankarKickinShootBall();
            else ShootBall(new Shot(ButtonShotPower));
        }
    }

    private void QueueOneTouchShot(bool isSwipe) => (oneTouchShotQueued, oneTouchShotIsSwipe, oneTouchTime) = (true, isSwipe, Time.Now);

    /// <summary>Without the ball a held button or finger sends the player after it.</summary>
    private bool ChaseBall()
    {
        if (!InputEnabled || !SteersOutfield || ball == null) return false;
        if (State is GameState.PenaltyAttacking or GameState.PenaltyDefending || IsLevelFreeKick) return false;
        if (ball.Owner is { } owner)
        {
            if ((owner.Type == FieldObjectType.Goalkeeper && owner.BallInHands) || State == GameState.Corner) return false;
            TacklePlayer();
        }
        else if (ball.HriskoHit || !ball.IsMoving) FocusBall();
        else return false;
        return true;
    }

    // ---------------------------------------------------------------- pass

    private bool MayPass => InputEnabled && CanPressPassButton && GameIsPlaying && CurrentController != null;

    private void PassButtonDown()
    {
        if (!MayPass || !HasBall) return;
        if (CurrentController!.CanPass && PowerBooster != null)
        {
            PowerBooster.SetTarget(Player);
            PowerBooster.ResetShotPower();
        }
        passDown = true;
    }

    private void PassButtonHeld()
    {
        if (!GameIsPlaying || CurrentController == null) return;
        if (!CanPressPassButton || !HasBall)
        {
            HideBooster();
            return;
        }
        if (!CurrentController.CanPass || PowerBooster?.UpdateShotPower() != true) return;
        PassButtonUp();
        PassButtonClick();
    }

    private void PassButtonUp()
    {
        if (!MayPass || !CurrentController!.CanPass) return;
        Player!.SetShotPower(PowerBooster?.ShotPower ?? 1);
        HideBooster();
    }

    private void PassButtonClick()
    {
        bool began = passDown;
        passDown = false;
        if (!MayPass) return;
        if (!Player!.HasBall) ChangePlayer();
        else if (began) PassToBest();
    }

    // ---------------------------------------------------------------- special: trick or slide by a tap, sprint by holding

    private bool MaySprint => InputEnabled && canSpecial && CurrentController != null
        && game is not { IsPlaying: false } && State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending);

    private void SpecialButtonDown()
    {
        if (!MaySprint) return;
        (specialDown, specialSince) = (true, Time.UnscaledNow);
    }

    private void SpecialButtonHeld()
    {
        if (specialDown && MaySprint && SteersOutfield) CurrentController!.UpdateSprint(true);
    }

    private void SpecialButtonClick(bool maySlide)
    {
        bool began = specialDown, sprinted = CurrentController is { IsSprinting: true };
        specialDown = false;
        if (SteersOutfield) CurrentController!.UpdateSprint(false); // whatever else holds: a sprint ends with its button
        if (!began || sprinted || Time.UnscaledNow - specialSince > LongestTap || !InputEnabled || !canSpecial || CurrentController == null || !GameIsPlaying) return;
        if (HasBall)
        {
            if (canTrick && CurrentController.CanSpecialMove) Player!.SpecialMove();
        }
        else if (maySlide && CanSlide && Vector3.DistanceSquared(Player!.Position, ball!.Position) < SlideReach * SlideReach) Player!.TacklePlayer(slide: true);
    }

    private void SpecialButtonExit()
    {
        if (SteersOutfield && CurrentController!.IsSprinting) CurrentController.UpdateSprint(false);
    }

    // ---------------------------------------------------------------- the goalkeeper at a penalty

    private void JumpLeftButtonClick()
    {
        if (canJumpLeft && MayJump) ((IBrankarController)CurrentController!).JumpLeft();
    }

    private void JumpRightButtonClick()
    {
        if (canJumpRight && MayJump) ((IBrankarController)CurrentController!).JumpRight();
    }

    private bool MayJump => IsPenaltyDefend && CurrentController is IBrankarController;
}
