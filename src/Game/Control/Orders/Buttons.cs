using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Pass and shoot: the same for thumbs, keys and gamepad. Held, they charge the gauge.</summary>
internal sealed class Buttons(PlayerInputManager hands) : HandsPart(hands)
{
    private const float ThunderKicksShotPower = 0.8f;

    /// <summary>
    /// So many seconds before a team-mate's ball arrives, pass and shoot are
    /// already meant for it; a loose one others may get first.
    /// </summary>
    private const float Early = 0.6f, EarlyForLooseBall = 0.4f;
    /// <summary>Of the gauge that a pass would have charged while the ball was on its way, per second.</summary>
    private const float GaugeSpeed = 1.5f;

    public bool PassDown { get; private set; }
    public bool ShootDown { get; private set; }
    /// <summary>Pressed while the ball was still coming.</summary>
    private bool passEarly, shootEarly;
    /// <summary>Pressed to win the ball, or the gauge was full and he has shot: letting go must not boot away what he gets next.</summary>
    private bool shootIsSpent;
    /// <summary>
    /// Eyes and finger need so long: who presses within this time after a rival had the ball still means to win it, who has pressed for it
    /// before a little longer, and longest where nobody shoots.
    /// </summary>
    private const float Reaction = 0.2f, ReactionInDuel = 0.25f, ReactionFarOff = 0.5f, NobodyShootsFrom = 75;
    private float MeansToWinFor => IsFarFromGoal ? ReactionFarOff : HeldToWinLately ? ReactionInDuel : Reaction;
    /// <summary>So long a ball may lie between the rival's foot and his own.</summary>
    private const float Loose = 1;
    private bool IsFarFromGoal => ToGoal > NobodyShootsFrom;
    private bool IsBeforeGoal => ToGoal < Aiming.BeforeTheGoal;
    private float ToGoal => Game is { IsMatch: true } && Player is { } me && Kicks.GoalSpotAgainst(me) is { } goal
        ? Vector3.Distance(goal, me.Position) : 0;
    public double RivalsHadIt { get; private set; } = double.NegativeInfinity;
    /// <summary>The press that came too late for the duel is often one more of several.</summary>
    private double WonIt => HasBall && HeldToWinLately && Kicks.OwnerSince - RivalsHadIt < Loose ? Kicks.OwnerSince : RivalsHadIt;
    public bool HeldToWinLately => Time.Now - heldToWin < Loose;
    private double heldToWin = double.NegativeInfinity, shootPressed;
    /// <summary>
    /// Pressed while a ball comes that nobody has played to him: who soon lets go means a kick, but who goes on holding runs after it, and
    /// is no shooter when his man has it. Before their goal he may mean both, and shoots when he lets go.
    /// </summary>
    private bool forLooseBall;
    private const float LetsGoSoon = 0.4f, LetsGoBeforeGoal = 1;
    private bool IsChase => forLooseBall && Time.Now - shootPressed > (IsBeforeGoal ? LetsGoBeforeGoal : LetsGoSoon);
    public double Passed { get; set; } = double.NegativeInfinity;
    private double earlySince;
    /// <summary>In a duel the ball slips off his foot and back to it: so soon the pass that he was pressing for is still meant.</summary>
    private const float ComesBack = 0.6f;
    private double knockedOff = double.NegativeInfinity;
    /// <summary>Some press twice to be sure: the second press is for nobody.</summary>
    private const float SecondTap = 0.25f;
    /// <summary>Keys that are down because they were pressed here, and not because a menu was left with them.</summary>
    private bool passKey, shootKey, specialKey;
    public bool AnyKeyIsDown => passKey || shootKey || specialKey;
    private bool passKicks;

    public void Wire()
    {
        Wire(Hands.PassButton, PassButtonDown, PassButtonHeld, PassButtonUp, PassButtonClick, HideBooster);
        Wire(Hands.ShootButton, ShootButtonDown, ShootButtonHeld, ShootButtonUp, ShootButtonClick, HideBooster);
        Wire(Hands.SpecialButton, Special.Press, Special.Hold, null, () => Special.Release(maySlide: true), Special.LetGo);
        Wire(Hands.SwipeSpecialButton, Special.Press, Special.Hold, null, () => Special.Release(maySlide: false), Special.LetGo);
        Hands.JumpLeftButton.ClickDelegate = Special.DiveLeft;
        Hands.JumpRightButton.ClickDelegate = Special.DiveRight;
    }

    private static void Wire(ControlButton button, Action down, Action held, Action? up, Action click, Action exit) =>
        (button.DownDelegate, button.HoldDelegate, button.UpDelegate, button.ClickDelegate, button.ExitDelegate) = (down, held, up, click, exit);

    // ---------------------------------------------------------------- keys

    public void Read()
    {
        if (Ball?.Owner?.ParentTeam is { IsPlayerControlled: false }) RivalsHadIt = Time.Now;
        if (IsPenaltyDefend)
        {
            if (Keys.IsPressed(ControlAction.Pass)) Special.DiveLeft();
            if (Keys.IsPressed(ControlAction.Shoot)) Special.DiveRight();
        }
        bool mayPress = InputEnabled && !IsPenaltyDefend && GameIsPlaying && Game is not { LockedByKickoff: true };
        if (!shootKey && mayPress && OpenPlay && WantsToChase)
        {
            shootKey = true;
            ShootButtonDown();
        }
        Follow(ref shootKey, ControlAction.Shoot, Hands.ShootButton, mayPress);
        // Where there is only one thing to do, either key does it.
        if (!passKey)
        {
            passKicks = Game is { IsMatch: true } && !Hands.Allowed.HasFlag(Can.Pass)
                && Situation.Task is not (SetPieceTask.None or SetPieceTask.Save);
            Keys.GoesOnByPass = passKicks;
        }
        Follow(ref passKey, ControlAction.Pass, passKicks ? Hands.ShootButton : Hands.PassButton, mayPress);
        // Held since before he might run: he sprints, or chases, from the first step. Pass and shoot must be pressed anew.
        specialKey |= mayPress && Keys.IsHeld(ControlAction.Special) && !Keys.IsPressed(ControlAction.Special);
        Follow(ref specialKey, ControlAction.Special, Hands.SpecialButton, mayPress);
    }

    /// <summary>A rival has the ball, and the key that wins it is down.</summary>
    public bool WantsToChase =>
        Situation.MayChase && SteersOutfield && Ball?.Owner is { } owner && owner.ParentTeam != Player!.ParentTeam
            && Keys.IsHeld(ControlAction.Shoot);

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
        PassDown = ShootDown = Special.IsHeld = passEarly = shootEarly = passKey = shootKey = specialKey = false;
        CurrentController?.UpdateSprint(false);
    }

    private void HideBooster() => PowerBooster?.Hide();

    /// <summary>
    /// A ball that nobody has will be his: one that was played to him, or else
    /// one that is near, a team-mate's pass or a loose one.
    /// </summary>
    public bool BallArrives
    {
        get
        {
            if (!SteersOutfield || !OpenPlay || Ball is not { HasOwner: false }) return false;
            if (CurrentController!.IsLockedOnBall) return true;
            Vector3 way = (Player!.Position - Ball.Position).Flat(), here = way.Normalized();
            bool isPass = IsPassedToHim;
            float runs = CurrentController!.RealAvgSpeed * (isPass ? 1 : -Vector3.Dot(Player.Object.Forward, here));
            return way.Length() < (Vector3.Dot(Ball.Movement.Body.Velocity, here) + runs) * (isPass ? Early : EarlyForLooseBall);
        }
    }

    private bool IsPassedToHim =>
        Ball is { IsMoving: true, PreviousOwner: { } passer } && passer.ParentTeam == Player?.ParentTeam && passer != Player;

    // ---------------------------------------------------------------- shoot

    private void ShootButtonDown()
    {
        (shootEarly, shootPressed) = (false, Time.Now);
        forLooseBall = Game is { IsMatch: true } && !HasBall && !IsPassedToHim;
        bool isTheirs = Ball is { HasOwner: true } && !HasBall;
        if (isTheirs) StretchALeg();
        shootIsSpent = isTheirs || (OpenPlay && Time.Now - WonIt < MeansToWinFor);
        if (shootIsSpent || !GameIsPlaying || CurrentController == null || !CanPressShootButton) return;
        if (!HasBall)
        {
            if (BallArrives) (shootEarly, earlySince) = (true, Time.Now);
            return;
        }
        CurrentController.BreakOffTrick();
        if (CurrentController.CanShoot && !Hands.MaxPowerMode && !Hands.RandomPowerMode && PowerBooster != null)
        {
            if (State == GameState.BrankarKickIn) PowerBooster.SetTarget(Ball!.Position);
            else PowerBooster.SetTarget(Player);
            PowerBooster.ResetShotPower();
        }
        ShootDown = true;
    }

    private void ShootButtonHeld()
    {
        if (CurrentController == null) return;
        if (!CanPressShootButton || !HasBall)
        {
            HideBooster();
            ShootDown &= HasBall; // lost while the gauge was filling: what he wins back is not for this shot
            shootEarly &= BallArrives; // somebody else was quicker
            if (shootEarly && !IsChase) return;
            Switching.HoldsToWin();
            heldToWin = Time.Now;
            ChaseBall();
            return;
        }
        if (shootEarly && !forLooseBall) ShootButtonDown();
        shootEarly &= !IsChase;
        if (!ShootDown) CarryOn();
        if (!ShootDown || !CurrentController.CanShoot) return;
        float power;
        if (Hands.MaxPowerMode) power = ThunderKicksShotPower;
        else if (Hands.RandomPowerMode) power = Random.Value;
        else if (PowerBooster?.UpdateShotPower() == true) power = PowerBooster.ShotPower;
        else return;
        Player!.SetShotPower(MathF.Min(power, Kicks.ShootMaxPower));
        ShootButtonUp();
        ShootButtonClick();
        shootIsSpent = true;
    }

    private void ShootButtonUp()
    {
        if (CurrentController == null || !CanPressShootButton || !CurrentController.CanShoot || Hands.MaxPowerMode || Hands.RandomPowerMode) return;
        Player!.SetShotPower(PowerBooster == null ? Kicks.ShootMaxPower : Math.Clamp(PowerBooster.ShotPower, 0, Kicks.ShootMaxPower));
        HideBooster();
    }

    private void ShootButtonClick()
    {
        bool began = ShootDown, early = shootEarly;
        ShootDown = shootEarly = false;
        if (!GameIsPlaying || !CanPressShootButton || CurrentController == null) return;
        if (!HasBall)
        {
            bool comesToHim = SteersOutfield && Situation.BallFlies && !shootIsSpent && Ball!.PreviousOwner != Player && OpenPlay;
            if ((early || comesToHim) && !IsChase) Kicks.ShootFirstTime(isSwipe: false);
        }
        else if (began || early)
        {
            if (early) Player!.SetShotPower(Kicks.ButtonShotPower); // no gauge was filled for it
            if (State == GameState.BrankarKickIn) KickOut(Player!);
            else Kicks.ShootBall(new Shot(Kicks.ButtonShotPower));
        }
        else if (shootIsSpent && Time.Now - shootPressed < Special.LongestTap) Special.StepOut();
    }

    private void KickOut(SoccerPlayer keeper)
    {
        if (Receivers.GoalKickReceiver(keeper.ShotPower) is { } mate) keeper.BrankarKickinShootBall(true, keeper.ToHisFeet(mate.Position));
        else keeper.BrankarKickinShootBall();
    }

    /// <summary>Beside the carrier; from farther away his man runs there first.</summary>
    private void StretchALeg()
    {
        if (GameIsPlaying && MayChase && OpenPlay && Situation.CanTackle && Ball!.Owner is SoccerPlayer carrier) Player!.StretchALeg(carrier);
    }

    private bool MayChase => InputEnabled && SteersOutfield && Ball != null && !IsLevelFreeKick
        && State is not (GameState.PenaltyAttacking or GameState.PenaltyDefending)
        && !(Ball.Owner is { } owner && ((owner.Type == FieldObjectType.Goalkeeper && owner.BallInHands) || State == GameState.Corner));

    /// <summary>Without the ball a held button or finger sends the player after it.</summary>
    public bool ChaseBall()
    {
        if (!MayChase) return false;
        if (Ball!.HasOwner) Hands.TacklePlayer();
        else if (CurrentController!.IsLockedOnBall) return true; // it is meant for him, and he runs to meet it
        else if (Ball.HriskoHit || !Ball.IsMoving) Hands.FocusBall();
        else return false;
        return true;
    }

    /// <summary>
    /// Whoever won the ball by a button or finger that is still down has not had time to steer: he takes it out of the duel,
    /// towards their goal. Then he waits for the next press.
    /// </summary>
    public void CarryOn()
    {
        const float outOfTheDuel = 0.7f;
        if (Time.Now - Kicks.OwnerSince > outOfTheDuel || Steering.WasOverThreshold || !InputEnabled || !OpenPlay
            || Game is not { IsMatch: true } || !SteersOutfield || !Situation.CanMove) return;
        if (Kicks.GoalSpotAgainst(Player!) is not { } goal) return;
        CurrentController!.InputMovePlayerTo(new Vector3(StickView.Towards(World, goal - Player!.Position), 0), AllowSprint, true);
    }

    // ---------------------------------------------------------------- pass

    private bool MayPass => InputEnabled && CanPressPassButton && GameIsPlaying && CurrentController != null;

    private void PassButtonDown()
    {
        passEarly = false;
        if (!MayPass) return;
        if (!HasBall)
        {
            if (!BallArrives) Switching.ChangePlayer();
            else if (Time.Now - Passed > SecondTap) (passEarly, earlySince) = (true, Time.Now);
            return;
        }
        CurrentController!.BreakOffTrick();
        if (CurrentController.CanPass && PowerBooster != null)
        {
            PowerBooster.SetTarget(Player);
            PowerBooster.ResetShotPower();
        }
        PassDown = true;
    }

    private void PassButtonHeld()
    {
        if (!GameIsPlaying || CurrentController == null) return;
        if (!CanPressPassButton || !HasBall)
        {
            HideBooster();
            if (PassDown && !HasBall && Ball is { HasOwner: false }) (passEarly, earlySince, knockedOff) = (true, Time.Now, Time.Now);
            PassDown &= HasBall;
            passEarly &= BallArrives || Time.Now - knockedOff < ComesBack;
            return;
        }
        if (passEarly) PassButtonDown();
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
        bool began = PassDown, early = passEarly;
        PassDown = passEarly = false;
        if (!MayPass) return;
        Pass meant = new Pass(Power: (float)(Time.Now - earlySince) * GaugeSpeed);
        if (!Player!.HasBall)
        {
            if (early) Kicks.PassFirstTime(meant);
            return;
        }
        if (early) Kicks.Play(meant); // let go in the very moment in which it came
        else if (began && !CurrentController!.CanPass) Kicks.PassWhenReady(new Pass()); // no gauge was filled for it
        else if (began) Kicks.PassToBest();
    }
}
