using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// Ignores a stick that is still held from the man before, when the game gives the user another one. Until the stick moves the new man does
/// what anybody would do first.
/// </summary>
internal sealed class HeldStick(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds in which eyes find the ring on another man. From then on the stick is meant for him, moved or not.</summary>
    public const float FindsTheRing = 0.4f;
    /// <summary>While a ball is free the eye is there, and a push that goes on as it was leads nobody off it.</summary>
    private const float LooksAtFreeBall = 1;
    /// <summary>And in which they find their way in another picture, where the same push leads elsewhere.</summary>
    private const float FindsHisWay = 0.5f;

    /// <summary>How it was held then; nothing once it is meant for the new man.</summary>
    private Vector2 push;
    private double since;
    private bool isOfOldPicture;

    public void Begin() => Begin(isOfOldPicture: false);
    /// <summary>He aims, and is shown the goal from somewhere else: until then his man waits.</summary>
    public void BeginInNewPicture() => Begin(isOfOldPicture: true);

    private void Begin(bool isOfOldPicture)
    {
        (this.isOfOldPicture, since) = (isOfOldPicture, Time.Now);
        push = (Steering.WasOverThreshold || Steering.IsPushed) && (isOfOldPicture || Game is { IsMatch: true }) ? Steering.Push : default;
    }

    public void End() => push = default;

    public bool IsForTheManBefore =>
        push != default && (Time.Now - since < (Ball is { HasOwner: false } ? LooksAtFreeBall : FindsTheRing) || IsAlmostHis
            || (IsMatchPlay && (LooseBall.IsPassedToHim // it has aimed the pass, and is not for him before he has it
                || Chase.IsOn))); // who holds to win the ball wants to be there, and not away from it

    /// <summary>Nobody runs away from a ball that he has before any opponent: such a push is for what he does with it.</summary>
    private bool IsAlmostHis => IsMatchPlay && Ball is { HasOwner: false } && CurrentController!.IsLockedOnBall
        && BallsWay.After(Player!) < BallsWay.UntilTheirs;

    /// <summary>An opponent's leg has touched the pass that comes to him.</summary>
    private bool isDeflected;

    /// <summary>In every frame: what was pushed while a pass came is for the time after it, also when it comes another way.</summary>
    public void Watch()
    {
        bool was = isDeflected;
        isDeflected = IsMatchPlay && Ball is { HasOwner: false, IsPassed: true, WasReflected: true } && CurrentController!.IsLockedOnBall;
        if (isDeflected && !was) Begin();
    }

    /// <summary>He has seen whom he steers now.</summary>
    public bool HasFoundTheRing => Time.Now - since > FindsTheRing;

    /// <returns>Whether the new man acts by himself, and does not follow the stick.</returns>
    public bool LetsHimAct(Vector2 axes)
    {
        const float sameWay = 0.9f, aims = 0.98f; // a thumb that aims moves little
        if (push != default && Vector2.Dot(Vector2.Normalize(axes), Vector2.Normalize(push)) < (isOfOldPicture ? aims : sameWay)) End();
        if (isOfOldPicture && Time.Now - since > FindsHisWay) End();
        return push != default && (isOfOldPicture || DoesTheObvious());
    }

    private bool DoesTheObvious()
    {
        if (!OpenPlay || !SteersOutfield || Ball is not { Owner: null or SoccerPlayer { Type: FieldObjectType.FieldPlayer } }) return false;
        if (!HasBall && (CurrentController!.IsLockedOnBall || Player!.IsFocusing)) return true; // he is on his way
        if (!IsForTheManBefore)
        {
            End();
            return false;
        }
        const float aMoment = 0.5f;
        if (HasBall) Chase.RunOn();
        else Player!.MovePlayerTo(Ball.Owner is SoccerPlayer carrier
            ? carrier.PlaceIn(aMoment) : Ball.Movement.WhereToMeet(Player.Position), AllowSprint);
        return true;
    }
}
