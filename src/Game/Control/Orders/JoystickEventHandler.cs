using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>The way a player is made to run: the stick on the screen, and keys or a gamepad while nobody holds it.</summary>
public sealed class JoystickEventHandler : OnScreenStick
{
    private const float DelayedPointerUpTimeout = 0.3f, KeysRemembered = 8;

    private IPlayerInputManager? inputManager;
    private ControlKeys? keys;
    private bool gamepadEvent, isSwipe;
    private float frequencyDelta, delayedPointerUpTimer;
    private Vector2? lastDrag;
    private int finger = -1;
    private double lastKeys = double.NegativeInfinity;

    public bool InputEnabled { get; set; } = true;
    /// <summary>Stick events a second; 0 sends one in every frame, which answers quickest.</summary>
    public int UpdateFrequencyFps { get; set; }
    /// <summary>A lifted finger lets go only after a moment, so that a thumb may be set down anew.</summary>
    public bool UseDelayedPointerUp { get; set; }

    /// <summary>The stick is held.</summary>
    public bool JoystickEvent { get; private set; }
    public bool DelayedPointerUp { get; private set; }
    /// <summary>Whether there is a stick to see and to touch: for thumbs, unless keys run.</summary>
    public bool Visible => Wanted && inputManager is { IsOnScreen: true }
        && Time.UnscaledNow - lastKeys > KeysRemembered;
    public bool Wanted { get; set; } = true;
    /// <summary>Nothing else is done on the pitch now: it comes up wherever one presses.</summary>
    public bool HasWholePitch { get; set; }

    internal void Setup(IPlayerInputManager manager, ControlKeys controlKeys, bool swipe) =>
        (inputManager, keys, isSwipe) = (manager, controlKeys, swipe);

    // ---------------------------------------------------------------- the finger

    public void DoOnPointerDown(Vector2 position)
    {
        if (!InputEnabled) return;
        if (DelayedPointerUp)
        {
            DelayedPointerUp = false; // the thumb came back in time
            return;
        }
        Grab(position);
        JoystickEvent = true;
        frequencyDelta = UpdateFrequencyFps > 0 ? 1f / UpdateFrequencyFps : 0;
    }

    public void DoOnDrag(Vector2 position)
    {
        Drag(position);
        if (UseDelayedPointerUp && SnapsToFinger) lastDrag = position;
    }

    public void DoOnPointerUp(bool force)
    {
        if (UseDelayedPointerUp && !force && SnapsToFinger) (DelayedPointerUp, delayedPointerUpTimer) = (true, 0);
        else Release();
    }

    private void Release()
    {
        LetGo();
        (JoystickEvent, DelayedPointerUp, lastDrag, finger) = (false, false, null, -1);
        ControllerUp();
    }

    public void ControllerUp()
    {
        if (inputManager?.CurrentController != null) inputManager.ControllerUp();
    }

    public void GamePadDown() => gamepadEvent |= InputEnabled;

    public void GamePadUp()
    {
        gamepadEvent = false;
        ControllerUp();
    }

    /// <summary>A locked stick stays in its place and is grabbed there.</summary>
    public void Lock(bool a) => SnapsToFinger = !a;

    /// <summary>A thumb finds the stick without looking.</summary>
    public bool IsInTouchZone(Vector2 position) => Visible && (!SnapsToFinger ? Covers(position)
        : IsInZone(position) || (HasWholePitch && !World.Ui.Covers(position)));
    public bool IsInStickZone(Vector2 position) => Visible && Covers(position);

    // ---------------------------------------------------------------- every frame

    protected override void Update()
    {
        if (!InputEnabled)
        {
            if (JoystickEvent) DoOnPointerUp(force: true);
            if (gamepadEvent) GamePadUp();
            return;
        }
        if (!isSwipe) FollowFinger();
        if (DelayedPointerUp)
        {
            delayedPointerUpTimer += Time.UnscaledDeltaTime;
            if (delayedPointerUpTimer >= DelayedPointerUpTimeout) Release();
            else if (lastDrag is { } last) Drag(last);
        }
        if (JoystickEvent)
        {
            SendStick();
            return;
        }
        if (keys == null) return;
        if (keys.Axes != Vector2.Zero)
        {
            gamepadEvent = true;
            lastKeys = Time.UnscaledNow;
            inputManager?.GamepadEvent();
        }
        else if (gamepadEvent) GamePadUp();
    }

    private void SendStick()
    {
        if (UpdateFrequencyFps > 0)
        {
            float period = 1f / UpdateFrequencyFps;
            frequencyDelta += Time.UnscaledDeltaTime;
            if (frequencyDelta < period) return;
            frequencyDelta -= period;
        }
        inputManager?.JoyStickEvent();
    }

    /// <summary>With buttons on the screen the stick looks after its own thumb; taps and swipes hand it one instead.</summary>
    private void FollowFinger()
    {
        for (int i = 0; i < Input.Touches.Count; i++)
        {
            Touch touch = Input.Touches[i];
            if (touch.Phase == TouchPhase.Began && finger < 0 && IsInTouchZone(touch.Position) && !World.Ui.Covers(touch.Position))
            {
                finger = touch.Finger;
                DoOnPointerDown(touch.Position);
            }
            else if (touch.Finger == finger)
            {
                if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled)
                {
                    finger = -1;
                    DoOnPointerUp(force: false);
                }
                else DoOnDrag(touch.Position);
            }
        }
    }
}
