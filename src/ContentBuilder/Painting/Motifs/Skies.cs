/*
 * Paints skies: northern lights, lightning, comets, stars, ice crystals, sunrays, mountains and a
 * city. Layers go from far to near, so later calls cover earlier ones. Star is the shared helper,
 * used here by Comet, Galaxy and Stars and by Costume.Laurel. Aurora, Comet, Galaxy and Skyline
 * take numbers from the cloth's seeded Dice, and inserting a Chance call shifts everything drawn
 * after it.
 */
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>Patterns of the sky.</summary>
internal static class Skies
{
    /// <summary>Northern lights.</summary>
    public static void Aurora(Cloth c)
    {
        for (int curtain = 0; curtain < 3; curtain++)
        {
            SKColor light = curtain == 1 ? c.Third : c.Second;
            for (float x = -110; x < 110; x += 3.6f)
            {
                // The wavy lower edge of the curtain. Each curtain hangs 44 higher than the one
                // before, and every strip gets its own random height.
                float foot = 178 - curtain * 44 + 18 * MathF.Sin(x / 24 + curtain * 2.3f) + x * 0.14f, height = c.Chance(26, 84);
                // Seven pieces per strip fade from alpha 230 at the foot to 32 at the top. The
                // extra 0.4 closes the gaps between them.
                for (int i = 0; i < 7; i++)
                    c.Bar(light.WithAlpha((byte)(230 - i * 33)), x, foot - height * (i + 1) / 7, 2.9f, height / 7 + 0.4f);
            }
        }
        for (int i = 0; i < 34; i++) c.Disc(SKColors.White.WithAlpha(200), c.Chance(-98, 98), c.Chance(4, 64), c.Chance(0.4f, 1.1f));
    }

    /// <summary>From the right shoulder to the left hip.</summary>
    public static void Bolt(Cloth c)
    {
        float side = c.IsBack ? -1 : 1;
        float[] bolt = [-62, -8, 2, -8, -14, 62, 28, 62, 2, 118, 44, 118, 34, 228, 6, 146, -28, 146, -6, 92, -46, 92];
        // Even indexes are x, so only these are flipped for the back.
        float[] placed = [.. bolt.Select((v, i) => i % 2 == 0 ? v * side : v)];
        // A wide, faint outline makes the glow. The bolt is filled afterwards and covers its inner
        // half.
        c.Line(c.Second.WithAlpha(70), 12, [.. placed, placed[0], placed[1]]);
        c.Shape(c.Second, placed);
    }

    public static void Comet(Cloth c)
    {
        for (int i = 0; i < 46; i++) c.Disc(c.Third.WithAlpha(190), c.Chance(-98, 98), c.Chance(4, 216), c.Chance(0.5f, 1.5f));
        float side = c.IsBack ? -1 : 1;
        c.At(22 * side, 72, side * 38, 1, () =>
        {
            // Longest and palest first. The shorter, stronger layers on top make the tail fade out
            // with distance.
            for (int i = 9; i >= 0; i--)
            {
                float spread = 5 + i * 2.3f, far = 18 + i * 21;
                c.Shape(Canvas.Mix(c.Second, c.First, i / 11f), -14, -4, 14, -4, spread, far, -spread, far);
            }
            Star(c, c.Second, 0, 0, 27, 0.48f);
            Star(c, c.Third, 0, 0, 13, 0.48f);
        });
    }

    /// <summary>
    /// Corners alternate between radius and radius * waist, starting with a tip that points up. A
    /// smaller waist gives thinner rays. With no points there would be no corners, and Cloth.Walk
    /// needs at least one.
    /// </summary>
    internal static void Star(Cloth c, SKColor colour, float x, float y, float radius, float waist = 0.45f, int points = 5)
    {
        var corners = new List<float>();
        for (int i = 0; i < points * 2; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.PI / points);
            float r = i % 2 == 0 ? radius : radius * waist;
            corners.AddRange([x + sine * r, y - cosine * r]);
        }
        c.Shape(colour, [.. corners]);
    }

    /// <summary>Ice crystals on a window.</summary>
    public static void Frost(Cloth c)
    {
        (float X, float Y, float Size)[] crystals =
            [(-42, 58, 44), (38, 122, 36), (-58, 150, 28), (66, 48, 24), (4, 196, 30), (84, 176, 26), (-92, 96, 22), (10, 30, 16), (-14, 112, 13)];
        for (int i = 0; i < crystals.Length; i++)
        {
            (float x, float y, float size) = crystals[i];
            SKColor ice = i % 3 == 1 ? c.Third : c.Second;
            // An arm is drawn 40 long, so the scale makes size its real length. The 17 degrees per
            // crystal keep them from all standing alike.
            for (int arm = 0; arm < 6; arm++) c.At(x, y, arm * 60 + i * 17, size / 40, () =>
            {
                c.Line(ice, 3.2f, 0, 0, 0, -40);
                foreach (float at in (ReadOnlySpan<float>)[-14, -24, -33])
                {
                    // Side branches get shorter towards the tip: about 11, 8 and 6.
                    float branch = 15 + at * 0.28f;
                    c.Line(ice, 2.4f, -branch, at - branch * 0.8f, 0, at, branch, at - branch * 0.8f);
                }
            });
        }
    }

    public static void Galaxy(Cloth c)
    {
        for (int i = 0; i < 30; i++)
        {
            // Position on a diagonal from the lower left to the upper right. The scatter around it
            // forms the band, and the next loop repeats this with a narrower, brighter core.
            float along = c.Chance(-1, 1);
            c.Disc((i % 3 == 0 ? c.Third : c.Second).WithAlpha(80), along * 96 + c.Chance(-14, 14),
                110 - along * 78 + c.Chance(-26, 26), c.Chance(12, 30), 9);
        }
        for (int i = 0; i < 16; i++)
        {
            float along = c.Chance(-1, 1);
            c.Disc(Canvas.Mix(c.Third, SKColors.White, 0.6f).WithAlpha(110),
                along * 80 + c.Chance(-6, 6), 110 - along * 66 + c.Chance(-8, 8), c.Chance(4, 11), 5);
        }
        for (int i = 0; i < 130; i++)
            c.Disc(SKColors.White.WithAlpha((byte)c.Chance(110, 255)), c.Chance(-100, 100), c.Chance(0, 220), c.Chance(0.3f, 1.3f));
        for (int i = 0; i < 7; i++) Star(c, SKColors.White, c.Chance(-84, 84), c.Chance(20, 204), c.Chance(4, 7), 0.16f, 4);
    }

    public static void Peaks(Cloth c)
    {
        c.Disc(c.Third, 34, 74, 17);
        Range(Canvas.Mix(c.First, c.Second, 0.45f), 0.55f, (-104, 150), (-74, 108), (-50, 138), (-12, 92), (26, 142), (62, 104), (104, 152));
        Range(c.Second, 1, (-104, 196), (-66, 136), (-38, 172), (8, 114), (48, 178), (80, 144), (104, 186));

        void Range(SKColor rock, float snow, params (float X, float Y)[] ridge)
        {
            c.Shape(rock, [.. ridge.SelectMany(p => new[] { p.X, p.Y }), 104, 225, -104, 225]);
            // Odd entries are peaks and their neighbours the feet, so a ridge must begin and end
            // with a foot.
            for (int i = 1; i < ridge.Length; i += 2)
            {
                (float x, float y) = ridge[i];
                (float left, float right) = (Slope(ridge[i - 1]), Slope(ridge[i + 1]));
                float low = 22 * (0.6f + snow * 0.4f);
                c.Shape(Canvas.Mix(rock, c.Third, 0.45f + snow * 0.55f), x, y - 0.5f,
                    x + right * low, y + low, x + right * low * 0.45f, y + low * 0.72f,
                    x + 1, y + low * 1.15f, x + left * low * 0.4f, y + low * 0.7f, x + left * low, y + low);

                // Sideways distance per unit of height, which puts the snow's outer corners on the
                // ridge line. From peak (8, 114) to foot (48, 178) it is 0.625, so 22 further down
                // the edge is at 21.75. A foot must lie lower than its peak.
                float Slope((float X, float Y) foot) => (foot.X - x) / (foot.Y - y);
            }
        }
    }

    public static void Rays(Cloth c)
    {
        // The half circle has 21 equal parts and every other one is painted, so it begins and ends
        // with a ray. A radius of 300 reaches past the shoulders.
        for (int i = 0; i < 22; i += 2)
        {
            float from = MathF.PI * i / 21, to = MathF.PI * (i + 1) / 21;
            c.Shape(c.Second, 0, 196, 300 * MathF.Cos(from), 196 - 300 * MathF.Sin(from), 300 * MathF.Cos(to), 196 - 300 * MathF.Sin(to));
        }
        c.Disc(c.First, 0, 196, 50);
        c.Disc(c.Second, 0, 196, 42);
        c.Bar(c.First, -103, 196, 206, 28);
    }

    /// <summary>A city late in the evening, with lit windows.</summary>
    public static void Skyline(Cloth c)
    {
        if (!c.IsBack) c.Disc(c.Third, 44, 62, 13);
        float x = -104;
        for (int i = 0; x < 104; i++)
        {
            // Houses near the centre are up to 16 taller.
            float width = c.Chance(13, 25), top = c.Chance(98, 164) - 16 * MathF.Exp(-x * x / 900);
            c.Bar(c.Second, x, top, width + 0.5f, 225 - top);
            // The mast rises 17 but is 18 long, so it overlaps the roof.
            if (i % 3 == 1) c.Bar(c.Second, x + width / 2 - 1, top - 17, 2, 18);
            // Windows keep clear of both walls. Their number depends on the random width, so the
            // width also affects every later draw.
            for (float wx = x + 3; wx < x + width - 4; wx += 5.2f)
                for (float wy = top + 5; wy < 220; wy += 8)
                    if (c.Chance(0, 1) < 0.48f) c.Bar(c.Third, wx, wy, 2.8f, 4);
            x += width;
        }
    }

    public static void Stars(Cloth c)
    {
        for (int row = 0; row < 7; row++)
            for (int column = -3; column <= 3; column++)
            {
                // Stars are largest near (0, 96): about 12.1 at (0, 80), but only 5.4 at (-99,
                // 22).
                float x = column * 33 + (row & 1) * 16.5f, y = 22 + row * 29, size = 5 + 7.5f * MathF.Exp(-((x * x) + (y - 96) * (y - 96)) / 5200);
                Star(c, (row + column) % 3 == 0 ? c.Third : c.Second, x, y, size);
            }
    }
}
