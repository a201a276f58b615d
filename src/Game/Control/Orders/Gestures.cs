using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Control.Orders;

public enum SwipeClampType { None = 0, RightLeft = 1, LeftRight = 2, UpDown = 3, DownUp = 4 }

/// <summary>
/// Taps and swipes on the pitch. One finger may hold the stick, one more may draw; what the drawn line means follows from
/// the situation when the finger is lifted.
/// </summary>
internal sealed class Gestures(PlayerInputManager hands) : HandsPart(hands)
{
    private const float TapTimeout = 0.15f, LongestSwipe = 1, HoldToChase = 0.2f;
    private const float SwipeMinDistance = 100; // pixels of the reference screen
    /// <summary>So far from the ball a held finger makes him sprint after it.</summary>
    private const float ChaseSprintsFrom = 9;
    /// <summary>So near a tap means the man: a team-mate, or the one who runs to the ball already.</summary>
    public const float TapReach = 5, ReceiverReach = 8;

    private const int MouseFinger = 0;
    /// <summary>Of the screen's height: a finger that rests trembles no more than this.</summary>
    public const float StillPart = 0.02f;

    private enum TouchState { Unknown, Begin, End, Drag }

    private SwipeClampType swipeClampType;
    private int gestureFinger = -1, stickFinger = -1;
    /// <summary>It chased the ball, has won it, and is still down.</summary>
    private int winningFinger = -1;
    public bool Tracking { get; private set; }
    public bool IsSwiping { get; private set; }
    public bool FocusingBall { get; private set; }
    public bool ByMouse { get; private set; }
    private bool beganWithBall, beganAtBall;
    /// <summary>What is left of the second that a swipe may take.</summary>
    public float TimeHeld { get; private set; }
    public float SwipeTravel { get; private set; }
    public Vector2 SwipeStart { get; private set; }
    public Vector2 SwipeEnd { get; private set; }
    private Vector2 lastPoint;

    // A touch near the stick: lifted soon it was a tap, else it takes the stick.
    private bool stickRequested;
    private double stickRequestTime;
    private Vector2 stickRequestPoint;

    /// <summary>What is down now has answered a window: as a tap it does no more, but who goes on holding wants to run or to chase.</summary>
    private bool BlockInput
    {
        get;
        set
        {
            field = value;
            blockedSince = Time.Now;
        }
    }

    private double blockedSince;

    /// <summary>A finger, key or button that has answered a window neither passes nor shoots until it is pressed anew.</summary>
    public void UseUpPress()
    {
        BlockInput = Input.Touches.Count > 0;
        Keys.UseUp();
    }

    /// <summary>The only direction in which swipes count.</summary>
    public void SetSwipeClampType(SwipeClampType t) => swipeClampType = t;
    public void ResetSwipeClampType() => swipeClampType = SwipeClampType.None;

    private bool IsInTouchZone(Vector2 position) => Hands.Joystick.IsInTouchZone(position);
    private bool CanTapHere(Vector2 position) => IsInTouchZone(position) || !World.Ui.Covers(position);

    public void Read()
    {
        Hands.Trail.Fade(Time.UnscaledDeltaTime);
        Pointing.FollowByEye();
        if (!InputEnabled || !GameIsPlaying || CurrentController == null || Ball == null || Game is { IsPaused: true } or { LockedByKickoff: true })
        {
            Drop();
            if (Hands.Joystick.JoystickEvent) Hands.Joystick.DoOnPointerUp(force: true);
            WatchEarlyStick();
            return;
        }
        switch (SortTouches())
        {
            case TouchState.Begin: BeginGesture(); break;
            case TouchState.Drag: DragGesture(); break;
            case TouchState.End: EndGesture(); break;
        }
    }

    public void Drop()
    {
        if (stickFinger >= 0) earlyStick = (stickFinger, stickRequestPoint); // a thumb that stays where it is runs on after the restart
        gestureFinger = stickFinger = winningFinger = -1;
        Tracking = IsSwiping = stickRequested = BlockInput = false;
        StopChase();
        Hands.Trail.LetGo();
    }

    // ---------------------------------------------------------------- the finger that draws

    private void BeginGesture()
    {
        if (Game is { WaitForTap: true })
        {
            gestureFinger = -1;
            return;
        }
        (Tracking, IsSwiping, TimeHeld, SwipeTravel, lastPoint) = (true, false, LongestSwipe, 0, SwipeStart);
        (beganWithBall, beganAtBall) = (HasBall, IsAtBall(SwipeStart));
    }

    private void TouchHeld(bool moved, Vector2 position)
    {
        lastPoint = position;
        if (!moved) return;
        IsSwiping |= Core.ScaleByDPI(Vector2.DistanceSquared(SwipeStart, position)) > SwipeMinDistance * SwipeMinDistance;
        float screen = Situation.IsKickIn ? Input.ScreenSize.Y : Input.ScreenSize.X;
        SwipeTravel = 3 * Vector2.Distance(SwipeStart, position) / screen;
    }

    private void DragGesture()
    {
        TimeHeld -= Time.UnscaledDeltaTime;
        bool chases = FocusingBall || (!IsSwiping && TimeHeld < LongestSwipe - HoldToChase);
        if (chases && Situation.MayChase && !HasBall && Chase.RunAfterBall())
        {
            FocusingBall = true;
            // A finger has no second key for it: he sprints as long as the way is worth it.
            if (!Special.IsHeld && Special.MaySprint) CurrentController!.UpdateSprint(Vector3.Distance(Player!.Position,
                Ball!.Position) > ChaseSprintsFrom);
        }
        UpdateTrail();
    }

    /// <summary>However the hold ends, the sprint that it brought ends with it.</summary>
    private void StopChase()
    {
        if (FocusingBall && !Special.IsHeld) CurrentController?.UpdateSprint(false);
        FocusingBall = false;
    }

    private void UpdateTrail()
    {
        if (!IsSwiping || FocusingBall || State == GameState.Corner) return;
        if (IsLevelFreeKick && !SteersOutfield) return;
        bool mayShoot = HasBall || (SteersOutfield && OpenPlay && Ball is { HasOwner: false, IsMoving: true });
        if (!Hands.Trail.Following && !CanThrowIn && CanPressShootButton && mayShoot) Hands.Trail.Begin(lastPoint);
        Hands.Trail.Follow(lastPoint);
    }

    /// <summary>He holds to win the ball, and goes after it as soon as there is somebody to chase.</summary>
    private bool WaitsForChase => !IsSwiping && !beganWithBall && OpenPlay && Situation.MayChase && TimeHeld < LongestSwipe - HoldToChase;

    private void EndGesture()
    {
        winningFinger = FocusingBall && HasBall ? gestureFinger : -1;
        gestureFinger = -1;
        Tracking = stickRequested = false;
        Hands.Trail.LetGo();
        // The hold has done its work. Also one that was meant to win a ball which came by itself: no pass must come of it.
        bool wasHold = FocusingBall || WaitsForChase;
        StopChase();
        if (wasHold) return;
        Vector2 way = SwipeEnd - SwipeStart;
        bool against = swipeClampType switch
        {
            SwipeClampType.RightLeft => way.X > 0,
            SwipeClampType.LeftRight => way.X < 0,
            SwipeClampType.UpDown => way.Y > 0,
            SwipeClampType.DownUp => way.Y < 0,
            _ => false,
        };
        if (!against || !IsSwiping) Act(); // a tap has no direction, though fingers tremble
    }

    // ---------------------------------------------------------------- what it meant

    private void Act()
    {
        if (IsPenaltyDefend) SetPieceTaps.DiveToTap();
        else if (CanThrowIn) SetPieceTaps.ThrowToTap();
        else if (Situation.IsCorner) SetPieceTaps.CornerToTap();
        else if (Situation.IsKickIn) SetPieceTaps.KickIn();
        else if (IsSwiping) SwipeInPlay();
        else TapInPlay();
    }

    private void SwipeInPlay()
    {
        if (HasBall)
        {
            CurrentController!.BreakOffTrick();
            if (CanPressShootButton) SwipeShots.Shoot();
            return;
        }
        bool mineArrives = LooseBall.Arrives
            || (Ball is { HasOwner: false, IsMoving: true } && Ball.PreviousOwner is { } passer && passer.ParentTeam == Player!.ParentTeam);
        if (mineArrives && SteersOutfield && OpenPlay && CanPressShootButton) Kicks.ShootFirstTime(isSwipe: true);
        else if (Situation.MaySwipeSlide && SteersOutfield && CurrentController!.CanTackle && !CurrentController.IsSlideFull())
        {
            CurrentController.UpdateSprint(false);
            Vector2 way = SwipeEnd - SwipeStart;
            Special.SlideTackle(way != Vector2.Zero ? StickView.OnPitch(World, new Vector3(way, 0)) : CurrentController.LookDirection);
        }
    }

    private void TapInPlay()
    {
        if (Pointing.PlaceUnder(SwipeEnd) is not { } hit) return;
        if (Ball!.HasOwner && HasBall)
        {
            if (!Pointing.IsOnPitch(hit) || !CanPressPassButton) return;
            Pass pass = new Pass(hit, Game?.TapPassPower ?? 1);
            CurrentController!.BreakOffTrick();
            if (CurrentController.CanPass) Kicks.Play(pass);
            else Kicks.PassWhenReady(pass);
        }
        else if (LooseBall.Arrives)
        {
            // Who taps the running man once more means him, not a pass to where he is.
            if (!Kicks.PassesFirstTime && Vector3.Distance(hit, Player!.Position) > ReceiverReach)
                Kicks.PassFirstTime(new Pass(hit, MathF.Min(Vector3.Distance(hit, Ball.Position) / 70, 0.8f)));
        }
        else if (Player!.ParentTeam?.GetClosestPlayer(hit, null, false) is { } mate && Vector3.Distance(mate.Position, hit) < TapReach)
            Switching.SwitchTo(mate);
        else Switching.ChangePlayer();
    }

    // ---------------------------------------------------------------- which finger does what

    /// <summary>Gives every finger its work; says what has become of the one that draws.</summary>
    private TouchState SortTouches()
    {
        if (Input.Touches.Count == 0) BlockInput = false;
        bool autoEnd = FocusingBall || WaitsForChase ? HasBall : TimeHeld <= 0;
        TouchState state = TouchState.Unknown;
        for (int i = 0; i < Input.Touches.Count; i++)
        {
            Touch touch = Input.Touches[i];
            TouchState now = Tracking && touch.Finger == gestureFinger && autoEnd ? End(touch.Position) : touch.Phase switch
            {
                TouchPhase.Began => TouchBegan(touch),
                TouchPhase.Ended => TouchEnded(touch),
                TouchPhase.Cancelled => TouchCancelled(touch),
                _ => TouchStays(touch),
            };
            if (now != TouchState.Unknown) state = now;
        }
        return state;
    }

    /// <summary>Pressed before play began: who still holds the stick then runs from the first moment.</summary>
    private (int Finger, Vector2 Point)? earlyStick;

    private void WatchEarlyStick()
    {
        if (!InputEnabled || Game is { IsPaused: true }) earlyStick = null;
        else
            foreach (Touch touch in Input.Touches)
            {
                if (touch.Phase != TouchPhase.Began) continue;
                if (IsInTouchZone(touch.Position)) earlyStick = (touch.Finger, touch.Position);
                else if (touch.Finger == earlyStick?.Finger) earlyStick = null; // it has left the stick and means something else
            }
    }

    private void TakeEarlyStick(Touch touch)
    {
        if (earlyStick is not { } early || early.Finger != touch.Finger) return;
        earlyStick = null;
        if (stickFinger >= 0 || Tracking || BlockInput) return;
        (stickFinger, stickRequestTime, stickRequestPoint) = (touch.Finger, double.NegativeInfinity, early.Point);
        Hands.Joystick.DoOnPointerDown(early.Point);
    }

    private TouchState End(Vector2 at)
    {
        SwipeEnd = at;
        return TouchState.End;
    }

    private TouchState TouchBegan(Touch touch)
    {
        if (touch.Finger == winningFinger) winningFinger = -1;
        earlyStick = null;
        if (BlockInput) return TouchState.Unknown;
        if (!Tracking) Pointing.PressedOn = Pointing.MateUnder(touch.Position);
        bool stickBusy = Hands.Joystick.JoystickEvent && !Hands.Joystick.DelayedPointerUp;
        if (!stickBusy && !World.Ui.Covers(touch.Position))
        {
            if (Hands.Joystick.IsInStickZone(touch.Position) || (HasLeftKeys(touch) && Hands.Joystick.ComeUpFor(touch.Position)))
            {
                (stickFinger, stickRequestTime, stickRequestPoint) = (touch.Finger, Time.Now, touch.Position);
                Hands.Joystick.DoOnPointerDown(touch.Position);
                return TouchState.Unknown;
            }
            if (Hands.Joystick.IsInTouchZone(touch.Position))
            {
                (stickFinger, stickRequested, stickRequestTime, stickRequestPoint) = (touch.Finger, true, Time.Now, touch.Position);
                return TouchState.Unknown;
            }
        }
        if (stickRequested || Tracking || (stickBusy && touch.Finger == stickFinger) || !CanTapHere(touch.Position)) return TouchState.Unknown;
        (gestureFinger, SwipeStart, ByMouse) = (touch.Finger, touch.Position, touch.Finger == MouseFinger);
        return TouchState.Begin;
    }

    /// <summary>
    /// Who lets go of the keys and takes the mouse looks for the stick where he knows it, though it is not drawn yet; but not where his own
    /// man has the ball: from there he draws a kick.
    /// </summary>
    private bool HasLeftKeys(Touch touch) => touch.Finger == MouseFinger && Keys.Axes == default && !Buttons.AnyKeyIsDown
        && !HoldsBall && !(HasBall && IsAtBall(touch.Position));

    /// <summary>In his hands: the next drag gets rid of it, wherever it begins.</summary>
    private bool HoldsBall => Player is { Type: FieldObjectType.Goalkeeper, BallInHands: true };

    private TouchState TouchEnded(Touch touch)
    {
        BlockInput = false;
        if (stickRequested && touch.Finger == stickFinger)
        {
            stickRequested = false;
            stickFinger = -1;
            return Game is { WaitForTap: true } ? TouchState.Unknown : Tapped(touch);
        }
        if (Tracking && touch.Finger == gestureFinger) return End(touch.Position);
        if (touch.Finger == stickFinger)
        {
            stickFinger = -1;
            bool clicks = ClicksOnAMate(touch);
            Hands.Joystick.DoOnPointerUp(force: clicks);
            if (clicks) return Tapped(touch);
        }
        return TouchState.Unknown;
    }

    private TouchState Tapped(Touch touch)
    {
        (gestureFinger, ByMouse) = (touch.Finger, touch.Finger == MouseFinger);
        (Tracking, IsSwiping, SwipeTravel, TimeHeld) = (true, false, 0, LongestSwipe - (float)(Time.Now - stickRequestTime));
        SwipeStart = lastPoint = touch.Position;
        return End(touch.Position);
    }

    /// <summary>The stick is drawn over the pitch: a drag takes it, a short click means the man who stands under it.</summary>
    private bool ClicksOnAMate(Touch touch) =>
        touch.Finger == MouseFinger && (HasBall || LooseBall.Arrives) && OpenPlay && Time.Now - stickRequestTime < HoldToChase
        && Vector2.Distance(touch.Position, stickRequestPoint) < StillPart * Input.ScreenSize.Y
        && Pointing.PressedOn != null;

    private TouchState TouchCancelled(Touch touch)
    {
        if (touch.Finger == gestureFinger)
        {
            (gestureFinger, Tracking) = (-1, false);
            StopChase();
        }
        if (touch.Finger != stickFinger) return TouchState.Unknown;
        (stickFinger, stickRequested) = (-1, false);
        Hands.Joystick.DoOnPointerUp(force: true);
        return TouchState.Unknown;
    }

    /// <summary>Whoever holds his finger still on an opponent with the ball means him, also where the stick would come up.</summary>
    private bool PointsAtTheirBall(Touch touch) =>
        Situation.MayChase && !HasBall && Ball is { HasOwner: true } && !Hands.Joystick.IsInStickZone(touch.Position)
        && IsStill(touch, stickRequestPoint) && IsAtBall(touch.Position);

    private bool IsStill(Touch touch, Vector2 since) => Vector2.Distance(touch.Position, since) < StillPart * Input.ScreenSize.Y;

    private bool IsAtBall(Vector2 finger) =>
        (Ball!.Owner is SoccerPlayer carrier && Pointing.IsAtBody(carrier, finger))
        || (Pointing.PitchUnder(finger) is { } point && Vector3.Distance(point, Ball.Position) < ReceiverReach);

    /// <summary>
    /// A mouse may do everything on the stick's side, too: click, flick, hold to chase. Whoever drags it there without
    /// haste, and not from the ball, wants to run.
    /// </summary>
    private bool PullsTheStick(Touch touch) =>
        touch.Finger == MouseFinger && !beganAtBall && !HoldsBall && TimeHeld < LongestSwipe - TapTimeout && !IsStill(touch, SwipeStart)
        && Hands.Joystick.ComesTo(SwipeStart);

    private void TakeStick(Touch touch)
    {
        StopChase();
        Hands.Trail.LetGo();
        (gestureFinger, Tracking, IsSwiping) = (-1, false, false);
        (stickFinger, stickRequestTime, stickRequestPoint) = (touch.Finger, double.NegativeInfinity, SwipeStart);
        Hands.Joystick.DoOnPointerDown(SwipeStart);
        Hands.Joystick.DoOnDrag(touch.Position);
    }

    /// <summary>He holds on what he has pressed to begin.</summary>
    private TouchState GoesOnHolding(Touch touch)
    {
        bool chases = OpenPlay && Situation.MayChase && !HasBall;
        bool steers = IsInTouchZone(touch.Position) || (!chases && Hands.Joystick.ComesTo(touch.Position));
        if (Time.Now - blockedSince < HoldToChase || World.Ui.Covers(touch.Position) || !(steers || chases)) return TouchState.Unknown;
        BlockInput = false;
        if (!steers) return TouchBegan(touch);
        stickFinger = touch.Finger;
        Hands.Joystick.DoOnPointerDown(touch.Position);
        return TouchState.Unknown;
    }

    /// <summary>Held since before the restart, or since a ball that was won and lost: he still wants to win it.</summary>
    private TouchState ChaseOn(Touch touch)
    {
        (gestureFinger, SwipeStart, ByMouse) = (touch.Finger, touch.Position, touch.Finger == MouseFinger);
        return TouchState.Begin;
    }

    private TouchState TouchStays(Touch touch)
    {
        TakeEarlyStick(touch);
        if (BlockInput) return GoesOnHolding(touch);
        if (stickRequested && touch.Finger == stickFinger)
        {
            if (Time.Now - stickRequestTime < TapTimeout) return TouchState.Unknown;
            stickRequested = false;
            if (PointsAtTheirBall(touch))
            {
                (gestureFinger, stickFinger, SwipeStart, ByMouse) = (touch.Finger, -1, touch.Position, touch.Finger == MouseFinger);
                return TouchState.Begin;
            }
            Hands.Joystick.DoOnPointerDown(stickRequestPoint);
            Hands.Joystick.DoOnDrag(touch.Position);
        }
        else if (Tracking && touch.Finger == gestureFinger)
        {
            if (PullsTheStick(touch))
            {
                TakeStick(touch);
                return TouchState.Unknown;
            }
            TouchHeld(touch.Phase == TouchPhase.Moved, touch.Position);
            return TouchState.Drag;
        }
        else if (touch.Finger == stickFinger) Hands.Joystick.DoOnDrag(touch.Position);
        else if (touch.Finger == winningFinger && HasBall) Chase.CarryOn();
        else if (!Tracking && OpenPlay && Situation.MayChase && !HasBall && !World.Ui.Covers(touch.Position)) return ChaseOn(touch);
        return TouchState.Unknown;
    }
}
