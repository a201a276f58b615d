using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Figures;

/// <summary>Points that a body extends between, so that nothing else has to be drawn.</summary>
internal static class Outline
{
    public const int Count = 8;
    /// <summary>Of a player at normal size.</summary>
    public const float BodyHeight = 3.4f;
    /// <summary>How far flesh, hair and boots extend beyond these joints, except for a few hairs.</summary>
    public const float Flesh = 0.44f;
    /// <summary>Farther away there is nothing, not even the soft edge of a shadow.</summary>
    public const float Margin = 0.62f;

    private static ReadOnlySpan<Bone> Ends => [Bone.Head, Bone.HandL, Bone.HandR, Bone.KneeL, Bone.KneeR, Bone.FootL, Bone.FootR];

    /// <summary>In world space.</summary>
    public static void Of(FigureRenderer body, Span<Vector3> places)
    {
        Matrix4x4 place = body.Object.Matrix;
        for (int i = 0; i < Ends.Length; i++) places[i] = Vector3.Transform(body.Pose!.Joint(Ends[i]), place);
        places[Count - 1] = places[0] + (places[0] - (places[3] + places[4]) / 2) * 0.16f; // the top of the head, above its joint
    }
}
