using System.Globalization;
using System.Numerics;

namespace Corvane.Engine.Input;

/// <summary>Records the player's input as an <see cref="InputScript"/>. Replaying it gives exactly the same match.</summary>
public sealed class InputRecorder(TextWriter to)
{
    private static readonly Key[] Keys = Enum.GetValues<Key>();
    private readonly bool[] held = new bool[Keys.Length];
    private Vector2 stick, pointer;
    private double reported;
    private bool focused = true;
    private InputSource source;

    /// <summary>Call this before every frame, while the input still shows the last one.</summary>
    public void Record(InputState input, double seconds)
    {
        string time = reported.ToString("0.000", CultureInfo.InvariantCulture);
        reported = seconds;
        if (input.LastSource != source)
        {
            source = input.LastSource; // if keys and fingers change in the same frame, their order would be lost
            to.WriteLine($"{time} source {source}");
        }
        RecordKeys(input, time);
        if (input.Typed.Length > 0) to.WriteLine($"{time} type {input.Typed}");
        if (input.Wheel != 0) to.WriteLine(FormattableString.Invariant($"{time} wheel {input.Wheel}"));
        RecordPointers(input, time);
        if (input.HasFocus != focused)
        {
            focused = input.HasFocus; // changes between two frames, not during one
            to.WriteLine(FormattableString.Invariant($"{seconds:0.000} focus {(focused ? "back" : "lost")}"));
        }
        if (input.Stick == stick) return;
        stick = input.Stick;
        to.WriteLine(FormattableString.Invariant($"{time} stick {stick.X} {stick.Y}"));
    }

    private void RecordKeys(InputState input, string time)
    {
        foreach (Key key in Keys)
        {
            // Not IsPressed, because a screen may have consumed the press.
            bool now = input.IsHeld(key), was = held[(int)key];
            if (now != was) to.WriteLine($"{time} key {key} {(now ? "down" : "up")}");
            held[(int)key] = now;
        }
    }

    private void RecordPointers(InputState input, string time)
    {
        foreach (Touch t in input.Touches)
        {
            if (t.Phase == TouchPhase.Stationary) continue;
            string what = t.Phase switch { TouchPhase.Began => "down", TouchPhase.Moved => "move", _ => "up" };
            Vector2 p = t.Position / input.ScreenSize;
            string who = t.Finger == 0 && input.LastSource == InputSource.Mouse ? "mouse" : $"touch {t.Finger}";
            to.WriteLine(FormattableString.Invariant($"{time} {who} {what} {p.X} {p.Y}"));
            if (t is { Finger: 0, Phase: TouchPhase.Ended }) pointer = t.Position;
        }
        if (input.Pointer != pointer && !input.Touches.Any(static t => t is { Finger: 0, Phase: not TouchPhase.Ended }))
        {
            Vector2 at = input.Pointer / input.ScreenSize; // moved without a press, or after the release within the same frame
            to.WriteLine(FormattableString.Invariant($"{time} touch 0 up {at.X} {at.Y}"));
        }
        pointer = input.Pointer;
    }
}
