/*
 * Lays a flat, translucent tile over each cell of the pitch and tints it by its weight for the
 * selected team. SelectTestTeam builds or reuses the tiles but sets no colours. These come with
 * that team's next RegionsChanged event, heard only while the component is enabled.
 */
using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// The numeric values index Colours, so both must keep the same order.
/// </summary>
public enum RegionLevel { Low, Medium, High, VeryHigh, Best }

/// <summary>For developers: the pitch in the colours of what each cell is worth to one team.</summary>
public sealed class RegionsUI : Component
{
    private const float Alpha = 0.35f, Height = 0.06f, Gap = 0.94f;
    private static readonly Colour[] Colours =
        [new(0.5f, 0.5f, 0.5f, Alpha), new(1, 0, 0, Alpha), new(0, 0, 1, Alpha), new(0, 1, 0, Alpha), new(1, 0, 1, 2 * Alpha)];

    private SpriteRenderer[] cells = [];
    private TeamAIBase? team;

    protected override void OnEnabled() => TeamAIBase.RegionsChanged += Refresh;
    protected override void OnDisabled() => TeamAIBase.RegionsChanged -= Refresh;

    /// <param name="shown">None: the pitch is green again.</param>
    public void SelectTestTeam(TeamAIBase? shown)
    {
        if (team == shown) return;
        team = shown;
        foreach (SpriteRenderer cell in cells) cell.Visible = shown != null;
        // Deselecting only hides the tiles, and a team whose grid has as many cells gets the same
        // ones again.
        if (shown?.Regions is not { } grid || cells.Length == grid.Count) return;
        foreach (SpriteRenderer old in cells) World.Destroy(old.Object);
        cells = new SpriteRenderer[grid.Count];
        var material = new Material("unlit") { Blend = Blend.Alpha };
        // Two diagonal neighbours give the width and length of a cell, so the grid needs two
        // columns and two rows.
        Vector3 first = grid.RegionToWorldPos(grid[0, 0]!), next = grid.RegionToWorldPos(grid[1, 1]!);
        var size = new Vector2(next.X - first.X, next.Z - first.Z) * Gap;
        for (int i = 0; i < cells.Length; i++)
        {
            Region cell = grid.IndexToRegion(i, FieldSide.Left);
            SceneObject tile = Object.AddChild($"Region {cell.X},{cell.Y}", grid.RegionToWorldPos(cell) with { Y = Height });
            tile.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
            cells[i] = tile.Add(new SpriteRenderer(material, size));
        }
    }

    private void Refresh(TeamAIBase changed)
    {
        if (changed != team || changed.Regions is not { } grid) return;
        for (int i = 0; i < cells.Length; i++) cells[i].Colour = Colours[(int)LevelOf(grid.Weights[i])];
        // Comes after the loop, which would otherwise paint over it.
        if ((changed as AiTestTeam)?.BestRegion is { } best) cells[best.Index].Colour = Colours[(int)RegionLevel.Best];
    }

    /// <summary>
    /// Each bound belongs to the lower level: 25 is Medium, 26 is High, 51 is VeryHigh.
    /// </summary>
    private static RegionLevel LevelOf(int weight) => weight switch
    {
        <= 0 => RegionLevel.Low,
        <= 25 => RegionLevel.Medium,
        <= 50 => RegionLevel.High,
        _ => RegionLevel.VeryHigh,
    };
}
