/*
 * Paints the weights of an AI grid on the pitch, for a team or for a single player. Both public
 * select methods lead to Select, which stores the choice, lays new tiles if their number doesn't
 * match the grid, and paints them. After that, two static events repaint the tiles when the AI
 * behind the shown grid reports a change. Tile i stands for index i of the grid, and painting,
 * marking and lookups rely on that.
 */
using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Ai.V1;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>For developers: colours and numbers on the pitch show what each cell is worth to a team or a player.</summary>
public sealed class RegionsUI : Component
{
    private const float Height = 0.06f;

    private readonly Region?[] best = new Region?[3];
    private RegionUI[] cells = [];
    private TeamAIBase? team;
    private SoccerPlayer? player;

    protected override void OnEnabled()
    {
        // The events are static, so without the removal in OnDisabled they would go on calling a
        // disabled component.
        TeamAIBase.RegionsChanged += UpdateRegions;
        RegionPlayer.RegionsChanged += UpdateRegions;
    }

    protected override void OnDisabled()
    {
        TeamAIBase.RegionsChanged -= UpdateRegions;
        RegionPlayer.RegionsChanged -= UpdateRegions;
    }

    /// <param name="shown">Null removes the colours.</param>
    public void SelectTestTeam(TeamAIBase? shown)
    {
        if (team == shown && player is null) return;
        Select(shown, null);
    }

    /// <summary>Shows the player's own grid, or his team's grid with the cells that he would choose.</summary>
    public void SelectPlayer(SoccerPlayer? shown) => Select(shown?.ParentTeam?.TeamAI, shown);

    private void Select(TeamAIBase? ofTeam, SoccerPlayer? of)
    {
        // The old player must lose his mark before the fields change, or it would stay on him.
        player?.SetIsSelected(false);
        (team, player) = (ofTeam, of);
        player?.SetIsSelected(true);
        Regions? grid = Grid;
        foreach (RegionUI cell in cells) cell.Object.SetActive(grid != null);
        if (grid == null) return;
        // Tiles are kept while the count matches, so a change between grids of equal size only
        // repaints them.
        if (cells.Length != grid.Count) LayCells(grid);
        UpdateRegions();
    }

    private Regions? Grid => player is RegionPlayer thinker ? thinker.Regions : team?.Regions;

    private void LayCells(Regions grid)
    {
        foreach (RegionUI old in cells) World.Destroy(old.Object);
        cells = new RegionUI[grid.Count];
        // The step between two diagonal neighbours gives the size of a cell, so the grid needs at
        // least two columns and two rows.
        Vector3 first = grid.RegionToWorldPos(grid[0, 0]!), next = grid.RegionToWorldPos(grid[1, 1]!);
        var size = new Vector2(next.X - first.X, next.Z - first.Z);
        for (int i = 0; i < cells.Length; i++)
        {
            Region cell = grid.IndexToRegion(i, FieldSide.Left);
            SceneObject tile = Object.AddChild($"Region {cell.X},{cell.Y}", grid.RegionToWorldPos(cell) with { Y = Height });
            tile.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
            cells[i] = tile.Add(new RegionUI(size));
        }
    }

    private void UpdateRegions(TeamAIBase changed)
    {
        // A RegionPlayer is shown with his own grid, so a change in his team's grid doesn't matter
        // then.
        if (changed == team && player is not RegionPlayer) UpdateRegions();
    }

    private void UpdateRegions(RegionPlayer changed)
    {
        if (ReferenceEquals(changed, player)) UpdateRegions();
    }

    private void UpdateRegions()
    {
        if (Grid is not { } grid || cells.Length != grid.Count) return;
        // Sets the level of each cell anew, which also clears the old marks. It has to come before
        // the chosen cells are marked, or it would paint over them.
        for (int i = 0; i < cells.Length; i++) (cells[i].Weight, cells[i].Level) = (grid.Weights[i], LevelOf(grid.Weights[i]));
        foreach (Region? chosen in Chosen(grid))
            if (chosen != null) UpdateRegionLevel(chosen, RegionLevel.Best);
    }

    /// <summary>
    /// The first arm that fits wins: -3 is Low, 25 Medium, 26 High and 51 VeryHigh, but with a
    /// RegionPlayer both 25 and 51 stop at Medium.
    /// </summary>
    private RegionLevel LevelOf(int weight) => weight switch
    {
        <= 0 => RegionLevel.Low,
        _ when player is RegionPlayer => RegionLevel.Medium, // highlight his choice, not the weight
        <= 25 => RegionLevel.Medium,
        <= 50 => RegionLevel.High,
        _ => RegionLevel.VeryHigh,
    };

    /// <summary>What a cell is worth, and why. Empty while no grid is shown.</summary>
    public string WordsOf(Vector3 place) =>
        Grid is { } grid && grid.WorldPosToIndex(place) is >= 0 and var cell ? $"{grid.Weights[cell]}   {grid.FlagsFor(cell)}" : "";

    public void UpdateRegionLevel(Region cell, RegionLevel level)
    {
        if (cell.IsValid) cells[cell.Index].Level = level;
    }

    /// <summary>
    /// Returns the cells to mark as Best; null entries mean no choice, and the caller skips them.
    /// For a RegionPlayer it also paints his good cells High on the way. The caller marks
    /// NextRegion afterwards, so Best wins if a cell is both.
    /// </summary>
    private ReadOnlySpan<Region?> Chosen(Regions grid)
    {
        if (player is RegionPlayer thinker)
        {
            foreach (Region? good in thinker.BestRegions)
                if (good != null) UpdateRegionLevel(good, RegionLevel.High);
            return new Region?[] { thinker.NextRegion };
        }
        if (player is AiTestPlayer carrier)
        {
            Region goal = grid.IndexToRegion(grid.GoalIndexes(carrier.ParentTeam!.FieldSide)[0], FieldSide.Left);
            grid.GetBestRegions(goal.X, goal.Y, carrier.ParentTeam.FieldSide, grid.WorldPosToRegion(carrier.Position), carrier.BallHandling, best);
            return best;
        }
        return new Region?[] { (team as AiTestTeam)?.BestRegion };
    }
}
