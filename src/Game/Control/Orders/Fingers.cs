using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Gives every finger on the pitch its work: one may hold the stick, one more may draw.</summary>
internal sealed class Fingers(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>
    /// Seconds: lifted so soon where the stick may come up, it was a tap; on a man a slow click is one, too.
    /// </summary>
    private const float TapTimeout = 0.15f, SlowClick = 0.5f;
    private const int None = -1, MouseFinger = 0;

    /// <summary>The one that draws on the pitch, and the one that steers by the stick.</summary>
    private int fingerId = None, joystickFingerId = None;
    /// <summary>It chased the ball, has won it, and is still down.</summary>
    private int winning = None;
    /// <summary>Where it was then: a mouse that moves on from there leads him.</summary>
    private Vector2 wonAt;
    /// <summary>The left button of the mouse is held for nothing but to lead his man, who has the ball, to the pointer.</summary>
    public bool LeadsHim { get; private set; }

    // The one that steers has come down, then and there, and may still be a tap: the stick does not follow it yet.
    private bool joystickRequested;
    private double joystickRequestTime;
    private Vector2 joystickRequestPosition;

    /// <summary>Pressed before play began: who still holds the stick then runs from the first moment.</summary>
    private (int Finger, Vector2 Point)? early;

    /// <summary>It was drawing when the next ball was laid down for him: the rest of the stroke is for that one.</summary>
    private int interrupted = None;

    /// <summary>What is down now has answered a window: as a tap it does no more, but who goes on holding wants to run or to chase.</summary>
    private bool isUsedUp;
    private double usedUpAt = double.NegativeInfinity;
    /// <summary>A click that has just put away the words is no way on which he shall run.</summary>
    public bool HasJustAnswered => Time.Now - usedUpAt < Gestures.HoldToChase;
    /// <summary>There and then: a second click at the same place is the other half of a double click.</summary>
    private (Vector2 Point, double Time)? answered;
    private const float DoubleClick = 0.4f;

    private JoystickEventHandler Stick => Hands.Joystick;

    public void UseUp()
    {
        (isUsedUp, usedUpAt) = (Input.Touches.Count > 0, Time.Now);
        answered = isUsedUp ? (Input.Touches[0].Position, Input.Now) : null;
    }

    /// <summary>In every frame.</summary>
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
        if (joystickFingerId != None) early = (joystickFingerId, joystickRequestPosition); // a thumb that stays where it is runs on after the restart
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
            if (Stick.IsInTouchZone(touch.Position))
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
            LeadsHim |= IsMouse(touch) && !Pointing.IsStill(touch.Position, wonAt);
            Chase.CarryOn(); // also while the pointer that followed the duel rests on him
        }
        else if (touch.Finger == interrupted && Game is { IsMatch: false } && Situation.IsSetKick)
        {
            interrupted = None;
            Draw(touch);
        }
        // Held since before the restart, or since a ball that was won and lost: he still wants to win it.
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

    // ---------------------------------------------------------------- the one that draws

    /// <param name="goesOn">It was down already.</param>
    private void Draw(Touch touch, bool goesOn = false)
    {
        if (Game is { WaitForTap: true } || (IsMouse(touch) && Stick.HasWholePitch)) return; // there it only runs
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

    // ---------------------------------------------------------------- the one on the stick

    private void Steer(Touch touch, Vector2 from, double since)
    {
        (joystickFingerId, joystickRequestTime, joystickRequestPosition) = (touch.Finger, since, from);
        Stick.DoOnPointerDown(from);
    }

    /// <summary>Who pulls it wants to run at once; who rests on a man means him.</summary>
    private void WaitsForStick(Touch touch)
    {
        bool rests = Pointing.IsStill(touch.Position, joystickRequestPosition);
        if (rests && Time.Now - joystickRequestTime < (IsOnAMate ? SlowClick : TapTimeout)) return;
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
                else if (touch.Finger == early?.Finger) early = null; // it has left the stick and means something else
            }
    }

    private void TakeEarlyStick(Touch touch)
    {
        Vector2 from = early!.Value.Point;
        early = null;
        if (joystickFingerId == None && fingerId == None && !isUsedUp) Steer(touch, from, double.NegativeInfinity);
    }

    /// <summary>He holds on what he has pressed to begin; or he draws, and was in a hurry to take the next kick.</summary>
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

    /// <summary>He could play to him: the stick is drawn over the pitch, and a click means the man who stands under it.</summary>
    private bool IsOnAMate => Pointing.PressedOn != null && OpenPlay && (HasBall || LooseBall.Arrives);

    /// <summary>Whoever rests on an opponent with the ball means him, also on the stick; there he must have hit him.</summary>
    private bool IsOnTheirBall(Vector2 at) =>
        OpenPlay && Situation.CanFocusBall && Ball!.Owner is SoccerPlayer carrier && carrier.ParentTeam != Player!.ParentTeam
        && (Stick.IsInStickZone(at) ? Pointing.IsAtBody(carrier, at) : Pointing.IsAtBall(at));
}
