/*
 * Turns the state that Raylib shows for each frame into calls on the game's InputState. Read is
 * the entry point and runs the steps in order: queued key presses, held keys, typed text, the
 * wheel, then ReadPointers and ReadPad. Keys, mouse button and gamepad buttons all pass through
 * Report, which compares them with the set of held keys. The pointer, finger and stick fields hold
 * what the last call saw, so Read must run once per frame.
 */
using System.Numerics;
using Corvane.Engine.Input;
using Raylib_cs;

namespace Corvane.Engine.Desktop;

/// <summary>Passes mouse, touch, keyboard and gamepad to the game's input. In the game, y points upwards.</summary>
internal sealed class WindowInput(InputState input)
{
    /// <summary>
    /// Stick lengths below StickRest count as centred, and from StickEnd on as fully tilted. A
    /// trigger axis must be above TriggerPoint, so a reading of exactly 0 isn't a press.
    /// </summary>
    private const float StickRest = 0.18f, StickEnd = 0.95f, TriggerPoint = 0;

    private static readonly (KeyboardKey From, Key To)[] Keyboard = Map();
    private static readonly (GamepadButton From, Key To)[] Pad =
    [
        (GamepadButton.RightFaceDown, Key.PadA), (GamepadButton.RightFaceRight, Key.PadB),
        (GamepadButton.RightFaceLeft, Key.PadX), (GamepadButton.RightFaceUp, Key.PadY),
        (GamepadButton.LeftTrigger1, Key.PadLeftShoulder), (GamepadButton.RightTrigger1, Key.PadRightShoulder),
        (GamepadButton.MiddleRight, Key.PadStart), (GamepadButton.MiddleLeft, Key.PadBack),
        (GamepadButton.LeftFaceUp, Key.PadUp), (GamepadButton.LeftFaceDown, Key.PadDown),
        (GamepadButton.LeftFaceLeft, Key.PadLeft), (GamepadButton.LeftFaceRight, Key.PadRight),
    ];

    // Only reports changes, so that recorded input also works while the real mouse and keyboard are idle.
    private readonly HashSet<Key> down = [];
    /// <summary>
    /// The pointer starts outside the screen, so that the first real position differs from it and
    /// is reported.
    /// </summary>
    private Vector2 pointer = new(-1), stick;
    private bool pointerDown, padSeen;
    private int fingers, pad;
    private readonly MouseWatch watch = MouseWatch.Start();

    /// <summary>The gamepad in use has disappeared: unplugged, or with an empty battery. True for one frame.</summary>
    public bool HasLostPad { get; private set; }

    /// <param name="focused">Gamepads report to every window, but only the active one may react.</param>
    public void Read(bool focused)
    {
        // A press since the last frame may already have ended, or follow one that was still held. The current state doesn't show that.
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            if (key == (int)KeyboardKey.F11) DesktopHost.ToggleFullScreen(); // the window handles this key, and the game never sees it
            int at = Array.FindIndex(Keyboard, k => (int)k.From == key);
            if (at < 0) continue;
            // The release only gets through if the key was still held, which makes a second press
            // visible. If the key is already up again, the loop over held keys below releases it
            // in the same call.
            Report(Keyboard[at].To, false);
            Report(Keyboard[at].To, true);
        }
        foreach ((KeyboardKey from, Key to) in Keyboard) Report(to, Raylib.IsKeyDown(from));
        for (int c = Raylib.GetCharPressed(); c != 0; c = Raylib.GetCharPressed()) input.AddTyped(char.ConvertFromUtf32(c));
        if (Raylib.GetMouseWheelMove() is var wheel and not 0) input.AddWheel(wheel);
        ReadPointers(focused);
        ReadPad(focused);
    }

    private void Report(Key key, bool held)
    {
        // Add and Remove return true only if the set changes, so repeating a state sends nothing.
        if (held ? down.Add(key) : down.Remove(key)) input.SetKey(key, held);
    }

    private void ReadPointers(bool focused)
    {
        int touching = Math.Min(Raylib.GetTouchPointCount(), 8);
        bool down = Raylib.IsMouseButtonDown(MouseButton.Left);
        Vector2 place = Upright(Raylib.GetMousePosition());
        // A press that began and ended between two frames: the watch saw it, but the button is up
        // now and was up before. HadPress comes first, so it is called in every frame, whatever
        // the other conditions say.
        bool missed = watch.HadPress() && focused && !down && !pointerDown && Raylib.IsCursorOnScreen();
        if (missed) Point(place, true);
        // After a missed press, down is false, so this sends the release that belongs to it.
        if (missed || place != pointer || down != pointerDown) Point(place, down);
        (pointer, pointerDown) = (place, down);
        Report(Key.MouseRight, Raylib.IsMouseButtonDown(MouseButton.Right));
        // Finger 0 goes through Point. The loop also covers fingers of the last frame: if 3 shrink
        // to 1, fingers 1 and 2 are released at the pointer's place.
        for (int i = 1; i < Math.Max(touching, fingers); i++)
            input.SetFinger(i, i < touching ? Upright(Raylib.GetTouchPosition(i)) : pointer, i < touching);
        fingers = touching;
    }

    private void Point(Vector2 place, bool down)
    {
        if (watch.IsFinger) input.SetFinger(0, place, down); else input.SetMouse(place, down);
    }

    private Vector2 Upright(Vector2 p) => new(p.X, input.ScreenSize.Y - p.Y);

    private void ReadPad(bool focused)
    {
        FindPad();
        bool here = focused && Raylib.IsGamepadAvailable(pad);
        // Needs padSeen from the last frame, so it must run before padSeen is updated. Losing
        // focus doesn't count as losing the gamepad.
        HasLostPad = focused && padSeen && !here && input.LastSource == InputSource.Gamepad;
        // The first frame without a gamepad still runs on, to release held buttons and centre the
        // stick.
        if (!here && !padSeen) return;
        if (here) input.FindGamepad();
        padSeen = here;
        foreach ((GamepadButton from, Key to) in Pad) Report(to, here && Raylib.IsGamepadButtonDown(pad, from));
        Report(Key.PadLeftTrigger, here && Raylib.GetGamepadAxisMovement(pad, GamepadAxis.LeftTrigger) > TriggerPoint);
        Report(Key.PadRightTrigger, here && Raylib.GetGamepadAxisMovement(pad, GamepadAxis.RightTrigger) > TriggerPoint);
        Vector2 raw = here ? StickOf(pad) : default;
        float length = raw.Length();
        // Rescales the length so that movement starts from 0 at the edge of the rest zone: 0.565
        // gives (0.565 − 0.18) / 0.77 = 0.5. The length check also prevents a division by zero.
        Vector2 now = length < StickRest ? default : raw / length * Math.Min(1, (length - StickRest) / (StickEnd - StickRest));
        if (now == stick) return;
        stick = now;
        input.SetStick(now);
    }

    /// <summary>Some keyboards and mice pretend to be gamepads and come first. The device that is used counts.</summary>
    private void FindPad()
    {
        const int most = 4;
        // Switches if the current gamepad is gone, or if it is idle while another is in use. One
        // in use keeps its place.
        for (int i = 0; i < most; i++)
            if (i != pad && Raylib.IsGamepadAvailable(i) && (!Raylib.IsGamepadAvailable(pad) || !IsUsed(pad) && IsUsed(i))) pad = i;
    }

    /// <summary>
    /// Triggers alone don't count as use.
    /// </summary>
    private static bool IsUsed(int pad) =>
        StickOf(pad).Length() > StickRest || Array.Exists(Pad, button => Raylib.IsGamepadButtonDown(pad, button.From));

    /// <summary>
    /// Raylib's stick axis is negative upwards, so y is flipped.
    /// </summary>
    private static Vector2 StickOf(int pad) =>
        new(Raylib.GetGamepadAxisMovement(pad, GamepadAxis.LeftX), -Raylib.GetGamepadAxisMovement(pad, GamepadAxis.LeftY));

    private static (KeyboardKey, Key)[] Map()
    {
        var map = new List<(KeyboardKey, Key)>
        {
            (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Up, Key.Up), (KeyboardKey.Down, Key.Down),
            (KeyboardKey.Space, Key.Space), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.Escape, Key.Escape), (KeyboardKey.Tab, Key.Tab),
            (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End),
            (KeyboardKey.LeftShift, Key.LeftShift), (KeyboardKey.RightShift, Key.RightShift),
            (KeyboardKey.LeftControl, Key.LeftControl), (KeyboardKey.LeftAlt, Key.LeftAlt),
        };
        // Relies on both enums listing these keys in the same unbroken order, so that A + 2 is C
        // in each.
        for (int i = 0; i < 26; i++) map.Add((KeyboardKey.A + i, Key.A + i));
        for (int i = 0; i < 10; i++) map.Add((KeyboardKey.Zero + i, Key.Digit0 + i));
        // Ends at F10. F11 has no entry, so Read skips it after switching full screen.
        for (int i = 0; i < 10; i++) map.Add((KeyboardKey.F1 + i, Key.F1 + i));
        return [.. map];
    }
}
