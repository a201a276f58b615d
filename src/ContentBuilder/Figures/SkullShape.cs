using Corvane.Dravolin.ContentBuilder.Sculpting;

namespace Corvane.Dravolin.ContentBuilder.Figures;

/// <summary>Measurements of a natural head, shared by head, hair and beards. The origin is the centre of the skull.</summary>
public static class SkullShape
{
    public static readonly Field Cranium = Sdf.Join(0.05f,
        Sdf.Ellipsoid(new(0, 0.036f, -0.014f), new(0.078f, 0.085f, 0.090f)),
        Sdf.Ellipsoid(new(0, 0.020f, 0.018f), new(0.072f, 0.074f, 0.069f)));

    public static Field Jaw(FaceShape face) => Sdf.Join(0.034f,
        Sdf.Ellipsoid(new(0, -0.036f * face.Length, 0.016f), new(0.0685f * face.Jaw, 0.063f * face.Length, 0.066f)),
        Sdf.Ellipsoid(new(0, -0.080f * face.Length, 0.046f), new(0.024f * face.Chin, 0.018f, 0.024f)),
        Sdf.Ellipsoid(new(0.040f * face.Jaw, -0.034f, 0.042f), new(0.028f, 0.032f, 0.026f))); // cheek

    /// <summary>Large enough for every jaw.</summary>
    public static readonly Field AnyJaw = Sdf.Join(0.002f, [.. FaceShape.All.Select(Jaw)]);
}
