using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui.Fonts;

namespace Corvane.Engine.Ui;

/// <summary>A letter and its position: x at its left, y at its base line.</summary>
public readonly record struct Letter(ushort Glyph, byte Face, bool Heavy, float X, float Y, float Size, Colour Colour);

/// <summary>
/// Text broken into lines. Supports the tags &lt;b&gt;, &lt;color=#83FFF4&gt; and &lt;size=30&gt;. Its lists are reused, so that a running clock
/// allocates nothing.
/// </summary>
public sealed class TextLayout
{
    /// <summary>The font's heaviest weight is bold. Heavier letters are thickened, and need this much more space.</summary>
    private const float HeavyRoom = 0.018f;
    /// <summary>If the last line is shorter than this share of the widest, words from above move down to it.</summary>
    private const float Lonely = 0.4f;

    private readonly List<Letter> letters = [];
    private readonly List<(int End, float Width, float Height)> lines = [];
    private readonly List<Run> open = [];

    private record struct Run(float Size, int Weight, Colour Colour);

    public TextStyle Style { get; private set; } = new(28);
    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);
    public int Lines => lines.Count;
    public Vector2 Size { get; private set; }

    /// <param name="maxWidth">Lines are broken between words to fit this width.</param>
    /// <param name="align">Alignment of the lines to each other: 0 left, 0.5 centre, 1 right.</param>
    public void Set(string text, TextStyle style, float maxWidth = float.PositiveInfinity, float align = 0)
    {
        Style = style;
        Fill(text, style, maxWidth);
        int count = lines.Count;
        bool hasBreaks = text.Contains('\n'); // then a short line may be intended
        float widest = Widest, before = float.PositiveInfinity;
        while (count > 1 && widest < before && (hasBreaks ? lines[^1].Width : Shortest) < Lonely * widest)
        {
            Fill(text, style, widest - 1);
            if (lines.Count > count) Fill(text, style, widest); // it doesn't fit that way
            (before, widest) = (widest, Widest);
        }
        PlaceLines(align);
    }

    private float Shortest
    {
        get
        {
            float shortest = float.PositiveInfinity;
            foreach (var each in lines) shortest = MathF.Min(shortest, each.Width);
            return shortest;
        }
    }

    private float Widest
    {
        get
        {
            float widest = 0;
            foreach (var each in lines) widest = MathF.Max(widest, each.Width);
            return widest;
        }
    }

    /// <summary>The current line and its last word. If the line gets too long, this word moves to the next one.</summary>
    private struct Filling
    {
        public int Start, WordStart;
        public float X, Height, WordX;
        /// <summary>Space before the word, and at the end if nothing follows.</summary>
        public float GapBefore, GapAtEnd;
        /// <summary>The last letter, for kerning with the next one.</summary>
        public ushort Previous;
    }

    private Filling line;

    /// <summary>Each line takes as many words as fit.</summary>
    private void Fill(string text, TextStyle style, float maxWidth)
    {
        letters.Clear();
        lines.Clear();
        open.Clear();
        line = default;
        var run = new Run(style.Size, style.Weight, Colour.Clear);
        for (int i = 0; i < text.Length; i++)
        {
            char c = text[i];
            if (c == '<' && ReadTag(text, ref i, ref run, style)) continue;
            if (c == '\n')
            {
                EndLine(letters.Count, line.X - line.GapAtEnd, run.Size * style.LineHeight);
                continue;
            }
            int code = c;
            if (char.IsHighSurrogate(c) && i + 1 < text.Length) code = char.ConvertToUtf32(c, text[++i]);
            else if (style.Capitals) code = Capital(c);
            bool isGap = code is ' ' or '\u200B';
            Write(code, isGap, run, style);
            if (!isGap && line.X > maxWidth + 0.01f && line.WordStart > line.Start) TakeWordDown(run.Size * style.LineHeight);
        }
        EndLine(letters.Count, line.X - line.GapAtEnd, run.Size * style.LineHeight);
    }

    private void Write(int code, bool isGap, Run run, TextStyle style)
    {
        bool digit = style.Tabular && code is >= '0' and <= '9';
        (Letter letter, float room) = Form(code, run, style, digit, line.Previous);
        if (!isGap) letters.Add(letter with { X = line.X + letter.X });
        line.X += room;
        line.Height = MathF.Max(line.Height, run.Size * style.LineHeight);
        line.Previous = digit ? (ushort)0 : letter.Glyph;
        line.GapAtEnd = isGap ? room : 0;
        if (isGap) (line.GapBefore, line.WordStart, line.WordX) = (room, letters.Count, line.X);
    }

    private void TakeWordDown(float height)
    {
        Filling full = line;
        EndLine(full.WordStart, full.WordX - full.GapBefore, height);
        foreach (ref Letter l in CollectionsMarshal.AsSpan(letters)[full.WordStart..]) l = l with { X = l.X - full.WordX };
        (line.X, line.Height, line.Previous) = (full.X - full.WordX, height, full.Previous);
    }

    /// <param name="height">Height of an empty line.</param>
    private void EndLine(int end, float width, float height)
    {
        lines.Add((end, width, line.Height > 0 ? line.Height : height));
        line = new Filling { Start = end, WordStart = end };
    }

    /// <summary>Places a letter at the end of the line, and returns the space that it takes. All digits are as wide as the widest.</summary>
    private static (Letter Letter, float Room) Form(int code, Run run, TextStyle style, bool digit, ushort previous)
    {
        Typeface face = Typeface.Of(run.Weight);
        ushort glyph = face.Glyph(code);
        bool heavy = run.Weight > 750;
        float advance = digit ? face.WidestDigit : face.Advance(glyph);
        float kern = previous != 0 && !digit ? face.Kern(previous, glyph) : 0;
        float room = advance + kern + style.Tracking + (heavy ? HeavyRoom : 0) + (code == ' ' ? style.WordGap : 0);
        float inset = (digit ? (advance - face.Advance(glyph)) / 2 : 0) + kern + (heavy ? HeavyRoom / 2 : 0);
        return (new Letter(glyph, (byte)face.Index, heavy, inset * run.Size * style.Condense, 0, run.Size, run.Colour),
            room * run.Size * style.Condense);
    }

    /// <summary>The Turkish ı and the German ß need their own rules, independent of the machine's language.</summary>
    public static char Capital(char c) => c switch { 'ı' => 'I', 'ß' => 'ẞ', _ => char.ToUpperInvariant(c) };
    public static string Capitals(string text) => string.Create(text.Length, text, static (all, from) =>
    {
        for (int i = 0; i < all.Length; i++) all[i] = Capital(from[i]);
    });

    private void PlaceLines(float align)
    {
        float width = Widest, y = 0;
        Typeface face = Typeface.Of(Style.Weight);
        Span<Letter> all = CollectionsMarshal.AsSpan(letters);
        int from = 0;
        foreach ((int end, float lineWidth, float height) in lines)
        {
            float indent = (width - lineWidth) * align, size = height / Style.LineHeight;
            float baseLine = y + (height - (face.Ascent + face.Descent) * size) / 2 + face.Ascent * size;
            for (int i = from; i < end; i++) all[i] = all[i] with { X = all[i].X + indent, Y = baseLine };
            from = end;
            y += height;
        }
        Size = new Vector2(width, y);
    }

    private bool ReadTag(string text, ref int i, ref Run run, TextStyle style)
    {
        int end = text.IndexOf('>', i);
        if (end < 0) return false;
        ReadOnlySpan<char> tag = text.AsSpan(i + 1, end - i - 1);
        if (tag is "/b" or "/color" or "/size")
        {
            if (open.Count > 0)
            {
                run = open[^1];
                open.RemoveAt(open.Count - 1);
            }
        }
        else if (tag is "b")
        {
            open.Add(run);
            run = run with { Weight = Math.Max(700, style.Weight) };
        }
        else if (tag.StartsWith("color="))
        {
            open.Add(run);
            run = run with { Colour = ColourNamed(tag[6..]) };
        }
        else if (tag.StartsWith("size=") && float.TryParse(tag[5..], CultureInfo.InvariantCulture, out float size))
        {
            open.Add(run);
            run = run with { Size = size };
        }
        else return false;
        i = end;
        return true;
    }

    private static Colour ColourNamed(ReadOnlySpan<char> name) => name switch
    {
        "white" => Colour.White,
        "black" => Colour.Black,
        "grey" or "gray" => new Colour(0.5f, 0.5f, 0.5f),
        _ when name.StartsWith('#') && name.Length is 7 or 9 => Colour.Hex(name.ToString()),
        _ => Colour.Clear,
    };
}
