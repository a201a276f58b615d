/*
 * Paints plants, fire, animal coats, feathers, a cobweb and marble, mostly by repeating one small
 * shape with varied place, turn and size. Local functions hold the repeated part: Flower, Tongues,
 * Vein and Point. Blossom and Web flip x on the back so that the motif stays on the same side of
 * the body. Except in Feathers, Flames and Web, details come from the cloth's seeded Dice, so a
 * changed number or order of Chance calls alters all that follows.
 */
using System.Globalization;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>Patterns of plants, fire, animals and stone.</summary>
internal static class Nature
{
    /// <summary>A branch from the left hip to the right shoulder.</summary>
    public static void Blossom(Cloth c)
    {
        float side = c.IsBack ? -1 : 1;
        c.At(0, 0, 0, 1, () =>
        {
            // Each part of the branch starts where the thicker one ended, at (26, 140) and (-44,
            // 88), and the twigs start on it. Move a joint in all lines that share it.
            c.Line(c.Third, 8, 96 * side, 214, 66 * side, 168, 26 * side, 140);
            c.Line(c.Third, 5.5f, 26 * side, 140, -12 * side, 104, -44 * side, 88);
            c.Line(c.Third, 3.5f, -44 * side, 88, -66 * side, 58, -78 * side, 30);
            c.Line(c.Third, 3.5f, 40 * side, 150, 46 * side, 108, 62 * side, 84);
            c.Line(c.Third, 3, -12 * side, 104, -8 * side, 72, 8 * side, 52);
            c.Line(c.Third, 3, 26 * side, 140, -10 * side, 150, -36 * side, 146);
        });
        (float X, float Y, float Size)[] flowers =
        [
            (-78, 30, 11), (-62, 62, 14), (-42, 88, 12), (8, 50, 13), (-8, 76, 9),
            (62, 82, 14), (46, 112, 10), (-12, 106, 10), (-38, 146, 12), (20, 142, 13),
            (72, 172, 12), (90, 204, 10),
        ];
        // After the branches, so that the flowers cover the twigs. Only x is flipped for the back.
        foreach ((float x, float y, float size) in flowers) Flower(x * side, y, size);
        for (int i = 0; i < 12; i++) c.Disc(c.Second.WithAlpha(200), c.Chance(-90, 90), c.Chance(90, 212), c.Chance(1.4f, 2.8f));

        void Flower(float x, float y, float size)
        {
            for (int petal = 0; petal < 5; petal++)
                c.At(x, y, petal * 72 + x, size / 10, () =>
                {
                    c.Draw(c.Second, "M0 0C-7-3-7-11-1.5-10.5L0-9L1.500-10.5C7-11 7-3 0 0Z");
                    c.Line(Canvas.Mix(c.Second, SKColors.White, 0.55f), 1.2f, 0, -2, 0, -6.5f);
                });
            c.Disc(c.Third, x, y, size * 0.17f);
        }
    }

    public static void Camo(Cloth c)
    {
        SKColor[] tones = [c.Second, c.Third, Canvas.Mix(c.First, SKColors.Black, 0.35f)];
        for (int blot = 0; blot < 42; blot++)
        {
            float x = c.Chance(-100, 100), y = c.Chance(0, 220), size = c.Chance(7, 13);
            // Six discs, scattered more sideways than up and down, merge into one wide, flat blot.
            for (int i = 0; i < 6; i++) c.Disc(tones[blot % 3], x + c.Chance(-17, 17), y + c.Chance(-7, 7), size * c.Chance(0.5f, 0.95f));
        }
    }

    /// <summary>The eyes of peacock feathers.</summary>
    public static void Feathers(Cloth c)
    {
        for (int row = 0; row < 6; row++)
            for (int column = -3; column <= 3; column++)
            {
                float x = column * 34 + (row & 1) * 17, y = 58 + row * 30;
                // Feathers lean outwards the further they are from the centre, about 16 degrees at
                // x = 102, and grow from 0.62 to 0.97 towards the hem.
                c.At(x, y, x * 0.16f, 0.62f + row * 0.07f, () =>
                {
                    c.Line(c.Second, 2, 0, 0, 0, 34);
                    c.Draw(c.Second, "M0-24C14-22 19-6 14 6C10 16 4 20 0 24C-4 20-10 16-14 6C-19-6-14-22 0-24Z");
                    c.Disc(c.Third, 0, -6, 11);
                    c.Disc(Canvas.Mix(c.First, SKColors.Black, 0.2f), 0, -6, 7.5f);
                    c.Disc(c.Second, 0, -4, 3.6f);
                });
            }
    }

    public static void Flames(Cloth c)
    {
        // Three layers from back to front. All use the same places and lengths, so each lower,
        // narrower flame lies inside the one before: the tallest tips are at about 69 and 161 in
        // the first and last layer.
        Tongues(c.Second, 0, 118, 0);
        Tongues(Canvas.Mix(c.Second, c.Third, 0.5f), 9, 84, 3);
        Tongues(c.Third, 16, 52, 6);

        void Tongues(SKColor colour, float lower, float height, float narrower)
        {
            float[] lengths = [0.62f, 0.95f, 0.55f, 1, 0.7f, 1.08f, 0.6f, 0.9f, 0.66f];
            for (int i = 0; i < lengths.Length; i++)
            {
                float x = -100 + i * 25, tip = 205 + lower - height * lengths[i] * 1.15f, half = 17 - narrower, bend = i % 2 == 0 ? 8 : -8;
                c.Draw(colour, string.Create(CultureInfo.InvariantCulture,
                    $"M{x - half} 226C{x - half - 4} {190 + lower} {x - bend} {(190 + tip) / 2} {x + bend} {tip}"
                    + $"C{x + bend * 0.4f} {(200 + tip) / 2} {x + half + 6} {186 + lower} {x + half} 226Z"));
            }
            // Joins the flames at the bottom. In the last layer they are 22 wide but 25 apart.
            c.Bar(colour, -103, 206 + lower, 206, 24);
        }
    }

    public static void Leaves(Cloth c)
    {
        SKColor[] greens = [c.Second, Canvas.Mix(c.Second, c.First, 0.45f), Canvas.Mix(c.Second, SKColors.White, 0.18f)];
        for (int i = 0; i < 26; i++)
        {
            // Leaves 4, 13 and 22 get the accent colour, the others take turns with three greens.
            SKColor green = i % 9 == 4 ? c.Third : greens[i % 3];
            // Steps of 37, wrapped at 190, scatter the leaves sideways while y moves down evenly:
            // i = 5 gives 93, i = 6 gives -60, before the random offset.
            float x = -92 + i * 37 % 190 + c.Chance(-8, 8), y = 6 + i * 8.2f + c.Chance(-8, 8);
            c.At(x, y, c.Chance(0, 360), c.Chance(0.8f, 1.25f), () =>
            {
                c.Draw(green, "M0 30C-20 14-20-14 0-34C20-14 20 14 0 30Z");
                SKColor rib = Canvas.Mix(green, c.First, 0.6f);
                c.Line(rib, 1.8f, 0, 34, 0, -28);
                // Side ribs as V shapes that meet on the middle rib, 24 wide at k = 0 and 16 at k
                // = 2.
                for (int k = -1; k < 3; k++) c.Line(rib, 1.3f, -12 + MathF.Abs(k) * 2, k * 9 - 9, 0, k * 9, 12 - MathF.Abs(k) * 2, k * 9 - 9);
            });
        }
    }

    /// <summary>White stone with veins of gold.</summary>
    public static void Marble(Cloth c)
    {
        for (int i = 0; i < 9; i++) Vein(c.Third, c.Chance(5, 13), 20);
        // The thin veins come last and lie over the broad ones.
        for (int i = 0; i < 5; i++) Vein(c.Second, c.Chance(1.8f, 3.4f), 14);

        void Vein(SKColor colour, float width, int steps)
        {
            (float x, float y, float turn) = (c.Chance(-110, 40), -8, c.Chance(0.5f, 1.2f));
            // Ends below the hem or after twice the given steps, whichever comes first.
            for (int i = 0; i < steps * 2 && y < 228; i++)
            {
                // Between 0.1 and 1.5 radians sine and cosine are both positive, so a vein wanders
                // but always moves down and to the right.
                turn = Math.Clamp(turn + c.Chance(-0.5f, 0.5f), 0.1f, 1.5f);
                (float nextX, float nextY) = (x + MathF.Cos(turn) * 13, y + MathF.Sin(turn) * 13);
                c.Line(colour, width * c.Chance(0.55f, 1.15f), x, y, nextX, nextY);
                if (c.Chance(0, 1) < 0.16f) c.Line(colour, width * 0.45f, nextX, nextY, nextX - c.Chance(8, 22), nextY + c.Chance(8, 22));
                (x, y) = (nextX, nextY);
            }
        }
    }

    /// <summary>
    /// Twice runs this code two times and each run draws new numbers, so the halves are alike but
    /// no exact mirror images.
    /// </summary>
    public static void Tiger(Cloth c) => c.Twice(() =>
    {
        for (int i = 0; i < 11; i++)
        {
            // Where the stripe's tip ends, measured from the centre. Even stripes come as near as
            // 6, odd ones stop at 26 or more, which makes them interlock.
            float y = 14 + i * 19.5f + c.Chance(-3, 3), reach = (i % 2 == 0 ? 6 : 26) + c.Chance(0, 12),
                thick = c.Chance(6, 9), sag = c.Chance(6, 15);
            c.Draw(c.Second, string.Create(CultureInfo.InvariantCulture,
                $"M104 {y - thick}C{76} {y - thick} {reach + 34} {y + sag - 3} {reach} {y + sag}"
                + $"C{reach + 30} {y + sag + 8} {74} {y + thick + 4} 104 {y + thick}Z"));
        }
    });

    /// <summary>A cobweb that hangs from the right shoulder.</summary>
    public static void Web(Cloth c)
    {
        float side = c.IsBack ? 1 : -1, x = 66 * side, y = 8;
        float[] spokes = [8, 26, 44, 62, 80, 98, 118, 140, 164];
        // The pattern "is var" matches every value and serves only to name the end point.
        foreach (float spoke in spokes)
            if (Point(spoke, 330) is var end) c.Line(c.Second, 1.5f, x, y, end.X, end.Y);
        for (int ring = 1; ring < 11; ring++)
            for (int i = 0; i + 1 < spokes.Length; i++)
            {
                // The square makes the gaps between rings grow outwards: the first lies at 15.9,
                // the tenth at 258.
                float r = 8 + ring * ring * 1.9f + ring * 6;
                // The control point lies at 86% of the radius, which pulls each thread towards the
                // corner of the web.
                SKPoint a = Point(spokes[i], r), b = Point(spokes[i + 1], r), sag = Point((spokes[i] + spokes[i + 1]) / 2, r * 0.86f);
                c.Trace(c.Second, 1.5f, FormattableString.Invariant($"M{a.X} {a.Y}Q{sag.X} {sag.Y} {b.X} {b.Y}"));
            }

        // 0 degrees points from the shoulder towards the centre, 90 straight down, on either side
        // of the shirt.
        SKPoint Point(float degrees, float r) =>
            new(x - side * MathF.Cos(degrees * MathF.PI / 180) * r, y + MathF.Sin(degrees * MathF.PI / 180) * r);
    }
}
