using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Mesh = Corvane.Engine.Graphics.Mesh;

namespace Corvane.Engine.Desktop.Drawing;

[StructLayout(LayoutKind.Sequential)]
internal struct SolidVertex
{
    public Vector3 Position, Normal;
    public Vector2 Texture;
    public uint Colour;
}

/// <summary>A mesh on the graphics card, with its bounding sphere.</summary>
internal sealed unsafe class GpuMesh
{
    private readonly uint vertexArray, vertexBuffer, indexBuffer;
    private readonly int count;
    private readonly bool indexed;

    /// <summary>Two corners of its bounding box.</summary>
    private Vector3 Low { get; }
    private Vector3 High { get; }
    public Vector3 Centre => (Low + High) / 2;
    public float Radius { get; }

    public GpuMesh(Mesh mesh)
    {
        var vertices = new SolidVertex[mesh.Positions.Length];
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (int i = 0; i < vertices.Length; i++)
        {
            Vector3 p = mesh.Positions[i];
            (low, high) = (Vector3.Min(low, p), Vector3.Max(high, p));
            vertices[i] = new SolidVertex
            {
                Position = p,
                Normal = mesh.Normals.Length > 0 ? mesh.Normals[i] : Vector3.UnitY,
                Texture = mesh.TextureCoordinates.Length > 0 ? mesh.TextureCoordinates[i] : default,
                Colour = mesh.Colours.Length > 0 ? mesh.Colours[i].Packed : uint.MaxValue,
            };
        }
        (Low, High) = (low, high);
        foreach (SolidVertex v in vertices) Radius = MathF.Max(Radius, Vector3.Distance(v.Position, Centre));

        // Only 16-bit indices are supported. Larger meshes are stored without indices.
        ushort[]? small = vertices.Length <= ushort.MaxValue ? [.. mesh.Indices.Select(i => (ushort)i)] : null;
        if (small == null) vertices = [.. mesh.Indices.Select(i => vertices[i])];
        count = mesh.Indices.Length;

        vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(vertexArray);
        fixed (SolidVertex* data = vertices) vertexBuffer = Rlgl.LoadVertexBuffer(data, vertices.Length * sizeof(SolidVertex), false);
        VertexField.Describe(new(0, 3), new(1, 3), new(2, 2), new(3, 4, FieldKind.Shares));
        indexed = small != null;
        if (indexed)
            fixed (ushort* data = small) indexBuffer = Rlgl.LoadVertexBufferElement(data, small!.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// <summary>One of the eight corners of its bounding box.</summary>
    public Vector3 Corner(int number) =>
        new((number & 1) == 0 ? Low.X : High.X, (number & 2) == 0 ? Low.Y : High.Y, (number & 4) == 0 ? Low.Z : High.Z);

    public void Draw()
    {
        Rlgl.EnableVertexArray(vertexArray);
        if (indexed) Rlgl.DrawVertexArrayElements(0, count, null); else Rlgl.DrawVertexArray(0, count);
    }

    public void Unload()
    {
        Rlgl.UnloadVertexArray(vertexArray);
        Rlgl.UnloadVertexBuffer(vertexBuffer);
        if (indexed) Rlgl.UnloadVertexBuffer(indexBuffer);
    }
}
