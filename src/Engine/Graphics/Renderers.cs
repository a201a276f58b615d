using System.Numerics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Graphics;

/// <summary>Something that the window layer draws at its object's place. Drawing reads these and changes nothing.</summary>
public abstract class Renderer : Component
{
    /// <summary>Transparent things are drawn after solid ones, in this order, then from far to near.</summary>
    public int Order { get; set; }
    public bool Visible { get; set; } = true;
}

/// <summary>A mesh named by its path in the content folder, or built in code.</summary>
public sealed class MeshRenderer(Mesh mesh, Material material) : Renderer
{
    public Mesh Mesh { get; set; } = mesh;
    public Material Material { get; set; } = material;
}

/// <summary>A flat picture: turned to the camera, or lying where its object's rotation puts it.</summary>
public sealed class SpriteRenderer(Material material, Vector2 size) : Renderer
{
    public Material Material { get; set; } = material;
    public Vector2 Size { get; set; } = size;
    public bool FacesCamera { get; set; }
}

/// <summary>A ribbon through world points.</summary>
public sealed class LineRenderer(Material material) : Renderer
{
    public Material Material { get; set; } = material;
    public List<Vector3> Points { get; } = [];
    public float StartWidth { get; set; } = 0.2f;
    public float EndWidth { get; set; } = 0.2f;
    public Colour StartColour { get; set; } = Colour.White;
    public Colour EndColour { get; set; } = Colour.White;
    /// <summary>Lies on the ground instead of turning to the camera.</summary>
    public bool Flat { get; set; } = true;
}
