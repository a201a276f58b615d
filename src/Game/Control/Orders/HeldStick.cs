using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// When the game gives the user another player, the stick is often still pushed for the old one. Until it moves, the new player ignores it and does
/// what anybody would do in his place.
/// </summary>
internal sealed class HeldStick(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds after a switch until even an unmoved stick steers the new player.
    public const float FindsTheRing = 0.4f; // the user has seen which player he has now
    private const float FindsTheRingWithFreeBall = 1; // the user watches the ball instead
    private const float SeesNewPicture = 0.5f; // after a cut to another camera, where the same push leads elsewhere

    /// <summary>The push at the moment of the switch. Zero once the stick steers the new player.</summary>
    private Vector2 push;
    private Vector2 pointer; // at the same moment
    private double since;
    private bool isOfOldPicture;

    public void Begin() => Begin(isOfOldPicture: false);
    /// <summary>For a cut to another camera while the user aims at the goal. The player waits until the user has seen it.</summary>
    public void BeginInNewPicture() => Begin(isOfOldPicture: true);

    private void Begin(bool isOfOldPicture)
    {
        (this.isOfOldPicture, since, pointer) = (isOfOldPicture, Time.Now, Input.Pointer);
        push = (Steering.WasOverThreshold || Steering.IsPushed) && (isOfOldPicture || Game is { IsMatch: true }) ? Steering.Push : default;
    }

    public void End() => push = default;

    /// <summary>The push still belongs to the old player, or to the kick after the next touch.</summary>
    public bool IsForPreviousPlayer =>
        push != default && (Time.Now - since < (Ball is { HasOwner: false } ? FindsTheRingWithFreeBall : FindsTheRing) || IsAlmostHis
            || (IsMatchPlay && (LooseBall.IsPassedToHim // the push has aimed the pass
                || Chase.IsOn))); // the user holds to win the ball, so the push can't be meant to lead away from it

    /// <summary>The player gets the free ball before any opponent, so the push is for what he does with it.</summary>
    private bool IsAlmostHis => IsMatchPlay && Ball is { HasOwner: false } && CurrentController!.IsLockedOnBall
        && BallsWay.After(Player!) < BallsWay.UntilTheirs;

    /// <summary>An opponent has deflected the pass to the player.</summary>
    private bool isDeflected;

    /// <summary>
    /// Called every frame. After a deflection, a push from before it is still for the next touch, and doesn't lead away from the ball.
    /// </summary>
    public void Watch()
    {
        bool was = isDeflected;
        isDeflected = IsMatchPlay && Ball is { HasOwner: false, IsPassed: true, WasReflected: true } && CurrentController!.IsLockedOnBall;
        if (isDeflected && !was) Begin();
    }

    /// <summary>The user has had time to see which player he has now.</summary>
    public bool HasFoundTheRing => Time.Now - since > FindsTheRing;

    /// <returns>True while the new player acts by himself and ignores the stick.</returns>
    public bool LetPlayerAct(Vector2 axes)
    {
        if (push != default && HasMoved(axes)) End();
        if (isOfOldPicture && Time.Now - since > SeesNewPicture) End();
        return push != default && (isOfOldPicture || DoesTheObvious());
    }

    /// <summary>A mouse pointer that rests lies in another direction from the new player, so its place counts.</summary>
    private bool HasMoved(Vector2 axes)
    {
        const float sameWay = 0.9f, sameAim = 0.98f; // cosines; a thumb that aims moves little
        const float follows = 0.1f; // share of the picture's height: a hand that only follows the ball moves less
        return Keys.IsLedByMouse ? Vector2.Distance(Input.Pointer, pointer) > follows * Input.ScreenSize.Y
            : Vector2.Dot(Vector2.Normalize(axes), Vector2.Normalize(push)) < (isOfOldPicture ? sameAim : sameWay);
    }

    private bool DoesTheObvious()
    {
        if (!OpenPlay || !SteersOutfield || Ball is not { Owner: null or SoccerPlayer { Type: FieldObjectType.FieldPlayer } }) return false;
        if (!HasBall && (CurrentController!.IsLockedOnBall || Player!.IsFocusing)) return true; // he is already running to the ball or the carrier
        if (!IsForPreviousPlayer)
        {
            End();
            return false;
        }
        const float lookAhead = 0.5f; // seconds
        if (HasBall) Chase.RunOn();
        else Player!.MovePlayerTo(Ball.Owner is SoccerPlayer carrier
            ? carrier.PlaceIn(lookAhead) : Ball.Movement.WhereToMeet(Player.Position), AllowSprint);
        return true;
    }
}
