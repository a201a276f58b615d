/*
 * Edits the field's text from a gamepad or on-screen keys. Type calls TurnLetters, where KeyRepeat
 * decides when a held direction counts; AddLetter or Turn then changes the text at the caret. Both
 * get their letter from LetterFrom, which passes candidates through Kept, so the pad obeys the
 * same rules as typing.
 */
using System.Numerics;
using Corvane.Engine.Input;

namespace Corvane.Engine.Ui;

/// <summary>Typing with a gamepad: up and down change the last letter, right adds one, left deletes one.</summary>
public partial class InputField
{
    private const string Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-' ";
    private const float SignGap = 5, SignHeight = 12, SignWidth = 26;

    private KeyRepeat turns = new(every: 0.09f);

    private void TurnLetters(InputState input, float dt)
    {
        int x = Way(Key.PadRight, input.Stick.X) - Way(Key.PadLeft, -input.Stick.X);
        // Down gives 1 and so moves forwards in Alphabet. Opposite directions cancel to 0, which
        // KeyRepeat takes for a release.
        int y = Way(Key.PadDown, -input.Stick.Y) - Way(Key.PadUp, input.Stick.Y);
        if (!turns.Strikes(x != 0 || y != 0, dt)) return;
        // Must come first, or RemoveBefore would empty the whole text instead of deleting one
        // letter.
        isMarked = false;
        if (x < 0) RemoveBefore();
        else if (x > 0 || caret == 0) AddLetter();
        else Turn(y);

        int Way(Key key, float stick) => input.IsHeld(key) || stick > 0.6f ? 1 : 0;
    }

    /// <summary>For on-screen keys. Lower case after another letter.</summary>
    public void Press(char letter)
    {
        bool isSmall = !isMarked && caret > 0 && char.IsLetter(Value[caret - 1]);
        Write(isSmall ? char.ToLowerInvariant(letter) : letter);
    }

    public void PressBackspace() => RemoveBefore();

    private void AddLetter()
    {
        if (Value.Length < MaxLength && LetterFrom(0, 1, Value, caret) is var c and not '\0') Insert(c);
    }

    private void Turn(int way)
    {
        int now = Alphabet.IndexOf(char.ToUpperInvariant(Value[caret - 1])), place = caret - 1;
        // Taken out first, so that Kept judges a candidate against the other letters only. The
        // length ends up the same, so the caret stays.
        string others = Value.Remove(place, 1);
        if (LetterFrom(now + way, way, others, place) is var c and not '\0') Value = others.Insert(place, c.ToString());
    }

    /// <summary>The next allowed letter. Lower case after another letter.</summary>
    private char LetterFrom(int first, int way, string others, int place)
    {
        bool isSmall = place > 0 && char.IsLetter(others[place - 1]);
        for (int i = 0; i < Alphabet.Length; i++)
        {
            // Twice the length keeps the remainder from going negative: up from A gives (−1 + 78)
            // % 39 = 38, the space.
            char letter = Alphabet[(first + i * way + 2 * Alphabet.Length) % Alphabet.Length];
            if (Kept(isSmall ? char.ToLowerInvariant(letter) : letter, others, place) is var c and not '\0') return c;
        }
        return '\0';
    }

    /// <summary>Draws arrows above and below the letter that changes.</summary>
    private void DrawTurns(Brush brush, Rect at, float x)
    {
        if (Canvas?.Root?.World.Input.LastSource != InputSource.Gamepad) return;
        foreach ((float foot, float tip) in ((float, float)[])[(at.Y - SignGap, -SignHeight), (at.Bottom + SignGap, SignHeight)])
            brush.Ribbon([new Vector2(x, foot), new Vector2(x, foot + tip)], SignWidth, 0, Written.Colour, Written.Colour);
    }
}
