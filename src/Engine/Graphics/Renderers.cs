using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Graphics;

/// <summary>Something that the window layer draws at its object's place. Drawing reads these and changes nothing.</summary>
public abstract class Renderer : Component
{
    /// <summary>Transparent things are drawn after solid ones, in this order, then from far to near.</summary>
    public int Order { get; set; }
    public bool Visible { get; set; } = true;
    /// <summary>Hidden for a moment by whoever films, independent of <see cref="Visible"/>, which belongs to the game.</summary>
    public bool IsLeftOut { get; set; }
    public bool IsSeen => Visible && !IsLeftOut;
    /// <summary>
    /// Left out before a camera that stands behind this plane (its normal, and the distance), like the front of a doll's house.
    /// </summary>
    public Vector4? Front { get; set; }

    protected internal override void OnEnabled() => World.Stage.Add(this);
    protected internal override void OnDisabled() => World.Stage.Remove(this);
}

/// <summary>A mesh built in code.</summary>
public sealed class MeshRenderer(Mesh mesh, Material material) : Renderer
{
    public Mesh Mesh { get; set; } = mesh;
    public Material Material { get; set; } = material;
    /// <summary>Far behind all that matters; nothing else stands behind it.</summary>
    public bool IsBackdrop { get; set; }
    /// <summary>Set when it lies flat on the ground: a renderer that paints the ground by itself can paint this along with it.</summary>
    public Paving? Paving { get; init; }
}

/// <summary>Plates of one picture, in two colours by turns along x, that cover a rectangle of the ground; or a frame round one.</summary>
/// <param name="Size">Along x and z, round the object's place.</param>
/// <param name="Plates">How many along x and z; none for a frame.</param>
/// <param name="Frame">How broad it is, inwards from the edge.</param>
public sealed record Paving(Vector2 Size, Colour One, Colour Other, (int X, int Z) Plates = default, float Frame = 0);

/// <summary>A flat picture: turned to the camera, or standing in its object's x-y plane (turn the object by 90 about x to lay it down).</summary>
public sealed class SpriteRenderer(Material material, Vector2 size) : Renderer
{
    public Material Material { get; set; } = material;
    public Vector2 Size { get; set; } = size;
    /// <summary>Tints this sprite alone; the material may be shared.</summary>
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
    /// <summary>Lies on the ground instead of turning to the camera.</summary>
    public bool Flat { get; set; } = true;
}

/// <summary>Level ground under one repeated picture. In tiles, so that each can show the picture as fine as its distance asks for.</summary>
/// <param name="patch">The picture covers so much ground.</param>
public sealed class FloorRenderer(Material material, float patch, IReadOnlyList<FloorRenderer.Tile> tiles) : Renderer
{
    /// <summary>Its corners in the world, x and z, and their colours: from the first one up along z, and round.</summary>
    public readonly record struct Tile(Vector2 From, Vector2 To, Colour A, Colour B, Colour C, Colour D);

    public Material Material => material;
    public float Patch => patch;
    /// <summary>How high its lightest grain stands: from nearby that is seen.</summary>
    public float Tall { get; init; }
    public IReadOnlyList<Tile> Tiles => tiles;

    /// <summary>Painted on it. Corners come in pairs that lie in the middle of the line; normals lead out of it, once for both sides.</summary>
    public MeshRenderer? Lines { get; init; }
    public float LineWidth { get; init; }
    /// <summary>Of ground that is soft enough. A surface finds them, white on black, in the picture "prints".</summary>
    public Footprints? Prints { get; set; }
    /// <summary>Tiles lie on it, on which shadows must be seen too.</summary>
    public bool IsCovered { get; set; }
}
