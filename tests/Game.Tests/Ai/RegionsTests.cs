/*
 * Checks the cell grid laid over the pitch, from looking up places to ranking cells by weight, and
 * the weighted random picker. xUnit builds the class anew for each test, so weights and flags set
 * on the grid in one test don't reach the next. Queries write cells into a buffer that the caller
 * passes in, and several return how many they wrote.
 */
using System.Numerics;
using Corvane.Dravolin.Ai;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class RegionsTests
{
    private readonly RegionFactory factory;
    private readonly Regions grid;
    /// <summary>
    /// Shared by the queries of a test. Each writes from the start, so only the returned count
    /// tells which entries are current.
    /// </summary>
    private readonly Region?[] found = new Region?[256];

    public RegionsTests()
    {
        SceneObject field = new World().Create("field");
        var ground = field.Add(new Collider { Shape = new Shape.Box(new Vector3(200, 1, 130)), IsTrigger = true });
        factory = field.Add(new RegionFactory { FieldCollider = ground });
        grid = field.Add<Regions>();
        grid.Setup(factory);
    }

    private Region At(int x, int y) => grid[x, y]!;
    private string Cells(int n) => string.Join(" ", found.Take(n).Select(r => $"{r!.X},{r.Y}"));

    /// <summary>
    /// Cells are numbered row by row, 43 to a row and 25 rows: the centre is column 21 of row 12,
    /// so 12 * 43 + 21 = 537. The lower edges belong to the grid, the upper ones (x = 100, z = 65)
    /// don't.
    /// </summary>
    [Theory]
    [InlineData(-100, -65, 0)]
    [InlineData(0, 0, 12 * 43 + 21)]
    [InlineData(99.9f, 64.9f, 43 * 25 - 1)]
    [InlineData(100, 0, -1)]
    [InlineData(0, 65, -1)]
    [InlineData(-100.1f, 0, -1)]
    public void A_place_belongs_to_one_cell_or_none(float x, float z, int index)
    {
        Assert.Equal(index, grid.WorldPosToIndex(new Vector3(x, 0, z)));
        Assert.Equal(index, factory.RawWorldPosToValidIndex(new Vector3(x, 0, z)));
    }

    /// <summary>
    /// The start cell is left out and the end cell included, so a line from a cell to itself is
    /// empty.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, "")]
    [InlineData(0, 0, 2, 2, "1,1 2,2")]
    [InlineData(0, 0, 3, 1, "1,0 2,1 3,1")]
    [InlineData(4, 3, 4, 1, "4,2 4,1")]
    public void A_line_walks_from_cell_to_cell(int x0, int y0, int x1, int y1, string cells) =>
        Assert.Equal(cells, Cells(grid.Trajectory(At(x0, y0), At(x1, y1), found)));

    [Fact]
    public void Blocks_end_at_the_edge_of_the_grid()
    {
        Assert.Equal(4, grid.GetNeighbouringRegions(At(0, 0), found));
        // A ring is only the rim of its block: 5 * 5 - 3 * 3 = 16 cells at distance 2.
        Assert.Equal(16, grid.GetNeighbouringRegionsRing(At(20, 12), found, 2));
        Assert.Equal("5,5", Cells(grid.GetNeighbouringRegionsRing(At(5, 5), found, 0)));
    }

    [Fact]
    public void The_right_team_sees_cells_mirrored_and_attacks_the_left_goal()
    {
        Assert.Equal(grid.Count - 1, grid.IndexToRegion(0, FieldSide.Right).Index);
        Assert.False(grid.IndexToRegion(grid.Count, FieldSide.Right).IsValid);
        Assert.True(grid.IsAwayGoal(FieldSide.Right, At(0, 12)));
        Assert.True(grid.IsAwayGoal(FieldSide.Left, At(42, 12)));
        Assert.True(grid.IsInPenaltyArea(At(6, 5), FieldSide.Left));
        // Column 36 mirrors column 6 (42 - 6), so it is row 4 that puts this cell outside.
        Assert.False(grid.IsInPenaltyArea(At(36, 4), FieldSide.Right));
    }

    [Fact]
    public void A_temporary_weight_lasts_as_many_clears_as_asked()
    {
        Region cell = At(3, 3);
        cell.AddOffset(40, 2);
        int[] seen = new int[4];
        for (int i = 0; i < 4; i++)
        {
            grid.ClearAll();
            seen[i] = cell.Weight;
        }
        Assert.Equal([40, 40, 0, 0], seen);
    }

    [Fact]
    public void Best_cells_come_by_weight_then_nearness_then_towards_the_goal()
    {
        Region here = At(20, 12);
        foreach ((int x, int y, int weight) in ((int, int, int)[])[(21, 12, 10), (22, 12, 10), (20, 14, 30), (19, 11, 0), (2, 12, 90)])
        {
            At(x, y).Weight = weight;
            grid.SetFlag(At(x, y).Index, RegionFlags.TEAMON_FLAG);
        }
        var best = new Region?[4];
        Assert.True(grid.GetBestRegions(42, 12, FieldSide.Left, here, ballHandling: 0, best));
        // The cell with the highest weight is left out: it lies far behind a player who has only just got the ball.
        Assert.Equal([At(20, 14), At(22, 12), At(21, 12), null], best);

        grid.ClearAll();
        Assert.False(grid.GetBestRegions(42, 12, FieldSide.Left, here, 100, best));
        // The array still held three cells, so a failed search must also wipe old results.
        Assert.All(best, Assert.Null);
    }

    [Fact]
    public void The_roulette_keeps_lowered_chances_and_forgets_what_is_gone()
    {
        var roulette = new RouletteRandom(new RandomSource(1), -1);
        Assert.Equal(-1, roulette.GetRandomItem());
        Round((3, 10), (7, 0));
        for (int i = 0; i < 20; i++) Assert.Equal(3, roulette.GetRandomItem());

        Round((3, 5), (7, 10));
        roulette.ApplyOffset(3);
        roulette.ApplyOffset(3);
        // Both offsets outlast the new round and use up the whole chance of 3. At even chances,
        // twenty 7s in a row would be next to impossible.
        Round((3, 10), (7, 10));
        for (int i = 0; i < 20; i++) Assert.Equal(7, roulette.GetRandomItem());

        Round((9, 0));
        Assert.Equal(9, roulette.GetRandomItem()); // a single item comes whatever its chance

        void Round(params (int Id, int Chance)[] items)
        {
            roulette.Clear();
            foreach ((int id, int chance) in items) roulette.AddItem(id, chance);
            roulette.AfterClear();
        }
    }
}
