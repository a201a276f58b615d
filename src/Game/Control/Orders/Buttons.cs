using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Connects presses with their effects. Keys do the same as the buttons on the screen.</summary>
internal sealed class Buttons(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Keys that were pressed here and are still down. A key that is held since a menu doesn't count.</summary>
    private bool passKey, shootKey, specialKey;
    private bool passKicks;
    /// <summary>When shoot was pressed too soon for a set piece, if it is still held. It counts once the set piece may be taken.</summary>
    private double? earlySince;
    private bool isEarlyForPenalty;

    // A penalty may also be taken by the key that passes, because that key continues everywhere else. But a press that was meant to skip the scene
    // before must not shoot.
    private double penaltySince = double.PositiveInfinity;
    private double passSince;
    private const float IgnoredAtFirst = 1; // seconds
    private const float ShortestPenaltyPress = 0.2f; // seconds: a shorter one is a tap to skip, until the user has had time to aim
    private const float TimeToAim = 2; // seconds

    /// <summary>The key is down and has an effect, or has chosen a dive that waits for the kick.</summary>
    public bool IsDown(ControlAction action) =>
        Dives.IsChosenBy(action) || (Keys.IsHeld(action) && (Keys.IsPressed(action) || DoesSomething(action)));

    /// <summary>A key that is still held from a duel kicks neither a goal kick nor the ball that it has won.</summary>
    private bool DoesSomething(ControlAction action) => ShootPress.IsMeant || PassPress.IsMeant || Situation.Task switch
    {
        SetPieceTask.None => action == ControlAction.Special || !HasBall,
        var task => task == SetPieceTask.Save,
    };

    /// <summary>A key that kicks or wins the ball is down. The special key doesn't count: it is also used beside a mouse that kicks.</summary>
    public bool KicksByKey => passKey || shootKey;
    public bool AnyKeyIsDown => KicksByKey || specialKey;

    /// <summary>
    /// A key, button or finger has just gone down where nothing can be done yet, for example before the opponents' corner. The ring then shows that
    /// it was noticed.
    /// </summary>
    public bool IsInVain
    {
        get
        {
            bool canAct = (OpenPlay && Game is not { LockedByKickoff: true }) || (IsPenaltyDefend ? Dives.IsAwaited : Situation.Task != SetPieceTask.None);
            if (canAct || !InputEnabled || Game is { IsPaused: true }) return false;
            foreach (Touch touch in Input.Touches)
                if (touch.Phase == TouchPhase.Began) return true;
            return Keys.IsPressed(ControlAction.Pass) || Keys.IsPressed(ControlAction.Shoot) || Keys.IsPressed(ControlAction.Special);
        }
    }

    public void Wire()
    {
        (PassPress pass, ShootPress shoot, Special special) = (PassPress, ShootPress, Special);
        Wire(Hands.PassButton, pass.PassButtonDown, pass.PassButtonHeld, pass.PassButtonUp, pass.PassButtonClick, HideBooster);
        Wire(Hands.ShootButton, shoot.ShootButtonDown, shoot.ShootButtonHeld, shoot.ShootButtonUp, shoot.ShootButtonClick, HideBooster);
        WireSpecial(Hands.SpecialButton, maySlide: true);
        WireSpecial(Hands.SwipeSpecialButton, maySlide: false);
        (Hands.PassButton.GoneDelegate, Hands.ShootButton.GoneDelegate) = (pass.Forget, shoot.Forget);
        Hands.SpecialButton.GoneDelegate = Hands.SwipeSpecialButton.GoneDelegate = Special.Forget;
        Hands.JumpLeftButton.ClickDelegate = Dives.JumpLeftButtonClick;
        Hands.JumpRightButton.ClickDelegate = Dives.JumpRightButtonClick;

        void WireSpecial(ControlButton button, bool maySlide) => Wire(button,
            special.SpecialButtonDown, special.SpecialButtonHeld, null, () => special.SpecialButtonClick(maySlide), special.SpecialButtonExit);
    }

    private void Wire(ControlButton button, Action down, Action held, Action? up, Action click, Action exit) =>
        (button.DownDelegate, button.HoldDelegate, button.UpDelegate, button.ClickDelegate, button.ExitDelegate)
            = (Answers.Expect + down, held, up, click, exit);

    private void HideBooster() => PowerBooster?.Hide();

    public void Read()
    {
        if (IsPenaltyDefend && Dives.IsAwaited)
        {
            if (Keys.IsPressed(ControlAction.Pass)) Dives.JumpLeftButtonClick();
            if (Keys.IsPressed(ControlAction.Shoot)) Dives.JumpRightButtonClick();
        }
        bool mayPress = InputEnabled && !IsPenaltyDefend && GameIsPlaying && Game is not { LockedByKickoff: true };
        ReadShoot(mayPress);
        ReadPass(mayPress);
        // A special key that was held before play began sprints or chases from the first step. Pass and shoot have to be pressed again.
        specialKey |= mayPress && Keys.IsHeld(ControlAction.Special) && !Keys.IsPressed(ControlAction.Special);
        Follow(ref specialKey, ControlAction.Special, Hands.SpecialButton, mayPress);
    }

    private void ReadShoot(bool mayPress)
    {
        if (mayPress && OpenPlay && Chase.IsWanted) ShootByHeldKey(isForBallToCome: false);
        bool isTooSoon = Game is { IsMatch: true, State: GameState.PenaltyAttacking } && !CanPressShootButton;
        if (!Keys.IsHeld(ControlAction.Shoot) || OpenPlay) earlySince = null;
        else if (isTooSoon || Situation.Task == SetPieceTask.None) KeepEarlyPress(isTooSoon);
        if (mayPress && EarlyPressCounts)
        {
            earlySince = null;
            ShootByHeldKey(isForBallToCome: true);
        }
        Follow(ref shootKey, ControlAction.Shoot, Hands.ShootButton, mayPress && !isTooSoon);
    }

    /// <summary>If there is only one thing to do, the pass key does it too.</summary>
    private void ReadPass(bool mayPress)
    {
        if (!passKey)
        {
            Keys.GoesOnByPass = Situation.Task == SetPieceTask.Corner
                || (Game is { IsMatch: true } && Situation.Task is not (SetPieceTask.None or SetPieceTask.Save));
            passKicks = Keys.GoesOnByPass && !Hands.Allowed.HasFlag(Can.Pass);
            passSince = Time.Now;
        }
        penaltySince = Situation.Task == SetPieceTask.Kick ? Math.Min(penaltySince, Time.Now) : double.PositiveInfinity;
        bool isPenalty = passKicks && State == GameState.PenaltyAttacking;
        bool skipsScene = isPenalty && passKey && !Keys.IsHeld(ControlAction.Pass) && passSince - penaltySince < TimeToAim
            && Time.Now - passSince < ShortestPenaltyPress;
        if (skipsScene)
        {
            passKey = false;
            ShootPress.Forget();
            HideBooster();
        }
        bool hasSeenIt = !isPenalty || Time.Now - penaltySince > IgnoredAtFirst;
        Follow(ref passKey, ControlAction.Pass, passKicks ? Hands.ShootButton : Hands.PassButton, mayPress && hasSeenIt);
    }

    /// <summary>Remembers that shoot goes down before the set piece may be taken, unless that was to win the ball.</summary>
    public void KeepEarlyPress(bool isForPenalty = false)
    {
        if (Game is { IsMatch: true, IsPaused: false } && Keys.IsPressed(ControlAction.Shoot) && !Chase.GoesOn)
            (earlySince, isEarlyForPenalty) = (Time.Now, isForPenalty);
    }

    /// <summary>Corners and goal kicks may follow a close-up, and a tap was meant to skip that.</summary>
    private bool EarlyPressCounts => earlySince is { } since && Game!.CanShootSetPiece && Situation.Task switch
    {
        SetPieceTask.Kick => isEarlyForPenalty,
        SetPieceTask.Throw => !isEarlyForPenalty,
        SetPieceTask.Corner or SetPieceTask.GoalKick => Time.Now - since > Special.LongestTap,
        _ => false,
    };

    /// <summary>Starts a shot with a key that has been down since before the ball was there.</summary>
    /// <param name="isForBallToCome">Even if the key was already pressed as a shot, before there was a ball.</param>
    public void ShootByHeldKey(bool isForBallToCome)
    {
        if ((shootKey && !isForBallToCome) || !Keys.IsHeld(ControlAction.Shoot)) return;
        shootKey = true;
        ShootPress.ShootButtonDown();
    }

    /// <summary>Makes a key do what its button does. Its release counts at any time, even while play stands still.</summary>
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

    public void Forget()
    {
        passKey = shootKey = specialKey = false;
        PassPress.Forget();
        ShootPress.Forget();
        Special.Forget();
    }
}
