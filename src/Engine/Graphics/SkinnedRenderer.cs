using System.Numerics;

namespace Corvane.Engine.Graphics;

/// <summary>Bones that have been posed. Asked for only when the body is really drawn, so that nobody pays for unseen poses.</summary>
public interface IPosedBody
{
    /// <summary>
    /// Three rows for each bone, together the 3x4 matrix that brings a vertex from the mesh's rest pose into the world.
    /// Valid until the next frame.
    /// </summary>
    ReadOnlySpan<Vector4> Palette { get; }
}

/// <summary>A soft mesh named by its path in the content folder, without ".0.mesh" for the finest up to ".3.mesh" for the coarsest level.</summary>
public sealed record SkinnedModel(string Path);

/// <summary>Draws a body with bones. The level of detail follows from its height in the window.</summary>
public sealed class SkinnedRenderer(SkinnedModel model, IPosedBody body, Material material) : Renderer
{
    public SkinnedModel Model { get; set; } = model;
    public IPosedBody Body { get; set; } = body;
    public Material Material { get; set; } = material;
    /// <summary>Own colours of the three kinds of surface that the vertices tell apart (such as skin, hair, boots).</summary>
    public Colour TintA { get; set; } = Colour.White;
    public Colour TintB { get; set; } = Colour.White;
    public Colour TintC { get; set; } = Colour.White;
    /// <summary>Height of the body in world units, to choose the level of detail.</summary>
    public float Height { get; set; } = 3.4f;
    /// <summary>A fixed level, or −1 to choose by size.</summary>
    public int Level { get; set; } = -1;
}
