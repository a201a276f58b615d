using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui.Fonts;

namespace Corvane.Engine.Ui;

/// <summary>
/// A line that the player writes. What stands there is marked at first, and the first letter takes its place; a second click unmarks it.
/// Tab goes on to the next one, Enter keeps what was written, Escape takes it back. As long as nothing is written Space is an Enter too.
/// </summary>
public partial class InputField : Button
{
    private const float Inset = 16;
    /// <summary>How dense the mark lies under the letters, in their own colour.</summary>
    private const float Marked = 0.35f;

    private readonly Text text;
    private string before = "";
    private int caret;
    /// <summary>All of it: what is written next takes its place.</summary>
    private bool isMarked;
    private KeyRepeat backspace = new(every: 0.05f);

    public InputField(string value, TextStyle style, Colour colour)
    {
        Children.Add(text = new Text(value, style, colour) { Left = Inset, Right = Inset });
        Clicked = Begin;
    }

    public int MaxLength { get; set; } = 24;
    /// <summary>At its end, for something else.</summary>
    public float FreeRoom { init => text.Right = Inset + value; }
    /// <summary>Turns a letter typed at this place of the text into the one to keep; '\0' refuses it.</summary>
    public Func<string, int, char, char>? Validate { get; set; }
    /// <summary>A letter that cannot be kept here, or not be read by anybody.</summary>
    public Action<char>? Refused { get; set; }
    public Action<string>? Changed { get; set; }
    public Action<string>? Finished { get; set; }
    public bool IsEditing { get; private set; }
    /// <summary>He has left it by Escape: nothing has changed.</summary>
    public bool WasTakenBack { get; private set; }
    /// <summary>Where Tab leads.</summary>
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
        // A gamepad turns the letters that are there.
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

    /// <summary>What becomes of a letter at this place of a text; '\0': it cannot stand there.</summary>
    private char Kept(char typed, string value, int place)
    {
        bool isText = !char.IsControl(typed) && typed != '<' // that would begin a tag
            && Typeface.Of(text.Style.Weight).Glyph(typed) != 0; // nobody could read it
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

    /// <summary>How wide the letters before the caret are, at full size; a full stop keeps spaces at the end from being left out.</summary>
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
