using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>What the user has pressed for a ball that is still on its way: whoever of his men gets it plays it with his first touch.</summary>
internal sealed class FirstTime(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds: so long a pass may fly for which a shot was pressed already.</summary>
    private const float Timeout = 2.5f;
    /// <summary>Seconds after which nobody who fights for a loose ball remembers that he has pressed pass.</summary>
    private const float MeantInAScramble = 0.8f;

    private Pass? pass;
    private bool shoots, isSwipe;
    /// <summary>When he asked for a shot or a place, which are soon the wrong ones.</summary>
    private double aimed;
    /// <summary>And when for anything.</summary>
    public double Pressed { get; private set; }
    /// <summary>One of them has touched the ball since: what comes of that is another ball.</summary>
    private bool isAfterARival;
    /// <summary>Until then he still wants the pass.</summary>
    private double passIsMeantUntil;

    public bool IsPass => pass != null;
    public bool IsMeant => IsPass || shoots;
    private bool IsFresh => Time.Now - aimed < Timeout;

    /// <summary>The last press counts: a shot that he wanted before it must not stand in the way of the pass.</summary>
    public void WantPass(Pass wanted)
    {
        (pass, shoots, Pressed, isAfterARival) = (wanted, false, Time.Now, false);
        if (wanted.Point != null) aimed = Time.Now; // a place is soon the wrong one
        bool isOnItsWay = wanted.Point != null || wanted.To != null || HandingOver.To != null || Kicks.IsPassing || LooseBall.IsPassedToHim;
        passIsMeantUntil = isOnItsWay ? double.PositiveInfinity : Time.Now + MeantInAScramble;
    }

    public void WantShot(bool bySwipe) =>
        (pass, shoots, isSwipe, aimed, Pressed, isAfterARival) = (null, true, bySwipe, Time.Now, Time.Now, false);

    /// <summary>Something else is pressed: the last press counts, though it may be held until long after the ball has come.</summary>
    public void Forget() => (pass, shoots) = (null, false);

    /// <summary>Somebody has it now.</summary>
    public void Play(BallOwner owner)
    {
        // In a scramble the ball touches a rival's foot, and is his again at once: he still wants the same.
        bool isStillMeant = Game is { IsMatch: true } && Time.Now - Pressed < MeantInAScramble;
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
        if (shot && !IsFresh) return false;
        return owner is SoccerPlayer { ParentTeam.IsPlayerControlled: true };
    }

    private void PlayPass(Pass wanted, BallOwner owner)
    {
        bool isForgotten = Time.Now > passIsMeantUntil && !(LooseBall.HasJustCome && Time.Now - Pressed < Timeout);
        if (wanted.To == owner || isForgotten) return; // he has got it without that, or there was something else meanwhile
        if (wanted.Point == null || wanted.To != null || IsFresh || Game is { IsMatch: true } || Ball!.OneTouchPassIsValid) Kicks.Play(wanted);
    }

    private void Shoot()
    {
        if (isSwipe) SwipeShots.SwipeShootImpl(); else Kicks.ShootBall(new Shot(Kicks.ButtonShotPower), isOneTouch: true);
    }
}
