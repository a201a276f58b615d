using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Devices;

public enum ControlAction { Pass, Shoot, Special }

/// <summary>
/// Translates keys and gamepad into a player's actions. There are two layouts: arrows with A S D, or W A S D with J K L. A, S and D run until an
/// arrow key is used, and run again after W. J K L always act, and prompts name them to users who press them beside the arrows. The last layout is
/// remembered.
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

    /// <summary>The right hand runs by the arrows, the left one acts by A S D.</summary>
    private bool RunsOnArrows => PlayerSettings.Hands == Hands.OnArrows;

    private static bool RunsByArrows => PlayerSettings.Hands is Hands.OnArrows or Hands.Apart;

    /// <summary>The keys that run, for prompts. Before the first run these are the ones that leave the other hand free for J K L.</summary>
    public string CapsThatRun => RunsByArrows ? "← ↑ ↓ →" : "W A S D";

    /// <summary>With the right hand on the mouse, the left one has to run and sprint.</summary>
    public const string SprintBesideMouse = "Shift";
    public string CapsThatRunBesideMouse => RunsOnArrows ? CapsThatRun : "W A S D";

    /// <summary>The two keys that turn the arrow at a set piece, for prompts.</summary>
    public string CapsThatAim => RunsByArrows ? "← →" : "A D";

    private Key[][] Actions => RunsOnArrows ? WithArrows : WithLetters;

    /// <summary>The name of the key that is shown beside a button.</summary>
    public string CapOf(ControlAction action) => input.LastSource == InputSource.Gamepad
        ? action switch { ControlAction.Pass => "A", ControlAction.Shoot => "B", _ => "RT" }
        : (RunsOnArrows ? ArrowCaps : LetterCaps)[(int)action];

    /// <summary>The key that shows how a lesson works, or a replay in a match.</summary>
    public static bool IsShowPressed(InputState input) => input.IsPressed(Key.R) || input.IsPressed(Key.PadY);

    /// <summary>The match waits for a kick or throw. The keys that continue everywhere else (space and enter) then pass the ball.</summary>
    public bool GoesOnByPass { get; set; }

    public bool IsPressed(ControlAction action) => AnyPressed(Actions[(int)action]) || (GoesOnBy(action) && AnyPressed(Key.Space, Key.Enter));
    public bool IsHeld(ControlAction action) => AnyHeld(Actions[(int)action]) || (GoesOnBy(action) && AnyHeld(Key.Space, Key.Enter));
    private bool GoesOnBy(ControlAction action) => GoesOnByPass && action == ControlAction.Pass && input.Now - skippedAt > IgnoredAfterSkipping;

    // The user may press such a key once more to skip a scene before he sees that the ball now waits for him.
    private const float IgnoredAfterSkipping = 0.95f; // seconds
    private double skippedAt = double.NegativeInfinity;

    /// <summary>Keys that were pressed in this frame have answered something else. Held on, they still run, sprint and chase.</summary>
    public void UseUp()
    {
        if (AnyPressed(Key.Space, Key.Enter)) skippedAt = input.Now;
        foreach (Key[] keys in Actions)
            foreach (Key key in keys) input.Consume(key);
        input.Consume(Key.Space);
        input.Consume(Key.Enter);
    }

    /// <summary>The direction in which the mouse leads the player. Keys take precedence.</summary>
    public Vector2 ByMouse { get; set; }

    /// <summary>A gamepad's stick or the mouse steers: unlike keys they can point anywhere.</summary>
    public bool AreStick => IsStickPushed || IsLedByMouse;
    public bool IsLedByMouse => ByMouse != default && Arrows == default && !IsStickPushed;
    private bool IsStickPushed => input.Stick.LengthSquared() > DeadZone * DeadZone;

    /// <summary>The direction to run, from −1 to 1. Positive y is up on the screen.</summary>
    public Vector2 Axes
    {
        get
        {
            if (IsStickPushed) return input.Stick;
            Vector2 way = Arrows;
            return way == default ? ByMouse : way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        }
    }

    /// <summary>The direction from the keys alone: arrows, gamepad's cross and letters.</summary>
    public Vector2 Arrows => new(
        Side(Key.Right, Key.PadRight, Key.D) - Side(Key.Left, Key.PadLeft, Key.A),
        Side(Key.Up, Key.PadUp, Key.W) - Side(Key.Down, Key.PadDown, Key.S));

    private int Side(Key arrow, Key pad, Key letter) =>
        input.IsHeld(arrow) || input.IsHeld(pad) || (input.IsHeld(letter) && !RunsOnArrows) ? 1 : 0;

    /// <summary>Notices which layout the user's hands are in. Call it once a frame, before the keys are read.</summary>
    public void DetectLayout()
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
