using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// A press on pass: with the ball it charges the gauge and passes, before the ball comes it waits for it, without it the user gets another man.
/// </summary>
internal sealed class PassPress(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>In a duel the ball slips off his foot and back to it: so soon the pass that he was pressing for is still meant.</summary>
    private const float ComesBack = 0.6f;
    /// <summary>Eyes and finger need so long: who has just lost it pressed for the ball that he still saw at his foot.</summary>
    private const float Reaction = 0.35f, Aims = 0.15f;

    /// <summary>The gauge fills.</summary>
    public bool PassDown { get; private set; }
    /// <summary>
    /// Who is marked while it is held. When it ends he gets the ball, though the stick is let go in the same moment or an opponent comes between.
    /// </summary>
    public SoccerPlayer? Lit { get; private set; }
    /// <summary>Held so long that it is no tap any more: this one will be lifted, and far.</summary>
    public bool IsLong => PassDown && OpenPlay && PowerBooster != null && Receivers.Beyond(PowerBooster.ShotPower) > 0;
    /// <summary>Held longer than any finger needs: with each moment the ring goes on to somebody farther away.</summary>
    private bool IsHeldOn => PassDown && PowerBooster is { ShotPower: > Receivers.ShortPress };
    /// <summary>Pressed while the ball was still coming.</summary>
    private bool isEarly;
    public bool IsMeant => PassDown || isEarly;
    private double earlySince;
    /// <summary>The key went down, whatever he could do with it then: as long as it is held, so far goes the ball.</summary>
    private double pressed;
    private float Held => (float)(Time.UnscaledNow - pressed) * (PowerBooster?.Fills ?? IPowerBar.UsuallyFills);
    /// <summary>When the ball slipped off his foot under such a press.</summary>
    private double knockedOff = double.NegativeInfinity;
    /// <summary>Which of the user's men last had the ball, and until when.</summary>
    private SoccerPlayer? had;
    private double hadIt = double.NegativeInfinity;
    /// <summary>When a pass could last be pressed: with the ball, or for the one that was on its way to him.</summary>
    private double couldPass = double.NegativeInfinity;
    /// <summary>Since when, but for breaks in which nobody changes his mind.</summary>
    private double couldPassSince = double.NegativeInfinity;

    private bool MayPass => InputEnabled && CanPressPassButton && GameIsPlaying && CurrentController != null;

    /// <summary>
    /// Pressed as he got the ball, and perhaps for another man. Nobody holds on for that: who does has seen that it is his, and passes.
    /// </summary>
    private bool cameLate;
    private const float HoldsOn = 0.2f;

    public void Forget() => PassDown = isEarly = cameLate = false;

    /// <summary>Shoot goes down in the same moment, to win the ball.</summary>
    public void CallOffLatest()
    {
        if (IsMatchPlay && Time.Now - earlySince < ShootPress.Together) Forget();
    }

    /// <summary>In every frame.</summary>
    public void Watch()
    {
        if (OpenPlay && HasBall) (had, hadIt) = (Player, Time.Now);
        if (OpenPlay && (HasBall || LooseBall.IsForNextTouch))
        {
            if (Time.Now - couldPass > Reaction) couldPassSince = Time.Now;
            couldPass = Time.Now;
        }
        if (!PassDown) Lit = null;
        FollowRing();
    }

    /// <summary>Who wears the ring and since when, and who wore it before, until when.</summary>
    private (SoccerPlayer? Man, double Since) ring;
    private (SoccerPlayer? Man, double Until) before;
    /// <summary>Where he aimed in the frame before.</summary>
    private Vector3 aimed;
    /// <summary>Whether he pointed anywhere, and held on for a long ball.</summary>
    private (bool, bool) asked;
    /// <summary>Seconds: so long an eye needs for a ring that goes to another man.</summary>
    private const float FollowsRing = 0.2f;

    private void FollowRing()
    {
        const float sameWay = 0.98f; // cosine
        SoccerPlayer? now = OpenPlay && HasBall ? Receivers.LikelyReceiver : null;
        Vector3 aims = now != null ? Aiming.Aim : default;
        (bool, bool) asks = (now != null && Aiming.Points, IsLong);
        bool isWanted = Vector3.Dot(aims, aimed) < sameWay || asked != asks || IsHeldOn; // the ring goes where he wants it
        if (isWanted) (before, ring.Since) = (default, Time.Now);
        if (now != ring.Man)
        {
            if (Time.Now - ring.Since > FollowsRing) before = (ring.Man, Time.Now);
            ring = (now, Time.Now);
        }
        (aimed, asked) = (aims, asks);
    }

    /// <summary>The ring has gone on by itself while the finger was on its way: he means whom he saw.</summary>
    private SoccerPlayer? AsSeen(SoccerPlayer? marked) => IsMatchPlay && Time.Now - before.Until < FollowsRing ? before.Man ?? marked : marked;

    public bool JustHadIt => HadItWithin(Reaction);
    public bool HadItWithin(float seconds) => OpenPlay && had == Player && Time.Now - hadIt < seconds;
    /// <summary>
    /// A moment ago he could have passed: the press is for that ball, and not for another man, whomever he steers by now. A click takes longer,
    /// for it has to be aimed.
    /// </summary>
    public bool IsStillMeant(bool byClick = false) => OpenPlay && Time.Now - couldPass < Reaction + (byClick ? Aims : 0);

    /// <summary>
    /// A mate has just got a ball that nobody had played to him, and is the user's man now: the press was for just that, or for another man. Who held
    /// tackle until that one had it and has let go since means the pass.
    /// </summary>
    private bool WasToSwitch => IsMatchPlay && HasBall && Switching.HasJustBroughtHim && Time.Now - couldPassSince < Reaction
        && !ShootPress.HasSeenThatItIsHis;

    /// <summary>They have it by now, and somebody else stands better against them.</summary>
    private bool CouldHelp => IsMatchPlay && Situation.TheyHaveBall && !Switching.HasTheBestMan;

    /// <summary>Slow fingers: it may be for the ball that has just been cut out, and nobody wants a worse man for that.</summary>
    private bool ComesTooLate
    {
        get
        {
            const float slow = 0.5f;
            return IsMatchPlay && Time.Now - couldPass < slow && Switching.HasTheBestMan;
        }
    }

    /// <summary>A tackler has just touched the ball and has not got it yet: his toe is still there, and plays it on its way.</summary>
    /// <param name="meant">Whom he has clicked; none: as he points.</param>
    /// <returns>Whether he has: else the press still means something else.</returns>
    public bool TryPoke(SoccerPlayer? meant = null)
    {
        const float toe = 2.8f, knee = 1.2f; // so far from him, and so high, his toe still gets at it
        if (!IsMatchPlay || !JustHadIt || HasKickedIt || Ball is not { HasOwner: false } ball) return false;
        if (Player is not { ParentTeam: { } team, Controller.IsOnTheGround: false } me) return false;
        if (ball.Position.Y > knee || (ball.Position - me.Position).Flat().Length() > toe) return false;
        SoccerPlayer? mate = meant ?? Receivers.MeantReceiver(team, me, Receivers.PassAim(team), Receivers.MeantLength(0));
        if (mate == null) return false;
        Forget();
        me.Releases.Poke(mate);
        return true;
    }

    private bool HasKickedIt => Ball is { HasOwner: false, PreviousOwner: { } last } && last == Player;

    public void PassButtonDown()
    {
        bool hasWaitedForIt = isEarly;
        if (!hasWaitedForIt) pressed = Time.UnscaledNow;
        (isEarly, earlySince, cameLate) = (false, Time.Now, false);
        FirstTime.Forget();
        if (!MayPass) return;
        if (!hasWaitedForIt && (WasToSwitch || Chase.HasHardlyWonIt || (ShootPress.WinsItNow && !Situation.TheyHaveBall)))
        {
            Switching.ShowHim();
            cameLate = HasBall;
            return;
        }
        Aiming.BeginKick();
        if (!HasBall)
        {
            if (TryPoke()) return;
            if (LooseBall.IsForNextTouch) isEarly = true;
            else if (JustHadIt && !HasKickedIt) (isEarly, knockedOff) = (true, Time.Now);
            if (isEarly || (IsStillMeant() && !CouldHelp) || ComesTooLate) Switching.KeepHim(); else Switching.ChangePlayer();
            return;
        }
        Lit = AsSeen(Receivers.Find());
        CurrentController!.BreakOffTrick();
        PowerBooster?.Hide();
        ShowGauge();
        PassDown = true;
    }

    /// <summary>Who has held the key for a ball on its way still has time to see who gets it.</summary>
    private void ShowGauge() => Kicks.ShowGauge(CurrentController!.CanPass, MathF.Min(Held, Game is { IsMatch: true } ? Receivers.ShortPress : Receivers.Tap));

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
            isEarly &= LooseBall.StillArrives || Time.Now - knockedOff < ComesBack;
            return;
        }
        isEarly |= cameLate && Time.UnscaledNow - pressed > HoldsOn;
        if (isEarly) PassButtonDown();
        if (!PassDown) return; // pressed for another man, and until he lets go for nothing else
        ShowGauge();
        if (IsMatchPlay) Player!.HoldsThemOff(); // for as long as the gauge fills, or no pass could be held beside an opponent
        if (!CurrentController.CanPass || PowerBooster?.UpdateShotPower() != true)
        {
            Lit = Receivers.Find(); // whoever is seen marked in the last moment gets it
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

    /// <summary>Let go where it was pressed.</summary>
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
        if (early) Kicks.Play(meant); // let go in the very moment in which it came
        else if (began && !CurrentController!.CanPass) Kicks.PassWhenReady(new Pass(To: Kicks.IsPassing ? null : AsSeen(Lit))); // no gauge was filled for it
        else if (began) Kicks.PassToBest(AsSeen(Lit));
    }
}
