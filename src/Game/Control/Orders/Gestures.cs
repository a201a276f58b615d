using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

public enum SwipeClampType { None = 0, RightLeft = 1, LeftRight = 2, UpDown = 3, DownUp = 4 }

/// <summary>
/// What one finger does on the pitch: a tap, a swipe, or a hold that wins the ball. What the drawn line means follows from the situation
/// when the finger is lifted.
/// </summary>
internal sealed class Gestures(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Seconds: no swipe takes longer, and who holds on so long without the ball chases it.</summary>
    private const float LongestSwipe = 1;
    /// <summary>The same without the ball, where it slides: later the man has gone.</summary>
    private const float LongestSlide = 0.5f;
    public const float HoldToChase = 0.2f;
    /// <summary>A mouse that rests so long while he has the ball is no click, on a team-mate only much later: it shows where he shall run.</summary>
    private const float HoldToRun = 0.3f, HoldOnMate = 0.95f;
    private const float SwipeMinDistance = 100, ReferenceHeight = 1080; // pixels
    /// <summary>A mouse still moves, or moves on already, when it clicks a running man.</summary>
    private const float HastyClick = 1.6f;

    /// <summary>Right before the goal the way into it is short: such a part of the usual one is enough.</summary>
    private const float IntoTheGoal = 0.35f;

    /// <summary>A finger draws.</summary>
    public bool TouchingScreen { get; private set; }
    public bool IsSwiping { get; private set; }
    public bool FocusingBall { get; private set; }
    public bool IsMouseTouch { get; private set; }
    /// <summary>They had the ball when the finger came down: whoever has it by the end has not asked for a kick.</summary>
    private bool meansToWin;
    /// <summary>Or a moment before: a tap is still for the ball. Who draws a stroke has seen that it is his.</summary>
    public bool TapsForBall { get; private set; }
    /// <summary>It was to be a kick: if the ball is lost meanwhile it is nothing else.</summary>
    public bool BeganWithBall { get; private set; }
    /// <summary>Nobody had it yet, and it was to be his.</summary>
    public bool BeganAsShot { get; private set; }
    /// <summary>A stroke that was begun to slide, and is one whatever becomes of the ball meanwhile.</summary>
    public bool DrawsToWin => !BeganWithBall && TapsForBall;
    /// <summary>It is still down from before, and lifting it, however soon, is no tap.</summary>
    private bool goesOn;
    /// <summary>A mate's ball was on its way to his man: there is nothing to win, and however slowly it draws, it draws the next kick.</summary>
    private bool isForPass;
    /// <summary>Seconds since it came down.</summary>
    public float Held { get; private set; }
    public float SwipeTravelDist { get; private set; }
    public Vector2 SwipeStartPos { get; private set; }
    public Vector2 SwipeEndPos { get; private set; }

    /// <summary>The only direction in which swipes count.</summary>
    public SwipeClampType OnlyWay { get; set; }

    // ---------------------------------------------------------------- the finger

    /// <summary>Whatever it will do. On a team-mate it means him, unless he is the one who has just won the ball.</summary>
    public void ComesDown()
    {
        meansToWin = Situation.TheyHaveBall;
        TapsForBall = meansToWin || (Chase.IsStillMeant && (Pointing.PressedOn == null || Pointing.PressedOn == Ball!.Owner));
    }

    public void Begin(Vector2 at, bool byMouse, bool goesOn)
    {
        this.goesOn = goesOn;
        (TouchingScreen, IsSwiping, Held, SwipeTravelDist) = (true, false, 0, 0);
        (SwipeStartPos, SwipeEndPos, IsMouseTouch) = (at, at, byMouse);
        (BeganWithBall, BeganAsShot) = (HasBall, IsMatchPlay && TapsInPlay.IsStrokeAShot);
        Switching.LeaveWhoLies();
        isForPass = OpenPlay && (HandingOver.To != null || LooseBall.IsPassedToHim);
        besideCarrier = Carrier is { } carrier && Pointing.IsAtBody(carrier, at) ? at - Pointing.PixelOf(carrier.Position) : null;
        ComesDown();
    }

    public void GoOn(Vector2 at)
    {
        TouchHeld(at);
        Held += Time.UnscaledDeltaTime;
        if (IsSwiping && TapsInPlay.IsRebound) FocusingBall = false; // however slowly it draws, it draws the shot
        if (FocusingBall || (!IsSwiping && Held > HoldToChase)) HoldToWin();
        else if (besideCarrier != null && !IsSwiping) Chase.RunAfterBall(); // whatever more will come of it, he is meant
        UpdateTrail();
    }

    /// <summary>It came down on their man with the ball, so far beside him: a finger that only goes with him draws nothing.</summary>
    private Vector2? besideCarrier;
    /// <summary>It has shown his man whom to go for, until that one has parted with the ball.</summary>
    public bool PointsAtCarrier => TouchingScreen && besideCarrier != null;
    private SoccerPlayer? Carrier => OpenPlay && Situation.TheyHaveBall ? Ball!.Owner as SoccerPlayer : null;

    /// <summary>Pixels.</summary>
    private float Drawn
    {
        get
        {
            float drawn = Vector2.Distance(SwipeStartPos, SwipeEndPos);
            return besideCarrier is { } beside && Carrier is { } carrier
                ? MathF.Min(drawn, Vector2.Distance(Pointing.PixelOf(carrier.Position) + beside, SwipeEndPos)) : drawn;
        }
    }

    /// <summary>It has come to here: by now it may be a stroke.</summary>
    private void TouchHeld(Vector2 at)
    {
        SwipeEndPos = at;
        if (Carrier == null) besideCarrier = null;
        float least = SwipeMinDistance;
        if (IsMouseTouch) least *= Input.ScreenSize.Y / ReferenceHeight; // a small window is no small glass
        if (IsMouseTouch && Pointing.PressedOn != null) least *= HastyClick;
        else if (Drawn < least && Drawn > least * IntoTheGoal && IsMatchPlay && SwipeShots.EndsInGoal) least *= IntoTheGoal;
        bool isSlow = meansToWin && !HasBall && Held > LongestSlide; // he holds on, and leads his man meanwhile
        IsSwiping = !isSlow && (IsSwiping || Core.ScaleByDPI(Drawn * Drawn) > least * least);
        SwipeTravelDist = 3 * Vector2.Distance(SwipeStartPos, at) / (Situation.IsKickIn ? Input.ScreenSize.Y : Input.ScreenSize.X);
    }

    /// <summary>It has done what it could, and need not be lifted for it.</summary>
    public bool IsComplete => FocusingBall || (WaitsForChase && !isForPass) ? HasBall : WantsToRun || Held >= LongestSwipe || IsClickInNeed;

    /// <summary>It rests on a team-mate while somebody tackles: until it is lifted the ball would be gone.</summary>
    private bool IsClickInNeed
    {
        get
        {
            const float rests = 0.03f; // seconds: a stroke has left him by then
            return BeganWithBall && HasBall && IsMatchPlay && Held > rests && !IsSwiping && !goesOn && Pointing.PressedOn != null
                && Pointing.IsStill(SwipeEndPos, SwipeStartPos) && Situation.IsBeingTackled;
        }
    }

    public void End(Vector2 at)
    {
        TouchHeld(at); // a flick may be over within a frame
        // The hold has done its work. Also one that was meant to win a ball which came by itself: no pass must come of it.
        bool wasHold = HoldsToWin || WantsToRun || (goesOn && !IsSwiping);
        LetGo();
        if (!wasHold && !GoesTheWrongWay) Act();
    }

    /// <summary>Down and up again where another finger might have taken the stick.</summary>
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

    /// <summary>He holds to win the ball, whether there is somebody to chase yet or not.</summary>
    public bool HoldsToWin => FocusingBall || WaitsForChase;

    /// <summary>He goes after it as soon as there is somebody to chase.</summary>
    private bool WaitsForChase => !IsSwiping && !BeganWithBall && OpenPlay && Situation.CanFocusBall && Held > HoldToChase;

    /// <summary>Held with the ball, a mouse leads his man to the pointer: from then on <see cref="MouseRun"/> follows it.</summary>
    public bool WantsToRun => IsMouseTouch && BeganWithBall && !IsSwiping && HasBall && OpenPlay && SteersOutfield && Situation.MayPress(Can.Move)
        && Held > (!Pointing.IsStill(SwipeEndPos, SwipeStartPos) ? LongestSwipe : Pointing.PressedOn != null ? HoldOnMate : HoldToRun);

    private void UpdateTrail()
    {
        if (!IsSwiping || FocusingBall || State == GameState.Corner) return;
        if (IsLevelFreeKick && !SteersOutfield) return;
        bool mayShoot = HasBall || (SteersOutfield && OpenPlay && Ball is { HasOwner: false, IsMoving: true });
        if (!Hands.Trail.Following && !CanThrowIn && CanPressShootButton && mayShoot) Hands.Trail.Begin();
        if (Hands.Trail.Following && Ball != null) Hands.Trail.Follow(Ball.Position, SwipeShots.Aimed);
        SwipeShots.ShowAim();
    }

    // ---------------------------------------------------------------- what it meant

    /// <summary>A tap has no direction, though fingers tremble.</summary>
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
