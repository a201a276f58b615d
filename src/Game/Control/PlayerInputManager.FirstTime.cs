using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>What was pressed before the ball came is played as soon as it is there.</summary>
public sealed partial class PlayerInputManager
{
    private const float OneTouchTimeout = 1.25f;

    private double ownerSince;
    private bool IsFirstTouch => Time.Now - ownerSince < 0.1f;

    private void OnBallOwnerChanged(BallOwner? o)
    {
        ownerSince = Time.Now;
        PowerBooster?.Hide();
        if (o != null && o == Player && Chases && TookItOffHisFoot) Player.CountTackle();
        ShowFaces(o);
        (Pass? pass, bool shot) = (oneTouchPass, oneTouchShotQueued);
        (oneTouchPass, oneTouchShotQueued) = (null, false);
        if ((pass != null || shot) && MayPlayFirstTime(o, shot)) PlayFirstTime(pass, o!);
        if (CurrentController?.Type == FieldObjectType.FieldPlayer) CurrentController.LockOnBall(false);
    }

    /// <summary>The man he went for got rid of the ball, and no farther than to him.</summary>
    private bool TookItOffHisFoot =>
        OpenPlay && Time.Now - rivalsHadIt < JustNow && ball!.PreviousOwner?.ParentTeam is { IsPlayerControlled: false };

    private const float JustNow = 0.4f;

    private bool MayPlayFirstTime(BallOwner? o, bool shot)
    {
        if (!OpenPlay && State != GameState.BrankarKickIn) return false;
        if (game is { IsMatch: false } && ball!.HriskoHit) return false; // lessons ask for it out of the air
        if (shot && !IsFresh) return false;
        return o is SoccerPlayer { ParentTeam.IsPlayerControlled: true };
    }

    private bool IsFresh => Time.Now - oneTouchTime < OneTouchTimeout;

    private void PlayFirstTime(Pass? pass, BallOwner o)
    {
        if (pass is { } p)
        {
            if (p.Point == null || IsFresh || ball!.OneTouchPassIsValid) Play(p);
        }
        else if (o.Type == FieldObjectType.FieldPlayer)
        {
            if (oneTouchShotIsSwipe) SwipeShootImpl();
            else ShootBall(new Shot(ButtonShotPower), isOneTouch: true);
        }
    }
}
