/*
 * Paints shirts that imitate clothing, a brush stroke, paint splashes, a toothed mouth or wings.
 * Cloth.Twice mirrors whatever is symmetric, and IsBack either selects a simpler back or flips x,
 * so that a motif stays on the same side of the body. Brush and Splash draw from the cloth's
 * seeded Dice, so adding, dropping or reordering a Chance call changes everything painted after
 * it. Laurel borrows its star from Skies.
 */
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>Shirts that look like something else.</summary>
internal static class Costume
{
    /// <summary>A guard's uniform, with gold cords between the buttons.</summary>
    public static void Braid(Cloth c)
    {
        if (c.IsBack)
        {
            c.Twice(() => c.Line(c.Second, 4, 50, -4, 22, 120, 30, 226));
            return;
        }
        for (int i = 0; i < 7; i++)
        {
            // The cords get shorter towards the hem, from x = 60 at the top to 33 at the seventh.
            float y = 46 + i * 24, wide = 60 - i * 4.5f;
            c.Twice(() =>
            {
                c.Line(c.Second, 5, 4, y, wide, y - 5);
                c.Ring(c.Second, wide + 4, y - 6, 5, 3.4f);
                c.Disc(c.Third, 9, y, 4.6f);
            });
        }
        c.Line(c.Second, 2.6f, 0, 30, 0, 226);
    }

    /// <summary>A stroke of a broad brush with wet paint.</summary>
    public static void Brush(Cloth c)
    {
        float side = c.IsBack ? -1 : 1;
        c.At(0, 106, side * 38, 1, () =>
        {
            for (int hair = 0; hair < 44; hair++)
            {
                // Distance from the middle hair, 0 to 1. It shortens the stroke's end: the middle
                // hair loses at most 21, the outermost up to 91, which frays the edges.
                float y = -30 + hair * 1.4f, dry = MathF.Abs(hair - 21) / 22f;
                (float from, float to) = (-136 - c.Chance(0, 12), 118 - c.Chance(0, 70) * (0.3f + dry));
                c.Line(Canvas.Mix(c.Second, SKColors.Black, c.Chance(0, 0.16f)), c.Chance(1.4f, 2.4f), from, y, to, y + c.Chance(-1, 1));
            }
        });
        for (int i = 0; i < 18; i++) c.Disc(c.Third, c.Chance(10, 92) * side, c.Chance(128, 212), c.Chance(0.7f, 2.6f));
    }

    /// <summary>A laurel wreath, for winners.</summary>
    public static void Laurel(Cloth c)
    {
        for (float x = -98; x < 100; x += 12) c.Bar(c.Second.WithAlpha(110), x, -3, 3, 226);
        if (c.IsBack) return;
        c.Twice(() =>
        {
            for (int i = 0; i < 8; i++)
            {
                // The angle counts from the bottom of the circle, so the leaves climb from there
                // to about 133 degrees and leave the wreath open at the top.
                float turn = 0.16f + i * 0.31f;
                (float sine, float cosine) = MathF.SinCos(turn);
                // Two leaves per step, tilted 40 degrees to either side of the circle's tangent.
                foreach (int aside in (ReadOnlySpan<int>)[-1, 1])
                    c.At(46 * sine, 104 + 46 * cosine, 90 - turn * 180 / MathF.PI + aside * 40, 1.1f - i * 0.05f,
                        () => c.Draw(c.Third, "M0 3C-7-5-6-15 0-24C6-15 7-5 0 3Z"));
            }
        });
        Skies.Star(c, c.Third, 0, 102, 25);
    }

    public static void Splash(Cloth c)
    {
        (float X, float Y, float Size)[] hits = [(-48, 66, 26), (40, 116, 30), (-30, 168, 24), (74, 46, 18), (82, 190, 20), (-90, 130, 17)];
        for (int hit = 0; hit < hits.Length; hit++)
        {
            (float x, float y, float size) = hits[hit];
            SKColor paint = hit % 2 == 0 ? c.Second : c.Third;
            c.Disc(paint, x, y, size * 0.72f);
            for (int i = 0; i < 20; i++)
            {
                (float sine, float cosine) = MathF.SinCos(c.Chance(0, MathF.Tau));
                float far = size * c.Chance(0.7f, 1.9f), drop = size * c.Chance(0.04f, 0.17f);
                // Only every other drop gets a thread, which stops at three quarters of the way
                // and is thinner than the drop.
                if (i % 2 == 0) c.Line(paint, drop * 1.5f, x, y, x + cosine * far * 0.75f, y + sine * far * 0.75f);
                c.Disc(paint, x + cosine * far, y + sine * far, drop);
            }
        }
    }

    public static void Teeth(Cloth c)
    {
        if (c.IsBack)
        {
            c.Shape(Canvas.Mix(c.First, SKColors.Black, 0.3f), -34, 214, 8, 36, 44, 214);
            return;
        }
        c.Draw(c.Third, "M-104 118C-50 152 50 152 104 118V214C50 196-50 196-104 214Z");
        for (int i = -5; i < 5; i++)
        {
            float left = i * 20, right = left + 20, middle = left + 10;
            c.Shape(c.Second, left, Upper(left), right, Upper(right), middle, Upper(middle) + 26);
            // Shifted by half a tooth, so the lower tips rise between the upper ones.
            c.Shape(c.Second, left - 10, Lower(left - 10), left + 10, Lower(left + 10), left, Lower(left) - 22);
        }
        c.Twice(() =>
        {
            c.Disc(c.Second, 34, 84, 7);
            c.Disc(new SKColor(0x10, 0x14, 0x2E), 33, 85, 4);
            for (int i = 0; i < 3; i++) c.Line(Canvas.Mix(c.First, SKColors.Black, 0.35f), 2.4f, 70 + i * 7, 78, 66 + i * 7, 106);
        });

        // Upper and Lower follow the two curves of the mouth drawn above, so that the teeth sit on
        // its edge: 143 at the centre, about 117 at x = 104. Change them together with that path.
        static float Upper(float x) => 143 - x * x / 420;
        static float Lower(float x) => 200 + x * x / 900;
    }

    public static void Wings(Cloth c) => c.Twice(() =>
    {
        // The longest feathers come first, so the shorter rows cover their roots.
        for (int row = 2; row >= 0; row--)
            for (int i = 7 - row; i >= 0; i--)
            {
                SKColor colour = Canvas.Mix(c.Second, c.Third, row == 0 ? 1 : row == 1 ? 0.5f : 0);
                float length = (row == 2 ? 88 : row == 1 ? 58 : 32) * (1 - i * 0.05f);
                c.At(5 + i * 1.2f, 104 + i * 4.5f, 24 + i * 15 + row * 2, 1, () =>
                {
                    // A slightly larger shape, tinted towards First, stays visible as a rim around
                    // the feather drawn next. Invariant formatting keeps the decimal point that
                    // SVG path data needs.
                    c.Draw(Canvas.Mix(colour, c.First, 0.4f),
                        FormattableString.Invariant(
                            $"M-8 0C-10 {-length * 0.6f} -7 {-length} 1 {-length - 5}C9 {-length * 0.9f} 9 {-length * 0.5f} 8 0Z"));
                    c.Draw(colour, FormattableString.Invariant(
                        $"M-6 0C-8 {-length * 0.6f} -5 {-length * 0.95f} 1 {-length}C7 {-length * 0.85f} 7 {-length * 0.5f} 6 0Z"));
                });
            }
    });
}
