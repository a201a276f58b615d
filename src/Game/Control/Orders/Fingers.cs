using Corvane.Dravolin.Control.Devices;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Assigns the fingers on the pitch: one may hold the stick, and another one may draw.</summary>
internal sealed class Fingers(PlayerInputManager hands) : HandsPart(hands)
{
    // Seconds.
    private const float TapTimeout = 0.15f; // a shorter touch in the zone of the stick is a tap
    private const float TapOnMateTimeout = 0.5f; // on a team-mate it may be longer
    private const int None = -1, MouseFinger = 0;

    /// <summary>The finger that draws on the pitch, and the one that holds the stick.</summary>
    private int fingerId = None, joystickFingerId = None;

    // The finger that has won the ball by holding and is still down, and where it was then. If it is a mouse that moves on, it steers.
    private int winning = None;
    private Vector2 wonAt;
    /// <summary>The left mouse button is held only to lead the player, who has the ball, to the pointer.</summary>
    public bool LeadsHim { get; private set; }

    // A finger has come down in the zone of the stick, but may still be a tap. The stick doesn't follow it yet.
    private bool joystickRequested;
    private double joystickRequestTime;
    private Vector2 joystickRequestPosition;

    /// <summary>A finger that touched the stick before play began. If it is still down then, the player runs from the first moment.</summary>
    private (int Finger, Vector2 Point)? early;

    /// <summary>A finger that was drawing when a lesson laid down the next ball. The rest of the swipe is for that ball.</summary>
    private int interrupted = None;

    /// <summary>The touches that are down have just closed a window. They are no taps any more, but holding on runs or chases.</summary>
    private bool isUsedUp;
    private double usedUpAt = double.NegativeInfinity;
    /// <summary>A click that has just closed a window must not steer the player.</summary>
    public bool HasJustAnswered => Time.Now - usedUpAt < Gestures.HoldToChase;
    /// <summary>Place and time of that click, to ignore the second half of a double click.</summary>
    private (Vector2 Point, double Time)? answered;
    private const float DoubleClick = 0.4f; // seconds

    private JoystickEventHandler Stick => Hands.Joystick;

    public void UseUp()
    {
        (isUsedUp, usedUpAt) = (Input.Touches.Count > 0, Time.Now);
        answered = isUsedUp ? (Input.Touches[0].Position, Input.Now) : null;
    }

    /// <summary>Called every frame.</summary>
    public void TapInput()
    {
        Hands.Trail.TrailFade(Time.UnscaledDeltaTime, HasBall ? Ball?.Position : null);
        Pointing.FollowByEye();
        if (!InputEnabled || !GameIsPlaying || CurrentController == null || Ball == null || Game is { IsPaused: true } or { LockedByKickoff: true })
        {
            Drop();
            if (Stick.JoystickEvent) Stick.DoOnPointerUp(force: true);
            WatchEarlyStick();
            return;
        }
        if (Input.Touches.Count == 0) isUsedUp = false;
        foreach (Touch touch in Input.Touches)
        {
            if (touch.Finger == fingerId && Gestures.IsComplete) LiftDrawing(touch.Position);
            else if (touch.Phase == TouchPhase.Began) Began(touch);
            else if (touch.Phase == TouchPhase.Ended) Ended(touch);
            else if (touch.Phase == TouchPhase.Cancelled) Cancelled(touch);
            else Stays(touch);
        }
    }

    public void Drop()
    {
        if (joystickFingerId != None) early = (joystickFingerId, joystickRequestPosition); // the player runs on after the restart if the thumb stays
        if (fingerId != None) interrupted = fingerId;
        (fingerId, joystickFingerId, winning) = (None, None, None);
        joystickRequested = isUsedUp = LeadsHim = false;
        Gestures.Drop();
    }

    // ---------------------------------------------------------------- each touch

    private void Began(Touch touch)
    {
        if (touch.Finger == winning) winning = None;
        LeadsHim = false;
        (early, interrupted) = (null, None);
        if (isUsedUp || (touch.Phase == TouchPhase.Began && IsSecondClick(touch))) return;
        if (fingerId == None)
        {
            Pointing.PressOn(touch.Position);
            Gestures.ComesDown();
        }
        bool stickIsBusy = Stick.JoystickEvent && !Stick.DelayedPointerUp;
        if (!stickIsBusy && !World.Ui.Covers(touch.Position))
        {
            bool isOnAMan = IsOnAMate || IsOnTheirBall(touch.Position);
            if (Stick.IsInStickZone(touch.Position) && !isOnAMan)
            {
                Steer(touch, touch.Position, Time.Now);
                return;
            }
            if (Stick.IsInTouchZone(touch.Position) && Situation.Task == SetPieceTask.None) // a set piece waits for a tap, however slow
            {
                (joystickFingerId, joystickRequested, joystickRequestTime, joystickRequestPosition) = (touch.Finger, true, Time.Now, touch.Position);
                return;
            }
        }
        bool isTaken = joystickRequested || fingerId != None || (stickIsBusy && touch.Finger == joystickFingerId);
        if (!isTaken && (Stick.IsInTouchZone(touch.Position) || !World.Ui.Covers(touch.Position))) Draw(touch);
    }

    private bool IsSecondClick(Touch touch)
    {
        if (answered is not { } first || Input.Now - first.Time > DoubleClick || !Pointing.IsStill(touch.Position, first.Point)) return false;
        (isUsedUp, usedUpAt, answered) = (true, Time.Now, null);
        return true;
    }

    private void Stays(Touch touch)
    {
        if (early?.Finger == touch.Finger) TakeEarlyStick(touch);
        if (isUsedUp) GoesOnHolding(touch);
        else if (joystickRequested && touch.Finger == joystickFingerId) WaitsForStick(touch);
        else if (touch.Finger == fingerId) Gestures.GoOn(touch.Position);
        else if (touch.Finger == joystickFingerId) Stick.DoOnDrag(touch.Position);
        else if (touch.Finger == winning && HasBall)
        {
            LeadsHim |= IsMouse(touch) && !Pointing.IsStill(touch.Position, wonAt); // a button that only rests must not play the match
            Chase.HoldWonBall(); // even while the pointer still rests on the player
        }
        else if (touch.Finger == interrupted && Game is { IsMatch: false } && Situation.IsSetKick)
        {
            interrupted = None;
            Draw(touch);
        }
        // The finger has been down since before the restart, or since a ball that was won and lost. The user still wants to win the ball.
        else if (fingerId == None && OpenPlay && Situation.CanFocusBall && !HasBall && !World.Ui.Covers(touch.Position)) Draw(touch, goesOn: true);
    }

    private void Ended(Touch touch)
    {
        isUsedUp = false;
        if (touch.Finger == fingerId) LiftDrawing(touch.Position);
        else if (touch.Finger == joystickFingerId)
        {
            joystickFingerId = None;
            bool taps = joystickRequested;
            joystickRequested = false;
            if (!taps) Stick.DoOnPointerUp(force: false);
            if (!taps || Game is { WaitForTap: true }) return;
            fingerId = None;
            Gestures.Tap(touch.Position, IsMouse(touch), (float)(Time.Now - joystickRequestTime));
        }
    }

    private void Cancelled(Touch touch)
    {
        if (touch.Finger == fingerId)
        {
            fingerId = None;
            Gestures.Drop();
        }
        if (touch.Finger != joystickFingerId) return;
        (joystickFingerId, joystickRequested) = (None, false);
        Stick.DoOnPointerUp(force: true);
    }

    private bool IsMouse(Touch touch) => touch.Finger == MouseFinger && Input.LastSource == InputSource.Mouse;

    // ---------------------------------------------------------------- the finger that draws

    /// <param name="goesOn">The finger was already down for something else.</param>
    private void Draw(Touch touch, bool goesOn = false)
    {
        // With the whole pitch for the stick, a mouse only steers.
        if (Game is { WaitForTap: true } || (IsMouse(touch) && Stick.HasWholePitch)) return;
        (fingerId, LeadsHim) = (touch.Finger, false);
        Gestures.Begin(touch.Position, IsMouse(touch), goesOn);
    }

    private void LiftDrawing(Vector2 at)
    {
        (winning, wonAt) = (Gestures.HoldsToWin && HasBall ? fingerId : None, at);
        LeadsHim = Gestures.WantsToRun;
        fingerId = None;
        Gestures.End(at);
    }

    // ---------------------------------------------------------------- the finger on the stick

    private void Steer(Touch touch, Vector2 from, double since)
    {
        (joystickFingerId, joystickRequestTime, joystickRequestPosition) = (touch.Finger, since, from);
        Stick.DoOnPointerDown(from);
    }

    /// <summary>Decides between stick and tap: a finger that moves steers at once, one that rests on a player means him.</summary>
    private void WaitsForStick(Touch touch)
    {
        bool rests = Pointing.IsStill(touch.Position, joystickRequestPosition);
        if (rests && Time.Now - joystickRequestTime < (IsOnAMate ? TapOnMateTimeout : TapTimeout)) return;
        joystickRequested = false;
        if (rests && (IsOnTheirBall(joystickRequestPosition) || IsOnTheirBall(touch.Position)))
        {
            joystickFingerId = None;
            Draw(touch);
            return;
        }
        Stick.DoOnPointerDown(joystickRequestPosition);
        Stick.DoOnDrag(touch.Position);
    }

    private void WatchEarlyStick()
    {
        if (!InputEnabled || Game is { IsPaused: true }) early = null;
        else
            foreach (Touch touch in Input.Touches)
            {
                if (touch.Phase != TouchPhase.Began) continue;
                if (Stick.IsInTouchZone(touch.Position)) early = (touch.Finger, touch.Position);
                else if (touch.Finger == early?.Finger) early = null; // a new touch by the same finger
            }
    }

    private void TakeEarlyStick(Touch touch)
    {
        Vector2 from = early!.Value.Point;
        early = null;
        if (joystickFingerId == None && fingerId == None && !isUsedUp) Steer(touch, from, double.NegativeInfinity);
    }

    /// <summary>A touch that has closed a window is still held: the user wants to run or chase, or already draws the next kick of a lesson.</summary>
    private void GoesOnHolding(Touch touch)
    {
        bool chases = OpenPlay && Situation.CanFocusBall && !HasBall;
        bool steers = Stick.IsInTouchZone(touch.Position);
        bool aims = Game is { IsMatch: false } && Situation.IsSetKick && answered is { } first && !Pointing.IsStill(touch.Position, first.Point);
        if (aims)
        {
            isUsedUp = false;
            Draw(touch, goesOn: true);
            return;
        }
        if (HasJustAnswered || World.Ui.Covers(touch.Position) || !(steers || chases)) return;
        isUsedUp = false;
        if (!steers) Began(touch);
        else
        {
            joystickFingerId = touch.Finger;
            Stick.DoOnPointerDown(touch.Position);
        }
    }

    /// <summary>
    /// The finger is on a team-mate who could get a pass. The stick's zone covers the pitch there, so this decides that he is meant.
    /// </summary>
    private bool IsOnAMate => Pointing.PressedOn != null && OpenPlay && (HasBall || LooseBall.Arrives);

    /// <summary>The finger is on the opponent with the ball, so he is meant. On the stick itself the finger has to hit him exactly.</summary>
    private bool IsOnTheirBall(Vector2 at) =>
        OpenPlay && Situation.CanFocusBall && Ball!.Owner is SoccerPlayer carrier && carrier.ParentTeam != Player!.ParentTeam
        && (Stick.IsInStickZone(at) ? Pointing.IsAtBody(carrier, at) : Pointing.IsAtBall(at));
}
