using System.Numerics;
using Corvane.Engine.Animation;

namespace Corvane.Engine.Graphics;

/// <summary>Says how a body stands at this moment. Asked only when the body is drawn.</summary>
public interface IBodyPose
{
    /// <summary>Fills in three rows of a matrix for each bone, from the sculpted mesh to the space of the object that carries the body.</summary>
    void Palette(Span<Vector4> rows);

    /// <summary>Where a joint is, in the object's space.</summary>
    Vector3 Joint(Bone bone);

    /// <summary>How many times as large as life.</summary>
    float Stature { get; }
}

/// <summary>A skinned body with clothes and a face. Its pose comes from the <see cref="IBodyPose"/> on the same object.</summary>
public sealed class FigureRenderer(string parts) : Renderer
{
    /// <summary>Sculpted parts that make up this body, such as "outfield+round+quiff" (see <see cref="FigureMesh.Load"/>).</summary>
    public string Parts { get; set; } = parts;
    /// <summary>Its texture is the kit; the texture "_Detail", if any, a <see cref="FigurePrint"/>.</summary>
    public Material Cloth { get; set; } = new("figure");
    /// <summary>Name and number on the cloth, if any.</summary>
    public Texture? Print => Cloth.Textures.GetValueOrDefault("_Detail");
    /// <summary>Its texture holds face, skin and hair.</summary>
    public Material Skin { get; set; } = new("figure");
    public Colour Boots { get; set; } = Colour.White;
    /// <summary>Set only while the body is to look otherwise than it stands; null gives it back its own.</summary>
    public IBodyPose? Pose { get => field ??= Object.Get<IBodyPose>(); set; }

    /// <summary>
    /// How many units nearer to the camera it is drawn, seen from <see cref="Afar"/>, so that somebody just in front does not hide it.
    /// Nobody notices the difference. Less from nearby.
    /// </summary>
    public float Nearer { get; set; }
    private const float Afar = 200;

    /// <summary>The way there.</summary>
    public static Vector3 Towards(Vector3 eye, Vector3 from, float nearer) => (eye - from) * (nearer / MathF.Max(Afar, Vector3.Distance(eye, from)));
    /// <summary>What <see cref="Nearer"/> must be to bring something there so many units nearer.</summary>
    public static float NearerBy(float units, Vector3 eye, Vector3 from) => units * (Afar / MathF.Min(Afar, Vector3.Distance(eye, from)));

    /// <summary>How many units lower it is drawn. Its shadow stays.</summary>
    public float Lower { get; set; }

    /// <summary>On the level of its object, below the hips that one sees: a body may be drawn beside its object.</summary>
    public Vector3 Feet => Pose == null ? Object.Position : Object.ToWorld(Pose.Joint(Bone.Pelvis)) with { Y = Object.Position.Y };
}
