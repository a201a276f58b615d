using Corvane.Engine.Input;

namespace Corvane.Engine.Ui;

/// <summary>Handles keys and gamepad in the front window.</summary>
public sealed partial class UiRoot
{
    private InputField? written;
    /// <summary>The text field that is being edited.</summary>
    public InputField? Written => written is { IsEditing: true } ? written : null;
    private KeyRepeat arrows = new(every: 0.12f);

    /// <summary>The front window that uses keys.</summary>
    private Canvas? KeyWindow
    {
        get
        {
            for (int i = canvases.Count - 1; i >= 0; i--)
                if (canvases[i] is { TakesKeys: true, IsOpen: true }) return canvases[i];
            return null;
        }
    }

    /// <summary>Arrows move the focus, not the player on the pitch.</summary>
    public bool TakesKeys => KeyWindow != null;

    /// <summary>Whether this is a bar in front of the window whose buttons the keys can reach.</summary>
    private bool Joins(Canvas canvas, Canvas window) =>
        canvas is { SharesKeys: true, IsOpen: true } && canvases.IndexOf(canvas) > canvases.IndexOf(window);

    /// <summary>Does the same as Escape, for back buttons. False if there is nowhere to go back to.</summary>
    public bool GoBack()
    {
        if (KeyWindow?.Back is not { } back) return false;
        back();
        return true;
    }

    private void DispatchKeys()
    {
        InputState input = World.Input;
        if (KeyWindow is not { } window)
        {
            focus = null;
            arrows.Forget(); // arrows held since before the window opened select nothing in it
            pushed = Pushed(input);
            return;
        }
        if (written != null && Focus != written)
        {
            written.End(); // the player has clicked somewhere else
            written = null;
        }
        KeepFocus(window);
        if (Focus is InputField { IsEditing: true } field)
        {
            written = field;
            field.Type(input, World.Time.UnscaledDeltaTime);
            return;
        }
        if (IsAnyPressed(Key.Escape, Key.PadB)) Leave(window);
        else if (IsAnyPressed(Key.Enter, Key.Space, Key.PadA)) Submit(window);
        else if (!TurnPage(window, input)) MoveByArrow(window, input);
    }

    private void Leave(Canvas window)
    {
        if (window.Back is not { } back) return;
        Consume(Key.Escape, Key.PadB);
        if (!window.Hears()) return;
        ButtonPressed?.Invoke();
        back();
    }

    private void Submit(Canvas window)
    {
        if (Focus is not { } pressed) return;
        Consume(Key.Enter, Key.Space, Key.PadA);
        if (window.Hears()) pressed.OnSubmit();
    }

    private void MoveByArrow(Canvas window, InputState input)
    {
        (int x, int y) = Arrow(input);
        if (x == 0 && y == 0) return;
        if (Focus?.OnArrow(x, y) != true) MoveFocus(window, x, y);
    }

    /// <summary>Turns to the next or previous page or tab, if the window or the bar in front of it has any.</summary>
    private bool TurnPage(Canvas window, InputState input)
    {
        bool tabs = input.IsPressed(Key.Tab), isShifted = input.IsHeld(Key.LeftShift) || input.IsHeld(Key.RightShift);
        bool onwards = input.IsPressed(Key.E) || input.IsPressed(Key.PadRightShoulder) || (tabs && !isShifted);
        bool backwards = input.IsPressed(Key.Q) || input.IsPressed(Key.PadLeftShoulder) || (tabs && isShifted);
        int way = (onwards ? 1 : 0) - (backwards ? 1 : 0);
        if (way == 0) return false;
        if (Turn(window, way)) return true;
        foreach (Canvas bar in canvases)
            if (Joins(bar, window) && Turn(bar, way)) return true;
        return false;
    }

    private bool IsAnyPressed(params ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys)
            if (World.Input.IsPressed(key)) return true;
        return false;
    }

    /// <summary>Hides this press from the game.</summary>
    private void Consume(params ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys) World.Input.Consume(key);
    }

    private static bool Turn(Widget below, int way)
    {
        if (!below.Visible) return false;
        if (below.OnTurn(way)) return true;
        for (int i = 0; i < below.Children.Count; i++)
            if (Turn(below.Children[i], way)) return true;
        return false;
    }

    private (int X, int Y) pushed;

    /// <summary>A stick may change directions without returning to its centre, also from the direction in which the player was running.</summary>
    private (int X, int Y) Arrow(InputState input)
    {
        (int x, int y) = Pushed(input);
        bool turnsX = x != 0 && x != pushed.X, turnsY = y != 0 && y != pushed.Y;
        bool isNext = arrows.IsForgotten ? turnsX || turnsY : (turnsX && pushed.X != 0) || (turnsY && pushed.Y != 0);
        pushed = (x, y);
        if (isNext)
        {
            arrows.BeginAnew();
            (x, y) = (turnsX ? x : 0, turnsY ? y : 0);
        }
        return arrows.Strikes(x != 0 || y != 0, World.Time.UnscaledDeltaTime) ? (x, y) : (0, 0);
    }

    /// <summary>The direction of arrows, W A S D, the gamepad's D-pad or stick.</summary>
    private static (int X, int Y) Pushed(InputState input)
    {
        int x = Way(input, Key.Right, Key.D, Key.PadRight, input.Stick.X) - Way(input, Key.Left, Key.A, Key.PadLeft, -input.Stick.X);
        int y = Way(input, Key.Down, Key.S, Key.PadDown, -input.Stick.Y) - Way(input, Key.Up, Key.W, Key.PadUp, input.Stick.Y);
        return (x, y);

        static int Way(InputState input, Key arrow, Key letter, Key pad, float stick) =>
            input.IsHeld(arrow) || input.IsHeld(letter) || input.IsHeld(pad) || stick > 0.6f ? 1 : 0;
    }
}
