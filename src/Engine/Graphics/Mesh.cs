using System.Numerics;

namespace Corvane.Engine.Graphics;

/// <summary>Triangles. Front faces are clockwise as seen from outside, because the world is left-handed.</summary>
public sealed class Mesh
{
    public required Vector3[] Positions { get; init; }
    public Vector3[] Normals { get; init; } = [];
    public Vector2[] TextureCoordinates { get; init; } = [];
    public Colour[] Colours { get; init; } = [];
    public required int[] Indices { get; init; }
    /// <summary>Contains the whole mesh if it only consists of bars.</summary>
    public Bar[] Bars { get; init; } = [];

    public readonly record struct Bar(Vector3 From, Vector3 To, float Radius);
}
