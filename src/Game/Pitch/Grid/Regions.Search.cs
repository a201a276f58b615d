namespace Corvane.Dravolin.Pitch.Grid;

/// <summary>Searches over the grid. They write into the caller's buffer, stop when it is full and return the number of cells.</summary>
public sealed partial class Regions
{
    /// <summary>How far a carrier looks for cells to play to: right after receiving the ball, and after keeping it for a long time.</summary>
    private static readonly (int New, int Settled) RegionDist = (6, 20);
    private static readonly (int New, int Settled) RegionBehindDist = (2, 4);
    /// <summary>Degrees to each side of the direction to the goal.</summary>
    private static readonly (int New, int Settled) RegionAngle = (60, 180);

    private const RegionFlags WorthPlayingTo = RegionFlags.GOAL_FLAG | RegionFlags.TEAMON_FLAG
        | RegionFlags.TEAMNEIGHBOUR_FLAG | RegionFlags.TEAMONOFFENSEPOSITION;

    private RegionPriorityQueue queue = new(0);

    /// <summary>The square block around a cell, the cell included.</summary>
    public int GetNeighbouringRegions(Region r, Span<Region?> ret, int distance = 1) => Block(r, ret, distance, ringOnly: false);

    /// <summary>Only the cells at exactly this distance.</summary>
    public int GetNeighbouringRegionsRing(Region r, Span<Region?> ret, int distance) => Block(r, ret, distance, ringOnly: true);

    private int Block(Region r, Span<Region?> ret, int distance, bool ringOnly)
    {
        int n = 0;
        for (int x = Math.Max(0, r.X - distance); x <= Math.Min(NumRegionsX - 1, r.X + distance); x++)
            for (int y = Math.Max(0, r.Y - distance); y <= Math.Min(NumRegionsY - 1, r.Y + distance); y++)
            {
                if (ringOnly && Math.Abs(x - r.X) != distance && Math.Abs(y - r.Y) != distance) continue;
                if (n == ret.Length) return n;
                ret[n++] = this[x, y];
            }
        return n;
    }

    /// <summary>The cells on a straight line, without the first. The line moves diagonally only on exact ties.</summary>
    public int Trajectory(Region from, Region to, Span<Region?> ret)
    {
        int nx = Math.Abs(to.X - from.X), ny = Math.Abs(to.Y - from.Y);
        int sx = to.X > from.X ? 1 : -1, sy = to.Y > from.Y ? 1 : -1;
        int x = from.X, y = from.Y, n = 0;
        for (int ix = 0, iy = 0; (ix < nx || iy < ny) && n < ret.Length;)
        {
            // Compares (ix + 0.5) / nx with (iy + 0.5) / ny in whole numbers.
            int way = (2 * ix + 1) * ny - (2 * iy + 1) * nx;
            if (way <= 0) { x += sx; ix++; }
            if (way >= 0) { y += sy; iy++; }
            if (this[x, y] is { } cell) ret[n++] = cell;
        }
        return n;
    }

    /// <summary>
    /// The best cells for a ball carrier to play to, best first; the rest of <paramref name="best"/> becomes null.
    /// The longer he has had the ball, the farther and wider he looks.
    /// </summary>
    /// <param name="refX">Of two equal cells, the one closer to this column and row is better.</param>
    /// <param name="ballHandling">0 to 100.</param>
    public bool GetBestRegions(int refX, int refY, FieldSide side, Region current, float ballHandling, Span<Region?> best)
    {
        if (best.Length == 0) return false;
        float t = Mathx.Clamp01(ballHandling / 100);
        int reach = Grown(RegionDist), behind = Grown(RegionBehindDist), maxAngle = Grown(RegionAngle);
        Vector2 centre = Centre(current.X, current.Y), ahead = Unit(Centre(refX, refY) - centre);

        queue.SetParams(refX, refY, isAttacking: true, side);
        for (int i = 0; i < weights.Length; i++)
        {
            if (weights[i] <= 0 || (flags[i] & WorthPlayingTo) == 0) continue;
            int x = i % NumRegionsX, y = i / NumRegionsX;
            int distance = Math.Abs(x - current.X) + Math.Abs(y - current.Y);
            if (distance > reach) continue;
            if (distance > behind)
            {
                Vector2 way = Unit(Centre(x, y) - centre);
                float angle = ahead == Vector2.Zero || way == Vector2.Zero ? 0
                    : MathF.Acos(Math.Clamp(Vector2.Dot(ahead, way), -1, 1)) * Mathx.Rad2Deg;
                if (angle > maxAngle) continue;
                float aside = Mathx.InverseLerp(RegionAngle.New, RegionAngle.Settled, angle);
                if (distance > reach - aside * (reach - RegionDist.New)) continue;
            }
            queue.Offer(i, x, y, weights[i]);
        }
        return TakeBest(best);

        int Grown((int New, int Settled) range) => (int)MathF.Round(range.New + t * (range.Settled - range.New));
        Vector2 Centre(int x, int y) => new(width * x, height * y);
        static Vector2 Unit(Vector2 v) => v.Length() > 1e-5f ? Vector2.Normalize(v) : Vector2.Zero;
    }

    /// <summary>Moves play forward: own players and the cells around them count more, the closer they are to the attacked goal.</summary>
    /// <param name="refX">The column of that goal.</param>
    /// <param name="neighbourFree">Added if nothing is known about the next cell towards the goal.</param>
    public void DistRegionWeights(int refX, float distRegionMult, FieldSide side, int neighbourFree)
    {
        int step = side.Attack();
        for (int i = 0; i < weights.Length; i++)
        {
            if ((flags[i] & (RegionFlags.TEAMON_FLAG | RegionFlags.TEAMNEIGHBOUR_FLAG)) == 0) continue;
            int x = i % NumRegionsX, away = Math.Abs(refX - x);
            float near = 1 - Mathx.Clamp01((float)away / NumRegionsX);
            int bonus = (int)MathF.Round(NumRegionsX * distRegionMult * near);
            if (away <= NumRegionsX * 0.25f) bonus *= 2;
            if ((uint)(x + step) < (uint)NumRegionsX && weights[i + step] == 0) bonus += neighbourFree;
            weights[i] += bonus;
        }
    }
}
