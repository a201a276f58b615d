using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Lines on the ground. Each row of the window only crosses a few pixels of a line.</summary>
internal sealed unsafe partial class GroundPainter
{
    /// <summary>A straight piece that starts at <paramref name="From"/>, in units of the grain texture.</summary>
    /// <param name="Half">Half of its width.</param>
    /// <param name="Colour">Blue, green, red and opacity, up to 255.</param>
    public readonly record struct Line(Vector2 From, Vector2 Along, float Length, float Half, Vector4 Colour);

    private readonly List<Line> lines = [];
    private readonly List<(Line Line, int From, int To)> seen = [];

    public void Learn(IEnumerable<Line> all)
    {
        lines.Clear();
        lines.AddRange(all);
    }

    /// <summary>Finds the visible lines and their rows.</summary>
    private void FindLines()
    {
        foreach (Line line in lines)
        {
            Vector2 aside = new Vector2(-line.Along.Y, line.Along.X) * line.Half, to = line.From + line.Along * line.Length;
            (int first, int last) = RowsOf(line.From + aside, line.From - aside, to + aside, to - aside);
            if (first <= last) seen.Add((line, first, last));
        }
    }

    /// <summary>The rows of the window that show the ground between these corners. Empty if the last comes before the first.</summary>
    private (int First, int Last) RowsOf(params ReadOnlySpan<Vector2> corners)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (Vector2 corner in corners)
        {
            Vector3 way = new Vector3(corner.X, 0, corner.Y) - view.Eye;
            float deep = Vector3.Dot(way, view.Forward);
            // Lines that continue behind the camera leave the window at its lower edge, possibly anywhere.
            Vector2 at = deep < 0.01f ? new Vector2(0, -1)
                : new Vector2(Vector3.Dot(way, view.Right) / view.Right.LengthSquared(), Vector3.Dot(way, view.Up) / view.Up.LengthSquared()) / deep;
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
        }
        if (low.X > 1 || high.X < -1 || low.Y > 1 || high.Y < -1) return (1, 0);
        return ((int)((1 - high.Y) / 2 * height) - 1, (int)((1 - MathF.Max(low.Y, -1)) / 2 * height) + 1);
    }

    private void PaintLines(uint* row, int y, int first, int end, in Walk walk, Vector2 toNextRow)
    {
        foreach (ref readonly (Line Line, int From, int To) one in CollectionsMarshal.AsSpan(seen))
            if (y >= one.From && y <= one.To) PaintLine(row, first, end, walk, toNextRow, one.Line);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintLine(uint* row, int first, int end, in Walk walk, Vector2 toNextRow, in Line line)
    {
        // A pixel's distance from the centre of the line, and its position along it.
        var out_ = new Vector2(-line.Along.Y, line.Along.X);
        Vector2 from = walk.From - line.From;
        float away = Vector2.Dot(from, out_), awayStep = Vector2.Dot(walk.Step, out_);
        float way = Vector2.Dot(from, line.Along), wayStep = Vector2.Dot(walk.Step, line.Along);
        float soft = (MathF.Abs(awayStep) + MathF.Abs(Vector2.Dot(toNextRow, out_))) * 0.75f + 1e-4f, reach = line.Half + soft / 2;
        (float left, float right) = (first, end);
        Cut(ref left, ref right, away, awayStep, -reach, reach);
        Cut(ref left, ref right, way, wayStep, 0, line.Length);
        if (left >= right) return;
        const uint RedAndBlue = 0xFF00FF, OnlyGreen = 0xFF00, Whole = 256;
        uint redAndBlue = (uint)line.Colour.X | (uint)line.Colour.Z << 16, green = (uint)line.Colour.Y << 8;
        float strength = Whole * line.Colour.W * MathF.Min(1, 2.5f * line.Half / soft);
        int last = Math.Min(end, (int)MathF.Ceiling(right));
        for (int x = Math.Max(first, (int)MathF.Ceiling(left)); x < last; x++)
        {
            uint covers = float.ConvertToIntegerNative<uint>(strength * Math.Clamp((line.Half - MathF.Abs(away + awayStep * x)) / soft + 0.5f, 0, 1)),
                rest = Whole - covers, under = row[x];
            row[x] = ((under & RedAndBlue) * rest + redAndBlue * covers) >> 8 & RedAndBlue
                | ((under & OnlyGreen) * rest + green * covers) >> 8 & OnlyGreen | 255u << 24;
        }
    }

    /// <summary>Limits a row to the pixels where a linear value is between two others.</summary>
    private static void Cut(ref float left, ref float right, float at, float step, float low, float high)
    {
        if (MathF.Abs(step) < 1e-9f) step = 1e-9f;
        float a = (low - at) / step, b = (high - at) / step;
        (left, right) = (MathF.Max(left, MathF.Min(a, b)), MathF.Min(right, MathF.Max(a, b)));
    }
}
