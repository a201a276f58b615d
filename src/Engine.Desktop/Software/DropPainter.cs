using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Particles;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Paints rain and snow into the picture of the ground, before players and objects are drawn over it.</summary>
/// <remarks>PERF: a software driver draws in blocks of sixteen pixels, but a drop only covers one or two.</remarks>
internal sealed class DropPainter(Viewpoint view, FlatThings flat)
{
    /// <summary>A triangle round a drop, in pixels from the window's upper left corner.</summary>
    /// <param name="High">Its highest corner.</param>
    /// <param name="Turn">In this row lies the one between the others; its edge bends there.</param>
    /// <param name="Edge">How far the long edge goes aside from row to row.</param>
    /// <param name="Upper">The same for the other one, down to the <paramref name="Turn"/>.</param>
    /// <param name="Lower">And from there on.</param>
    /// <param name="Side">Where the highest corner lies in the drop, whose rim is 1 away from its middle.</param>
    /// <param name="Right">How that changes from one pixel to the next.</param>
    /// <param name="Down">And from row to row.</param>
    /// <param name="Colour">As the window keeps it.</param>
    /// <param name="Covers">Up to 256.</param>
    private readonly record struct Drop(Vector2 High, float Turn, float Low, float Edge, float Upper, float Lower,
        Vector2 Side, Vector2 Right, Vector2 Down, uint Colour, float Covers);

    private readonly List<Drop> drops = [];

    public void Clear() => drops.Clear();

    public void Add(ParticleSystem system)
    {
        Vector4 own = system.Material.Colour.Vector;
        int first = flat.Count;
        flat.Add(system);
        for (int i = first; i < flat.Count; i++)
        {
            ReadOnlySpan<FlatThings.Corner> corners = flat[i];
            (Vector2 At, Vector2 Side) high = Project(corners[0]), middle = Project(corners[1]), low = Project(corners[2]);
            if (middle.At.Y < high.At.Y) (high, middle) = (middle, high);
            if (low.At.Y < middle.At.Y) (middle, low) = (low, middle);
            if (middle.At.Y < high.At.Y) (high, middle) = (middle, high);
            (Vector2 b, Vector2 sideB) = (middle.At - high.At, middle.Side - high.Side);
            (Vector2 c, Vector2 sideC) = (low.At - high.At, low.Side - high.Side);
            float size = b.X * c.Y - c.X * b.Y;
            if (MathF.Abs(size) < 0.01f) continue;
            uint packed = corners[0].Colour;
            Vector4 colour = new Vector4(packed >> 16 & 255, packed >> 8 & 255, packed & 255, packed >> 24) * new Vector4(own.Z, own.Y, own.X, own.W);
            drops.Add(new Drop(high.At, middle.At.Y, low.At.Y, c.X / c.Y, b.X / MathF.Max(b.Y, Least), (c.X - b.X) / MathF.Max(c.Y - b.Y, Least),
                high.Side, (sideB * c.Y - sideC * b.Y) / size, (sideC * b.X - sideB * c.X) / size,
                (uint)colour.X | (uint)colour.Y << 8 | (uint)colour.Z << 16, colour.W * (256 / 255f)));
        }
    }

    private const float Least = 1e-6f;

    private (Vector2 At, Vector2 Side) Project(in FlatThings.Corner corner)
    {
        Vector4 at = Vector4.Transform(new Vector4(corner.Position, 1), view.ToWindow);
        return ((new Vector2(at.X, -at.Y) / MathF.Max(at.W, 0.5f) + Vector2.One) * view.Window / 2, corner.Texture * 2 - Vector2.One);
    }

    /// <param name="pixels">These rows and columns of the window.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Paint(Span<uint> pixels, (int From, int To) rows, (int From, int To) columns)
    {
        int wide = columns.To - columns.From;
        foreach (ref readonly Drop drop in CollectionsMarshal.AsSpan(drops))
        {
            int y = Math.Max(After(drop.High.Y), rows.From), end = Math.Min(After(drop.Low), rows.To);
            for (; y < end; y++)
            {
                float below = y + 0.5f - drop.High.Y, bend = drop.Turn - drop.High.Y;
                float one = drop.Edge * below,
                    other = below < bend ? drop.Upper * below : drop.Edge * (drop.Low - drop.High.Y) - drop.Lower * (drop.Low - y - 0.5f);
                int x = Math.Max(After(drop.High.X + float.MinNative(one, other)), columns.From),
                    last = Math.Min(After(drop.High.X + float.MaxNative(one, other)), columns.To);
                if (x >= last) continue;
                Vector2 side = drop.Side + drop.Right * (x + 0.5f - drop.High.X) + drop.Down * below;
                foreach (ref uint pixel in pixels.Slice((y - rows.From) * wide + x - columns.From, last - x))
                {
                    float inside = float.MaxNative(float.MinNative(1.4f - 1.4f * side.LengthSquared(), 1), 0);
                    pixel = Mix(pixel, drop.Colour, float.ConvertToIntegerNative<uint>(drop.Covers * inside));
                    side += drop.Right;
                }
            }
        }

        // The first pixel whose centre is beyond the edge.
        static int After(float edge) => float.ConvertToIntegerNative<int>(MathF.Ceiling(edge - 0.5f));
    }

    private static uint Mix(uint under, uint colour, uint covers)
    {
        const uint RedAndBlue = 0xFF00FF, OnlyGreen = 0xFF00, Whole = 256;
        uint rest = Whole - covers;
        return ((under & RedAndBlue) * rest + (colour & RedAndBlue) * covers) >> 8 & RedAndBlue
            | ((under & OnlyGreen) * rest + (colour & OnlyGreen) * covers) >> 8 & OnlyGreen | 255u << 24;
    }
}
