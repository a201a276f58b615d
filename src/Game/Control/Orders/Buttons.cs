using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Which press goes where: keys do what the buttons on the screen do, for thumbs and gamepad alike.</summary>
internal sealed class Buttons(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Keys that are down because they were pressed here, and not because a menu was left with them.</summary>
    private bool passKey, shootKey, specialKey;
    private bool passKicks;
    /// <summary>Shoot went down a moment too soon, when the ball was out or lay before him already, and is held on: it is for this.</summary>
    private SetPieceTask waitsFor;
    /// <summary>Since when a penalty may be taken.</summary>
    private double maySince = double.PositiveInfinity;
    /// <summary>Seconds: who has just led on by the key that passes everywhere else has not seen yet that it would shoot now.</summary>
    private const float SeesIt = 1;
    /// <summary>Seconds: a shorter press of that key shoots no penalty. Who has skipped the joy before it taps once more, and has not aimed.</summary>
    private const float IsNoTap = 0.2f;
    /// <summary>When it went down.</summary>
    private double passSince;

    /// <summary>Down and heard, or pressed for a dive that waits for the kick.</summary>
    public bool IsDown(ControlAction action) =>
        Dives.IsChosenBy(action) || (Keys.IsHeld(action) && (Keys.IsPressed(action) || DoesSomething(action)));

    /// <summary>One that is still held from a duel strikes neither a goal kick nor the ball that it has won.</summary>
    private bool DoesSomething(ControlAction action) => ShootPress.IsMeant || PassPress.IsMeant || Situation.Task switch
    {
        SetPieceTask.None => action == ControlAction.Special || !HasBall,
        var task => task == SetPieceTask.Save,
    };

    /// <summary>Keys kick, or go for the ball. Whoever kicks with the mouse sprints by a key, too.</summary>
    public bool KicksByKey => passKey || shootKey;
    public bool AnyKeyIsDown => KicksByKey || specialKey;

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

    private static void Wire(ControlButton button, Action down, Action held, Action? up, Action click, Action exit) =>
        (button.DownDelegate, button.HoldDelegate, button.UpDelegate, button.ClickDelegate, button.ExitDelegate) = (down, held, up, click, exit);

    private void HideBooster() => PowerBooster?.Hide();

    public void Read()
    {
        Chase.Watch();
        LooseBall.Watch();
        HeldStick.Watch();
        PassPress.Watch();
        if (IsPenaltyDefend && Dives.IsAwaited)
        {
            if (Keys.IsPressed(ControlAction.Pass)) Dives.JumpLeftButtonClick();
            if (Keys.IsPressed(ControlAction.Shoot)) Dives.JumpRightButtonClick();
        }
        bool mayPress = InputEnabled && !IsPenaltyDefend && GameIsPlaying && Game is not { LockedByKickoff: true };
        if (!shootKey && mayPress && OpenPlay && Chase.IsWanted)
        {
            shootKey = true;
            ShootPress.ShootButtonDown();
        }
        bool isTooSoon = Game is { IsMatch: true, State: GameState.PenaltyAttacking } && !CanPressShootButton;
        WaitFor(isTooSoon);
        if (waitsFor != SetPieceTask.None && mayPress && Situation.Task == waitsFor) ShootByHeldKey(isForBallToCome: false);
        Follow(ref shootKey, ControlAction.Shoot, Hands.ShootButton, mayPress && !isTooSoon);
        if (Situation.Task != SetPieceTask.Kick) maySince = double.PositiveInfinity;
        else maySince = Math.Min(maySince, Time.Now);
        // Where there is only one thing to do, either key does it.
        if (!passKey)
        {
            Keys.GoesOnByPass = Game is { IsMatch: true } && Situation.Task is not (SetPieceTask.None or SetPieceTask.Save);
            passKicks = Keys.GoesOnByPass && !Hands.Allowed.HasFlag(Can.Pass);
        }
        bool isPenalty = passKicks && State == GameState.PenaltyAttacking, hasSeenIt = !isPenalty || Time.Now - maySince > SeesIt;
        if (!passKey) passSince = Time.Now;
        else if (isPenalty && !Keys.IsHeld(ControlAction.Pass) && Time.Now - passSince < IsNoTap)
        {
            passKey = false;
            ShootPress.Forget();
            HideBooster();
        }
        Follow(ref passKey, ControlAction.Pass, passKicks ? Hands.ShootButton : Hands.PassButton, mayPress && hasSeenIt);
        // Held since before he might run: he sprints, or chases, from the first step. Pass and shoot must be pressed anew.
        specialKey |= mayPress && Keys.IsHeld(ControlAction.Special) && !Keys.IsPressed(ControlAction.Special);
        Follow(ref specialKey, ControlAction.Special, Hands.SpecialButton, mayPress);
    }

    private void WaitFor(bool isTooSoon)
    {
        if (!Keys.IsHeld(ControlAction.Shoot) || shootKey || Game is not { IsMatch: true }) waitsFor = SetPieceTask.None;
        else if (Keys.IsPressed(ControlAction.Shoot) && (isTooSoon || !GameIsPlaying)) waitsFor = isTooSoon ? SetPieceTask.Kick : SetPieceTask.Throw;
    }

    /// <summary>Pressed for something else, and held on since the ball lies there: now it is for the shot.</summary>
    /// <param name="isForBallToCome">Also one that was pressed as a shot, when there was no ball yet.</param>
    public void ShootByHeldKey(bool isForBallToCome)
    {
        if ((shootKey && !isForBallToCome) || !Keys.IsHeld(ControlAction.Shoot)) return;
        shootKey = true;
        ShootPress.ShootButtonDown();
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

    public void Forget()
    {
        passKey = shootKey = specialKey = false;
        PassPress.Forget();
        ShootPress.Forget();
        Special.Forget();
    }
}
