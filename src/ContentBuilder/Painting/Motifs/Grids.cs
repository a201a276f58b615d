/*
 * Paints patterns built from rows and columns of cells: squares, diamonds, hexagons, dots, discs
 * and uneven triangles. Facets and Mosaic share one path: Triangles asks Shaken for a distorted
 * grid and hands each triangle to their callback. Several methods use the cloth's seeded Dice, so
 * the order and number of Chance calls are part of the result. Where cells overlap, the loop
 * direction decides which one lies on top.
 */
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Painting.Motifs;

/// <summary>Patterns that consist of cells.</summary>
internal static class Grids
{
    public static void Checks(Cloth c)
    {
        const float side = 30;
        // Eight rows and columns of 30 reach from -120 to 120 and down to 240, past every edge of
        // the shirt.
        for (int row = 0; row < 8; row++)
            for (int column = -4; column < 4; column++)
                if ((row + column) % 2 == 0) c.Bar(c.Second, column * side, row * side, side, side);
    }

    /// <summary>A circuit board: its tracks start at the left hip and end in contacts.</summary>
    public static void Circuit(Cloth c)
    {
        for (int i = 0; i < 13; i++)
        {
            // Each track rises to turn, goes aside at 45 degrees and then runs straight to a
            // random end. For i = 1 it climbs at x = -82 to 187, then slants to (-92, 177).
            float x = -98 + i * 16, turn = 196 - i * 9, end = c.Chance(44, 120), aside = i % 3 == 0 ? 14 : i % 3 == 1 ? -10 : 6;
            c.Line(c.Second, 2.4f, x, 224, x, turn, x + aside, turn - MathF.Abs(aside), x + aside, end);
            // The centre lies one radius above the track's end, so the line meets the ring and
            // doesn't cross it.
            c.Ring(c.Second, x + aside, end - 4, 4, 2.4f);
        }
    }

    public static void Diamonds(Cloth c)
    {
        for (int row = -1; row < 6; row++)
            for (int column = -3; column <= 3; column++)
            {
                // Odd columns sit half a diamond lower. The & gives 1 for negative odd columns
                // too, where % would give -1.
                float x = column * 38, y = row * 52 + (column & 1) * 26;
                c.Shape((row + column) % 2 == 0 ? c.Second : c.Third, x, y, x + 19, y + 26, x, y + 52, x - 19, y + 26);
            }
        for (int i = -9; i < 9; i++)
        {
            // 171 across on 234 down is the slope of a diamond's edge (19 on 26), so these lines
            // run parallel to the edges.
            c.Line(c.First, 2.2f, i * 38, -8, i * 38 + 171, 226);
            c.Line(c.First, 2.2f, i * 38, -8, i * 38 - 171, 226);
        }
    }

    /// <summary>Corner points of uneven triangles: a grid with random offsets.</summary>
    private static SKPoint[,] Shaken(Cloth c, int columns, int rows)
    {
        // One more point than cells in both directions. Even rows are shifted a quarter cell to
        // the left and odd rows a quarter to the right. The random offset stays below 0.22 of a
        // cell, so neighbours in a row can't change places.
        var points = new SKPoint[columns + 1, rows + 1];
        for (int x = 0; x <= columns; x++)
            for (int y = 0; y <= rows; y++)
                points[x, y] = new SKPoint(-112 + 224f / columns * (x + (y & 1) * 0.5f - 0.25f + c.Chance(-0.22f, 0.22f)),
                    -12 + 244f / rows * (y + c.Chance(-0.22f, 0.22f)));
        return points;
    }

    private static void Triangles(Cloth c, int columns, int rows, Action<SKPoint, SKPoint, SKPoint> paint)
    {
        SKPoint[,] p = Shaken(c, columns, rows);
        for (int x = 0; x < columns; x++)
            for (int y = 0; y < rows; y++)
            {
                (SKPoint a, SKPoint b, SKPoint d, SKPoint e) = (p[x, y], p[x + 1, y], p[x, y + 1], p[x + 1, y + 1]);
                // Cuts each cell along its shorter diagonal. In an even row the lower points lie
                // half a cell further right, so b to d spans about 0.5 cells across, but a to e
                // about 1.5. Odd rows are the other way round.
                if ((y & 1) == 0)
                {
                    paint(a, b, d);
                    paint(b, e, d);
                }
                else
                {
                    paint(a, b, e);
                    paint(a, e, d);
                }
            }
    }

    /// <summary>Black glass with glowing edges.</summary>
    public static void Facets(Cloth c)
    {
        var edges = new List<float[]>();
        Triangles(c, 5, 6, (a, b, d) =>
        {
            c.Shape(Canvas.Mix(c.First, c.Third, c.Chance(0, 1)), a.X, a.Y, b.X, b.Y, d.X, d.Y);
            // The first corner is repeated because Cloth.Line doesn't close its path. Edges are
            // kept until all triangles are filled, or a later fill would cover half of them.
            edges.Add([a.X, a.Y, b.X, b.Y, d.X, d.Y, a.X, a.Y]);
        });
        foreach (float[] edge in edges) c.Line(c.Second.WithAlpha(60), 4.5f, edge);
        foreach (float[] edge in edges) c.Line(c.Second, 1.3f, edge);
    }

    /// <summary>Printed dots that get larger towards the hem.</summary>
    public static void Halftone(Cloth c)
    {
        for (int row = 0; row < 19; row++)
            for (int column = -9; column <= 9; column++)
            {
                // The size grows downwards and a little to the right: at x = 0, y = 123 it is
                // about 4.4. Dots below 0.8 are left out.
                float x = column * 12 + (row & 1) * 6, y = 8 + row * 11.5f, size = (y - 46 + x * 0.35f) / 150 * 8.6f;
                if (size > 0.8f) c.Disc(c.Second, x, y, MathF.Min(size, 8.2f));
                // A second set of dots in Third grows towards the upper left corner, on top of the
                // first where both appear.
                float corner = (70 - y - x * 0.7f) / 110 * 7;
                if (corner > 0.8f) c.Disc(c.Third, x, y, MathF.Min(corner, 5));
            }
    }

    public static void Honeycomb(Cloth c)
    {
        const float side = 15;
        for (int row = 0; row < 11; row++)
            for (int column = -5; column <= 5; column++)
            {
                // 1.732 is about the square root of 3: a hexagon standing on its tip is that many
                // sides wide, and rows interlock at 1.5 sides.
                float x = (column + (row & 1) * 0.5f) * side * 1.732f, y = 6 + row * side * 1.5f;
                float[] corners = [.. Enumerable.Range(0, 6).SelectMany(i =>
                {
                    (float sine, float cosine) = MathF.SinCos(i * MathF.PI / 3 + MathF.PI / 6);
                    return new[] { x + cosine * side, y + sine * side };
                })];
                if (c.Chance(0, 1) < 0.30f) c.Shape(c.Third, corners);
                // The chance rises from about 1% in the top row to 55% in the last, and Second
                // then hides Third.
                if (c.Chance(0, 1) < y / 420) c.Shape(c.Second, corners);
                c.Line(c.Second, 2.4f, [.. corners, corners[0], corners[1]]);
            }
    }

    public static void Mosaic(Cloth c) => Triangles(c, 7, 9, (a, b, d) =>
    {
        // The triangle's mean height as a share of the shirt, with up to 0.30 of scatter. The
        // clamp keeps it valid for the two blends below, which meet in First at 0.5.
        float down = Math.Clamp((a.Y + b.Y + d.Y) / 3 / Cloth.High + c.Chance(-0.30f, 0.30f), 0, 1);
        SKColor colour = down < 0.5f ? Canvas.Mix(c.Third, c.First, down * 2) : Canvas.Mix(c.First, c.Second, down * 2 - 1);
        c.Shape(colour, a.X, a.Y, b.X, b.Y, d.X, d.Y);
        c.Line(colour, 0.6f, a.X, a.Y, b.X, b.Y, d.X, d.Y, a.X, a.Y); // no gaps between them
    });

    /// <summary>Pieces of four colours, sewn together by hand.</summary>
    public static void Patchwork(Cloth c)
    {
        SKColor[] scraps = [c.First, c.Second, c.Third, SKColors.White];
        const float width = 40, height = 44;
        for (int row = 0; row < 5; row++)
            for (int column = 0; column < 6; column++)
            {
                float x = -120 + column * width + (row & 1) * 20, y = row * height;
                // The index is chosen so that no two touching patches take the same entry, even
                // across the shifted rows. The extra 0.5 overlaps the next patch and hides the
                // seam.
                c.Bar(scraps[(column * 3 + row * 2 + row / 2) % 4], x, y, width + 0.5f, height + 0.5f);
            }
        for (int row = 0; row < 5; row++)
            for (float x = -104; x < 104; x += 7) c.Line(new SKColor(0x14, 0x18, 0x3A), 1.6f, x, row * height + 3, x + 3.5f, row * height + 3);
        // Uses the same column and row shift as the patches, 3 further in, so both must change
        // together.
        for (int row = 0; row < 5; row++)
            for (int column = 0; column < 6; column++)
                for (float y = 4; y < height; y += 7)
                    c.Line(new SKColor(0x14, 0x18, 0x3A), 1.6f, -117 + column * width + (row & 1) * 20, row * height + y,
                        -117 + column * width + (row & 1) * 20, row * height + y + 3.5f);
    }

    /// <summary>The shirt dissolves into large pixels.</summary>
    public static void Pixels(Cloth c)
    {
        const float side = 11;
        for (int row = 0; row < 20; row++)
            for (int column = -10; column < 10; column++)
            {
                // The share of filled cells: none down to row 7, all from row 18. About a third of
                // the filled ones get Third.
                float full = (row - 7) / 11f, dice = c.Chance(0, 1);
                if (dice < full) c.Bar(dice < full * 0.32f ? c.Third : c.Second, column * side, row * side, side + 0.2f, side + 0.2f);
            }
    }

    public static void Scales(Cloth c)
    {
        const float radius = 14;
        // From the hem upwards, so that each row overlaps the one below it like roof tiles.
        for (int row = 18; row >= -1; row--)
            for (int column = -8; column <= 8; column++)
            {
                float x = (column + (row & 1) * 0.5f) * radius * 1.7f, y = row * radius * 0.9f, down = Math.Clamp(row / 16f, 0, 1);
                SKColor colour = down < 0.55f ? Canvas.Mix(c.First, c.Second, down / 0.55f) : Canvas.Mix(c.Second, c.Third, (down - 0.55f) / 0.45f);
                c.Disc(Canvas.Mix(colour, SKColors.Black, 0.35f), x, y, radius);
                // Smaller and moved up, so a dark rim about 2.4 wide remains at the lower edge.
                c.Disc(colour, x, y - 1.8f, radius - 0.6f);
            }
    }
}
