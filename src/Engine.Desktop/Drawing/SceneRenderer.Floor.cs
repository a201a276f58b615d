using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Ground as a graphics card paints it.</summary>
internal sealed partial class SceneRenderer
{
    private void AddFloor(FloorRenderer floor)
    {
        int first = quads.Count;
        float height = floor.Object.Position.Y;
        foreach (FloorRenderer.Tile tile in floor.Tiles)
        {
            var middle = new Vector3((tile.From.X + tile.To.X) / 2, height, (tile.From.Y + tile.To.Y) / 2);
            if (Sight.Reaches(planes, middle, Vector2.Distance(tile.From, tile.To) / 2)) AddTile(tile, height, floor.Patch);
        }
        floors.Add(new Item(floor, floor.Order, 0, first, quads.Count - first));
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
        Prepare(((FloorRenderer)item.Renderer).Material, Matrix4x4.Identity);
        quads.Draw(item.FirstQuad, item.Quads);
    }
}
