using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// A press on shoot. With the ball it fills the gauge and shoots. While a ball is on its way it prepares a shot for the moment when that arrives.
/// Without the ball it goes after it.
/// </summary>
internal sealed class ShootPress(PlayerInputManager hands) : HandsPart(hands)
{
    private enum Press
    {
        /// <summary>No shot is prepared.</summary>
        None,
        /// <summary>Pressed while the ball is still on its way: the player shoots when he gets it.</summary>
        AwaitsBall,
        /// <summary>The gauge fills.</summary>
        Charges,
        /// <summary>Pressed to win the ball, or the shot left before the key was released. The release must not kick away the next ball.</summary>
        Spent,
        /// <summary>
        /// Pressed to win a free ball, or one that the player had just got. If the key stays down, the gauge fills after all. In midfield
        /// that takes a key that went down when the user had seen the ball won.
        /// </summary>
        AlreadyWon,
    }

    private Press press;
    private double pressedAt;
    /// <summary>How much of the gauge the press has filled or would have filled.</summary>
    private float Held => (float)(Time.Now - pressedAt) * (PowerBooster?.Fills ?? IPowerBar.UsuallyFills);
    private bool IsSpent => press is Press.Spent or Press.AlreadyWon;

    public bool ShootDown => press == Press.Charges;
    public bool IsMeant => press is Press.Charges or Press.AwaitsBall;

    // The press may mean a shot or a chase for the ball: nobody has passed it to the player, or he is in his own half. An early release means a shot.
    // Before the opponents' goal the user may want both, and has more time.
    private bool mayBeChase;
    private const float ShotIfReleasedWithin = 0.4f, ShotBeforeGoalIfReleasedWithin = 1; // seconds
    private bool IsChase => mayBeChase
        && Time.Now - pressedAt > (Kicks.ToGoal < Aiming.BeforeTheGoal ? ShotBeforeGoalIfReleasedWithin : ShotIfReleasedWithin);

    /// <summary>
    /// The gauge began to fill although the key had gone down to win the ball. Whoever lets go before he can have seen that only ends the tackle.
    /// </summary>
    private bool IsUnseenGauge => fillsByItself && Time.Now - pressedAt < SeesGauge;
    private bool fillsByItself;
    private const float SeesGauge = 0.3f; // seconds

    // The key is held while the ball is loose right before the opponents' goal. There is no time to wait for the release, so the first touch shoots.
    // Not so if it went down to win the ball from an opponent: nobody who steals a goalkeeper's throw has asked for a shot yet.
    private bool shootsAtFirstTouch;

    // When the key was released, if it was held until the player had the ball: by then the user knows that he has won it.
    private double? releasedWithBall;
    /// <summary>The user knows that his player has won this ball, so whatever he presses now is meant for it.</summary>
    public bool UserKnowsBallIsWon => HasBall && releasedWithBall >= Kicks.OwnerSince;

    // Seconds.
    public const float SamePress = 0.1f; // in a duel, pass and shoot that go down this close together are one press to win the ball
    private const float SeesWonBall = 0.6f;
    private const float Reaction = 0.25f; // nobody sees sooner who has got the ball

    public bool HasJustPressedToWin => IsSpent && Time.Now - pressedAt < SamePress;

    // Even a tap must be useful here: a weak kick out of the keeper's hands would go to an opponent, and a weak corner wouldn't reach the goal area.
    private const float WeakestKickOut = 0.6f, WeakestCorner = 0.3f;

    /// <param name="filled">Share of the gauge.</param>
    public static float PowerOfCorner(float filled) => Mathx.Lerp(WeakestCorner, 1, filled);
    public static float PowerOfKickOut(float filled) => Mathx.Lerp(WeakestKickOut, 1, filled);

    public void Forget() => press = Press.None;

    public void ShootButtonDown()
    {
        if (!HasBall) Switching.BackToMeantPlayer();
        Switching.LeaveFallenPlayer();
        FirstTime.Forget();
        if (!ShootDown) press = Press.None; // a second key may go down while the gauge fills
        (shootsAtFirstTouch, fillsByItself, pressedAt) = (false, false, Time.Now);
        bool isForNext = !HasBall || Kicks.IsPassing, isInOwnHalf = Kicks.ToGoal > PitchMeasures.HalfLength;
        mayBeChase = Game is { IsMatch: true } && isForNext && (isInOwnHalf || (!HasBall && !LooseBall.IsPassedToHim));
        bool isTheirs = Ball is { HasOwner: true } && !HasBall;
        if (isTheirs) Chase.StretchALeg();
        if (isTheirs && Ball!.Owner!.Type == FieldObjectType.Goalkeeper) Switching.FlashRing(); // he can't be tackled
        bool isToWinBall = IsToWinBall(isTheirs);
        releasedWithBall = null;
        if (isToWinBall)
        {
            press = HasBall ? Press.AlreadyWon : Press.Spent;
            if (!isTheirs) PassPress.CallOffLatest();
            return;
        }
        if (!GameIsPlaying || CurrentController == null || !CanPressShootButton) return;
        if (HasBall && !Kicks.IsPassing) Charge();
        else AwaitBall();
    }

    private bool IsToWinBall(bool isTheirs) => (isTheirs && !Chase.HasOnlyTouchedIt) || KeeperHasJustCaughtIt
        || (Chase.NeverKicksFreeBall && !Promise.Shoots) || (Chase.IsStillMeant && !KnowsItIsHis);

    /// <summary>The user presses for the ball that his player has won or surely gets, because he has read that the key shoots.</summary>
    private bool KnowsItIsHis => (releasedWithBall != null && HasBall && Chase.IsWhereOneShoots) || (Promise.IsShotRead && !GoesOnTapping);

    /// <summary>Tap follows tap, as in the duel: nobody wants to kick the ball away that he has just won.</summary>
    private bool GoesOnTapping => releasedWithBall == null && Time.Now - released < 0.3f; // seconds
    private double released = double.NegativeInfinity;

    /// <summary>The user pressed to block a shot that his goalkeeper has caught meanwhile.</summary>
    private bool KeeperHasJustCaughtIt => HasBall && OpenPlay && Player!.BallInHands && Time.Now - Kicks.OwnerSince < Reaction
        && Ball!.PreviousOwner?.ParentTeam is { IsPlayerControlled: false };

    private void AwaitBall()
    {
        bool arrives = LooseBall.Arrives || Kicks.IsPassing || Chase.HasOnlyTouchedIt;
        if (arrives || Situation.BallFlies) Aiming.BeginKick(); // the corner that he points at now counts, however long a cross still flies
        if (!arrives) return;
        press = Press.AwaitsBall;
        Switching.FlashRing();
    }

    private void Charge()
    {
        CurrentController!.BreakOffTrick();
        if (!ShootDown) Aiming.BeginKick();
        PowerBooster?.Hide();
        ShowGauge();
        press = Press.Charges;
    }

    /// <summary>Before the press the user saw his player get the ball, or a team-mate played it to him. Whoever then holds on wants to kick it.</summary>
    private bool IsForOwnBall => pressedAt - Kicks.OwnerSince is > 0 and var had
        && (had > Reaction || Ball!.PreviousOwner?.ParentTeam == Player!.ParentTeam);

    private void ShowGauge() =>
        Kicks.ShowGauge(Kicks.HasGauge && CurrentController!.CanShoot, Held);

    public void ShootButtonHeld()
    {
        if (CurrentController == null) return;
        if (!CanPressShootButton || !HasBall) HoldWithoutBall();
        else if (shootsAtFirstTouch)
        {
            (shootsAtFirstTouch, press) = (false, Press.AwaitsBall);
            ShootBeforeRelease();
        }
        else HoldWithBall();
    }

    private void HoldWithoutBall()
    {
        // The user sees an opponent with the ball and still holds the key: from now on it is for winning it.
        if (Situation.TheyHaveBall && (press == Press.AlreadyWon || (press == Press.None && Chase.IsSeenWithThem))) press = Press.Spent;
        PowerBooster?.Hide();
        // The ball was poked away while the gauge was filling. It may come back.
        if (ShootDown && !HasBall) (press, mayBeChase) = (Press.AwaitsBall, false);
        bool stillComes = LooseBall.StillArrives || Chase.HasOnlyTouchedIt;
        // Somebody else has it, or has touched it: this press shoots no ball that is won back later, except right in front of the goal.
        if (press == Press.AwaitsBall && !stillComes) (press, mayBeChase) = (Press.None, Game is { IsMatch: true });
        if (press == Press.None && LooseBall.IsLeftToHim && stillComes) press = Press.AwaitsBall; // pressed long before he got there
        shootsAtFirstTouch = mayBeChase && press != Press.Spent && IsMatchPlay && Ball is { HasOwner: false }
            && Kicks.ToGoal < Chase.AlwaysShootsFrom;
        if (press != Press.AwaitsBall || IsChase || Chase.HasOnlyTouchedIt || Chase.IsForFreeBall) Chase.Hold();
    }

    private void HoldWithBall()
    {
        if (press == Press.AwaitsBall && !mayBeChase && !Kicks.IsPassing) ShootButtonDown();
        if (press == Press.AwaitsBall && IsChase) press = Press.None;
        if (press == Press.None && IsMatchPlay && Chase.IsWhereOneShoots) press = Press.AlreadyWon;
        if (press == Press.AlreadyWon && OpenPlay && (!Chase.IsMidfield || IsForOwnBall)
            && Time.Now - Math.Max(pressedAt, Kicks.OwnerSince) > SeesWonBall)
        {
            (fillsByItself, pressedAt) = (true, Time.Now);
            Charge();
        }
        if (!ShootDown) Chase.HoldWonBall();
        if (!ShootDown || !CurrentController!.CanShoot) return;
        ShowGauge();
        if (IsMatchPlay && Aiming.GoalAim(Player!) is { } aim) Straying.ShowAim(aim, PowerBooster?.ShotPower ?? 0, Player!.AimFault, isLed: true);
        bool isFull = !Kicks.HasGauge || PowerBooster?.UpdateShotPower() == true;
        bool cannotWait = IsMatchPlay && (IsKeeperUponHim || Situation.IsBeingTackled);
        if (isFull || cannotWait) ShootBeforeRelease();
    }

    /// <summary>Shoots while the key is still down. Its release then does nothing, not even as a tap.</summary>
    private void ShootBeforeRelease()
    {
        fillsByItself = false;
        ShootButtonUp();
        ShootButtonClick();
        (press, pressedAt) = (Press.Spent, double.NegativeInfinity);
    }

    /// <summary>The opponents' goalkeeper is about to take the ball off the player's foot.</summary>
    private bool IsKeeperUponHim
    {
        get
        {
            const float near = 9; // units: from here his hands come only a moment later than a shot that leaves now
            return OtherTeam(Player!.ParentTeam)?.Brankar is { } keeper && Vector3.Distance(keeper.Position, Ball!.Position) < near;
        }
    }

    public void ShootButtonUp()
    {
        if (CurrentController == null || !CanPressShootButton || !CurrentController.CanShoot) return;
        float power = PowerBooster?.ShotPower ?? 1;
        if (Receivers.IsKeepersKick) power = PowerOfKickOut(power);
        if (Game is { IsMatch: true, State: GameState.Corner }) power = PowerOfCorner(power);
        Player!.SetShotPower(MathF.Min(Kicks.PowerByRule(power), Kicks.ShootMaxPower));
        PowerBooster?.Hide();
    }

    /// <summary>The key or button was released; follows <see cref="ShootButtonUp"/>.</summary>
    public void ShootButtonClick()
    {
        Press ended = press;
        released = Time.Now;
        bool isTap = Time.Now - pressedAt < Special.LongestTap;
        if (IsMeant) press = Press.None;
        releasedWithBall = HasBall && ended != Press.Charges && !isTap ? Time.Now : null;
        if (!GameIsPlaying || !CanPressShootButton || CurrentController == null) return;
        if (!HasBall || Kicks.IsPassing) ReleaseBeforeBall(ended, isTap);
        else if (IsUnseenGauge) Switching.FlashRing();
        else if (ended is Press.Charges or Press.AwaitsBall)
        {
            if (ended == Press.AwaitsBall) Player!.SetShotPower(Kicks.PowerByRule(Kicks.ButtonShotPower)); // there was no time for the gauge
            if (State == GameState.BrankarKickIn) KickOut(Player!);
            else Kicks.ShootBall(new Shot(Kicks.ButtonShotPower));
        }
        else if (IsSpent && isTap) Special.StepOut();
    }

    private void ReleaseBeforeBall(Press ended, bool isTap)
    {
        bool awaitsBall = ended == Press.AwaitsBall;
        bool comesToHim = SteersOutfield && !IsSpent && OpenPlay && (IsMatchPlay && Ball is { HasOwner: false } && Promise.Shoots
            || ((Situation.BallFlies || LooseBall.IsRollingToHim) && Ball!.PreviousOwner != Player));
        if ((awaitsBall || comesToHim) && !IsChase)
        {
            FirstTime.WantShot(bySwipe: false, Held);
            if (!awaitsBall) Switching.FlashRing();
        }
        else if (isTap && !(IsSpent && Chase.LungeInVain())) Switching.FlashRing();
    }

    private void KickOut(SoccerPlayer keeper)
    {
        if (SetPieceReceivers.OfGoalKick(keeper.ShotPower) is { } mate) keeper.BrankarKickinShootBall(true, keeper.ToHisFeet(mate.Position));
        else keeper.BrankarKickinShootBall();
    }
}
