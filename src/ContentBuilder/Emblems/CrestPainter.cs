using Corvane.Dravolin.ContentBuilder.Painting;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Emblems;

/// <summary>The parts of a club's crest, as written in the team data.</summary>
public sealed record CrestRecipe(int Shape, int Pattern, string Charge, SKColor Field, SKColor Second,
    SKColor ChargeColour, SKColor Border);

/// <summary>Shapes, patterns and charges of all crests, from content/Emblems/crests.json. Coordinates go from 0 to 100.</summary>
public sealed record CrestKit(string[] Shapes, string[] Patterns, Dictionary<string, Charge> Charges);
public sealed record Charge(string Path, string? Cut);

public sealed class CrestPainter(CrestKit kit)
{
    private const int Chief = 11, Pile = 14;
    private static readonly SKColor Ink = new(0x0B, 0x13, 0x30);

    public Canvas Paint(CrestRecipe r, int size)
    {
        var canvas = new Canvas(size, size, 108);
        canvas.Skia.Translate(4, 4);
        using SKPath shape = Svg.Parse(kit.Shapes[r.Shape]);
        // On plain fields the charge needs nothing else. On busy ones it gets a disc behind it or an outline.
        bool calm = r.Pattern is 0 or Chief or Pile, disc = !calm && (r.Shape + (int)r.Field.Red + r.Field.Blue) % 2 == 0;

        canvas.Path(kit.Shapes[r.Shape], r.Border, SKColors.White, 11);
        canvas.Clipped(shape, () =>
        {
            canvas.Path(kit.Shapes[r.Shape], r.Field);
            if (kit.Patterns[r.Pattern].Length > 0) canvas.Path(kit.Patterns[r.Pattern], r.Second);
        });

        float y = Middle(r), scale = r switch
        {
            _ when disc => 0.52f,
            { Pattern: Chief } => 0.56f,
            { Pattern: Pile } => 0.50f,
            { Shape: 5 or 7 } => 0.56f,
            _ => 0.66f,
        };
        if (disc)
        {
            SKColor rim = Svg.Contrast(SKColors.White, r.Border) > 2 ? SKColors.White : r.Field;
            using SKPaint fill = Canvas.Brush(r.Border), ring = Canvas.Brush(rim);
            (ring.Style, ring.StrokeWidth) = (SKPaintStyle.Stroke, 3);
            canvas.Skia.DrawCircle(50, y, 31, fill);
            canvas.Skia.DrawCircle(50, y, 31, ring);
        }
        SKColor ground = disc ? r.Border : r.Pattern == Pile ? r.Second : r.Field;
        SKColor charge = Readable(ground, r.ChargeColour, r.Border, SKColors.White);
        SKColor? edge = calm || disc ? null
            : Svg.Contrast(r.Border, charge) > 2 ? r.Border
            : Svg.IsDark(charge) ? SKColors.White : Ink;
        canvas.At(50, y, scale, () =>
        {
            Charge c = kit.Charges[r.Charge];
            canvas.Path(c.Path, charge, edge ?? default, edge == null ? 0 : 13);
            if (c.Cut != null) canvas.Path(c.Cut, edge ?? ground);
        });

        canvas.Clipped(shape, () => canvas.Path("M-5 -5H105L-5 90Z", SKColors.White.WithAlpha(31))); // gloss
        canvas.Path(kit.Shapes[r.Shape], default, r.Border, 5);
        return canvas;
    }

    private static float Middle(CrestRecipe r) =>
        (r.Shape is 5 or 8 ? 43 : r.Shape is 3 or 11 ? 53 : 50) + (r.Pattern == Chief ? 8 : 0) - (r.Pattern == Pile ? 12 : 0);

    /// <summary>The first colour that contrasts with the background. If none does, black or white.</summary>
    private static SKColor Readable(SKColor ground, params ReadOnlySpan<SKColor> wishes)
    {
        foreach (SKColor wish in wishes)
            if (Svg.Contrast(wish, ground) >= 2.6f) return wish;
        return Svg.Contrast(SKColors.White, ground) > Svg.Contrast(Ink, ground) ? SKColors.White : Ink;
    }
}
