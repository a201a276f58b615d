using System.Numerics;
using Corvane.Engine.Graphics;
using Raylib_cs;
using Material = Corvane.Engine.Graphics.Material;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Ground: often half of the window, so each of its pixels counts.</summary>
internal sealed partial class SceneRenderer
{
    private readonly List<(FloorRenderer.Tile Tile, int Level)> tiles = [];

    /// <summary>Tiles of one level go in one call.</summary>
    private void AddFloor(FloorRenderer floor)
    {
        tiles.Clear();
        float height = floor.Object.Position.Y, pixels = lens.Y * world.Input.ScreenSize.Y / 2;
        Texture2D[] levels = Textures.Floor(floor.Material.Texture!);
        float points = levels[0].Width / floor.Patch;
        foreach (FloorRenderer.Tile tile in floor.Tiles)
        {
            var middle = new Vector3((tile.From.X + tile.To.X) / 2, height, (tile.From.Y + tile.To.Y) / 2);
            if (!Sees(planes, middle, Vector2.Distance(tile.From, tile.To) / 2)) continue;
            // Seen flat, a pixel covers more of the ground along the view than across.
            float away = Vector3.Distance(eye, middle), covered = points * away * away / (pixels * MathF.Max(MathF.Abs(eye.Y - height), 0.1f));
            tiles.Add((tile, Math.Clamp((int)MathF.Round(MathF.Log2(covered)), 0, levels.Length - 1)));
        }
        for (int level = 0; level < levels.Length; level++)
        {
            int first = quads.Count;
            foreach ((FloorRenderer.Tile tile, int own) in tiles)
                if (own == level) AddTile(tile, height, floor.Patch);
            if (quads.Count > first) floors.Add(new Item(floor, floor.Order, 0, first, quads.Count - first, level));
        }
    }

    private void AddTile(in FloorRenderer.Tile tile, float height, float patch)
    {
        (Vector2 a, Vector2 b) = (tile.From, tile.To);
        Span<Corner> q = quads.Add();
        q[0] = At(a.X, a.Y, tile.A);
        q[1] = At(a.X, b.Y, tile.B);
        q[2] = At(b.X, b.Y, tile.C);
        q[3] = At(b.X, a.Y, tile.D);

        Corner At(float x, float z, Colour colour) => new(new Vector3(x, height, z), new Vector2(x, z) / patch, colour.Packed);
    }

    private void DrawFloor(in Item item)
    {
        Material look = ((FloorRenderer)item.Renderer).Material;
        Prepare(look, Matrix4x4.Identity, Textures.Floor(look.Texture!)[item.Level]);
        quads.Draw(item.FirstQuad, item.Quads);
    }
}
