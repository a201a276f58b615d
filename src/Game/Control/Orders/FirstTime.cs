using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>A pass or shot that was pressed while the ball is still on its way. The player who gets the ball plays it with his first touch.</summary>
internal sealed class FirstTime(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds after the press.
    private const float Timeout = 2.5f; // a shot, or a pass to a place, has lost its point by now
    private const float ScrambleTimeout = 0.8f; // while several players fight for a loose ball, the user soon forgets what he pressed

    private const float SoftestShot = 0.25f; // share of the gauge

    private Pass? pass;
    private bool shoots, isSwipe;
    private float power;
    /// <summary>The only player who may take the shot. Null: whoever receives the pass that is just being played.</summary>
    private SoccerPlayer? shooter;
    private double aimed; // time of the last shot or pass to a place
    /// <summary>Time of the last press of any kind.</summary>
    public double Pressed { get; private set; }
    /// <summary>An opponent has touched the ball since the press, so what comes now is a new situation.</summary>
    private bool isAfterARival;
    private double passIsMeantUntil;

    public bool IsPass => pass != null;
    public bool IsMeant => IsPass || shoots;
    private bool IsFresh => Time.Now - aimed < Timeout;

    /// <summary>Replaces an earlier shot: the last press counts.</summary>
    public void WantPass(Pass wanted)
    {
        (pass, shoots, Pressed, isAfterARival) = (wanted, false, Time.Now, false);
        if (wanted.Point != null) aimed = Time.Now;
        bool isOnItsWay = wanted.Point != null || wanted.To != null || HandingOver.IsForOurBall || Kicks.IsPassing || LooseBall.IsPassedToHim;
        passIsMeantUntil = isOnItsWay ? double.PositiveInfinity : Time.Now + ScrambleTimeout;
    }

    /// <param name="held">How much of the gauge the press would have filled.</param>
    public void WantShot(bool bySwipe, float held = Kicks.ButtonShotPower)
    {
        (pass, shoots, isSwipe, aimed, Pressed, isAfterARival) = (null, true, bySwipe, Time.Now, Time.Now, false);
        power = Math.Clamp(held, SoftestShot, Kicks.ButtonShotPower); // whoever holds longer waits for the ball
        shooter = HandingOver.To ?? (Kicks.IsPassing ? null : Player);
    }

    /// <summary>The pass that was just being played when shoot was pressed goes to this player.</summary>
    public void GoesTo(SoccerPlayer receiver) => shooter ??= receiver;

    /// <summary>Called when something else is pressed. That press counts, even if its key is held until long after the ball has come.</summary>
    public void Forget()
    {
        if (shoots) PowerBooster?.Hide();
        (pass, shoots) = (null, false);
    }

    /// <summary>
    /// Called every frame. A shot is forgotten as soon as the user has another player. It is soon forgotten if an opponent gets the ball, or if a free
    /// ball leads the player back into midfield.
    /// </summary>
    public void Watch()
    {
        if (!shoots) return;
        bool isHis = shooter == null || shooter == Player || shooter == HandingOver.To;
        bool isMeant = Time.Now - Pressed < ScrambleTimeout || (IsFresh && !isAfterARival && (isSwipe || !Chase.NeverKicksFreeBall));
        if (isHis && isMeant) ShowShot(); else Forget();
    }

    /// <summary>The gauge at his feet shows that he will shoot as soon as he has the ball, and how hard.</summary>
    private void ShowShot()
    {
        if (PowerBooster is not { } gauge) return;
        if (Situation.TheyHaveBall) gauge.Hide(); // until it comes free
        if (HasBall || Situation.TheyHaveBall || !gauge.IsHidden) return;
        gauge.SetTarget(Player);
        gauge.ResetShotPower(power);
    }

    /// <summary>Plays what was pressed, now that somebody has the ball.</summary>
    public void Play(BallOwner owner)
    {
        // In a scramble the ball may touch an opponent and come back at once. The press still counts.
        bool isStillMeant = Game is { IsMatch: true } && Time.Now - Pressed < ScrambleTimeout;
        bool isTheirs = owner.ParentTeam is { IsPlayerControlled: false };
        isAfterARival |= isTheirs;
        if (isTheirs && isStillMeant) return;
        (Pass? wanted, bool shot) = (pass, shoots);
        (pass, shoots) = (null, false);
        if ((isAfterARival && !isStillMeant) || !MayPlay(owner, shot)) return;
        if (wanted is { } ball) PlayPass(ball, owner);
        else if (shot && owner.Type == FieldObjectType.FieldPlayer) Shoot();
    }

    private bool MayPlay(BallOwner owner, bool shot)
    {
        if (!OpenPlay && State != GameState.BrankarKickIn) return false;
        if (shot && (!IsFresh || (shooter ?? owner) != owner)) return false;
        return owner is SoccerPlayer { ParentTeam.IsPlayerControlled: true };
    }

    private void PlayPass(Pass wanted, BallOwner owner)
    {
        bool isForgotten = Time.Now > passIsMeantUntil && !(LooseBall.HasJustCome && Time.Now - Pressed < Timeout);
        if (wanted.To == owner || isForgotten) return; // the receiver has the ball already
        if (wanted is { Point: null, To: null } && Receivers.WouldSurprise(wanted.Power))
        {
            Special.StepOut(); // he takes the ball along where the user points
            return;
        }
        if (wanted.Point == null || wanted.To != null || IsFresh || Game is { IsMatch: true } || Ball!.OneTouchPassIsValid) Kicks.Play(wanted);
    }

    private void Shoot()
    {
        if (isSwipe) SwipeShots.SwipeShootImpl(); else Kicks.ShootBall(new Shot(power), isOneTouch: true);
    }
}
