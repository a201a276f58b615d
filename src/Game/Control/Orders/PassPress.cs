using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// A press on pass. With the ball it fills the gauge and passes. While a ball is on its way it prepares a pass for the moment when that arrives.
/// Without the ball it switches to another player.
/// </summary>
internal sealed class PassPress(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds.
    private const float Reaction = 0.35f; // between seeing and pressing: a press this soon after losing the ball was still meant for it
    private const float SeesLoss = 0.25f; // nobody reads sooner that the key switches now
    private const float ExtraForClick = 0.15f; // a click also has to be aimed
    private const float ComesBack = 0.6f; // if the ball slips off the player's foot and comes back this soon, the pressed pass still counts

    /// <summary>The gauge fills.</summary>
    public bool PassDown { get; private set; }
    /// <summary>
    /// The receiver who is marked while the key is held. He gets the ball, even if the stick is released together with the key or an opponent comes
    /// between.
    /// </summary>
    public SoccerPlayer? Lit { get; private set; }
    /// <summary>The press is no tap any more, so the pass will be long and lifted.</summary>
    public bool IsLong => PassDown && OpenPlay && PowerBooster != null && Receivers.Beyond(PowerBooster.ShotPower) > 0;
    /// <summary>The press is longer than the shortest one, so the mark moves on to receivers farther away.</summary>
    private bool IsHeldOn => PassDown && PowerBooster is { ShotPower: > Receivers.ShortPress };
    /// <summary>Pressed while the ball was still on its way.</summary>
    private bool isEarly;
    public bool IsMeant => PassDown || isEarly;
    private double earlySince;
    /// <summary>When the key went down, even if the player couldn't pass then. How long it is held decides how far the ball goes.</summary>
    private double pressed;
    private float Held => (float)(Time.UnscaledNow - pressed) * (PowerBooster?.Fills ?? IPowerBar.UsuallyFills);
    /// <summary>When the ball slipped off the player's foot during a press.</summary>
    private double knockedOff = double.NegativeInfinity;

    // The player of the user who last had the ball, and until when.
    private SoccerPlayer? lastOwner;
    public double LastOwned { get; private set; } = double.NegativeInfinity;

    // When a pass was last possible: with the ball, or for one on its way to the player. And since when, not counting short breaks.
    private double couldPass = double.NegativeInfinity;
    private double couldPassSince = double.NegativeInfinity;

    private bool MayPass => InputEnabled && CanPressPassButton && GameIsPlaying && CurrentController != null;

    /// <summary>
    /// The press came when the player had just got the ball, so it may have been meant to switch. If the user holds on, he has seen the ball and
    /// passes.
    /// </summary>
    private bool cameLate;
    private const float HeldToPass = 0.2f; // seconds

    public void Forget() => PassDown = isEarly = cameLate = false;

    /// <summary>Called when shoot goes down at the same moment: together the two keys are one press to win the ball.</summary>
    public void CallOffLatest()
    {
        if (IsMatchPlay && Time.Now - earlySince < ShootPress.SamePress) Forget();
    }

    /// <summary>Called every frame.</summary>
    public void Watch()
    {
        if (OpenPlay && HasBall) (lastOwner, LastOwned) = (Player, Time.Now);
        if (OpenPlay && (HasBall || IsForNextTouch))
        {
            if (Time.Now - couldPass > Reaction) couldPassSince = Time.Now;
            couldPass = Time.Now;
        }
        if (!PassDown) Lit = null;
        FollowMark();
    }

    // The marked receiver and since when he is marked, and the one before him and until when he was.
    private (SoccerPlayer? Man, double Since) ring;
    private (SoccerPlayer? Man, double Until) before;

    // What the user asked for in the last frame: the direction, and whether he pointed anywhere.
    private Vector3 aimed;
    private bool pointed;

    private const float SeesNewMark = 0.2f; // seconds until the user has noticed that the mark has moved

    private void FollowMark()
    {
        const float sameWay = 0.98f; // cosine
        SoccerPlayer? now = OpenPlay && HasBall ? Receivers.LikelyReceiver : null;
        Vector3 aims = now != null ? Aiming.Aim : default;
        bool points = now != null && Aiming.Points;
        bool isWanted = Vector3.Dot(aims, aimed) < sameWay || pointed != points || IsHeldOn; // the user has moved the mark himself
        if (isWanted) (before, ring.Since) = (default, Time.Now);
        if (now != ring.Man)
        {
            if (Time.Now - ring.Since > SeesNewMark) before = (ring.Man, Time.Now);
            ring = (now, Time.Now);
        }
        (aimed, pointed) = (aims, points);
    }

    /// <summary>If the mark moved by itself just before the press, the user means the receiver whom he saw marked.</summary>
    private SoccerPlayer? AsSeen(SoccerPlayer? marked) => IsMatchPlay && Time.Now - before.Until < SeesNewMark ? before.Man ?? marked : marked;

    public bool JustHadIt => HadItWithin(Reaction);
    public bool HadItWithin(float seconds) => OpenPlay && lastOwner == Player && Time.Now - LastOwned < seconds;

    /// <summary>
    /// The game has just switched to a team-mate who won the ball, so the press was meant to switch to him or to somebody else. Not so if the user
    /// held the tackle key until then and has released it since: he has seen the ball and passes.
    /// </summary>
    private bool WasToSwitch => IsMatchPlay && HasBall && Switching.HasJustSwitched && Time.Now - couldPassSince < Reaction
        && !ShootPress.UserKnowsBallIsWon;

    /// <summary>
    /// When the user decided to press, his player could still pass. Now he passes as soon as the ball comes back, or reaches for it.
    /// </summary>
    /// <returns>False if the press is for another player: the ball wasn't lost just now, or somebody else can do more about it.</returns>
    public bool IsForLostBall(bool byClick = false)
    {
        if (!OpenPlay || Time.Now - couldPass > SeesLoss + (byClick ? ExtraForClick : 0)) return false;
        if (!IsMatchPlay || (JustHadIt && !HasKickedIt && Ball is { HasOwner: false }))
        {
            (isEarly, knockedOff) = (JustHadIt && !HasKickedIt, Time.Now);
            Switching.KeepPlayer();
            return true;
        }
        return Situation.TheyHaveBall && Switching is { HasChosenHim: false, HasTheBestMan: true } && Chase.ReachForBall();
    }

    /// <summary>Plays a pass with the toe, if a tackler has just touched the ball away but it is still within reach.</summary>
    /// <param name="meant">The team-mate who was clicked. Null: the one to whom the user points.</param>
    /// <returns>False if that isn't possible, so the press means something else.</returns>
    public bool TryPoke(SoccerPlayer? meant = null)
    {
        const float reach = 2.8f, kneeHeight = 1.2f; // units
        if (!IsMatchPlay || !JustHadIt || HasKickedIt || Ball is not { HasOwner: false } ball) return false;
        if (Player is not { ParentTeam: { } team, Controller.IsOnTheGround: false } me) return false;
        if (ball.Position.Y > kneeHeight || (ball.Position - me.Position).Flat().Length() > reach) return false;
        SoccerPlayer? mate = meant ?? Receivers.MeantReceiver(team, me, Receivers.PassAim(team), Receivers.MeantLength(0));
        if (mate == null) return false;
        Forget();
        me.Releases.Poke(mate);
        return true;
    }

    private bool HasKickedIt => Ball is { HasOwner: false, PreviousOwner: { } last } && last == Player;

    /// <summary>A press now is for the next touch, and doesn't switch.</summary>
    private bool IsForNextTouch => IsMatchPlay ? Promise.Passes : LooseBall.IsForNextTouch;

    private void AwaitBall()
    {
        isEarly = true;
        Switching.KeepPlayer();
    }

    public void PassButtonDown()
    {
        bool hasWaitedForIt = isEarly;
        if (!hasWaitedForIt) pressed = Time.UnscaledNow;
        (isEarly, earlySince, cameLate) = (false, Time.Now, false);
        FirstTime.Forget();
        if (!MayPass) return;
        if (!hasWaitedForIt && (WasToSwitch || Chase.HasHardlyWonIt || (ShootPress.HasJustPressedToWin && !Situation.TheyHaveBall)))
        {
            Switching.FlashRing();
            cameLate = HasBall;
            return;
        }
        Aiming.BeginKick();
        if (!HasBall)
        {
            if (TryPoke()) return;
            if (IsForNextTouch) AwaitBall(); else if (!IsForLostBall()) Switching.ChangePlayer();
            return;
        }
        Lit = AsSeen(Receivers.Find());
        CurrentController!.BreakOffTrick();
        PowerBooster?.Hide();
        ShowGauge();
        PassDown = true;
    }

    /// <summary>
    /// A player who only turns passes to the man to whom his line led when the key went down, unless the user has pointed elsewhere since.
    /// </summary>
    private bool IsChosen => Lit != null && CurrentController!.LockedMovement && Steering.PushedFor > Time.Now - earlySince;

    /// <summary>The gauge never starts beyond a short press, so that a user who has waited for the ball still sees who gets it.</summary>
    private void ShowGauge() =>
        Kicks.ShowGauge(CurrentController!.CanPass, MathF.Min(Held, Game is { IsMatch: true } ? Receivers.ShortPress : Receivers.Tap));

    public void PassButtonHeld()
    {
        if (!GameIsPlaying || CurrentController == null) return;
        if (!CanPressPassButton || !HasBall)
        {
            PowerBooster?.Hide();
            cameLate = false;
            if (PassDown && CanPressPassButton && TryPoke()) return;
            if (PassDown && !HasBall && Ball is { HasOwner: false }) (isEarly, earlySince, knockedOff) = (true, Time.Now, Time.Now);
            PassDown &= HasBall;
            isEarly &= IsForNextTouch || LooseBall.StillArrives || Time.Now - knockedOff < ComesBack;
            return;
        }
        isEarly |= cameLate && Time.UnscaledNow - pressed > HeldToPass;
        if (isEarly) PassButtonDown();
        if (!PassDown) return; // the press was meant to switch
        ShowGauge();
        if (IsMatchPlay) Player!.HoldsThemOff(); // while the gauge fills: otherwise no pass could be held beside an opponent
        if (!CurrentController.CanPass || PowerBooster?.UpdateShotPower() != true)
        {
            if (!IsChosen) Lit = Receivers.Find(); // the last one to be marked gets the ball
            return;
        }
        PassButtonUp();
        PassButtonClick();
    }

    public void PassButtonUp()
    {
        if (!MayPass || !CurrentController!.CanPass) return;
        Player!.SetShotPower(PowerBooster?.ShotPower ?? 1);
        PowerBooster?.Hide();
    }

    /// <summary>The key or button was released; follows <see cref="PassButtonUp"/>.</summary>
    public void PassButtonClick()
    {
        bool began = PassDown, early = isEarly;
        PassDown = isEarly = cameLate = false;
        if (!MayPass) return;
        if (State == GameState.BrankarKickIn)
        {
            if (began) SetPieceTaps.KickShort();
            return;
        }
        Pass meant = new Pass(Power: Held);
        if (!Player!.HasBall)
        {
            if (early || (began && LooseBall.Arrives)) FirstTime.WantPass(meant);
            return;
        }
        if (early) Kicks.Play(meant); // released in the same moment in which the ball came
        else if (began && !CurrentController!.CanPass) Kicks.PassWhenReady(new Pass(To: Kicks.IsPassing ? null : AsSeen(Lit))); // without a gauge
        else if (began) Kicks.PassToBest(AsSeen(Lit));
    }
}
