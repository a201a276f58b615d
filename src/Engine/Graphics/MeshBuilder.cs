using System.Numerics;

namespace Corvane.Engine.Graphics;

/// <summary>Builds a mesh from flat pieces. Corners are clockwise as seen from the visible side.</summary>
public sealed class MeshBuilder
{
    private readonly List<Vector3> positions = [], normals = [];
    private readonly List<Vector2> texture = [];
    private readonly List<Colour> colours = [];
    private readonly List<int> indices = [];
    private readonly List<Mesh.Bar> bars = [];
    private int inBars;

    /// <summary>Applies to all pieces added after this.</summary>
    public Colour Colour { get; set; } = Colour.White;

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        Quad(a, b, c, d, new Vector2(0, 1), new Vector2(0, 0), new Vector2(1, 0), new Vector2(1, 1));

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector2 ta, Vector2 tb, Vector2 tc, Vector2 td)
    {
        Vector3 normal = Vector3.Normalize(Vector3.Cross(b - a, d - a) is var n && n.LengthSquared() > 1e-9f ? n : Vector3.Cross(c - b, d - b));
        int first = positions.Count;
        positions.AddRange([a, b, c, d]);
        normals.AddRange([normal, normal, normal, normal]);
        texture.AddRange([ta, tb, tc, td]);
        colours.AddRange([Colour, Colour, Colour, Colour]);
        indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>A box parallel to the axes, without a bottom, because it stands on something.</summary>
    public void Box(Vector3 low, Vector3 high)
    {
        Vector3 P(int x, int y, int z) => new(x == 0 ? low.X : high.X, y == 0 ? low.Y : high.Y, z == 0 ? low.Z : high.Z);
        Quad(P(0, 0, 0), P(0, 1, 0), P(1, 1, 0), P(1, 0, 0)); // seen from −z
        Quad(P(1, 0, 1), P(1, 1, 1), P(0, 1, 1), P(0, 0, 1));
        Quad(P(0, 0, 1), P(0, 1, 1), P(0, 1, 0), P(0, 0, 0));
        Quad(P(1, 0, 0), P(1, 1, 0), P(1, 1, 1), P(1, 0, 1));
        Quad(P(0, 1, 0), P(0, 1, 1), P(1, 1, 1), P(1, 1, 0));
    }

    /// <summary>A round bar between two points.</summary>
    public void Bar(Vector3 from, Vector3 to, float radius, int sides = 8)
    {
        Vector3 along = Vector3.Normalize(to - from);
        Vector3 x = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, along)), y = Vector3.Cross(along, x);
        int first = positions.Count;
        for (int i = 0; i <= sides; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / sides);
            Vector3 out_ = x * cos + y * sin;
            positions.AddRange([from + out_ * radius, to + out_ * radius]);
            normals.AddRange([out_, out_]);
            texture.AddRange([new((float)i / sides, 0), new((float)i / sides, 1)]);
            colours.AddRange([Colour, Colour]);
            if (i == sides) break;
            int k = first + i * 2;
            indices.AddRange([k, k + 3, k + 1, k, k + 2, k + 3]);
        }
        bars.Add(new Mesh.Bar(from, to, radius));
        inBars += positions.Count - first;
    }

    /// <summary>For pieces that aren't flat.</summary>
    /// <returns>The corner's number, for <see cref="Triangle"/>.</returns>
    public int Corner(Vector3 at, Vector3 normal, Vector2 onTexture)
    {
        positions.Add(at);
        normals.Add(normal);
        texture.Add(onTexture);
        colours.Add(Colour);
        return positions.Count - 1;
    }

    public void Triangle(int a, int b, int c) => indices.AddRange([a, b, c]);

    public Mesh Build() => new()
    {
        Positions = [.. positions], Normals = [.. normals], TextureCoordinates = [.. texture], Colours = [.. colours], Indices = [.. indices],
        Bars = inBars == positions.Count ? [.. bars] : [],
    };
}
