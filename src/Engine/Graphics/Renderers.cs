using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Graphics;

/// <summary>Something that the window layer draws at its object's position. Drawing only reads these values.</summary>
public abstract class Renderer : Component
{
    /// <summary>Transparent objects are drawn after solid ones, in this order, then from far to near.</summary>
    public int Order { get; set; }
    public bool Visible { get; set; } = true;
    /// <summary>Hidden temporarily by a camera. Independent of <see cref="Visible"/>, which belongs to the game.</summary>
    public bool IsLeftOut { get; set; }
    public bool IsSeen => Visible && !IsLeftOut;
    /// <summary>Hidden when the camera is behind this plane (normal and distance), like the front of a doll's house.</summary>
    public Vector4? Front { get; set; }

    protected internal override void OnEnabled() => World.Stage.Add(this);
    protected internal override void OnDisabled() => World.Stage.Remove(this);
}

/// <summary>A mesh built in code.</summary>
public sealed class MeshRenderer(Mesh mesh, Material material) : Renderer
{
    public Mesh Mesh { get; set; } = mesh;
    public Material Material { get; set; } = material;
    /// <summary>Far behind everything else; nothing is behind it.</summary>
    public bool IsBackdrop { get; set; }
    /// <summary>Set this if the mesh lies flat on the ground. A renderer that paints the ground itself can then include it.</summary>
    public Paving? Paving { get; init; }
}

/// <summary>Tiles of one picture in two alternating colours along x. They cover a rectangle on the ground, or form a frame around one.</summary>
/// <param name="Size">Along x and z, around the object's position.</param>
/// <param name="Plates">Number of tiles along x and z. None for a frame.</param>
/// <param name="Frame">Width of the frame, measured inwards.</param>
public sealed record Paving(Vector2 Size, Colour One, Colour Other, (int X, int Z) Plates = default, float Frame = 0);

/// <summary>
/// A flat picture that faces the camera, or lies in its object's x-y plane. (Turn the object by 90 degrees around x to put it on the ground.)
/// </summary>
public sealed class SpriteRenderer(Material material, Vector2 size) : Renderer
{
    public Material Material { get; set; } = material;
    public Vector2 Size { get; set; } = size;
    /// <summary>Tints only this sprite, because the material may be shared.</summary>
    public Colour Colour { get; set; } = Colour.White;
    public bool FacesCamera { get; set; }
}

/// <summary>A ribbon through world points.</summary>
public sealed class LineRenderer(Material material) : Renderer
{
    public Material Material { get; set; } = material;
    public List<Vector3> Points { get; init; } = [];
    public float StartWidth { get; set; } = 0.2f;
    public float EndWidth { get; set; } = 0.2f;
    public Colour StartColour { get; set; } = Colour.White;
    public Colour EndColour { get; set; } = Colour.White;
    /// <summary>If true, it lies on the ground instead of facing the camera.</summary>
    public bool Flat { get; set; } = true;
}

/// <summary>
/// Flat ground with a repeated picture. It consists of tiles, so that each can show the picture in the detail that its distance needs.
/// </summary>
/// <param name="patch">Length of ground that the picture covers.</param>
public sealed class FloorRenderer(Material material, float patch, IReadOnlyList<FloorRenderer.Tile> tiles) : Renderer
{
    /// <summary>Two opposite corners in the world (x and z), and the colours of all four, starting at the first corner along z.</summary>
    public readonly record struct Tile(Vector2 From, Vector2 To, Colour A, Colour B, Colour C, Colour D);

    public Material Material => material;
    public float Patch => patch;
    /// <summary>Height of the lightest grain, which is visible from close by.</summary>
    public float Tall { get; init; }
    public IReadOnlyList<Tile> Tiles => tiles;

    /// <summary>Lines painted on the ground. Corners come in pairs in the middle of the line; their normals point to its two sides.</summary>
    public MeshRenderer? Lines { get; init; }
    public float LineWidth { get; init; }
    /// <summary>There are tiles on it that must show shadows too.</summary>
    public bool IsCovered { get; set; }
}
