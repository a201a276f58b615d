using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Engine.Ui;

/// <summary>A line that the player writes.</summary>
public sealed class InputField : Button
{
    private readonly Text text;
    private string before = "";

    public InputField(string value, TextStyle style, Colour colour)
    {
        Children.Add(text = new Text(value, style, colour) { Left = 16, Right = 16 });
        Clicked = Begin;
    }

    public int MaxLength { get; set; } = 24;
    /// <summary>Turns a typed letter into the one to keep; '\0' refuses it.</summary>
    public Func<string, char, char>? Validate { get; set; }
    public Action<string>? Changed { get; set; }
    public Action<string>? Finished { get; set; }
    public bool IsEditing { get; private set; }

    public string Value
    {
        get => text.Value;
        set
        {
            if (value == text.Value) return;
            text.Value = value;
            Changed?.Invoke(value);
        }
    }

    public void Begin()
    {
        (IsEditing, before) = (true, Value);
        if (Canvas?.Root is { } root) root.Focus = this;
    }

    public void End(bool keep = true)
    {
        if (!IsEditing) return;
        IsEditing = false;
        if (!keep) Value = before;
        Finished?.Invoke(Value);
    }

    internal void Type(InputState input)
    {
        foreach (char typed in input.Typed)
        {
            char c = char.IsControl(typed) ? '\0' : Validate?.Invoke(Value, typed) ?? typed;
            if (c != '\0' && Value.Length < MaxLength) Value += c;
        }
        if (input.IsPressed(Key.Backspace) && Value.Length > 0) Value = Value[..^1];
        if (input.IsPressed(Key.Enter) || input.IsPressed(Key.Escape))
        {
            End(keep: input.IsPressed(Key.Enter));
            input.Consume(Key.Enter);
            input.Consume(Key.Escape);
        }
    }

    protected override void Draw(Brush brush)
    {
        if (!IsEditing) return;
        Rect at = text.Frame;
        float x = at.X + MathF.Min(at.Width, text.PreferredWidth) + 3;
        brush.Ribbon([new Vector2(x, at.Y), new Vector2(x, at.Bottom)], 3, 3, text.Colour, text.Colour);
    }
}
