namespace Corvane.Dravolin.Pitch.Grid;

/// <summary>The cells ahead of a player and around him, as the first generation uses them.</summary>
public sealed partial class Regions
{
    /// <summary>Shared by all grids, because they only depend on heading and distance.</summary>
    private static readonly Dictionary<(Heading, int), (int X, int Y)[]> Offsets = [];

    /// <summary>
    /// The cells in a direction, nearest first: a cone for a straight heading, a square for a diagonal one. Without the cell itself.
    /// </summary>
    public int GetRegionsInDirection(Region r, Heading heading, Span<Region?> ret, int distanceX, int distanceY)
    {
        int n = 0;
        foreach ((int x, int y) in AngleOffsets(heading, Math.Max(distanceX, distanceY)))
        {
            if (distanceX != distanceY && (Math.Abs(x) > distanceX || Math.Abs(y) > distanceY)) continue;
            if (PosIsValid(r.X + x, r.Y + y) && n < ret.Length) ret[n++] = this[r.X + x, r.Y + y];
        }
        return n;
    }

    internal static (int X, int Y)[] AngleOffsets(Heading heading, int distance)
    {
        if (Offsets.TryGetValue((heading, distance), out (int X, int Y)[]? known)) return known;
        List<(int X, int Y)> found = [];
        for (int k = 1; k <= distance; k++)
            for (int i = 0; i <= k; i++)
                foreach ((int, int) offset in Pair(heading, k, i))
                    if (!found.Contains(offset)) found.Add(offset);
        return Offsets[(heading, distance)] = [.. found];
    }

    private static (int, int)[] Pair(Heading heading, int k, int i) => heading switch
    {
        Heading.Left => [(-k, i), (-k, -i)],
        Heading.Right => [(k, -i), (k, i)],
        Heading.Top => [(i, -k), (-i, -k)],
        Heading.Bottom => [(i, k), (-i, k)],
        Heading.TopLeft => [(-k, -i), (-i, -k)],
        Heading.TopRight => [(i, -k), (k, -i)],
        Heading.BottomLeft => [(-i, k), (-k, i)],
        _ => [(k, i), (i, k)],
    };

    /// <summary>Every cell of the rectangle between two corners.</summary>
    public int GetRegionArea(Region start, Region end, Span<Region?> ret)
    {
        int n = 0;
        for (int x = Math.Min(start.X, end.X); x <= Math.Max(start.X, end.X); x++)
            for (int y = Math.Min(start.Y, end.Y); y <= Math.Max(start.Y, end.Y) && n < ret.Length; y++)
                if (PosIsValid(x, y)) ret[n++] = this[x, y];
        return n;
    }

    /// <summary>
    /// The best cells for a player to run or pass to, best first. The rest of <paramref name="best"/> becomes null. Candidates are the cells in his
    /// own range. If he attacks with the ball, the goal and the cells that team-mates occupy or can reach are added.
    /// </summary>
    public bool GetBestRegions(int refX, int refY, bool hasBall, bool isAttacking, FieldSide side, Span<Region?> best)
    {
        queue.SetParams(refX, refY, isAttacking, side);
        RegionFlags wanted = RegionFlags.MOVERANGE_FLAG;
        if (isAttacking && hasBall) wanted |= RegionFlags.TEAMON_FLAG | RegionFlags.TEAMFOV_FLAG | RegionFlags.GOAL_FLAG;
        for (int i = 0; i < weights.Length; i++)
            if (weights[i] != 0 && (flags[i] & wanted) != 0) queue.Offer(i, i % NumRegionsX, i / NumRegionsX, weights[i]);
        return TakeBest(best);
    }

    /// <summary>Fills <paramref name="best"/> with the best cells that were offered. The rest of it becomes null.</summary>
    /// <returns>False if no cell was offered.</returns>
    private bool TakeBest(Span<Region?> best)
    {
        bool any = queue.Count > 0;
        for (int i = 0; i < best.Length; i++) best[i] = queue.TryTake(out int index) ? regions[index] : null;
        return any;
    }
}
