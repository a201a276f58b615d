using System.Numerics;
using System.Runtime.Intrinsics;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>One level of detail of a body as <see cref="BodyPainter"/> reads it: eight corners at a time, so the last one may be repeated.</summary>
internal sealed class FigureCorners
{
    /// <summary>Three numbers for each triangle.</summary>
    public readonly ushort[] Triangles;
    public readonly Corner[] Corners;
    /// <summary>Numbers of <see cref="FigureVertex.Surface"/>, 0 to 1, each for all corners.</summary>
    public readonly float[] Skin, Hair, Boots, Open;
    /// <summary>Places in what a <see cref="Tailor"/> makes.</summary>
    public readonly float[] U, V;

    /// <param name="Bones">Up to four, from the lowest byte on.</param>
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
