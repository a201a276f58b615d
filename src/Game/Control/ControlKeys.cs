using System.Numerics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control;

public enum ControlAction { Pass, Shoot, Special }

/// <summary>
/// Keys and gamepad as a footballer understands them. Two ways to lay one's hands: arrows with A S D, or W A S D with
/// J K L. A, S and D mean running until an arrow is used, and again once W or one of J K L is.
/// </summary>
public sealed class ControlKeys(InputState input)
{
    private const float DeadZone = 0.2f;

    private static readonly Key[][] WithArrows =
    [
        [Key.S, Key.K, Key.PadA],
        [Key.D, Key.L, Key.PadB, Key.PadX],
        [Key.A, Key.J, Key.LeftShift, Key.PadRightTrigger, Key.PadRightShoulder],
    ];

    private static readonly Key[][] WithLetters =
    [
        [Key.K, Key.PadA],
        [Key.L, Key.PadB, Key.PadX],
        [Key.J, Key.LeftShift, Key.PadRightTrigger, Key.PadRightShoulder],
    ];

    private static readonly string[] ArrowCaps = Caps(WithArrows), LetterCaps = Caps(WithLetters);
    private static string[] Caps(Key[][] actions) => [.. actions.Select(keys => keys[0].ToString())];

    /// <summary>The right hand runs on the arrows, the left one plays on A S D.</summary>
    public bool RunsOnArrows { get; private set; }

    private Key[][] Actions => RunsOnArrows ? WithArrows : WithLetters;

    /// <summary>What stands on the cap beside a button.</summary>
    public string CapOf(ControlAction action) => input.LastSource == InputSource.Gamepad
        ? action switch { ControlAction.Pass => "A", ControlAction.Shoot => "B", _ => "RT" }
        : (RunsOnArrows ? ArrowCaps : LetterCaps)[(int)action];

    public bool IsPressed(ControlAction action)
    {
        foreach (Key key in Actions[(int)action]) if (input.IsPressed(key)) return true;
        return false;
    }

    public bool IsHeld(ControlAction action)
    {
        foreach (Key key in Actions[(int)action]) if (input.IsHeld(key)) return true;
        return false;
    }

    /// <summary>−1..1, y away from the player of the game.</summary>
    public Vector2 Axes
    {
        get
        {
            if (input.Stick.LengthSquared() > DeadZone * DeadZone) return input.Stick;
            var way = new Vector2(
                Side(Key.Right, Key.PadRight, Key.D) - Side(Key.Left, Key.PadLeft, Key.A),
                Side(Key.Up, Key.PadUp, Key.W) - Side(Key.Down, Key.PadDown, Key.S));
            return way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        }
    }

    private int Side(Key arrow, Key pad, Key letter) =>
        input.IsHeld(arrow) || input.IsHeld(pad) || (!RunsOnArrows && input.IsHeld(letter)) ? 1 : 0;

    /// <summary>Once a frame, before anybody asks.</summary>
    public void WatchHands()
    {
        if (input.IsPressed(Key.Left) || input.IsPressed(Key.Right) || input.IsPressed(Key.Up) || input.IsPressed(Key.Down)) RunsOnArrows = true;
        else if (input.IsPressed(Key.W) || input.IsPressed(Key.J) || input.IsPressed(Key.K) || input.IsPressed(Key.L)) RunsOnArrows = false;
    }
}
