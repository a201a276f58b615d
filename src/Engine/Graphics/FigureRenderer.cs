using System.Numerics;
using Corvane.Engine.Animation;

namespace Corvane.Engine.Graphics;

/// <summary>Provides a body's current pose. Only called when the body is drawn.</summary>
public interface IBodyPose
{
    /// <summary>Writes a 3x4 matrix for each bone, from the modelled mesh to the space of the body's object.</summary>
    void Palette(Span<Vector4> rows);

    /// <summary>Position of a joint in the object's space.</summary>
    Vector3 Joint(Bone bone);

    /// <summary>Size relative to the game's.</summary>
    float Stature { get; }
}

/// <summary>A skinned body with clothes and a face. The <see cref="IBodyPose"/> on the same object provides its pose.</summary>
public sealed class FigureRenderer(string parts) : Renderer
{
    /// <summary>The modelled parts of this body, such as "outfield+round+quiff" (see <see cref="FigureMesh.Load"/>).</summary>
    public string Parts { get; set; } = parts;
    /// <summary>Its texture is the kit. The texture "_Detail", if any, is a <see cref="FigurePrint"/>.</summary>
    public Material Cloth { get; set; } = new("figure");
    /// <summary>Name and number on the cloth, if any.</summary>
    public Texture? Print => Cloth.Textures.GetValueOrDefault("_Detail");
    /// <summary>Its texture contains face, skin and hair.</summary>
    public Material Skin { get; set; } = new("figure");
    public Colour Boots { get; set; } = Colour.White;
    /// <summary>Temporarily replaces the body's own pose. Null restores it.</summary>
    public IBodyPose? Pose { get => field ??= Object.Get<IBodyPose>(); set; }

    /// <summary>
    /// How many units closer to the camera it is drawn, measured from <see cref="Afar"/>, so that somebody just in front doesn't hide it. Nobody
    /// notices the difference. Less from close by.
    /// </summary>
    public float Nearer { get; set; }
    private const float Afar = 200;

    /// <summary>The vector of that shift.</summary>
    public static Vector3 Towards(Vector3 eye, Vector3 from, float nearer) => (eye - from) * (nearer / MathF.Max(Afar, Vector3.Distance(eye, from)));
    /// <summary>The value of <see cref="Nearer"/> that moves something at this place closer by the given units.</summary>
    public static float NearerBy(float units, Vector3 eye, Vector3 from) => units * (Afar / MathF.Min(Afar, Vector3.Distance(eye, from)));

    /// <summary>How many units lower it is drawn. Its shadow stays.</summary>
    public float Lower { get; set; }

    /// <summary>On the ground below the visible hips, because a body may be drawn next to its object.</summary>
    public Vector3 Feet => Pose == null ? Object.Position : Object.ToWorld(Pose.Joint(Bone.Pelvis)) with { Y = Object.Position.Y };
}
