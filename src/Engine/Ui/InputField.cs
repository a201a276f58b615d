using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui.Fonts;

namespace Corvane.Engine.Ui;

/// <summary>
/// A text field. The old text is selected at first, so the first letter replaces it; a second click removes the selection. Tab moves to the next
/// field, Enter accepts the text, Escape cancels. Until something is typed, Space works like Enter.
/// </summary>
public partial class InputField : Button
{
    private const float Inset = 16;
    /// <summary>Opacity of the selection behind the text, in the text's colour.</summary>
    private const float Marked = 0.35f;

    private readonly Text text;
    private string before = "";
    private int caret;
    /// <summary>The whole text is selected, so typing replaces it.</summary>
    private bool isMarked;
    private KeyRepeat backspace = new(every: 0.05f);

    public InputField(string value, TextStyle style, Colour colour)
    {
        Children.Add(text = new Text(value, style, colour) { Left = Inset, Right = Inset });
        Clicked = Begin;
    }

    public int MaxLength { get; set; } = 24;
    /// <summary>Free space at the end, for something else.</summary>
    public float FreeRoom { init => text.Right = Inset + value; }
    /// <summary>Converts a typed letter to the one to store. '\0' rejects it.</summary>
    public Func<string, int, char, char>? Validate { get; set; }
    /// <summary>Called for a letter that isn't allowed or that the font doesn't have.</summary>
    public Action<char>? Refused { get; set; }
    public Action<string>? Changed { get; set; }
    public Action<string>? Finished { get; set; }
    public bool IsEditing { get; private set; }
    /// <summary>The player cancelled with Escape, so nothing has changed.</summary>
    public bool WasTakenBack { get; private set; }
    /// <summary>The field that Tab moves to.</summary>
    public InputField? Next { get; set; }

    public string Value
    {
        get => text.Value;
        set
        {
            caret = Math.Min(caret, value.Length);
            if (value == text.Value) return;
            text.Value = value;
            Changed?.Invoke(value);
        }
    }

    public void Begin()
    {
        // A gamepad changes the existing letters.
        isMarked = !IsEditing && Canvas?.Root?.World.Input.LastSource != InputSource.Gamepad;
        (IsEditing, before, caret) = (true, IsEditing ? before : Value, Value.Length);
        if (Canvas?.Root is { } root) root.Focus = this;
    }

    public void End(bool keep = true)
    {
        if (!IsEditing) return;
        (IsEditing, WasTakenBack) = (false, !keep);
        if (!keep) Value = before;
        Finished?.Invoke(Value);
    }

    internal void Type(InputState input, float dt)
    {
        bool agrees = isMarked && input.IsPressed(Key.Space);
        foreach (char typed in agrees ? "" : input.Typed) Write(typed);
        TurnLetters(input, dt);
        if (backspace.Strikes(input.IsHeld(Key.Backspace), dt)) RemoveBefore();
        if (input.IsPressed(Key.Delete)) RemoveAfter();
        if (input.IsPressed(Key.Left)) GoTo(isMarked ? 0 : caret - 1);
        if (input.IsPressed(Key.Right)) GoTo(caret + 1);
        if (input.IsPressed(Key.Home)) GoTo(0);
        if (input.IsPressed(Key.End)) GoTo(Value.Length);
        if (input.IsHeld(Key.LeftControl) && input.IsPressed(Key.A)) (isMarked, caret) = (true, Value.Length);
        bool leaves = input.IsPressed(Key.Escape) || input.IsPressed(Key.PadB), tabs = input.IsPressed(Key.Tab);
        if (!leaves && !tabs && !agrees && !input.IsPressed(Key.Enter) && !input.IsPressed(Key.PadA)) return;
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Enter, Key.Space, Key.Escape, Key.Tab, Key.PadA, Key.PadB]) input.Consume(key);
        End(keep: !leaves);
        if (tabs) Next?.Begin();
    }

    /// <summary>The letter to store for a typed one at this position, or '\0' if it isn't allowed.</summary>
    private char Kept(char typed, string value, int place)
    {
        bool isText = !char.IsControl(typed) && typed != '<' // '<' would start a tag
            && Typeface.Of(text.Style.Weight).Glyph(typed) != 0; // the font must have it
        return isText ? Validate?.Invoke(value, place, typed) ?? typed : '\0';
    }

    private void Write(char typed)
    {
        char c = isMarked ? Kept(typed, "", 0) : Kept(typed, Value, caret);
        if (c == '\0' && !char.IsControl(typed)) Refused?.Invoke(typed);
        if (c == '\0') return;
        if (isMarked) Replace(c.ToString());
        else if (Value.Length < MaxLength) Insert(c);
    }

    private void Insert(char c)
    {
        caret++;
        Value = Value.Insert(caret - 1, c.ToString());
    }

    private void Replace(string all)
    {
        (isMarked, caret) = (false, all.Length);
        Value = all;
    }

    private void RemoveBefore()
    {
        if (isMarked) Replace("");
        if (caret == 0) return;
        caret--;
        Value = Value.Remove(caret, 1);
    }

    private void RemoveAfter()
    {
        if (isMarked) Replace("");
        else if (caret < Value.Length) Value = Value.Remove(caret, 1);
    }

    private void GoTo(int place) => (isMarked, caret) = (false, Math.Clamp(place, 0, Value.Length));

    private readonly TextLayout ruler = new();
    private (string Value, int Caret) measured = ("", 0);
    private float caretPlace, wholeWidth;

    /// <summary>Width of the letters before the caret, at full size. The full stop is needed because trailing spaces aren't measured.</summary>
    private float CaretPlace()
    {
        if (measured == (Value, caret)) return caretPlace;
        measured = (Value, caret);
        ruler.Set(Value, text.Style);
        wholeWidth = ruler.Size.X;
        ruler.Set(Value[..caret] + ".", text.Style);
        float with = ruler.Size.X;
        ruler.Set(".", text.Style);
        return caretPlace = with - ruler.Size.X;
    }

    protected override void Draw(Brush brush)
    {
        if (!IsEditing) return;
        Rect at = text.Frame;
        float place = CaretPlace(), width = text.WrittenWidth;
        float start = at.X + (at.Width - width) * text.AlignShare, x = start + place * (wholeWidth > 0 ? width / wholeWidth : 1) + 2;
        if (isMarked && Value != "")
        {
            float middle = at.Y + at.Height / 2;
            Colour mark = text.Colour.Fade(Marked);
            brush.Ribbon([new Vector2(start - 3, middle), new Vector2(start + width + 3, middle)], at.Height, at.Height, mark, mark);
            return;
        }
        brush.Ribbon([new Vector2(x, at.Y), new Vector2(x, at.Bottom)], 3, 3, text.Colour, text.Colour);
        DrawTurns(brush, at, x);
    }

    protected Text Written => text;
}
