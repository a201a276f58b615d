/*
 * Paints striped, ringed and wavy patterns through the drawing calls of the Cloth it is given.
 * Each method stands alone and is reached through its entry in Motif.All. Shapes are laid down
 * from back to front, so the order of calls decides what stays visible. No method here draws
 * random numbers.
 */
namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>Stripes of all kinds.</summary>
internal static class Bands
{
    public static void Belts(Cloth c)
    {
        c.Bar(c.Second, -103, 66, 206, 40);
        c.Bar(c.Third, -103, 78, 206, 16);
    }

    /// <summary>A sailor's shirt with a heart.</summary>
    public static void Breton(Cloth c)
    {
        for (float y = 34; y < Cloth.High; y += 17) c.Bar(c.Second, -103, y, 206, 7.5f);
        if (!c.IsBack) c.At(34, 62, 0, 0.9f, () => c.Draw(c.Third, "M0 14C-14 4-14-9-6-10C-2-10 0-7 0-5C0-7 2-10 6-10C14-9 14 4 0 14Z"));
    }

    public static void Candy(Cloth c)
    {
        for (float x = -360; x < 260; x += 26) c.Shape(c.Second, x, 225, x + 9, 225, x + 159, -5, x + 150, -5);
    }

    /// <summary>
    /// Five colours spread evenly over y 25 to 205. First stands twice, so it stays plain down to
    /// 70, and Second is reached at 160.
    /// </summary>
    public static void Fade(Cloth c) => c.Fade(c.First, c.First, Canvas.Mix(c.First, c.Second, 0.6f), c.Second, c.Third);

    public static void Pinstripes(Cloth c)
    {
        for (float x = -98; x < 100; x += 14) c.Bar(c.Second, x - 0.9f, -3, 1.8f, 226);
    }

    public static void Rings(Cloth c)
    {
        // Each smaller disc covers the middle of the one before, which leaves rings. Drawn in
        // another order, the largest would hide the rest.
        c.Disc(c.Third, 0, 98, 62);
        c.Disc(c.First, 0, 98, 48);
        c.Disc(c.Second, 0, 98, 34);
        c.Disc(c.First, 0, 98, 18);
    }

    /// <summary>Arms that spiral out from the centre of the chest.</summary>
    public static void Swirl(Cloth c)
    {
        for (int arm = 0; arm < 5; arm++)
        {
            var outer = new List<float>();
            var inner = new List<float>();
            for (float t = 0; t <= 1; t += 0.025f)
            {
                float r = 3 + 190 * MathF.Pow(t, 1.5f), turn = arm * MathF.Tau / 5 + 3.6f * t, thick = 0.10f + 0.42f * t;
                outer.AddRange([r * MathF.Cos(turn), 100 + r * MathF.Sin(turn)]);
                // Pairs go in at the front, so this edge runs back from the rim to the centre and
                // the joined outline doesn't cross itself.
                inner.InsertRange(0, [r * MathF.Cos(turn + thick), 100 + r * MathF.Sin(turn + thick)]);
            }
            c.Shape(arm % 2 == 0 ? c.Second : c.Third, [.. outer, .. inner]);
        }
    }

    public static void Tartan(Cloth c)
    {
        for (float at = -96; at < 230; at += 56)
        {
            c.Bar(c.Second.WithAlpha(170), at, -3, 24, 226);
            c.Bar(c.Second.WithAlpha(170), -103, at, 206, 24);
        }
        // A second loop, so that the thin lines lie on top of all the wide bands.
        for (float at = -96; at < 230; at += 56)
        {
            c.Bar(c.Third.WithAlpha(210), at + 38, -3, 2.6f, 226);
            c.Bar(c.Third.WithAlpha(210), -103, at + 38, 206, 2.6f);
        }
    }

    /// <summary>Waves up to the chest.</summary>
    public static void Waves(Cloth c)
    {
        for (int i = 0; i < 6; i++)
        {
            float y = 92 + i * 24;
            var wave = new List<float>();
            for (float x = -104; x <= 104; x += 4) wave.AddRange([x, y + 7 * MathF.Sin(x / 13 + i * 1.9f)]);
            var colour = i % 2 == 0 ? c.Second : c.First;
            c.Shape(i == 0 ? c.Third : colour, [.. wave, 104, 225, -104, 225]);
            // The same wave 6 lower (odd indexes are y) leaves a crest of Third above it.
            if (i == 0) c.Shape(c.Second, [.. wave.Select((v, k) => k % 2 == 1 ? v + 6 : v), 104, 225, -104, 225]);
        }
    }

    /// <summary>The line of an earthquake recorder.</summary>
    public static void Zigzag(Cloth c)
    {
        for (int row = 0; row < 3; row++)
        {
            var line = new List<float>();
            for (int i = 0; i <= 26; i++)
            {
                // The sign alternates with i, and the swing fades from 34 at the centre to about
                // 0.5 at x = 104. Row 2 keeps 44% of it.
                float x = -104 + i * 8, height = (i % 2 * 2 - 1) * 34 * MathF.Exp(-x * x / 2600) * (1 - 0.28f * row);
                line.AddRange([x, 84 + row * 34 + height]);
            }
            c.Line(row == 1 ? c.Third : c.Second, row == 1 ? 4 : 7, [.. line]);
        }
    }
}
