/*
 * Draws the way between two points of a map, as dots, as a solid line, or as both while it grows.
 * The state is only isPassed and a start time; Draw works out the progress from the clock in each
 * frame, so nothing has to be updated in between.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI.Maps;

/// <summary>The line between two nodes: dotted until the player has been there. It then grows while he watches.</summary>
public sealed class MapLine : Widget
{
    public const float GrowsIn = 0.5f;
    private const float LineWidth = 14, DotSize = 12, DotGap = 30, SparkSize = 34;

    private readonly MapLook look;
    private readonly Vector2 from, to;
    private readonly Face dot, tip;
    private bool isPassed;
    /// <summary>
    /// Infinitely long ago, so the progress is clamped to 1 and a passed line appears complete at
    /// once.
    /// </summary>
    private double growsSince = double.NegativeInfinity;

    public MapLine(MapLook look, MapNode from, MapNode to) : this(look, from.At, to.At) { }

    public MapLine(MapLook look, Vector2 from, Vector2 to)
    {
        (this.look, this.from, this.to) = (look, from, to);
        (Left, Top) = (MathF.Min(from.X, to.X), MathF.Min(from.Y, to.Y));
        (Width, Height) = (MathF.Abs(from.X - to.X), MathF.Abs(from.Y - to.Y));
        dot = Theme.Disc(look.Dark.Mix(Theme.Ink, 0.35f));
        tip = Theme.Disc(look.Way.Mix(Colour.White, 0.5f)) with { RimWidth = 6, Rim = Colour.White };
    }

    public bool IsPassed { get => isPassed; set => (isPassed, growsSince) = (value, double.NegativeInfinity); }

    public bool Joins(Vector2 a, Vector2 b) => (from, to) == (a, b) || (from, to) == (b, a);

    public void Lengthen()
    {
        // Comes first, because the setter resets the start time.
        IsPassed = true;
        growsSince = Now;
    }

    protected override void Draw(Brush brush)
    {
        // Frame minus Left and Top is the map's origin on the screen, which turns map positions
        // into screen positions.
        Vector2 corner = new(Frame.X - Left, Frame.Y - Top), start = from + corner, way = to - from;
        float grown = isPassed ? Math.Clamp((float)(Now - growsSince) / GrowsIn, 0, 1) : 0, length = way.Length();
        grown = Mathx.Smooth(grown);
        // Dots fill only the part not yet covered: with a length of 100 they stand at 30, 60 and
        // 90, and at half growth at 50 and 80. A length of zero draws none.
        if (grown < 1)
            for (float at = MathF.Max(DotGap, grown * length); at < length; at += DotGap)
                Disc(start + way * (at / length), DotSize, dot);
        if (grown <= 0) return;
        Vector2 end = start + way * grown;
        brush.Ribbon([start, end], LineWidth, LineWidth, look.Way, look.Way);
        if (grown < 1) Disc(end, SparkSize, tip);

        void Disc(Vector2 at, float size, Face face) => brush.Plate(new Rect(at.X - size / 2, at.Y - size / 2, size, size), face, Colour.White);
    }
}
