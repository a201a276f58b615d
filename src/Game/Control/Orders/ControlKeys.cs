using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

public enum ControlAction { Pass, Shoot, Special }

/// <summary>
/// Keys and gamepad as a footballer understands them. Two ways to lay one's hands: arrows with A S D, or W A S D with
/// J K L. A, S and D mean running until an arrow is used, and again once W is. J K L play wherever the other hand is, and
/// whoever uses them beside the arrows is told of them. How his hands lay last time is remembered.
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
    private bool RunsOnArrows => PlayerSettings.Hands == Hands.OnArrows;

    private static bool RunsByArrows => PlayerSettings.Hands is Hands.OnArrows or Hands.Apart;

    /// <summary>The keys that run. Whoever has not run yet is told of those that leave the other hand room for J K L.</summary>
    public string CapsThatRun => RunsByArrows ? "← ↑ ↓ →" : "W A S D";

    /// <summary>With the right hand on the mouse there is only the left one for running and sprinting.</summary>
    public const string SprintBesideMouse = "Shift";
    public string CapsThatRunBesideMouse => RunsOnArrows ? CapsThatRun : "W A S D";

    /// <summary>The two that turn the arrow at a set piece.</summary>
    public string CapsThatAim => RunsByArrows ? "← →" : "A D";

    private Key[][] Actions => RunsOnArrows ? WithArrows : WithLetters;

    /// <summary>What stands on the cap beside a button.</summary>
    public string CapOf(ControlAction action) => input.LastSource == InputSource.Gamepad
        ? action switch { ControlAction.Pass => "A", ControlAction.Shoot => "B", _ => "RT" }
        : (RunsOnArrows ? ArrowCaps : LetterCaps)[(int)action];

    /// <summary>Shows how a lesson is meant, or what has just happened in a match.</summary>
    public static bool IsShowPressed(InputState input) => input.IsPressed(Key.R) || input.IsPressed(Key.PadY);

    /// <summary>The match waits for a kick or a throw: the keys that go on wherever else it waits pass the ball as well.</summary>
    public bool GoesOnByPass { get; set; }

    public bool IsPressed(ControlAction action) => AnyPressed(Actions[(int)action]) || (GoesOnBy(action) && AnyPressed(Key.Space, Key.Enter));
    public bool IsHeld(ControlAction action) => AnyHeld(Actions[(int)action]) || (GoesOnBy(action) && AnyHeld(Key.Space, Key.Enter));
    private bool GoesOnBy(ControlAction action) => GoesOnByPass && action == ControlAction.Pass && input.Now - hasGoneOn > SeesIt;

    /// <summary>Seconds: who has gone on through a scene by such a key presses once more before he sees that now the ball waits for him.</summary>
    private const float SeesIt = 0.95f;
    private double hasGoneOn = double.NegativeInfinity;

    /// <summary>What was pressed in this frame was meant for something else; held on it still runs, sprints and chases.</summary>
    public void UseUp()
    {
        if (AnyPressed(Key.Space, Key.Enter)) hasGoneOn = input.Now;
        foreach (Key[] keys in Actions)
            foreach (Key key in keys) input.Consume(key);
        input.Consume(Key.Space);
        input.Consume(Key.Enter);
    }

    /// <summary>The way on which a mouse leads him. Keys that run count more.</summary>
    public Vector2 ByMouse { get; set; }

    /// <summary>A gamepad's stick is pushed, or a mouse leads: they know all ways.</summary>
    public bool AreStick => IsStickPushed || IsLedByMouse;
    public bool IsLedByMouse => ByMouse != default && Arrows == default && !IsStickPushed;
    private bool IsStickPushed => input.Stick.LengthSquared() > DeadZone * DeadZone;

    /// <summary>−1..1, y away from the player of the game.</summary>
    public Vector2 Axes
    {
        get
        {
            if (IsStickPushed) return input.Stick;
            Vector2 way = Arrows;
            return way == default ? ByMouse : way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        }
    }

    /// <summary>The keys that run, the letters too.</summary>
    public Vector2 Arrows => new(
        Side(Key.Right, Key.PadRight, Key.D) - Side(Key.Left, Key.PadLeft, Key.A),
        Side(Key.Up, Key.PadUp, Key.W) - Side(Key.Down, Key.PadDown, Key.S));

    private int Side(Key arrow, Key pad, Key letter) =>
        input.IsHeld(arrow) || input.IsHeld(pad) || (!RunsOnArrows && input.IsHeld(letter)) ? 1 : 0;

    /// <summary>Once a frame, before anybody asks.</summary>
    public void WatchHands()
    {
        Hands before = PlayerSettings.Hands;
        bool byArrow = AnyHeld(Key.Left, Key.Right, Key.Up, Key.Down);
        if (AnyPressed(Key.J, Key.K, Key.L))
            PlayerSettings.Hands = byArrow || before is Hands.OnArrows or Hands.Apart ? Hands.Apart : Hands.OnLetters;
        else if (AnyPressed(Key.W)) PlayerSettings.Hands = Hands.OnLetters;
        else if (AnyPressed(Key.A, Key.S, Key.D) && !RunsOnArrows) PlayerSettings.Hands = byArrow ? Hands.OnArrows : Hands.OnLetters;
        else if (AnyPressed(Key.Left, Key.Right, Key.Up, Key.Down) && before != Hands.Apart) PlayerSettings.Hands = Hands.OnArrows;
    }

    private bool AnyPressed(params ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys) if (input.IsPressed(key)) return true;
        return false;
    }

    private bool AnyHeld(params ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys) if (input.IsHeld(key)) return true;
        return false;
    }
}
