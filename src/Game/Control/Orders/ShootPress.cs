using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>A press on shoot: with the ball it charges the gauge and kicks, before the ball comes it waits for it, without it he chases.</summary>
internal sealed class ShootPress(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>The gauge fills.</summary>
    public bool ShootDown { get; private set; }
    /// <summary>Pressed while the ball was still coming.</summary>
    private bool isEarly;
    public bool IsMeant => ShootDown || isEarly;
    /// <summary>Pressed to win the ball, or the gauge was full and he has shot: letting go must not boot away what he gets next.</summary>
    private bool isSpent;
    private double pressed;
    /// <summary>
    /// Seconds: in a fight for the ball fingers press whatever they lie on. Pass and shoot that go down together there are one press to win it.
    /// </summary>
    public const float SamePress = 0.1f;
    public bool HasJustPressedToWin => isSpent && Time.Now - pressed < SamePress;
    /// <summary>He held the key until he had the ball, and has let go since: he knows that he has won it.</summary>
    private bool knowsThatItIsHis;
    private double letGo;
    /// <summary>And nobody else has had it since: what he presses now is for this ball.</summary>
    public bool UserKnowsBallIsWon => knowsThatItIsHis && HasBall && letGo >= Kicks.OwnerSince;

    /// <summary>Whoever kicks out of the hands wants the ball far away, however short the press: before the box it is the opponents'.</summary>
    private const float KeepersLeast = 0.6f;
    /// <summary>Whoever takes a corner wants the ball before the goal, also with a tap.</summary>
    private const float CornersLeast = 0.3f;
    /// <param name="filled">Of the gauge.</param>
    public static float PowerOfCorner(float filled) => Mathx.Lerp(CornersLeast, 1, filled);
    public static float PowerOfKickOut(float filled) => Mathx.Lerp(KeepersLeast, 1, filled);

    /// <summary>From here a goalkeeper has his hands at the ball a moment later than a foot that strikes now.</summary>
    private const float KeeperAtHisFeet = 9;

    /// <summary>
    /// Pressed while a ball comes that nobody has played to him, or in his own half, where nobody shoots: who soon lets go means a kick, but who
    /// goes on holding means to have it, and is no shooter when he does. Before their goal he may mean both, and shoots when he lets go.
    /// </summary>
    private bool mayBeChase;
    private const float LetsGoSoon = 0.4f, LetsGoBeforeGoal = 1;
    /// <summary>
    /// Held while the ball is free right before their goal, however long ago it was pressed: he shoots with his first touch, for nobody waits there
    /// until he lets go.
    /// </summary>
    private bool waitsForRebound;
    private bool IsChase => mayBeChase && Time.Now - pressed > (Kicks.ToGoal < Aiming.BeforeTheGoal ? LetsGoBeforeGoal : LetsGoSoon);

    /// <summary>
    /// Pressed to win a ball that was his already. Who goes on holding has seen by now that it is, and draws back his foot: no press that begins
    /// with the ball is without a kick.
    /// </summary>
    private bool cameLate;
    private const float SeesThatItIsHis = 0.6f;
    /// <summary>Seconds: by then who only holds the key that has won it has had time to steer, and nobody keeps the ball for him any longer.</summary>
    private const float KeptForHim = 2.5f;

    public void Forget() => ShootDown = isEarly = cameLate = false;

    public void ShootButtonDown()
    {
        if (!HasBall) Switching.BackToMeantPlayer();
        Switching.LeaveFallenPlayer();
        FirstTime.Forget();
        (isEarly, waitsForRebound, pressed) = (false, false, Time.Now);
        mayBeChase = Game is { IsMatch: true } && !HasBall && (!LooseBall.IsPassedToHim || Kicks.ToGoal > PitchMeasures.HalfLength);
        bool isTheirs = Ball is { HasOwner: true } && !HasBall;
        if (isTheirs) Chase.StretchALeg();
        isSpent = (isTheirs && !Chase.HasOnlyTouchedIt) || KeeperHasJustCaughtIt || Chase.NeverKicksFreeBall
            || (Chase.IsStillMeant && !(knowsThatItIsHis && HasBall && Chase.IsWhereOneShoots));
        (knowsThatItIsHis, cameLate) = (false, isSpent && HasBall);
        if (isSpent && !isTheirs) PassPress.CallOffLatest();
        if (isSpent || !GameIsPlaying || CurrentController == null || !CanPressShootButton) return;
        if (!HasBall || Kicks.IsPassing)
        {
            isEarly = LooseBall.Arrives || Kicks.IsPassing || Chase.HasOnlyTouchedIt;
            if (isEarly || Situation.BallFlies) Aiming.BeginKick(); // the corner that he shows now counts, however long the cross still flies
            if (!isEarly) return;
            Switching.FlashRing();
            return;
        }
        Charge();
    }

    /// <summary>Their shot was still to be blocked when the finger went down.</summary>
    private bool KeeperHasJustCaughtIt
    {
        get
        {
            const float reaction = 0.25f;
            return HasBall && OpenPlay && Player!.BallInHands && Time.Now - Kicks.OwnerSince < reaction
                && Ball!.PreviousOwner?.ParentTeam is { IsPlayerControlled: false };
        }
    }

    private void Charge()
    {
        CurrentController!.BreakOffTrick();
        if (!ShootDown) Aiming.BeginKick();
        PowerBooster?.Hide();
        ShowGauge();
        ShootDown = true;
    }

    private void ShowGauge() =>
        Kicks.ShowGauge(Kicks.HasGauge && CurrentController!.CanShoot, (float)(Time.Now - pressed) * (PowerBooster?.Fills ?? 0));

    public void ShootButtonHeld()
    {
        if (CurrentController == null) return;
        if (!CanPressShootButton || !HasBall)
        {
            cameLate = false;
            PowerBooster?.Hide();
            // Poked off his foot while the gauge was filling: it may come back to it.
            if (ShootDown && !HasBall) (isEarly, mayBeChase) = (true, false);
            ShootDown &= HasBall;
            isEarly &= LooseBall.StillArrives || Chase.HasOnlyTouchedIt; // somebody else was quicker: what he wins back is not for this shot
            waitsForRebound = mayBeChase && IsMatchPlay && Ball is { HasOwner: false } && Kicks.ToGoal < Chase.AlwaysShootsFrom;
            if (!isEarly || IsChase || Chase.HasOnlyTouchedIt || Chase.IsForFreeBall) Chase.Hold();
            return;
        }
        if (waitsForRebound)
        {
            (waitsForRebound, isEarly) = (false, true);
            LetFly();
            return;
        }
        if (isEarly && !mayBeChase && !Kicks.IsPassing) ShootButtonDown();
        isEarly &= !IsChase;
        if (cameLate && Time.Now - pressed > SeesThatItIsHis)
        {
            (cameLate, isSpent, pressed) = (false, false, Time.Now);
            Charge();
        }
        if (!ShootDown && Time.Now - Kicks.OwnerSince < KeptForHim) Chase.CarryOn();
        if (!ShootDown || !CurrentController.CanShoot) return;
        ShowGauge();
        if (IsMatchPlay && Aiming.GoalAim(Player!) is { } aim) Straying.ShowAim(aim, PowerBooster?.ShotPower ?? 0, Player!.AimFault, isLed: true);
        bool isFull = !Kicks.HasGauge || PowerBooster?.UpdateShotPower() == true;
        bool cannotWait = IsMatchPlay && (KeeperIsUponHim || Situation.IsBeingTackled);
        if (isFull || cannotWait) LetFly();
    }

    /// <summary>The key is still down.</summary>
    private void LetFly()
    {
        ShootButtonUp();
        ShootButtonClick();
        (isSpent, cameLate, pressed) = (true, false, double.NegativeInfinity); // however soon he lets go now, it is no tap
    }

    /// <summary>Nobody goes on drawing back his foot while a goalkeeper throws himself at it: he shoots as hard as he can by now.</summary>
    private bool KeeperIsUponHim =>
        OtherTeam(Player!.ParentTeam)?.Brankar is { } keeper && Vector3.Distance(keeper.Position, Ball!.Position) < KeeperAtHisFeet;

    public void ShootButtonUp()
    {
        if (CurrentController == null || !CanPressShootButton || !CurrentController.CanShoot) return;
        float power = PowerBooster?.ShotPower ?? 1;
        if (OpenPlay && !SteersOutfield && Game is { IsMatch: true }) power = PowerOfKickOut(power);
        if (Game is { IsMatch: true, State: GameState.Corner }) power = PowerOfCorner(power);
        Player!.SetShotPower(MathF.Min(Kicks.PowerByRule(power), Kicks.ShootMaxPower));
        PowerBooster?.Hide();
    }

    /// <summary>Let go where it was pressed.</summary>
    public void ShootButtonClick()
    {
        bool began = ShootDown, early = isEarly, isTap = Time.Now - pressed < Special.LongestTap;
        ShootDown = isEarly = false;
        (knowsThatItIsHis, letGo) = (HasBall && !began && !isTap, Time.Now);
        if (!GameIsPlaying || !CanPressShootButton || CurrentController == null) return;
        if (!HasBall || Kicks.IsPassing)
        {
            bool comesToHim = SteersOutfield && Situation.BallFlies && !isSpent && Ball!.PreviousOwner != Player && OpenPlay;
            if ((early || comesToHim) && !IsChase)
            {
                FirstTime.WantShot(bySwipe: false);
                if (!early) Switching.FlashRing();
            }
            else if (isTap && !(isSpent && Chase.LungeInVain())) Switching.FlashRing();
        }
        else if (began || early)
        {
            if (early) Player!.SetShotPower(Kicks.PowerByRule(Kicks.ButtonShotPower)); // no gauge was filled for it
            if (State == GameState.BrankarKickIn) KickOut(Player!);
            else Kicks.ShootBall(new Shot(Kicks.ButtonShotPower));
        }
        else if (isSpent && isTap) Special.StepOut();
    }

    private void KickOut(SoccerPlayer keeper)
    {
        if (SetPieceReceivers.OfGoalKick(keeper.ShotPower) is { } mate) keeper.BrankarKickinShootBall(true, keeper.ToHisFeet(mate.Position));
        else keeper.BrankarKickinShootBall();
    }
}
