using System.Numerics;
using System.Runtime.Intrinsics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// A body's level of detail in the format of the <see cref="BodyPainter"/>. It reads eight vertices at a time, so the last one may be repeated.
/// </summary>
internal sealed class FigureCorners
{
    /// <summary>Three indices per triangle.</summary>
    public readonly ushort[] Triangles;
    public readonly Corner[] Corners;
    /// <summary>The components of <see cref="FigureVertex.Surface"/> for all vertices, from 0 to 1.</summary>
    public readonly float[] Skin, Hair, Boots, Open;
    /// <summary>Texture coordinates for the clothes of a <see cref="Tailor"/>.</summary>
    public readonly float[] U, V;

    /// <param name="Bones">Up to four, starting with the lowest byte.</param>
    public readonly record struct Corner(Vector128<float> Place, Vector128<float> Direction, uint Bones, Vector128<float> Weights);

    public FigureCorners(FigureMesh mesh)
    {
        Triangles = mesh.Indices;
        int count = (mesh.Vertices.Length + BodyPainter.Together - 1) / BodyPainter.Together * BodyPainter.Together;
        Corners = new Corner[count];
        (Skin, Hair, Boots, Open) = (new float[count], new float[count], new float[count], new float[count]);
        (U, V) = (new float[count], new float[count]);
        for (int i = 0; i < count; i++)
        {
            FigureVertex v = mesh.Vertices[Math.Min(i, mesh.Vertices.Length - 1)];
            Vector4 surface = Shares(v.Surface);
            (Skin[i], Hair[i], Boots[i], Open[i]) = (surface.X, surface.Y, surface.Z, surface.W);
            (U[i], V[i]) = ((v.Texture.X + surface.X) / 2, v.Texture.Y);
            (Vector4 place, Vector4 direction) = (new(v.Position, 1), new(v.Normal, 0));
            Corners[i] = new Corner(place.AsVector128(), direction.AsVector128(), v.Bones, Shares(v.Weights).AsVector128());
        }
    }

    private static Vector4 Shares(uint bytes) => new Vector4(bytes & 0xFF, bytes >> 8 & 0xFF, bytes >> 16 & 0xFF, bytes >> 24) / 255;
}
