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
    /// <summary>The left button counts as a finger.</summary>
    MouseRight,
}

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>A finger on the screen. A mouse with its left button down is finger 0. In pixels, y upwards.</summary>
public readonly record struct Touch(int Finger, TouchPhase Phase, Vector2 Position);

public enum InputSource { None, Keyboard, Gamepad, Mouse, Touch }

/// <summary>
/// The player's input during one frame. The window layer, an input file or a test reports changes with the Set methods, which take effect in the next
/// frame. A key that is released and pressed again between two frames is up for one frame and down in the next, so that two presses don't look like a
/// long one.
/// </summary>
public sealed class InputState
{
    private static readonly int Keys = Enum.GetValues<Key>().Length;

    private readonly bool[] reported = new bool[Keys], held = new bool[Keys], pressed = new bool[Keys], released = new bool[Keys];
    private readonly bool[] wentDown = new bool[Keys], wentUp = new bool[Keys];
    /// <summary>Keys that are down or have just gone up. PERF: mostly there are none, and nothing to update.</summary>
    private readonly List<int> used = new(Keys);
    private readonly List<Touch> touches = [];
    private readonly SortedList<int, Finger> fingers = [];
    private readonly List<int> gone = [];

    private sealed class Finger
    {
        public Vector2 Position, Last;
        public bool Down, Seen, Cancelled;
        /// <summary>The next touch, if it began before the game has seen the end of this one.</summary>
        public Finger? Next;
    }

    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    /// <summary>Seconds since the first frame. Unlike game time, it is never rewound.</summary>
    public double Now { get; private set; }
    /// <summary>Time of the last input. A player who hasn't touched anything for long may be away.</summary>
    public double LastUsed { get; private set; }

    /// <summary>Position of the mouse, with or without a button pressed. In pixels, y upwards.</summary>
    public Vector2 Pointer { get; private set; }
    public float Wheel { get; private set; }
    /// <summary>The left stick, from −1 to 1, y upwards.</summary>
    public Vector2 Stick { get; private set; }
    /// <summary>Letters typed in this frame.</summary>
    public string Typed { get; private set; } = "";
    /// <summary>The device that was used last. Hints depend on it.</summary>
    public InputSource LastSource { get; private set; }
    /// <summary>The player uses a mouse or touch, or hasn't used anything yet.</summary>
    public bool IsByPointer => LastSource is not (InputSource.Keyboard or InputSource.Gamepad);
    /// <summary>The player uses touch. Unlike somebody with a mouse, he may have no keyboard.</summary>
    public bool IsByTouch => LastSource == InputSource.Touch;

    public IReadOnlyList<Touch> Touches => touches;
    public bool IsHeld(Key key) => held[(int)key];
    public bool IsPressed(Key key) => pressed[(int)key];
    public bool IsReleased(Key key) => released[(int)key];

    public bool AnyPressed
    {
        get
        {
            for (int i = 0; i < used.Count; i++) if (pressed[used[i]]) return true;
            for (int i = 0; i < touches.Count; i++) if (touches[i].Phase == TouchPhase.Began) return true;
            return false;
        }
    }

    /// <summary>Marks a press as used, so that nothing else reacts to it.</summary>
    public void Consume(Key key) => pressed[(int)key] = false;

    // ---------------------------------------------------------------- reported by the window layer

    private Vector2 stick, pointer;
    private float wheel;
    private string typed = "";
    private InputSource source;

    public void SetSource(InputSource used) => source = used;

    /// <summary>A gamepad was connected. The player is assumed to use it until he uses something else.</summary>
    public void FindGamepad()
    {
        if (source == InputSource.None) source = InputSource.Gamepad;
    }

    public void SetKey(Key key, bool down)
    {
        int k = (int)key;
        if (reported[k] == down) return;
        reported[k] = down;
        if (!used.Contains(k)) used.Add(k);
        if (down) wentDown[k] = true; else wentUp[k] = true;
        source = key == Key.MouseRight ? InputSource.Mouse : key >= Key.PadA ? InputSource.Gamepad : InputSource.Keyboard;
    }

    /// <summary>Finger 0 is the mouse, which can move without touching.</summary>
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
        if (!f.Down && !down) return; // a lifted finger stays where it was lifted, even if the mouse moves on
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

    /// <summary>Last position of a finger.</summary>
    public Vector2 FingerPlace(int finger) => fingers.TryGetValue(finger, out Finger? f) ? (f.Next ?? f).Position : pointer;

    public void SetStick(Vector2 value)
    {
        stick = value;
        if (value.LengthSquared() > 0.04f) source = InputSource.Gamepad;
    }

    public void AddWheel(float steps) => wheel += steps;
    public void AddTyped(string text) => typed += text;

    /// <summary>The window has the focus. Set by the world.</summary>
    public bool HasFocus { get; internal set; } = true;

    /// <summary>The window has lost the focus, so nothing may stay pressed.</summary>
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
        UpdateKeys();
        if (stick != default || pointer != Pointer || wheel != 0 || fingers.Count > 0 || used.Count > 0) LastUsed = Now;
        (Stick, Pointer, Wheel, Typed, LastSource) = (stick, pointer, wheel, typed, source);
        (wheel, typed) = (0, "");
        UpdateTouches();
    }

    private void UpdateKeys()
    {
        for (int n = used.Count - 1; n >= 0; n--)
        {
            int i = used[n];
            // A key that is pressed and released between two frames still counts as pressed, and as released one frame later.
            released[i] = held[i] && wentUp[i];
            pressed[i] = wentDown[i] && !released[i];
            held[i] = (held[i] || pressed[i]) && !released[i];
            wentDown[i] &= released[i];
            wentUp[i] = pressed[i] && !reported[i];
            if (!held[i] && !pressed[i] && !released[i] && !wentDown[i]) used.RemoveAt(n);
        }
    }

    private void UpdateTouches()
    {
        touches.Clear();
        for (int i = 0; i < fingers.Count; i++) // by index, because an enumerator would allocate in every frame
        {
            (int id, Finger f) = (fingers.GetKeyAtIndex(i), fingers.GetValueAtIndex(i));
            TouchPhase phase = f switch
            {
                { Seen: false } => TouchPhase.Began,
                { Down: false } => f.Cancelled ? TouchPhase.Cancelled : TouchPhase.Ended,
                _ => f.Position != f.Last ? TouchPhase.Moved : TouchPhase.Stationary,
            };
            Vector2 at = f.Seen ? f.Position : f.Last; // in a slow frame it may have moved far since it came down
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
