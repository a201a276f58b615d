using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

public enum SwipeClampType { None = 0, RightLeft = 1, LeftRight = 2, UpDown = 3, DownUp = 4 }

/// <summary>
/// What one finger or the mouse does on the pitch: a tap, a swipe, or a hold to win the ball. What a gesture means is decided when the finger is
/// lifted, by the situation at that moment.
/// </summary>
internal sealed class Gestures(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds.
    private const float LongestSwipe = 1;
    private const float LongestSlide = 0.5f; // a swipe without the ball slides: later the opponent is gone
    public const float HoldToChase = 0.2f; // without the ball
    // With the ball, by mouse. On a team-mate it stays a click (a pass) for longer, and a hand that moves may still begin a swipe.
    private const float HoldToRun = 0.3f, HoldOnMateToRun = 0.95f, MoveToRun = 0.5f;

    // Length of the shortest swipe.
    private const float SwipeMinDistance = 100, ReferenceHeight = 1080; // pixels
    private const float FactorOnMate = 1.6f; // by mouse: the hand may still move when it clicks a running player
    private const float FactorIntoGoal = 0.35f; // right in front of the goal the way into it is short

    /// <summary>A finger is down and may draw.</summary>
    public bool TouchingScreen { get; private set; }
    public bool IsSwiping { get; private set; }
    public bool FocusingBall { get; private set; }
    public bool IsMouseTouch { get; private set; }
    /// <summary>An opponent had the ball when the finger came down, so the gesture is to win it, whoever has it when the finger is lifted.</summary>
    private bool meansToWin;
    /// <summary>A tap is to win the ball: an opponent has it, or had it a moment ago.</summary>
    public bool TapsForBall { get; private set; }
    /// <summary>The player had the ball when the finger came down. The gesture was to be a kick, and is nothing else if the ball is lost.</summary>
    public bool BeganWithBall { get; private set; }
    /// <summary>The ball was free when the finger came down, and a swipe was to be the player's shot with it, or a tap his pass.</summary>
    public bool BeganAsShot { get; private set; }
    /// <summary>
    /// The swipe was begun as a slide, and stays one even if the player gets the ball meanwhile, or had won it too recently for the user to see that.
    /// </summary>
    public bool DrawsToWin => TapsForBall && (!BeganWithBall || beganInDuel);
    private bool beganInDuel;
    /// <summary>The finger was already down for something else, so lifting it is no tap.</summary>
    private bool goesOn;
    /// <summary>A team-mate's pass was on its way. There is nothing to win, so even a slow swipe is the next kick.</summary>
    private bool isForPass;
    /// <summary>Seconds since the finger came down.</summary>
    public float Held { get; private set; }
    public float SwipeTravelDist { get; private set; }
    public Vector2 SwipeStartPos { get; private set; }
    public Vector2 SwipeEndPos { get; private set; }

    /// <summary>The only direction in which swipes count, if a lesson asks for one.</summary>
    public SwipeClampType OnlyWay { get; set; }

    // ---------------------------------------------------------------- the finger

    /// <summary>Notes the situation in which the finger comes down. A press on a team-mate is for him, unless he has just won the ball.</summary>
    public void ComesDown()
    {
        (meansToWin, BeganAsShot) = (Situation.TheyHaveBall, IsMatchPlay && Ball is { HasOwner: false } && Promise.Strokes);
        TapsForBall = meansToWin || (Chase.IsStillMeant && (Pointing.PressedOn == null || Pointing.PressedOn == Ball!.Owner));
    }

    public void Begin(Vector2 at, bool byMouse, bool goesOn)
    {
        this.goesOn = goesOn;
        (TouchingScreen, IsSwiping, Held, SwipeTravelDist) = (true, false, 0, 0);
        (SwipeStartPos, SwipeEndPos, IsMouseTouch) = (at, at, byMouse);
        BeganWithBall = HasBall;
        beganInDuel = Chase.GoesOn;
        Switching.LeaveFallenPlayer();
        isForPass = OpenPlay && (HandingOver.IsForOurBall || LooseBall.IsPassedToHim);
        if (isForPass) Switching.FlashRing(); // however long the finger stays, it is for the next touch
        besideCarrier = Carrier is { } carrier && Pointing.IsAtBody(carrier, at) ? at - Pointing.PixelOf(carrier.SeenAt) : null;
        ComesDown();
    }

    public void GoOn(Vector2 at)
    {
        TouchHeld(at);
        Held += Time.UnscaledDeltaTime;
        if (IsSwiping && TapsInPlay.IsRebound) FocusingBall = false; // a slow swipe is still the shot
        if (FocusingBall || (!IsSwiping && Held > HoldToChase)) HoldToWin();
        else if (besideCarrier != null && !IsSwiping) Chase.RunAfterBall(); // whatever the gesture becomes, the carrier is meant
        UpdateTrail();
    }

    // Pixels from the opponent with the ball to the finger that came down on him. A finger that only follows him draws nothing.
    private Vector2? besideCarrier;
    /// <summary>The finger points at the opponent whom the player is to chase, as long as that one has the ball.</summary>
    public bool PointsAtCarrier => TouchingScreen && besideCarrier != null;
    private SoccerPlayer? Carrier => OpenPlay && Situation.TheyHaveBall ? Ball!.Owner as SoccerPlayer : null;

    /// <summary>Length of the swipe in pixels.</summary>
    private float Drawn
    {
        get
        {
            float drawn = Vector2.Distance(SwipeStartPos, SwipeEndPos);
            return besideCarrier is { } beside && Carrier is { } carrier
                ? MathF.Min(drawn, Vector2.Distance(Pointing.PixelOf(carrier.SeenAt) + beside, SwipeEndPos)) : drawn;
        }
    }

    /// <summary>The finger has moved here. By now this may be a swipe.</summary>
    private void TouchHeld(Vector2 at)
    {
        SwipeEndPos = at;
        if (Carrier == null) besideCarrier = null;
        float least = SwipeMinDistance;
        if (IsMouseTouch) least *= Input.ScreenSize.Y / ReferenceHeight; // a window may be much smaller than a screen
        if (IsMouseTouch && Pointing.PressedOn != null) least *= FactorOnMate;
        else if (Drawn < least && Drawn > least * FactorIntoGoal && IsMatchPlay && SwipeShots.EndsInGoal) least *= FactorIntoGoal;
        bool isSlow = meansToWin && !HasBall && Held > LongestSlide; // the user holds to win the ball, and steers meanwhile
        IsSwiping = !isSlow && (IsSwiping || Core.ScaleByDPI(Drawn * Drawn) > least * least);
        SwipeTravelDist = 3 * Vector2.Distance(SwipeStartPos, at) / (Situation.IsKickIn ? Input.ScreenSize.Y : Input.ScreenSize.X);
    }

    /// <summary>The gesture is over before the finger is lifted.</summary>
    public bool IsComplete => FocusingBall || (WaitsForChase && !isForPass) ? HasBall : WantsToRun || Held >= LongestSwipe || IsUrgentClick;

    /// <summary>
    /// A click on a team-mate while an opponent tackles. The pass is played at once, because the ball would be lost before the release.
    /// </summary>
    private bool IsUrgentClick
    {
        get
        {
            const float shortest = 0.03f; // seconds: a swipe would have moved on by then
            return BeganWithBall && HasBall && IsMatchPlay && Held > shortest && !IsSwiping && !goesOn && Pointing.PressedOn != null
                && Pointing.IsStill(SwipeEndPos, SwipeStartPos) && Situation.IsBeingTackled;
        }
    }

    public void End(Vector2 at)
    {
        TouchHeld(at); // a flick may be over within a single frame
        // A hold has already had its effect, even if the ball came by itself. Lifting the finger must not pass it.
        bool wasHold = HoldsToWin || WantsToRun || (goesOn && !IsSwiping);
        LetGo();
        if (!wasHold && !GoesTheWrongWay) Act();
    }

    /// <summary>A tap in the zone of the stick, where the finger could also have grabbed that.</summary>
    public void Tap(Vector2 at, bool byMouse, float held)
    {
        LetGo();
        (SwipeStartPos, SwipeEndPos, IsMouseTouch, Held) = (at, at, byMouse, held);
        (IsSwiping, SwipeTravelDist) = (false, 0);
        Act();
    }

    public void Drop()
    {
        LetGo();
        IsSwiping = false;
    }

    private void LetGo()
    {
        TouchingScreen = false;
        Hands.Trail.LetGo();
        FocusingBall = false;
    }

    private void HoldToWin()
    {
        if (!Situation.CanFocusBall || HasBall || (isForPass && !Situation.TheyHaveBall) || !Chase.RunAfterBall()) return;
        FocusingBall = true;
        Chase.Sprint();
    }

    /// <summary>The user holds to win the ball, even if there is nobody to chase yet.</summary>
    public bool HoldsToWin => FocusingBall || WaitsForChase;

    /// <summary>The player will chase as soon as there is somebody to chase.</summary>
    private bool WaitsForChase => !IsSwiping && !BeganWithBall && OpenPlay && Situation.CanFocusBall && Held > HoldToChase;

    /// <summary>A mouse button that is held with the ball leads the player to the pointer. From then on <see cref="MouseRun"/> steers.</summary>
    public bool WantsToRun => IsMouseTouch && BeganWithBall && !IsSwiping && HasBall && OpenPlay && SteersOutfield && Situation.MayPress(Can.Move)
        && Held > (Pointing.PressedOn != null ? HoldOnMateToRun : Pointing.IsStill(SwipeEndPos, SwipeStartPos) ? HoldToRun : MoveToRun);

    /// <summary>
    /// The arrow begins with the press, so that the user sees at once that it counts: until the finger draws a shot, it shows where a click plays the
    /// ball.
    /// </summary>
    private void UpdateTrail()
    {
        bool isClick = PlaysByClick;
        if (!IsSwiping && !isClick) Hands.Trail.LetGo(); // for example because the ball is lost
        if (!(IsSwiping || isClick) || FocusingBall || (State == GameState.Corner && !isClick)) return;
        if (IsLevelFreeKick && !SteersOutfield) return;
        if (OpenPlay && (Situation.TheyHaveBall || (IsSwiping && HasBall && TapsInPlay.DrawsToWin)))
        {
            Hands.Trail.LetGo(); // this swipe slides, or would have
            return;
        }
        bool mayShoot = HasBall
            || (SteersOutfield && OpenPlay && Ball is { HasOwner: false, IsMoving: true } && (!IsMatchPlay || TapsInPlay.IsStrokeAShot));
        if (!Hands.Trail.Following && (isClick || (!CanThrowIn && CanPressShootButton && mayShoot))) Hands.Trail.Begin();
        Vector3? clicked = isClick ? Pointing.PlaceUnder(SwipeEndPos) : null;
        if (Hands.Trail.Following && Ball != null) Hands.Trail.Follow(Ball.Position, clicked ?? SwipeShots.Aimed);
        if (IsSwiping) SwipeShots.ShowAim();
    }

    /// <summary>The finger rests. If it were lifted now, the ball would go to the place under it.</summary>
    private bool PlaysByClick => !IsSwiping && !goesOn && HasBall
        && (OpenPlay ? BeganWithBall && CanPressPassButton : Situation.Task is SetPieceTask.Throw or SetPieceTask.Corner or SetPieceTask.GoalKick);

    // ---------------------------------------------------------------- the meaning of a gesture

    /// <summary>A swipe against the only allowed direction. A tap has no direction, even if the finger trembles.</summary>
    private bool GoesTheWrongWay
    {
        get
        {
            Vector2 way = SwipeEndPos - SwipeStartPos;
            return IsSwiping && OnlyWay switch
            {
                SwipeClampType.RightLeft => way.X > 0,
                SwipeClampType.LeftRight => way.X < 0,
                SwipeClampType.UpDown => way.Y > 0,
                SwipeClampType.DownUp => way.Y < 0,
                _ => false,
            };
        }
    }

    private void Act()
    {
        SwipeShots.Point();
        if (IsPenaltyDefend) SetPieceTaps.DiveToTap();
        else if (CanThrowIn) SetPieceTaps.ThrowToTap();
        else if (Situation.IsCorner) SetPieceTaps.CornerToTap();
        else if (Situation.IsKickIn) SetPieceTaps.KickIn();
        else if (IsSwiping) TapsInPlay.Swipe();
        else TapsInPlay.Tap();
    }
}
