using System.Numerics;
using Corvane.Engine.Desktop.Drawing;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// Smooth edges without a graphics card. Several samples per pixel would take three times as long, so some jagged edges are blended afterwards. Only
/// bodies and goals need it.
/// </summary>
/// <remarks>PERF: not a shader, because that would process every pixel, and only one in ten needs it.</remarks>
internal sealed class EdgeSmoother
{
    /// <summary>Overhead of another area, as the share of the window that could be smoothed in the same time.</summary>
    private const float Apart = 0.002f;

    private readonly List<Vector4> areas = new(64);
    private readonly StepSmoother smoother = new();
    private readonly WindowPixels pixels = new();
    private uint[] before = [], after = [];

    /// <param name="part">See <see cref="Viewpoint.Frame"/>.</param>
    public void Add(Vector4 part)
    {
        Vector4 where = Vector4.Clamp(part / 2 + new Vector4(0.5f), Vector4.Zero, Vector4.One);
        if (where.Z <= where.X || where.W <= where.Y) return;
        // Overlapping areas are joined, so that nothing is smoothed twice.
        for (int i = 0; i < areas.Count; i++)
        {
            Vector4 low = Vector4.Min(where, areas[i]), high = Vector4.Max(where, areas[i]);
            var both = new Vector4(low.X, low.Y, high.Z, high.W);
            if (Size(both) > Size(where) + Size(areas[i]) + Apart) continue;
            where = both;
            areas.RemoveAt(i);
            i = -1;
        }
        areas.Add(where);
    }

    private static float Size(Vector4 area) => (area.Z - area.X) * (area.W - area.Y);

    /// <summary>Smooths all areas added since the last call.</summary>
    /// <param name="seen">The columns of the window that aren't hidden.</param>
    public void Smooth(int width, int height, (int From, int To) seen)
    {
        if (areas.Count == 0) return;
        if (pixels.Fit(width, height)) (before, after) = (new uint[width * height + StepSmoother.Beyond], new uint[width * height]);
        foreach (Vector4 where in areas)
        {
            int left = Math.Max((int)(where.X * width) - StepSmoother.Reach, seen.From),
                right = Math.Min((int)(where.Z * width) + StepSmoother.Reach, seen.To);
            if (left >= right) continue;
            int bottom = Math.Max((int)(where.Y * height) - StepSmoother.Reach, 0),
                top = Math.Min((int)(where.W * height) + StepSmoother.Reach, height);
            WindowPixels.Take(before, left, bottom, right - left, top - bottom);
            smoother.Smooth(before, after, right - left, top - bottom, isTurned: true);
            pixels.Put(after, left, bottom, right - left, top - bottom);
        }
        WindowPixels.End();
        areas.Clear();
    }
}
