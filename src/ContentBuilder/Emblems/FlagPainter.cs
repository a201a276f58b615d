using System.Globalization;
using Corvane.Dravolin.ContentBuilder.Painting;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Emblems;

/// <summary>
/// Paints flags from a short text such as "h:006AA7;nord:FECC00": first the bands, then the charges. Bands are horizontal (h) or vertical (v), and
/// "*2" makes one twice as wide. A charge has a colour and sometimes a size.
/// </summary>
public sealed class FlagPainter(CrestKit kit)
{
    private float width;
    private Canvas canvas = null!;

    /// <param name="round">A disc instead of a rectangle.</param>
    public Canvas Paint(string recipe, int height, bool round)
    {
        width = round ? 100 : 132;
        canvas = new Canvas((int)MathF.Round(height * (width + 8) / 108), height, width + 8);
        canvas.Skia.Translate(4, 4);
        using var builder = new SKPathBuilder();
        if (round) builder.AddCircle(50, 50, 48);
        else builder.AddRoundRect(new SKRect(1, 1, width - 1, 99), 14, 14);
        using SKPath card = builder.Detach();
        string[] parts = recipe.Split(';');
        canvas.Clipped(card, () =>
        {
            Bands(parts[0]);
            foreach (string charge in parts[1..]) Put(charge);
            canvas.Path(Text($"M0 0H{width * 0.62f}L{width * 0.3f} 100H0Z"), SKColors.White.WithAlpha(31)); // gloss
        });
        using SKPaint rim = Canvas.Brush(SKColors.White);
        (rim.Style, rim.StrokeWidth) = (SKPaintStyle.Stroke, 6);
        canvas.Skia.DrawPath(card, rim);
        return canvas;
    }

    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);

    private static SKColor Colour(string hex) =>
        SKColor.Parse(hex.Length == 3 ? string.Concat(hex.Select(c => $"{c}{c}")) : hex);

    private void Bands(string text)
    {
        string[] colours = text[2..].Split(',');
        float[] weights = [.. colours.Select(c => c.Contains('*')
            ? float.Parse(c[(c.IndexOf('*') + 1)..], CultureInfo.InvariantCulture) : 1)];
        float at = 0, total = weights.Sum();
        for (int i = 0; i < colours.Length; i++)
        {
            SKColor colour = Colour(colours[i].Split('*')[0]);
            float share = weights[i] / total;
            if (text[0] is 'h' or 'H') canvas.Bar(0, at * 100, width, share * 100 + 0.6f, colour);
            else canvas.Bar(at * width, 0, share * width + 0.6f, 100, colour);
            at += share;
        }
    }

    private void Star(float x, float y, float radius, SKColor colour) =>
        canvas.At(x, y, radius / 38, () => canvas.Path(kit.Charges["star"].Path, colour), middleY: 52);

    private void Disc(float x, float y, float radius, SKColor colour)
    {
        using SKPaint paint = Canvas.Brush(colour);
        canvas.Skia.DrawCircle(x, y, radius, paint);
    }

    private void Draw(FormattableString path, SKColor colour) => canvas.Path(Text(path), colour);

    private void Put(string text)
    {
        string[] words = text.Split(':'), values = words[1].Split(',');
        SKColor colour = Colour(values[0]);
        float? radius = values.Length > 1 ? float.Parse(values[1], CultureInfo.InvariantCulture) * 100 : null;
        if (Outline(words[0]) is { } outline) Draw(outline, colour);
        else if (!PutRound(words[0], colour, radius) && !PutFigure(words[0], colour))
            throw new InvalidDataException($"no flag charge is called '{words[0]}'");
    }

    /// <summary>Charges that consist of a single outline in one colour.</summary>
    private FormattableString? Outline(string charge)
    {
        float w = width, x = w / 2;
        return charge switch
        {
            "dia" => $"M{x} 12L{w - 10} 50L{x} 88L10 50Z",
            "cplus" => $"M{w * 0.23f - 6} 0h12v57h-12ZM0 22H{w * 0.46f}V34H0Z",
            "cross" => $"M{x - 10} 0h20v100h-20ZM0 40H{w}V60H0Z",
            "nord" => $"M{w * 0.3f - 9} 0h18v100h-18ZM0 41H{w}V59H0Z",
            "nord2" => $"M{w * 0.3f - 4.5f} 0h9v100h-9ZM0 45.5H{w}V54.5H0Z",
            "plus" => $"M{x - 9} 22h18v19h19v18h-19v19h-18V59h-19V41h19Z",
            "tri" => $"M0 0L{w * 0.5f} 50L0 100Z",
            "salt" => $"M0 0H16L{w} 86V100H{w - 16}L0 14ZM{w} 0V14L16 100H0V86L{w - 16} 0Z",
            "bar" => $"M{x - 32} 40h64v9h-64ZM{x - 28} 62h48v-4l10 7-10 7v-4h-48Z",
            _ => null,
        };
    }

    /// <summary>Discs and stars.</summary>
    /// <param name="radius">Null: the usual one.</param>
    private bool PutRound(string charge, SKColor c, float? radius)
    {
        const float disc = 20, star = 22;
        float w = width, x = w / 2;
        switch (charge)
        {
            case "disc": Disc(x, 50, radius ?? disc, c); break;
            case "star": Star(x, 50, radius ?? star, c); break;
            case "cstar": Star(w * 0.2f, 25, 16, c); break;
            case "sunc": Disc(w * 0.23f, 28, 15, c); break;
            case "ring":
                Disc(x, 50, (radius ?? disc) + 2, c);
                Disc(x, 50, (radius ?? disc) - 2, SKColors.White);
                break;
            case "disc2":
                Disc(w * 0.4f, 50, radius ?? disc, c);
                Draw($"M{w * 0.4f - 8} 42h16v10q-2 7-8 9-6-2-8-9Z", new SKColor(0xDD, 0, 0));
                break;
            case "dots":
                for (int i = 0; i < 12; i++) Star(w * 0.46f * (i % 4 + 0.5f) / 4, 57 * (i / 4 + 0.5f) / 3, 6, c);
                break;
            case "arc":
                for (int i = -2; i <= 2; i++) Star(x + i * 14, 47 + Math.Abs(i) * 4, 7, c);
                break;
            case "stars":
                ReadOnlySpan<(float, float, float)> stars = [(0.75f, 24, 9), (0.75f, 78, 9), (0.62f, 48, 9), (0.88f, 46, 9), (0.24f, 78, 13)];
                foreach (var (sx, sy, r) in stars) Star(w * sx, sy, r, c);
                Draw($"M{w * 0.2f} 0h9v57h-9ZM0 24H{w * 0.46f}V33H0Z", SKColors.White);
                break;
            default: return false;
        }
        return true;
    }

    /// <summary>Corner fields, and charges with several parts or colours.</summary>
    private bool PutFigure(string charge, SKColor c)
    {
        float w = width, x = w / 2;
        switch (charge)
        {
            case "canton": canvas.Bar(0, 0, w * 0.46f, 57, c); break;
            case "sq": canvas.Bar(0, 0, w * 0.4f, 50, c); break;
            case "leaf": canvas.At(x, 50, 0.62f, () => canvas.Path(kit.Charges["oak"].Path, c)); break;
            case "check":
                canvas.Bar(x - 18, 26, 36, 42, SKColors.White);
                for (int i = 0; i < 16; i++)
                    if ((i % 4 + i / 4) % 2 == 0) canvas.Bar(x - 18 + i % 4 * 9, 26 + i / 4 * 10.5f, 9, 10.5f, c);
                break;
            case "sh":
                canvas.Path(Text($"M{w * 0.22f} 26h36v30q-3 16-18 22-15-6-18-22Z"), c, SKColors.White, 4);
                Draw($"M{w * 0.22f + 15} 34h6v8h8v6h-8v18h-6V48h-8v-6h8Z", SKColors.White);
                break;
            case "moon":
                Draw($"M{w * 0.5f} 27A25 25 0 1 0 {w * 0.5f} 73A20 20 0 1 1 {w * 0.5f} 27Z", c);
                Star(w * 0.62f, 50, 13, c);
                break;
            case "rays":
                canvas.At(x, 50, 1.5f, () => canvas.Path(kit.Patterns[9], c));
                Disc(x, 50, 19, new SKColor(0xD2, 0, 0));
                Disc(x, 50, 15, c);
                break;
            case "saw":
                string teeth = string.Concat(
                    Enumerable.Range(0, 5).Select(i => Text($"L{w * 0.42f} {i * 20 + 10}L{w * 0.3f} {i * 20 + 20}")));
                canvas.Path(Text($"M{w * 0.3f} 0") + teeth + "H0V0Z", c);
                break;
            case "yin":
                Disc(x, 50, 24, new SKColor(0x0F, 0x64, 0xCD));
                Draw($"M{x - 24} 50a24 24 0 0 1 48 0 12 12 0 0 1-24 0 12 12 0 0 0-24 0Z", c);
                break;
            default: return false;
        }
        return true;
    }
}
