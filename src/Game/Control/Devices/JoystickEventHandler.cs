using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Devices;

/// <summary>Everything that makes a player run: the stick on the screen, and keys or a gamepad while nobody touches it.</summary>
public sealed class JoystickEventHandler : OnScreenStick
{
    // Seconds.
    private const float DelayedPointerUpTimeout = 0.3f;
    private const float KeysRemembered = 8; // the stick stays hidden for this long after a key has steered

    private IPlayerInputManager? inputManager;
    private ControlKeys? keys;
    private bool gamepadEvent, isSwipe;
    private float frequencyDelta, delayedPointerUpTimer;
    private Vector2? lastDrag;
    private int finger = -1;
    private double lastKeys = double.NegativeInfinity;

    public bool InputEnabled { get; set; } = true;
    /// <summary>Stick events a second. 0 sends one every frame, which is the most responsive.</summary>
    public int UpdateFrequencyFps { get; set; }
    /// <summary>The stick is released a moment after the finger, so that a thumb can be set down again.</summary>
    public bool UseDelayedPointerUp { get; set; }

    /// <summary>A finger holds the stick.</summary>
    public bool JoystickEvent { get; private set; }
    public bool DelayedPointerUp { get; private set; }
    /// <summary>The stick can be seen and touched. It is hidden while keys steer.</summary>
    public bool Visible => Wanted && inputManager is { IsOnScreen: true }
        && Time.UnscaledNow - lastKeys > KeysRemembered;
    public bool Wanted { get; set; } = true;
    /// <summary>The whole pitch belongs to the stick, because nothing else can be done there now.</summary>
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

    /// <summary>A locked stick stays in its place and has to be grabbed there.</summary>
    public void Lock(bool a) => SnapsToFinger = !a;

    /// <summary>The zone is larger than the stick, so that a thumb finds it without looking.</summary>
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

    /// <summary>With buttons on the screen, the stick finds its finger itself. With taps and swipes it is told which one.</summary>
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
