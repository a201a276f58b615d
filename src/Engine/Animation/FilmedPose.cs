using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Animation;

/// <summary>A recorded pose as plain numbers, so that two of them can be mixed.</summary>
public sealed class FilmedPose : IBodyPose
{
    private const int Rows = 3 * Skeleton.Count;
    /// <summary>Numbers per pose.</summary>
    public const int Size = 4 * Rows;

    private readonly Vector4[] rows = new Vector4[Rows];

    public static void Write(IBodyPose body, Span<float> into) => body.Palette(MemoryMarshal.Cast<float, Vector4>(into[..Size]));

    public void Read(ReadOnlySpan<float> from) => from[..Size].CopyTo(MemoryMarshal.Cast<Vector4, float>(rows.AsSpan()));

    public void Palette(Span<Vector4> into) => rows.CopyTo(into);

    /// <summary>Measured at the head, which differs least between builds.</summary>
    public float Stature => rows[3 * (int)Bone.Head].AsVector3().Length() / Skeleton.UnitsPerMetre;

    /// <summary>Applies the bone's movement to the modelled joint.</summary>
    public Vector3 Joint(Bone bone)
    {
        var modelled = new Vector4(Skeleton.Model.Joint(bone), 1);
        ReadOnlySpan<Vector4> row = rows.AsSpan(3 * (int)bone, 3);
        return new Vector3(Vector4.Dot(row[0], modelled), Vector4.Dot(row[1], modelled), Vector4.Dot(row[2], modelled));
    }
}
