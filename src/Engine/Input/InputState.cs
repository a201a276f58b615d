using System.Numerics;

namespace Corvane.Engine.Input;

public enum Key
{
    Left, Right, Up, Down, Space, Enter, Escape, Tab, Backspace, Delete, Home, End, LeftShift, RightShift, LeftControl, LeftAlt,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    PadA, PadB, PadX, PadY, PadLeftShoulder, PadRightShoulder, PadLeftTrigger, PadRightTrigger, PadStart, PadBack,
    PadUp, PadDown, PadLeft, PadRight,
    /// <summary>The left one is a finger.</summary>
    MouseRight,
}

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>A finger on the screen; the mouse with its button down is finger 0. Pixels, y grows upwards.</summary>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position);

public enum InputSource { None, Keyboard, Gamepad, Mouse, Touch }

/// <summary>
/// What the player does, as the game sees it during one frame. The window layer, a written input file or a test reports
/// changes with the Set methods; they count from the next frame on. What was let go and pressed again between two frames is
/// up for one frame and down in the next, so that nobody takes two presses for a long one.
/// </summary>
public sealed class InputState
{
    private static readonly int Keys = Enum.GetValues<Key>().Length;

    private readonly bool[] reported = new bool[Keys], held = new bool[Keys], pressed = new bool[Keys], released = new bool[Keys];
    private readonly bool[] wentDown = new bool[Keys], wentUp = new bool[Keys];
    private readonly List<Touch> touches = [];
    private readonly SortedList<int, Finger> fingers = [];
    private readonly List<int> gone = [];

    private sealed class Finger
    {
        public Vector2 Position, Last;
        public bool Down, Seen, Cancelled;
        /// <summary>The next touch, which began before the game had seen the end of this one.</summary>
        public Finger? Next;
    }

    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    /// <summary>Seconds since the first frame. Game time may be rewound, this never is.</summary>
    public double Now { get; private set; }
    /// <summary>When the player last did anything: somebody who has touched nothing for long may have gone.</summary>
    public double LastUsed { get; private set; }

    /// <summary>Where the mouse is, button or not. Pixels, y upwards.</summary>
    public Vector2 Pointer { get; private set; }
    public float Wheel { get; private set; }
    /// <summary>Left stick, −1..1, y upwards.</summary>
    public Vector2 Stick { get; private set; }
    /// <summary>Letters typed in this frame.</summary>
    public string Typed { get; private set; } = "";
    /// <summary>What the player used last; decides which hints are shown.</summary>
    public InputSource LastSource { get; private set; }
    /// <summary>A mouse or fingers. Also true until anything is used.</summary>
    public bool IsByPointer => LastSource is not (InputSource.Keyboard or InputSource.Gamepad);
    /// <summary>Fingers on the screen. Unlike somebody with a mouse, such a player may have no keys.</summary>
    public bool IsByTouch => LastSource == InputSource.Touch;

    public IReadOnlyList<Touch> Touches => touches;
    public bool IsHeld(Key key) => held[(int)key];
    public bool IsPressed(Key key) => pressed[(int)key];
    public bool IsReleased(Key key) => released[(int)key];

    public bool AnyPressed
    {
        get
        {
            for (int i = 0; i < Keys; i++) if (pressed[i]) return true;
            for (int i = 0; i < touches.Count; i++) if (touches[i].Phase == TouchPhase.Began) return true;
            return false;
        }
    }

    /// <summary>A screen that has used a press takes it away from everything behind it.</summary>
    public void Consume(Key key) => pressed[(int)key] = false;

    // ---------------------------------------------------------------- reported by the window layer

    private Vector2 stick, pointer;
    private float wheel;
    private string typed = "";
    private InputSource source;

    public void SetSource(InputSource used) => source = used;

    /// <summary>A gamepad was plugged in: the player is taken to use it until he uses something else.</summary>
    public void FindGamepad()
    {
        if (source == InputSource.None) source = InputSource.Gamepad;
    }

    public void SetKey(Key key, bool down)
    {
        int k = (int)key;
        if (reported[k] == down) return;
        reported[k] = down;
        if (down) wentDown[k] = true; else wentUp[k] = true;
        source = key == Key.MouseRight ? InputSource.Mouse : key >= Key.PadA ? InputSource.Gamepad : InputSource.Keyboard;
    }

    /// <summary>Finger 0 is the mouse: it may move without touching.</summary>
    public void SetFinger(int finger, Vector2 position, bool down)
    {
        if (finger == 0) pointer = position;
        if (!fingers.TryGetValue(finger, out Finger? f))
        {
            if (!down) return;
            fingers[finger] = f = new Finger { Last = position };
        }
        if (down && f is { Seen: true, Down: false, Next: null }) f.Next = new Finger { Last = position };
        f = f.Next ?? f;
        if (!f.Down && !down) return; // it was lifted where it was lifted, however far the mouse has moved on since
        f.Position = position;
        f.Down = down;
        if (down) source = InputSource.Touch;
    }

    /// <summary>The mouse counts as finger 0.</summary>
    public void SetMouse(Vector2 position, bool down)
    {
        SetFinger(0, position, down);
        if (down) source = InputSource.Mouse;
    }

    /// <summary>Where a finger was last.</summary>
    public Vector2 FingerPlace(int finger) => fingers.TryGetValue(finger, out Finger? f) ? (f.Next ?? f).Position : pointer;

    public void SetStick(Vector2 value)
    {
        stick = value;
        if (value.LengthSquared() > 0.04f) source = InputSource.Gamepad;
    }

    public void AddWheel(float steps) => wheel += steps;
    public void AddTyped(string text) => typed += text;

    /// <summary>The window has the player's attention. Kept by the world.</summary>
    public bool HasFocus { get; internal set; } = true;

    /// <summary>The window has lost the focus: nothing may stay pressed.</summary>
    public void ReleaseAll()
    {
        for (int i = 0; i < Keys; i++) SetKey((Key)i, false);
        foreach (Finger f in fingers.Values) (f.Down, f.Cancelled, f.Next) = (false, true, null);
        stick = default;
    }

    // ---------------------------------------------------------------- frames

    internal void BeginFrame(float dt)
    {
        Now += dt;
        for (int i = 0; i < Keys; i++)
        {
            // A key pressed and let go between two frames still counts as pressed, and as released one frame later.
            released[i] = held[i] && wentUp[i];
            pressed[i] = wentDown[i] && !released[i];
            held[i] = (held[i] || pressed[i]) && !released[i];
            wentDown[i] &= released[i];
            wentUp[i] = pressed[i] && !reported[i];
        }
        if (stick != default || pointer != Pointer || wheel != 0 || fingers.Count > 0 || Array.IndexOf(held, true) >= 0) LastUsed = Now;
        (Stick, Pointer, Wheel, Typed, LastSource) = (stick, pointer, wheel, typed, source);
        (wheel, typed) = (0, "");

        touches.Clear();
        for (int i = 0; i < fingers.Count; i++) // by index: an enumerator would be garbage in every frame
        {
            (int id, Finger f) = (fingers.GetKeyAtIndex(i), fingers.GetValueAtIndex(i));
            TouchPhase phase = f switch
            {
                { Seen: false } => TouchPhase.Began,
                { Down: false } => f.Cancelled ? TouchPhase.Cancelled : TouchPhase.Ended,
                _ => f.Position != f.Last ? TouchPhase.Moved : TouchPhase.Stationary,
            };
            Vector2 at = f.Seen ? f.Position : f.Last; // in a slow frame it may be far from where it came down
            touches.Add(new Touch(id, phase, at));
            if (f.Seen && !f.Down) gone.Add(id);
            (f.Seen, f.Last) = (true, at);
        }
        foreach (int id in gone)
        {
            if (fingers[id].Next is { } next) fingers[id] = next; else fingers.Remove(id);
        }
        gone.Clear();
    }
}
