namespace Corvane.Dravolin.Pitch.Grid;

/// <summary>What is on a cell, near it or in its way.</summary>
[Flags]
public enum RegionFlags
{
    None = 0,
    TEAMON_FLAG = 1,
    TEAMNEIGHBOUR_FLAG = 2,
    ENEMYON_FLAG = 4,
    ENEMYNEIGHBOUR_FLAG = 8,
    TEAMFOV_FLAG = 16,
    ENEMYFOV_FLAG = 32,
    MOVERANGE_FLAG = 64,
    ENEMYWITHBALL_FLAG = 128,
    MY_FOV = 256,
    BALL_TRAJECTORY = 512,
    BALL_TARGET = 1024,
    BALL_CURRENT = 2048,
    GOAL_FLAG = 4096,
    ENEMYGOALKEEPER_FLAG = 8192,
    MOVESUBRANGE_FLAG = 16384,
    ENEMYTOGOALIE_FLAG = 32768,
    ENEMYTOBALL_FLAG = 65536,
    TEAMWITHBALLON_FLAG = 131072,
    TEAMNEIGHBOURWITHBALL_FLAG = 262144,
    TEAMONOFFENSEPOSITION = 524288,
}

/// <summary>The eight directions on the grid. Top is −z, Bottom +z.</summary>
public enum Heading { Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight }

/// <summary>One cell of a <see cref="Regions"/> grid: column x grows with world x, row y with world z.</summary>
public sealed class Region
{
    public static readonly Region Invalid = new(null, -1, -1, -1);

    private readonly Regions? grid;

    internal Region(Regions? grid, int x, int y, int index)
    {
        this.grid = grid;
        X = x;
        Y = y;
        Index = index;
    }

    public int X { get; }
    public int Y { get; }
    public int Index { get; }
    public bool IsValid => X != -1 && Y != -1 && Index != -1;

    /// <summary>How much the grid's owner wants this cell. Stored in the grid, so that a pass over all cells runs over one array.</summary>
    public int Weight
    {
        get => grid?.WeightOf(Index) ?? 0;
        set => grid?.SetWeight(Index, value);
    }

    /// <summary>Sets the weight with which the next <paramref name="clears"/> passes begin, instead of 0.</summary>
    public void AddOffset(int offset, int clears) => grid?.AddOffset(Index, offset, clears);

    public static int Manhattan(Region a, Region b) => Math.Abs(a.X - b.X) + Math.Abs(a.Y - b.Y);

    public override bool Equals(object? other) => other is Region r && r.X == X && r.Y == Y;
    public override int GetHashCode() => Y + 23 * X + 8993;
    public override string ToString() => $"[{X},{Y}]";
}
