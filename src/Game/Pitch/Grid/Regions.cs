namespace Corvane.Dravolin.Pitch.Grid;

/// <summary>
/// One player's or team's view of the pitch: a weight and flags for every cell. Each pass over the weights begins with <see cref="ClearAll"/>.
/// Positions outside the grid are no error: they give <see cref="Region.Invalid"/>, null or −1.
/// </summary>
public sealed partial class Regions : Component
{
    private RegionFactory? factory;
    private Region[] regions = [];
    private int[] weights = [];
    private RegionFlags[] flags = [];

    // Temporary weights that survive a clear. They are rare, so ClearAll skips them while there are none.
    private int[] offsets = [], offsetClears = [];
    private int activeOffsets;

    private Vector3 start;
    private float width = 1, height = 1;

    public RegionFactory? RegionFactory => factory;
    public int NumRegionsX { get; private set; }
    public int NumRegionsY { get; private set; }
    public int Count => regions.Length;
    public float RegionHeight => height;

    public void Setup(RegionFactory from)
    {
        factory = from;
        (NumRegionsX, NumRegionsY) = (from.NumRegionsX, from.NumRegionsY);
        (start, width, height) = (from.FieldStart, from.RegionWidth, from.RegionHeight);
        int count = Math.Max(0, from.Count);
        regions = new Region[count];
        for (int i = 0; i < count; i++) regions[i] = new Region(this, i % NumRegionsX, i / NumRegionsX, i);
        (weights, flags) = (new int[count], new RegionFlags[count]);
        (offsets, offsetClears, activeOffsets) = (new int[count], new int[count], 0);
        queue = new RegionPriorityQueue(count);
    }

    /// <summary>Null outside the grid. Only the combined index is checked, so a column that is too large leads to another row.</summary>
    public Region? this[int x, int y]
    {
        get
        {
            int i = x + y * NumRegionsX;
            return (uint)i < (uint)regions.Length ? regions[i] : null;
        }
    }

    // ---------------------------------------------------------------- weights and flags

    public void ClearAll()
    {
        Array.Clear(weights);
        Array.Clear(flags);
        if (activeOffsets == 0) return;
        for (int i = 0; i < offsets.Length; i++)
        {
            if (offsetClears[i] == 0) continue;
            weights[i] = offsets[i];
            if (--offsetClears[i] == 0) activeOffsets--;
        }
    }

    internal void AddOffset(int index, int offset, int clears)
    {
        if (offsetClears[index] == 0 && clears > 0) activeOffsets++;
        if (offsetClears[index] > 0 && clears <= 0) activeOffsets--;
        (offsets[index], offsetClears[index]) = (offset, Math.Max(0, clears));
    }

    internal int WeightOf(int index) => weights[index];
    internal void SetWeight(int index, int weight) => weights[index] = weight;

    /// <summary>Does nothing outside the grid.</summary>
    public void SetRegionWeight(int x, int y, int weight, bool add)
    {
        if (!PosIsValid(x, y)) return;
        int i = x + y * NumRegionsX;
        weights[i] = add ? weights[i] + weight : weight;
    }

    public RegionFlags FlagsFor(int index) => flags[index];
    public void SetFlag(int index, RegionFlags flag) => flags[index] |= flag;
    /// <summary>Whether all flags of the mask are set.</summary>
    public bool CheckFlag(int index, RegionFlags mask) => (flags[index] & mask) == mask;

    /// <summary>All weights by cell index, for passes over the whole grid.</summary>
    public Span<int> Weights => weights;
    public Span<RegionFlags> Flags => flags;

    // ---------------------------------------------------------------- places

    public bool PosIsValid(int x, int y) => (uint)x < (uint)NumRegionsX && (uint)y < (uint)NumRegionsY;
    public bool PosIsValid(Region region) => PosIsValid(region.X, region.Y);

    public Vector3 RegionToWorldPos(Region region) =>
        new(start.X + width * (region.X + 0.5f), start.Y, start.Z + height * (region.Y + 0.5f));

    public int WorldPosToIndex(Vector3 p)
    {
        float x = p.X - start.X, z = p.Z - start.Z;
        if (x < 0 || z < 0) return -1;
        int column = (int)(x / width), row = (int)(z / height);
        return column >= NumRegionsX || row >= NumRegionsY ? -1 : column + NumRegionsX * row;
    }

    public Region WorldPosToRegion(Vector3 p)
    {
        int index = WorldPosToIndex(p);
        return index < 0 ? Region.Invalid : regions[index];
    }

    /// <summary>Formations store the cells of the left team. For the right team they are mirrored through the centre.</summary>
    public Region IndexToRegion(int index, FieldSide side)
    {
        if ((uint)index >= (uint)regions.Length) return Region.Invalid;
        return regions[side == FieldSide.Left ? index : regions.Length - 1 - index];
    }

    /// <summary>Whether the cell belongs to the goal that a team defending <paramref name="side"/> attacks.</summary>
    public bool IsAwayGoal(FieldSide side, Region region) => Array.IndexOf(GoalIndexes(side), region.Index) >= 0;

    /// <summary>The cells of the goal that a team defending <paramref name="side"/> attacks.</summary>
    public int[] GoalIndexes(FieldSide side) => factory is not { } f ? []
        : side == FieldSide.Right ? f.HomeGoalRegionIndexes : f.AwayGoalRegionIndexes;

    public bool IsInPenaltyArea(Region region, FieldSide side) =>
        region.Y is >= 5 and <= 19 && (side == FieldSide.Right ? region.X > 35 : region.X < 7);

    // ---------------------------------------------------------------- headings

    /// <param name="yaw">Degrees from 0 to 360.</param>
    public static Heading AngleToHeading(float yaw) => yaw switch
    {
        <= 22.5f => Heading.Bottom,
        <= 67.5f => Heading.BottomRight,
        <= 112.5f => Heading.Right,
        <= 157.5f => Heading.TopRight,
        <= 202.5f => Heading.Top,
        <= 247.5f => Heading.TopLeft,
        <= 292.5f => Heading.Left,
        <= 337.5f => Heading.BottomLeft,
        _ => Heading.Bottom,
    };
}
